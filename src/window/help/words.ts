import { searchForm } from '../../bridge/search-form.ts'

/** What is searched for: words that must stand there whole, and the beginning of the one still being typed. */
export type HelpQuery = { exact: string[]; prefix: string | null }

/** A run of letters and digits as it is written. An accent can be a character of its own. */
const writtenWord = /[\p{L}\p{N}\p{M}]+/gu

export function helpWords(text: string): string[] {
  return searchForm(text).match(/[\p{L}\p{N}]+/gu) ?? []
}

/** The last word counts as begun until a blank or a full stop follows it. */
export function parseHelpQuery(text: string): HelpQuery {
  const exact = helpWords(text)
  const isBegun = /[\p{L}\p{N}]$/u.test(searchForm(text))
  return { exact: isBegun ? exact.slice(0, -1) : exact, prefix: isBegun ? exact.at(-1)! : null }
}

function matchesHelpQuery(foldedWord: string, { exact, prefix }: HelpQuery): boolean {
  return exact.includes(foldedWord) || (prefix !== null && foldedWord.startsWith(prefix))
}

/** Where the words of a query stand in a text as it is written. */
export function helpHits(text: string, query: HelpQuery): { start: number; end: number }[] {
  return [...text.matchAll(writtenWord)]
    .filter(([word]) => matchesHelpQuery(searchForm(word), query))
    .map(({ 0: word, index }) => ({ start: index, end: index + word.length }))
}
