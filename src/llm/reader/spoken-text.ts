import type { PlanContext } from '../../payloads/plan-context.ts'
import { monthWordPattern } from './month-words.ts'
import { withoutRemarks } from './remarks.ts'
import { isAboutEverything, readScope } from './scope.ts'
import { timeNames } from './time-names.ts'
import { words } from './wording.ts'

/** A message without what people say around a question: greetings, remarks, politeness, and what they took back at once. */
export function plainMessage(text: string, plan: PlanContext): string {
  const asked = withoutStatement(withoutRemarks(text), plan)
  const plain = spokenWordings.reduce((rest, [said, written]) => rest.replace(said, written), asked)
  return withoutTakenBack(plain, plan)
}

const refunds = '(?:(?:the|any|all|my) )*(?:refunds|returns)'
const takenOff = '(?:taken off|taken out|deducted|subtracted|removed)'
const after = '(?:after|net of|minus|(?<!\\b(?:get|got|have|had|received?|there)\\s+)less)'

const saysOfIt = '^\\s*((?:(?:and|so|but|ok|okay)[\\s,]+)*)(that|it|this|they|those)'
const whatIsSaid =
  " (?!(?:a lot|all|ok|okay|fine|right|good|great|it)\\b)([^?.!,]+?)(?:,? (?:right|correct|yes|no|yeah|isn['’]t it|huh|eh|then))?\\s*\\?+\\s*$"

const spokenWordings: readonly [said: RegExp, written: string][] = [
  // "I just got back from vacation, how bad is it?"
  [
    /^\s*(?:(?:so|well|and|ok|okay)[\s,]+)*(?:i|we)(?:['’](?:m|re|ve)| am| are| was| were| have been| have)? (?:(?:just|only|finally|recently) )*(?:(?:got|came|been) (?:back|home|away)|back|away|home|sick|ill|busy)\b(?![^,.!]*\d)[^?,.!]*[,.!]+\s*(?=(?:so |and |but )*(?:how|what|which|where|when|who|did|do|am|is|are)\b)/i,
    '',
  ],
  [/\bhow bad is it\b(?! (?:if|to|that|when)\b)/i, 'how am I doing'],
  [
    /\bwhere (?:did|does|has) (?:it|everything|all of it|all of that) (?:all )?(?:go|gone)(?=[\s?.!]*$)/i,
    'where did all my money go',
  ],
  // "That's more than usual, right?", "so it's going up?"
  [new RegExp(`${saysOfIt}['’]?s${whatIsSaid}`, 'i'), '$1is $2 $3?'],
  [new RegExp(`${saysOfIt} (?<verb>is|are|was|were)${whatIsSaid}`, 'i'), '$1$3 $2 $4?'],
  // "Whens the next one?"
  [/^((?:(?:and|so|but|ok|okay)[\s,]+)*(?:when|where|who|how))s(?= )/i, '$1 is'],
  // "Could you tell me how much …", "I was wondering what …"
  [
    /^\s*((?:(?:and|so|but|ok|okay)[\s,]+)*)(?:(?:(?:can|could|would|will) you (?:please )?(?:tell me|let me know|say|happen to know)|do you (?:happen to )?know|i(?:['’]m| am| was)? (?:just )?(?:wondering|curious|trying to (?:(?:figure|find|work) out|see|understand))|i(?:['’]d| would) (?:like|love) to know|i want to know|tell me|please)[\s,]+(?:if |whether )?)+(?=(?:how|what|where|when|which|who|why|did|do|is|are|was|were|if|my|our|the)\b)/i,
    '$1',
  ],
  [
    /^\s*(?:(?:can|could|would) you |please )+(?:(?:look up|check|find out) (?=(?:how|what|where|when|which|who|my|the)\b)|(?=(?:show|list|give|compare)\b))/i,
    '',
  ],
  // "How much have we blown on takeout?", but not "drop the rent"
  [
    /(?<=\b(?:i|we|i['’]ve|we['’]ve) (?:(?:just|already|really|actually|even) )?)(?:blow|blew|blown|splurged?|wast(?:e|ed)|drop|dropped|burn|burned|burnt|shell(?:ed)? out|fork(?:ed)? (?:out|over))(?: (?:money|cash))?(?= (?:on|at|in|for|there|this|last|so far|yesterday|today)\b|[\s?.!]*$)/i,
    'spent',
  ],
  [/(?<=\bhow much (?:money )?(?:have|did|do) (?:i|we) )given(?: out)?\b/i, 'paid'],
  [/(?<=\bhow much (?:money )?(?:have|did|do) (?:i|we) )give(?: out)?\b/i, 'pay'],
  [/\bhow much (?:is|are we|am i) (?:in (?:the )?)?minus (?=on\b)/i, 'how much do I owe '],
  // What reaches the account has no tax in it.
  [
    /(?<=\b(?:salary|pay|wages?|paychecks?|income|earnings|earn|earned|make|made)\b[^?.!]{0,20}) after tax(?:es)?\b/i,
    '',
  ],
  // "Purchases that aren't groceries"
  [
    /(?<=\b(?:spen[dt]|spending|expenses|purchases|transactions|charges|payments|restaurants|shops|stores|places)\b[^.?!]{0,25}\s)that (?:are not|aren['’]?t|were not|weren['’]?t|is not|isn['’]?t|was not|wasn['’]?t) (?=(?:at |on |from )?(?!\S+ed\b)\p{L})/iu,
    'excluding ',
  ],
  [/^\s*(?:(?:my|our|the) )?monthly (?:charges|payments)(?=[\s?.!]*$)/i, 'recurring charges'],
  [/\b(?:at (?:the|this) moment|at present|as we speak)\b/gi, 'right now'],
  // Refunds are always taken off.
  [/\bnet (?=(?:spending|spend|expenses|costs)\b)/i, ''],
  // "What did Netflix set me back?"
  [/\bsets? (me|us) back\b/i, 'cost $1'],
  // "$90 split between 4 people" is a sum, and worked out before.
  [
    /^\s*(?:how much (?:did|do|have) (?:i|we) )?split between (?!\d)(?=[^?.!]+ and )/i,
    'how much did I spend on ',
  ],
  [/(?<=\b(?:what|how|when|where|who|that|it|i|we|they))['’]ll\b/gi, ' will'],
  [/[\s,]+(?:pls|plz|please|thx|thanks|thank you)([\s?.!]*)$/i, '$1'],
  // "Clothes, shoes and stuff like that"
  [
    / in general(?=[\s?.!]*$)|,? (?:and|or) (?:(?:stuff|things|all|everything) like (?:that|those)|so on|so forth|the like|(?:all )?that (?:stuff|kind of (?:stuff|thing)))(?=[\s,?.!]|$)|,? etc\b\.?/i,
    '',
  ],
  // "Netflix and Spotify: what do they cost?"
  [
    /^\s*(?<things>[^?.!:]{3,60}):\s+(?<before>(?:how|what|when)\b[^?.!]*?)\b(?:they|these|those|it|that)\b(?<after>.*)$/i,
    '$<before>$<things>$<after>',
  ],
  // "Spending in May after refunds": it is always told so. "Did I get less refunds?" counts them.
  [
    new RegExp(
      `^\\s*${after} ${refunds},\\s*(?=how|what|which)|` +
        `(?<=\\S)(?:\\s+${after} ${refunds}|\\s+with ${refunds} ${takenOff}|,\\s+${refunds} ${takenOff})` +
        '(?=[\\s?.!]*$|,| (?:in|on|at|for|from|by|this|last|during|since)\\b)',
      'i',
    ),
    ' ',
  ],
  // "Groceries in April and how much in May"
  [
    new RegExp(
      `(?<=${monthWordPattern}[\\s,]+and) how much (?:was it |did (?:i|we) spend )?(in ${monthWordPattern})(?=[\\s?.!]*$)`,
      'i',
    ),
    ' $1 by month',
  ],
  // "What did the trip last summer cost?"
  [
    /(?<=^\s*(?:(?:and|so) )?(?:what|how much) (?:did|does|do|has|have) )(?<thing>\S.*?) (?<time>(?:last|this) (?:week|month|quarter|year|spring|summer|autumn|fall|winter)) (?<cost>costs?(?: (?:me|us))?)(?=[\s?.!]*$)/i,
    '$<thing> $<cost> $<time>',
  ],
]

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
