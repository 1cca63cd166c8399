/*
 * Tells a change between two periods in percent by rewording the question: the percent phrase
 * becomes "how much", the usual reader makes a worksheet of that, and the period asked for and the
 * one beside it are run as two figures and combined into one difference.
 */
import { previousPeriod } from '../../../budget/query/periods.ts'
import { withoutComparison } from '../../../budget/query/worksheet.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { everywhere } from '../../reader/wording.ts'
import { combineFigures } from '../../worksheet/combined-figures.ts'
import type { Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

const inPercent = everywhere(
  '(by)? (how much)? (what|how many|which|in|as a) (percent|percentages?|%) (terms)?',
)

/** "By what percentage did groceries go up from April to May?" */
export function changeInPercent({ question, plan, context }: Turn): Answer | null {
  const plain = question.replace(inPercent, 'how much')
  // Text that the pattern leaves unchanged asked for no percent, so it is not read and ends in
  // null below.
  const worksheet = plain === question ? null : readQuestionQuery(plain, plan)
  if (worksheet?.compare !== 'previous' || worksheet.groupBy !== 'none' || worksheet.compareMonths)
    return null
  const asked = withoutComparison(worksheet)
  const other = worksheet.compareWith ?? previousPeriod(worksheet.period)
  if (!other) return null
  const figures = [asked, { ...asked, period: other }]
  return combineFigures({ figures, by: 'period' }, { ask: 'difference', inPercent: true }, context.runQuery)
}
