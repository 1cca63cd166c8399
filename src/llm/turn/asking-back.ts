import { nameInAnswer } from '../../budget/names/name-in-answer.ts'
import { lastText } from '../host/continuing.ts'
import type { Turn } from './turn.ts'
import type { ChatTurn, Option, PendingChoice, TurnState } from './turn-records.ts'

/** Asks for the word that the reply takes the place of: a month that is none, an account that is not there. */
export function askFor(turn: Turn, { token, kind }: Pick<PendingChoice, 'token' | 'kind'>): TurnState {
  return {
    ...turn.last,
    pending: { question: turn.question, token, kind, context: lastExchange(turn.history) },
  }
}

/**
 * Offers worksheets to pick from; another name can take the place of `token`. What was answered before is left behind.
 */
export function offerChoice({ last, question, history }: Turn, options: Option[], token = ''): TurnState {
  const { query, entities, ...rest } = last ?? {}
  return { ...rest, pending: { question, token, kind: 'choice', options, context: lastExchange(history) } }
}

/** The options as they stand behind the question. */
export function optionLine(options: readonly { label: string }[]): string {
  return options.map(({ label }) => nameInAnswer(label)).join(' · ')
}

/** A question with a name in the place of its first `words`. */
export function withNameFor(words: string, name: string, question: string): string {
  return question.replace(new RegExp(wholeWords(words), 'iu'), () => name)
}

/** The source of a pattern for words that stand whole in a text. */
export function wholeWords(words: string): string {
  const source = words.split(/\s+/).map(RegExp.escape).join('\\s+')
  return `(?<![\\p{L}\\p{N}])${source}(?![\\p{L}\\p{N}])`
}

function lastExchange(history: readonly ChatTurn[]): PendingChoice['context'] {
  const place = history.findLastIndex(({ role, state }) => role === 'assistant' && state)
  const answer = history[place]
  if (!answer?.state) return null
  const { pending, ...state } = answer.state
  const asked = lastText(history.slice(0, place), 'user') ?? ''
  return { asked, answer: answer.text, state }
}
