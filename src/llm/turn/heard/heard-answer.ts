import { formatAmount } from '../../../budget/money/money-format.ts'
import type { Reading, ReadMessage } from '../../host/message-reader.ts'
import { amountNamed } from '../../reader/amount-words.ts'
import { fixSpelling } from '../../reader/fix-spelling.ts'
import { plannedSpend } from '../../reader/plan-patterns.ts'
import { isSameFigure } from '../../worksheet/alike-answers.ts'
import { noFigure } from '../../worksheet/run-worksheet.ts'
import { notInLedger } from '../../worksheet/unknown-names.ts'
import { isFromLedger } from '../finish.ts'
import { toldBefore } from '../told-before.ts'
import type { Turn } from '../turn.ts'
import type { AnswerPath, ChatAnswer, ChatTurn, Option } from '../turn-records.ts'
import { hearMessage, wantsNoFigure } from './heard-message.ts'
import { plainQuestions } from './plain-questions.ts'
import { inPlainWords } from './plain-words.ts'
import { saysAll } from './says-all.ts'
import { shorterMessages } from './shorter-messages.ts'
import { talkedAbout } from './talked-about.ts'
import { whatIsMeant } from './what-is-meant.ts'

/** Has the rules answer a question behind a conversation. */
type AnswerByRules = (question: string, history: readonly ChatTurn[]) => Promise<ChatAnswer>

/**
 * Answers a message that no rule could read: `own` is what they made of it. The rules are asked again in the plainer words
 * that the reader model finds for it; what is not sure even then is offered, to be pressed.
 */
export async function heardAnswer(
  turn: Turn,
  own: ChatAnswer,
  read: ReadMessage,
  answerByRules: AnswerByRules,
): Promise<ChatAnswer> {
  const { typed, history, plan } = turn
  const talked = await talkedAbout(read, history)
  const heard = await hearMessage(read, fixSpelling(typed, plan).text, talked?.before)
  const { reading } = heard.asking
  const { ask } = reading
  if (isWritten(own) && (wantsNoFigure(ask.is) || ask.sure < sureOfFigure)) return own

  // Whatever is to be bought, what the ledger has on it is the same.
  const { text } = heard.asking
  const isDecision = ask.is === 'decision' && ask.sure > sureOfFigure
  const price = isDecision ? amountNamed(text) : (plannedSpend(text)?.amount ?? null)
  if (price !== null) {
    const question = `Can I afford to spend ${formatAmount(price)}?`
    return heardAs(question, await answerByRules(question, []))
  }

  const meant = await whatIsMeant(heard, talked, toldBefore(turn), plan)
  const questions = wantsNoFigure(ask.is) ? [] : plainQuestions(meant)
  const [first = ''] = questions
  // "No account balances are entered" is the answer, where the plain question has it too.
  const isDeclined = own.path === 'decline' && !lacksName.test(own.text) && first !== ''
  if (isDeclined && (await answerByRules(first, [])).text === own.text) return own
  if (saysAll(first, meant)) {
    const answer = await answerByRules(first, [])
    if (tellsNew(turn, reading, answer)) return heardAs(first, answer)
  }
  for (const message of shorterMessages(typed, heard, talked === null)) {
    if (message === typed) continue
    const answer = await answerByRules(message, history)
    if (tellsNew(turn, reading, answer) && (await tellsWhatIsAsked(read, reading, answer)))
      return heardAs(message, answer)
  }
  const offers = await withFigures(questions, answerByRules)
  if (offers.length > 0) return askBack(turn, own, offers)
  // Where no rule has anything to say, what was understood beside a name that the ledger lacks can still be asked.
  const isSilent = stageOf(own) === 'nothingRead' && !wantsNoFigure(ask.is)
  const [lacked] = isSilent ? meant.unknown : []
  const others = lacked ? await withFigures(plainQuestions({ ...meant, unknown: [] }), answerByRules) : []
  return others.length > 0 ? askBack(turn, { ...own, text: notInLedger(lacked) }, others) : own
}

/** Whether no rule has read a message. What the ledger cannot hold, and a choice of names, are answers to it; a guess is none. */
export function isUnread({ last }: Turn, answer: ChatAnswer): boolean {
  const { path, state } = answer
  const stage = stageOf(answer)
  if (stage === 'outOfReach') return false
  if (path === 'decline' || stage === 'guesses') return true
  if (path !== 'clarify') return isWritten(answer)
  // One that has been open since before is none of this message.
  return !state?.pending?.options?.length || state.pending === last?.pending
}

function stageOf({ trail }: ChatAnswer): string | undefined {
  return trail.at(-1)?.split(' › ')[0]
}

/** Below it a written text stands, though the reader model would look something up. */
const sureOfFigure = 0.85

const writtenPaths: ReadonlySet<AnswerPath> = new Set([
  ...(['concept', 'tradeoff', 'explainer', 'capability', 'smalltalk'] as const),
])

/** A decision that was told with the figures on it is no text alone. */
function isWritten({ path, results }: ChatAnswer): boolean {
  return writtenPaths.has(path) && !results?.length
}

function isFigure(answer: ChatAnswer): boolean {
  return isFromLedger(answer) || answer.path === 'merchant'
}

/**
 * Whether there is a figure behind what was heard. That nothing is there of what was not even named, or what was just told,
 * says that something else is meant.
 */
function tellsNew({ last }: Turn, { carries }: Reading, answer: ChatAnswer): boolean {
  const { query } = answer.state ?? {}
  const isTold = query !== undefined && last?.query !== undefined && isSameFigure(query, last.query)
  return isFigure(answer) && !(carries.length > 0 && (isTold || isEmpty(answer)))
}

/** "No Travel spending in June" is followed by what was spent before. */
function isEmpty({ results = [] }: ChatAnswer): boolean {
  return results.length > 0 && results.every(({ empty }) => empty)
}

function heardAs(message: string, answer: ChatAnswer): ChatAnswer {
  return { ...answer, trail: [`heard as "${message}"`, ...answer.trail] }
}

/** Whether an answer tells what the reader model takes the message to ask. */
async function tellsWhatIsAsked(
  read: ReadMessage,
  { ask }: Reading,
  { state }: ChatAnswer,
): Promise<boolean> {
  if (!state?.query) return true
  const { ask: told } = await read(inPlainWords(state.query))
  return ask.is === told.is || alike.some((group) => group.includes(ask.is) && group.includes(told.is))
}

/** What is asked in one of these words, and told in another. */
const alike = [
  'spend list when latest share why out charge repeats odd price due month new fees count',
  'balance debt worth reach',
  'income pay refunds when latest list',
  'left over plan share',
  'kept rate month',
].map((group) => group.split(' '))

/** A question to press, with its worksheet where it has one. */
type Offer = Pick<Option, 'label'> & Partial<Option>

const mostOffers = 3

/** The questions that have something to tell, each figure once. */
async function withFigures(questions: readonly string[], answerByRules: AnswerByRules): Promise<Offer[]> {
  const offers = new Map<string, Offer>()
  for (const label of questions) {
    if (offers.size === mostOffers) break
    const answer = await answerByRules(label, [])
    if (!isFigure(answer) || isEmpty(answer) || offers.has(answer.text)) continue
    offers.set(answer.text, { label, ...(answer.state?.query && { query: answer.state.query }) })
  }
  return [...offers.values()]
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
    ...own,
    ...{ path: 'clarify', text, tables: '', state, followUps: offers.map(({ label }) => label) },
    newTurns: [{ role: 'assistant', text, state }],
  }
}
