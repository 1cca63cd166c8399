import { isTimeless } from '../../../budget/query/worksheet.ts'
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
import { dearestDay } from '../steps/dearest-day.ts'
import { tellPercent } from '../steps/percent-of-figure.ts'
import { tellPart, tellShare } from '../steps/share-of-sum.ts'
import { tellChange } from '../steps/supposed-change.ts'
import { type Asked, readThing, sumOfThings } from '../steps/thing-sums.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** Works on from a figure of the ledger: what share it is, what a change of it would come to, a percentage of it. */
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

/** What share something is, a percentage of it, or the day on which most was spent. */
function partOrDays(turn: Turn): Answer | null {
  const asked = partTime(turn)
  return asked && (tellPercent(asked) ?? tellShare(asked) ?? tellPart(asked) ?? dearestDay(asked))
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

const opening = /^\s*(?:(?:and|but|ok|okay|so|then|now|what about|how about|or|for|by|on)\b[\s,]*)+/i

/** "Last Amazon order" asks for that one, and for no share. */
const oneOfThem = /^(?:(?:my|our|the) )?(?:last|latest|newest|most recent|first)\b/i

/** "And groceries?", "and in May?", "and by 30%?" behind such an answer ask the same again. */
function sameOfAnother(turn: Turn): Answer | null {
  const { last, question, plan } = turn
  const before = last?.reckoned
  if (!before || !last.query) return null
  const rest = question.replace(/[\s?.!]+$/, '').replace(opening, '')
  const [told, percent] = [percentIn(before.question), percentIn(rest)]
  const isPercent = told && percent?.start === 0 && percent.end === rest.length
  const { thing, time } = isPercent || isTime(rest, plan) ? { thing: '', time: rest } : timeAtEnd(rest, plan)
  if (oneOfThem.test(thing)) return null
  if (thing !== '' && (before.thing === '' || turn.strict() || !readThing(thing, turn))) return null
  const text = isPercent
    ? before.question.slice(0, told.start) + rest + before.question.slice(told.end)
    : before.question.replace(before.thing, (name) => thing || name)
  // "And the month before?" goes back from what was told. A balance has no time, and is found by that.
  const named =
    !isPercent && time ? timeIn(time, contextAfter({ query: last.query, earlier: [] }, plan)) : last.query
  const asked = { turn, text, period: isTimeless(last.query) ? null : named.period }
  return tellChange(asked, text) ?? tellShare(asked) ?? tellPercent(asked)
}
