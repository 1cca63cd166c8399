import { formatAmount } from '../../../budget/money/money-format.ts'
import type { Worksheet } from '../../../budget/query/worksheet.ts'
import type { ReadMessage } from '../../host/message-reader.ts'
import { amountNamed } from '../../reader/amount-words.ts'
import { readMissingLoan } from '../../reader/loan-names.ts'
import { plannedSpend } from '../../reader/plan-patterns.ts'
import { isSameFigure } from '../../worksheet/alike-answers.ts'
import { noFigure } from '../../worksheet/run-worksheet.ts'
import { notInLedger } from '../../worksheet/unknown-names.ts'
import { isFromLedger } from '../finish.ts'
import type { Turn } from '../turn.ts'
import type { ChatAnswer, Option } from '../turn-records.ts'
import { type AnswerByRules, findAnswers, readWithModel } from './found-answers.ts'
import { inPlainWords } from './plain-words.ts'
import { type Found, type Message, signsOf } from './signs.ts'
import { trustIn } from './trust.ts'
import type { Way } from './ways-to-read.ts'

/** The rules' own answer is told at once above the first, and the likeliest of all that there are above the second. */
const sureAtOnce = 0.9
const sureEnough = 0.78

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
  const { typed, plan } = turn
  const step = own.trail.at(-1) ?? ''
  // What no ledger can tell is no matter of wording, and "???" has none.
  if (beyondLedger.test(step) || !/[\p{L}\d]/u.test(typed)) return own
  // The reader would take the car loan for the mortgage that there is not.
  if (step === 'namedBalances › balanceOfOther' && readMissingLoan(typed, plan) !== null) return own
  const reading = await readWithModel(turn, read)
  const { heard, message } = reading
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

  const found = await findAnswers(turn, own, reading, answerByRules)
  const likeliest = found
    .map((each) => ({ ...each, trust: trustIn(signsOf(message, each, found.length)) }))
    .toSorted((one, other) => other.trust - one.trust)
  const [best] = likeliest
  if (best && best.trust > sureEnough && !isGuess(best, message)) {
    const { answer, ways } = (ask.is === 'spend' && figureAlone(best, likeliest)) || best
    return answer === own ? own : heardAs(ways[0].question, answer)
  }
  if (asksBack(turn, own) || aboutOrvel.test(own.trail.at(-1) ?? '')) return own
  const offers = withoutLikes(likeliest.flatMap(offerOf)).slice(0, mostOffers)
  if (offers.length === 0) return own
  const [lacked] = isGuess(best, message) ? message.meant.unknown : []
  return askBack(turn, lacked ? { ...own, text: notInLedger(lacked) } : own, offers)
}

/** Where the ledger has nothing near a name that was said, no rule has read what is worked out without it. */
function isGuess({ ways }: Found, { meant }: Message): boolean {
  const isPassedOver = meant.unknown.length > 0 && meant.near.length === 0
  return isPassedOver && ways.every(({ how }) => workedOut.has(how))
}

const workedOut: ReadonlySet<Way['how']> = new Set(['plain', 'as read', 'otherwise'])

const beyondLedger = /^(?:outOfReach|terms|calculator › debtPayoff)/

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

/** What Orvel does not do, or how something is done in it: that states no figure which could be wrong. */
const aboutOrvel = /^(?:explainers|appHelp|writtenAnswers|noHelp › nearlySo|calculator › debtPayoff)/

function heardAs(message: string, answer: ChatAnswer): ChatAnswer {
  return { ...answer, trail: [`heard as "${message}"`, ...answer.trail] }
}

/** A question to press, with its worksheet where it has one. */
type Offer = Pick<Option, 'label'> & Partial<Option>

const mostOffers = 3

/** What leads to an answer, to be pressed; nothing for one that has nothing to tell, or that only this turn can tell. */
function offerOf({ answer, ways }: Found): Offer[] {
  const { path, results = [], state } = answer
  const isFigure = isFromLedger(answer) || path === 'merchant' || path === 'arithmetic'
  if (!isFigure || (results.length > 0 && results.every(({ empty }) => empty))) return []
  const question = ways.find(({ how }) => how === 'plain' || how === 'sum')?.question
  if (question) return [{ label: question }]
  const query = state?.query
  return query ? [{ label: withCapital(inPlainWords(query)), query }] : []
}

/** A list of purchases tells their sum and their number too, and stands for all three. */
function withoutLikes(offers: readonly Offer[]): Offer[] {
  const kept: Offer[] = []
  for (const offer of offers) {
    const list = offer.query && purchasesOf(offer.query)
    const like = list
      ? kept.findIndex(({ query }) => query && isSameFigure(list, purchasesOf(query) ?? query))
      : -1
    if (like < 0) kept.push(offer)
    else kept[like] = { label: withCapital(inPlainWords(list!)), query: list }
  }
  return kept
}

function purchasesOf(query: Worksheet): Worksheet | undefined {
  const { metric, aggregate, latest, compare, groupBy, pick } = query
  const isOfAll = aggregate === 'total' && compare === 'none' && !latest && !pick
  const isPlain = groupBy === 'none' || groupBy === 'transaction'
  return (metric === 'spend' || metric === 'count') && isOfAll && isPlain
    ? { ...query, metric: 'spend', groupBy: 'transaction' }
    : undefined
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
  const state = { ...(last ?? noFigure), ...(options.length > 0 && { pending }) }
  // "The second" is looked for among those with a worksheet, so that they come first.
  const labels = [...options, ...offers.filter(({ query }) => !query)].map(({ label }) => label)
  return {
    ...{ path: 'clarify', text, tables: '', state, leftOut: [], trail: own.trail },
    followUps: labels,
    newTurns: [{ role: 'assistant', text, state }],
  }
}
