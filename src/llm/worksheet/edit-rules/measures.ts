import {
  isMoneyIn,
  isOneRow,
  isPlan,
  isState,
  plainTotal,
  tellsSpending,
} from '../../../budget/query/worksheet.ts'
import { currencyWording } from '../../reader/asked-currency.ts'
import { whole, words } from '../../reader/wording.ts'
import { answeredRows } from '../answered-rows.ts'
import { editWorksheet } from '../apply-edit.ts'
import type { WorksheetEdit } from '../edits.ts'
import { type FollowUp, hasEdit } from '../follow-up.ts'
import { isBalanceOf, rowsToldBefore } from '../told.ts'
import { asWholeSum } from '../whole-list.ts'
import { accountOf } from '../with-thing.ts'
import { spendingInstead } from './flows.ts'
import { allTime, type EditRule } from './rule.ts'

export const measures: readonly EditRule[] = [
  {
    // "How much did we put there in May?" behind what is in savings
    says: words(
      '(put|move|moved|transfer|transferred|save|saved|add|added|deposit|deposited) (in|into|to|on)? (it|there|that|them)?',
    ),
    edits: ({ told, plan }) =>
      isBalanceOf('savings', told.query, plan) ? [{ op: 'kind', kind: 'savings' }] : null,
  },
  {
    // Behind what is owed: paid off, and not bought with the card.
    says: words(
      '(pay|paid|paying|payments?) (anything|something|any|much)? (on|off|towards?|to)( (it|them|that|those|these|this))?',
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
      if (/^pa/.test(said.trim()) && isBalanceOf('loan', followUp.told.query, followUp.plan))
        return paidOff(followUp)
      // "And the spending?" behind the fees is about all of it, "how much did I pay?" about them.
      const isSpending = /^(?:spending|expenses)/.test(said.trim()) && !tellsSpending(followUp.told.query)
      return isSpending || isOtherWay(followUp) ? spendingInstead(followUp) : asSum(followUp)
    },
  },
  {
    says: words(
      'total|totals|sum|in all|all in all|altogether|overall|together|combined',
      '(add|adds) (them|those|it|these|that|all)? up (to)?',
    ),
    edits: (followUp) => {
      const { query } = followUp.told
      // "How many times in total?" has asked for a number.
      if (followUp.edits.some((edit) => edit.op === 'measure' && edit.metric === 'count')) return []
      const few = rowsToldBefore(followUp.told)
      if (few && !hasEdit(followUp, 'scope', 'period')) return [{ op: 'delta', query: few }]
      // "Together how much a month?"
      if (hasEdit(followUp, 'aggregate')) return []
      if (/\beverything\b/.test(followUp.text) && query.scope.kind !== 'all' && !isState(query))
        return [{ op: 'scope', scope: { kind: 'all' } }]
      // "And overall?" behind what is left for groceries means the whole plan.
      if (isPlan(query) && query.scope.kind === 'category') return [{ op: 'scope', scope: { kind: 'all' } }]
      // "What are they together?" behind the three biggest bills is about these three.
      if (isState(query) && query.ranked) return [{ op: 'measure', metric: 'money' }]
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

/** Behind the last visit it asks for that one. */
const paidThen = whole('(what|how much) did (i|we) (pay|spend) (for (it|that))? (then|that time)?')

/** The sum of what was told, in whatever shape it was: "how much did I pay there?" behind the biggest purchase. */
function asSum({ told: { query }, edits, text }: FollowUp): WorksheetEdit[] {
  if (isState(query)) return [{ op: 'metric', metric: 'spend' }]
  const isOther = edits.some(({ op }) => op === 'scope' || op === 'period')
  if (!isOther && isOneRow(query) && paidThen.test(text)) return [{ op: 'measure', metric: 'money' }]
  if (!isOther) return [{ op: 'aggregate', aggregate: 'total' }]
  return [{ op: 'delta', query: asWholeSum(query) }]
}

function isOtherWay({ told: { query } }: FollowUp): boolean {
  return query.rows === 'refunds' || isMoneyIn(query) || query.metric === 'net' || query.metric === 'outflow'
}

/** Whether the last answer told what lies on an account of a kind, or on all of them. */
/** What went to the debts that were told. No one kind of row holds what went to cards and to loans. */
function paidOff(followUp: FollowUp): ReturnType<EditRule['edits']> {
  const { told, plan, runQuery, edits } = followUp
  // "Did I pay any interest on it?" asks for no payment.
  if (hasEdit(followUp, 'kind')) return []
  const debts = answeredRows(told.query, runQuery).flatMap(({ owed, label }) => (owed ? [label] : []))
  const kinds = new Set(debts.map((name) => plan.accountKinds[name]))
  const time = hasEdit(followUp, 'period') ? [] : [allTime]
  // "How much did I pay on it?" behind the smallest debt is about that one.
  const [name, another] = debts
  const ofOne: WorksheetEdit[] =
    name !== undefined && another === undefined
      ? [{ op: 'delta', query: plainTotal('balance', { kind: 'account', name }, told.query.period) }]
      : []
  if (kinds.size < 2)
    return [...ofOne, ...time, { op: 'kind', kind: kinds.has('loan') ? 'loan payments' : 'card payments' }]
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
