import type { Answer } from '../turn-records.ts'

/** Several answers as one; a follow-up goes on from the first. */
export function joinAnswers(answers: readonly Answer[]): Answer {
  return {
    ...answers[0],
    text: answers.map(({ text }) => text).join(' '),
    tables: answers.map(({ tables = '' }) => tables).join(''),
    results: answers.flatMap(({ results = [] }) => results),
  }
}
