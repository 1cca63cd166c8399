import { addMonths, monthStart, monthsBetween, monthsFromTo } from '../../bridge/days.ts'
import { formatMonthLabel } from '../money/day-labels.ts'
import { ledgerExtent, monthList, monthsOfPeriod, otherPeriod } from './periods.ts'
import type { Period, Worksheet } from './worksheet.ts'

/** A worksheet whose months lie inside the ledger, and the sentence that tells which were left out. */
type ClipResult = { worksheet: Worksheet; note?: string }

/** What became of one side of a comparison, or of the months that were listed. */
type Side = { missing: string[]; left: string[] }

/** Over more months a run beyond the ledger's ends is meant as it stands: "this year". */
const longestClipped = 6

/** Moves the months that a worksheet sets side by side into the ledger, so that none of them counts as nothing spent. */
export function clipToLedger(worksheet: Worksheet): ClipResult {
  const extent = ledgerExtent()
  if (!extent) return { worksheet }
  const split = (months: readonly string[]): Side => {
    const isInside = (month: string) => extent.first <= month && month <= extent.last
    const { left = [], missing = [] } = Object.groupBy(months.toSorted(), (month) =>
      isInside(month) ? 'left' : 'missing',
    )
    return { left, missing }
  }
  const alike = beginAlike(worksheet, extent.first)
  if (alike) return alike
  const own = clipPeriod(worksheet, split)
  const other = clipComparedMonths(own.worksheet, split)
  const sides = [own.side, other.side].filter((side) => side !== undefined)
  const note = sides.length > 0 ? clippingNote(sides, extent.covers) : unequalNote(worksheet, split)
  return { worksheet: other.worksheet, ...(note && { note }) }
}

/** This year against the last, where the ledger begins within the last one: both sides begin in the same month. */
function beginAlike(worksheet: Worksheet, first: string): ClipResult | null {
  const { period, compareWith, compareMonths } = worksheet
  if (!compareWith || compareMonths) return null
  const [own, other] = [period, compareWith].map(monthsOfPeriod)
  const apart = own.length > 0 && other.length > 0 ? monthsBetween(other[0], own[0]) : 0
  const beginsWithin = other[0] < first && other.includes(first)
  const start = addMonths(first, apart)
  if (apart <= 0 || apart % 12 !== 0 || !beginsWithin || !own.includes(start)) return null
  return {
    worksheet: { ...worksheet, period: fromMonth(start, period), compareWith: fromMonth(first, compareWith) },
    note: `The ledger begins in ${formatMonthLabel(first)}, so both sides count from that month of the year.`,
  }
}

/** A period without what it has before a month. */
function fromMonth(month: string, period: Period): Period {
  if (period.kind === 'range') return { ...period, from: monthStart(month) }
  const months = monthsOfPeriod(period)
  return periodOf(months.slice(months.indexOf(month)))
}

/** Half a year that is less than the year before says little, and who reads it has to know. */
function unequalNote(worksheet: Worksheet, split: Split): string | null {
  const { period, among, compareMonths, aggregate } = worksheet
  const compareWith = otherPeriod(worksheet)
  if (!compareWith || compareMonths || aggregate !== 'total') return null
  // Two weeks can lie in two months.
  if (period.kind === 'range' && compareWith.kind === 'range') return null
  const listed = among?.kind === 'month' ? among.names : monthsOfPeriod(period)
  const [own, other] = [listed, monthsOfPeriod(compareWith)].map((months) => split(months).left.length)
  if (own === other || own === 0 || other === 0) return null
  return `That sets ${own} ${own === 1 ? 'month' : 'months'} against ${other}.`
}

type Split = (months: readonly string[]) => Side
type Clipped = { worksheet: Worksheet; side?: Side }

function clipPeriod(worksheet: Worksheet, split: Split): Clipped {
  const { among, period, compare } = worksheet
  if (among?.kind === 'month' && among.names.length > 0) {
    const side = split(among.names)
    if (!isCut(side)) return { worksheet }
    const { among: _, ...rest } = worksheet
    const names = side.left.length > 1 && { among: { ...among, names: side.left } }
    return { worksheet: { ...rest, ...names, period: periodOf(side.left) }, side }
  }
  if (period.kind !== 'months' || compare === 'none') return { worksheet }
  const months = monthsFromTo(period.from, period.to)
  const side = split(months)
  if (months.length > longestClipped || !isCut(side)) return { worksheet }
  return { worksheet: { ...worksheet, period: periodOf(side.left) }, side }
}

function clipComparedMonths(worksheet: Worksheet, split: Split): Clipped {
  const { compareMonths = [], ...rest } = worksheet
  const side = split(compareMonths)
  if (side.missing.length === 0) return { worksheet }
  // With none inside, the comparison itself says that its other side lies outside the ledger.
  if (side.left.length === 0) return { worksheet: { ...rest, compareWith: periodOf(side.missing) } }
  const months = side.left.length > 1 && { compareMonths: side.left }
  return { worksheet: { ...rest, ...months, compareWith: periodOf(side.left) }, side }
}

function isCut({ missing, left }: Side): boolean {
  return missing.length > 0 && left.length > 0
}

function periodOf(months: readonly string[]): Period {
  const [from, to] = [months[0], months.at(-1)!]
  return from === to ? { kind: 'month', month: from } : { kind: 'months', from, to }
}

function clippingNote(sides: readonly Side[], covers: string): string {
  const outside = ({ missing }: Side) =>
    `${monthList(missing)} ${missing.length === 1 ? 'is' : 'are'} outside the ledger, which ${covers}`
  const alone = ({ left }: Side) => `${monthList(left)} alone`
  const [one, other] = sides
  if (other && outside(one) === outside(other)) {
    return `${outside(one)}, so the sides are ${alone(one)} and ${alone(other)}.`
  }
  return sides.map((side) => `${outside(side)}, so that side is ${alone(side)}.`).join(' ')
}
