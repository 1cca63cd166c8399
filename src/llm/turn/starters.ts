/*
 * Offers up to two questions to start from when a message could not be read. Both functions rest
 * on the same usual pair, which depends on whether the ledger holds transactions. The asynchronous
 * one also fills templates with the month on screen and its largest category and merchant, embeds
 * them and the question, and puts the closest ahead of the usual pair. With no transactions, or no
 * vector for the question, the usual pair comes back unchanged.
 */
import { formatMonthLabel } from '../../budget/money/day-labels.ts'
import { embedText } from '../host/embedding.ts'
import { timelessPhrase } from '../reader/timeless-phrase.ts'
import { sumOf } from './steps/thing-sums.ts'
import type { ChatTurnContext } from './turn-records.ts'

const most = 2

/** Questions to begin with, for who asked something that the chat could not read. */
export function starters(context: ChatTurnContext): string[] {
  if (context.ledgerFacts().transactions === 0) {
    return ['What can you do?', 'Is my data really staying on this machine?']
  }
  const month = formatMonthLabel(context.planContext().screenMonth)
  return [`What did I spend the most on in ${month}?`, `How much did I spend in ${month}?`]
}

/** Those that are near in meaning to what was asked come first. */
export async function nearestStarters(question: string, context: ChatTurnContext): Promise<string[]> {
  const usual = starters(context)
  const plan = context.planContext()
  // An empty ledger makes this false before anything is embedded, so the one test below covers
  // that case and a missing vector alike.
  const asked = context.ledgerFacts().transactions > 0 && (await embedText(timelessPhrase(question, plan)))
  if (!asked) return usual
  const scored = await Promise.all(
    filledTemplates(context).map(async (text) => {
      const vector = await embedText(timelessPhrase(text, plan))
      // A plain dot product, which equals cosine similarity only for vectors of unit length. A
      // template without a vector scores 0 and so falls under nearEnough.
      return { text, score: vector ? vector.reduce((sum, each, at) => sum + each * asked[at], 0) : 0 }
    }),
  )
  const near = scored.filter(({ score }) => score >= nearEnough).sort((one, other) => other.score - one.score)
  // The set keeps the first of equal texts, so a near template that is also a usual question takes
  // one place, not two.
  return [...new Set([...near.map(({ text }) => text), ...usual])].slice(0, most)
}

/** Below it any two questions about money are as near. */
const nearEnough = 0.72

const templates = [
  'How much did I spend in {month}?',
  'What did I spend the most on in {month}?',
  'Where did my money go in {month}?',
  'How much did I spend on {category} in {month}?',
  'How much did I spend at {merchant} in {month}?',
  'What were my biggest purchases in {month}?',
  'Which merchants did I spend the most at in {month}?',
  'How much came in during {month}?',
  'How many transactions did I have in {month}?',
  'What is my net worth?',
  'What are my account balances?',
  'Which subscriptions am I paying for?',
  'Am I over my plan in {month}?',
  'How much a day is left?',
  'What is my savings rate this month?',
  'What bills are coming up?',
  'What can you do?',
]

function filledTemplates(context: ChatTurnContext): string[] {
  const month = context.planContext().screenMonth
  const largest = (groupBy: 'category' | 'merchant') => {
    const answer = context.runQuery({ ...sumOf('spend', { kind: 'month', month }), groupBy, limit: 1 })
    const row = answer.error === undefined ? answer.result.rows.at(0) : undefined
    // A failed query, no row, or a largest amount of zero or less gives undefined, which drops the
    // templates that need the name.
    return row && row.amount > 0 ? row.label : undefined
  }
  const values: Record<string, string | undefined> = {
    month: formatMonthLabel(month),
    category: largest('category'),
    merchant: largest('merchant'),
  }
  // Filtering has to come before replacing: it leaves only templates whose placeholders all have a
  // value, which the non-null assertion relies on.
  return templates
    .filter((text) => Object.keys(values).every((name) => values[name] || !text.includes(`{${name}}`)))
    .map((text) => text.replace(/\{(\w+)\}/g, (_, name) => values[name]!))
}
