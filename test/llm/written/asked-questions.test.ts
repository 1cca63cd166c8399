/*
 * Measures how well recorded questions, stored with their vectors, find the right note, allowing a
 * few misses.
 */
import { deepEqual, ok } from 'node:assert/strict'
import { existsSync, readFileSync } from 'node:fs'
import { test } from 'node:test'
import { bankPath, toVectors } from '../../../src/llm/host/phrase-bank.ts'
import { matchConcept, matchTradeoff, type NoteSet, notes } from '../../../src/llm/written/notes.ts'

type Asked = { question: string; note: string | null; set: NoteSet; vector: string }
const asked: Asked[] = JSON.parse(readFileSync(new URL('asked-questions.json', import.meta.url), 'utf8'))

test('each question is about a note that there is', () => {
  const unknown = asked.filter(({ note, set }) => note && !notes(set).some(({ topic }) => topic === note))
  deepEqual(
    unknown.map(({ note }) => note),
    [],
  )
})

/**
 * Without both phrase banks on disk the matching test is skipped, while the check of the topics
 * still runs.
 */
const areMade = existsSync(bankPath('concepts')) && existsSync(bankPath('tradeoffs'))

test('a question finds its note or none, and seldom another', { skip: !areMade }, () => {
  let right = 0
  const wrong: string[] = []
  for (const { question, note, set, vector } of asked) {
    const found = (set === 'concepts' ? matchConcept : matchTradeoff)(toVectors(vector))
    // A question whose note is null counts as wrong if it finds anything. Finding nothing is never
    // wrong, but it does not add to right either.
    if (found && found.topic !== note) wrong.push(`${question}: ${found.topic}, not ${note}`)
    else if (found) right++
  }
  ok(wrong.length <= 8, wrong.join('\n'))
  ok(right >= 35, `${right} found their note`)
})
