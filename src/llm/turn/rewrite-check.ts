import { nameInAnswer } from '../../budget/names/name-in-answer.ts'
import { plainKey } from '../reader/name-forms.ts'
import { words } from '../reader/wording.ts'
import { askForReading, figuresIn, inSentence, optionOf } from './agreement.ts'
import { isFromLedger } from './finish.ts'
import type { Turn } from './turn.ts'
import type { Answer, ChatAnswer } from './turn-records.ts'

/**
 * Has a model put a follow-up into a question of its own, and holds the answer against the answer to that. Only where a host
 * gives such a model; `answerAlone` answers a question that goes on from nothing.
 */
export async function checkRewrite(
  turn: Turn,
  answer: Answer,
  answerAlone: (question: string) => Promise<ChatAnswer>,
): Promise<Answer> {
  // A question of ours waits for its reply.
  const isOpen = answer.path === 'clarify' && !answer.state?.pending
  if (!turn.context.rewriteComplete || !(isOpen || isFromLedger(answer))) return answer
  const question = await rewritten(turn)
  if (question === null) return answer
  const alone = await answerAlone(question)
  const [option] = isFromLedger(alone) ? optionOf(alone) : []
  const [own, other] = [answer, alone].map(({ text }) => figuresIn(text, question))
  if (!option || other.length === 0 || `${own}` === `${other}`) return answer
  const [ownOption] = isFromLedger(answer) && own.length > 0 ? optionOf(answer) : []
  const said = `"${nameInAnswer(question)}"`
  const asked = { ...option, label: question }
  const text = ownOption
    ? `I can read this two ways. Do you mean ${inSentence(ownOption)}, or ${said}?`
    : `Reading this as: ${said} Is that what you mean?`
  return askForReading(turn, ownOption ? [ownOption, asked] : [asked], answer, text)
}

/** The question as one that stands alone; null where the model gives none, or the very same. */
async function rewritten({ context, history, said }: Turn): Promise<string | null> {
  const pairs = questionAnswerPairs(history)
  if (pairs.length === 0) return null
  const message = rewriteMessage(pairs, said)
  const reply = await context.rewriteComplete!(standaloneRewritePrompt(context), message).catch((error) => {
    console.error('[models] a follow-up could not be put into other words', error)
    return null
  })
  const question = reply === null ? null : readRewrite(reply)
  return question === null || plainKey(question) === plainKey(said) ? null : question
}

type Pair = { question: string; answer: string }

function questionAnswerPairs(history: Turn['history']): Pair[] {
  return history.flatMap(({ role, text }, index) => {
    const next = history[index + 1]
    return role === 'user' && next?.role === 'assistant' ? [{ question: text, answer: next.text }] : []
  })
}

function rewriteMessage(pairs: readonly Pair[], question: string): string {
  const told = pairs.slice(-3).flatMap((pair) => {
    const answer = pair.answer.replace(/\s+/g, ' ').slice(0, 300)
    return [`Person: ${pair.question}`, `App: ${answer}`]
  })
  return [
    ...['Conversation so far:', ...told, ''],
    ...[`Last message: ${question}`, '', 'Standalone question:'],
  ].join('\n')
}

/** The question in a model's reply; null where there is none, or one that still needs what was said before. */
export function readRewrite(reply: string): string | null {
  const lines = reply.replace(/<think>[\s\S]*?<\/think>/g, '').split('\n')
  const last = lines.findLast((line) => line.trim() !== '') ?? ''
  const question = last
    .trim()
    .replace(/^standalone question:\s*/i, '')
    .replace(/^["'“‘]|["'”’]$/g, '')
    .trim()
  const isWhole =
    question.length >= 6 && question.length <= 300 && !pointsBack.test(question.replace(itIsA, ''))
  return isWhole ? question : null
}

const itIsA = /\bit(?:['’]s| is| was) (?:the|an?)\b/gi
const pointsBack = words(
  '(?<!\\bthat )(it|its|they|them|their|those|these|there)|(that|this|the other) one',
  'that (month|charge|bill|merchant|category|account|card|figure|amount)',
)

function standaloneRewritePrompt({ planContext, todayIso }: Turn['context']): string {
  const { accounts, accountKinds, categories } = planContext()
  const kinds = accounts.map((name) => `${name} (${accountKinds[name] ?? 'account'})`)
  return `${instructions}
Today is ${todayIso}.
Accounts: ${kinds.join(', ')}.
Categories: ${categories.join(', ')}.
${examples}`
}

const instructions = `You rewrite the last message of a conversation about a person's own money ledger as one question that stands alone.
Carry over all that the last message takes from earlier ones, unless it changes it: the category, merchant, account or card; the month or months; what is measured (spending, money in, balance, count or budget); a place in a ranking; what was left out.
Give back unchanged: a complete question, one that no ledger can answer, and one that asks for a decision.
Replace each word that points back ("that", "it", "those", "there", "the other one", "same thing", "after that", "the month before") by what it means. "The other card" and "the other account" are the one of that kind that was not named yet.
Keep "without X" and "not counting X". Keep the person's own words for names. Write months with their year. Never copy an amount from an answer: name what it was the amount of.
Write only the question.`

const examples = `Person: How much at Corner Books in May 2026? App: You spent $40. Last: and the month before? How much did I spend at Corner Books in April 2026?
Person: How often did I go to Cafe Nero in May 2026? App: 4 times. Last: what did that cost? How much did I spend at Cafe Nero in May 2026?
Person: What do I owe on my Visa? App: You owe $300. Last: and the other card? What do I owe on my Mastercard?
Person: What did I spend on groceries in May 2026? App: You spent $145. Last: without Green Basket? What did I spend on groceries in May 2026 without Green Basket?
Person: What was my biggest category in May 2026? App: Rent. Last: and after that? What was my second biggest category in May 2026?
Person: What did I spend on travel in May 2026? App: You spent $420. Last: how much is left? How much is left of my travel budget in May 2026?`
