import { countsRows, hasGroups, isExtreme, isState } from '../../../budget/query/worksheet.ts'
import { purchaseNoun } from '../../reader/reader-words.ts'
import { words } from '../../reader/wording.ts'
import { answeredRows } from '../answered-rows.ts'
import { editWorksheet } from '../apply-edit.ts'
import type { WorksheetEdit } from '../edits.ts'
import { onlyFillerWords } from '../filler-words.ts'
import { type FollowUp, hasEdit } from '../follow-up.ts'
import { asWholeSum } from '../whole-list.ts'
import { ofTold } from './groupings.ts'
import { atTheSameShop, pointing } from './newest.ts'
import { allTime, type EditRule, rowWord } from './rule.ts'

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
      ...ofDearest(followUp),
      { op: 'measure', metric: 'count' },
    ],
  },
  {
    // "How much each?" behind a number of rides; behind a list each has its own amount.
    says: words('(how much|what) (\\S+ ){0,3}each( one)?(?= *$)'),
    edits: ({ told: { query } }) =>
      countsRows(query) && !hasGroups(query)
        ? [{ op: 'aggregate', aggregate: 'average', grain: 'transaction' }]
        : null,
  },
  {
    says: words(
      `(on average|average|avg|mean|typical|typically|usual|usually|normal|normally)? (per|each|every|a single|a|an|for one) (?<row>${purchaseNoun}|row|time|item|go|fill-?up|fill up)`,
      '(?<row>apiece)',
      '(what|how much) (does|do|did|is|was) (?<row>one) (cost)? (me|us)?(?= *$)',
      `(average|avg|typical|usual|normal) (?<row>${purchaseNoun}|row|item|bill)`,
      '(on average|average|avg|typical|typically|usual|usually|normal|normally)? (?<month>per month|(?<!\\b(in|for|of) )a month|each month|every month|monthly) (on average)?',
      '(average|avg|typical|usual|normal) (?<month>month)',
      'on average|averaged?|avg|mean|typical|typically|usual|usually|normally|normal',
    ),
    edits: (followUp, { 0: said, groups }) => {
      const { told, text } = followUp
      const { row } = groups!
      // What was kept of the money is no sum of purchases, either, and "what is it normally?" means other months.
      const isOfBill = row === undefined && isSingleBill(followUp)
      const isOfMonth =
        isOfBill || (told.query.period.kind === 'month' && isHabit(followUp, said) && isSum.test(text))
      const isOfMonths = told.query.groupBy === 'month' || told.query.metric === 'net' || isOfMonth
      const isByMonth = monthly.test(text) || (row === undefined && isOfMonths)
      // What repeats is told by the month already.
      if (told.query.metric === 'recurring' && isByMonth) return [{ op: 'measure', metric: 'money' }]
      // Behind a number of purchases it is what one of them comes to.
      const isOfRows =
        row !== undefined || (!isByMonth && (told.query.metric === 'count' || told.query.asCount))
      const grain = isOfRows ? 'transaction' : isByMonth ? 'month' : undefined
      const isOpen = !grain && !isHabit(followUp, said) && onlyFillerWords(text.replace(said, ' '))
      const choice = isOpen ? eitherAverage(followUp) : null
      if (choice) return choice
      const there = isByMonth ? atTheSameShop(followUp) : told.query
      // Behind the second biggest category it is what went there.
      const isOfGroup = isExtreme(told.query) && told.query.groupBy !== 'month' && pointing.test(text)
      return [
        ...(isOfBill || isHabit(followUp, said) ? [allTime] : []),
        // "How much is that a month?" behind one purchase asks about its shop.
        ...(there === told.query ? [] : [{ op: 'delta', query: asWholeSum(there) } as const]),
        ...(isOfGroup && there === told.query ? ofTold(followUp) : []),
        { op: 'aggregate', aggregate: 'average', ...(grain && { grain }) },
      ]
    },
  },
]

/** Whether a month was told that has one row: its average can only be that of other months. */
function isSingleBill(followUp: FollowUp): boolean {
  const { query } = followUp.told
  const isSum =
    query.groupBy === 'none' && query.aggregate === 'total' && !isState(query) && !countsRows(query)
  if (!isSum || query.period.kind !== 'month' || hasEdit(followUp, 'period')) return false
  return answeredRows({ ...query, groupBy: 'transaction' }, followUp.runQuery).length === 1
}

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

const isSum = words(
  "(is|was|it's|its|that's|thats) (it|that|this)? (usually|normally|typically|usual|normal|typical)",
)
const monthly = words('(per|each|every|a|monthly|normal|usual|typical|average) month|monthly')

const howOften = words('how (often|frequently)|how many times')

/** "How many times?" behind the dearest shop counts what was bought there. */
function ofDearest(followUp: FollowUp): WorksheetEdit[] {
  // "How often do I pay that?" behind the biggest purchase counts those at its shop.
  const there = howOften.test(followUp.text) ? atTheSameShop(followUp) : followUp.told.query
  if (there !== followUp.told.query) return [{ op: 'delta', query: asWholeSum(there) }]
  return isExtreme(followUp.told.query) ? ofTold(followUp) : []
}
