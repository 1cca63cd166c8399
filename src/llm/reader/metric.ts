import type { Metric } from '../../budget/query/worksheet.ts'
import { earningAgainstSpending, metricWordings, whereToSave } from './metric-wordings.ts'

/** The figure that a text asks for, in small letters and without the names in it. */
export function readMetric(text: string): Metric | null {
  const plain = text.replace(servicePlans, '$1 service').replace(runsMe, 'costs us')
  const found = metricWordings.find(({ says, unless }) => says.test(plain) && !unless?.test(plain))
  return found?.metric ?? null
}

// A phone plan is a service and no budget.
const servicePlans =
  /\b(phone|mobile|cell|cellphone|data|internet|wireless|family|insurance|meal|streaming|gym|health|dental|vision|cable|tv) plans?\b/g
const runsMe = /\b(?:runs?|running|ran) (?:me|us)\b/g

/** "Income vs expenses": what came in is set against what went out, and no time against another. */
export function setsEarningAgainstSpending(question: string): boolean {
  return earningAgainstSpending.test(question)
}

/** Whether a question, in small letters, asks where money could be saved. */
export function asksWhereToSave(question: string): boolean {
  return whereToSave.test(question)
}
