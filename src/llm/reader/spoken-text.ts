import type { PlanContext } from '../../payloads/plan-context.ts'
import { withoutRemarks } from './remarks.ts'
import { isAboutEverything, readScope } from './scope.ts'
import { timeNames } from './time-names.ts'
import { inSentences } from './typed-sentences.ts'
import { words } from './wording.ts'

/** A message without what people say around a question: greetings, remarks, politeness, and what they took back at once. */
export function plainMessage(text: string, plan: PlanContext): string {
  const said = withoutRemarks(inSentences(text))
  const asked = withoutAfterthought(withoutStatement(said, plan), plan)
  return withoutTakenBack(asked, plan)
}

/** "That is two visits. What was the average?" asks what its last sentence asks, where the first one names nothing. */
function withoutStatement(text: string, plan: PlanContext): string {
  const [, first, behind = ''] = /^([^?.!]*[\p{L}\p{N})][.!]+)\s+(\S.*)$/su.exec(text) ?? []
  const rest = withoutRemarks(behind)
  if (first === undefined || !asks.test(rest) || changesQuestion.test(first)) return text
  const isWhole = standsAlone(rest, plan)
  if (!judges.test(first) && !isWhole) return text
  const lower = first.toLowerCase()
  // "I saw my statement yesterday" changes nothing of a question that names its own thing, nor "so tired today" of one that
  // names its own time. "This is for my May book" does.
  const mayBeDay = !isWhole || tellsStay.test(first)
  const isDated =
    timeNames(lower, plan).some(({ unit }) => mayBeDay || unit !== 'day') && !hasOwnTime(rest, plan)
  const isAboutNothing = isAboutEverything(readScope(lower, plan, first)) && !isDated
  return isAboutNothing ? withoutStatement(rest, plan) : text
}

/** "We were in Chicago last October": what is asked behind it was spent there, and then. */
export const tellsStay: RegExp =
  /\b(?:[Ww]ere|[Ww]as|[Ww]ent|[Dd]rove|[Ff]lew|[Ss]tayed) (?:(?:\p{L}+ )?(?:in|to|at) \p{Lu}|away\b|on (?:an? |our |my )?(?:trip|vacation|holidays?)\b)/u

/** "We had friends over at the weekend. What did we pay last time?" is about no weekend. */
function hasOwnTime(text: string, plan: PlanContext): boolean {
  return /\blast time\b/i.test(text) || timeNames(text.toLowerCase(), plan).length > 0
}

/** "My sister is here. How much did we spend on coffee?" names all that it asks about. */
function standsAlone(text: string, plan: PlanContext): boolean {
  const asksAnew = /^(?:so )?(?:what|how|which|where|when|who|did|do|does|is|are)\b/i.test(text)
  return asksAnew && !pointing.test(text) && !isAboutEverything(readScope(text.toLowerCase(), plan, text))
}

const pointing = words(
  'it|that|this(?! (week|month|quarter|year)\\b)|those|these|them|they|there|one|ones|then',
)

/** "How much on gas this month, prices are nuts" asks what stands before its last comma. */
function withoutAfterthought(text: string, plan: PlanContext): string {
  const [, asked, remark] = /^(.*[\p{L}\p{N})])[,.!?]+\s+([^,.!?]+)[.!]*$/su.exec(text) ?? []
  if (asked === undefined || !opinion.test(remark) || tellsMore.test(remark) || changesQuestion.test(remark))
    return text
  const lower = remark.toLowerCase()
  const isAboutNothing =
    isAboutEverything(readScope(lower, plan, remark)) && timeNames(lower, plan).length === 0
  return isAboutNothing ? asked : text
}

const opinion =
  /^(?:(?:because|cause|cuz|and|but|so) )?(?:(?:(?:it|that|this|they|these|those|everything|prices|(?:i|we)(?= (?:feel|swear|bet|hate|love|know|am|are|was|were)\b))(?: (?:just|really|always|all))* (?:is|are|was|were|am|feels?|felt|seems?|looks?|sounds?|adds? up|swear|bet|hate|love|know)|(?:it|that)['’]?s|they['’]?re|i['’]?m|we['’]?re|feels|seems|looks|sounds)\b)/i
/** A place, a person or an amount may be a part of what is asked. */
const tellsMore = /\d|\b(?:in|at|on|with|for|from|by|during|to|of)\b/i

const asks =
  /^(?:and|or|but|so|(?:what|how|where|when|who)s?|which|why|did|do|does|is|are|was|were|show|list|by|only|without)\b/i
/** What a sentence says of an answer, or of itself: nothing that changes what is asked. */
const judges = words(
  "that's|thats|that is|that was|it's|it is|it was|this is|ok|okay|nice|good|great|lovely|fine|cool|bad|wow|omg|lol|oh|ah|hm+|ugh|yay",
  'trying to|tired|exhausted|busy|stressed|bored|sick|asleep|long (day|week|shift|drive)|(day|shift|night|morning) (at work|off)',
  'long day|busy day|rough day|long week|lunch break|coffee break|a lot|much|little|less|more|expensive|cheap|high|low|thought|expected|surprised|surprising|wonder|see|understand',
)
/** What a statement says that changes the question behind it. */
const changesQuestion = words(
  // "Just retired" limits nothing.
  'just(?! (\\p{L}+ed|got|moved|bought|started|had|came|left|found|lost|began|became|saw|ate)\\b)',
  'not|meant|mean|no|only|without|except|instead|back|how|what|which|when|where|who|add|drop|leave|count|counts|half|third|share|paid|split|plus|minus|until|since|before|after',
  '(over|under)(?=\\s\\D?\\d)',
)

/** "In May, no wait, in April" asks about April. */
function withoutTakenBack(text: string, plan: PlanContext): string {
  const times = timeNames(text.toLowerCase(), plan)
  const at = times.findIndex(({ end }, index) => {
    const next = times[index + 1]
    return next !== undefined && takenBack.test(text.slice(end, next.start))
  })
  if (at < 0) return text
  return withoutTakenBack(text.slice(0, times[at].start) + text.slice(times[at + 1].start), plan)
}

const takenBack =
  /^[\s,.–-]*(?:no|nope|wait|sorry|oops|actually|i mean|i meant|or rather|make that)(?:[\s,.–-]+(?:no|wait|sorry|actually|i mean|i meant|or rather|make that))*[\s,.–-]+(?:(?:in|for|during|on|from)\s+)?$/i
