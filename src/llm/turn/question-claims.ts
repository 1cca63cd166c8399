import { numbersInText } from '../../budget/money/number-text.ts'
import { percentTokens } from '../../budget/query/figures-in-text.ts'
import type { Claim } from '../../budget/query/query-records.ts'

/** The figures that the person wrote: an answer may say them again, as what was asked. */
export function questionClaims(question: string): Claim[] {
  const percentages = percentTokens(question)
  const amounts = numbersInText(question).filter(
    ({ value, start }) =>
      Number.isFinite(value) && !percentages.some((each) => each.start <= start && start < each.end),
  )
  const claim = { metric: 'question', source: 'question', label: 'question' } as const
  return [
    ...amounts.map(({ value }): Claim => ({ value, unit: 'money', ...claim })),
    ...percentages.map(({ value }): Claim => ({ value, unit: 'percent', ...claim })),
  ]
}
