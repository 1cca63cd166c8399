import { daysBetween } from '../../../bridge/days.ts'
import { countsRows, isExtreme, isState } from '../../../budget/query/worksheet.ts'
import { currencyWording } from '../../reader/asked-currency.ts'
import { pointing } from '../../reader/pointing-words.ts'
import { purchaseNoun } from '../../reader/reader-words.ts'
import { words } from '../../reader/wording.ts'
import { answeredRows } from '../answered-rows.ts'
import { editWorksheet } from '../apply-edit.ts'
import type { WorksheetEdit } from '../edits.ts'
import { onlyFillerWords } from '../filler-words.ts'
import { type FollowUp, hasEdit } from '../follow-up.ts'
import { ofTold } from './groupings.ts'
import { allTime, type EditRule, rowWord } from './rule.ts'

/** How many, and how much each: these say more than "how much". */
export const counts: readonly EditRule[] = [
  {
    says: words(
      `how many(?! (percent|${currencyWording})) ${rowWord}?`,
      'how (often|frequently)',
      `(the)? number of ${rowWord}?|count (them|those|it|these)?|tally|^\\d+ ${rowWord}$`,
    ),
    edits: (followUp) => {
      const { text, told } = followUp
      // "How many times did we go to each?"
      const among = /\beach\b/.test(text) && told.query.among
      return [
        ...(habit.test(text) && !hasEdit(followUp, 'period') ? [allTime] : []),
        ...ofDearest(followUp),
        { op: 'measure', metric: 'count' },
        ...(among ? [{ op: 'group', groupBy: among.kind } as const] : []),
      ]
    },
  },
  {
    says: words(
      `(on average|average|avg|mean|typical|typically|usual|usually|normal|normally)? (per|each|every|a single|a|an|for one) (?<row>${purchaseNoun}|row|time|item|go|fill up)`,
      '(how much|what) (\\S+ ){0,3}(?<row>each)( one)?(?= *$)',
      `(average|avg|typical|usual|normal) (?<row>${purchaseNoun}|row|item|bill|price|fare) (size)?`,
      '(on average|average|avg|typical|typically|usual|usually|normal|normally)? (?<month>per month|(?<!\\b(in|for|of) )a month|(?<!\\bthe same (\\S+ )?)(each|every) month|monthly) (on average)?',
      '(average|avg|typical|usual|normal) (?<month>month)',
      'on average|averaged?|avg|mean|typical|typically|usual|usually|normally|normal',
    ),
    edits: (followUp, { 0: said, groups }) => {
      const { text, told } = followUp
      const { query } = told
      const { period } = query
      const { row, month } = groups!
      const isOfMonths =
        query.groupBy === 'month' || query.metric === 'net' || usual.test(text) || isSingleBill(followUp)
      // "What do I normally pay there?" behind one weekend is about no two days.
      const isFewDays = period.kind === 'range' && daysBetween(period.from, period.to) < 6
      // What repeats is told by the month already.
      if (query.metric === 'recurring' && month) return [{ op: 'measure', metric: 'money' }]
      // Behind a number of purchases it is what one of them comes to.
      const isOfRows = row !== undefined || (!month && countsRows(query))
      const grain = isOfRows ? 'transaction' : month || isOfMonths ? 'month' : undefined
      const isOpen = !grain && !/usual|normal|typical/.test(said) && onlyFillerWords(text.replace(said, ' '))
      return (
        (isOpen && eitherAverage(followUp)) || [
          ...(pointing.test(text) ? ofDearest(followUp) : []),
          ...(isFewDays && !hasEdit(followUp, 'period') ? [allTime] : []),
          { op: 'aggregate', aggregate: 'average', ...(grain && { grain }) },
        ]
      )
    },
  },
]

/** "How often do I go there?" asks about no single month. */
const habit = words('how (often|frequently) (do|does)')

/** "What is it normally?" means other months. */
const usual = words('(is|was) (it|that|this) (usually|normally|typically|usual|normal|typical)')

/** "How many times?" and "how much is that a month?" behind the dearest shop are about that one. */
function ofDearest(followUp: FollowUp): WorksheetEdit[] {
  const { query } = followUp.told
  return isExtreme(query) && query.groupBy !== 'month' ? ofTold(followUp) : []
}

/** Whether a month was told that has one row: its average can only be that of other months. */
function isSingleBill(followUp: FollowUp): boolean {
  const { query } = followUp.told
  const isSum = query.groupBy === 'none' && query.aggregate === 'total' && !isState(query)
  if (!isSum || query.period.kind !== 'month' || hasEdit(followUp, 'period')) return false
  return answeredRows({ ...query, groupBy: 'transaction' }, followUp.runQuery).length === 1
}

/** Over several months "average" can be that of a purchase or that of a month; null where only one can be meant. */
function eitherAverage({ told: { query }, edits, plan }: FollowUp) {
  const of = (grain: 'transaction' | 'month') =>
    editWorksheet(query, [...edits, { op: 'aggregate', aggregate: 'average', grain }], plan)
  const [perRow, perMonth] = [of('transaction'), of('month')]
  const isSum = query.groupBy !== 'transaction' && query.aggregate === 'total' && !isState(query)
  if (!isSum || 'clarify' in perRow || 'clarify' in perMonth) return null
  if (perRow.period.kind === 'month' || perRow.period.kind === 'range') return null
  const options = [
    { label: 'per transaction', query: perRow },
    { label: 'per month', query: perMonth },
  ]
  return { choice: { question: 'Average per transaction, or average per month?', options } }
}
