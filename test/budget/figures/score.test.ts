/*
 * Checks the cash flow score, from the curves that turn a figure into points up to the card with
 * its five pillars: bills, debt, buffer, discipline and history. The tests store rows and
 * accounts, let cashFlowScore read the ledger, and compare scores as well as the texts shown.
 * Since fewer than ten rows give a card without pillars, most tests begin with ten filler rows.
 * Dates are counted back from a fixed today, the last day of June.
 */
import { deepEqual, equal, match, partialDeepStrictEqual } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { addDays } from '../../../src/bridge/days.ts'
import { blendedScore, cashFlowScore } from '../../../src/budget/figures/score.ts'
import type { PillarKey, ScorePillar } from '../../../src/budget/figures/score-pillars.ts'
import {
  percentText,
  piecewiseLinear,
  scoreBand,
  scoreCurves,
} from '../../../src/budget/figures/score-scale.ts'
import { setAccount } from '../../../src/budget/ledger/accounts.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { type StoredRow, storeRow } from './stored-rows.ts'

const today = '2026-06-30'
process.env.ORVEL_TODAY = today
process.env.TZ = 'America/New_York'
openFreshLedger()
beforeEach(emptyLedger)

function storeMonthly(months: readonly string[], columns: StoredRow) {
  // The columns come last, so a date among them would replace the 10th of the month.
  for (const month of months) storeRow({ date: `${month}-10`, ...columns })
}

function pillar(key: PillarKey): ScorePillar {
  // The whole card is worked out anew on each call, so it sees the rows stored since the last one.
  // The pillar must exist, which takes at least ten rows.
  return cashFlowScore().pillars.find((each) => each.key === key)!
}

function values({ stats }: ScorePillar): string[] {
  return stats.map(({ value }) => value)
}

/** Ten rows that belong to no bill and no figure. */
function storeEnoughRows() {
  // Ten different names and amounts, so no merchant repeats and nothing looks like a bill. All are
  // on June 1st, so they add just one month of history.
  for (let count = 0; count < 10; count++)
    storeRow({ date: '2026-06-01', name: `ODD ${count}`, amount: -1 - count })
}

test('the curves are straight between their points and level beyond them', () => {
  for (const [curve, x, value] of [
    ['utilisation', 0, 92],
    ['utilisation', 0.2, 85],
    ['utilisation', 5, 10],
    ['buffer', -3, 5],
    ['buffer', 4.5, 90],
    ['buffer', 60, 100],
    ['savings', -0.25, 0],
  ] as const) {
    // Rounding to nine places drops the tiny errors of binary fractions, which exact comparison
    // would trip over.
    equal(Math.round(piecewiseLinear(scoreCurves[curve], x) * 1e9) / 1e9, value)
  }
  // A small negative share must read 0% and not -0%.
  deepEqual([0.347, -9.99, -0.001].map(percentText), ['35%', '-999%', '0%'])
  deepEqual([90, 89, 60, 59, 44].map(scoreBand), ['Exceptional', 'Strong', 'Stable', 'Building', 'At Risk'])
})

test('a pillar without a score leaves its weight to the others', () => {
  // 100 × 0.35 and 51 × 0.15 make 42.65. Divided by the weights that remain, 0.5, this is 85.3.
  // Counting the empty pillar as zero would give about 53.
  equal(
    blendedScore([
      { score: 100, weight: 0.35 },
      { score: null, weight: 0.3 },
      { score: 51, weight: 0.15 },
    ]),
    85,
  )
  equal(blendedScore([{ score: null, weight: 0.3 }]), null)
})

test('nine rows are too few to score', () => {
  for (let month = 1; month <= 5; month++) storeRow({ date: `2026-0${month}-10` })
  for (let count = 0; count < 4; count++) storeRow({ date: '2025-07-01' })
  // One day too old: the twelve months begin on July 1st. If it counted, there would be ten rows,
  // enough for a score, and seven months.
  storeRow({ date: '2025-06-30' })
  const card = cashFlowScore()
  partialDeepStrictEqual(card, { available: false, score: null, band: null, monthsOfData: 6, pillars: [] })
  match(card.reason!, /^Not enough history/)
})

test('without bills, balances and income only the history scores', () => {
  storeEnoughRows()
  storeMonthly(['2026-03', '2026-04'], {})
  const card = cashFlowScore()
  // The months are March, April and June. History is the only pillar with a score, so its 33 is
  // also the total.
  partialDeepStrictEqual(card, { available: true, reason: null, score: 33, band: 'At Risk', monthsOfData: 3 })
  deepEqual(
    card.pillars.map(({ key, score, band }) => [key, score, band]),
    [
      ['bills', null, 'na'],
      ['debt', null, 'na'],
      ['buffer', null, 'na'],
      ['discipline', null, 'na'],
      ['history', 33, 'weak'],
    ],
  )
  deepEqual(card.pillars.map(values), [
    ['0', '-', '$0 a month'],
    ['-', '-', '-'],
    ['-', '-', '$0 a month'],
    ['-', '-', '-'],
    ['3', '1', '12'],
  ])
})

test('a bill is measured by the charges that were due since its first one', () => {
  storeEnoughRows()
  const rent = { name: 'LANDLORD', category: 'Rent/Mortgage', amount: -900 }
  // Of these, 153, 123 and 33 days ago lie within the 182 days that are checked. The older three
  // fall outside, the nearest by one day.
  for (const daysAgo of [243, 213, 183, 153, 123, 33]) storeRow({ ...rent, date: addDays(today, -daysAgo) })
  // While the file of June is not imported, nobody knows that its rent is missing.
  equal(values(pillar('bills'))[1], '75%')
  // Until now the last row was of June 1st, when four rents were due and three had come. This row
  // shows that the ledger reaches the end of June, so a fifth one is due.
  storeRow({ date: today })
  // Of the 182 days that are checked, 153 have passed since the first charge: five were due, three came.
  partialDeepStrictEqual(pillar('bills'), {
    score: 50,
    headline: '1 recurring bill, 60% arriving on schedule',
  })
  deepEqual(values(pillar('bills')), ['1', '60%', '$900 a month'])
})

test('what the bills come to a month goes by their last prices', () => {
  storeEnoughRows()
  const phone = { name: 'PHONE CO', category: 'Phone' }
  for (const [daysAgo, amount] of [
    [90, -20],
    [60, -20],
    [30, -25],
  ])
    storeRow({ ...phone, amount, date: addDays(today, -daysAgo) })
  // What came back is no price.
  storeRow({ ...phone, amount: 24, date: addDays(today, -29) })
  // Neither the mean of the three prices, about 21.67, nor the newer refund of 24 is used.
  equal(values(pillar('bills'))[2], '$25 a month')
})

test('a bill last seen 53 days ago still runs, and a quarterly one is none', () => {
  storeEnoughRows()
  const rent = { name: 'LANDLORD', category: 'Rent/Mortgage', amount: -900 }
  for (const daysAgo of [113, 83, 53]) storeRow({ ...rent, date: addDays(today, -daysAgo) })
  for (const daysAgo of [200, 109, 18])
    storeRow({ name: 'WATER CO', amount: -60, date: addDays(today, -daysAgo) })
  storeRow({ date: today })
  equal(values(pillar('bills'))[0], '1')
  // Only an account that has gone on shows that it has ended.
  storeRow({ date: addDays(today, 1) })
  // A day later the rent was last seen 54 days ago and no longer runs. Without a bill left, the
  // pillar has no score.
  equal(cashFlowScore(addDays(today, 1)).pillars[0].score, null)
})

test('debt is weighed by the cards’ limits and by what loans take of the income', () => {
  storeEnoughRows()
  setAccount('No limit', 'credit', 300)
  // A card without a limit has no utilisation, so its 300 is shown as owed but cannot be scored.
  equal(pillar('debt').score, null)
  deepEqual(values(pillar('debt')), ['-', '-', '$300'])

  storeMonthly(['2026-03', '2026-04', '2026-05'], {})
  storeRow({ category: 'Wages', type: 'income', amount: 2000, date: '2026-05-01' })
  partialDeepStrictEqual(pillar('debt'), {
    score: 100,
    headline: 'No loan payments: 0% of income goes to debt',
  })

  // 200 over two whole months is 100 a month; the one with income had 2,000. The card payment is no loan.
  storeMonthly(['2026-05', '2026-06'], { category: 'Car Payment', amount: -200 })
  storeMonthly(['2026-05', '2026-06'], { category: 'Credit Card Payment', amount: -800 })
  equal(pillar('debt').headline, '5% of income goes to debt payments')
  // The debt is negative here and was positive above, and both read as money owed. Only this card
  // enters the 40%, 800 of 2,000, because the other has no limit to compare with.
  setAccount('Card', 'credit', -800, 2000)
  const both = pillar('debt')
  partialDeepStrictEqual(both, {
    score: 76,
    headline: '40% card utilisation, 5% of income to debt',
  })
  match(both.detail, /^Your cards carry \$800 against \$2,000 of limits.* Over the last six months you paid/)
  match(both.improve, /^Bring the card below 30%/)
})

test('overdrawn accounts do not read as money held', () => {
  storeEnoughRows()
  storeRow({ category: 'Groceries', amount: -1000 })
  setAccount('Checking', 'checking', -1500)
  setAccount('Savings', 'savings', 499.6)
  // The balances come to -1,000.40. That is -1.0 months at 1,000 a month, and the curve gives its
  // lowest value, 5, to a buffer below zero.
  const { score, detail, headline } = pillar('buffer')
  deepEqual([score, headline], [5, '-1.0 months of expenses in cash'])
  match(detail, /^You hold -\$1,000 across/)
  deepEqual(values(pillar('buffer')), ['-1.0 mo', '-$1,000', '$1,000 a month'])
})

test('discipline is the income kept, the months in the black and a steady outflow', () => {
  storeEnoughRows()
  // With a row in March, the ledger knows April from its first day, so April counts as a whole
  // month.
  storeRow({ date: '2026-03-10' })
  storeRow({ category: 'Groceries', date: '2026-04-10', amount: -500 })
  storeRow({ category: 'Wages', type: 'income', date: '2026-04-10', amount: 400 })
  // Keeps -25%, no month in the black, no spread: 0 + 0 + 20.
  partialDeepStrictEqual(pillar('discipline'), {
    score: 20,
    headline: 'Keeping 0% of income, 0% of months positive',
  })
  deepEqual(values(pillar('discipline')), ['-25%', '0%', '0%'])

  storeRow({ category: 'Wages', type: 'income', date: '2026-05-10', amount: 2000 })
  storeRow({ category: 'Groceries', date: '2026-05-10', amount: -1500 })
  // Keeps 400 of 2,400; one of two months; 500 and 1,500 spread by half of their mean: 42 + 15 + 8.
  equal(pillar('discipline').score, 65)
  // 400 of 2,400 is 16.7%. The outflows of 500 and 1,500 each lie 500 from their mean of 1,000,
  // hence the 50%.
  deepEqual(values(pillar('discipline')), ['17%', '50%', '50%'])
})

test('a Japanese window gets its score in Japanese, the bands by the same keys', () => {
  storeEnoughRows()
  process.env.ORVEL_UI_LANG = 'ja'
  const { pillars, band } = cashFlowScore()
  process.env.ORVEL_UI_LANG = 'en'
  // The label and headline are translated, but the band stays an English key. The escape is a word
  // joiner, an invisible character that forbids a line break at that place; written out, it can be
  // seen in the source.
  deepEqual(
    [pillars[4].label, pillars[4].headline, band],
    ['続けてきた期間', '明細1か\u2060月分の記録', 'At Risk'],
  )
})
