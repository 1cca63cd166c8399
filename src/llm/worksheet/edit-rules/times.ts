import { isExtreme, isOneRow } from '../../../budget/query/worksheet.ts'
import { whole, words } from '../../reader/wording.ts'
import type { FollowUp, PartReading } from '../follow-up.ts'
import { timeAfter } from '../times-after.ts'
import { asWholeSum } from '../whole-list.ts'
import { ofTold } from './groupings.ts'

/** "In April", "and now?", "that year". */
export function timeAsked(followUp: FollowUp): PartReading {
  const { text, told, plan } = followUp
  // "And now?" behind the rent of last year
  if (today.test(text))
    return { edits: [{ op: 'period', period: { kind: 'month', month: plan.screenMonth } }], rest: '' }
  // "How much at Costco in it?" behind the dearest month
  const said = told.query.groupBy === 'month' ? text.replace(inIt, 'in that month') : text
  const found = timeAfter(said, told, plan)
  if (!found) return null
  const { rest, ...named } = found
  // "And all of 2025?" behind the newest payment asks for no single one.
  if (isOneRow(told.query) && !isExtreme(told.query) && allOfTime.test(text))
    return {
      edits: [
        { op: 'delta', query: asWholeSum(told.query) },
        { op: 'period', ...named },
      ],
      rest,
    }
  // "And in April?" behind the third shop of a list is about that one, wherever it stood then.
  const only = told.query.pick?.count === 1 ? ofTold(followUp) : []
  return { edits: [...only, { op: 'period', ...named }], rest }
}

const allOfTime = words('all of|(the)? (whole|entire|full)')
const inIt = words('(in|during|of) (it|that|that one|this one)(?! (month|year|quarter|week|day|time|one)\\b)')
const today = whole("(right)? now|currently|nowadays|these days|at the moment|today's")
