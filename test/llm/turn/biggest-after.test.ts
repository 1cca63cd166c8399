/*
 * Checks that "biggest after X" is reworded to exclude X when X is something bought, and is left
 * alone when "after" speaks of time, points back to an earlier answer, or goes with no "biggest".
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { afterToExcluding } from '../../../src/llm/turn/biggest-after.ts'
import { namesContext } from '../reader/names-context.ts'

process.env.ORVEL_TODAY = '2026-06-18'

test('the biggest after something is the biggest without it', () => {
  // "Next" and the article before the name are dropped as well.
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
