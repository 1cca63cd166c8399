import { monthOf } from '../../../bridge/days.ts'
import {
  isMoneyIn,
  isNamedMerchant,
  isPlan,
  type Period,
  plainTotal,
  type Worksheet,
} from '../../../budget/query/worksheet.ts'
import { accountsThatAre, accountsWithMoney } from '../../reader/account-kinds.ts'
import { readAccountNamed } from '../../reader/account-names.ts'
import { moneyIn } from '../../reader/metric-wordings.ts'
import { whole, words } from '../../reader/wording.ts'
import type { WorksheetEdit } from '../edits.ts'
import { type FollowUp, hasEdit } from '../follow-up.ts'
import { isBalanceOf, isOfCategory, isOfIncome } from '../told.ts'
import { toldRow } from '../told-part.ts'
import { asWholeSum } from '../whole-list.ts'
import { notFromCash } from './kinds.ts'
import type { EditRule } from './rule.ts'

/** Read before names: "income" is a category too, and none is meant. */
export const flows: readonly EditRule[] = [
  {
    // "And to savings?" behind what went to the rent
    says: whole('(in)?to (my|the|our)? savings (accounts?)?'),
    edits: ({ told }) => (told.query.metric === 'balance' ? null : [{ op: 'kind', kind: 'savings' }]),
  },
  {
    // "And out again?" behind what was put into the savings
    says: words('(went|go|goes|came|come|taken|took|moved)? (back)? out( again)?(?! (to|for) \\S)'),
    edits: ({ told }) =>
      told.query.rows === 'savings' && isMoneyIn(told.query)
        ? [{ op: 'kind', kind: 'taken from savings' }]
        : null,
  },
  {
    // "What was the most I ever spent there?" behind what came back
    says: words(
      '(?<=\\b(i|we) )(ever|usually|normally|typically|really|actually)? (spend|spent|buy|bought|pay|paid)(?! (back|off|with)\\b)',
    ),
    edits: (followUp) => {
      const { query } = followUp.told
      const isOther = (query.rows === 'refunds' || isMoneyIn(query)) && !whatWasBought.test(followUp.text)
      return isOther ? spendingInstead(followUp) : null
    },
  },
  {
    // "How much of that went to groceries?" behind the pay
    says: words('(go|goes|going|gone|went) (to|into|on|towards?)(?! (my|our|the)? (savings|checking)\\b)'),
    edits: (followUp) => {
      const { told, text, plan } = followUp
      if (told.query.rows === undefined || readAccountNamed(text, plan) !== null) return null
      if (told.query.rows === 'cash') return { clarify: notFromCash }
      return isMoneyIn(told.query) ? spentOfPay(followUp) : null
    },
  },
  {
    says: words('who (has|have)? (paid|pays|sent|sends|gave|gives) (me|us)'),
    edits: (followUp) => [...allMoney(followUp, 'income'), { op: 'group', groupBy: 'merchant' }],
  },
  {
    says: words(`(my)? income|${moneyIn}|(came|come|comes|coming) in|earn|earned|earnings|made|make|making`),
    edits: (followUp, { 0: said }) => {
      // "How many payments have I made?"
      if (/^ma[dk]/.test(said.trim()) && madeOut.test(followUp.text)) return []
      return fromThem.test(followUp.text)
        ? [{ op: 'metric', metric: 'income' }]
        : allMoney(followUp, 'income', /\bin\s*$/.test(said) ? toldAccounts(followUp) : [])
    },
  },
  {
    says: words(
      '(?<=^(how much )?)out$|money out|(went|go|gone|(?<=\\S\\s)(?<!\\b(and|about|for|on|so)\\s)going) out(?! (to|for) \\S)|outflows?|outgoings?',
    ),
    edits: (followUp) => allMoney(followUp, 'outflow', toldAccounts(followUp)),
  },
  {
    says: words(
      '(net|profit|bottom line|keep|kept|save|saved|saving|(end|ended) up with|put aside|cash flow|(hang|hung|hold|held) on to|(?<left>(have )?left(?! (in|on)\\b)( over)?|remain(s|ed)?)) (after (all)? (my|the|our)? (spending|expenses|bills|costs|everything))?',
    ),
    edits: (followUp, { 0: said, groups }) => {
      const { told, text, plan } = followUp
      // "What do we put aside there?" means an account, and not all that was kept.
      if (/\baside there\b/.test(text))
        return isBalanceOf('savings', told.query, plan) ? [{ op: 'kind', kind: 'savings' }] : null
      // "What was left?" behind groceries asks for the plan.
      const isOfPlan =
        isPlan(told.query) ||
        (groups!.left !== undefined &&
          !isOfIncome(told) &&
          (!/have/.test(groups!.left) || isOfCategory(told)))
      // What is left of a balance is no money that came in.
      const isOfBalance = told.query.metric === 'balance' && groups!.left !== undefined
      // At a shop what counts is net of its refunds.
      const isOfShop = isNamedMerchant(told.query.scope) && !isOfIncome(told) && /^net/.test(said)
      if (isOfShop) return spendingInstead(followUp)
      return isOfPlan || isOfBalance ? null : allMoney(followUp, 'net')
    },
  },
]

const madeOut = words('payments?|purchases?|transactions?|orders?|visits?|trips?|transfers?')
const fromThem = words('they|them|he|she|there|from (it|that)')
const whatWasBought = words('what (did|do|have) (i|we)')

/** What was spent in the time of the pay; a single paycheck is that of its month. */
function spentOfPay(followUp: FollowUp): WorksheetEdit[] {
  const { told, runQuery } = followUp
  const row =
    told.query.period.kind === 'all' && !hasEdit(followUp, 'period') ? toldRow(told.query, runQuery) : null
  const ofMonth: WorksheetEdit[] = row
    ? [{ op: 'period', period: { kind: 'month', month: monthOf(row.day) } }]
    : []
  return [...spendingInstead(followUp), ...ofMonth]
}

/** All money that came in, went out or was kept, in the time of the last answer. */
function allMoney(
  { told, runQuery }: FollowUp,
  metric: 'income' | 'outflow' | 'net',
  accounts: string[] = [],
): WorksheetEdit[] {
  const { query, earlier } = told
  // "At Costco" means all time by itself; all that was spent is told for all time only where that was asked for.
  const isOfTime = (each: Worksheet) =>
    each.metric !== 'balance' && (each.period.kind !== 'all' || each.scope.kind === 'all')
  const dated = [query, ...earlier].find(isOfTime)
  // "What was left of it?" behind the newest paycheck is about its month.
  const row = dated?.period.kind === 'all' ? toldRow(dated, runQuery) : null
  const period: Period = row ? { kind: 'month', month: monthOf(row.day) } : (dated?.period ?? query.period)
  const [account, another] = accounts
  const all: Worksheet = {
    ...plainTotal(metric, account && !another ? { kind: 'account', name: account } : { kind: 'all' }, period),
    ...(another && { among: { kind: 'account', names: accounts } }),
    limit: query.limit,
  }
  const isByMonth = query.groupBy === 'month' && query.aggregate === 'total'
  return [{ op: 'delta', query: isByMonth ? { ...all, groupBy: 'month', sort: 'name' } : all }]
}

/**
 * "And what came in?" behind what went out of checking is about checking. Nobody is paid onto a card. Balances know the
 * kinds of accounts, rows the accounts themselves.
 */
function toldAccounts({ told: { query }, plan }: FollowUp): string[] {
  const { scope, accountKind } = query
  const told = scope.kind === 'account' ? [scope.name] : accountKind ? accountsThatAre(accountKind, plan) : []
  return accountsWithMoney(plan).filter((name) => told.includes(name))
}

/** What was spent, in the place of what came in. Behind one paycheck that is no purchase, but their sum. */
export function spendingInstead({ told: { query } }: FollowUp): WorksheetEdit[] {
  const sum: WorksheetEdit[] =
    query.groupBy === 'transaction' ? [{ op: 'delta', query: asWholeSum(query) }] : []
  return [...sum, { op: 'metric', metric: 'spend' }]
}
