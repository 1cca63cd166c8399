/*
 * Checks the calculator's order of operations and number formats, and the exact message for each
 * kind of input it refuses.
 */
import { equal, throws } from 'node:assert/strict'
import { test } from 'node:test'
import { evaluateExpression } from '../../../src/llm/host/evaluate-expression.ts'

test('an expression is worked out as people and models write it', () => {
  // Powers group from the right, 2^(3^2) = 512, and subtraction from the left. A comma before
  // three digits groups thousands, while in 12,50 it is the decimal sign.
  for (const [text, result] of [
    ['12400*0.041', 508.4],
    ['(45 + 38) * 1.5 - 6/3', 122.5],
    ['50%*200', 100],
    ['-2^2', 4],
    ['2^3^2', 512],
    ['2^-1', 0.5],
    ['10-4-3', 3],
    ['$1,200 × 3', 3600],
    ['12,50*3', 37.5],
    ['€1.200,50 ÷ 2', 600.25],
    ['1,234,567+1', 1234568],
  ] as const) {
    // Rounded to six decimals so that binary fractions do not fail the comparison.
    equal(Math.round(evaluateExpression(text) * 1e6) / 1e6, result, text)
  }
})

test('what cannot be worked out says why', () => {
  // Positions count from zero, and "end" stands at the length of the text.
  for (const [text, message] of [
    ['', 'Only numbers and + - * / % ^ ( ) are allowed'],
    ['3 apples', 'Only numbers and + - * / % ^ ( ) are allowed'],
    ['7/0', 'Result is not finite'],
    ['(1+2', 'Missing )'],
    ['1.2.3', 'Bad number'],
    ['2+', 'Unexpected "end" at 2'],
    ['2+*3', 'Unexpected "*" at 2'],
    ['(1)(2)', 'Unexpected "(" at 3'],
  ]) {
    throws(() => evaluateExpression(text), { message }, text)
  }
})
