import { balanceWord, pdfAmountHeadings, pdfDateHeadings } from './pdf-column-words.ts'
import { columnNames, type Line } from './pdf-layout-facts.ts'
import type { LineEnds } from './pdf-lines.ts'
import { type Columns, isInColumn, parseRowTail, type RowTail } from './pdf-row-tail.ts'
import { resolveRowDate, type StatementTime } from './pdf-statement-time.ts'
import * as words from './pdf-words.ts'

/** A line that may be a transaction. */
export type Candidate = { line: number; dates: string[]; tail: RowTail }

/** The money lines of a statement, told apart. Lines are counted from 0. */
export type MoneyLines = {
  accepted: Map<number, Candidate>
  /** Lines that stand like transactions but have no date, or look different and show no sign. The person is told. */
  left: Candidate[]
  /** Every balance by its line, with its sign. */
  balances: Map<number, number>
  /** The balances that stand on lines of their own; null where no sign is written. */
  stated: Map<number, { value: number; sign: 1 | -1 | null }>
  totals: number[]
}

/** Finds the transactions among the lines that end in an amount. */
export function moneyLines(
  lines: readonly Line[],
  columns: Columns,
  time: StatementTime,
  ends: LineEnds,
): MoneyLines {
  const found: MoneyLines = {
    accepted: new Map(),
    left: [],
    balances: new Map(),
    stated: new Map(),
    totals: [],
  }
  const candidates: Candidate[] = []
  let sum = 0
  let other: ReturnType<typeof otherTable> = null
  lines.forEach((line, index) => {
    if (line.isHeading) {
      sum = 0
      other = otherTable(line)
    }
    if (!line.text || line.isFurniture || line.isHeading || line.isPageNumber) return
    if (ends.get(index) === 'words' || other === 'points') return
    if (other === 'balances' && !/\p{L}/u.test(line.rest)) return
    const { dates, rest } = withoutDash(line)
    // The second date at the start is the value date already.
    const tail = parseRowTail(rest, dates.length > 1 ? { ...columns, valueDate: false } : columns)
    if (!tail) return
    const inPlace = isInColumn(tail.amount) || ends.get(index) === 'amount'
    if (sumsUpColumns(tail) && !dates.length) {
      found.totals.push(tail.amount.value)
      return
    }
    if (
      tellsBalance(tail.text, dates.length > 0 || (inPlace && tail.amount.value !== sum)) ||
      (!tail.text && !dates.length)
    ) {
      const { value, sign } = tail.amount
      const isBalance = balanceWord.test(tail.text) && !words.totalLabel.test(tail.text)
      if (isBalance && !tail.balance) {
        found.balances.set(index, value * (sign ?? 1))
        found.stated.set(index, { value, sign })
      } else if (tail.text) found.totals.push(value)
      return
    }
    candidates.push({ line: index, dates, tail })
    sum += tail.amount.value
  })
  accept(candidates, time, found, ends, columns.dateLast)
  return found
}

/** "01.03.2024 - Shop": the dash stands for a second date. */
function withoutDash({ dates, rest }: Line): { dates: string[]; rest: string } {
  if (dates.length !== 1 || !/^[-–]\s+\p{L}/u.test(rest)) return { dates, rest }
  return { dates: [dates[0], dates[0]], rest: rest.slice(1).trimStart() }
}

/**
 * Whether a text is the label of a balance or a total. In the place of a transaction it may as well be a purchase: some
 * shops and petrol stations have such names.
 */
export function tellsBalance(text: string, mayBePurchase: boolean): boolean {
  const label = words.balanceLabel.exec(text)
  if (!label || !mayBePurchase || !words.labelOrName.test(label[0])) return label !== null
  const ending = text.slice(label[0].length).replace(/^[\s:.,()-]+/, '')
  return ending === '' || words.labelEnding.test(ending)
}

/** A transaction has an amount in one of the two columns, a total in both. */
function sumsUpColumns(tail: RowTail): boolean {
  return isInColumn(tail.amount) && /\d (?:DR|CR)$/.test(tail.text)
}

const shapeOf = ({ dates, tail }: Candidate) => `${dates.length}${tail.trailingDate ? '+' : ''}`

/** Transactions look alike: what has another shape must show in another way that it is one. */
function accept(
  candidates: readonly Candidate[],
  time: StatementTime,
  { accepted, left }: MoneyLines,
  ends: LineEnds,
  dateLast: boolean,
) {
  const shapes = new Map<string, number>()
  const dated = candidates.filter(({ dates, tail }) => dates.length || (dateLast && tail.trailingDate))
  for (const each of dated) shapes.set(shapeOf(each), (shapes.get(shapeOf(each)) ?? 0) + 1)
  const [winner] = [...shapes].reduce((best, next) => (next[1] > best[1] ? next : best), ['', 0])

  // Some banks print the day once, beside its first transaction.
  const isDayPrintedOnce = !repeatsDays(dated)
  const isInPlace = ({ line, tail }: Candidate) => isInColumn(tail.amount) || ends.get(line) === 'amount'
  const belongsToDay = (each: Candidate) => isDayPrintedOnce && accepted.size > 0 && isInPlace(each)
  const others: Candidate[] = []
  for (const each of candidates) {
    const shape = shapeOf(each)
    if (each.dates.length) {
      if (shape === winner || shapes.get(shape)! * 4 >= dated.length) accepted.set(each.line, each)
      else others.push(each)
    } else if (winner.endsWith('+') ? each.tail.trailingDate : belongsToDay(each))
      accepted.set(each.line, each)
    else if (isInPlace(each) && /\p{L}/u.test(each.tail.text)) left.push(each)
  }
  const seen = new Set<string>()
  const keys = ({ dates, tail }: Candidate) =>
    [...dates, tail.trailingDate, tail.labelledDate].flatMap((date) =>
      date ? `${tail.amount.value} ${resolveRowDate(date, time)}` : [],
    )
  for (const each of accepted.values()) for (const key of keys(each)) seen.add(key)
  for (const each of others) {
    if (keys(each).some((key) => seen.has(key))) continue
    if (each.tail.amount.sign) accepted.set(each.line, each)
    else left.push(each)
  }
}

/** Tables of points, or of nothing but the balance of each day, look like those of transactions. */
function otherTable({ text }: Line): 'points' | 'balances' | null {
  const names = [...columnNames(text)]
  if (names.every((name) => pdfDateHeadings.test(name) || balanceWord.test(name))) return 'balances'
  // Some cards name the points of each purchase beside its amount.
  return words.rewardsHeading.test(text) && !names.some((name) => pdfAmountHeadings.test(name))
    ? 'points'
    : null
}

function repeatsDays(dated: readonly Candidate[]): boolean {
  const repeated = dated.filter(({ dates }, index) => dates[0] === dated[index - 1]?.dates[0]).length
  // The first line of a page names the day again.
  return repeated * 10 > dated.length
}
