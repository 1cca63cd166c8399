import { monthOf } from '../../../bridge/days.ts'
import { accountKindMatches } from '../../../budget/query/row-choice.ts'
import {
  isMoneyIn,
  isNamedMerchant,
  isPlan,
  isState,
  type Period,
  plainTotal,
  type Worksheet,
} from '../../../budget/query/worksheet.ts'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import { currencyWording } from '../../reader/asked-currency.ts'
import { moneyIn } from '../../reader/metric-wordings.ts'
import { words } from '../../reader/wording.ts'
import { answeredRows } from '../answered-rows.ts'
import { editWorksheet } from '../apply-edit.ts'
import type { WorksheetEdit } from '../edits.ts'
import { type FollowUp, hasEdit } from '../follow-up.ts'
import { isOfCategory, isOfIncome } from '../told.ts'
import { toldRow } from '../told-part.ts'
import { asWholeSum } from '../whole-list.ts'
import { accountOf } from '../with-thing.ts'
import { allTime, type EditRule } from './rule.ts'

/** All money that came in, went out or was kept, in the time of the last answer. */
function allMoney(
  { told, runQuery, plan }: FollowUp,
  metric: 'income' | 'outflow' | 'net',
  ofAccount = false,
): WorksheetEdit[] {
  const { query, earlier } = told
  // "At Costco" means all time by itself; all that was spent is told for all time only where that was asked for.
  const isOfTime = (each: Worksheet) =>
    each.metric !== 'balance' && (each.period.kind !== 'all' || each.scope.kind === 'all')
  const dated = [query, ...earlier].find(isOfTime)
  // "What was left of it?" behind the newest paycheck is about its month.
  const row = dated?.period.kind === 'all' ? toldRow(dated, runQuery) : null
  const period: Period = row ? { kind: 'month', month: monthOf(row.day) } : (dated?.period ?? query.period)
  // "And what came in?" behind what went out of checking is about checking. Nobody is paid onto a card.
  const accounts = ofAccount ? heldAccounts(query, plan) : []
  const [account, another] = accounts
  const all: Worksheet = {
    ...plainTotal(metric, account && !another ? { kind: 'account', name: account } : { kind: 'all' }, period),
    ...(another && { among: { kind: 'account', names: accounts } }),
    limit: query.limit,
  }
  const isByMonth = query.groupBy === 'month' && query.aggregate === 'total'
  return [{ op: 'delta', query: isByMonth ? { ...all, groupBy: 'month', sort: 'name' } : all }]
}

/** The accounts with money in them that were told. Balances know the kinds of accounts, rows the accounts themselves. */
function heldAccounts({ scope, accountKind }: Worksheet, { accounts, accountKinds }: PlanContext): string[] {
  const isTold = (name: string) =>
    scope.kind === 'account'
      ? scope.name === name
      : accountKind !== undefined && accountKindMatches(accountKinds[name], accountKind)
  return accounts.filter((name) => isTold(name) && !accountKindMatches(accountKinds[name], 'debt'))
}

const madeOut = words('payments?|purchases?|transactions?|orders?|visits?|trips?|transfers?')
const fromThem = words('they|them|he|she|there|from (it|that)')

const whatWasBought = words('what (did|do|have) (i|we)')

/** Read before names: "income" is a category too, and none is meant. */
export const flows: readonly EditRule[] = [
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
        : allMoney(followUp, 'income', /\bin\s*$/.test(said))
    },
  },
  {
    says: words(
      '(?<=^(how much )?)out$|money out|(went|go|gone|(?<=\\S\\s)(?<!\\b(and|about|for|on|so)\\s)going) out(?! (to|for) \\S)|outflows?|outgoings?',
    ),
    edits: (followUp) => allMoney(followUp, 'outflow', true),
  },
  {
    says: words(
      '(net|profit|bottom line|keep|kept|save|saved|saving|(end|ended) up with|put aside|cash flow|(hang|hung|hold|held) on to|(?<left>(have )?left(?! (in|on)\\b)( over)?|remain(s|ed)?)) (after (all)? (my|the|our)? (spending|expenses|bills|costs|everything))?',
    ),
    edits: (followUp, { 0: said, groups }) => {
      const { told } = followUp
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

/** The sum of what was told, in whatever shape it was: "how much did I pay there?" behind the biggest purchase. */
function asSum({ told: { query }, edits }: FollowUp): WorksheetEdit[] {
  if (isState(query)) return [{ op: 'metric', metric: 'spend' }]
  const isOther = edits.some(({ op }) => op === 'scope' || op === 'period')
  if (!isOther) return [{ op: 'aggregate', aggregate: 'total' }]
  return [{ op: 'delta', query: asWholeSum(query) }]
}

/** What was spent, in the place of what came in. Behind one paycheck that is no purchase, but their sum. */
function spendingInstead({ told: { query } }: FollowUp): WorksheetEdit[] {
  const sum: WorksheetEdit[] =
    query.groupBy === 'transaction' ? [{ op: 'delta', query: asWholeSum(query) }] : []
  return [...sum, { op: 'metric', metric: 'spend' }]
}

function isOtherWay({ told: { query } }: FollowUp): boolean {
  return query.rows === 'refunds' || isMoneyIn(query) || query.metric === 'net' || query.metric === 'outflow'
}

function isOfLoan({ told: { query }, plan }: FollowUp): boolean {
  const { metric, scope, accountKind } = query
  const isNamed = scope.kind === 'account' && plan.accountKinds[scope.name] === 'loan'
  return metric === 'balance' && (accountKind === 'loan' || isNamed)
}

/** What went to the debts that were told. No one kind of row holds what went to cards and to loans. */
function paidOff(followUp: FollowUp): ReturnType<EditRule['edits']> {
  const { told, plan, runQuery, edits } = followUp
  const kinds = new Set(
    answeredRows(told.query, runQuery)
      .filter(({ owed }) => owed)
      .map(({ label }) => plan.accountKinds[label]),
  )
  const time = hasEdit(followUp, 'period') ? [] : [allTime]
  if (kinds.size < 2)
    return [...time, { op: 'kind', kind: kinds.has('loan') ? 'loan payments' : 'card payments' }]
  const { scope, among, accountKind, ...rest } = told.query
  const all = { ...rest, scope: { kind: 'all' } } as const
  const payments = [
    // Who is paid for a loan need not stand on its account.
    { label: 'Loan payments', kind: 'loan payments', query: all },
    { label: 'Card payments', kind: 'card payments', query: { ...all, accountKind: 'credit' } },
  ] as const
  const options = payments.flatMap(({ label, kind, query }) => {
    const changed = editWorksheet(query, [{ op: 'kind', kind }, ...edits, ...time], plan)
    return 'clarify' in changed ? [] : [{ label, query: changed }]
  })
  return { choice: { question: 'What went to the cards, or to the loans?', options } }
}

function isOfSavings({ metric, scope, accountKind }: Worksheet, { accountKinds }: PlanContext): boolean {
  const kind = scope.kind === 'account' ? accountKinds[scope.name] : accountKind
  return metric === 'balance' && kind === 'savings'
}

export const measures: readonly EditRule[] = [
  {
    // "How much did we put there in May?" behind what is in savings
    says: words(
      '(put|move|moved|transfer|transferred|save|saved|add|added|deposit|deposited) (in|into|to|on)? (it|there|that|them)?',
    ),
    edits: ({ told, plan }) => (isOfSavings(told.query, plan) ? [{ op: 'kind', kind: 'savings' }] : null),
  },
  {
    // Behind what is owed: paid off, and not bought with the card.
    says: words(
      '(pay|paid|paying|payments?) (on|off|towards?|to)( (it|them|that|those|these|this))?',
      '(pay|paid|paying) (it|them|that|those) (off|down|back)|(pay|paid|paying) back',
    ),
    edits: (followUp, { 0: said }) => {
      const { told, plan } = followUp
      if (told.query.metric === 'balance') return paidOff(followUp)
      const isOfCard = plan.accountKinds[accountOf(told.query) ?? ''] === 'credit'
      return isOfCard && /off|back|down|toward/.test(said) ? [{ op: 'kind', kind: 'card payments' }] : null
    },
  },
  {
    says: words('(as|in)? (an?)? (percent|percentage|%)'),
    edits: ({ told }) =>
      told.query.metric === 'net' ? [{ op: 'metric', metric: 'net', asRate: true }] : null,
  },
  {
    says: words('(paid|pay|pays|sent|send|gave|give) (me|us) (back)?|received?|get from'),
    edits: () => [{ op: 'metric', metric: 'income' }],
  },
  {
    says: words('spend|spent|spending|expenses|paid|pay|paying|sent|send'),
    edits: (followUp, { 0: said }) => {
      // Nobody buys with a loan.
      if (/^pa/.test(said.trim()) && isOfLoan(followUp)) return paidOff(followUp)
      return isOtherWay(followUp) ? spendingInstead(followUp) : asSum(followUp)
    },
  },
  {
    says: words(
      'total|totals|sum|in all|all in all|altogether|overall|together|combined',
      '(add|adds) (them|those|it|these|that|all)? up (to)?',
    ),
    edits: (followUp) => {
      const { query } = followUp.told
      // "Together how much a month?"
      if (hasEdit(followUp, 'aggregate')) return []
      if (/\beverything\b/.test(followUp.text) && query.scope.kind !== 'all' && !isState(query))
        return [{ op: 'scope', scope: { kind: 'all' } }]
      // "And overall?" behind what is left for groceries means the whole plan.
      if (isPlan(query) && query.scope.kind === 'category') return [{ op: 'scope', scope: { kind: 'all' } }]
      if (isState(query)) return [{ op: 'aggregate', aggregate: 'total' }]
      // Of a single row that was told, "in total" means all that it is one of.
      return query.pick?.count === 1 ? [{ op: 'delta', query: asWholeSum(query) }] : asSum(followUp)
    },
  },
  {
    says: words(
      'how much|cost|costs|in money|^ *(the)? (money|amount|sum) *$',
      // Another currency than the ledger's was turned away before.
      `in ${currencyWording}`,
      'what (is|was|were) (it|that|this|they|those)',
    ),
    edits: (followUp) => {
      const { query } = followUp.told
      if (isOtherWay(followUp) && /cost|in the end/.test(followUp.text)) return spendingInstead(followUp)
      const isPlainList = query.groupBy === 'transaction' && query.aggregate === 'total' && !query.latest
      return isPlainList ? asSum(followUp) : [{ op: 'measure', metric: 'money' }]
    },
  },
]
