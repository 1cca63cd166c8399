/** Texts as a sentence lists them: "June, July and August". */
export function joinWithAnd(texts: readonly string[]): string {
  if (texts.length < 2) return texts.join('')
  return `${texts.slice(0, -1).join(', ')} and ${texts.at(-1)}`
}
