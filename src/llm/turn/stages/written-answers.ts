import { collectClaims } from '../../../budget/query/claims.ts'
import { withoutAmountBounds } from '../../reader/amount-bounds.ts'
import { isDecisionQuestion } from '../../reader/decision-questions.ts'
import { namesLedgerThing } from '../../reader/named-things.ts'
import { readPeriod } from '../../reader/period.ts'
import { readScope } from '../../reader/scope.ts'
import { words } from '../../reader/wording.ts'
import { isTime } from '../../worksheet/thing-lists.ts'
import { capabilityAnswer, setBudgetPattern } from '../../written/capabilities.ts'
import { answerFixedFact } from '../../written/dated-facts.ts'
import { explainerAnswer } from '../../written/explainers.ts'
import { ledgerCountAnswer, namesLedger, waitingAnswer } from '../../written/ledger-count.ts'
import type { ToldAnswer } from '../../written/written-answer.ts'
import type { Reply, Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** Why a figure is as it is, and how it comes about. */
export const explainers: Stage = { name: 'explainers', steps: [explained] }

/** What Orvel does not do, where in it something is done, and what is imported. */
export const writtenAnswers: Stage = {
  name: 'writtenAnswers',
  steps: [capability, ledgerCount, countOfTime, datedFact],
}

/** Mending slips can make another word of one that a text of ours is found by. */
function fromTexts({ typed, said }: Turn, find: (question: string) => ToldAnswer | null): ToldAnswer | null {
  return find(typed) ?? (said === typed ? null : find(said))
}

function explained(turn: Turn): Answer | null {
  const { context, question, plan } = turn
  const { period, explicit } = readPeriod(question.toLowerCase(), plan)
  const facts = context.budgetFactsFor(explicit && period.kind === 'month' ? period.month : undefined)
  const { firstDate } = context.ledgerFacts()
  const { value: told, claims } = collectClaims(() =>
    fromTexts(turn, (asked) => explainerAnswer(asked, facts, context.mode, firstDate)),
  )
  return told && { path: 'explainer', ...told, claims }
}

function capability(turn: Turn): Answer | null {
  const { said, last, plan } = turn
  // "Pay off the card or invest the bonus, which is better?" asks for no payment.
  if (isDecisionQuestion(said)) return null
  // "Bring back Green Basket" behind a figure changes that one.
  if (last?.query && namesLedgerThing(said, plan) && !setBudgetPattern.test(said)) return null
  const told = fromTexts(turn, (asked) => capabilityAnswer(asked, turn.context.mode))
  return told && { path: 'capability', ...told }
}

const monthsTold = 6

function ledgerCount({ question, last, plan, context }: Turn): Answer | null {
  const asked = question.toLowerCase()
  // "How many transactions over $100?", "how many at Costco?", "how many by month?"
  const isOfSome =
    namesLedgerThing(question, plan) ||
    withoutAmountBounds(asked, plan) !== asked ||
    /\b(?:at|with|by|per|each|every)\s/.test(asked)
  const { explicit, period } = readPeriod(asked, plan)
  // "In total" says no more than the question.
  if (isOfSome || (explicit && period.kind !== 'all')) return null
  const waiting = waitingAnswer(question, context.waitingRows)
  if (waiting !== null) return { path: 'ledger-meta', text: waiting, state: { noReferent: true } }
  // Behind a figure it means the transactions of that.
  if (last?.query && !namesLedger.test(question)) return null
  const text = ledgerCountAnswer(question, context.ledgerFacts(), plan.months.slice(0, monthsTold))
  return text === null ? null : { path: 'ledger-meta', text, state: { noReferent: true, imported: true } }
}

/** "And in May?" behind the count of all. */
function countOfTime({ question, last, plan, anew }: Turn): Promise<Reply> | null {
  const time = question.replace(/^\s*(?:(?:and|so|what about|how about)\s+)+|[\s?.!]+$/gi, '')
  return last?.imported && isTime(time, plan) ? anew(`How many transactions were there ${time}?`, []) : null
}

function datedFact({ said, plan }: Turn): Answer | null {
  const text = answerFixedFact(said)
  if (text === null) return null
  // The price of Netflix is what is paid there, that of its stock is not.
  const { scope } = readScope(said.toLowerCase().replace(/['’]s\b/g, ''), plan, said)
  const isOwn = scope.kind === 'merchant' && scope.members?.length && !ofStock.test(said)
  return isOwn ? null : { path: 'live-data', text, written: text }
}

const ofStock = words('price of (\\S+ ){1,3}(stocks?|shares?)')
