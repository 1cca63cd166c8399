import { match } from 'node:assert/strict'
import { test } from 'node:test'
import { openHousehold } from '../../budget/query/household.ts'
import { converse } from './conversation.ts'

openHousehold()

test('what is asked in other words is answered all the same', async () => {
  for (const [question, answer] of [
    ['Which payments recur each month?', /^\d+ recurring charges/],
    ['Are there any charges that come back every month?', /^\d+ recurring charges/],
    ['What was the next biggest charge after rent in April?', /leaving out Rent\/Mortgage in April 2026/],
  ] as const) {
    const [{ text }] = await converse(question)
    match(text, answer, question)
  }
})
