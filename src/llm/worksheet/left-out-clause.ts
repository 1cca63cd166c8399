import { contentWords } from '../reader/content-words.ts'
import { monthWordPattern } from '../reader/month-words.ts'
import { commonWords } from '../reader/reader-words.ts'
import { everywhere, whole, words, wordsSource } from '../reader/wording.ts'

/** A question without the clause that leaves something out; `clause` is null where there is none. */
type ExclusionClause = {
  body: string
  /** The things left out as written, perhaps with a time behind them. */
  clause: string | null
  /** Where in `body` the clause stood. */
  at: number
}

/** Parts "spending in May without rent" into "spending in May" and "rent". */
export function splitExclusionClause(question: string): ExclusionClause {
  const text = question.trim()
  for (const shape of shapes) {
    const parts = shape(text)
    if (parts) return joined(parts)
  }
  return { body: question, clause: null, at: question.length }
}

/** A clause with what stands around it. */
type Parts = { before: string; clause: string; behind: string }
type Shape = (text: string) => Parts | null

function joined({ before, clause, behind }: Parts): ExclusionClause {
  const start = before.replace(/(?:[\s,;]+|(?:^|\s)(?:but|and|please|can you|could you|with))+$/i, '')
  const end = behind.replace(/^[\s,;]+/, '')
  const glue = start && /^[^?.!]/.test(end) ? ' ' : ''
  return { body: start + glue + end, clause: clause.trim(), at: start.length }
}

/** Words that open what is left out, wherever they stand. */
const leavingWords = [
  'without (counting|including|any)?|w/o',
  'excluding|exclude|excl\\.?|exclusive of|with the exception of',
  'except(ing)? (for)?|(?<=\\b(everything|anything|all( my| our)?( spending| expenses| purchases)?)\\s+)but(?! not\\b)',
  '(besides|apart from|aside from|other than|outside (of)?|barring|sans)',
  'but not|with no|minus|net of',
  "(not|don't|dont|do not) (counting|including|count|include)|discounting",
  'leav(e|ing) (out|aside)|ignor(e|ing)|omit(ting)?',
  "if (i|we|you) (ignored?|(leave|left) (out|aside)|set aside|excluded?|skip(ped)?|drop(ped)?|(take|took) out|removed?|(don't|dont|do not|didn't) (count|include))",
]

/** Verbs that do so only where nobody does it with their money: "how much cash did I take out". */
const leavingVerbs = [
  'forget(ting)?( about)?|skip(ping)?|drop(ping)?(?! .* out( of (it|that|this))?\\W*$)|remov(e|ing)',
  '(take|taking|cut|cutting) out(?! (food|orders?|meals?|lunch|dinner))|set(ting)? aside|save for',
  // "Of $10 or less with my Visa" leaves out no Visa.
  '(?<!or )less',
]

/** Words behind those verbs with which the sentence goes on otherwise: "drop in May", "less often". */
const otherwise =
  'on|at|in|into|over|by|from|for|of|to|since|than|and|or|then|did|do|does|have|has|i|we|you|it|that|this|was|were|is|are|last|next|often|likely|expensive|money|spent|spending'

/** A verb that comes before the thing, and `out` behind it: "leave the fees out". */
const partedVerbs =
  'leave|leaving|cut|cutting|take|taking|drop|dropping|keep|keeping|factor|factoring|strip|stripping|set|setting'

/** Words that come behind what is left out. */
const closingWords =
  'excluded|aside|removed|left out|not included|not counted|taken out|set aside|skipped|omitted|dropped|ignored|deducted|subtracted'

/** What people do without, and no row of a ledger: "without going over", "no problem". */
const noThings =
  '(over)?(going|spending|using|paying|having|being|making|getting|running|dipping|touching|breaking|blowing|exceeding|drawing|knowing|looking|losing|needing|worrying)|problems?|worries|idea|way|matter|doubt|need|rush|clue|thanks|limit|warning'

const opener = everywhere(...leavingWords, `(?<verb>${leavingVerbs.join('|')})`)
const doneByPerson = /(?<![\p{L}\p{N}])(?:i|we|to|on|of|for)(?:\s+[\p{L}'’]+)?\s*$/iu
const goesOnOtherwise = new RegExp(`^\\s*(?:(?:${otherwise})(?![\\p{L}\\p{N}])|$)`, 'iu')

/** "Spending without rent", "excluding rent, what did I spend". */
function opened(text: string): Parts | null {
  for (const { 0: match, index, groups } of text.matchAll(opener)) {
    const [before, after] = [text.slice(0, index), text.slice(index + match.trimEnd().length)]
    if (!/^\s+\S/.test(after)) continue
    const isVerb = groups?.verb !== undefined
    if (isVerb && (doneByPerson.test(before) || goesOnOtherwise.test(after))) continue
    const question = onlyFiller.test(before) ? endOfLeading(after) : null
    const end = Math.min(question ?? after.length, endOfTrailing(after))
    const [clause, behind] = [after.slice(0, end), after.slice(end)]
    if (isNothing(clause) || (isVerb && !namesThing(clause))) continue
    return { before, clause, behind }
  }
  return null
}

const onlyFiller = whole('((and|but|so|ok|okay|now|also|then|same|the same),?)*')
const questionStart =
  /[\s,;]+(?=(?:what|what['’]?s|how|which|where|who|when|show|list|tell|give|did|do|does|is|are|was|were|can|could|have|has)(?![\p{L}\p{N}]))/iu

/** The question begins at its first question word, else behind the comma. */
function endOfLeading(after: string): number | null {
  const start = questionStart.exec(after)?.index ?? after.search(/,(?!.*,)/)
  return start > 0 ? start : null
}

// What belongs to the whole question and not to the things: "without rent by month".
const goesOn = new RegExp(
  `[\\s,;]+(?=${wordsSource(
    '(did|do|does|have|has|am|was|were|is|are) (i|we|my|our|it|that|this)',
    '(what|how) (did|do|does|have|has|was|were|is|are|much|many|often)',
    '(by|per|each|every) (month|category|merchant|account|store|shop|place|week|day|year)',
    'a (month|week|year)|monthly|yearly',
    '(greater|bigger|larger|smaller|cheaper|more|less) than',
    'compared?|vs\\.?|versus|than|higher|lower|more or less',
    `with(?=\\s+(last|this|20\\d\\d|q[1-4]|${monthWordPattern})\\b)`,
    '(add|adds|come|comes|amount) (up)? to',
    'on average|in total|so far|altogether|overall|sorted|grouped|ranked|exactly|roughly|please|pls|thanks|thx',
    '(in|per|for|of) an? (average|typical|normal|usual) (month|purchase|transaction)',
  )})|[\\s?.!]*$`,
  'iu',
)

function endOfTrailing(after: string): number {
  return goesOn.exec(after)!.index
}

const noThing = new RegExp(`^\\s*(?:any\\s+)?(?:${noThings})(?![\\p{L}\\p{N}])`, 'iu')
const kindOfAccount = words('cards?|loans?|mortgage|savings|checking|cash|debts?|investments?|credit')
const notThings = words(
  'end|start|beginning|spend|spends|spent|spending|expenses?|costs?|outgoings?|amounts?|since|after|before|until|during|overall|altogether|compared|versus|\\p{L}+ly',
)

/** Whether words tell more than a time and how much. */
function namesThing(text: string): boolean {
  return kindOfAccount.test(text) || contentWords(text).some(isThing)
}

function isThing(word: string): boolean {
  return !commonWords.has(word.toLowerCase()) && !notThings.test(word)
}

/** "Without going over", "income minus expenses"; a time alone can be left out. */
function isNothing(clause: string): boolean {
  return noThing.test(clause) || (contentWords(clause).length > 0 && !namesThing(clause))
}

const parted = words(
  `(?<condition>if (i|we|you))? (?<!\\b(did|do|have|had|can) (i|we) )(${partedVerbs}) (?<clause>\\S.{0,60}?) (out|aside|away)( of (it|that|this|them|those|the (total|figure|number|month)))?(?= *[?.!]*$|,)`,
)

/** "Leave the fees out", "leaving the rent out, what did I spend?" */
function partedByVerb(text: string): Parts | null {
  const found = parted.exec(text)
  if (!found) return null
  const { condition, clause } = found.groups!
  const before = text.slice(0, found.index)
  if (!namesThing(clause) || (!condition && doneByPerson.test(before))) return null
  return { before, clause, behind: text.slice(found.index + found[0].length) }
}

const closedShapes = [
  `^(?<before>.+), *(?<clause>[^,]+?) +(?:${closingWords})(?<behind>[?.!]*)$`,
  `^(?<before>.+?),? +with +(?<clause>[^,]+?) +(?:${closingWords})(?<behind>[?.!]*)$`,
  // "Have groceries dropped?" asks whether they did.
  `^(?!(?:did|do|does|has|have|had|is|are|was|were)\\b)(?<before>.*\\S) +(?<clause>(?!(?:set|left|taken|not) )[^\\s,]+) +(?:${closingWords})(?<behind>[?.!]*)$`,
  `^(?<before>)(?<clause>[^,]{1,60}?) +(?:${closingWords}),? +(?<behind>.+)$`,
  `^(?<before>)(?<clause>[^,]{1,60}?) +(?:${closingWords})(?<behind>[?.!]*)$`,
].map((source) => new RegExp(source, 'iu'))
const opensNothing = /(?<![\p{L}\p{N}])(?:on|at|in|of|for|my|the|has|have|was|were|been|get|got)\s*$/iu

/** "Spending in May, Amazon excluded", "rent aside, …". */
function closed(text: string): Parts | null {
  for (const shape of closedShapes) {
    const { before = '', clause = '', behind = '' } = shape.exec(text)?.groups ?? {}
    if (clause && namesThing(clause) && !opensNothing.test(before) && !asksSomething.test(clause)) {
      return { before, clause, behind }
    }
  }
  return null
}

const asksSomething =
  /^\s*(?:what|how|which|where|who|when|show|list|did|do|does|has|have|had|is|are|was|were)\b/i

const noMore =
  /^(?<before>.*[^\s,])(?:, *no +(?:more +|other +)?(?<list>[^?.!]{2,60}?)| +no +(?:more +|other +)?(?<one>[^\s?.!,]+))(?<behind>[\s?.!]*)$/iu
const hasNone = words('(is|are|was|were|have|has|had|with|got|spent|spend|there|say|says|said|means?|why|or)')

/** "Spending in May, no rent". */
function withNo(text: string): Parts | null {
  const { before = '', list, one, behind = '' } = noMore.exec(text)?.groups ?? {}
  const clause = list ?? one ?? ''
  if (!namesThing(clause) || noThing.test(clause) || hasNone.test(before.split(/\s+/).at(-1)!)) return null
  return { before, clause, behind }
}

/** Asked in this order; the first that fits decides. */
const shapes: readonly Shape[] = [opened, partedByVerb, closed, withNo]
