import type { MonthlyRepeat } from '../../../budget/figures/monthly-repeats.ts'
import type { MonthAnalysis } from '../../../payloads/month-analysis.ts'

/** What makes a bill: a charge seen more often that is none has another reason than too few of them. */
const chargesOfBill = 3

/** The charges that may become known bills with the next one, without those that are known. */
export function billCandidates({
  candidates,
  projection,
}: Pick<MonthAnalysis, 'candidates' | 'projection'>): MonthlyRepeat[] {
  const known = new Set(projection.recurring.map(({ merchant }) => merchant))
  return candidates.filter(({ merchant, count }) => count <= chargesOfBill && !known.has(merchant))
}
