import { formatAmount } from '../../../budget/money/money-format.ts'
import type { ReadMessage } from '../../host/message-reader.ts'
import { amountNamed } from '../../reader/amount-words.ts'
import { plannedSpend } from '../../reader/plan-patterns.ts'
import { isSameFigure } from '../../worksheet/alike-answers.ts'
import { noFigure } from '../../worksheet/run-worksheet.ts'
import { notInLedger } from '../../worksheet/unknown-names.ts'
import { isFromLedger } from '../finish.ts'
import type { Turn } from '../turn.ts'
import type { ChatAnswer, Option } from '../turn-records.ts'
import { type AnswerByRules, findAnswers, readWithModel } from './found-answers.ts'
import { wantsNoFigure } from './heard-message.ts'
import { plainQuestions } from './plain-questions.ts'
import { inPlainWords } from './plain-words.ts'
import { type Found, signsOf } from './signs.ts'
import { trustIn } from './trust.ts'

/** The rules' own answer is told at once above the first, and the likeliest of all that there are above the second. */
const sureAtOnce = 0.9
const sureEnough = 0.7

/**
 * Tells the likeliest answer to a message: `own` is what the rules made of it as it was typed. They are asked again in the
 * plainer words that the reader model finds, and what is not sure even then is offered, to be pressed.
 */
export async function heardAnswer(
  turn: Turn,
  own: ChatAnswer,
  read: ReadMessage,
  answerByRules: AnswerByRules,
): Promise<ChatAnswer> {
  const { typed } = turn
  // What the ledger cannot hold is no matter of wording, and "???" has none.
  if (own.trail.at(-1)?.startsWith('outOfReach') || !/[\p{L}\d]/u.test(typed)) return own
  const { heard, message, ways: others } = await readWithModel(turn, read)
  const typedAlone = { answer: own, ways: [{ how: 'typed' as const, question: typed }] }
  if (own.path !== 'clarify' && trustIn(signsOf(message, typedAlone, 1)) > sureAtOnce) return own

  const { ask } = message.meant.reading
  // Whatever is to be bought, what the ledger has on it is the same.
  const price =
    ask.is === 'decision' ? amountNamed(heard.asking.text) : plannedSpend(heard.asking.text)?.amount
  if (price) {
    const question = `Can I afford to spend ${formatAmount(price)}?`
    return heardAs(question, await answerByRules(question, []))
  }

  const found = await findAnswers(typed, own, others, answerByRules)
  const likeliest = found
    .map((each) => ({ ...each, trust: trustIn(signsOf(message, each, found.length)) }))
    .toSorted((one, other) => other.trust - one.trust)
  const [best] = likeliest
  if (best && best.trust > sureEnough) {
    const { answer, ways } = (ask.is === 'spend' && figureAlone(best, likeliest)) || best
    return answer === own ? own : heardAs(ways[0].question, answer)
  }
  if (asksBack(turn, own)) return own
  const offers = likeliest.flatMap(offerOf).slice(0, mostOffers)
  if (offers.length > 0) return askBack(turn, own, offers)
  // Where no rule has anything to say, what was understood beside a name that the ledger lacks can still be asked.
  const [lacked] = wantsNoFigure(ask.is) ? [] : message.meant.unknown
  if (!lacked) return own
  const beside = plainQuestions({ ...message.meant, unknown: [] })
  const ways = beside.map((question) => ({ how: 'plain', question, history: [] }) as const)
  const besideName = (await findAnswers(typed, own, ways, answerByRules))
    .flatMap(offerOf)
    .slice(0, mostOffers)
  return besideName.length > 0 ? askBack(turn, { ...own, text: notInLedger(lacked) }, besideName) : own
}

/** Whoever asks how much it was finds that below a list too, and still asked for no list. */
function figureAlone({ answer }: Found, found: readonly Found[]): Found | undefined {
  const { query } = answer.state ?? {}
  if (query?.groupBy !== 'transaction') return undefined
  return found.find(({ answer: { state } }) => {
    return state?.query?.groupBy === 'none' && isSameFigure({ ...state.query, groupBy: 'transaction' }, query)
  })
}

/** Whether an answer is a question back with something to pick, asked of this message and not of one before. */
function asksBack({ last }: Turn, { path, state }: ChatAnswer): boolean {
  return path === 'clarify' && Boolean(state?.pending?.options?.length) && state?.pending !== last?.pending
}

function heardAs(message: string, answer: ChatAnswer): ChatAnswer {
  return { ...answer, trail: [`heard as "${message}"`, ...answer.trail] }
}

/** A question to press, with its worksheet where it has one. */
type Offer = Pick<Option, 'label'> & Partial<Option>

const mostOffers = 3

/** What leads to an answer, to be pressed; nothing for one that has nothing to tell. */
function offerOf({ answer, ways }: Found): Offer[] {
  const { path, results = [], state } = answer
  const isFigure = isFromLedger(answer) || path === 'merchant'
  if (!isFigure || (results.length > 0 && results.every(({ empty }) => empty))) return []
  const query = state?.query
  const question = ways.find(({ how }) => how === 'plain' || how === 'varied')?.question
  const label = question ?? (query && withCapital(inPlainWords(query)))
  return label ? [{ label, ...(query && { query }) }] : []
}

function withCapital(text: string): string {
  return text.charAt(0).toUpperCase() + text.slice(1)
}

const lacksName =
  /^(?:Orvel has no category, merchant or account called "[^"]*"|There is no merchant called [^.]+ in your ledger)\./

/** Offers what may be meant. What the ledger lacks is still said. */
function askBack({ last, typed }: Turn, own: ChatAnswer, offers: readonly Offer[]): ChatAnswer {
  const [lead = 'I am not sure what you mean.'] = lacksName.exec(own.text) ?? []
  const text = `${lead} ${offers.length > 1 ? 'Is it one of these?' : 'Is it this?'}`
  const options = offers.flatMap(({ label, query }) => (query ? [{ label, query }] : []))
  const pending = { question: typed, token: '', kind: 'choice', options, stale: true } as const
  // "The second" can only be told where all of them can be picked.
  const state = { ...(last ?? noFigure), ...(options.length === offers.length && { pending }) }
  return {
    ...{ path: 'clarify', text, tables: '', state, leftOut: [], trail: own.trail },
    followUps: offers.map(({ label }) => label),
    newTurns: [{ role: 'assistant', text, state }],
  }
}
