import type { PlanContext } from '../../payloads/plan-context.ts'
import { monthWordPattern } from './month-words.ts'
import { withoutRemarks } from './remarks.ts'
import { isAboutEverything, readScope } from './scope.ts'
import { timeNames } from './time-names.ts'
import { words } from './wording.ts'

/** A message without what people say around a question: greetings, remarks, politeness, and what they took back at once. */
export function plainMessage(text: string, plan: PlanContext): string {
  const asked = withoutStatement(withoutRemarks(text), plan)
  const plain = asked
    .replace(contracted, '$1 is')
    .replace(frame, '$1')
    .replace(request, '')
    .replace(slangForSpent, 'spent')
    .replace(given, (_, isPast?: string) => (isPast ? 'paid' : 'pay'))
    .replace(inMinus, 'how much do I owe ')
    .replace(afterTax, '')
    .replace(closing, '$1')
    .replace(andTheLike, '')
    .replace(namedFirst, '$<before>$<things>$<after>')
    .replace(netOfRefunds, ' ')
    .replace(askedTwice, ' $1 by month')
    .replace(timeInThing, '$<thing> $<cost> $<time>')
  return withoutTakenBack(plain, plan)
}

/** "Could you tell me how much …", "I was wondering what …" */
const frame =
  /^\s*((?:(?:and|so|but|ok|okay)[\s,]+)*)(?:(?:(?:can|could|would|will) you (?:please )?(?:tell me|let me know|say|happen to know)|do you (?:happen to )?know|i(?:['’]m| am| was)? (?:just )?(?:wondering|curious|trying to (?:(?:figure|find|work) out|see|understand))|i(?:['’]d| would) (?:like|love) to know|i want to know|tell me|please)[\s,]+(?:if |whether )?)+(?=(?:how|what|where|when|which|who|why|did|do|is|are|was|were|if|my|our|the)\b)/i
const request =
  /^\s*(?:(?:can|could|would) you |please )+(?:(?:look up|check|find out) (?=(?:how|what|where|when|which|who|my|the)\b)|(?=(?:show|list|give|compare)\b))/i
/** "How much have we blown on takeout?", but not "drop the rent" */
const slangForSpent =
  /(?<=\b(?:i|we|i['’]ve|we['’]ve) (?:(?:just|already|really|actually|even) )?)(?:blow|blew|blown|splurged?|wast(?:e|ed)|drop|dropped|burn|burned|burnt|shell(?:ed)? out|fork(?:ed)? (?:out|over))(?: (?:money|cash))?(?= (?:on|at|in|for|there|this|last|so far|yesterday|today)\b|[\s?.!]*$)/i
const given = /(?<=\bhow much (?:money )?(?:have|did|do) (?:i|we) )give(n)?(?: out)?\b/i
const inMinus = /\bhow much (?:is|are we|am i) (?:in (?:the )?)?minus (?=on\b)/i
/** What reaches the account has no tax in it. */
const afterTax =
  /(?<=\b(?:salary|pay|wages?|paychecks?|income|earnings|earn|earned|make|made)\b[^?.!]{0,20}) after tax(?:es)?\b/i
/** "Whens the next one?" */
const contracted = /^((?:(?:and|so|but|ok|okay)[\s,]+)*(?:when|where|who|how))s(?= )/i
/** "Clothes, shoes and stuff like that" */
const andTheLike =
  / in general(?=[\s?.!]*$)|,? (?:and|or) (?:(?:stuff|things|all|everything) like (?:that|those)|so on|so forth|the like|(?:all )?that (?:stuff|kind of (?:stuff|thing)))(?=[\s,?.!]|$)|,? etc\b\.?/i
/** "Netflix and Spotify: what do they cost?" */
const namedFirst =
  /^\s*(?<things>[^?.!:]{3,60}):\s+(?<before>(?:how|what|when)\b[^?.!]*?)\b(?:they|these|those|it|that)\b(?<after>.*)$/i
const closing = /[\s,]+(?:pls|plz|please|thx|thanks|thank you)([\s?.!]*)$/i
const refunds = '(?:(?:the|any|all|my) )*(?:refunds|returns)'
const takenOff = '(?:taken off|taken out|deducted|subtracted|removed)'
const after = '(?:after|net of|minus|(?<!\\b(?:get|got|have|had|received?|there)\\s+)less)'
/** "Spending in May after refunds": it is always told so. "Did I get less refunds?" counts them. */
const netOfRefunds = new RegExp(
  `^\\s*${after} ${refunds},\\s*(?=how|what|which)|` +
    `(?<=\\S)(?:\\s+${after} ${refunds}|\\s+with ${refunds} ${takenOff}|,\\s+${refunds} ${takenOff})` +
    '(?=[\\s?.!]*$|,| (?:in|on|at|for|from|by|this|last|during|since)\\b)',
  'i',
)

/** "Groceries in April and how much in May" */
const askedTwice = new RegExp(
  `(?<=${monthWordPattern}[\\s,]+and) how much (?:was it |did (?:i|we) spend )?(in ${monthWordPattern})(?=[\\s?.!]*$)`,
  'i',
)

/** "What did the trip last summer cost?" */
const timeInThing =
  /(?<=^\s*(?:(?:and|so) )?(?:what|how much) (?:did|does|do|has|have) )(?<thing>\S.*?) (?<time>(?:last|this) (?:week|month|quarter|year|spring|summer|autumn|fall|winter)) (?<cost>costs?(?: (?:me|us))?)(?=[\s?.!]*$)/i

/** "That is two visits. What was the average?" asks what its last sentence asks, where the first one names nothing. */
function withoutStatement(text: string, plan: PlanContext): string {
  const [, first, rest] = /^([^?.!]*[\p{L}\p{N})][.!]+)\s+(\S.*)$/su.exec(text) ?? []
  if (first === undefined || !asks.test(rest) || changesQuestion.test(first) || !judges.test(first))
    return text
  const lower = first.toLowerCase()
  const isAboutNothing =
    isAboutEverything(readScope(lower, plan, first)) && timeNames(lower, plan).length === 0
  return isAboutNothing ? withoutStatement(rest, plan) : text
}

const asks =
  /^(?:and|or|but|so|what|how|which|where|when|who|why|did|do|does|is|are|was|were|show|list|by|only|without)\b/i
/** What a sentence says of an answer, or of itself: nothing that changes what is asked. */
const judges = words(
  "that's|thats|that is|that was|it's|it is|it was|this is|ok|okay|nice|good|great|lovely|fine|cool|bad|wow|omg|lol|oh|ah|hm+|ugh|yay",
  'a lot|much|little|less|more|expensive|cheap|high|low|thought|expected|surprised|surprising|wonder|see|understand',
)
/** What a statement says that changes the question behind it. */
export const changesQuestion: RegExp = words(
  'not|meant|mean|no|only|just|without|except|instead|back|how|what|which|when|where|who|add|drop|leave|count|counts|half|third|share|paid|split|plus|minus|over|under|until|since|before|after',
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
