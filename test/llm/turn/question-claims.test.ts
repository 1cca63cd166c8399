/*
 * Checks that questionClaims groups the figures of a question by unit: both sums of money precede
 * the percentage, although 12.5% was written first.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { questionClaims } from '../../../src/llm/turn/question-claims.ts'

test('a question claims the figures that the person wrote', () => {
  const claims = questionClaims('Did I save more than 12.5% or $1,200 with 50 dollars off?')
  deepEqual(
    claims.map(({ unit, value }) => [unit, value]),
    [
      ['money', 1200],
      ['money', 50],
      ['percent', 12.5],
    ],
  )
})
