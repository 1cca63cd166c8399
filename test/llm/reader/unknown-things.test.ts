/*
 * Covers the readers that find which thing a question names, above all when the ledger has no such
 * thing. They tell an unknown name from a measure, a time or a known name, find whose balance is
 * meant, and accept a correction such as "orbit is a merchant". Each takes the question as typed
 * together with the names of the ledger.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { readBalanceSubject } from '../../../src/llm/reader/balance-subject.ts'
import { readNameCorrection } from '../../../src/llm/reader/entity-questions.ts'
import { namesLedgerThing } from '../../../src/llm/reader/named-things.ts'
import { readSlotBeyondCategory, readUnknownSpendingSlot } from '../../../src/llm/reader/unknown-things.ts'
import { namesContext } from './names-context.ts'

// Imports are evaluated before this line, so the date reaches only code that looks it up when it
// is called.
process.env.ORVEL_TODAY = '2026-06-18'

test('a thing that the ledger lacks is named, and measures, times and known names are not', () => {
  // Null means that there is no unknown name to ask about. A word the ledger lacks can still be
  // none: "fees" is a measure, "the weekend" and "Christmas eve" are times, and "stuff" says
  // nothing in particular.
  for (const [question, slot] of [
    ['How much did I spend on pottery classes in March?', 'pottery classes'],
    ['What did Acme charge me?', 'Acme'],
    ['What did my glasses cost?', 'glasses'],
    ['How much did I spend on groceries in March?', null],
    ['How much did I spend on fees?', null],
    ['How much did I spend on my monthly stuff?', null],
    ['How much did I spend on the weekend?', null],
    ['What did the bank charge me?', null],
    ['Rent in the past year', null],
    ['Christmas eve spending', null],
  ] as const)
    equal(readUnknownSpendingSlot(question, namesContext), slot, question)
  // "groceries" is known but "organic" is not, so the result keeps the full wording, the category
  // within it and the words that go beyond that category.
  deepEqual(readSlotBeyondCategory('How much did we spend on organic groceries?', namesContext), {
    slot: 'organic groceries',
    category: 'Groceries',
    extra: ['organic'],
  })
})

test('whose balance is asked for', () => {
  // A known subject takes the ledger's name, so "the car" and "vehicle loan" both lead to Auto
  // Loan, while an unknown one keeps its own spelling, brackets and dollar sign included. Null
  // stands for a question that asks for no balance.
  for (const [question, subject] of [
    ["What's my pottery balance?", { name: 'pottery', is: 'unknown' }],
    ['What was my balance in March?', { name: '', is: 'month' }],
    ["What's my groceries balance?", { name: 'Groceries', is: 'category' }],
    ['My $500 balance', { name: '$500', is: 'unknown' }],
    ['What is my 401(k) balance?', { name: '401(k)', is: 'unknown' }],
    ['How much do I owe on the car?', { name: 'Auto Loan', is: 'account' }],
    ["What's my vehicle loan balance?", { name: 'Auto Loan', is: 'account' }],
    // The car loan is no mortgage, and two cards are no merchant of the name of one.
    ['How much do I owe on my mortgage?', { name: 'mortgage', is: 'unknown' }],
    ['What do I owe on Travel Visa and Cash Back Mastercard?', { name: 'Travel Visa', is: 'account' }],
    ['How much is in groceries?', null],
  ] as const)
    deepEqual(readBalanceSubject(question, namesContext), subject, question)
})

test('questions about a name', () => {
  deepEqual(readNameCorrection('no, orbit is a merchant', namesContext), {
    kind: 'merchant',
    name: 'Orbit Cafe',
  })
  equal(readNameCorrection('orbit is merchant', namesContext), null)
  // "target" is also a shop, but in "am i on target" it is a goal and must not count as a named
  // thing.
  deepEqual(
    ['what about costco', 'my visa balance', 'am i on target'].map((text) =>
      namesLedgerThing(text, namesContext),
    ),
    [true, true, false],
  )
})
