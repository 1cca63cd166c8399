/** What is searched for: words that must stand there whole, and the beginning of the one still being typed. */
export type HelpQuery = { exact: string[]; prefix: string | null }

/** A run of letters and digits as it is written. An accent can be a character of its own. */
const writtenWord = /[\p{L}\p{N}\p{M}]+/gu

/** The same for "Café", "CAFE" and "cafe". */
function foldHelpText(text: string): string {
  return withoutAccents(text).toLowerCase()
}

export function helpWords(text: string): string[] {
  return foldHelpText(text).match(/[\p{L}\p{N}]+/gu) ?? []
}

/** The last word counts as begun until a blank or a full stop follows it. */
export function parseHelpQuery(text: string): HelpQuery {
  const exact = helpWords(text)
  const isBegun = /[\p{L}\p{N}]$/u.test(withoutAccents(text))
  return { exact: isBegun ? exact.slice(0, -1) : exact, prefix: isBegun ? exact.at(-1)! : null }
}

function matchesHelpQuery(foldedWord: string, { exact, prefix }: HelpQuery): boolean {
  return exact.includes(foldedWord) || (prefix !== null && foldedWord.startsWith(prefix))
}

/** Where the words of a query stand in a text as it is written. */
export function helpHits(text: string, query: HelpQuery): { start: number; end: number }[] {
  return [...text.matchAll(writtenWord)]
    .filter(([word]) => matchesHelpQuery(foldHelpText(word), query))
    .map(({ 0: word, index }) => ({ start: index, end: index + word.length }))
}

function withoutAccents(text: string): string {
  return text.normalize('NFKD').replace(/\p{M}/gu, '')
}
