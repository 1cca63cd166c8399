/*
 * Checks that a phrase such as "including rent" is dropped when the total holds that part anyway,
 * so that the question is not narrowed to rent. Everything else must come back unchanged.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { withoutCountedIn } from '../../../src/llm/reader/counted-in.ts'
import { namesContext } from './names-context.ts'

test('what a figure holds anyway is no thing to ask for alone', () => {
  for (const [question, asked] of [
    ['How much did I spend in May including rent?', 'How much did I spend in May?'],
    ['How much did I spend counting the rent and groceries in May?', 'How much did I spend in May?'],
    ['What did I spend in May, rent included?', 'What did I spend in May?'],
  ]) {
    equal(withoutCountedIn(question, namesContext), asked)
  }
  // The first two leave rent out, so cutting the phrase would reverse their meaning. "Including
  // rent" alone would have nothing left to ask.
  for (const question of [
    'How much did I spend in May not including rent?',
    'How much did I spend in May without counting rent?',
    // These are no part of the figure.
    'How much did I spend in May including my car payment?',
    'How much did I spend on groceries including coffee?',
    'Including rent',
  ]) {
    equal(withoutCountedIn(question, namesContext), question)
  }
})
