/*
 * Checks three guards for text that goes to the user, each called directly with fixed strings. One
 * finds the figures in a text, the next holds those figures against the results that were handed
 * over, and the last rewrites a claim of having no access to the ledger. Reading a figure depends
 * on the current region, which is state shared between the tests, so the test that changes it has
 * to put it back.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { setCurrentRegion } from '../../../src/budget/money/regions.ts'
import { figuresGrounded, figuresInText, replaceNoAccessClaim } from '../../../src/llm/turn/text-guards.ts'

// The year 2026 has no mark, no part behind the point and no unit, so it is missing from the
// result, while 7 counts because of "payments". The numeric comparison is needed because a plain
// sort would order the numbers as strings.
test('a figure is what has a mark, a part behind the point, or a unit', () => {
  deepEqual(
    figuresInText(
      'On May 3, 2026 you paid $1,200, or 12% of it, in 7 payments; 1,050.5 is left, and €3 owed.',
    ).toSorted((a, b) => a - b),
    [3, 7, 12, 1050.5, 1200],
  )
})

// Shorter forms of a given figure pass, so 12.34 covers both $12.3 and $12. A sum passes only when
// its parts stand in the text too: $30 is fine beside $10 and $20, but not beside $10 alone,
// although the source holds both. A month with its year is no figure, so it needs no source.
test('a text may only state figures that it was given', () => {
  for (const [text, source, isGrounded] of [
    ['You spent $234.50 in May.', '{"total":234.5}', true],
    ['About $12.3, so $12.', '12.34', true],
    ['$10 for coffee and $20 for tea, $30 in all.', '10 and 20', true],
    ['$10 for coffee, $30 in all.', '10 and 20', false],
    ['$10 and $20, which leaves $45.', '10 and 20', false],
    ['You made 9 purchases.', '{"count":8}', false],
    ['That was in May 2026.', '', true],
  ] as const) {
    equal(figuresGrounded(text, [source]), isGrounded, text)
  }
})

// The sources keep the point whatever the region, so 1.234,50 has to be read as 1234.5 before it
// can match. Two swapped digits, 1.243,50, must fail. The yen amount is in the source, but 12 is
// not, and one figure without a source fails the whole text.
test('in other countries too, against results written with a point', () => {
  for (const [region, text, isGrounded] of [
    ['DE', 'Das waren 1.234,50 € im Mai.', true],
    ['DE', 'Das waren 1.243,50 € im Mai.', false],
    ['JP', 'You spent ¥138,108, or 12% of it.', false],
  ] as const) {
    // figuresGrounded takes no region of its own, so it has to be set before the call.
    setCurrentRegion(region)
    equal(figuresGrounded(text, ['{"total":1234.5,"yen":138108}']), isGrounded, text)
  }
  // The region outlives this test, and the dollar texts of this file are written the US way.
  setCurrentRegion('US')
})

// With no transactions the claim stays as it was, since there is no ledger to point to. A sentence
// about access to a fixed deposit speaks of the product and not of the ledger, so it must come
// back unchanged.
test('a model that claims not to see the ledger is put right, where there is one', () => {
  const facts = {
    transactions: 812,
    firstDate: '2025-01-02',
    lastDate: '2026-05-20',
    accounts: 2,
    categories: 9,
  }
  const claim =
    'I don’t have access to your financial data. You can check your imported transactions. Try May.'
  // The first two sentences become one, and the advice behind them is kept. The count and the
  // dates come from the facts.
  const mended =
    'That is not something I can look up in your ledger (812 transactions, January 2, 2025 to May 20, 2026). Try May.'
  equal(replaceNoAccessClaim(claim, facts), mended)
  equal(replaceNoAccessClaim(claim, { ...facts, transactions: 0 }), claim)
  const aboutTerm = 'With a fixed deposit you cannot access your account for a year.'
  equal(replaceNoAccessClaim(aboutTerm, facts), aboutTerm)
})
