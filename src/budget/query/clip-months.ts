import { monthsFromTo } from '../../bridge/days.ts'
import { ledgerExtent, monthList } from './periods.ts'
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
  const own = clipPeriod(worksheet, split)
  const other = clipComparedMonths(own.worksheet, split)
  const sides = [own.side, other.side].filter((side) => side !== undefined)
  return sides.length === 0
    ? { worksheet: other.worksheet }
    : { worksheet: other.worksheet, note: clippingNote(sides, extent.covers) }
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
