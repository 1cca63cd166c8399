import { moneyMentions } from '../../budget/money/money-text.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { namesLedgerThing } from '../reader/named-things.ts'
import { windowParts } from '../reader/reader-words.ts'
import { whole, words } from '../reader/wording.ts'
import { askedKindIn } from './asked-kinds.ts'
import { type CountingRule, countingRules, rulesInText } from './how-rows-count.ts'
import { hasExclusion } from './left-out.ts'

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
  return isSameAgain || asksHowCounted.test(text) ? rules.map(({ rule }) => rule) : []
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

const rows = 'xrows (rows?|transactions?|charges?|payments?|purchases?|amounts?|money|ones)?'
const onlyRows = whole(
  `((and|or|but|so|ok|also|then|what about|how about) )*(my|the|an?)? ${rows} (then|too)?\\W*`,
)
const being =
  "(is|are|was|were|do|does|did|will|would|has|have|isn['’]?t|aren['’]?t|wasn['’]?t|weren['’]?t|don['’]?t|doesn['’]?t|didn['’]?t)"
const counting =
  '(counts?|counted|treat(s|ed)?|considered|classed|handled?|includ(e|es|ed)|excluded|left out|ignored|part of|import)'
const money =
  '(my|the|an?|real)* (spending|expenses?|income|money (in|out)|totals?|net|budget|plan)(?=\\W*$|[,;]| (in|for|during|this|last|too|or|when|if)\\b)'

/** A question that names rows and says how they may count. */
const asksHowCounted = words(
  `${being} [^?]*?xrows [^?]*? (${counting}|${money})`,
  `(${being}|how|if|what) [^?]*? ${counting} [^?]*?xrows`,
  `(where|when|which month) ${being} [^?]*?xrows (go|land|show|belong)`,
  // The words of some rules are nearly the whole question.
  '^xquestion( in)?\\W*$',
  `^(${being}|can) (an?|the|my)? (amounts?|totals?|category|xrows)? (go|be)? (an?|the|my)? xrows\\W*$`,
)
