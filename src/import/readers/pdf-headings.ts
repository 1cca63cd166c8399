import { type HeaderMeaning, headerSays, headersInLine } from '../../budget/names/header-meanings.ts'

const longestHeading = 60
// A longer line is no row of headers.
const longestLine = 200

/** Whether a text of a page is the heading of a column for one of these. "Credit limit" and "Debit card" head none. */
export function isHeading(text: string, ...meanings: readonly HeaderMeaning[]): boolean {
  const heading = text.slice(0, longestHeading)
  return (
    headerSays(heading, ...meanings) &&
    !headerSays(heading, 'card', 'rate', 'interest-rate') &&
    !ofAccount.test(heading)
  )
}

const ofAccount = /limit|score|\bline\b|union/i

/** What the headings in a line stand for, each once; none for a line that only happens to hold such words. */
export function headingsOf(line: string): readonly (readonly HeaderMeaning[])[] {
  if (line.length > longestLine) return []
  const { headers, share } = headersInLine(line)
  const columns = headers.filter((meanings) => meanings.some((meaning) => columnMeanings.includes(meaning)))
  return share < 0.5 ? [] : columns
}

const columnMeanings: readonly HeaderMeaning[] = [
  ...(['date', 'booked', 'value-date', 'description', 'amount', 'debit', 'credit', 'balance'] as const),
]

/** Whether a label speaks of a balance. */
export function namesBalance(text: string): boolean {
  return headerSays(text.slice(0, longestLine), 'balance')
}
