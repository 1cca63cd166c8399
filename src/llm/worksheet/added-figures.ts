/*
 * Adds up figures that were already told and words the answer. One worksheet that covers them all
 * is run first: balances rest on it alone, while other figures accept it only if its total equals
 * the sum of the parts. Otherwise the rows behind each part are compared as sets, so that a part
 * inside another counts once and a partial overlap gives a question back instead of a sum.
 */
import { isSameAmount, roundMoney } from '../../budget/money/money-format.ts'
import { joinWithAnd } from '../../budget/names/joined-names.ts'
import { claimMetric, moneyClaim } from '../../budget/query/claims.ts'
import type { RunQuery } from '../../budget/query/query-records.ts'
import { countsRows, type Worksheet } from '../../budget/query/worksheet.ts'
import type { Answer, TurnState } from '../turn/turn-records.ts'
import type { CombinedTurns } from './combine-turns.ts'
import { runWorksheet } from './run-worksheet.ts'
import { figureText, nameAmong, rowsBehind, type ToldFigure, timeOfAll } from './told-figures.ts'
import { worksheetOfAll } from './worksheet-of-all.ts'

/** The sum of figures that were told: from one worksheet where one holds them all. */
export function addFigures(
  turns: CombinedTurns,
  figures: readonly ToldFigure[],
  runQuery: RunQuery,
): Answer | null {
  const combined = turns.figures
  const isOfBalances = combined[0].metric === 'balance'
  const all = isOfBalances ? balancesOf(figures) : worksheetOfAll(turns)
  const answer = all && runWorksheet(all, runQuery)
  // `combined` is kept in the state because `toldAnswers` takes the parts for a follow-up from
  // there first.
  const whole = answer?.path === 'query' ? { ...answer, state: { ...answer.state, combined } } : null
  // What is owed takes away from what there is, so only the ledger itself adds balances.
  if (isOfBalances) return whole
  // If the worksheet comes to 100 but parts of 100 and 40 add up to 140, it can't stand for their
  // sum, and the rows must decide.
  if (!all || !whole?.results || !isSameAmount(whole.results[0].total, sumOf(figures))) {
    return addOnce(figures, combined, runQuery)
  }
  const isListed = all.groupBy !== 'none' && all.metric !== 'recurring'
  return isListed ? whole : tellSum(figures, figures, { query: all, combined })
}

export function sumOf(figures: readonly ToldFigure[]): number {
  return roundMoney(figures.reduce((sum, { total }) => sum + total, 0))
}

/** Adds figures that no worksheet holds together, and none twice: what was paid at Costco lies in Groceries as well. */
function addOnce(parts: readonly ToldFigure[], combined: Worksheet[], runQuery: RunQuery): Answer {
  const rows = parts.map((part) => rowsBehind(part, runQuery))
  const holders = parts.map((part, at) => {
    // Of two equal sets the earlier holds the later; without `index < at` each would hold the
    // other and neither would be counted. An empty set is a subset of every set, so it is kept out
    // here.
    const holder = rows.findIndex((other, index) => {
      const isInside = index !== at && rows[at].size > 0 && rows[at].isSubsetOf(other)
      return isInside && (other.size > rows[at].size || index < at)
    })
    // Where nothing was found the index is -1, which leaves `holder` undefined: the part counts by
    // itself.
    return { part, holder: parts[holder] }
  })
  const counted = parts.filter((_, at) => !holders[at].holder)
  const left = rows.filter((_, at) => !holders[at].holder)
  // Rows {1, 2} and {2, 3} overlap though neither holds the other, so no choice of parts gives a
  // right sum.
  if (left.some((each, at) => left.slice(at + 1).some((other) => !each.isDisjointFrom(other)))) {
    const names = joinWithAnd(counted.map((part) => nameAmong(part, parts)))
    const text = `${names} have transactions in common, so their sum would count these twice. Ask about each on its own.`
    return { path: 'clarify', text }
  }
  const inside = holders.flatMap(({ part, holder }) => {
    const name = () => `${nameAmong(part, parts)} (${figureText(part, part.total)})`
    return holder ? [` ${name()} lies within ${nameAmong(holder, parts)} and is counted once.`] : []
  })
  const answer = tellSum(counted, parts, { combined })
  return { ...answer, text: answer.text + inside.join('') }
}

/** `parts` are all that were asked about, among which each has its name. */
function tellSum(counted: readonly ToldFigure[], parts: readonly ToldFigure[], state: TurnState): Answer {
  // The first counted part sets the format and the metric of the sum, so `counted` must not be
  // empty.
  const [first] = counted
  const sum = sumOf(counted)
  const told = counted
    .toReversed()
    .map((part) => `${figureText(part, part.total)} (${nameAmong(part, parts)})`)
  const isMonthly = parts.some(({ worksheet: { metric, aggregate } }) => {
    return metric === 'recurring' || aggregate === 'average'
  })
  const each = isMonthly ? ' a month' : ''
  return {
    path: 'query',
    text: `Together ${figureText(first, sum)}${each}${timeOfAll(parts)}${counted.length > 1 ? `: ${joinWithAnd(told)}` : ''}.`,
    state,
    results: parts.map(({ result }) => result),
    claims: countsRows(first.worksheet)
      ? []
      : [moneyClaim(sum, claimMetric(first.worksheet), { label: 'sum' })],
  }
}

/** All accounts behind several balances, each once. */
function balancesOf(parts: readonly ToldFigure[]): Worksheet {
  const names = [...new Set(parts.flatMap(({ result }) => result.rows.map(({ label }) => label)))]
  // `accountKind` is taken out because it would narrow the accounts to the kind of the first part.
  const { accountKind, ...rest } = parts[0].worksheet
  return {
    ...rest,
    scope: { kind: 'all' },
    account: undefined,
    among: { kind: 'account', names },
    groupBy: 'account',
  }
}
