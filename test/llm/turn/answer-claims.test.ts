/*
 * Checks how the figures of a month, a briefing, a repeating charge and a typed question become
 * labelled claims. Values are looked up by label and compared in order, so an extra, missing or
 * swapped value fails. The month's facts are a fixed object, while the briefing is worked out from
 * rows stored in a fresh ledger once today's date is set.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { monthBriefing } from '../../../src/budget/figures/briefing.ts'
import type { Claim } from '../../../src/budget/query/query-records.ts'
import { factsClaims, questionClaims } from '../../../src/llm/turn/answer-claims.ts'
import { briefingClaims, streamClaims } from '../../../src/llm/turn/steps/briefing-claims.ts'
import type { ChatFacts } from '../../../src/payloads/chat-facts.ts'
import { storeRow } from '../../budget/figures/stored-rows.ts'
import { openFreshLedger } from '../../budget/fresh-ledger.ts'

/**
 * This month is over and 100 past its plan, and its null fields leave nothing to claim. Pets is
 * absent from the previous month, so it is new where Groceries merely changed.
 */
const facts: ChatFacts = {
  ...{ month: '2026-06', monthLabel: 'June 2026', planned: 800, spent: 900, remaining: -100 },
  ...{
    daysRemaining: 0,
    projectedSpend: 900,
    income: 1000,
    plannedIncome: null,
    outflow: 1200,
    refundCredit: 50,
    savingsRate: null,
  },
  categories: [
    {
      name: 'Groceries',
      planned: 0,
      spent: 300,
      remaining: 0,
      percentUsed: 0,
      isGroup: false,
      group: 'Food',
    },
    { name: 'Pets', planned: 0, spent: 60, remaining: 0, percentUsed: 0, isGroup: false, group: 'Home' },
  ],
  previous: {
    ...{ month: '2026-05', monthLabel: 'May 2026', spent: 700, income: 1000 },
    categories: [{ name: 'Groceries', spent: 340, isGroup: false }],
  },
  accounts: [{ name: 'Checking', kind: 'checking', balance: -20, creditLimit: null }],
  ...{ runwayMonths: null, liquidCash: null, inProgress: false },
}

/**
 * A label that nobody claimed gives an empty list, which is how absence is asserted below.
 */
function valuesOf(claims: Claim[], label: string): number[] {
  return claims.filter((claim) => claim.label === label).map(({ value }) => value)
}

test('the facts of a month claim their figures, and what follows from them', () => {
  const claims = factsClaims(facts)
  // Net fits 1200 out, less 50 refunded, less 1000 in: 150, claimed with either sign. Kept is 1000
  // - 1200 = -200, the gap is 1200 - 900 = 300, and 900 over June's 30 days is 30. With no days
  // remaining there is nothing to divide by, so no daily remainder is claimed.
  for (const [label, values] of [
    ['facts.net', [150, -150]],
    ['facts.kept', [-200]],
    ['facts.gap', [300]],
    ['facts.overBy', [100]],
    ['facts.spent/day', [30]],
    ['facts.remaining/day', []],
    ['facts.delta', [200]],
    ['facts.categories[0].delta', [40]],
    ['facts.categories[1].deltaFromNothing', [60]],
    // "Overdrawn by $20" has no minus.
    ['facts.accounts[0].balance', [20, -20]],
    ['facts.liquidCash', []],
    ['facts.savingsRate', []],
  ] as const)
    deepEqual(valuesOf(claims, label), values, label)
  deepEqual(claims.find(({ label }) => label === 'facts.delta')!.months, ['2026-06', '2026-05'])
  deepEqual(valuesOf(factsClaims({ ...facts, previous: null }), 'facts.delta'), [])
  deepEqual(factsClaims(null), [])
  // The role passed in must land on the money claims and on no claim of another unit.
  equal(
    factsClaims(facts, { role: 'against' }).every(
      ({ unit, role }) => (role === 'against') === (unit === 'money'),
    ),
    true,
  )
})

test('a briefing claims its figures, their changes and its charges', () => {
  process.env.ORVEL_TODAY = '2026-06-10'
  openFreshLedger()
  storeRow({ date: '2026-05-03', amount: -100, category: 'Groceries' })
  storeRow({ date: '2026-06-03', amount: -60, category: 'Groceries' })
  storeRow({ date: '2026-06-04', amount: -20, category: 'Streaming' })
  const claims = briefingClaims(monthBriefing('2026-06', null))
  // June has 60 + 20 = 80 against 100 in May, so the change is 20 with either sign. Groceries is
  // 60 of 80, a share of 75 percent.
  for (const [label, values] of [
    ['briefing.spent', [80]],
    ['briefing.previous.spent', [100]],
    ['briefing.delta', [20, -20]],
    ['briefing.groups[0].share', [75]],
    ['briefing.largest', [60]],
  ] as const)
    deepEqual(valuesOf(claims, label), values, label)
  deepEqual(claims.find(({ label }) => label === 'briefing.delta')!.months, ['2026-06', '2026-05'])
  deepEqual(briefingClaims(null), [])
})

test('a repeating charge claims its prices and their change', () => {
  // A null usual price adds no claim, and the change must be exactly 2 because the strict
  // comparison has no tolerance.
  const claims = streamClaims([{ amount: 15.99, priceFrom: 13.99, usual: null }], 'upcoming')
  deepEqual(
    claims.map(({ label, value }) => [label, value]),
    [
      ['upcoming[0].amount', 15.99],
      ['upcoming[0].priceFrom', 13.99],
      ['upcoming[0].change', 2],
    ],
  )
})

test('a question claims the figures that the person wrote', () => {
  const claims = questionClaims('Did I save more than 12.5% or $1,200 with 50 dollars off?')
  // Money comes before percent, although 12.5% stands first in the question.
  deepEqual(
    claims.map(({ unit, value }) => [unit, value]),
    [
      ['money', 1200],
      ['money', 50],
      ['percent', 12.5],
    ],
  )
})
