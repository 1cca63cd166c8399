/*
 * Checks two rewordings made before a question is read: a month carried over from the last answer,
 * and "after" turned into "excluding". Both give back the question unchanged when their conditions
 * do not hold.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import type { Worksheet } from '../../../src/budget/query/worksheet.ts'
import { afterToExcluding, carryLastMonth } from '../../../src/llm/turn/carried-words.ts'
import { worksheetOf } from '../../budget/query/worksheets.ts'
import { namesContext } from '../reader/names-context.ts'

process.env.ORVEL_TODAY = '2026-06-18'

test('savings, refunds and shares take the month of the last answer', () => {
  // The month is carried only if the last query had a single month and was not about a balance,
  // and the question names none itself. It replaces "that month" or is added at the end. Plain
  // spending questions are left as they are.
  const may: Partial<Worksheet> = { period: { kind: 'month', month: '2026-05' } }
  for (const [question, last, read] of [
    ['what percent of that did I save?', may, 'what percent of that did I save in May 2026?'],
    ['any refunds that month?', may, 'any refunds in May 2026?'],
    ['what percent of that did I save in April?', may, 'what percent of that did I save in April?'],
    ['what percent of that did I save?', { ...may, metric: 'balance' }, 'what percent of that did I save?'],
    ['any refunds that month?', { period: { kind: 'all' } }, 'any refunds that month?'],
    ['what did I spend that month?', may, 'what did I spend that month?'],
  ] as const) {
    // The last query travels in the state of the assistant's turn, so its text can be empty here.
    const state = { query: worksheetOf(last) }
    equal(carryLastMonth(question, [{ role: 'assistant', text: '', state }], namesContext), read)
  }
})

test('the biggest after something is the biggest without it', () => {
  // March and payday are times, and "that one" names nothing that could be excluded.
  for (const [question, read] of [
    ['the next biggest charge after rent in March?', 'the biggest charge excluding rent in March?'],
    ['my biggest purchase after the Costco run', 'my biggest purchase excluding Costco run'],
    ['the biggest purchase after March', 'the biggest purchase after March'],
    ['the biggest after that one', 'the biggest after that one'],
    ['the biggest charge after payday', 'the biggest charge after payday'],
    ['what did I spend after rent?', 'what did I spend after rent?'],
  ]) {
    equal(afterToExcluding(question, namesContext), read)
  }
})
