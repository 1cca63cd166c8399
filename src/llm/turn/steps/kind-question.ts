/*
 * Answers a question that holds fees, refunds, pay and the like against purchases, a second kind,
 * places or times, the biggest charge, or a bound. The kinds found in the question are added to
 * the turn, which is then handed to one matcher after another until one gives an answer. A matcher
 * that does not fit gives null, and so passes the question on. Those that fit rewrite the question
 * into a plainer one or adjust a worksheet, have the figure worked out from that, and compare the
 * totals themselves. In most cases the sentences, the verdict and the remark are then put together
 * in one place.
 */
import { formatAmount, isSameAmount, roundMoney } from '../../../budget/money/money-format.ts'
import { moneyClaim } from '../../../budget/query/claims.ts'
import type { Claim } from '../../../budget/query/query-records.ts'
import { accountKindMatches } from '../../../budget/query/row-choice.ts'
import { type SharePart, withAllRows } from '../../../budget/query/worksheet.ts'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import { contentWords } from '../../reader/content-words.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { words } from '../../reader/wording.ts'
import { askedKindsIn, type KindInText, worksheetOfKind } from '../../worksheet/asked-kinds.ts'
import { namedBonus } from '../../worksheet/named-bonus.ts'
import { namesTime, timeIn } from '../../worksheet/named-time.ts'
import { noFigure } from '../../worksheet/run-worksheet.ts'
import { isTime, thingsWithPeriods, timeAtEnd } from '../../worksheet/thing-lists.ts'
import { resolveThing } from '../../worksheet/things.ts'
import { readThreshold, thresholdVerdict } from '../../worksheet/threshold.ts'
import { askForOtherName } from '../../worksheet/unknown-names.ts'
import type { Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'
import { type Figure, figureOf, figuresOf } from './kind-figures.ts'
import { inLastPeriod } from './last-period.ts'

/** Answers what sets fees, refunds, pay and the like against something, with the figure and a verdict; null for all else. */
export function answerKindQuestion(turn: Turn): Answer | null {
  const kinds = askedKindsIn(turn.question, turn.plan)
  // The matchers below read the first kind without a check, so an empty list has to stop here.
  if (kinds.length === 0) return null
  for (const shape of shapes) {
    const answer = shape({ ...turn, kinds })
    if (answer) return answer
  }
  return null
}

type Asked = Turn & { kinds: readonly KindInText[] }

/** The figures with a verdict behind them; a follow-up goes on from the first. */
function tell(figures: Figure[], verdict = '', claims: Claim[] = []): Answer {
  // Needs at least one figure. Only the remark of the first is kept, and it goes last, behind the
  // verdict. The claims passed in replace those of the first answer, even when none are passed.
  const [{ answer, note }] = figures
  const text = [...figures.map(({ text }) => text), verdict, note].filter(Boolean).join(' ')
  return { ...answer, text, results: figures.map(({ result }) => result), claims }
}

const asMuchAsPurchases = words(
  '((bigger|more|greater|higher|larger|less|smaller|lower) than|exceed(s|ed)?|above|over|against|vs\\.?|versus) (the|my|our|its|their|what)? (purchases|(i|we) (spent|bought|paid))( there)?',
)

/** "Were my refunds at Target bigger than the purchases?" */
function againstPurchases(asked: Asked): Answer | null {
  const { question, kinds } = asked
  if (kinds[0].kind !== 'refunds' || !asMuchAsPurchases.test(question)) return null
  const [refunds] = figuresOf(`how much ${question.replace(asMuchAsPurchases, ' ')}`, asked)
  if (!refunds) return null
  // All but the choice of rows is kept from the refund query, so both sums stand under the same
  // conditions.
  const { rows: _, ...spending } = refunds.result.query
  const bought = figureOf({ ...withAllRows(spending), groupBy: 'transaction' }, asked)
  if (!bought) return null
  const back = Math.abs(refunds.result.total)
  // Rows are single transactions here, and those below zero add nothing: 50, -20 and 30 make 80,
  // not 60. Otherwise refunds would be taken off the very purchases they are compared with.
  const paid = roundMoney(bought.result.rows.reduce((sum, { amount }) => sum + Math.max(0, amount), 0))
  // Sameness is tested first, so that amounts that count as equal are never told as more or less.
  const than = isSameAmount(back, paid) ? 'as much as' : back > paid ? 'more than' : 'less than'
  const verdict =
    paid === 0 ? 'There were no purchases.' : `That is ${than} the purchases, ${formatAmount(paid)}.`
  // The empty text drops out of the answer, as the verdict already tells the amount, while the
  // result of the purchases stays among the results.
  return tell([refunds, { ...bought, text: '' }], verdict, [moneyClaim(paid, 'purchases')])
}

const against =
  /(?:than|versus|vs\.?|compared (?:to|with)|exceed(?:s|ed)?)(?: (?:in|on|for|from|my|the|our|i|we|paid|earned|got))*\s*$/i

/** "Were my fees more than my interest?" */
function againstOtherKind(asked: Asked): Answer | null {
  const { question, kinds } = asked
  const [first, second, ...others] = kinds
  if (!second || others.length > 0) return null
  // "Was the summer bonus higher than the winter bonus?"
  const areBonuses = kinds.every(({ kind, at, end }) => {
    // Two bonuses are of the same kind, so only their names can tell them apart.
    return kind === 'bonus' && namedBonus(question.slice(at, end), {}) !== null
  })
  if (first.kind === second.kind && !areBonuses) return null
  if (!against.test(question.slice(first.end, second.at))) return null
  const nouns = kinds.map(({ at, end }, index) => {
    const noun = question.slice(at, end).toLowerCase()
    if (noun !== 'interest') return noun
    return earned.test(question.slice(kinds[index - 1]?.end ?? 0, at))
      ? 'interest earned'
      : 'interest charges'
  })
  // What follows the second kind goes to both sides, so that "in May" at the end holds for each.
  return compareKinds(nouns, question.slice(second.end), asked)
}

const earned = words('earn(ed)?|get|got|received?|made')

function compareKinds(nouns: string[], time: string, asked: Asked): Answer | null {
  const [one, other] = nouns.map((noun) => figuresOf(`how much were my ${noun} ${time}`, asked).at(0))
  if (!one || !other) return null
  // Signs are dropped first, since money in and money out may differ in theirs. With 40 against 55
  // this is -15, told as 15 more in the second noun.
  const more = roundMoney(Math.abs(one.result.total) - Math.abs(other.result.total))
  const size = Math.abs(more)
  const verdict =
    size === 0 ? 'That is the same.' : `That is ${formatAmount(size)} more in ${nouns[more > 0 ? 0 : 1]}.`
  return tell([one, other], verdict, [moneyClaim(size, 'rows')])
}

const inPlaces =
  /\b(?<much>all|mostly|mainly|entirely|only|most of (?:it|them))(?: (?:come|came|comes|coming))? (?:on|in|at|from) (?:my |the )?(?<places>\S.*?)[\s?.!]*$/i

/** "Were my fees mostly at Chase?" */
function inParts(asked: Asked): Answer | null {
  const { question, plan } = asked
  // The places run to the end of the question and may still hold a time: "mostly at Chase in May"
  // gives "Chase in May".
  const { 0: phrase, groups } = inPlaces.exec(question) ?? {}
  if (!phrase || !groups) return null
  const { thing, time } = timeAtEnd(groups.places, plan)
  const named = thingsWithPeriods(thing, plan).map((each) => ({ ...each, parts: partsOf(each.thing, plan) }))
  // One place without parts is enough to stop, as a share over the others would not answer what
  // was asked.
  const unknown = named.find(({ parts }) => parts.length === 0)
  if (unknown) {
    const isName = named.length > 1 || contentWords(unknown.thing).length > 0
    return isName ? { path: 'clarify', text: askForOtherName(unknown.thing, plan), state: noFigure } : null
  }
  // The places are cut out because the share needs the whole sum, not just the rows that lie
  // there. The time went with them and is put back.
  const rest = `how much ${question.replace(phrase, '')} ${time ?? ''}`
  const asks = /^(?:most|main)/i.test(groups.much) ? ({ asks: 'most' } as const) : {}
  // These changes are laid over the worksheet last, so without a named time the whole ledger
  // counts, and not the period of the last answer.
  const [figure] = figuresOf(rest, asked, {
    share: { parts: named.flatMap(({ parts }) => parts), ...asks },
    ...(!namesTime(rest, plan) && { period: { kind: 'all' } as const }),
  })
  return figure?.answer ?? null
}

/** Where rows can lie: "the cards" are all of them. */
function partsOf(thing: string, plan: PlanContext): SharePart[] {
  if (isTime(thing, plan)) return [{ period: timeIn(thing, plan).period }]
  const { accountKind, ...part } = resolveThing(thing, plan)?.constraints ?? {}
  // A kind of account becomes one part for each account that matches. An empty list means that
  // nothing was recognised.
  if (!accountKind) return Object.keys(part).length === 0 ? [] : [part]
  return plan.accounts
    .filter((account) => accountKindMatches(plan.accountKinds[account], accountKind))
    .map((account) => ({ account }))
}

const biggestCharge = words(
  '(my|the|our) (single)? (biggest|largest|highest|top|priciest|most expensive) (single)? (charge|expense|transaction|purchase|payment|item|cost|debit|thing)',
)

/** "Was my biggest charge in May a fee?", "was a fee my biggest charge?" */
function asBiggestCharge(asked: Asked): Answer | null {
  const { question, kinds, plan } = asked
  const [{ kind, at, end }] = kinds
  const [before, after] = [question.slice(0, at), question.slice(end)]
  if (!isOrWas.test(question) || !biggestCharge.test(question)) return null
  const isBehind = biggestCharge.test(before)
  // "The annual fee" is one of them, and has to be looked up by its name.
  if (!isBehind && !onlyIsOrWas.test(before)) return null
  // "Was my biggest charge in May a fee?" loses the "a" before the kind, with one word behind it
  // if there is one, and then the "Was". What is left is "my biggest charge in May?".
  const rest = isBehind
    ? before.replace(/\s+(?:an?|the|my|for|from)(?: \S+)?\s*$/i, '').replace(isOrWas, '') + after
    : after
  const read = readQuestionQuery(`what was ${rest}`, plan)
  if (read?.aggregate !== 'max') return null
  // The period is settled before the kind is put in, so that both figures cover the same time.
  const worksheet = namesTime(question, plan) ? read : inLastPeriod(asked, read)
  const biggest = figureOf(worksheet, asked)
  const ofKind = figureOf(worksheetOfKind(kind, worksheet), asked)
  if (!biggest || !ofKind) return null
  const [size, sizeOfKind] = [biggest, ofKind].map(({ result }) => Math.abs(result.total))
  // A tie counts as yes. The test for empty comes first, because a kind without rows could
  // otherwise tie at zero.
  const isIt = !ofKind.result.empty && (sizeOfKind > size || isSameAmount(sizeOfKind, size))
  return isIt
    ? tell([{ ...ofKind, text: `Yes. ${ofKind.text}` }])
    : tell([{ ...biggest, text: `No. ${biggest.text}` }, ofKind])
}

const isOrWas = /^.*?\b(?:is|was|were)\b/i
/**
 * Lets only the verb and one small word stand before the kind: "was a" fits, "was the annual" does
 * not.
 */
const onlyIsOrWas = /^\W*(?:is|was|were)(?: an?| any| my| the)?\s*$/i

/**
 * Wants the singular: "fee" fits, "fees" does not.
 */
const ofOneRow = /^(?:is|was) (?:the|my|our) (?=[^?]*\b(?:fee|refund|deposit|paycheck|payment|withdrawal)\b)/i

/** "Were my fees over $30 in May?", "more than three fees this month?" */
function againstThreshold(asked: Asked): Answer | null {
  const threshold = readThreshold(asked.question)
  if (!threshold) return null
  const { isCount, rest } = threshold
  // "Was the annual fee $95?" is about the newest, not about what all of them came to.
  const isOne = !isCount && ofOneRow.test(rest.trim())
  // "was the annual fee" becomes "what was my last annual fee".
  const plain = isOne
    ? rest.trim().replace(ofOneRow, 'what was my last ')
    : `how ${isCount ? 'many' : 'much'} ${rest}`
  const figures = figuresOf(plain, asked, isCount ? { groupBy: 'none' } : {})
  // A bound can be held against one figure only, so several kinds end here without an answer.
  if (figures.length !== 1) return null
  const verdict = thresholdVerdict(threshold, Math.abs(figures[0].result.total))
  return tell(figures, verdict, isCount ? [] : [moneyClaim(threshold.value, 'bound')])
}

/** Asked in this order; the first that fits decides. */
const shapes: readonly ((asked: Asked) => Answer | null)[] = [
  againstPurchases,
  againstOtherKind,
  inParts,
  asBiggestCharge,
  againstThreshold,
]
