import { isSameAmount } from '../../budget/money/money-format.ts'
import { moneyTokens } from '../../budget/query/figures-in-text.ts'
import type { Receipt } from '../../budget/query/query-records.ts'
import { checkWorksheet } from '../worksheet/run-worksheet.ts'
import type { Turn } from './turn.ts'
import type { Answer } from './turn-records.ts'

/**
 * An answer from the month's facts names the worksheet that says the same. It keeps it only when its figures are that
 * worksheet's: a follow-up would change another figure than the one that was read.
 */
export function releaseCheck({ context }: Turn, answer: Answer): Answer {
  const { state, results, text } = answer
  if (!state?.query || results?.length || state.noReferent || answer.path === 'clarify') return answer
  const figures = moneyTokens(text).map(({ value }) => Math.abs(value))
  if (figures.length === 0) return answer
  const run = checkWorksheet(state.query) === null ? context.runQuery(state.query) : null
  if (run && run.error === undefined && carries(run.result, figures)) {
    return { ...answer, results: [run.result] }
  }
  const { query, entities, ...rest } = state
  return { ...answer, state: { ...rest, noReferent: true, facts: true } }
}

/** Whether one of the figures is what a worksheet comes to, or all of them stand somewhere in its result. */
function carries({ total, against, claims }: Receipt, figures: readonly number[]): boolean {
  const isNear = (figure: number) => (value: number) => {
    const size = Math.abs(value)
    return isSameAmount(figure, size) || isSameAmount(figure, Math.round(size))
  }
  const headline = against ? [total, against.total] : [total]
  const printed = claims.map(({ value }) => value)
  return (
    figures.some((figure) => headline.some(isNear(figure))) ||
    figures.every((figure) => printed.some(isNear(figure)))
  )
}
