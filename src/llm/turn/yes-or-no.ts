/*
 * Reduces an answer to true, false or null, where null means that no plain yes or no can be drawn
 * from it. The wording of the answer goes first; failing that, its single non-empty result is held
 * against the question as `said` has it. Three checks then run in order, and null from one hands
 * over to the next, while false is a verdict and ends the search.
 */
import { monthOf } from '../../bridge/days.ts'
import { isSameAmount } from '../../budget/money/money-format.ts'
import { monthsOfPeriod } from '../../budget/query/periods.ts'
import type { Receipt } from '../../budget/query/query-records.ts'
import { countsRows } from '../../budget/query/worksheet.ts'
import { readPeriod } from '../reader/period.ts'
import { words } from '../reader/wording.ts'
import { readThreshold } from '../worksheet/threshold.ts'
import type { Turn } from './turn.ts'
import type { Answer } from './turn-records.ts'

/** What an answer says to a yes-or-no question; null where only its words tell it. */
export function yesOrNo(turn: Turn, { text, results = [] }: Answer): boolean | null {
  // The punctuation matters: "No, ..." is a verdict, "No transactions ..." is not.
  const said = /^(?:(yes)|no)[.,:]/i.exec(text)
  if (said) return said[1] !== undefined
  const [result, ...others] = results
  if (!result || others.length > 0 || result.empty || openEnded.test(turn.said)) return null
  return meetsThreshold(turn, result) ?? isOverPlan(turn, result) ?? isMoreThanOther(turn, result)
}

/** "More in April or in May?", and what is still to come. */
const openEnded = words('or|will|going to|gonna|on track')

const upward = words('more|higher|bigger|larger|greater|over|above|past|exceed(ed|ing)?')
const downward = words('less|lower|fewer|smaller|cheaper|under|below|within')

function meetsThreshold({ said }: Turn, { query, total }: Receipt): boolean | null {
  const threshold = readThreshold(said)
  // An amount limit in the query has already picked the rows, so their total says nothing about
  // the threshold.
  const isWhole = query.minAmount === undefined && query.maxAmount === undefined && query.groupBy === 'none'
  if (!threshold || !isWhole || query.compare !== 'none' || threshold.isCount !== countsRows(query))
    return null
  return threshold.comparison.holds(total, threshold.value)
}

function isOverPlan({ said }: Turn, { query, total }: Receipt): boolean | null {
  if (query.metric !== 'remaining' || query.compare !== 'none') return null
  // With -20 remaining, "over" gives true and "under" false; exactly 0 still counts as within.
  if (upward.test(said)) return total < 0
  return downward.test(said) ? total >= 0 : null
}

function isMoreThanOther({ said, plan, context }: Turn, { query, total, against }: Receipt): boolean | null {
  // Neither direction, or both at once, leaves nothing to decide.
  if (!against || upward.test(said) === downward.test(said)) return null
  // "Was it less in April?" may be about the other side.
  const [subject] = said.split(/\b(?:than|compared|versus|vs)\b/i)
  const { period, explicit } = readPeriod(subject.toLowerCase(), plan)
  if (explicit && JSON.stringify(period) !== JSON.stringify(query.period)) return null
  const isMore = total > against.total && !isSameAmount(total, against.total)
  // What is less so far may still become more.
  const isRunning = monthsOfPeriod(query.period).includes(monthOf(context.todayIso))
  // At 300 against 400 a running month gives null; at 450, "more" is already true and "less"
  // false.
  if (isRunning && !isMore) return null
  return upward.test(said) ? isMore : total < against.total && !isSameAmount(total, against.total)
}
