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

test('a thing without rows in the running month is told with another time', async () => {
  for (const [question, answer] of [
    ['Flights?', /^No Flights spending in May 2026\..* You spent \$420 on Flights across your whole history/],
    ['How much is my flight?', / You spent \$420 on Flights in April 2026\.$/],
    ['Flights this month?', /^No Flights spending in May 2026\.(?!.*\$)/],
  ] as const) {
    const [{ text }] = await converse(question)
    match(text, answer, question)
  }
})

test('a shop that the ledger lacks is never told as nothing spent there', async () => {
  const [missing, kind, shops] = await converse(
    'How much at Zorblax in May?',
    'How much did I spend at convenience stores in May?',
    'Green Basket and Cafe Nero',
  )
  match(missing.text, /^There is no merchant called Zorblax in your ledger\.$/)
  match(kind.text, /called "convenience stores"\. Which shops do you mean\?$/)
  match(shops.text, /^You spent \$149\.50 at Green Basket and Cafe Nero in May 2026\./)
})
