/*
 * Checks the log of unanswered questions, one JSON record in each line, and the list that is made
 * from it. Both tests use one file, which is why it is deleted before each.
 */
import { deepEqual, equal, match } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { beforeEach, test } from 'node:test'
import { setDataFolder } from '../../src/state/data-folder.ts'
import {
  appendUnanswered,
  deleteUnansweredLog,
  listUnansweredQuestions,
} from '../../src/state/unanswered-log.ts'
import { temporaryFolder } from '../temporary-folder.ts'

const folder = temporaryFolder()
const file = path.join(folder, 'gaps.jsonl')
beforeEach(() => {
  setDataFolder(folder)
  deleteUnansweredLog()
})

test('a question is noted in one line, and gone once the log is deleted', () => {
  appendUnanswered('  What is\nmy net worth? ', 'clarify', 'Do you mean your balances?')
  // A question of nothing but spaces is not noted, so the file keeps one line.
  appendUnanswered('   ', 'model')
  const lines = fs.readFileSync(file, 'utf8').trimEnd().split('\n')
  equal(lines.length, 1)
  const { at, ...rest } = JSON.parse(lines[0])
  match(at, /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}Z$/)
  deepEqual(rest, {
    question: 'What is\nmy net worth?',
    path: 'clarify',
    offered: 'Do you mean your balances?',
  })
  equal(listUnansweredQuestions().total, 1)
  deleteUnansweredLog()
  deepEqual(listUnansweredQuestions(), { items: [], total: 0 })
})

test('questions are listed once, the latest first; broken lines hide no others', () => {
  // `JSON.stringify` leaves out an undefined `at`, which gives a record without a time.
  const line = (question: unknown, at?: string, path = 'model') => JSON.stringify({ at, question, path })
  const lines = [
    line('What is my net worth?', '2026-03-02', 'clarify'),
    line('No time'),
    '{"at":"2026-03-09","quest',
    line('Same time, first', '2026-03-03'),
    line('Same time, second', '2026-03-03', 'other'),
    '',
    'null',
    line(7),
    line(' what is my net worth? ', '2026-03-04'),
    line('WHAT IS MY NET WORTH?', '2026-03-01', 'clarify'),
  ]
  fs.writeFileSync(file, lines.join('\n'))
  // Three lines ask about net worth, differing in case and spaces, and count as one question in
  // the latest wording. At the same time, the later line goes first; without a time, a question
  // goes last. The unknown path "other" reads as "clarify". The total counts the records that can
  // be used, 3 + 1 + 1 + 1, and not the four items.
  deepEqual(listUnansweredQuestions(), {
    items: [
      { question: 'what is my net worth?', path: 'model', count: 3, lastAt: '2026-03-04' },
      { question: 'Same time, second', path: 'clarify', count: 1, lastAt: '2026-03-03' },
      { question: 'Same time, first', path: 'model', count: 1, lastAt: '2026-03-03' },
      { question: 'No time', path: 'model', count: 1, lastAt: '' },
    ],
    total: 6,
  })
  // The limit shortens the list, but not the total.
  const { items, total } = listUnansweredQuestions(1)
  deepEqual([items.length, total], [1, 6])
})
