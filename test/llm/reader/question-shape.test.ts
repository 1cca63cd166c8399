/*
 * Tests the small readers that each take one trait from the bare text of a question: the grouping,
 * the aggregate, the number of rows and the place in a ranking. They need no ledger and no date,
 * which makes a failure here easier to place than one in a whole worksheet.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { normalizeGroupingWords, readDimensionWord, readGroupBy } from '../../../src/llm/reader/grouping.ts'
import { readAggregate, readLimit, readOrdinalRank } from '../../../src/llm/reader/ranking.ts'

test('what a question wants its rows gathered by', () => {
  for (const [question, grouping] of [
    ['how much did i spend in may', 'none'],
    ['show me everything in may', 'transaction'],
    ['my biggest purchase', 'transaction'],
    ['the largest amount i paid', 'transaction'],
    ['did they charge me every time', 'none'],
    ['which month was the highest', 'month'],
    ['which month did i pay the most for purchases', 'month'],
    ['which purchases did i make in may', 'transaction'],
    ['spending over time', 'month'],
    ['top 5 stores', 'merchant'],
    ['who do i pay the most', 'merchant'],
    ['where do i buy shoes', 'merchant'],
    ['by account', 'account'],
    ['what did i spend the most on', 'category'],
    ['where did most of my money go', 'category'],
  ] as const) {
    // The scope is everything and the measure is spending, so the wording alone decides the
    // grouping.
    equal(readGroupBy(question, { kind: 'all' }, 'spend'), grouping, question)
  }
  // Within a category the next step down is its merchants. A count is a single figure, so 'show
  // all purchases' stays ungrouped when the metric is 'count'.
  const groceries = { kind: 'category', name: 'Groceries' } as const
  equal(readGroupBy('break it down', groceries, 'spend'), 'merchant')
  equal(readGroupBy('show all purchases', { kind: 'all' }, 'count'), 'none')
  equal(
    normalizeGroupingWords('spending for each category, broken down by stores'),
    'spending by category, by store',
  )
})

// Number matters: 'biggest expense' is one row and gives max, 'biggest expenses' is a list and
// stays total. 'more than usual' is a comparison and no average.
test('the sum, an average, the biggest or the smallest', () => {
  for (const [question, aggregate] of [
    ['biggest expenses this month', 'total'],
    ['biggest expense this month', 'max'],
    ['what did i spend the least on', 'min'],
    ['what do i usually spend on gas', 'average'],
    ['did i spend more than usual', 'total'],
    ['the most i spent in a month', 'max'],
    ['second smallest charge', 'min'],
    ['which month was the cheapest', 'min'],
    ['which category grew the most', 'total'],
  ]) {
    equal(readAggregate(question), aggregate, question)
  }
})

// The limit is capped, so top 40 gives 25, and it is 8 when no count is named. The year in 'in
// 2026' is no count.
test('how many rows, and which place in a ranking', () => {
  deepEqual(
    ['top three merchants', 'my 12 biggest', 'top 40 merchants', 'my last 5 purchases', 'in 2026'].map(
      readLimit,
    ),
    [3, 12, 25, 5, 8],
  )
  deepEqual(['second biggest purchase', 'number 3 largest', 'two months ago'].map(readOrdinalRank), [
    2,
    3,
    null,
  ])
})

test('a month named as a time is no dimension', () => {
  deepEqual(
    ['by month', 'this month', 'two months ago', 'the stores', 'purchases', 'groceries'].map(
      readDimensionWord,
    ),
    ['month', null, null, 'merchant', 'transaction', null],
  )
})
