import { isMoneyIn, isPlan, isState, plainTotal, type Worksheet } from '../../../budget/query/worksheet.ts'
import { accountsWithMoney } from '../../reader/account-kinds.ts'
import { moneyIn } from '../../reader/metric-wordings.ts'
import { whole, words } from '../../reader/wording.ts'
import { isPartOfPay } from '../asked-kinds.ts'
import type { WorksheetEdit } from '../edits.ts'
import type { FollowUp } from '../follow-up.ts'
import { isOfCategory, isOfIncome } from '../told.ts'
import { asWholeSum } from '../whole-list.ts'
import { accountOf } from '../with-thing.ts'
import type { EditRule } from './rule.ts'

/** Read before names: "income" is a category too, and none is meant. */
export const flows: readonly EditRule[] = [
  {
    // "What did I spend since then?" behind the pay, "the most I ever spent there" behind what came back
    says: words('(?<=\\b(i|we) )(ever|usually|normally|really|actually)? (spend|spent)|is gone'),
    edits: ({ text, told: { query } }) => {
      if (query.rows !== 'refunds' && !isMoneyIn(query)) return null
      const isParted = /^what .* on$/.test(text)
      return [...spendingInstead(query), ...(isParted ? [{ op: 'group', groupBy: 'category' } as const] : [])]
    },
  },
  {
    // "What else did I spend that month?" is about everything, and "what else came in?" about no pay that was told.
    says: words('(what|who|anything|something) else(?!.* (there|on)\\b)'),
    edits: ({ text, told: { query } }) => {
      // "Anything else?" goes on with a list, or with balances.
      if (/^\S+ else$/.test(text) && (isState(query) || query.groupBy !== 'none')) return null
      const metric = isMoneyIn(query) ? 'income' : 'spend'
      const pay = isPartOfPay(query.rows) ? (query.rows === 'bonus' ? 'the bonus' : 'salary') : null
      const edits: WorksheetEdit[] = [
        { op: 'delta', query: plainTotal(metric, { kind: 'all' }, query.period) },
      ]
      if (pay) edits.push({ op: 'exclude', things: [{ thing: pay }] })
      return edits
    },
  },
  {
    // Behind a shop "overall" may mean all time there.
    says: whole('(for|on)? everything|overall'),
    edits: ({ text, told: { query } }) =>
      text === 'overall' && query.scope.kind !== 'category'
        ? null
        : [{ op: 'scope', scope: { kind: 'all' } }],
  },
  {
    says: words(
      `(my)? income|${moneyIn}|(came|come|comes|coming) in|earn|earned|earnings|(?<=\\bmuch (did|do|have|had) (i|we) )(make|made)`,
    ),
    edits: (followUp) => allMoney(followUp, 'income'),
  },
  {
    says: words('money out|(went|go|gone|going) out(?! (to|for) \\S)|outflows?|outgoings?'),
    edits: (followUp) => allMoney(followUp, 'outflow'),
  },
  {
    says: words(
      '(net|profit|keep(?! (going|on))|kept|save|saved|saving|(end|ended) up with|cash flow|(hang|hung|hold|held) on to|(?<left>(have )?left(?! (in|on)\\b)( over)?|remain(s|ed)?)) (after (all)? (my|the|our)? (spending|expenses|bills|costs|everything))?',
    ),
    edits: (followUp, { groups }) => {
      const { told } = followUp
      const { left } = groups!
      // "What was left?" behind groceries asks for the plan, and behind a balance for no money that came in.
      const isOfPlan = left !== undefined && !isOfIncome(told) && (!/have/.test(left) || isOfCategory(told))
      const isOfBalance = left !== undefined && told.query.metric === 'balance'
      return isPlan(told.query) || isOfPlan || isOfBalance ? null : allMoney(followUp, 'net')
    },
  },
]

/** What was spent, in the place of what came in. Behind one paycheck that is no purchase, but their sum. */
export function spendingInstead(query: Worksheet): WorksheetEdit[] {
  const sum = query.groupBy === 'transaction' ? [{ op: 'delta', query: asWholeSum(query) } as const] : []
  return [...sum, { op: 'metric', metric: 'spend' }]
}

/** All money that came in, went out or was kept, in the time of the last answer and on its account. */
function allMoney({ text, told, plan }: FollowUp, metric: 'income' | 'outflow' | 'net'): WorksheetEdit[] {
  const { query, earlier } = told
  // "At Costco" means all time by itself; all that was spent is told for all time only where that was asked for.
  const isOfTime = (each: Worksheet) =>
    each.metric !== 'balance' && (each.period.kind !== 'all' || each.scope.kind === 'all')
  const { period } = [query, ...earlier].find(isOfTime) ?? query
  // Nobody is paid onto a card.
  const name = accountsWithMoney(plan).find((each) => each === accountOf(query))
  const isFromTold = metric === 'income' && query.scope.kind === 'merchant' && fromTold.test(text)
  const anywhere = name === undefined ? ({ kind: 'all' } as const) : ({ kind: 'account', name } as const)
  const scope = isFromTold ? query.scope : anywhere
  const sum = { ...plainTotal(metric, scope, period), limit: query.limit }
  // Behind a list by month it is one, too.
  const isByMonth = query.groupBy === 'month' && query.aggregate === 'total'
  return [{ op: 'delta', query: isByMonth ? { ...sum, groupBy: 'month', sort: query.sort } : sum }]
}

/** "How much did I make from them?", "when did the last one come in?" */
const fromTold = words('(from|by) (them|him|her|there)|their|they|the (last|latest|newest|first) one')
