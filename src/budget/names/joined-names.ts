/** Texts as a sentence lists them: "June, July and August". */
export function joinWithAnd(texts: readonly string[]): string {
  if (texts.length < 2) return texts.join('')
  return `${texts.slice(0, -1).join(', ')} and ${texts.at(-1)}`
}

/** The same where only the first of them are told: "June, July and 3 more". */
export function joinFirst(texts: readonly string[], { length }: readonly unknown[]): string {
  const others = length - texts.length
  return joinWithAnd(others > 0 ? [...texts, `${others} more`] : texts)
}
