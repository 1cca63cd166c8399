/*
 * Turns one answer to a message into a map of named signs with a strength from 0 to 1. The main
 * function takes what was read from the message and the worksheets that the answer ran, hands them
 * to small helpers, and merges their objects into one record. The helpers hold the two sides
 * against one another: measure against ask, period against time, ledger names against things said.
 * Only at the end are empty signs dropped and large ones capped, so a helper may return false, 0
 * or more than 1. Names have to stay distinct across helpers, since a later entry replaces an
 * earlier one of the same name.
 */
import { isDeepStrictEqual } from 'node:util'
import type { Metric, RowsOfKind, Worksheet } from '../../../budget/query/worksheet.ts'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import type { Ask, Reading } from '../../host/message-reader.ts'
import { plainKey } from '../../reader/name-forms.ts'
import { checkReading, type ReadingMismatch } from '../../worksheet/reading-check.ts'
import type { ChatAnswer } from '../turn-records.ts'
import { percentage, timeWords, withoutPlace } from './plain-words.ts'
import type { Way } from './ways-to-read.ts'
import type { Meant } from './what-is-meant.ts'

/** What can speak for an answer or against it, each with how far it holds, from 0 to 1. */
type Signs = Map<string, number>

/** What is known of a message before any answer to it. */
export type Message = {
  text: string
  meant: Meant
  /** What it names as the ledger does, in whatever sentence. */
  names: string[]
  /** The sentence that asks, read without the question before. */
  alone: Reading
  isFollowUp: boolean
  isBehindPercent: boolean
  hasSentencesBeside: boolean
  /** Each thing that it asks. */
  parts: string[]
  /**
   * Without it the signs that begin with "same" and "behind a figure" are left out.
   */
  last?: Worksheet
  plan: PlanContext
}

/**
 * One answer together with the ways that led to it. Their number is a sign too: three ways give 3
 * / 6 = 0.5.
 */
export type Found = { answer: ChatAnswer; ways: Pick<Way, 'how' | 'question' | 'otherwise'>[] }

/** The signs of one answer among `count` different ones. */
export function signsOf(message: Message, { answer, ways }: Found, count: number): Signs {
  const { meant, alone, last } = message
  const { results = [], text, path, trail } = answer
  // A declined answer may still carry a worksheet in its state. It is ignored here, so no
  // worksheet or measure signs arise from it.
  const query = path === 'decline' ? undefined : answer.state?.query
  // Several answers in one have a worksheet each.
  const ran = results.length > 0 ? results.map((result) => result.query) : query ? [query] : []
  // Empty for a declined answer even if it has results, so that nothing counts as told and a named
  // time does not count as missed.
  const told = path === 'decline' ? [] : ran
  const hows = ways.map(({ how }) => how)
  const found: Record<string, number | boolean> = {
    ...Object.fromEntries(hows.map((how) => [`way ${how}`, true])),
    ...Object.fromEntries(ways.flatMap((way) => workedOutSigns(way, meant.reading))),
    ...{ ways: ways.length / 6, 'one way': ways.length === 1, answers: count / 6 },
    ...{ [`path ${path}`]: true, [`by ${trail.at(-1)}`]: true },
    empty: results.length > 0 && results.every(({ empty }) => empty),
    'says no': text.startsWith('No '),
    'takes a word for another': /^(?:Reading "|Orvel has no c)/.test(text),
    results: results.length / 3,
    ...{ 'is follow-up': message.isFollowUp, 'behind a figure': last !== undefined },
    ...{ 'sentences beside': message.hasSentencesBeside, length: message.text.length / 100 },
    'asks several': message.parts.length > 1,
    ...{ 'behind a percentage': message.isBehindPercent, 'tells a percentage': percentage.test(text) },
    ...{ unknown: meant.unknown.length / 2, left: meant.left.length / 3, against: meant.other !== '' },
    ...readingSigns('asked', meant.reading),
    ...readingSigns('alone', alone),
    ...(query && worksheetSigns(query, last)),
    ...(query && measureSigns(meant.reading, query)),
    ...{ 'asks met': asksMet(meant.reading, told), 'measures told': new Set(told.map(measureOf)).size / 3 },
    ...timeSigns(meant, told),
    ...nameSigns(message, told),
    ...Object.fromEntries(passedOver(message, answer).flatMap((missed) => missedSigns(missed, meant.said))),
  }
  // A sign that does not hold is absent from the map, not 0. True becomes 1, and 130 characters of
  // text, 1.3 in the record, become 1.
  return new Map(
    Object.entries(found).flatMap(([name, holds]) => (holds ? [[name, Math.min(Number(holds), 1)]] : [])),
  )
}

/** What was read otherwise, or worked out from the figures before, and whether the message seemed to change them so. */
function workedOutSigns(
  { how, question, otherwise }: Pick<Way, 'how' | 'question' | 'otherwise'>,
  { change }: Reading,
) {
  // Being read otherwise goes first: such a way gives no sign of a sum, even if it is one.
  if (otherwise) return [[`another ${otherwise}`, true]]
  // Keeps just the operators of the sum: "(800 + 50) * 12" becomes "+*". A sum told in words, such
  // as "from 10 to 12 in percent", leaves nothing and gives no sign.
  const name = how === 'sum' && question.replace(/[^-+*/%]/g, '')
  return name
    ? [
        [`told ${name}`, true],
        [`told ${name} for ${change.is}`, change.sure],
      ]
    : []
}

/**
 * What was read goes into the name and its sureness into the value. The prefix keeps the signs of
 * the two readings apart once they are merged.
 */
function readingSigns(name: string, { ask, by, pick, against, change, carries }: Reading) {
  const heads = { ask, by, pick, against, change }
  return Object.fromEntries([
    ...Object.entries(heads).map(([head, { is, sure }]) => [`${name} ${head} ${is}`, sure]),
    ...carries.map((kind) => [`${name} carries ${kind}`, 1]),
  ])
}

/**
 * The values of these fields become part of a sign's name. An unset one counts too, as in "rows
 * undefined".
 */
const told = ['metric', 'groupBy', 'aggregate', 'compare', 'rows'] as const
/**
 * "same all" needs these fields to match and looks at no others: a change of `asRate` or `asCount`
 * alone does not undo it.
 */
const compared = [...told, 'scope', 'period', 'latest', 'account', 'category', 'exclude', 'among'] as const

function worksheetSigns(query: Worksheet, last?: Worksheet) {
  // Scope and period are objects, so they are compared by content. A field that is unset in both
  // worksheets counts as the same.
  const isSame = (field: keyof Worksheet) => isDeepStrictEqual(query[field], last?.[field])
  const parts = Object.entries(query).filter(([, value]) => value !== undefined && value !== false)
  return Object.fromEntries([
    ['worksheet', true],
    ...parts.map(([field]) => [`has ${field}`, true]),
    ...told.map((field) => [`${field} ${query[field]}`, true]),
    ...[`about ${query.scope.kind}`, `time ${query.period.kind}`].map((name) => [name, true]),
    ...(last ? compared.map((field) => [`same ${field}`, isSame(field)]) : []),
    ['same all', last !== undefined && compared.every(isSame)],
  ])
}

/** Whether what was asked is what a worksheet measures. */
function measureSigns({ ask: { is, sure }, otherAsks }: Reading, query: Worksheet) {
  // With "spend" asked at 0.9, "count" beside it at 0.3 and a count told, "asked for that" is 0.3,
  // while "spend asked, count told" and "alike told" are 0.9.
  const told = measureOf(query)
  return {
    [`${is} asked, ${told} told`]: sure,
    'asked for that': [{ is, sure }, ...otherAsks].find((ask) => ask.is === told)?.sure ?? 0,
    [`${is === told ? 'the same' : isAsAsked(is, query) ? 'alike' : 'another measure'} told`]: sure,
  }
}

/** How much of what a message may ask is told: "how many orders, and what did they cost?" */
function asksMet({ ask, otherAsks }: Reading, told: readonly Worksheet[]): number {
  // A set, so two worksheets of the same measure do not meet an ask twice. Asks of 0.9 and 0.4
  // that are both met come to 1.3, which is capped later.
  const measures = new Set(told.map(measureOf))
  return [ask, ...otherAsks].reduce((sum, { is, sure }) => sum + (measures.has(is) ? sure : 0), 0)
}

/** Whether a worksheet measures what was asked, or what people call by the same words. */
function isAsAsked(ask: Ask, query: Worksheet): boolean {
  const told = measureOf(query)
  // A list may be of rows of any kind: "show all card payments".
  if (ask === 'list' && query.groupBy === 'transaction') return true
  // Both words must be in the same group. "left" is like "share" and "share" is like "spend", yet
  // "left" is not like "spend".
  return ask === told || alike.some((group) => group.includes(ask) && group.includes(told))
}

/**
 * The order decides: the kind of rows goes before the flags, and the flags before the metric.
 * Salary rows are "pay" even when they are counted. What has no entry in the tables keeps its own
 * name.
 */
function measureOf({ metric, rows, latest, asRate, asCount }: Worksheet): string {
  if (rows) return asksOfRows[rows] ?? rows
  return latest ? 'latest' : asRate ? 'rate' : asCount ? 'count' : (asksOfMetrics[metric] ?? metric)
}

const asksOfRows: Partial<Record<RowsOfKind, Ask>> = {
  ...{ salary: 'pay', bonus: 'pay', 'tax refunds': 'income', 'side income': 'income' },
  ...{ savings: 'moved', 'card payments': 'moved', 'loan payments': 'moved' },
}
const asksOfMetrics: Partial<Record<Metric, Ask>> = {
  ...{ outflow: 'out', net: 'kept', credit: 'income', debit: 'list', any: 'list' },
  ...{ recurring: 'repeats', planned: 'plan', remaining: 'left' },
}

/** What is asked in one of these words, and told in another. */
const alike = [
  'spend list when latest share why out charge repeats odd price due month new count',
  'balance debt worth reach',
  'income pay refunds',
  'left over plan share',
  'kept rate month',
  'fees interest',
  'cash moved',
].map((group) => group.split(' '))

/** What the sentence that asks says, and an answer does not heed. */
export function passedOver({ meant, plan }: Message, { path, results = [] }: ChatAnswer): ReadingMismatch[] {
  // The first worksheet is the one checked, and the others are handed along with it. Answers by
  // another path than a query, or without results, pass nothing over.
  const [ran, ...also] = results.map(({ query }) => query)
  return path === 'query' && ran ? checkReading(meant.said, ran, plan, also, { isStrict: true }) : []
}

/** "In the morning" and "for the party" narrow a question, "at the moment" does not. */
function missedSigns({ field, said }: ReadingMismatch, text: string) {
  const [first] = said.toLowerCase().split(' ')
  const before = text.toLowerCase().split(/[^\p{L}\d']+/u)
  const words = before.slice(0, before.indexOf(first)).filter((word) => !articles.has(word))
  return [`misses ${field}`, `misses what is behind "${words.at(-1) ?? ''}"`].map((name) => [name, true])
}

const articles: ReadonlySet<string> = new Set('the a an my our his her their this that'.split(' '))

function timeSigns({ isTimed: isNamed, time, times, left }: Meant, told: readonly Worksheet[]) {
  // Periods are put into words because the times of the message are words as well, and are matched
  // as whole strings.
  const periods = told.map(({ period }) => timeWords(period))
  const isMet = periods.includes(time)
  return {
    ...{ 'time named': isNamed, 'time met': isMet, 'named time met': isNamed && isMet },
    ...{ 'named time missed': isNamed && !isMet && told.length > 0, 'no time': time === '' },
    'times named': times.length > 1,
    'all times met': times.length > 1 && times.every((each) => periods.includes(each)),
    'time unread': isNamed && time === '' && left.length > 0,
  }
}

function nameSigns({ text, meant, names: named }: Message, told: readonly Worksheet[]) {
  const names = told.flatMap(namesIn).map(plainKey)
  const things = meant.things.map((thing) => plainKey(withoutPlace(thing)))
  // Either name may hold the other, so "lumen" meets "lumen energy". The names missed, below, are
  // stricter and must be equal.
  const met = things.filter((thing) => names.some((name) => name.includes(thing) || thing.includes(name)))
  const said = plainKey(text)
  const missed = named.map(plainKey).filter((name) => !names.includes(name))
  // Short words would match by chance. Of longer ones the first five letters are enough, so
  // "subscriptions" is found by "subsc" anywhere in the text.
  const starts = names.flatMap((name) => name.split(' ').filter((word) => word.length > 3))
  return {
    'thing named': meant.reading.spans.some(({ kind }) => kind === 'thing'),
    ...{ 'thing known': things.length > 0, 'about names': names.length > 0 },
    'all things met': things.length > 0 && met.length === things.length,
    'some things missed': things.length > met.length,
    'names nobody meant': names.length > 0 && things.length === 0,
    ...{ 'says names': named.length > 0, 'misses names said': missed.length / 2 },
    'misses all names said': named.length > 0 && missed.length === named.length,
    'names as said': names.some((name) => said.includes(name)),
    'names begun as said': starts.some((word) => said.includes(word.slice(0, 5))),
  }
}

/**
 * Names that a worksheet excludes are not among these, so leaving something out does not count as
 * telling about it.
 */
function namesIn({ scope, category, account, among }: Worksheet): string[] {
  const own = scope.kind === 'all' ? undefined : scope.name
  return [own, category, account, ...(among?.names ?? [])].filter((name) => name !== undefined)
}
