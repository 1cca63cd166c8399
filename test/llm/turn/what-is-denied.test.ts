/*
 * Checks how a denial in a question is rewritten before the question is read further. Each
 * question goes through notToWithout with the same names, and the whole resulting text is
 * compared. A denied thing becomes "without", is dropped, or leaves the question untouched,
 * depending on what stands before it.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { notToWithout } from '../../../src/llm/turn/what-is-denied.ts'
import { namesContext } from '../reader/names-context.ts'

// The imports have already run by now, so this reaches only code that reads the variable later,
// when a test calls it.
process.env.ORVEL_TODAY = '2026-06-18'

test('what is denied is left out, and no denied verb leaves anything out', () => {
  for (const [question, read] of [
    ['spending in May not on groceries', 'spending in May without groceries'],
    ['spending in May, not on my cards', 'spending in May without my cards'],
    ["what did I buy that wasn't groceries?", 'what did I buy without groceries?'],
    ['how much of it was not at Costco', 'how much of it without Costco'],
    ['spending in May, not just groceries', 'spending in May'],
    // What is no part of it was only said wrong before.
    ['April, not May', 'April'],
    ['groceries, not restaurants', 'groceries'],
    ['food, not groceries', 'food without groceries'],
    // That is a wording of its own.
    ['restaurants, not counting coffee', 'restaurants, not counting coffee'],
    ['did I not pay at Costco?', 'did I not pay at Costco?'],
    ['why is Costco not in groceries', 'why is Costco not in groceries'],
    ['the app is not working', 'the app is not working'],
  ]) {
    equal(notToWithout(question, namesContext), read)
  }
})
