import type { HeaderMeaning } from '../../budget/names/header-meanings.ts'
import type { AmountMatch } from './pdf-amounts.ts'
import { headingsOf, namesBalance } from './pdf-headings.ts'
import { type Columns, isInColumn, parseRowTail, type RowTail } from './pdf-row-tail.ts'
import type { Line } from './pdf-statement-layout.ts'
import { resolveRowDate, type StatementTime } from './pdf-statement-time.ts'
import { unbookedLines } from './pdf-unbooked-lists.ts'
import * as words from './pdf-words.ts'

/** A line that may be a transaction. */
export type Candidate = {
  line: number
  dates: string[]
  tail: RowTail
  /** Its amount stands where those of the transactions do. */
  isInPlace: boolean
  /** The line of text with a day that may begin it, when it has no day itself. */
  beginning: Beginning | null
}

type Beginning = { line: number; dates: string[] }

// What stands further up is the text of another transaction.
const mostLinesAbove = 3

/** The balances that stand on lines of their own, by their lines. */
export type StatedBalances = ReadonlyMap<number, Pick<AmountMatch, 'value' | 'sign'>>

/** The money lines of a statement, told apart. Lines are counted from 0. */
export type MoneyLines = {
  /** The transactions by their lines. */
  accepted: ReadonlyMap<number, Candidate>
  /** Lines that stand like transactions but have no date, or look different and show no sign. The person is told. */
  left: readonly Candidate[]
  stated: StatedBalances
  /** The totals, and what else stands beside an amount without being a transaction, by their lines. */
  totals: ReadonlyMap<number, number>
  /** How many lines stand in a list of what is not booked yet. */
  pending: number
}

/** Finds the transactions, the balances and the totals among the lines that end in an amount. */
export function moneyLines(lines: readonly Line[], columns: Columns, time: StatementTime): MoneyLines {
  const candidates: Candidate[] = []
  const stated = new Map<number, AmountMatch>()
  const totals = new Map<number, number>()
  const unbooked = unbookedLines(lines)
  const sums = sumsOfRows()
  let pending = 0
  let table: Table = 'transactions'
  let beginning: Beginning | null = null
  lines.forEach((line, index) => {
    if (line.isHeading) {
      table = tableBelow(line)
      beginning = null
    }
    if (!mayTellMoney(line, table)) return
    if (unbooked.has(index)) {
      if (line.hasDateAndAmount && unbooked.get(index) === 'pending') pending++
      return
    }
    const { dates, rest } = withoutDash(line)
    // The second date at the start is the value date already.
    const dated = dates.length > 1 ? { ...columns, valueDate: false } : columns
    const tail = line.ends === 'words' ? null : parseRowTail(rest, dated)
    if (!tail) {
      if (dates.length > 0 && /[\p{L}\d]/u.test(rest)) beginning = { line: index, dates }
      return
    }
    const begun =
      dates.length === 0 && beginning && index - beginning.line <= mostLinesAbove ? beginning : null
    beginning = null
    const { amount, balance, text } = tail
    const isInPlace = isInColumn(amount) || line.ends === 'amount'
    // A total may stand in the same place, but is the sum of what stands above it.
    const isSum = !dates.length && words.totalWord.test(text) && sums.include(amount.value)
    const mayBePurchase = dates.length > 0 || (isInPlace && !isSum)
    const isTotal = sumsUpColumns(tail) || (isSum && !namesBalance(text)) || words.cardFacts.test(text)
    if (!dates.length && isTotal) {
      totals.set(index, amount.value)
    } else if (tellsBalance(text, mayBePurchase) || (!text && !dates.length && !begun)) {
      if (!balance && namesBalance(text) && !words.totalLabel.test(text)) stated.set(index, amount)
      else if (text) totals.set(index, amount.value)
    } else {
      candidates.push({ line: index, dates, tail, isInPlace, beginning: begun })
      sums.add(amount)
    }
  })
  const closings = [...stated.keys(), ...totals.keys()].sort((a, b) => a - b)
  return { ...acceptedOf(candidates, closings, columns, time), stated, totals, pending }
}

type Table = 'transactions' | 'balances' | 'points'

/** Tables of points, or of nothing but the balance of each day, look like those of transactions. */
function tableBelow({ text }: Line): Table {
  const headings = headingsOf(text)
  const isDateOrBalance = (meaning: HeaderMeaning) => ['date', 'booked', 'balance'].includes(meaning)
  if (headings.every((meanings) => meanings.some(isDateOrBalance))) return 'balances'
  // Some cards name the points of each purchase beside its amount.
  const isOfPoints =
    words.rewardsHeading.test(text) && !headings.some((meanings) => meanings.includes('amount'))
  return isOfPoints ? 'points' : 'transactions'
}

function mayTellMoney(line: Line, table: Table): boolean {
  if (!line.text || line.isFurniture || line.isHeading || line.isPageNumber) return false
  if (table === 'points') return false
  return table !== 'balances' || /\p{L}/u.test(line.rest)
}

/** "01.03.2024 - Shop": the dash stands for a second date. */
function withoutDash({ dates, rest }: Line): { dates: string[]; rest: string } {
  if (dates.length !== 1 || !/^[-–]\s+\p{L}/u.test(rest)) return { dates, rest }
  return { dates: [dates[0], dates[0]], rest: rest.slice(1).trimStart() }
}

/** Tells of a value whether it is the sum of the last rows added, or of those among them that are marked alike. */
function sumsOfRows(): { add(amount: AmountMatch): void; include(value: number): boolean } {
  const runs = ['all', null, 1, -1].map((mark) => ({ mark, total: 0, last: 0, before: new Set([0]) }))
  return {
    add({ value, sign }) {
      for (const run of runs) {
        if (run.mark !== 'all' && run.mark !== sign) continue
        run.before.add(run.total)
        run.total += value
        run.last = value
      }
    },
    // One row alone may be a purchase of the same price.
    include: (value) =>
      runs.some(({ total, last, before }) => {
        return before.has(total - value) && (value !== last || total === value)
      }),
  }
}

/** A transaction has an amount in one of the two columns, a total in both. */
function sumsUpColumns({ amount, text }: RowTail): boolean {
  return isInColumn(amount) && endsInColumn(text)
}

/** Whether a text ends with an amount that stands in a column for one direction. */
export function endsInColumn(text: string): boolean {
  return /\d (?:DR|CR)$/.test(text)
}

/**
 * Whether a text is the label of a balance or a total. In the place of a transaction it may as well be a purchase: some
 * shops and petrol stations have such names.
 */
export function tellsBalance(text: string, mayBePurchase: boolean): boolean {
  const label = words.balanceLabel.exec(text)?.[0]
  if (label === undefined || !mayBePurchase || !words.labelOrName.test(label)) return label !== undefined
  const ending = text.slice(label.length).replace(/^[\s:.,()-]+/, '')
  return !/^\D/.test(ending) || words.labelEnding.test(ending)
}

/** Transactions look alike: what has another shape must show in another way that it is one. */
function acceptedOf(
  candidates: readonly Candidate[],
  closings: readonly number[],
  { dateLast }: Columns,
  time: StatementTime,
): Pick<MoneyLines, 'accepted' | 'left'> {
  const dated = candidates.filter(({ dates, tail }) => dates.length || (dateLast && tail.trailingDate))
  const shapes = Map.groupBy(dated, shapeOf)
  const [usual] = [...shapes.values()].reduce(
    (best, next) => (next.length > best.length ? next : best),
    [] as Candidate[],
  )
  const isUsual = (each: Candidate) =>
    shapeOf(each) === shapeOf(usual) || shapes.get(shapeOf(each))!.length * 4 >= dated.length
  const continuesDay = dayContinuation(candidates, closings)

  const accepted: Candidate[] = []
  const left: Candidate[] = []
  const unusual: Candidate[] = []
  for (const each of candidates) {
    const { dates, tail, isInPlace, beginning } = each
    const belongsToDay = isInPlace && (beginning !== null || (accepted.length > 0 && continuesDay(each)))
    if (dates.length) (isUsual(each) ? accepted : unusual).push(each)
    else if (usual?.tail.trailingDate && tail.trailingDate) accepted.push({ ...each, beginning: null })
    else if (!usual?.tail.trailingDate && belongsToDay)
      accepted.push({ ...each, dates: beginning?.dates ?? [] })
    else if (isInPlace && /\p{L}/u.test(tail.text)) left.push(each)
  }

  // A list of some transactions may tell them a second time.
  const daysAndAmounts = ({ dates, tail }: Candidate) =>
    [...dates, tail.trailingDate, tail.labelledDate].flatMap((date) =>
      date ? `${tail.amount.value} ${resolveRowDate(date, time)}` : [],
    )
  const known = new Set(accepted.flatMap(daysAndAmounts))
  for (const each of unusual) {
    if (daysAndAmounts(each).some((key) => known.has(key))) continue
    if (each.tail.amount.sign) accepted.push(each)
    else left.push(each)
  }
  return { accepted: new Map(accepted.map((each) => [each.line, each])), left }
}

function shapeOf({ dates, tail }: Candidate): string {
  return `${dates.length} dates, ${tail.trailingDate ? 'one' : 'none'} behind`
}

/**
 * Some banks print the day once, beside its first transaction. Tells which lines without a day are others of that day.
 * Below the last day stand also the limit of a card and what is due: where a balance or a total follows the rows, they
 * end there. Interest and fees are transactions anywhere.
 */
function dayContinuation(
  candidates: readonly Candidate[],
  closings: readonly number[],
): (candidate: Candidate) => boolean {
  const days = candidates.flatMap(({ line, dates, beginning }) => {
    const day = dates[0] ?? beginning?.dates[0]
    return day ? { line, day } : []
  })
  const repeated = days.filter(({ day }, index) => day === days[index - 1]?.day).length
  // The first line of a page names the day again.
  if (repeated * 10 > days.length) return () => false
  const [first, last] = [days[0]?.line ?? 0, days.at(-1)?.line ?? 0]
  const closing = closings.find((line) => line > last)
  const standBetweenDays = candidates.some(
    ({ line, dates, isInPlace, beginning }) =>
      isInPlace && !dates.length && !beginning && line > first && line < last,
  )
  return ({ line, tail }) => {
    if (line < last || words.cardCharge.test(tail.text.slice(0, 100))) return true
    if (closing !== undefined) return line < closing && (standBetweenDays || !words.totalWord.test(tail.text))
    return standBetweenDays || isInColumn(tail.amount)
  }
}
