/*
 * Words the main figure of a result as one clause. A plan takes its own wording; otherwise a
 * result whose words carry a kind is told by that kind, and the rest by its metric. The closing
 * words.only follows the last two but not a plan. ResultWords brings the place and time phrases
 * ready, and the functions here choose among them. A caller such as tellGroups may append to the
 * clause before it sets the full stop.
 */
import { sum } from '../figures/spending.ts'
import { formatAmount, isSameAmount, roundMoney } from '../money/money-format.ts'
import { formatWorksheetMoney } from './claims.ts'
import type { QueryResult } from './query-records.ts'
import { metricNouns, type ResultWords } from './result-words.ts'
import { capitalizeFirst, counted } from './sentence-words.ts'
import { isMoneyIn, isNamedMerchant, isPlan, type Worksheet } from './worksheet.ts'

/** The clause that tells the figure itself, without a full stop. */
export function headlineSentence(result: QueryResult, words: ResultWords): string {
  const { query } = result
  if (isPlan(query)) return planHeadline(result, words)
  return (words.kind ? kindHeadline(result, words, words.kind) : flowHeadline(result, words)) + words.only
}

function flowHeadline({ query, total }: QueryResult, words: ResultWords): string {
  const { subject, tail, when, during } = words
  const amount = formatAmount(total)
  // A named merchant takes the preposition that fits the way the money went: "from" for money in,
  // "to" for money out, "at" by default. Other scopes bring theirs in words.on.
  const on = (preposition = 'at') =>
    (isNamedMerchant(query.scope) ? ` ${preposition} ${subject}` : words.on) + tail
  switch (query.metric) {
    case 'spend':
      return `You spent ${amount}${on()} ${when}`
    case 'credit':
      return `${amount} came in as credits${on('from')} ${during}`
    case 'debit':
      return `${amount} went out as debits${on('to')} ${when}`
    case 'income':
      return `${amount} came in${on('from')} ${during}`
    case 'outflow':
      return `${amount} went out${on('to')} ${when}`
    case 'net':
      return `${capitalizeFirst(netClause(total, query))}${on()} ${during}`
    default:
      return `${amount} of ${metricNouns[query.metric]}${on()} ${when}`
  }
}

function kindHeadline(
  { query, total, rows }: QueryResult,
  { at, tail, when, during, nouns }: ResultWords,
  kind: string,
): string {
  const amount = formatAmount(total)
  if (query.rows === 'refunds') {
    // A row can be a group that holds several refunds, so the counts are added up instead of the
    // rows.
    const refunds = sum(rows.map(({ count }) => count))
    return `${amount} came back as ${counted(refunds, ...nouns)}${at}${tail} ${when}`
  }
  // Only a leading " at " turns into " from "; a later "at" inside a name stays.
  const where = (isMoneyIn(query) ? at.replace(/^ at /, ' from ') : at) + tail
  if (query.rows === 'cash') return `You took out ${amount} in cash${where} ${when}`
  if (query.rows === 'savings')
    return `You moved ${amount} ${isMoneyIn(query) ? 'into' : 'out of'} savings${where} ${when}`
  if (!isMoneyIn(query)) return `You paid ${amount} in ${kind}${where} ${when}`
  if (kind === 'fees') return `${amount} in ${kind} was paid back to you${where} ${when}`
  const way = query.rows === 'tax refunds' ? 'came back' : 'came in'
  return `${amount} ${way} as ${kind}${where} ${during}`
}

function planHeadline(result: QueryResult, { subject, tail, when }: ResultWords): string {
  const { query, total, rows, periodLabel } = result
  const isLeft = query.metric === 'remaining'
  const isCategory = query.scope.kind === 'category'
  const on = (subject && ` on ${subject}`) + tail
  // A total of 0 can also be a plan of 200 that is used up. Its row still has planned above 0, so
  // the sentence goes on; amount decides where planned is not given.
  if (isCategory && isSameAmount(total, 0) && !rows.some(({ planned, amount }) => (planned ?? amount) > 0)) {
    return `No target is set on ${subject} for ${periodLabel}${isLeft ? ', so nothing is left or over' : ''}`
  }
  if (!isLeft) return `${formatAmount(total)} is planned${on} for ${periodLabel}`

  const over = (by: number) => `${formatWorksheetMoney(by, query, 'overBy', 'remaining')} over the`
  const [line, another] = rows
  if (isCategory && !another && line?.planned !== undefined && line.delta !== undefined) {
    const { planned, delta } = line
    const plan = formatWorksheetMoney(planned, query, 'plan.planned', 'planned')
    // Spending is what the plan less its remainder gives: planned 200 and delta -50 make 250
    // spent, told as 50 over the 200 plan.
    const spent = formatWorksheetMoney(roundMoney(planned - delta), query, 'plan.spent', 'spend')
    const gap =
      delta < 0 ? over(-delta) : `${formatWorksheetMoney(delta, query, 'left', 'remaining')} left of the`
    return `${gap} ${plan} plan${on} ${when}: ${spent} spent`
  }
  return total < 0 ? `${over(-total)} plan${on} ${when}` : `${formatAmount(total)} is left${on} ${when}`
}

/** How a difference is told: "$50 more came in than went out". */
export function netClause(net: number, query: Worksheet): string {
  if (net === 0) return 'as much came in as went out'
  const size = formatWorksheetMoney(Math.abs(net), query, net > 0 ? 'net' : 'net (out)', 'net')
  return `${size} more ${net > 0 ? 'came in than went out' : 'went out than came in'}`
}
