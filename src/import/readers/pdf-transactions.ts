import { takeLeadingDates } from './pdf-dates.ts'
import { type Candidate, endsInColumn, type MoneyLines, tellsBalance } from './pdf-money-lines.ts'
import type { RowTail } from './pdf-row-tail.ts'
import { type Section, sectionOf } from './pdf-sections.ts'
import type { Line } from './pdf-statement-layout.ts'
import * as words from './pdf-words.ts'

/** One transaction while its statement is read. */
export type PdfTransaction = Omit<RowTail, 'text'> & {
  line: number
  /** Its own dates, or those of the transaction above. */
  leading: string[]
  first: string
  /** The lines that continue its text. */
  more: string[]
  section: Section
  sign: 1 | -1 | null
  /** How the sign was found. */
  why: 'written' | 'balance' | 'habit' | 'section' | 'card' | 'words' | null
}

const maxMore = 8

/** The transactions with the lines that continue their texts. */
export function gatherTransactions(
  lines: readonly Line[],
  { accepted, left, stated, totals }: MoneyLines,
): PdfTransaction[] {
  const transactions: PdfTransaction[] = []
  const otherMoney = new Set([...stated.keys(), ...totals.keys(), ...left.map(({ line }) => line)])
  const beginnings = new Set(Array.from(accepted.values(), ({ beginning }) => beginning?.line))
  const rows = [...accepted.values()].sort((a, b) => a.line - b.line)
  const endsWithAmount = rows.some(({ beginning }) => beginning) && !continueBelowAmount(lines, rows)
  let next = 0
  let leading: string[] = []
  let section: Section = null
  /** The lines above the amount of a transaction that begins with its day and its text. */
  let opening: string[] | null = null
  /** The transaction whose text goes on; none below a heading, a balance or the end of a page. */
  let current: PdfTransaction | null = null
  /** The line just above, when it is text, and the transaction that it was added to. */
  let above: { text: string; owner: PdfTransaction | null } | null = null

  lines.forEach((line, index) => {
    const textAbove = above
    above = null
    const found = accepted.get(index)
    if (found) {
      next++
      const { text, ...tail } = found.tail
      if (found.dates.length) leading = found.dates
      if (!text) textAbove?.owner?.more.pop()
      const first = opening ? [...opening, text].join(' ').trim() : text || (textAbove?.text ?? '')
      opening = null
      current = { ...tail, line: index, leading, first, more: [], section, sign: null, why: null }
      transactions.push(current)
      return
    }
    if (!line.text) return
    if (beginnings.has(index)) {
      current = null
      opening = [line.rest]
      return
    }
    if (opening) {
      if (!isPageEdge(line) && !line.isHeading && !otherMoney.has(index)) opening.push(line.text)
      return
    }
    // A heading may have a line of its own above it.
    if (line.isHeading) textAbove?.owner?.more.pop()
    const isEdge = isPageEdge(line)
    const begun = isEdge ? undefined : sectionOf(line.text)
    if (begun !== undefined) section = begun
    if (isEdge || begun !== undefined || otherMoney.has(index) || endsText(line)) {
      current = null
      return
    }
    if (current && endsWithAmount && rows[next] && !startsWithDay(rows[next])) {
      opening = [line.text]
      return
    }
    const owner: PdfTransaction | null = current && current.more.length < maxMore ? current : null
    const text = withoutDate(line)
    owner?.more.push(text)
    above = { text, owner }
  })
  return transactions
}

const startsWithDay = ({ dates, beginning }: Candidate) => dates.length > 0 || beginning !== null

/** Whether some text stands between the amount of one row and the day of the next: it continues the first. */
function continueBelowAmount(lines: readonly Line[], rows: readonly Candidate[]): boolean {
  return rows.some(({ line }, index) => {
    const next = rows[index + 1]
    if (!next || !startsWithDay(next)) return false
    const between = lines.slice(line + 1, next.beginning?.line ?? next.line)
    return between.length > 0 && between.every((each) => each.text && !isPageEdge(each) && !each.isHeading)
  })
}

function isPageEdge({ text, isPageNumber, isFurniture }: Line): boolean {
  return isPageNumber || isFurniture || words.footerWords.test(text.slice(0, 400))
}

function endsText({ text, dates, rest, isApart, isHeading, hasDateAndAmount }: Line): boolean {
  return (
    (isApart && !dates.length) ||
    isHeading ||
    hasDateAndAmount ||
    endsInColumn(text) ||
    tellsBalance(rest, dates.length > 0) ||
    isProse(text)
  )
}

function isProse(text: string): boolean {
  const count = text.split(/\s+/, 15).length
  return count > 14 || (count > 12 && /[.:]$/.test(text))
}

/** A second date may stand below the first: it is no part of the name. */
function withoutDate({ text }: Line): string {
  const { dates, rest } = takeLeadingDates(text)
  return dates.length && /^\P{L}+$|\d{4}$/u.test(dates[0]) ? rest : text
}
