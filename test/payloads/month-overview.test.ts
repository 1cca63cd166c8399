/*
 * Checks the overview of a single month: its groups with their plans and carried amounts, its
 * pace, and what is scheduled, pending or left out. Rows and plans go into one shared ledger,
 * emptied before each test, and `monthOverview` is asked afterwards. Today is held at 10 June
 * 2026, so May, June and July stand for a month that is over, one that is running and one to come.
 * Some tests also hold the overview against the analysis and the chat's facts, which must agree
 * with it.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { carryPlans } from '../../src/budget/figures/plan-carry.ts'
import { setPlanned } from '../../src/budget/figures/plan-lines.ts'
import { sum } from '../../src/budget/figures/spending.ts'
import { setAccountsCurrency } from '../../src/budget/ledger/account-currencies.ts'
import { updateCategory } from '../../src/budget/ledger/category-changes.ts'
import { roundMoney } from '../../src/budget/money/money-format.ts'
import { recordExchange, removeConnection } from '../../src/connected/connections.ts'
import { chatFacts } from '../../src/payloads/chat-facts.ts'
import { monthAnalysis } from '../../src/payloads/month-analysis.ts'
import { monthOverview } from '../../src/payloads/month-overview.ts'
import { idOf, storeRow } from '../budget/figures/stored-rows.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'

process.env.ORVEL_TODAY = '2026-06-10'
openFreshLedger()
beforeEach(emptyLedger)

/**
 * Rollover is switched on for every plan made here, so what is unspent can be carried once
 * `carryPlans` runs.
 */
function plan(month: string, category: string, plannedAmount: number, alertThreshold?: number) {
  setPlanned(month, idOf(category), { plannedAmount, alertThreshold, rolloverEnabled: true })
}

test('a group without a plan of its own has the sum of its categories', () => {
  plan('2026-04', 'Phone', 10)
  plan('2026-06', 'Phone', 90)
  plan('2026-06', 'Water', 50)
  plan('2026-06', 'Shopping', 200)
  plan('2026-06', 'Clothing', 30)
  storeRow({ category: 'Phone', amount: -60 })
  storeRow({ category: 'Clothing', amount: -40 })
  // April's untouched 10 for the phone is brought forward here, past a May without a plan, and has
  // to be in place before the overview is read. It makes 100 of the 90 planned for June.
  carryPlans('2026-06')
  const { groups } = monthOverview('2026-06')
  // What a plan looks like with nothing of its own and nothing carried. It is spread first where a
  // later key has to replace one of its values.
  const none = { base: 0, carried: 0, eligibleCarry: 0, rolloverEnabled: false }
  // Ids and looks are taken off, so that the comparison is about amounts.
  const shown = groups.map(({ color, icon, categoryId, children, ...group }) => ({
    ...group,
    children: children.map(({ id, color, ...child }) => child),
  }))
  // Bills have no plan of their own: 100 for the phone and 50 for water make 150, and 60 spent is
  // 40% of it. Shopping has its own 200, to which the 30 for clothes are not added, so 40 spent is
  // 20%. Clothing itself is 10 over while its group is still well within its plan.
  deepEqual(shown, [
    {
      ...{
        name: 'Bills & Utilities',
        planned: 150,
        ...none,
        spent: 60,
        left: 90,
        counted: null,
        percentUsed: 40,
      },
      status: 'ok',
      children: [
        {
          ...{ name: 'Phone', spent: 60, planned: 100, base: 90, carried: 10, eligibleCarry: 10 },
          ...{ remaining: 40, rolloverEnabled: true },
        },
        { name: 'Water', spent: 0, planned: 50, remaining: 50, ...none, base: 50, rolloverEnabled: true },
      ],
    },
    {
      ...{ name: 'Shopping', planned: 200, ...none, base: 200, rolloverEnabled: true },
      ...{ spent: 40, left: 160, counted: null, percentUsed: 20, status: 'ok' },
      children: [
        {
          name: 'Clothing',
          spent: 40,
          planned: 30,
          remaining: -10,
          ...none,
          base: 30,
          rolloverEnabled: true,
        },
      ],
    },
  ])
})

test('the status follows the threshold of the group', () => {
  // The warning begins between 79.5% and 85% for a threshold of 80, and 85% is still fine for one
  // of 90. Exactly 100% only warns; 100.5% is over. Without a planned amount there is no share to
  // compute, so it reads 0 and the status is none.
  for (const [planned, spent, threshold, percentUsed, status] of [
    [0, 170, 80, 0, 'none'],
    [200, 159, 80, 79.5, 'ok'],
    [200, 170, 80, 85, 'warn'],
    [200, 170, 90, 85, 'ok'],
    [200, 200, 80, 100, 'warn'],
    [200, 201, 80, 100.5, 'over'],
  ] as const) {
    // All the cases run within one test, so the hook does not clear the ledger between them.
    emptyLedger()
    plan('2026-06', 'Shopping', planned, threshold)
    storeRow({ category: 'Clothing', amount: -spent })
    const [group] = monthOverview('2026-06').groups
    deepEqual([group.percentUsed, group.status], [percentUsed, status])
  }
})

test('an overview tells the days that are over from those to come', () => {
  storeRow({ date: '2026-05-01', category: 'Groceries', amount: -50 })
  storeRow({ date: '2026-06-02', category: 'Groceries', amount: -30, pending: 1 })
  storeRow({ date: '2026-06-20', category: 'Groceries', amount: -500 })
  storeRow({ date: '2026-06-03', category: 'Credit Card Payment', amount: -80 })
  plan('2026-06', 'Groceries', 60)

  const { pace, totals, summary, ...june } = monthOverview('2026-06')
  equal(june.monthLabel, 'June 2026')
  // The 500 dated 20 June has not happened yet and the card payment is no spending, which leaves
  // the pending 30.
  deepEqual([totals.spend, summary.totals.spent], [30, 30])
  deepEqual(june.scheduled, { count: 1, amount: 500 })
  deepEqual(june.pending, { count: 1, amount: 30 })
  deepEqual(june.unpairedCards, { count: 1, amount: 80 })
  // A third of the month is gone, and all of May took no more than 50.
  deepEqual([pace.projectedSpend, pace.running], [50, true])
  deepEqual(pace.lastMonthByNow, { month: '2026-05', day: 10, amount: 50, difference: -20 })
  // The dots end with what has been spent by today, so the 500 to come is not among them.
  deepEqual(pace.dots?.thisMonth.days.at(-1), [30])

  const may = monthOverview('2026-05').pace
  deepEqual([may.running, may.lastMonthByNow, may.dots?.lastMonth], [false, null, null])
  const july = monthOverview('2026-07')
  // A month that has not begun has no dots, and all of its 31 days remain.
  deepEqual([july.pace.dots, july.pace.daysRemaining, july.groups, july.scheduled.count], [null, 31, [], 0])
})

test('money in another currency is named, and only where there is some', () => {
  storeRow({ date: '2026-05-05', category: 'Groceries', amount: -5, account: 'Konto' })
  storeRow({ date: '2026-06-11', category: 'Groceries', amount: -5, account: 'Konto' })
  setAccountsCurrency(['Konto'], 'SEK')
  const [entry] = monthOverview('2026-05').leftOut ?? []
  deepEqual([entry.currency, entry.style.currency, entry.out], ['SEK', 'SEK', 5])
  // June's row in kronor is dated tomorrow. The key itself must be missing, which comparing the
  // value with undefined would not show.
  equal('leftOut' in monthOverview('2026-06'), false)
})

test('an overview tells of the charges that have been pending for long, and of no others', () => {
  recordExchange({ connectionId: 'harbor', accounts: [{ account_id: 'a', name: 'Checking' }] })
  const pending = { account: 'Bank Checking', pending: 1 }
  storeRow({ date: '2026-06-08', ...pending })
  storeRow({ date: '2026-06-02', ...pending, is_internal: 1 })
  equal('pendingStale' in monthOverview('2026-06'), false)
  storeRow({ date: '2026-06-04', ...pending })
  const june = monthOverview('2026-06')
  // Two days of waiting are not long, six are. The internal row has waited longest but is in
  // neither count, so two charges are pending and one is stale.
  deepEqual([june.pending.count, june.pendingStale], [2, { count: 1, days: 6 }])
  // The connection was recorded by this test, so the test takes it away again.
  removeConnection('harbor')
})

test('one target is held against its own category, and the month against the forecast', () => {
  plan('2026-06', 'Coffee Shops', 500)
  const rent = { category: 'Rent/Mortgage', merchant: 'Larkspur', amount: -2400 }
  for (const date of ['2026-05-01', '2026-06-01']) storeRow({ ...rent, date })
  storeRow({ date: '2026-06-09', category: 'Coffee Shops', amount: -89.89 })
  const { figures, pace, summary } = monthOverview('2026-06')
  const { spent, planned, hasPlan, wholePlan, isOver, gap } = figures
  // Rent has no plan, so there is no plan for the whole month, and the gap is that of coffee
  // alone: 500 less 89.89. All spending is still shown, 2489.89.
  deepEqual([spent, planned, hasPlan, wholePlan, isOver, gap], [2489.89, 500, true, null, false, 410.11])
  const { months, budgetTotal } = monthAnalysis('2026-06').projection
  // The pace keeps the cents, while the projection gives whole amounts, hence 2490. One target is
  // not taken as a budget for the month.
  deepEqual([pace.projectedSpend, months[3].total, budgetTotal], [2489.89, 2490, null])
  equal(chatFacts('2026-06')?.projectedSpend, pace.projectedSpend)

  plan('2026-06', 'Rent/Mortgage', 2400)
  const whole = monthOverview('2026-06').figures
  // With the rent planned as well, the plan is whole: 2900 less 2489.89 leaves the same 410.11.
  deepEqual([whole.wholePlan, whole.gap], [2900, 410.11])
  // This summary was read before the rent had its plan, so it counts just the coffee as planned
  // spending.
  equal(summary.totals.plannedSpent, 89.89)
})

test('what the groups have left adds up to what the month has', () => {
  // Each call checks the sum as well as returning the list. A group with nothing to compare has
  // null and adds nothing.
  const left = () => {
    const { groups, summary } = monthOverview('2026-06')
    equal(roundMoney(sum(groups.map(({ left }) => left ?? 0))), summary.totals.remaining)
    return groups.map(({ name, left }) => [name, left])
  }
  storeRow({ date: '2026-06-01', category: 'Rent/Mortgage', amount: -2400 })
  storeRow({ date: '2026-06-02', category: 'Events & Concerts', amount: -29.5 })
  storeRow({ date: '2026-06-03', category: 'Streaming', amount: -15.49 })
  deepEqual(monthOverview('2026-06').groups[0].left, null)
  // Nobody has spent the rent of a target for films.
  plan('2026-06', 'Streaming', 30)
  // Streaming has 30 less 15.49 left. The concert, in the same group but without a target, is not
  // held against it.
  deepEqual(left(), [
    ['Housing', null],
    ['Entertainment', 14.51],
  ])
  plan('2026-06', 'Rent/Mortgage', 2400)
  storeRow({ date: '2026-06-04', category: 'Parking', amount: -5 })
  // Now that the rent is planned, spending without a target counts too: the concert takes
  // entertainment to 30 less 44.99, and parking stands at -5 against no plan.
  deepEqual(left(), [
    ['Housing', 0],
    ['Entertainment', -14.99],
    ['Transportation', -5],
  ])
  // What is planned for no spending is in no total, wherever it stands.
  plan('2026-06', 'Car Payment', 290)
  updateCategory(idOf('Car Payment'), { parentId: idOf('Transportation') })
  plan('2026-06', 'Shopping', 80)
  updateCategory(idOf('Shopping'), { excludeFromBudget: true })
  // The 290 for the car does not lift transportation above -5, even from within that group.
  // Shopping, now excluded, shows null despite its 80.
  deepEqual(left(), [
    ['Housing', 0],
    ['Entertainment', -14.99],
    ['Transportation', -5],
    ['Shopping', null],
  ])
})
