import { sentencesOf } from '../../host/sentences.ts'
import type { Answer } from '../turn-records.ts'

/** Several answers as one; a follow-up goes on from the first. */
export function joinAnswers(answers: readonly Answer[]): Answer {
  const texts = answers.map(({ text }) => text)
  return {
    ...answers[0],
    text: texts
      .map((text, at) => withoutRepeats(text, texts.slice(at + 1)))
      .filter(Boolean)
      .join(' '),
    tables: answers.map(({ tables = '' }) => tables).join(''),
    results: answers.flatMap(({ results = [] }) => results),
    claims: answers.flatMap(({ claims = [] }) => claims),
  }
}

/** A text without the sentences that come again: that the month still runs is said once. */
export function withoutRepeats(text: string, later: readonly string[]): string {
  const again = new Set(later.flatMap(sentencesOf).map((sentence) => sentence.trim()))
  return sentencesOf(text)
    .filter((sentence) => !again.has(sentence.trim()))
    .join('')
    .trimEnd()
}
