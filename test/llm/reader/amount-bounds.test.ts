/*
 * Checks how limits on amounts are read from a question: words and signs are first turned into
 * digits, then bounds are read, and the same words can be cut from the text. Much of it is about
 * numbers that are no bounds, such as days, years, shares and counts. How amounts are written
 * depends on the current region, which is shared state.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { afterEach, test } from 'node:test'
import { setCurrentRegion } from '../../../src/budget/money/regions.ts'
import { readAmountBounds, withoutAmountBounds } from '../../../src/llm/reader/amount-bounds.ts'
import { amountsInDigits } from '../../../src/llm/reader/amount-words.ts'

/**
 * The months make 2025 and 2026 years of the ledger. So "over 2025" is a time, while "over 2000"
 * and "over $2025" are amounts.
 */
const context = { screenMonth: '2026-06', months: ['2026-06', '2025-11'] }

// The last test switches to another region, which would otherwise stay set.
afterEach(() => setCurrentRegion('US'))

test('a bound is an amount behind or before its word, inclusive where the words say so', () => {
  // A strict bound has no inclusive key at all. An exact amount is a range whose two ends are
  // equal, as with 9.99.
  for (const [question, bounds] of [
    ['purchases over $50', { minAmount: 50 }],
    ['at least 50 dollars', { minAmount: 50, minInclusive: true }],
    ['$20 or less', { maxAmount: 20, maxInclusive: true }],
    ['no more than $1,250.50', { maxAmount: 1250.5, maxInclusive: true }],
    ['over $20 and under $50', { minAmount: 20, maxAmount: 50 }],
    ['between $20 and $50', { minAmount: 20, minInclusive: true, maxAmount: 50, maxInclusive: true }],
    ['over 2000', { minAmount: 2000 }],
    ['payments from 20 to 60', { minAmount: 20, minInclusive: true, maxAmount: 60, maxInclusive: true }],
    ['$20-$30 purchases', { minAmount: 20, minInclusive: true, maxAmount: 30, maxInclusive: true }],
    ['charges of $9.99', { minAmount: 9.99, minInclusive: true, maxAmount: 9.99, maxInclusive: true }],
    ['payments of $50 or more', { minAmount: 50, minInclusive: true }],
    ['payments of $10-12', { minAmount: 10, minInclusive: true, maxAmount: 12, maxInclusive: true }],
    ['how many times did i go over $100', { minAmount: 100 }],
    ['over $2025', { minAmount: 2025 }],
  ] as const) {
    deepEqual(readAmountBounds(question, context), bounds, question)
  }
})

test('times, years of the ledger, shares and numbers of rows bound no amount', () => {
  // "From 10 to 20" could be days of a month and is left alone, unlike "from 20 to 60" above.
  for (const question of [
    'over the past 7 days',
    'over 7 days',
    'over 2025',
    'more than 5 purchases',
    'over 20%',
    'from march 3 up to 3/9',
    'purchases from 10 to 20',
  ]) {
    equal(readAmountBounds(question, context), null, question)
    // Where no bound is read, nothing may be cut either.
    equal(withoutAmountBounds(question, context), question)
  }
})

test('whether a total went over an amount is no question about single rows', () => {
  equal(readAmountBounds('did i spend more than $500 in april', context), null)
  equal(readAmountBounds('was i under $5000 in april', context), null)
  equal(
    readAmountBounds(
      'was my spending on gas and electric at costco in the last quarter more than $500',
      context,
    ),
    null,
  )
  equal(readAmountBounds('merchants where i spent more than $500', context), null)
  // "On anything" turns the question from the total to single charges, so the amount is a bound
  // again.
  deepEqual(readAmountBounds('did i spend more than $500 on anything', context), { minAmount: 500 })
})

test('amounts in words, in short and behind signs are those in digits', () => {
  // The last text stays as it is: ten has no currency, the plus joins two names, and the k belongs
  // to 401k. In the one before, the sign behind the 1 stands for ten thousand.
  for (const [text, digits] of [
    ['under ten dollars', 'under 10 dollars'],
    ['more than a hundred and fifty bucks', 'more than 150 bucks'],
    ['over $2.5k', 'over $2500'],
    ['purchases > 100', 'purchases over 100'],
    ['$100+ purchases', '$100 or more purchases'],
    ['over 1万円', 'over 10000 yen'],
    ['top ten purchases, costco + target, my 401k', 'top ten purchases, costco + target, my 401k'],
  ]) {
    equal(amountsInDigits(text), digits)
  }
})

test('amounts are read as the ledger writes them, and cut with their words', () => {
  setCurrentRegion('DE')
  // The first "über" has no amount behind it and binds nothing. The comma in 12,50 is a decimal
  // one in this region.
  deepEqual(readAmountBounds('über dm over €12,50', context), { minAmount: 12.5 })
  equal(withoutAmountBounds('50 € or more since april', context).trim(), 'since april')
})
