/*
 * Checks how a pasted statement line is explained, and how a transaction is split into the JSON
 * keys that were asked for. Two tests converse with the household ledger; the last calls the
 * stage's own condition directly.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { charges } from '../../../src/llm/turn/stages/charges.ts'
import type { Turn } from '../../../src/llm/turn/turn.ts'
import { openHousehold } from '../../budget/query/household.ts'
import { checkAnswers, converse } from './conversation.ts'

openHousehold()

// The follow-up names no merchant, so Corner Books has to come from the turn before.
test('a line of a statement is explained, with what the ledger has of it', async () => {
  await checkAnswers([
    [
      [
        'What is this charge: SQ *CORNER BOOKS?',
        /^"SQ \*CORNER BOOKS" is a purchase processed through Square.* appears 6 times, .* records its rows under Other Shopping;/,
      ],
      ['how much in April?', /^You spent \$80 at Corner Books in April 2026/],
    ],
    [["What is this charge: JOE'S CAFE 0423 for $12", /^"JOE'S CAFE 0423" is the descriptor/]],
    [['What is this: INTEREST CHARGED', /^"INTEREST CHARGED" is interest charged by the card issuer/]],
  ])
})

test('the parts of a transaction are given as JSON, and what is not known as null', async () => {
  // Keys keep the spelling of the question, so "Merchant" stays capitalised. Amounts are numbers
  // without a sign or currency mark.
  for (const [question, parts] of [
    [
      "Classify as JSON with keys Merchant, amount, category, date: 'STARBUCKS #1234 2026-03-04 $5.60'",
      { Merchant: 'STARBUCKS', amount: 5.6, category: 'Coffee Shops', date: '2026-03-04' },
    ],
    [
      'Give me a JSON object with merchant, category and confidence for: ZORBLAX 12',
      { merchant: 'ZORBLAX 12', category: 'Other', confidence: null },
    ],
    ['As JSON with keys merchant, amount: I paid $5 at Starbucks', { merchant: 'Starbucks', amount: 5 }],
  ] as const) {
    const [{ text }] = await converse(question)
    // The whole text is parsed, so a single word around the JSON would throw.
    deepEqual(JSON.parse(text), parts, question)
  }
})

test('a long text without a blank, pasted, is looked at in no time', () => {
  // A pattern that shares it out among its words in every way would not end.
  const typed = `is ${'{"kind":"answer","figures":["$17.99"]},'.repeat(60)}`
  // The turn holds nothing but the typed text, so the condition has to decide from that alone.
  equal(charges.when!({ typed } as Turn), false)
})
