import type { ChatFacts } from '../../payloads/chat-facts.ts'
import type { ChatTurnContext } from '../turn/turn-records.ts'

export type Mode = ChatTurnContext['mode']

/** An answer written in advance, for the questions that its pattern matches. */
export type WrittenAnswer = {
  re: RegExp
  text: string | Record<Mode, string>
  /** Sentences with figures of a month or of the ledger, for behind the text; empty where there is nothing to tell. */
  figures?: (facts: ChatFacts, firstDay: string | null) => string
}

/** `written` is the part of the text that stands in our own words: only the rest states figures of the ledger. */
export type ToldAnswer = { text: string; written: string }

/** The answer of the first entry that a question matches. */
export function findAnswer(
  catalogue: readonly WrittenAnswer[],
  question: string,
  mode: Mode,
  known: { facts: ChatFacts; firstDay: string | null } | null = null,
): ToldAnswer | null {
  const inFull = question.replace(/\b(what|how|where|who)['’]?s\b/gi, '$1 is')
  const found = catalogue.find(({ re }) => re.test(question) || re.test(inFull))
  if (!found) return null
  const written = typeof found.text === 'string' ? found.text : found.text[mode]
  return { text: written + (known ? (found.figures?.(known.facts, known.firstDay) ?? '') : ''), written }
}

/** What may stand between two parts of a wording, within one question. It ends, or a long text would take seconds. */
export const gap = '[^?]{0,80}?'
