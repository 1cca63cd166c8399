/*
 * Checks how spending builds up day by day within a month, and when another month may be held
 * against it. The daily series are compared with totals worked out separately from the same rows,
 * so the two ways of counting cannot drift apart. The later tests are about whether the ledger
 * knows a month whole: they add one row at a time and ask again, so the order of their steps
 * matters.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { spendRows } from '../../../src/budget/figures/ledger-rows.ts'
import { monthPace, paceDots, spendLastMonthByNow } from '../../../src/budget/figures/pace.ts'
import { monthSpend, spendTotal } from '../../../src/budget/figures/spending.ts'
import { comparableMonthBefore, ledgerReachesBack } from '../../../src/budget/figures/whole-months.ts'
import { setAccountsCurrency } from '../../../src/budget/ledger/account-currencies.ts'
import { setAccount } from '../../../src/budget/ledger/accounts.ts'
import { roundMoney } from '../../../src/budget/money/money-format.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { idOf, storeRow } from './stored-rows.ts'

process.env.ORVEL_TODAY = '2026-06-10'
openFreshLedger()
beforeEach(emptyLedger)

test('a month tells how much of it is gone', () => {
  // On June 10, ten of thirty days are gone, which makes 33.33 percent and leaves 20. A past month
  // is complete, and one to come has all its days left.
  for (const [month, dayProgress, daysRemaining] of [
    ['2026-05', 100, 0],
    ['2026-06', 33.33, 20],
    ['2026-07', 0, 31],
  ] as const) {
    deepEqual(monthPace(month), { dayProgress, daysRemaining })
  }
})

test('the last day of every series is the total of the month, to the cent', () => {
  const categories = ['Groceries', 'Coffee Shops', 'Clothing', 'Electronics', 'Other', 'Car Payment']
  // The rows look scattered but are the same in every run. Days run from 1 to 30 and amounts from
  // -40 to 9.99, so refunds occur, and rows without a category and transfers are mixed in.
  for (let index = 0; index < 400; index++) {
    const month = index % 2 ? '2026-05' : '2026-06'
    storeRow({
      date: `${month}-${String(1 + ((index * 7) % 30)).padStart(2, '0')}`,
      category: index % 11 === 0 ? undefined : categories[index % categories.length],
      amount: ((index * 7919) % 5000) / 100 - 40,
      type: index % 13 === 0 ? 'transfer' : 'expense',
    })
  }
  // An odd index gives an even day, so the first row of May above is on the 2nd. Without this one
  // the ledger would not reach back to May 1, and there would be no last month to compare.
  storeRow({ date: '2026-04-30' })
  const dots = paceDots('2026-06')!
  for (const [month, ofDots] of [
    ['2026-06', dots.thisMonth.days],
    ['2026-05', dots.lastMonth!.days],
  ] as const) {
    // June has rows after the 10th too, so the two sides agree only if both stop at today. A group
    // that has dots but no spending in this month counts as 0.
    const { byParent } = monthSpend(month)
    deepEqual(
      ofDots.at(-1),
      dots.groups.map(({ id }) => roundMoney(byParent.get(Number(id)) ?? 0)),
    )
    // Each day is what the rows up to it come to by themselves.
    for (const [index, groups] of ofDots.entries()) {
      const rows = spendRows(`${month}-01`, `${month}-${String(index + 1).padStart(2, '0')}`)
      equal(roundMoney(groups.reduce((one, other) => one + other)), spendTotal(rows))
    }
  }
  // The running month ends at today, while the month before is shown in full.
  deepEqual([dots.thisMonth.days.length, dots.lastMonth!.days.length], [10, 31])
  equal(spendLastMonthByNow('2026-06')!.amount, spendTotal(spendRows('2026-05-01', '2026-05-10')))
})

test('the dots name each group with spending in either month, the largest first', () => {
  storeRow({ date: '2026-05-01', category: 'Parking', amount: -80 })
  storeRow({ date: '2026-05-31', category: 'Clothing', amount: -90 })
  storeRow({ date: '2026-06-02', category: 'Coffee Shops', amount: -4 })
  storeRow({ date: '2026-06-03', category: 'Groceries', amount: -6 })
  storeRow({ date: '2026-06-03', category: 'Doctor', amount: 6 })
  storeRow({ date: '2026-06-11', category: 'Groceries', amount: -99 })
  const dots = paceDots('2026-06')!
  // Food comes first with 10 in June although the others spent 80 and 90 in May, so the running
  // month decides before the last one. The doctor's group is missing because money only came back,
  // and the 99 of June 11 lies after today.
  deepEqual(
    dots.groups.map(({ id, name }) => [id, name]),
    ['Food & Dining', 'Shopping', 'Transportation'].map((name) => [String(idOf(name)), name]),
  )
  // Each day holds the sum so far, in the order of the groups: food stands at 4 on the 2nd, at 10
  // on the 3rd, and stays there.
  deepEqual(dots.thisMonth.days.slice(0, 4), [
    [0, 0, 0],
    [4, 0, 0],
    [10, 0, 0],
    [10, 0, 0],
  ])
  deepEqual(dots.lastMonth!.days.at(-1), [0, 90, 80])

  const past = paceDots('2026-05')!
  deepEqual([past.thisMonth.days.length, past.lastMonth], [31, null])
  equal(paceDots('2026-07'), null)
  for (const month of ['2026-05', '2026-07']) {
    equal(spendLastMonthByNow(month), null)
  }
})

test('the dots show what was spent by a day, also where all of it came back later', () => {
  storeRow({ date: '2026-06-02', category: 'Clothing', amount: -80 })
  storeRow({ date: '2026-06-04', category: 'Clothing', amount: 80 })
  // The group nets to nothing by today, but dropping it would hide that 80 was gone for two days.
  deepEqual(paceDots('2026-06')!.thisMonth.days.slice(0, 4), [[0], [80], [80], [0]])
})

test('a long month is held against the whole of a short one', () => {
  storeRow({ date: '2026-01-31' })
  for (const date of ['2026-02-15', '2026-02-28', '2026-03-01']) storeRow({ date, category: 'Groceries' })
  storeRow({ date: '2026-03-31' })
  // February has no 31st, so its last day, the 28th, stands in, and both of its rows count: 10 -
  // 20 = -10. By the 15th there is one row on each side, and the difference is 0.
  deepEqual(spendLastMonthByNow('2026-03', '2026-03-31'), {
    ...{ month: '2026-02', day: 28, amount: 20, difference: -10 },
  })
  deepEqual(spendLastMonthByNow('2026-03', '2026-03-15'), {
    ...{ month: '2026-02', day: 15, amount: 10, difference: 0 },
  })
})

test('a month is compared only with one that the ledger knows whole', () => {
  equal(ledgerReachesBack('2026-05-01', '2026-06-30'), false)
  // The row is early enough but belongs to an account in another currency, so it does not prove
  // that the ledger reaches back. The one on May 2 comes a day too late.
  storeRow({ date: '2026-04-01', account: 'Abroad' })
  setAccountsCurrency(['Abroad'], 'SEK')
  storeRow({ date: '2026-05-02' })
  equal(ledgerReachesBack('2026-05-01', '2026-06-30'), false)
  equal(paceDots('2026-06')!.lastMonth, null)
  equal(spendLastMonthByNow('2026-06'), null)

  // A deleted row still shows that the ledger was kept on that day, so it counts as proof here
  // although it would not count as spending.
  storeRow({ date: '2026-05-01', is_deleted: 1 })
  equal(ledgerReachesBack('2026-05-01', '2026-06-30'), true)
  // Neither an account kept by hand that starts in the middle nor a linked one in another currency
  // changes the answer. The linked account below does, until it has a row on the first day itself.
  storeRow({ date: '2026-05-20', account: 'By Hand' })
  storeRow({ date: '2026-05-20', account: 'Abroad', source: 'plaid' })
  equal(ledgerReachesBack('2026-05-01', '2026-06-30'), true)
  storeRow({ date: '2026-05-20', account: 'Linked', source: 'plaid' })
  equal(ledgerReachesBack('2026-05-01', '2026-06-30'), false)
  // A bank that is linked later takes nothing from the months before.
  equal(ledgerReachesBack('2026-05-01', '2026-05-19'), true)
  storeRow({ date: '2026-05-01', account: 'Linked' })
  equal(ledgerReachesBack('2026-05-01', '2026-06-30'), true)
  // While the last bank file is missing, June would look thrifty.
  equal(comparableMonthBefore('2026-06'), null)
  equal(comparableMonthBefore('2026-07'), null)
  storeRow({ date: '2026-06-09' })
  equal(comparableMonthBefore('2026-06'), '2026-05')
  // June is not over.
  equal(comparableMonthBefore('2026-07'), null)
})

test('a month whose last bank file ends in the middle of it is held against none', () => {
  // April also has nothing after the 10th, but rows of May follow it, so it is not cut short. May
  // is the end of the ledger: stopping on the 18th is too early, and the 24th is near enough to
  // its end.
  for (const date of ['2026-02-28', '2026-03-31', '2026-04-10', '2026-05-18']) storeRow({ date })
  equal(comparableMonthBefore('2026-05'), null)
  equal(comparableMonthBefore('2026-04'), '2026-03')
  storeRow({ date: '2026-05-24' })
  equal(comparableMonthBefore('2026-05'), '2026-04')
})

test('a running month is held against none while the next file of a card is missing', () => {
  setAccount('Card', 'credit', 0)
  storeRow({ date: '2026-05-01', amount: -900 })
  storeRow({ date: '2026-06-01', amount: -900 })
  storeRow({ date: '2026-06-09' })
  storeRow({ date: '2026-05-04', amount: -60, account: 'Card' })
  // It pays for little, and may lie unused.
  equal(comparableMonthBefore('2026-06'), '2026-05')
  // With this row the card has paid 120 of 1,020 in May instead of 60 of 960. Now its silence in
  // June could hide real spending, so there is no comparison until a June row of the card arrives.
  storeRow({ date: '2026-05-09', amount: -60, account: 'Card' })
  equal(comparableMonthBefore('2026-06'), null)
  storeRow({ date: '2026-06-04', account: 'Card' })
  equal(comparableMonthBefore('2026-06'), '2026-05')
})
