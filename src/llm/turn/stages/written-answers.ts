import { namesLedgerThing } from '../../reader/named-things.ts'
import { readPeriod } from '../../reader/period.ts'
import { capabilityAnswer, setBudgetPattern } from '../../written/capabilities.ts'
import { answerFixedFact } from '../../written/dated-facts.ts'
import { explainerAnswer } from '../../written/explainers.ts'
import { ledgerCountAnswer } from '../../written/ledger-count.ts'
import type { ToldAnswer } from '../../written/written-answer.ts'
import { factsClaims } from '../answer-claims.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** Why a figure is as it is, and how it comes about. */
export const explainers: Stage = { name: 'explainers', steps: [explained] }

/** What Orvel does not do, where in it something is done, and what is imported. */
export const writtenAnswers: Stage = {
  name: 'writtenAnswers',
  steps: [capability, ledgerCount, datedFact],
}

/** Mending slips can make another word of one that a text of ours is found by. */
function fromTexts({ typed, said }: Turn, find: (question: string) => ToldAnswer | null): ToldAnswer | null {
  return find(typed) ?? (said === typed ? null : find(said))
}

function explained(turn: Turn): Answer | null {
  const { context, question, plan } = turn
  const { period, explicit } = readPeriod(question.toLowerCase(), plan)
  const facts = context.budgetFactsFor(explicit && period.kind === 'month' ? period.month : undefined)
  const told = fromTexts(turn, (asked) => explainerAnswer(asked, facts, context.mode))
  return told && { path: 'explainer', ...told, claims: factsClaims(facts) }
}

function capability(turn: Turn): Answer | null {
  const { said, last, plan } = turn
  // "Bring back Green Basket" behind a figure changes that one.
  if (last?.query && namesLedgerThing(said, plan) && !setBudgetPattern.test(said)) return null
  const told = fromTexts(turn, (asked) => capabilityAnswer(asked, turn.context.mode))
  return told && { path: 'capability', ...told }
}

const monthsTold = 6

function ledgerCount({ question, plan, context }: Turn): Answer | null {
  if (readPeriod(question.toLowerCase(), plan).explicit) return null
  const text = ledgerCountAnswer(question, context.ledgerFacts(), plan.months.slice(0, monthsTold))
  return text === null ? null : { path: 'ledger-meta', text }
}

function datedFact({ said }: Turn): Answer | null {
  const text = answerFixedFact(said)
  return text === null ? null : { path: 'live-data', text, written: text }
}
