/*
 * Gathers figures for a decision, such as paying off a debt, affording a purchase, keeping money
 * aside or giving something up. The text is turned into at most two plain questions, each is run
 * as a turn of its own, and the answers that come from the ledger and are not empty are joined
 * into one. The first of them gives the kind and the state, so the order of the questions matters.
 * For a purchase, a sentence on what the month's plan leaves free is added.
 */
import { monthOf } from '../../../bridge/days.ts'
import { formatAmount } from '../../../budget/money/money-format.ts'
import { isKeyword, isNamedMerchant } from '../../../budget/query/worksheet.ts'
import { amountNamed, withCurrency } from '../../reader/amount-words.ts'
import { normalizeDateWords } from '../../reader/date-words.ts'
import { shouldOne } from '../../reader/decision-questions.ts'
import { readScope } from '../../reader/scope.ts'
import { words } from '../../reader/wording.ts'
import { namesTime } from '../../worksheet/named-time.ts'
import { dueOfPlan, freeOfPlan, sumDue } from '../../written/plan-told.ts'
import { isFromLedger } from '../finish.ts'
import type { Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'
import { writtenAnswer } from './facts-answer.ts'

/** What the ledger holds that bears on a decision; null where it holds nothing. Each part is looked up as a question of its own. */
export async function decisionFigures(turn: Turn): Promise<Answer | null> {
  const answers: Answer[] = []
  const { context } = turn
  const questions = questionsOn(turn)
  for (const question of questions) {
    // Awaited one at a time, so the answers keep the order of the questions.
    const { finished } = await turn.anew(question, [])
    if (isFromLedger(finished) && !finished.results?.[0]?.empty) answers.push(finished)
  }
  const [first] = answers
  if (!first) return null
  // Both questions on a purchase begin with this constant, and the prefix is all that tells them
  // from the others here. Wording one of them differently would lose the sentence on the plan.
  const isOfBuying = questions[0].startsWith(leftThen)
  const facts = isOfBuying ? context.budgetFactsFor(monthOf(context.todayIso)) : null
  if (facts && facts.planned > 0) {
    const due = sumDue(dueOfPlan(facts, context.pricedCharges(), context.todayIso))
    answers.push(writtenAnswer(() => freeOfPlan(facts, due)))
  }
  return {
    path: 'tradeoff',
    kind: first.kind,
    text: answers.map(({ text }) => text).join(' '),
    state: first.state,
    results: answers.flatMap(({ results = [] }) => results),
    claims: answers.flatMap(({ claims = [] }) => claims),
  }
}

/**
 * The first match wins, so a text on paying off a debt stays about the debt even if it names a
 * price too. An empty list makes decisionFigures return null.
 */
function questionsOn(turn: Turn): string[] {
  const { said } = turn
  const { debt, source } = payingOff.exec(said)?.groups ?? {}
  if (debt !== undefined)
    return [`How much would I have left if I pay off ${debt}${source ? ` from ${source}` : ''}?`]
  const price = buying.test(said) ? amountNamed(withCurrency(said)) : null
  if (price !== null) return [`${leftThen} if I spend ${formatAmount(price)}?`]
  // What it costs may be said nowhere.
  if (affordingIt.test(said)) return [`${leftThen}?`]
  const kept = keepingMoney.exec(said)?.groups
  if (kept) {
    const held = kept.account === undefined ? [] : [`How much is in ${kept.account}?`]
    return [...held, 'What is my average monthly outflow?']
  }
  const cost = askForCost(turn)
  return cost === null ? [] : [cost]
}

const payOff = '(?:pay(?:ing)? (?:off|down|back)|clear|settle)'
/**
 * Neither group can run across " or ", and the debt has to reach the end of the text, so a choice
 * like "pay off the loan or save" does not match. "Use my savings to pay off the car loan" gives
 * "my savings" as source and "the car loan" as debt.
 */
const payingOff = new RegExp(
  String.raw`${shouldOne} (?:use (?<source>(?:(?! or )[^?.!,])+?) to )?${payOff} (?<debt>(?:(?! or )[^?.!,])+)[\s?.!]*$`,
  'i',
)
const leftThen = 'How much will I have left before payday'
const affordingIt = /\b(?:can|could) (?:i|we) afford (?:it|that|this)\b[\s?.!]*$/i
const buying = words('afford|buy|buying|get|getting|order|ordering|book|booking|spend|splurge')
const keepingMoney =
  /\bhow much (?:money |cash )?(?:should|do|must) (?:i|we) (?:need to |have to )?(?:keep|have|hold|leave)(?: (?:in|on) (?<account>[^?.!,]+?))?[\s?.!]*$/i

const ofCost = words(
  '(cancel|cancell?ing|keep|keeping|drop|dropping|quit|quitting|renew|renewing|downgrade|get rid of)',
  '(cut|cutting) (back|down)|(spend|buy|eat) less|overspend(ing)?',
  'worth|too (much|high|expensive)|(spend|spending|pay|paying) a lot',
)

/** "Should I cancel Netflix?" and "am I spending too much at Target?" are for the person to judge, by what it comes to. */
function askForCost({ said, question, plan }: Turn): string | null {
  // The questions made below ask by the month, so a text that names a time of its own is not
  // turned into one.
  if (!ofCost.test(said) || namesTime(said, plan)) return null
  const { scope, account, among } = readScope(normalizeDateWords(question.toLowerCase()), plan, question)
  if (account || among || isKeyword(scope)) return null
  if (isNamedMerchant(scope))
    return scope.members?.length ? `How much does ${scope.name} cost a month?` : null
  return scope.kind === 'category' ? `How much do I spend on ${scope.name} a month?` : null
}
