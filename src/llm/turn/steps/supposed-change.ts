/*
 * Scales one sum by a supposed percent or amount and tells the new figure, the difference and,
 * where asked, what that makes in a year. The change is read from the words, then a base is
 * picked: the sum just told, a named thing, or all income or spending. That base gets a time, is
 * run once against the ledger, and the rest is arithmetic on its total. The worksheet is kept as
 * state, so that a later question can go on from it.
 */
import { monthOf } from '../../../bridge/days.ts'
import { formatAmount, formatPercent, roundMoney } from '../../../budget/money/money-format.ts'
import { claimMetric, claimMonths, moneyClaim, percentClaim } from '../../../budget/query/claims.ts'
import { periodPreposition } from '../../../budget/query/sentence-words.ts'
import type { Period, Worksheet } from '../../../budget/query/worksheet.ts'
import { readSupposedChange } from '../../reader/supposed-changes.ts'
import { words } from '../../reader/wording.ts'
import { noFigure } from '../../worksheet/run-worksheet.ts'
import type { Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'
import {
  type Asked,
  askForThing,
  incomeWords,
  inUsualTime,
  lastWholeMonth,
  nameOf,
  readThing,
  sumOf,
  toldSum,
} from './thing-sums.ts'

/** "What if rent went up by 10%?" `question` still says whether a year is meant. */
export function tellChange({ turn, text, period }: Asked, question: string): Answer | null {
  const change = readSupposedChange(text)
  if (!change) return null
  const { thing, pointsBack, isUp, percent, amount } = change
  // `text` has lost its time words, and a phrase about a year may be among them, so this is read
  // from the full question.
  const aYear = readSupposedChange(question)?.aYear ?? false
  // "If I went half as often" behind restaurants is about them.
  const goesOn = thing === '' && !ofEverything.test(text) && turn.last?.query?.scope.kind !== 'all'
  // `goesOn` also holds when there was no earlier answer. `toldSum` then gives null, and the base
  // falls back to all income or spending.
  const before = pointsBack || goesOn ? toldSum(turn) : null
  // All that is spent would be a figure that nobody asked about.
  if (pointsBack && !before) return { path: 'clarify', text: whatChanges, state: turn.last }
  const time = period ?? (before ? wholeTime(before, turn) : lastWholeMonth(turn))
  // Null comes only from a named thing that the ledger lacks, so `askForThing` has a name to tell.
  const read = before ?? (thing === '' ? allOf(text, time) : readMoney(thing, time, turn))
  if (!read) return askForThing(thing, 'so there is no figure to work that out from', turn)
  const dated = { ...read, period: time }
  // Without a named period, a month with nothing in it may give way to the year before it, and
  // `aYear` lets an uneven cost do the same. From here on the period of `worksheet` counts, not
  // `time`.
  const worksheet = period ? dated : inUsualTime(dated, turn, aYear)
  const run = turn.context.runQuery(worksheet)
  if (run.error !== undefined) return { path: 'decline', text: run.error, state: noFigure }
  const { result } = run
  const { total } = result
  const name = nameOf(worksheet)
  const when = `${periodPreposition(worksheet.period)} ${result.periodLabel}`
  const told: Omit<Answer, 'text'> = {
    path: 'query',
    state: { query: worksheet, reckoned: { question, thing } },
    results: [result],
    readAs: '',
  }
  if (total <= 0) {
    const text = `${name} was ${formatAmount(total)} ${when}, so there is nothing to scale. Ask with a month that has ${name} in it.`
    return { ...told, text }
  }
  // An amount is taken as it is, a percent is taken of the total: 10% of 1,200 is 120. The `!`
  // relies on the reader giving a percent whenever it gives no amount.
  const delta = roundMoney(amount ?? (total * percent!) / 100)
  // A cut larger than the sum itself would leave less than nothing, so it gets no answer.
  if (!isUp && delta > total) return null
  const changed = roundMoney(total + (isUp ? delta : -delta))
  const direction = isUp ? 'more' : 'less'
  const size = percent === undefined ? formatAmount(delta) : formatPercent(percent)
  // With 1,200 and 10% up this reads as 10% more is 1,320, 120 more. Taking away all of it is
  // worded apart, since the new figure would be a bare zero.
  const first =
    percent === 100 && !isUp
      ? `Without it, that is ${formatAmount(delta)} less`
      : `${size} ${direction} is ${formatAmount(changed)}, ${formatAmount(delta)} ${direction}`
  // Only a single month can be called a monthly level or be multiplied to a year; a base widened
  // to several months gets neither phrase.
  const isMonth = worksheet.period.kind === 'month'
  const rate = isMonth ? ' a month at that level' : ''
  // This is the difference over twelve months, not the new total: 120 a month comes to 1,440.
  const inYear = roundMoney(delta * 12)
  const yearly = aYear && isMonth ? ` Over a year that comes to ${formatAmount(inYear)}.` : ''
  const claim = (value: number, label: string) =>
    moneyClaim(value, claimMetric(worksheet), { months: claimMonths(worksheet), label })
  return {
    ...told,
    text: `${name} was ${formatAmount(total)} ${when}. ${first}${rate}.${yearly} Arithmetic on your figure, not a recommendation.`,
    claims: [
      claim(total, 'whatif.figure'),
      claim(changed, 'whatif.changed'),
      claim(delta, 'whatif.diff'),
      claim(inYear, 'whatif.year'),
      ...(percent === undefined ? [] : [percentClaim(percent, { label: 'whatif' })]),
    ],
  }
}

const whatChanges =
  'I could not tell what would change. Name it, for example "What if I cut groceries by half?"'

/** The time that was told; of a month that still runs, the one before it. */
function wholeTime({ period }: Worksheet, turn: Turn): Period {
  const isRunning = period.kind === 'month' && period.month === monthOf(turn.context.todayIso)
  // All time is replaced as well, since a change is told against one month and not against the
  // whole ledger.
  return isRunning || period.kind === 'all' ? lastWholeMonth(turn) : period
}

/**
 * With one of these words an unnamed thing means the overall sum, even right behind an answer
 * about a single shop.
 */
const ofEverything = words(
  'spending|expenses|costs|outgoings|everything|all|prices|raise|income|salary|pay|earn\\w*|budget|overall|total',
)
/**
 * Narrower than the list above: "pay" counts as income only in "pay rise" or "pay cut", so "pay"
 * by itself leads to spending.
 */
const aboutIncome = words('raise|income|salary|pay rise|pay cut|earn\\w*')

function allOf(text: string, period: Period): Worksheet {
  return sumOf(aboutIncome.test(text) ? 'income' : 'spend', period)
}

function readMoney(thing: string, period: Period, turn: Turn): Worksheet | null {
  // Income words are caught before `readThing`, which looks for spending on a thing of that name.
  return incomeWords.test(thing) || /^earn(?:ed)?$/i.test(thing)
    ? sumOf('income', period)
    : readThing(thing, turn)
}
