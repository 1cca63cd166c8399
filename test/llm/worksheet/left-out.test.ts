/*
 * Checks the two steps that take things out of an answer. splitLeftOut parts the question into a
 * body and a list of things, and applyExclusions looks these up in the names of the plan and
 * returns either a worksheet with its exclusions or a question back. Most tests go through the
 * helper leftOut, which runs both steps; the tests on times look at the split itself, because
 * there the point is to which side a time belongs.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import type { Exclusion, Worksheet } from '../../../src/budget/query/worksheet.ts'
import { applyExclusions, splitLeftOut } from '../../../src/llm/worksheet/left-out.ts'
import { worksheetOf } from '../../budget/query/worksheets.ts'
import { namesContext as plan } from '../reader/names-context.ts'

// Set before the first worksheet is built, so that times such as 'this year' do not depend on the
// day the tests run.
process.env.ORVEL_TODAY = '2026-06-18'
const inMay = worksheetOf({ period: { kind: 'month', month: '2026-05' } })

/** What a question about May leaves out, or the question back. */
function leftOut(things: string, worksheet: Worksheet = inMay): Exclusion[] | string {
  // The text that asks back is returned as a string, so a test that expects exclusions fails with
  // that text in view.
  const answer = applyExclusions(worksheet, splitLeftOut(`May without ${things}`, plan).things, plan)
  return 'clarify' in answer ? answer.clarify : answer.worksheet.exclude!
}

test('a thing is left out by what the ledger has under its name', () => {
  // The user's word need not be the ledger's: 'my salary' becomes Wages and 'my trip' becomes
  // Travel. Fees have no category here and are matched by the keyword 'fee', but 'gym fees'
  // belongs to a category, which goes first. "the visa's fees" must stay one exclusion with both
  // scope and account, as two would drop every fee and the whole card.
  for (const [things, exclusion] of [
    ['rent', { category: 'Rent/Mortgage', label: 'Rent/Mortgage' }],
    [
      'Trader Joes',
      { scope: { kind: 'merchant', name: "Trader Joe's", members: ["Trader Joe's"] }, label: "Trader Joe's" },
    ],
    ['my Travel Visa', { account: 'Travel Visa', label: 'Travel Visa' }],
    ['the credit cards', { accountKind: 'credit', label: 'the credit cards' }],
    ['my salary', { category: 'Wages', label: 'Wages' }],
    ['refunds', { refunds: true, label: 'refunds' }],
    ['all the fees', { scope: { kind: 'merchant', name: 'fee', keyword: true }, label: 'fees' }],
    [
      "the visa's fees",
      {
        scope: { kind: 'merchant', name: 'fee', keyword: true },
        account: 'Travel Visa',
        label: 'fees on Travel Visa',
      },
    ],
    ['gym fees', { category: 'Gym & Fitness', label: 'Gym & Fitness' }],
    ['my trip', { category: 'Travel', label: 'Travel' }],
  ] as const) {
    deepEqual(leftOut(things), [exclusion], things)
  }
})

test('a list is parted at its joints, and never inside a name', () => {
  // The cast holds only while every name is known; otherwise leftOut returns a string, which has
  // no map.
  const labels = (things: string) => (leftOut(things) as Exclusion[]).map(({ label }) => label)
  // A joint word inside a known name does not part it: 'food and dining or gas and electric' is
  // cut at 'or' alone and gives two. A thing named twice is left out once.
  deepEqual(labels('H&M, Costco and rent'), ['H&M', 'Costco', 'Rent/Mortgage'])
  deepEqual(labels('food and dining or gas and electric'), ['Food & Dining', 'Gas & Electric'])
  deepEqual(labels('Costco and Costco'), ['Costco'])
})

test('one unknown name leaves nothing out and asks back', () => {
  // Costco is known, but leaving out only that would give a figure the user did not ask for. One
  // unknown name therefore stops the whole list.
  equal(
    leftOut('Zorblax and Costco'),
    'I could not tell what to leave out: Orvel has no category, merchant or account called "Zorblax". Name one, for example "excluding Groceries".',
  )
})

test('a time behind the things is that of the question, unless it has one of its own', () => {
  // 'in May' stands right behind rent but goes back to the body, and the thing carries no time of
  // its own.
  deepEqual(splitLeftOut('spending without rent in May by category', plan), {
    body: 'spending in May by category',
    things: [{ thing: 'rent' }],
  })
  for (const [question, body, thing] of [
    ['purchases without rent in June so far', 'purchases in June so far', 'rent'],
    [
      'spending except rent from May 3 until today in total',
      'spending from May 3 until today in total',
      'rent',
    ],
    ['spent more without rent in May than in April', 'spent more in May than in April', 'rent'],
    [
      'on food without Costco what does an average order cost',
      'on food what does an average order cost',
      'Costco',
    ],
    ['purchases of $10 or less with my Visa', 'purchases of $10 or less with my Visa', undefined],
  ]) {
    // The last case has no exclusion, since 'or less' belongs to the amount. Its things are empty,
    // so the thing is undefined and the body is the question unchanged.
    const split = splitLeftOut(question!, plan)
    deepEqual([split.body, split.things[0]?.thing], [body, thing], question)
  }
  // Here the question already has a time, 'this year', so 'in May' stays with the rent. Only the
  // rent of May is taken out of January to June, and the label names the month to show this.
  const year = worksheetOf({ period: { kind: 'months', from: '2026-01', to: '2026-06' } })
  const { things } = splitLeftOut('spending this year without rent in May', plan)
  const answer = applyExclusions(year, things, plan)
  deepEqual('worksheet' in answer && answer.worksheet.exclude, [
    {
      category: 'Rent/Mortgage',
      period: { kind: 'month', month: '2026-05' },
      label: 'Rent/Mortgage (May 2026)',
    },
  ])
})

test('a time alone is left out in the year of the answer', () => {
  // Today is in June 2026, but the answer is about 2025, so March must be March 2025. March 2026
  // lies outside the answer, and leaving it out would change nothing.
  const lastYear = worksheetOf({ period: { kind: 'months', from: '2025-01', to: '2025-12' } })
  deepEqual(leftOut('March', lastYear), [
    { period: { kind: 'month', month: '2025-03' }, label: 'March 2025' },
  ])
})
