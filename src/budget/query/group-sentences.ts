import { isSameAmount } from '../money/money-format.ts'
import { currentMonth } from '../money/today.ts'
import { joinWithAnd } from '../names/joined-names.ts'
import { nameInAnswer } from '../names/name-in-answer.ts'
import { formatWorksheetMoney } from './claims.ts'
import { comparisonSentence, tellWholeAgainst } from './comparison-sentence.ts'
import { headlineSentence } from './headline.ts'
import { rowTotal } from './order.ts'
import type { QueryResult, ResultRow } from './query-records.ts'
import type { ResultWords } from './result-words.ts'
import { groupNouns, joinSentences, placePrepositions, rowAmountPhrase } from './sentence-words.ts'
import { isMoneyIn, isPlan, type Worksheet } from './worksheet.ts'

/** What the groups of a figure come to: the figure first, then the largest of them. A few of them stand for themselves. */
export function tellGroups(result: QueryResult, words: ResultWords): string | null {
  const { query, rows, groups, note } = result
  if (query.groupBy === 'none' || rows.length === 0) return null
  const count = groups?.count ?? rows.length
  if ((query.ranked || query.pick) && rows.length < count) {
    return joinSentences([tellFew(result, words, count), tellWholeAgainst(result), advice(query), note])
  }
  const top = count > 1 && namesLargest(query) && largest(result, count)
  return joinSentences([
    `${headlineSentence(result, words)}${rows.length === 1 ? onlyGroup(result, words) : ''}.`,
    comparisonSentence(result),
    top ? `${top}.` : '',
    monthsShort(result),
    advice(query),
    note,
  ])
}

/** Who asks in which months the money did not last need not look for a minus among twenty rows. */
function monthsShort({ query, rows }: QueryResult): string | false {
  const { metric, groupBy, scope } = query
  if (metric !== 'net' || groupBy !== 'month' || scope.kind !== 'all' || rows.length < 2) return false
  const isShort = ({ amount }: ResultRow) => amount < 0
  // Half a month may hold half the income, and all of the rent.
  const running = rows.find(({ key }) => key === currentMonth())
  const short = rows.filter((row) => row !== running && isShort(row))
  const inTime = short.toSorted((one, other) => (one.key! < other.key! ? -1 : 1))
  const months = short.length > mostToName ? `${short.length} of the ${rows.length} months` : namesOf(inTime)
  return joinSentences([
    months ? `In ${months} more went out than came in.` : 'In no whole month did more go out than come in.',
    running && isShort(running) && `${running.label} is still running.`,
  ])
}

function advice({ framing }: Worksheet): string | false {
  return (
    framing === 'where-to-save' &&
    'That is where the money went. Which of it you can change is yours to judge, and Orvel does not make that call.'
  )
}

/** A difference has no largest part, and the lines of a plan stand with what is left. */
function namesLargest(query: Worksheet): boolean {
  const { metric, sort, sortAsc } = query
  return metric !== 'net' && !isPlan(query) && !(sort === 'amount' && sortAsc)
}

/** "Housing was the largest of 13 categories at $1,925", without a full stop; null where none stands out. */
function largest(
  { query, rows }: Pick<QueryResult, 'query' | 'rows'>,
  count: number,
  where = '',
): string | null {
  const most = Math.max(...rows.map(({ amount }) => amount))
  const tops = rows.filter(({ amount }) => isSameAmount(most, amount))
  if (most <= 0) return null
  const amount = formatWorksheetMoney(most, query, 'top')
  const groups = `${count} ${groupNouns[query.groupBy][1]}${where}`
  if (tops.length === count) return `Each of the ${groups} came to ${amount}`
  if (tops.length > mostToName) return null
  return tops.length === 1
    ? `${namesOf(tops)} was the largest of ${groups} at ${amount}`
    : `${namesOf(tops)} were the largest of ${groups} at ${amount} each`
}

const mostToName = 5

function namesOf(rows: readonly ResultRow[]): string {
  return joinWithAnd(rows.map(({ label }) => nameInAnswer(label)))
}

/** The largest three, or the next two: what they come to, and of how much. */
function tellFew({ query, rows, ...result }: QueryResult, words: ResultWords, count: number): string {
  const { at, tail, when, only, ofWhat } = words
  const where = `${at}${tail} ${when}`
  const names =
    rows.length > mostToName ? `These ${rows.length} ${groupNouns[query.groupBy][1]}` : namesOf(rows)
  if (isPlan(query)) return `${names}: ${rowAmountPhrase(query, rowTotal(rows))}${where}.`

  const money = (amount: number, label: string) => formatWorksheetMoney(amount, query, label)
  const together = money(rowTotal(rows), 'shown')
  // A difference has no parts.
  if (query.metric === 'net') return `${names} came to ${together}${ofWhat}${where}${only}.`
  const whole = `, out of ${money(result.wholeTotal ?? result.total, 'whole')}${ofWhat || ' in all'}`
  const top = query.pick ? null : largest({ query, rows }, count, where)
  if (top === null) return `${names} came to ${together}${where}${whole}${only}.`
  if (rows.length === 1) return `${top}${whole}${only}.`
  return `${top}. The ${rows.length} largest add up to ${together}${whole}${only}.`
}

/** Where all of the figure lies; empty where the figure has said so. */
function onlyGroup({ query, rows, total, periodLabel }: QueryResult, { subject }: ResultWords): string {
  const { label, amount } = rows[0]!
  const name = nameInAnswer(label)
  const isSaid = label === periodLabel || name.toLowerCase() === subject.toLowerCase()
  if (isSaid || query.metric === 'net' || !isSameAmount(total, amount)) return ''
  if (isPlan(query)) return `: ${name}, ${rowAmountPhrase(query, amount)}`
  const isIncoming = isMoneyIn(query) || query.rows === 'refunds'
  const kind = query.groupBy as keyof typeof placePrepositions
  const preposition = isIncoming && kind === 'merchant' ? 'from' : placePrepositions[kind]
  return `, all of it ${preposition} ${name}`
}
