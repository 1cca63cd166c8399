import { contentWords } from '../reader/content-words.ts'
import { monthWordPattern } from '../reader/month-words.ts'
import { commonWords } from '../reader/reader-words.ts'
import { everywhere, whole, words, wordsSource } from '../reader/wording.ts'
import {
  closingWords,
  leavingVerbs,
  leavingWords,
  noThings,
  otherwise,
  partedVerbs,
} from './left-out-words.ts'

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
  if (!howLong.test(text)) {
    for (const shape of shapes) {
      const parts = shape(text)
      if (parts) return joined(parts)
    }
  }
  return { body: question, clause: null, at: question.length }
}

/** A clause with what stands around it. */
type Parts = { before: string; clause: string; behind: string }
type Shape = (text: string) => Parts | null

// "How long could I last without my job?" asks for a time, not for what was spent.
const howLong = words('how (long|many (days|weeks|months|years)) (could|can|would|will|do|does)')

function joined({ before, clause, behind }: Parts): ExclusionClause {
  const start = before.replace(/(?:[\s,;]+|(?:^|\s)(?:but|and|please|can you|could you|with))+$/i, '')
  const end = behind.replace(/^[\s,;]+/, '')
  const glue = start && /^[^?.!]/.test(end) ? ' ' : ''
  return { body: start + glue + end, clause: clause.trim(), at: start.length }
}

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
  `(?<condition>if (i|we|you))? (?<!\\b(did|do|have|had|can) (i|we) )(${partedVerbs}) (?<clause>\\S.{0,60}?) (out|aside|away)( of (it|that|this|them|those|the (total|figure|number|month)))?(?= *[?.!,]*$)`,
)

const partedFirst = new RegExp(
  `^(?:(?:and|but|so|ok|okay|now)[\\s,]+)*(?:if (?:i|we|you) )?(?:${partedVerbs})\\s+(?<clause>\\S.{0,40}?)\\s+(?:out|aside|away)(?=${questionStart.source})(?<behind>.+)$`,
  'iu',
)

/** "Leave the fees out", "leaving the rent out, what did I spend?" */
function partedByVerb(text: string): Parts | null {
  const first = partedFirst.exec(text)?.groups
  if (first && namesThing(first.clause)) return { before: '', clause: first.clause, behind: first.behind }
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
