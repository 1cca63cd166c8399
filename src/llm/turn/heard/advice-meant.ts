import { embedText } from '../../host/embedding.ts'
import type { Ask } from '../../host/message-reader.ts'
import { words } from '../../reader/wording.ts'
import { matchConcept } from '../../written/notes.ts'
import { noteAnswer } from '../steps/note-answer.ts'
import type { Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'
import { inPlainWords } from './plain-words.ts'
import type { Meant } from './what-is-meant.ts'

/** What who wants advice can ask: "how do I make that stop?" behind a late fee, "teach me what I can ask" */
export function adviceQuestions({ typed, last }: Turn, { reading }: Meant): string[] {
  if (reading.ask.is !== 'help') return []
  const texts = [typed, last?.query ? inPlainWords(last.query) : '']
  const found = texts.flatMap((text) => advice.flatMap(([on, question]) => (on.test(text) ? question : [])))
  return found.slice(0, 1)
}

const advice: readonly (readonly [on: RegExp, question: string])[] = [
  [words('late'), 'How do I avoid late fees?'],
  [words('interest'), 'How do I avoid credit card interest?'],
  [words('fees?'), 'How do I avoid bank fees?'],
  [words('less|sav(e|ing)|reduc(e|ing)|cut|lower|down|tips?'), 'Where can I cut back?'],
  [words('ask|beginner|new here|you (can|do|help)|can you'), 'What can I ask?'],
]

/** The note that is nearest to what is to be explained. */
export async function noteNear({ form }: Turn, { reading, said }: Meant): Promise<Answer[]> {
  const note = wantsWords.has(reading.ask.is) && matchConcept(await embedText(said), nearEnough)
  return note ? [noteAnswer({ form }, 'concept', note)] : []
}

const wantsWords: ReadonlySet<Ask> = new Set(['help', 'term', 'decision'])

/** Less than the rules want, which cannot tell that it is words that are asked for, and no figure. */
const nearEnough = 0.75
