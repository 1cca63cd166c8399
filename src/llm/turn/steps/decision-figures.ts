import { formatAmount } from '../../../budget/money/money-format.ts'
import { isKeyword, isNamedMerchant } from '../../../budget/query/worksheet.ts'
import { amountNamed } from '../../reader/amount-words.ts'
import { normalizeDateWords } from '../../reader/date-words.ts'
import { shouldOne } from '../../reader/decision-questions.ts'
import { readScope } from '../../reader/scope.ts'
import { words } from '../../reader/wording.ts'
import { namesTime } from '../../worksheet/named-time.ts'
import { isFromLedger } from '../finish.ts'
import type { Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'
import { howMuchIsLeft } from './plan-facts.ts'

/** What the ledger holds that bears on a decision; null where it holds nothing. Each part is looked up as a question of its own. */
export async function decisionFigures(turn: Turn): Promise<Answer | null> {
  const answers: Answer[] = []
  for (const question of questionsOn(turn)) {
    const { finished } = await turn.anew(question, [])
    if (isFromLedger(finished) && !finished.results?.[0]?.empty) answers.push(finished)
  }
  const [first] = answers
  if (!first) return null
  return {
    path: 'tradeoff',
    text: answers.map(({ text }) => text).join(' '),
    state: first.state,
    results: answers.flatMap(({ results = [] }) => results),
    claims: answers.flatMap(({ claims = [] }) => claims),
  }
}

function questionsOn(turn: Turn): string[] {
  const { said, context } = turn
  const { debt, source } = payingOff.exec(said)?.groups ?? {}
  if (debt !== undefined)
    return [`How much would I have left if I pay off ${debt}${source ? ` from ${source}` : ''}?`]
  const price = buying.test(said) ? amountNamed(said) : null
  if (price !== null) {
    const hasPlan = (context.budgetFactsFor()?.planned ?? 0) > 0
    const after = `How much will I have left at the end of the month if I spend ${formatAmount(price)}?`
    return [...(hasPlan ? [howMuchIsLeft] : []), after]
  }
  const kept = keepingMoney.exec(said)?.groups
  if (kept) {
    const held = kept.account === undefined ? [] : [`How much is in ${kept.account}?`]
    return [...held, 'What is my average monthly outflow?']
  }
  const cost = askForCost(turn)
  return cost === null ? [] : [cost]
}

const payOff = '(?:pay(?:ing)? (?:off|down|back)|clear|settle)'
const payingOff = new RegExp(
  String.raw`${shouldOne} (?:use (?<source>(?:(?! or )[^?.!,])+?) to )?${payOff} (?<debt>(?:(?! or )[^?.!,])+)[\s?.!]*$`,
  'i',
)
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
  if (!ofCost.test(said) || namesTime(said, plan)) return null
  const { scope, account, among } = readScope(normalizeDateWords(question.toLowerCase()), plan, question)
  if (account || among || isKeyword(scope)) return null
  if (isNamedMerchant(scope))
    return scope.members?.length ? `How much does ${scope.name} cost a month?` : null
  return scope.kind === 'category' ? `How much do I spend on ${scope.name} a month?` : null
}
