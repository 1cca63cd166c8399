import { monthOf } from '../../../bridge/days.ts'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import { normalizeDateWords } from '../../reader/date-words.ts'
import { asksBeforeTax } from '../../reader/fact-patterns.ts'
import { doubtPattern } from '../../reader/follow-up-words.ts'
import { type MonthSubject, readMonthSubject } from '../../reader/month-questions.ts'
import { joinerOf, type TimeName, timeNames } from '../../reader/time-names.ts'
import { days, firstDay, lastDay, type TimeSpan } from '../../reader/time-spans.ts'
import { words } from '../../reader/wording.ts'
import type { Turn } from '../turn.ts'
import { timesTold } from './briefing-times.ts'
import { chargesTold, type NamedCharges, namedIn, withoutPlaces } from './charges-meant.ts'
import { withDayOfPay } from './pay.ts'

/** What a question says, and the times and charges that it names. */
export type BriefingQuestion = {
  subject: MonthSubject
  text: string
  times: readonly TimeName[]
  /** The merchants or the categories that are meant; null where none is named. */
  named: NamedCharges | null
}

/** "Drop entertainment" asks for no price that dropped. */
const leavesOut =
  /^\s*(?:(?:and|so|but|ok|okay|then|if i|if we)[\s,]+)*(?:drop(?:ping)?|cut|skip|remove|exclude|leave|take)\b/

const ofCharges: ReadonlySet<MonthSubject> = new Set(['doubled', 'prices', 'paid', 'coming'])

/** A question about a month as a whole, or about what repeats; null for any other. */
export function readBriefingQuestion(turn: Turn): BriefingQuestion | null {
  const { context, last } = turn
  const text = normalizeDateWords(withDayOfPay(turn).toLowerCase().replace(/[’‘]/g, "'"))
  // "That looks wrong" behind a figure means that figure.
  if (last?.query && (leavesOut.test(text) || doubtPattern.test(text))) return null
  // Pay before taxes is no price that there was before.
  if (asksBeforeTax(text)) return null
  const times = timeNames(text, timesTold(turn))
  const withoutTime = without(text, times)
  // "Other bills" are not those of the category Other.
  const found = namedIn(
    withoutTime.replace(otherBills, (said) => ' '.repeat(said.length)),
    turn,
  )
  const rest = found?.rest ?? withoutTime
  const told = found ? null : chargesTold(turn, rest)
  const subject = readMonthSubject(rest, {
    namesCharge: found !== null || told !== null,
    hasTime: times.length > 0,
    // "Next week", but not "in July", which mostly is the last one.
    isAhead: timeNames(text, fromToday(turn)).some((time) => firstDay(time) > context.todayIso),
  })
  if (!subject) return null
  // "Was electricity higher in winter or in summer?" sets two sums against each other.
  if (subject === 'prices' && times.length > 1) return null
  if (!ofCharges.has(subject)) return found ? null : { subject, text, times, named: null }
  if (!found && !told && pointsAtCharge.test(rest)) return null
  const named = found ?? (told && { shops: told.map(({ merchant }) => merchant), charges: told })
  // What does not repeat has no price.
  if (named?.charges.length === 0 && subject !== 'doubled' && subject !== 'coming') return null
  return { subject, text, times: subject === 'coming' ? timesAhead(turn, text) : times, named }
}

const otherBills = /\bothers?\b(?= (?:\w+ )?(?:bills?|charges?|payments?|subscriptions?)\b)/g

const pointsAtCharge = words(
  '(did|does|do|is|are|has|have|was|were|will) (it|they|those|these|that)|of (them|those|these)',
)

function without(text: string, times: readonly TimeName[]): string {
  return withoutPlaces(
    text,
    times.map(({ start, end }) => ({ at: start, end })),
  )
}

/** The times of a text that looks ahead from today, whichever month is on screen: "in July" is the next one. */
function timesAhead(turn: Turn, text: string, told?: TimeSpan): TimeName[] {
  const context = { ...fromToday(turn), ...(told && { told: { span: told } }) }
  const names = timeNames(`${lookingAhead}${text}`, context).map((name) => {
    return { ...name, start: name.start - lookingAhead.length, end: name.end - lookingAhead.length }
  })
  const [first, last, ...others] = names
  const joiner = last && others.length === 0 ? joinerOf(text.slice(first.end, last.start)) : null
  // "From the 20th to the 30th", "between the 1st and the 5th"
  const isRange = joiner === 'range' || (joiner === 'list' && /\bbetween\b/.test(text.slice(0, first.start)))
  return isRange ? [{ ...first, ...days(firstDay(first), lastDay(last)), end: last.end }] : names
}

/** The days of the charges to come that were told last: "and the week after?" */
function toldAhead(turn: Turn): TimeSpan | undefined {
  return comingAsked(turn)?.times[0]
}

function fromToday({ plan, context }: Turn): PlanContext {
  return { ...plan, screenMonth: monthOf(context.todayIso) }
}

const lookingAhead = 'will be '

const opener = /^\W*(?:(?:and|so|ok|okay|but|what about|how about|what of|in|for|then)\s+)+/
const besideNames = /\b(?:and|so|ok|okay|but|what|how|about|of|in|for|then|the|my|our|during|on)\b/g

/** "And in April?", "and Spotify?": the subject that was told, of another month or another charge. */
export function readSameOfOther(turn: Turn, subject: MonthSubject): BriefingQuestion | null {
  const text = normalizeDateWords(turn.said.toLowerCase())
  if (!opener.test(text)) return null
  const times = subject === 'coming' ? timesAhead(turn, text, toldAhead(turn)) : timeNames(text, turn.plan)
  const withoutTime = without(text, times)
  const named = ofCharges.has(subject) ? namedIn(withoutTime, turn) : null
  const isOther = named ? named.charges.length > 0 : times.length > 0
  if (!isOther || /[\p{L}\p{N}]/u.test((named?.rest ?? withoutTime).replace(besideNames, ' '))) return null
  return { subject, text, times, named }
}

/** The question behind the charges to come that were told last. */
export function comingAsked({ history, ...turn }: Turn): BriefingQuestion | undefined {
  const at = history.findLastIndex(({ role }) => role === 'user')
  if (at < 0) return undefined
  const then = { ...turn, said: history[at].text, history: history.slice(0, at) }
  const asked = readSameOfOther(then, 'coming') ?? readBriefingQuestion(then)
  return asked?.subject === 'coming' ? asked : comingAsked(then)
}
