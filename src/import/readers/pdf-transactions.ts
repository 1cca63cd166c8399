import { takeAmount } from './pdf-amounts.ts'
import type { Line } from './pdf-layout-facts.ts'
import { type MoneyLines, tellsBalance } from './pdf-money-lines.ts'
import type { RowTail } from './pdf-row-tail.ts'
import * as words from './pdf-words.ts'

/** What the part of the statement holds: payments to a card, or money in or out of an account. */
export type Section = 'pay' | 'in' | 'out' | null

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

/** The transactions with the lines that continue their texts. Their balances join the list of balances. */
export function gatherTransactions(
  lines: readonly Line[],
  { accepted, balances, stated }: MoneyLines,
  decimals: 0 | 2 | 3,
): PdfTransaction[] {
  const transactions: PdfTransaction[] = []
  let current: PdfTransaction | null = null
  let leading: string[] = []
  let section: Section = null
  let afterPageBreak = false
  /** The line just above, when it is free text, and the transaction that took it. */
  let free: { line: number; text: string; owner: PdfTransaction | null } | null = null

  const takeBack = (index: number) => {
    if (free?.line !== index - 1) return ''
    free.owner?.more.pop()
    return free.text
  }

  lines.forEach((line, index) => {
    const candidate = accepted.get(index)
    if (candidate) {
      const { text, ...tail } = candidate.tail
      if (candidate.dates.length) leading = candidate.dates
      const first = text || takeBack(index)
      current = { ...tail, line: index, leading, first, more: [], section, sign: null, why: null }
      transactions.push(current)
      if (tail.balance) balances.set(index, tail.balance.value * (tail.balance.sign ?? 1))
      afterPageBreak = false
      return
    }
    if (!line.text) return
    if (line.isHeading) takeBack(index)
    if (line.isPageNumber || line.isFurniture || words.footerWords.test(line.text.slice(0, 400))) {
      current = null
      afterPageBreak = true
      return
    }
    const label = sectionOf(line, decimals)
    if (label !== undefined) section = label
    if (line.isHeading) afterPageBreak = false
    const endsText =
      line.isHeading ||
      stated.has(index) ||
      label !== undefined ||
      tellsBalance(line.rest, line.dates.length > 0) ||
      /\d (?:DR|CR)$/.test(line.text) ||
      (line.dates.length > 0 && takeAmount(line.rest, decimals) !== null) ||
      isProse(line.text)
    if (endsText) {
      current = null
      return
    }
    const owner: PdfTransaction | null =
      current && !afterPageBreak && current.more.length < maxMore ? current : null
    const text = withoutDate(line)
    owner?.more.push(text)
    free = { line: index, text, owner }
  })
  return transactions
}

/** A second date may stand below the first: it is no part of the name. */
function withoutDate({ text, dates, rest }: Line): string {
  return dates.length && !/\p{L}/u.test(dates[0]) ? rest : text
}

/** The section that a short line without figures begins; undefined for any other line. */
function sectionOf({ text, dates }: Line, decimals: 0 | 2 | 3): Section | undefined {
  if (dates.length || /\d/.test(text) || text.length > 100 || text.split(/\s+/).length > 5) return undefined
  if (takeAmount(text, decimals)) return undefined
  if (words.moneyOutSection.test(text)) return 'out'
  if (words.moneyInSection.test(text)) return 'in'
  if (words.paymentSectionWords.test(text)) return 'pay'
  return words.purchaseSectionWords.test(text) ? null : undefined
}

function isProse(text: string): boolean {
  const count = text.split(/\s+/, 15).length
  return count > 14 || (count > 12 && /[.:]$/.test(text))
}
