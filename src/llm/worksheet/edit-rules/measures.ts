import {
  isMoneyIn,
  isPlan,
  isState,
  type Worksheet,
  withoutComparison,
} from '../../../budget/query/worksheet.ts'
import { currencyWording } from '../../reader/asked-currency.ts'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import { moneyIn } from '../../reader/metric-wordings.ts'
import { words } from '../../reader/wording.ts'
import type { WorksheetEdit } from '../edits.ts'
import { onlyFillerWords } from '../filler-words.ts'
import { type FollowUp, hasEdit } from '../follow-up.ts'
import { isOfCategory, isOfIncome } from '../told.ts'
import { withoutExactAmount } from '../whole-list.ts'
import { editWorksheet } from '../worksheet-turn.ts'
import { type EditRule, rowWord } from './rule.ts'

const allTime: WorksheetEdit = { op: 'period', period: { kind: 'all' } }

/** Over several months "average" can be that of a purchase or that of a month; null where only one can be meant. */
function eitherAverage({ told: { query }, edits, plan }: FollowUp) {
  const of = (grain: 'transaction' | 'month') =>
    editWorksheet(query, [...edits, { op: 'aggregate', aggregate: 'average', grain }], plan)
  const [perRow, perMonth] = [of('transaction'), of('month')]
  const isOneSum = query.groupBy === 'none' && query.aggregate === 'total' && !isState(query)
  if (!isOneSum || 'clarify' in perRow || 'clarify' in perMonth) return null
  if (perRow.period.kind === 'month' || perRow.period.kind === 'range') return null
  const options = [
    { label: 'per transaction', query: perRow },
    { label: 'per month', query: perMonth },
  ]
  return { choice: { question: 'Average per transaction, or average per month?', options } }
}

/** "How often do I go there?" asks about no single month. */
function isHabit(followUp: FollowUp, said: string): boolean {
  if (hasEdit(followUp, 'period')) return false
  return (
    /usual|normal|typical/.test(said) ||
    (/how often/.test(said) && /\b(?:do|does) (?:i|we|they)\b/.test(followUp.text))
  )
}

const monthly = words('(per|each|every|a|monthly|normal|usual|typical|average) month|monthly')

/** How many, and how much each: these say more than "how much". */
export const counts: readonly EditRule[] = [
  {
    says: words(
      `how many ${rowWord}?`,
      'how (often|frequently)',
      'count (them|those|it|these)?',
      `(the)? number of ${rowWord}?|tally|headcount|recount`,
    ),
    edits: (followUp, { 0: said }) => [
      // A habit is told by all visits.
      ...(isHabit(followUp, said) ? [allTime] : []),
      { op: 'measure', metric: 'count' },
    ],
  },
  {
    says: words(
      `(on average|average|avg|mean|typical|typically|usual|usually|normal|normally)? (per|each|every|a single|a|an|for one) (?<row>transaction|purchase|charge|order|visit|trip|ride|meal|row|payment|time|item|go)`,
      '(?<row>apiece)',
      `(average|avg|typical|usual|normal) (?<row>transaction|purchase|charge|order|visit|trip|ride|meal|row|payment|item|bill)`,
      '(on average|average|avg|typical|typically|usual|usually|normal|normally)? (?<month>per month|(?<!\\b(in|for|of) )a month|each month|every month|monthly) (on average)?',
      '(average|avg|typical|usual|normal) (?<month>month)',
      'on average|averaged?|avg|mean|typical|typically|usual|usually|normally|normal',
    ),
    edits: (followUp, { 0: said, groups }) => {
      const { told, text } = followUp
      const { row } = groups!
      const isByMonth = monthly.test(followUp.text) || (row === undefined && told.query.groupBy === 'month')
      // Behind a number of purchases it is what one of them comes to.
      const isOfRows =
        row !== undefined || (!isByMonth && (told.query.metric === 'count' || told.query.asCount))
      const grain = isOfRows ? 'transaction' : isByMonth ? 'month' : undefined
      const isOpen = !grain && !isHabit(followUp, said) && onlyFillerWords(text.replace(said, ' '))
      const choice = isOpen ? eitherAverage(followUp) : null
      if (choice) return choice
      return [
        ...(isHabit(followUp, said) ? [allTime] : []),
        { op: 'aggregate', aggregate: 'average', ...(grain && { grain }) },
      ]
    },
  },
]

/** All money that came in, went out or was kept, in the time of the last answer. */
function allMoney({ told }: FollowUp, metric: 'income' | 'outflow' | 'net'): WorksheetEdit[] {
  const { query, earlier } = told
  // "At Costco" means all time by itself; all that was spent is told for all time only where that was asked for.
  const isOfTime = (each: Worksheet) =>
    each.metric !== 'balance' && (each.period.kind !== 'all' || each.scope.kind === 'all')
  const dated = [query, ...earlier].find(isOfTime)
  const groupBy = query.groupBy === 'month' && query.aggregate === 'total' ? 'month' : 'none'
  return [
    {
      op: 'delta',
      query: {
        ...{
          metric,
          scope: { kind: 'all' },
          period: dated?.period ?? query.period,
          groupBy,
          compare: 'none',
        },
        ...{ aggregate: 'total', sort: groupBy === 'month' ? 'name' : 'amount', limit: query.limit },
      },
    },
  ]
}

const fromThem = words('they|them|he|she|there|from (it|that)')

/** Read before names: "income" is a category too, and none is meant. */
export const flows: readonly EditRule[] = [
  {
    says: words('who (has|have)? (paid|pays|sent|sends|gave|gives) (me|us)'),
    edits: (followUp) => [...allMoney(followUp, 'income'), { op: 'group', groupBy: 'merchant' }],
  },
  {
    says: words(`(my)? income|${moneyIn}|(came|come|comes|coming) in|earn|earned|earnings|made|make|making`),
    edits: (followUp) =>
      fromThem.test(followUp.text) ? [{ op: 'metric', metric: 'income' }] : allMoney(followUp, 'income'),
  },
  {
    says: words(
      '(?<=^(how much )?)out$|money out|(went|go|going|gone) out(?! (to|for) \\S)|outflows?|outgoings?',
    ),
    edits: (followUp) => allMoney(followUp, 'outflow'),
  },
  {
    says: words(
      '(net|profit|bottom line|keep|kept|save|saved|saving|(end|ended) up with|put aside|cash flow|(hang|hung|hold|held) on to|(?<left>(have )?left( over)?)) (after (all)? (my|the|our)? (spending|expenses|bills|costs|everything))?',
    ),
    edits: (followUp, { groups }) => {
      const { told } = followUp
      // "What was left?" behind groceries asks for the plan.
      const isOfPlan =
        isPlan(told.query) ||
        (groups!.left !== undefined &&
          !isOfIncome(told) &&
          (!/have/.test(groups!.left) || isOfCategory(told)))
      return isOfPlan ? null : allMoney(followUp, 'net')
    },
  },
]

/** The sum of what was told, in whatever shape it was: "how much did I pay there?" behind the biggest purchase. */
function asSum({ told: { query }, edits }: FollowUp): WorksheetEdit[] {
  if (isState(query)) return [{ op: 'metric', metric: 'spend' }]
  const isOther = edits.some(({ op }) => op === 'scope' || op === 'period')
  if (!isOther) return [{ op: 'aggregate', aggregate: 'total' }]
  return [wholeSum(query)]
}

function wholeSum(query: Worksheet): WorksheetEdit {
  const { pick, ranked, rank, latest, asCount, share, sortAsc, newMerchants, ...rest } = withoutComparison(
    withoutExactAmount(query) ?? query,
  )
  const metric = query.metric === 'count' ? 'spend' : query.metric
  return {
    op: 'delta',
    query: { ...rest, metric, groupBy: 'none', aggregate: 'total', sort: 'amount', limit: 8 },
  }
}

const spending: WorksheetEdit = { op: 'metric', metric: 'spend' }

function isOtherWay({ told: { query } }: FollowUp): boolean {
  return query.rows === 'refunds' || isMoneyIn(query) || query.metric === 'net' || query.metric === 'outflow'
}

function isOfLoan({ scope, accountKind }: Worksheet, { accountKinds }: PlanContext): boolean {
  return accountKind === 'loan' || (scope.kind === 'account' && accountKinds[scope.name] === 'loan')
}

export const measures: readonly EditRule[] = [
  {
    // Behind what is owed: paid off, and not bought with the card.
    says: words(
      '(pay|paid|paying|payments?) (on|off|towards?|to)( (it|them|that|those|these|this))?',
      '(pay|paid|paying) (it|them|that|those) (off|down)',
    ),
    edits: ({ told: { query }, plan }) =>
      query.metric === 'balance'
        ? [{ op: 'kind', kind: isOfLoan(query, plan) ? 'loan payments' : 'card payments' }]
        : null,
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
    says: words('spend|spent|spending|expenses|paid|pay|paying'),
    edits: (followUp) => (isOtherWay(followUp) ? [spending] : asSum(followUp)),
  },
  {
    says: words(
      'total|totals|sum|in all|all in all|altogether|overall|together|combined',
      '(add|adds) (them|those|it|these|that|all)? up (to)?',
    ),
    edits: (followUp) => {
      const { query } = followUp.told
      // "And overall?" behind what is left for groceries means the whole plan.
      if (isPlan(query) && query.scope.kind === 'category') return [{ op: 'scope', scope: { kind: 'all' } }]
      if (isState(query)) return [{ op: 'aggregate', aggregate: 'total' }]
      // Of a single row that was told, "in total" means all that it is one of.
      return query.pick?.count === 1 ? [wholeSum(query)] : asSum(followUp)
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
      if (isOtherWay(followUp) && /cost/.test(followUp.text)) return [spending]
      const isPlainList = query.groupBy === 'transaction' && query.aggregate === 'total' && !query.latest
      return isPlainList ? asSum(followUp) : [{ op: 'measure', metric: 'money' }]
    },
  },
]
