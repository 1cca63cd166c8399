/*
 * Checks the figures that `chatFacts` gathers about a month, which month it takes when none is
 * named, and that asking changes no plan. The tests write rows, plans and accounts into one shared
 * ledger, emptied before each of them, and read the facts back.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { carryPlans } from '../../src/budget/figures/plan-carry.ts'
import { setIncome, setPlanned } from '../../src/budget/figures/plan-lines.ts'
import { setAccount } from '../../src/budget/ledger/accounts.ts'
import { chatFacts } from '../../src/payloads/chat-facts.ts'
import { rememberMonth } from '../../src/payloads/fragments.ts'
import { idOf, storeRow } from '../budget/figures/stored-rows.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'

// Fixes the running month and how much of it is left: on June 10, 20 of 30 days remain.
process.env.ORVEL_TODAY = '2026-06-10'
openFreshLedger()
beforeEach(emptyLedger)

test('the facts of a month come with those of the month before', () => {
  setAccount('Checking', 'checking', 600)
  setAccount('Card', 'credit', -80, 500)
  storeRow({ date: '2026-05-01', category: 'Parking', amount: -200 })
  storeRow({ date: '2026-06-02', category: 'Wages', type: 'income', amount: 1000 })
  storeRow({ category: 'Groceries', amount: -100 })
  storeRow({ category: 'Car Payment', amount: -300 })
  setIncome('2026-06', 1000)
  setPlanned('2026-06', idOf('Groceries'), { plannedAmount: 400 })

  const { categories, accounts, previous, projectedSpend, ...facts } = chatFacts('2026-06')!
  // The car payment is in `outflow`, 100 + 300 = 400, but neither in `spent` nor among the
  // unplanned. The savings rate leaves it out as well: (1000 − 100) / 1000 is 90 %. `liquidCash`
  // is the checking balance alone, without the card's debt.
  deepEqual(facts, {
    month: '2026-06',
    monthLabel: 'June 2026',
    planned: 400,
    spent: 100,
    remaining: 300,
    isPartial: true,
    besidePlan: 0,
    unplanned: [],
    over: [],
    daysRemaining: 20,
    income: 1000,
    plannedIncome: 1000,
    outflow: 400,
    refundCredit: 0,
    savingsRate: 90,
    runwayMonths: 3,
    liquidCash: 600,
    inProgress: true,
  })
  // Only Groceries was given a plan; its group shows the sum of its members, here the same
  // figures.
  deepEqual(categories, [
    { name: 'Food & Dining', planned: 400, spent: 100, remaining: 300, percentUsed: 25, isGroup: true },
    {
      ...{ name: 'Groceries', planned: 400, spent: 100, remaining: 300, percentUsed: 25 },
      ...{ isGroup: false, group: 'Food & Dining' },
    },
  ])
  deepEqual(accounts, [
    { name: 'Checking', kind: 'checking', balance: 600, creditLimit: null },
    { name: 'Card', kind: 'credit', balance: -80, creditLimit: 500 },
  ])
  deepEqual(previous, {
    month: '2026-05',
    monthLabel: 'May 2026',
    spent: 200,
    income: 0,
    categories: [
      { name: 'Transportation', spent: 200, isGroup: true },
      { name: 'Parking', spent: 200, isGroup: false },
    ],
  })
})

test('without a month the facts are those of the month looked at last', () => {
  // With an empty ledger the running month has no facts when it is named, but it is what a call
  // without a month falls back to.
  equal(chatFacts('2026-06'), null)
  equal(chatFacts()?.month, '2026-06')
  storeRow({ date: '2026-04-03', category: 'Parking' })
  storeRow({ date: '2026-05-03', category: 'Parking' })
  rememberMonth('2026-04')
  const facts = chatFacts()!
  // No rows come before April, so there is no previous month, and without income or accounts the
  // rates and the cash are null rather than 0.
  deepEqual([facts.month, facts.previous, facts.inProgress], ['2026-04', null, false])
  deepEqual([facts.savingsRate, facts.runwayMonths, facts.liquidCash], [null, null, null])
  equal(chatFacts('2026-03'), null)
  // The running month has a plan before it has rows.
  equal(chatFacts('2026-06')?.spent, 0)
})

test('the facts of a month that was looked at hold its plan, and change nothing', () => {
  for (const month of ['2026-04', '2026-05', '2026-06']) {
    storeRow({ date: `${month}-03`, category: 'Groceries', amount: -100 })
  }
  // April spends 100 of its 150 and may hand the rest on.
  setPlanned('2026-04', idOf('Groceries'), { plannedAmount: 150, rolloverEnabled: true })
  // June has no plan until plans are carried, and asking for its facts must not carry them.
  equal(chatFacts('2026-06')?.planned, 0)
  carryPlans('2026-06')
  // The 200 are the plan of 150 and the 50 that one month leaves, not the 100 of two.
  equal(chatFacts('2026-06')?.planned, 200)
})
