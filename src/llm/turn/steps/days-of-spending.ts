/*
 * Answers which day had the most spending, or how many days had some or none. The text is read for
 * a thing and for what is asked of the days, then the sum for that thing is spread over a map with
 * an entry for each known day of the period, and the sentence is told from that map. Days without
 * rows stay in it at zero, which is what lets free days be counted. The same worksheet is also run
 * the usual way, and its answer is kept as the base under the new text.
 */
import { addDays, daysBetween } from '../../../bridge/days.ts'
import { knownUntil } from '../../../budget/figures/whole-months.ts'
import { plainDayLabel, shortDayLabel } from '../../../budget/money/day-labels.ts'
import { formatAmount, roundMoney } from '../../../budget/money/money-format.ts'
import { joinWithAnd } from '../../../budget/names/joined-names.ts'
import { claimMonths, moneyClaim } from '../../../budget/query/claims.ts'
import { onDay, periodRange } from '../../../budget/query/periods.ts'
import { counted, periodPreposition, scopePhrase } from '../../../budget/query/sentence-words.ts'
import { type Worksheet, withAllRows } from '../../../budget/query/worksheet.ts'
import { tidy } from '../../reader/question-text.ts'
import { everywhere, words } from '../../reader/wording.ts'
import { answeredRows } from '../../worksheet/answered-rows.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import type { Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'
import { inLastPeriod } from './last-period.ts'
import { type Asked, readThing, sumOf, toldSum } from './thing-sums.ts'

/** "How many days did I spend nothing?" and "which day did I spend the most?": no grouping of rows has days. */
export function tellDays({ turn, text, period }: Asked): Answer | null {
  const asked = daysAsked(text)
  if (!asked) return null
  const inMonth = sumOf('spend', { kind: 'month', month: turn.plan.screenMonth })
  const time = period ?? inLastPeriod(turn, inMonth).period
  // "Which day was the worst?" behind what was spent at restaurants is about those.
  const all = (spendWord.test(text) ? null : toldSum(turn)) ?? inMonth
  // An empty thing means that only filler was left of the text, so the sum chosen above stands. A
  // thing that is there but cannot be read ends in null, not in figures for everything.
  const sum = asked.thing === '' ? all : readThing(asked.thing, turn)
  if (!sum) return null
  // Whatever period the sum came with is replaced, so a sum told before lends its scope but not
  // its time.
  const worksheet = { ...sum, period: time }
  const spentOn = spentByDay(worksheet, turn)
  if (spentOn.size === 0) return null
  const isMost = asked.about === 'most'
  // Where the most is asked for but no day is above zero this is null, and daysText then says that
  // nothing was spent.
  const day = isMost ? dayOfMost(spentOn) : null
  // For the most, only that day is run, so the results behind the answer fit the sentence.
  // `worksheet` itself keeps the whole period, which the months of the claim are taken from.
  const answer = runWorksheet(day ? { ...worksheet, period: onDay(day) } : worksheet, turn.context.runQuery)
  const where = scopePhrase(worksheet.scope)
  const when = `${periodPreposition(time)} ${periodRange(time).label}`
  const told = day
    ? `You spent the most${where} ${when} on ${plainDayLabel(day)}: ${formatAmount(spentOn.get(day)!)}`
    : daysText(spentOn, asked.about === 'without', { where, when })
  return {
    ...answer,
    text: `${told}.`,
    state: { ...answer.state, reckoned: { question: text, thing: asked.thing, period: time } },
    // Its sentence names the whole time, too.
    ...(day && {
      claims: [moneyClaim(spentOn.get(day)!, 'spend', { months: claimMonths(worksheet), label: 'day' })],
    }),
    readAs: '',
  }
}

/** What was spent on each day that the ledger knows of. */
function spentByDay(worksheet: Worksheet, { context }: Turn): Map<string, number> {
  const { from, to } = periodRange(worksheet.period)
  // ISO dates sort as text, so this is the later of the two starts, and the next line the earlier
  // of the two ends. A period of May 1 to 31, with a ledger that begins on May 10 and is known
  // until May 20, gives 11 days.
  const first = [from, context.ledgerFacts().firstDate ?? from].sort()[1]!
  const last = [to, knownUntil(context.todayIso)].sort()[0]!
  // Both ends count, hence the one added. A period that ends before the first known day would come
  // out negative; held at zero it gives an empty map, and tellDays returns null.
  const length = Math.max(0, daysBetween(first, last) + 1)
  const spentOn = new Map(Array.from({ length }, (_, index) => [addDays(first, index), 0]))
  for (const { date, amount } of answeredRows(
    { ...withAllRows(worksheet), groupBy: 'transaction' },
    context.runQuery,
  )) {
    // Only days already in the map are added to, so rows without a date or outside the known days
    // are dropped. The test is for undefined because zero is what each day starts with.
    const before = date === undefined ? undefined : spentOn.get(date)
    if (before !== undefined) spentOn.set(date!, roundMoney(before + amount))
  }
  return spentOn
}

/**
 * Needs a filled map, since reduce has no start value and throws on an empty one; tellDays checks
 * the size first. Days are in date order and only a larger amount replaces the one held, so the
 * earliest of equal days wins.
 */
function dayOfMost(spentOn: ReadonlyMap<string, number>): string | null {
  const [day, amount] = [...spentOn].reduce((most, each) => (each[1] > most[1] ? each : most))
  return amount > 0 ? day : null
}

const fewDays = 12

function daysText(
  spentOn: ReadonlyMap<string, number>,
  isWithout: boolean,
  { where, when }: { where: string; when: string },
): string {
  const days = [...spentOn.keys()]
  // The sign of the day's sum decides, not whether it has rows: a day that comes to zero or less
  // counts as free.
  const [spent, free] = [
    days.filter((day) => spentOn.get(day)! > 0),
    days.filter((day) => spentOn.get(day)! <= 0),
  ]
  if (spent.length === 0) return `You spent nothing${where} ${when}`
  const all = `${counted(days.length, 'day')} ${when}`
  if (free.length === 0) return `You spent something${where} on each of the ${all}`
  const found = isWithout ? free : spent
  // Up to twelve days are named. Where more had spending, the free ones are named instead if they
  // are few: 27 of 30 days end in "all but" and three dates.
  const names = found.length <= fewDays ? `: ${joinWithAnd(found.map(shortDayLabel))}` : ''
  const others =
    !isWithout && free.length <= fewDays ? `, all but ${joinWithAnd(free.map(shortDayLabel))}` : ''
  return `You spent ${isWithout ? 'nothing' : 'something'}${where} on ${found.length} of the ${all}${names || others}`
}

const asksDays = words(
  '(on|in)? (how many|which|what|the number of|count the) (no-?|zero-?)? (spend|spending|money)? days?',
  // "What's the most I ever spent in one day?"
  '(?<=\\bmost\\b.*)(ever)? (on|in) (an?|one) (single)? day',
)
const spendWord = words('spend|spent|spending|buy|bought|pay|paid')
const most = '(the)? (most|worst|dearest|priciest|costliest|biggest|highest)( expensive)?'
const saysMost = words(most)
const saysWithout = words("nothing|not|no|no-spend|zero|without|never|didn['’]?t|haven['’]?t|don['’]?t")
/** What says of a day only that money went out, or did not. */
const onlySpending = everywhere(
  `what(['’]?s)?|ever|did|do|have|has|had|were|was|are|there|when|where|that|which|i|we|you|my|our|a|${most}`,
  'spend|spent|spending|bought|buy|buying|pay|paid|purchases?|shop|shopped|shopping|go|went|gone|been|going|ordered|order',
  "any|money|anything|something|nothing|not|no|without|never|didn['’]?t|haven['’]?t|don['’]?t|(single|one)? (cent|penny|dime)",
)
/**
 * Prepositions go only at the two ends, so one inside a name stays. The g flag lets one replace
 * clear both ends.
 */
const aroundThing = /^(?:\s*\b(?:on|at|in|to|for|with)\b)+|(?:\b(?:on|at|in|to|for|with)\b\s*)+$/gi

/** Null where a question asks for no days. */
function daysAsked(text: string): { thing: string; about: 'most' | 'without' | 'with' } | null {
  const [days] = asksDays.exec(text) ?? []
  if (days === undefined) return null
  const about = saysMost.test(text) ? 'most' : saysWithout.test(text) ? 'without' : 'with'
  // "Which day is the rent due?" is about one of them.
  if (about !== 'most' && !/days$/i.test(days)) return null
  // The matched words have to go first: they are looked up literally, and the filler pattern would
  // already have taken "which" or "what" out of them.
  const thing = text
    .replace(days, ' ')
    .replace(onlySpending, ' ')
    .replace(/[?.!,]/g, ' ')
  return { thing: tidy(thing.replace(aroundThing, ' ')), about }
}
