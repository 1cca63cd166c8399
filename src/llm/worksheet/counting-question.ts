import { moneyMentions } from '../../budget/money/money-text.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { normalizeDateWords } from '../reader/date-words.ts'
import { namesLedgerThing } from '../reader/named-things.ts'
import { windowParts } from '../reader/reader-words.ts'
import { timeNames } from '../reader/time-names.ts'
import { whole, words } from '../reader/wording.ts'
import { askedKindIn } from './asked-kinds.ts'
import { type CountingRule, countingRules, rulesInText } from './counting-rules.ts'
import { hasExclusion } from './left-out.ts'
import { namesInQuestion } from './names-in-question.ts'
import { withoutNames } from './times-after.ts'

/**
 * The rules that a question asks for: "are transfers spending?" Empty when it wants a figure, advice or a way to do it.
 * Behind such an answer, "and refunds?" asks the same.
 */
export function rulesAsked(question: string, plan: PlanContext, before = ''): CountingRule[] {
  const asked = question.replace(priceOfThing, '$1 ')
  if (otherQuestion.test(asked) || howTo.test(asked) || moneyMentions(asked).length > 0) return []
  const named = rulesInText(asked, plan)
  if (named.length === 0) return []
  const rules = named.some(({ rule }) => !rule.isManner) ? named.filter(({ rule }) => !rule.isManner) : named
  // The kinds themselves may be called anything: "how is the money back from a return counted?"
  const text = named.reduceRight((rest, { at, end }) => {
    const isQuestion = /^wh/i.test(rest.slice(at, end))
    return `${rest.slice(0, at)}${isQuestion ? 'xquestion' : 'xrows'}${rest.slice(end)}`
  }, asked)
  const isSameAgain =
    onlyRows.test(text) && countingRules.some(({ rule }) => before.includes(rule.slice(0, 40)))
  const isAsked = isSameAgain || asksHowCounted.test(text) || asksOfPlace(text, plan)
  return isAsked ? rules.map(({ rule }) => rule) : []
}

/** "Is a refund at Target in May income?" asks the same of every shop and month. */
function asksOfPlace(text: string, plan: PlanContext): boolean {
  const lower = normalizeDateWords(text.toLowerCase().replace(/\b(?:my|our) /g, ''))
  const names = namesInQuestion(lower, text, plan).map(({ at, end }) => ({ start: at, end }))
  const plain = withoutNames(lower, [...timeNames(lower, plan), ...names])
  // "Was the refund in May from Amazon?" asks for the place itself.
  return /xrows.*\p{L}/u.test(plain) && asksHowCounted.test(plain)
}

/** The rule for rows that no question can pick out, though one asks for them: "show my hidden transactions". */
export function ruleOfUnlisted(question: string, plan: PlanContext): CountingRule | null {
  const isMarked = markedRows.test(question)
  const isMove =
    moves.test(question) && askedKindIn(question, plan) === null && !namesLedgerThing(question, plan)
  if ((!isMarked && !isMove) || howTo.test(question) || hasExclusion(question)) return null
  return rulesInText(question, plan).find(({ rule }) => rule.isUnlisted)?.rule ?? null
}

const rowNouns = '(rows?|transactions?|charges?|payments?|purchases?|refunds?|deposits?|ones)'
const markedRows = words(
  `(pending|hidden|flagged|uncategori[sz]ed) ${rowNouns}`,
  `(anything|something|nothing|which|what|any|my|the) (\\S+)? ${rowNouns}? (is|are|was|were|still)* (pending|hidden|flagged|uncategori[sz]ed)(?! \\p{L})`,
)
const moves = words(
  '(show|list|find|how (much|many)) (did (i|we))? (me)? (my|our|all|the)* (internal moves?|transfers?|transferred)',
  '(my|our) (internal moves|transfers)|did (i|we) (make any)? transfers?|transfers (in|from|since|this|last)',
)

/** "The $40 fee". */
const priceOfThing = /\b(an?|the|my|our)\s+\S*\d\S*(?=\s+\p{L})/giu

const howTo = words(
  '(how|where|what) (do|can|could|should|would|must) (i|we)|(can|could|should|may|shall|will) (i|we|you)',
)
const otherQuestion = words(
  'how (much|many|often|long|high|far)|biggest|largest|smallest|highest|lowest|average|total of|list|show me',
  '(more|less|fewer|higher|lower|bigger|smaller|greater) than|go(ne|ing)? (up|down)|went (up|down)|mostly|mainly',
  '(is|are|was|were) (there|((my|the|any|this|that) \\S+|it|anything) (still)? (pending|hidden|flagged))',
  'avoid|get rid|(am|being|was|be) late|late (on|with)|miss|missed|skip|stop|worth|best|good|bad|tax deductible|afford|cancel',
  windowParts,
)

const being =
  "(is|are|was|were|do|does|did|will|would|has|have|isn['’]?t|aren['’]?t|wasn['’]?t|weren['’]?t|don['’]?t|doesn['’]?t|didn['’]?t)"
const rows = 'xrows (rows?|transactions?|charges?|payments?|purchases?|amounts?|money|ones)?'
const onlyRows = whole(
  `((and|or|but|so|ok|also|then|what about|how about) )*(my|the|an?)? ${rows} (then|too)?\\W*`,
)
const counted =
  '(count(s|ed|ing)?|treated|considered|classed|classified|handled|includ(e|es|ed)|excluded|left out|ignored|part of|subtracted|deducted|removed|taken (off|out))'
const counting =
  '(count|counts|treat|treats|handle|handles|includes?|excludes?|contains?|covers?|ignores?|subtracts?|deducts?|leaves? out|deal with|deals with)'
const landing = '(go|goes|lands?|landed|belongs?|falls?|appears?|show|shows|counted)'
const changing =
  '(comes? off|removes? it from|reduces?|lowers?|offsets?|affects?|changes?|(go|goes|added|shows?) (up)? (in|into|to|towards?|against))'
const money = '(spending|expenses?|income|earnings|money (in|out)|outgoings?|purchases?|cash flow)'
const sums = '(totals?|spending|expenses|income|net|budget|plan|figures?|numbers?)'
const moneyEnd = '(?=\\W*$|[,;]| (in|for|during|this|last|or|on the|too|as|if|when|then|at all)\\b)'
const app = '(you|orvel|the app|this app|the ledger)'

const asksHowCounted = words(
  `(how|where|when|why)? ${being} [^?]{0,60}?${rows} [^?]{0,40}? ${counted}`,
  `(where|when|(which|what|under which|under what) (month|category)) ${being} [^?]{0,40}?${rows} ${landing}`,
  `(why)? ${being} [^?]{0,40}?${rows} ((not|just|really|also|actually|still|even|as|an?|my|the|real|normal|regular) ){0,3}${money}${moneyEnd}`,
  `(why)? ${being} [^?]{0,40}?${rows} (not|also|still|${changing})? (in|into|part of)? (my|the|any|every|all|our) (\\S+)? ${sums}`,
  `${being} [^?]{0,40}?${sums} ${counting} [^?]{0,20}?xrows`,
  `(how)? ${being} ${app} (${counting} [^?]{0,30}?)?xrows`,
  `(if|when) [^?]*?xrows [^?]{0,20}?${being} (it|that|this|they) [^?]{0,20}? (${counted}|${changing})`,
  `(can|could|will|would) [^?]{0,30}? (be|go) xrows`,
  'what (happens|counts) (to|with|as) (an?|the|my)? xrows',
  'what happens (if|when) (i|we) (import [^?]*?)? xrows\\W*$',
  `^${being} (an?|the|my)? xrows an? xrows\\W*$`,
  '^(if|when) (i|we) import [^?]*? xrows',
  // The words of some rules are the whole question.
  '^(when|if) (i|we) \\S+ (an?|the|my)? xrows\\W*$',
  '^xquestion( in)?\\W*$',
  `^${being} (an?|the|my)? (xrows|amounts?|totals?|figures|numbers)? xrows\\W*$`,
)
