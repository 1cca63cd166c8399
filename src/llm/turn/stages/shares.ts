import { isTimeless, type Period } from '../../../budget/query/worksheet.ts'
import { normalizeDateWords } from '../../reader/date-words.ts'
import { asksHowLongCashLasts } from '../../reader/fact-patterns.ts'
import { readPeriod, withoutAllTime } from '../../reader/period.ts'
import { tidy } from '../../reader/question-text.ts'
import { percentIn } from '../../reader/share-questions.ts'
import { withoutRate } from '../../reader/supposed-changes.ts'
import { withoutTimes } from '../../reader/time-names.ts'
import { timeIn } from '../../worksheet/named-time.ts'
import { isTime, timeAtEnd } from '../../worksheet/thing-lists.ts'
import { contextAfter } from '../../worksheet/times-after.ts'
import { tellDays } from '../steps/days-of-spending.ts'
import { tellPercent } from '../steps/percent-of-figure.ts'
import { tellPart, tellShare } from '../steps/share-of-sum.ts'
import { tellChange } from '../steps/supposed-change.ts'
import { type Asked, readThing, sumOfThings } from '../steps/thing-sums.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** Works on from a figure of the ledger: what share it is, what a change of it would come to, a percentage of it, its days, a sum with another. */
export const shares: Stage = {
  name: 'shares',
  // "How many months of spending do I have?" asks for no part of it.
  when: ({ question }) => !asksHowLongCashLasts(question),
  steps: [sameOfAnother, supposedChange, partOrDays, sumOfThings],
}

function supposedChange(turn: Turn): Answer | null {
  const asked = partTime(turn, withoutRate(turn.question))
  return asked && tellChange(asked, turn.question)
}

/** What share something is, a percentage of it, or the days of spending. */
function partOrDays(turn: Turn): Answer | null {
  const asked = partTime(turn)
  return asked && (tellShare(asked) ?? tellPart(asked) ?? tellPercent(asked) ?? tellDays(asked))
}

/** Null for a list of months, which are no one time. */
function partTime(turn: Turn, question = turn.question): Asked | null {
  const { plan } = turn
  const lookup = normalizeDateWords(question.toLowerCase())
  const { period, explicit, months } = readPeriod(lookup, plan)
  if (months) return null
  if (!explicit) return { turn, text: question, period: null }
  const rest = withoutAllTime(withoutTimes(lookup, plan)).replace(/\bso far\b|(?<=\s)['’]s\b/g, ' ')
  return { turn, text: tidy(rest), period }
}

const opening =
  /^\s*(?:(?:and|but|ok|okay|so|then|now|what about|how about|(?:the )?same(?: thing)?|what if it(?:['’]s| is| was)?|or|for|by|on)\b[\s,]*)+/i

/** "And groceries?", "and in May?", "and by 30%?" behind such an answer. */
function sameOfAnother(turn: Turn): Answer | null {
  const { last, question, plan } = turn
  const before = last?.reckoned
  if (!before || !last.query) return null
  const rest = question.replace(/[\s?.!]+$/, '').replace(opening, '')
  // A balance has no time, and is found by that.
  const query = { ...last.query, period: before.period ?? last.query.period }
  const period = isTimeless(query) ? null : query.period
  const [told, percent] = [percentIn(before.question), percentIn(rest)]
  if (told && percent?.start === 0 && percent.end === rest.length) {
    const { start, end } = told
    return tellAgain(turn, before.question.slice(0, start) + rest + before.question.slice(end), period)
  }
  // "And the month before?" goes back from what was told.
  const periodIn = (time: string) => timeIn(time, contextAfter({ query, earlier: [] }, plan)).period
  if (isTime(rest, plan)) return tellAgain(turn, before.question, periodIn(rest))
  if (before.thing === '' || rest.split(/\s+/).length > 5 || turn.strict()) return null
  const { thing, time } = timeAtEnd(rest, plan)
  if (!readThing(thing, turn)) return null
  const asked = before.question.replace(before.thing, () => thing)
  return tellAgain(turn, asked, time ? periodIn(time) : period)
}

function tellAgain(turn: Turn, text: string, period: Period | null): Answer | null {
  const asked = { turn, text, period }
  return tellChange(asked, text) ?? tellShare(asked) ?? tellPercent(asked) ?? tellDays(asked)
}
