import { embedText } from '../host/embedding.ts'
import { type Neighbour, nearestPhrases, type PhraseBank, phraseBank } from '../host/phrase-bank.ts'
import type { ReadingHint } from './read-question.ts'
import type { PeriodContext } from './time-names.ts'
import { timelessPhrase } from './timeless-phrase.ts'

/** How far a reading by meaning may be trusted: to act on, to ask back with, or not at all. */
type Confidence = 'act' | 'ask' | 'unsure'

type IntentMatch = { intent: string; score: number; runnerUp: string | null; confidence: Confidence }

const neighbours = 5
/** From here on a reading may be acted on. */
const actScore = 0.8
/** By how much the nearest phrase must lead those that stand for something else. */
const actMargin = 0.03
const askScore = 0.7

/** What kind of thing a question wants, by the phrases nearest in meaning; null without a vector for it. */
export async function matchIntent(question: string, plan: PeriodContext): Promise<IntentMatch | null> {
  const bank = phraseBank('intent')
  const vector = bank && (await embedText(timelessPhrase(question, plan)))
  if (!vector) return null
  const { label, ...others } = nearestLabel(bank, vector)
  return { intent: label, ...others }
}

/** What the phrases nearest to the vector of a timeless phrase stand for, and how far that may be trusted. */
export function nearestLabel(bank: PhraseBank, vector: Float32Array) {
  return labelAmong(nearestPhrases(bank, vector, neighbours))
}

/** The same for phrases in the order of their nearness. */
export function labelAmong(nearest: readonly Neighbour<string>[]) {
  const [best, ...others] = nearest.slice(0, neighbours)
  const next = others.find(({ label }) => label !== best.label)
  const isClear = !next || best.score - next.score > actMargin
  const confidence: Confidence =
    best.score >= actScore && isClear ? 'act' : best.score >= askScore ? 'ask' : 'unsure'
  return { label: best.label, score: best.score, runnerUp: next?.label ?? null, confidence }
}

/** What a worksheet holds for a question of each kind; the others ask nothing of the ledger. */
export const intentWorksheetHints: Readonly<Record<string, ReadingHint | undefined>> = {
  spend_total: { metric: 'spend' },
  spend_breakdown: { metric: 'spend', groupBy: 'category' },
  where_to_save: { metric: 'spend', groupBy: 'category', framing: 'where-to-save' },
  biggest: { metric: 'spend', groupBy: 'merchant', aggregate: 'max' },
  compare_months: { metric: 'spend', compare: 'previous' },
  subscriptions: { metric: 'recurring' },
  budget_status: { metric: 'remaining', onlyOver: true },
  remaining: { metric: 'remaining' },
  cashflow: { metric: 'net' },
  income: { metric: 'income' },
  balance: { metric: 'balance' },
  count: { metric: 'count' },
}

/** What each kind of question asks for, as an answer of ours words it. */
export const intentDescriptions: Readonly<Record<string, string>> = {
  spend_total: 'how much you spent',
  spend_breakdown: 'where your money went',
  where_to_save: 'where you could spend less',
  biggest: 'your biggest charges',
  compare_months: 'how this month compares to last',
  subscriptions: 'your recurring charges',
  budget_status: 'whether you are over your plan',
  remaining: 'how much is left to spend',
  cashflow: 'money in against money out',
  income: 'the money that came in',
  balance: 'your balances',
  count: 'how many transactions you have',
  merchant_charge: 'what a charge on your statement is',
  concept: 'what a money term means',
  decision: 'a decision about your money',
  app_how: 'how Orvel works',
  capability: 'what Orvel can do',
  smalltalk: 'a hello',
}
