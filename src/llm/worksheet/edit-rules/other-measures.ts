import {
  countsRows,
  isMoneyIn,
  isOneRow,
  isState,
  plainTotal,
  tellsSpending,
} from '../../../budget/query/worksheet.ts'
import { currencyWording } from '../../reader/asked-currency.ts'
import { whole, words } from '../../reader/wording.ts'
import { editWorksheet } from '../apply-edit.ts'
import type { WorksheetEdit } from '../edits.ts'
import { type FollowUp, hasEdit } from '../follow-up.ts'
import { asWholeSum } from '../whole-list.ts'
import { accountOf } from '../with-thing.ts'
import { spendingInstead } from './flows.ts'
import { allTime, type EditRule } from './rule.ts'

/** What went to a card or a loan, behind what is owed on it. */
export const paidOff: readonly EditRule[] = [
  {
    // Behind what is owed: paid off, and not bought with the card.
    says: words(
      '(pay|paid|paying|payments?) (anything|something|any|much)? (on|off|towards?|to)( (it|them|that|those|these|this))?',
      '(pay|paid|paying) (it|them|that|those) (off|down|back)?|(pay|paid|paying) back',
    ),
    edits: (followUp) => {
      const { query } = followUp.told
      if (query.metric !== 'balance') return null
      // "Did I pay any interest on it?" asks for no payment.
      if (hasEdit(followUp, 'kind')) return []
      const name = accountOf(query)
      const kind = name === undefined ? query.accountKind : followUp.plan.accountKinds[name]
      if (kind === 'credit') return [{ op: 'kind', kind: 'card payments' }]
      // Who is paid for a loan need not stand on its account.
      const all = plainTotal('outflow', { kind: 'all' }, query.period)
      if (kind === 'loan')
        return [
          { op: 'delta', query: all },
          { op: 'kind', kind: 'loan payments' },
        ]
      const payments = [
        ['Loan payments', 'loan payments'],
        ['Card payments', 'card payments'],
      ] as const
      const options = payments.flatMap(([label, paid]) => {
        const changed = editWorksheet(all, [{ op: 'kind', kind: paid }, ...followUp.edits], followUp.plan)
        return 'clarify' in changed ? [] : [{ label, query: changed }]
      })
      return { choice: { question: 'What went to the cards, or to the loans?', options } }
    },
  },
]

export const measures: readonly EditRule[] = [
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
      const { query } = followUp.told
      // "And the spending?" behind the fees is about all of it, "how much did I pay?" about them.
      const isSpending = /^(?:spending|expenses)/.test(said.trim()) && !tellsSpending(query)
      const isOtherWay = query.rows === 'refunds' || isMoneyIn(query) || query.metric === 'net'
      return isSpending || isOtherWay ? spendingInstead(query) : asSum(followUp)
    },
  },
  {
    says: words(
      '(in)? total|totals|sum|in all|all in all|altogether|overall|together|combined',
      '(add|adds) (them|those|it|these|that|all)? up (to)?',
    ),
    edits: (followUp, { 0: said }) => {
      const { query } = followUp.told
      // "How many times in total?" has asked for a number, and "together how much a month?" for an average.
      if (hasEdit(followUp, 'measure', 'aggregate')) return []
      if (isState(query)) return [{ op: 'aggregate', aggregate: 'total' }]
      // The sum of a month has nothing more to add up than the other months.
      const isSum = query.groupBy === 'none' && query.aggregate === 'total' && query.compare === 'none'
      const isOfAll = inAll.test(said) && isSum && !countsRows(query) && !hasEdit(followUp, 'period', 'kind')
      return isOfAll ? [allTime] : asSum(followUp)
    },
  },
  {
    says: words(
      'how much|cost|costs|in money|^ *(the)? (money|amount|sum) *$',
      // Another currency than the ledger's was turned away before.
      `(in|as|how many) ${currencyWording}`,
      'what (is|was|were) (it|that|this|they|those)',
    ),
    edits: (followUp) => {
      const { groupBy, aggregate, latest } = followUp.told.query
      const isPlainList = groupBy === 'transaction' && aggregate === 'total' && !latest
      return isPlainList ? asSum(followUp) : [{ op: 'measure', metric: 'money' }]
    },
  },
]

const inAll = whole('in total|in all|altogether|overall')

/** Behind the last visit it asks for that one. */
const paidThen = whole('(what|how much) did (i|we) (pay|spend) (for (it|that))?')

/** The sum of what was told, in whatever shape it was: "how much did I pay there?" behind the biggest purchase. */
function asSum(followUp: FollowUp): WorksheetEdit[] {
  const { query } = followUp.told
  if (isState(query)) return [{ op: 'metric', metric: 'spend' }]
  if (isOneRow(query) && paidThen.test(followUp.text)) return [{ op: 'measure', metric: 'money' }]
  return hasEdit(followUp, 'scope', 'period')
    ? [{ op: 'delta', query: asWholeSum(query) }]
    : [{ op: 'aggregate', aggregate: 'total' }]
}
