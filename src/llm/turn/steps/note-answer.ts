import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { embedText } from '../../host/embedding.ts'
import type { NoteMatch } from '../../written/notes.ts'
import { isBrief } from '../answer-form.ts'
import type { Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** Tells a note, which no follow-up can take further. */
export function noteAnswer(
  { form }: Pick<Turn, 'form'>,
  path: 'concept' | 'tradeoff',
  { answer, short = answer }: NoteMatch,
): Answer {
  const text = isBrief(form) ? short : answer
  return { path, text, written: text, state: { noReferent: true } }
}

/** "What is my cost basis?" asks for a figure, which a note alone would pass over. */
export function figureNotHeld(
  name: string,
  note: NoteMatch | null,
  needs = 'figures that a bank export does not carry',
): Answer {
  const about = note ? ` What it means: ${note.short ?? note.answer}` : ''
  return ownText(
    `Orvel cannot work out your ${nameInAnswer(name)} from a bank export: that needs ${needs}.${about}`,
  )
}

/** Says what there is no answer to, which no follow-up can take further either. */
export function ownText(text: string): Answer {
  return { path: 'capability', text, written: text, state: { noReferent: true } }
}

/** "…, how does that work?" says no more than that it is a question. */
const askingTail =
  /(?<=\S+\s+\S+)[\s,;:]+(?:and )?(?:how (?:does|do|did) (?:it|that|this|they) work|what(?:['’]?s| is| does) (?:it|that|this)(?: called| mean)?|whats (?:it|that)(?: called)?|explained?)[\s?.!]*$/i

/** The meaning of the question as it was typed. */
export function vectorOf({ typed }: Turn): Promise<Float32Array | null> {
  return embedText(typed.replace(askingTail, ''))
}

/** Whether a question describes something, to be told what it is. */
export function asksAboutDescription({ typed }: Turn): boolean {
  return askingTail.test(typed)
}

/** A topic as it reads inside a sentence: "what is an ETF" is "an ETF". */
export function topicInSentence({ topic }: NoteMatch): string {
  return topic.replace(/^what is /, '')
}
