/*
 * Decides by wording alone whether a question leans on what was said before. One test looks for
 * questions that change or continue the last told figure, and weighs the patterns against what
 * that figure was and whether the question has a period of its own. The other looks for pointing
 * words such as "it" or "those", after first taking out the uses of them that point at nothing
 * earlier. The patterns are built once and hold no state between calls.
 */
import { isPlan, type Worksheet } from '../../../budget/query/worksheet.ts'
import { nameKey } from '../../reader/name-forms.ts'
import { withoutUntil } from '../../reader/plan-patterns.ts'
import { thenAtEnd } from '../../reader/reader-words.ts'
import { words } from '../../reader/wording.ts'
import { isOfCategory, isOfIncome, type Told } from '../../worksheet/told.ts'

/** Whether a question that could stand alone works on what was just told. */
export function changesLast(question: string, told: Told | null, hasPeriod: boolean): boolean {
  // "Just groceries in May" narrows nothing where no figure was told.
  const isWhole = !told && hasPeriod && narrowing.test(question)
  // This comes before the test for a period, so "only April" behind a told figure changes that
  // figure, while "how much is left in April?" stands alone. Wordings such as "against April"
  // count here even when nothing was told.
  if (onlyChanges.test(question) && !isWhole) return true
  if (!told || hasPeriod) return false
  if (whatIsLeft.test(question) && isOfIncome(told)) return true
  const asksOfPlan = againstPlan.test(question) || (isPlan(told.query) && ofPlanned.test(question))
  return asksOfPlan && isOfCategory(told)
}

const narrowing = /^\W*(?:(?:and|but|so|ok|okay) )*(?:only|just)\b/i
const lead = '^\\s*(?:(?:and|but|so|or|ok|okay|then|now),? )*'
/**
 * Anchored at the end of the question: "show me the transactions" matches, but "show me the
 * transactions at Costco" does not, since it names something of its own.
 */
const theRows =
  '(?:(?:can|could) (?:i|you) |let me )?(?:show|list|see|display|give)(?: me)? (?:all )?(?:the|these|those) (?:individual |single )?(?:transactions|rows|charges|purchases|orders|payments|items)[\\s?.!]*$'
// "Only what I spent at Costco", "against April", "I mean March", "everything but rent", "show me the transactions".
const onlyChanges = new RegExp(
  `${lead}(?:(?:the )?same|only|just(?! (?:list|show|tell|give)\\b)|vs\\.?|versus|against|than|compared|more than|less than|higher|lower|(?:(?:in total|together|altogether) )?(?:with|including|plus)|(?:i mean|i meant|no|nope|sorry|oops|wait|actually)(?!,? (?:how|what|when|where|who|which) (?:much|did|do|does|is|are|was|were|has|have))|make (?:it|that)|(?:the |what['’]?s the |what was the )?(?:average|usual|typical|normal) (?:bill|order|visit|purchase|trip|ride|meal|price|amount)[\\s?.!]*$|(?:everything|all) (?:but|except)|(?:over|under|within) (?:my |the )?(?:budget|plan|target)[\\s?.!]*$|${theRows})(?![\\p{L}\\p{N}])`,
  'iu',
)
/**
 * The closing lookahead lets only punctuation follow, so "what is left in checking?" is not taken
 * for what is left of the told income.
 */
const whatIsLeft = words(
  "(what|whats|what's|how much) (is|was|do (i|we) have|did (i|we) have)? (still)? left (over)? ((of|from) (it|that))? (then|afterwards|after that|(at|by|in) the end)?(?= *[?.!]*$)",
)
const againstPlan = words(
  "(what|whats|what's|how much) (is|was|do (i|we) have|did (i|we) have)? (still)? left (over)? (to spend)? ((for|of|in|on) (it|that|((my|the|its|that|this) (budget|plan|target))))?(?= *[?.!]*$)",
  'how much of (my|the|its|that|this) (budget|plan|target) (is|was) (still)? left(?= *[?.!]*$)',
  '(did|have|am|was|are|were|is|has) (i|we|it|that) (go|gone|went)? over (it|that)? ((my|the|its)? (budget|plan|target|limit))?(?= *[?.!]*$)',
  '(did|have|am|was|are|were|is|has) (i|we|it|that) (still|stay|stayed)? (under|within|inside) (my|the|its)? (budget|plan|target|limit)(?= *[?.!]*$)',
  '(how (far|much)|by how much) (over|under) (am|are|is|was|were)? (i|we|it)?(?= *[?.!]*$)',
)
const ofPlanned = words(
  '(what|how much) (did|have|has) (i|we|it) (actually|really|already)? (spend|spent|use|used|pay|paid|cost) (on it|so far)?(?= *[?.!]*$)',
)

/** Whether a text means something said before. "Charges that repeat" and "that Ikea thing" do not. */
export function pointsBack(question: string, { scope, metric }: Worksheet): boolean {
  // "What's left in checking until the next one?"
  const asked = metric === 'balance' ? withoutUntil(question) : question
  // Keeps the noun and drops the linking "that": "charges that repeat" becomes "charges repeat".
  // For "is there" and "there are" no noun is captured, so the default empty string removes the
  // whole phrase.
  const plain = asked.replace(relative, (_, noun = '') => noun)
  // "How much was it at Costco?" names what it is.
  const text =
    scope.kind === 'merchant' ? plain.replace(/\b(is|was) it (?=(?:at|from|with)\b)/gi, '$1 ') : plain
  // With a scope named Ikea, "that Ikea thing" loses its "that", which belongs to the name. Only
  // the first such word goes, so a second "that" elsewhere still points back.
  const [first] = scope.kind === 'all' ? [] : nameKey(scope.name).split(' ')
  return pointing.test(
    first ? text.replace(new RegExp(`\\b(?:that|this|those|these) (?=${first})`, 'i'), '') : text,
  )
}

const rowWord =
  '(?:anything|something|everything|things?|stuff|all|money|charges?|transactions?|purchases?|payments?|bills?|subscriptions?|merchants?|shops?|stores?|places?|months?|days?|categories|rides?|trips?|visits?|orders?|meals?|items?)'
/**
 * The lookahead spares "charges that week", where "that" does mean a time told before.
 */
const relative = new RegExp(
  `\\b(${rowWord}) that\\b(?! (?:day|week|month|quarter|year|time)\\b)|\\b(?:is|are|was|were|has|have) there\\b|\\bthere (?:is|are|was|were|has|have)\\b`,
  'gi',
)
const pointing = words(
  "it|its|it's|they|them|their|theirs|those|these|there|that|that's|thats|ones",
  'this(?! (time|point|stage|past|last|coming|running|current|calendar|day|week|weekend|month|quarter|year|season|spring|summer|fall|autumn|winter|morning|january|february|march|april|may|june|july|august|september|october|november|december|jan|feb|mar|apr|jun|jul|aug|sep|sept|oct|nov|dec|monday|tuesday|wednesday|thursday|friday|saturday|sunday)\\b)',
  '(the|only|which|other|first|second|third|last|next|biggest) one|other (card|account|loan)',
  '(since|until|till|before|after) then',
  thenAtEnd,
)
