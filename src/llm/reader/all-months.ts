/*
 * Rewrites a question about months above or below the usual into one for the amounts of all
 * months, keeping its verb, scope and year. It gives null as soon as the question holds something
 * that the new wording could not carry.
 */
import type { PlanContext } from '../../payloads/plan-context.ts'
import { unexplainedWords } from './content-words.ts'
import { readMetric } from './metric.ts'
import { readScope } from './scope.ts'
import { words } from './wording.ts'

/**
 * "Than" before a number is left out: "more than $500" sets an amount, not a comparison with other
 * months.
 */
const aboveUsual = words(
  '(which|what) months?\\b[^?]* (than(?! *\\S?\\d)|(above|below|over|under) (my|the|our)? (average|usual|normal))',
)
const inYear = / (?:in (?:19|20)\d\d|(?:this|last) year)\b/
const pointing = words('it|they|those|these', '(that|this)(?! (year|quarter|month))')

/** "Which months were above average?" is told by all months beside one another; null for all else. */
export function asQuestionOfAllMonths(question: string, context: PlanContext): string | null {
  if (!aboveUsual.test(question) || pointing.test(question)) return null
  const text = question.toLowerCase()
  const metric = readMetric(text)
  if (metric !== null && metric !== 'spend' && metric !== 'income') return null
  const things = readScope(text, context, question)
  const { scope, account, category, among } = things
  if (account || category || among || scope.kind === 'account') return null
  // A word that nothing accounts for would be lost in the rewrite.
  if (unexplainedWords(question, things, context).length > 0) return null
  const verb = metric === 'income' ? 'earn' : 'spend'
  const where = scope.kind === 'all' ? '' : ` ${scope.kind === 'category' ? 'on' : 'at'} ${scope.name}`
  // The match keeps its leading blank, so " in 2024" joins straight on to "by month".
  const [year = ''] = inYear.exec(text) ?? []
  return `How much did I ${verb}${where} by month${year}?`
}
