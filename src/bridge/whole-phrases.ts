/**
 * Japanese texts in which no line begins with the 「月」 of 「1か月」: browsers take 「か」 for the end of a phrase. Those
 * that are made of figures are functions.
 */
export function withWholePhrases<Texts>(texts: Texts): Texts {
  return wholePhrases(texts) as Texts
}

function wholePhrases(texts: unknown): unknown {
  if (typeof texts === 'string') return texts.replaceAll('か月', 'か\u2060月')
  if (typeof texts === 'function') return (...values: unknown[]) => wholePhrases(texts(...values))
  if (typeof texts !== 'object' || texts === null) return texts
  return Object.fromEntries(Object.entries(texts).map(([key, text]) => [key, wholePhrases(text)]))
}
