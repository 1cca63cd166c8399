import type { OtherCurrencyEntry } from '../../budget/ledger/other-currency-rows.ts'
import { nameInAnswer } from '../../budget/names/name-in-answer.ts'
import { whyNoFigures } from '../../budget/query/other-currency.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { isReaderWord } from '../reader/reader-words.ts'
import { noFigure } from '../worksheet/run-worksheet.ts'
import { hasFigures } from './finish.ts'
import type { ChatAnswer, ChatTurn, ChatTurnContext } from './turn-records.ts'
import { wholeTurn } from './whole-turn.ts'

/** Answers a question to the chat. `history` holds the turns before it, the oldest first. */
export async function answerChatTurn(
  context: ChatTurnContext,
  history: readonly ChatTurn[],
  question: string,
): Promise<ChatAnswer> {
  // Each reader would look for every name of the ledger in all of it.
  if (question.length > longestQuestion) return refuse('too-long', tooLong)
  const currencies = context.otherCurrencies()
  const refusal = currencies.length > 0 && refuseOtherCurrency(question, currencies, context.planContext())
  if (refusal) return refusal
  const anew = async (question: string, history: readonly ChatTurn[]) => {
    return { finished: await answerChatTurn(context, history, question) }
  }
  const answer = await wholeTurn(context, history, question, anew)
  return hasFigures(answer) ? { ...answer, leftOut: currencies.map(({ currency }) => currency) } : answer
}

const longestQuestion = 1000
const tooLong =
  'That is too long for me to read. Ask one thing at a time, in a sentence or two. Transactions come in with a file from your bank, under Import, and not through the chat.'

function refuse(kind: string, text: string): ChatAnswer {
  return {
    path: 'decline',
    kind,
    text,
    tables: '',
    followUps: [],
    state: noFigure,
    newTurns: [{ role: 'assistant', text, state: noFigure }],
    leftOut: [],
    trail: [kind],
  }
}

/** The answer to a question about an account or a merchant whose money is not the ledger's. */
export function refuseOtherCurrency(
  question: string,
  currencies: readonly OtherCurrencyEntry[],
  { accounts, merchants, categories }: Pick<PlanContext, 'accounts' | 'merchants' | 'categories'>,
): ChatAnswer | null {
  // "My Joint Savings" is that account, though another one is called "Savings".
  const text = withoutNames(folded(question), [...accounts, ...merchants, ...categories])
  for (const { currency, name: currencyName, ...entry } of currencies) {
    const name = [...entry.accounts, ...entry.merchants]
      .sort((one, other) => other.length - one.length)
      .find((each) => isNamed(each, text, question))
    if (name === undefined) continue
    return refuse(
      'other-currency',
      `${nameInAnswer(name)} is kept in ${currencyName} (${currency}). ${whyNoFigures(currency)}`,
    )
  }
  return null
}

/** A shop called "Next" is meant only behind "at", or with its capital inside the question. */
function isNamed(name: string, text: string, question: string): boolean {
  const key = folded(name)
  if (key.trim().length < 3 || !text.includes(key)) return false
  if (!isReaderWord(key.trim())) return true
  return text.includes(` at${key}`) || question.indexOf(name) > 0
}

function withoutNames(text: string, names: readonly string[]): string {
  const found = names.map(folded).filter((name) => name.trim() !== '' && text.includes(name))
  return found
    .sort((one, other) => other.length - one.length)
    .reduce((rest, name) => rest.replaceAll(name, ' · '), text)
}

/** The words of a text in small letters, with one blank before, between and after them. */
function folded(text: string): string {
  return ` ${text
    .toLowerCase()
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim()} `
}
