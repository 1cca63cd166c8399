/*
 * Calls the chat tools by name with loosely typed arguments, as a model would, against rows stored
 * in an emptied ledger. The results are checked as data, and some are passed on to tellToolResult
 * to check the sentence or table a person reads. The day is pinned before each test, so nothing
 * depends on when the tests run.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { setAccount } from '../../../src/budget/ledger/accounts.ts'
import { chatTools } from '../../../src/llm/host/chat-tools.ts'
import { tellToolResult } from '../../../src/llm/written/tool-results.ts'
import { storeRow } from '../../budget/figures/stored-rows.ts'
import { emptyLedger, openFreshLedger } from '../../budget/fresh-ledger.ts'

openFreshLedger()
beforeEach(() => {
  process.env.ORVEL_TODAY = '2026-06-20'
  emptyLedger()
})

// biome-ignore lint/suspicious/noExplicitAny: each tool gives fields of its own.
function call(name: string, args: Record<string, unknown> = {}): any {
  // An unknown tool name throws here and fails the test at once.
  return chatTools.find((tool) => tool.name === name)!.handler(args)
}

/**
 * One month with a case for each rule of counting: two purchases at one shop, one purchase that is
 * returned in full, a row with no category given and a transfer between own accounts.
 */
function storeMonth() {
  const market = { merchant: 'Market', name: 'MARKET 0412', category: 'Groceries' }
  storeRow({ ...market, date: '2026-05-04', amount: -80.5 })
  storeRow({ ...market, date: '2026-05-20', amount: -19.5 })
  storeRow({ name: 'AIRLINE', category: 'Flights', date: '2026-05-06', amount: -400 })
  storeRow({ name: 'SHIRTS', category: 'Clothing', date: '2026-05-07', amount: -30 })
  storeRow({ name: 'SHIRTS', category: 'Clothing', date: '2026-05-09', amount: 30 })
  storeRow({ name: 'NOT FILED', date: '2026-05-09', amount: -900 })
  storeRow({ name: 'TO SAVINGS', category: 'Transfer', date: '2026-05-09', amount: -2000, is_internal: 1 })
}

test('the ledger is told as in every other answer', () => {
  storeMonth()
  // Groceries are 80.50 + 19.50 = 100, and with the flight the total is 500. The shirts cancel
  // out, so Clothing is not listed. The row of 900 is counted among the 6 transactions but not in
  // the total; the transfer is in neither.
  deepEqual(call('getSpendingByCategory', { month: '2026-05' }), {
    month: '2026-05',
    categories: { Flights: 400, Groceries: 100 },
    total: 500,
    transactionCount: 6,
  })
  // The limit comes as text and is still understood. Neither the row of 900 nor the transfer of
  // 2000 is among the largest.
  const largest = call('getLargestTransactions', { month: '2026-05', limit: '2' })
  deepEqual(largest, {
    month: '2026-05',
    transactions: [
      { date: '2026-05-06', merchant: 'Airline', amount: 400, category: 'Flights' },
      { date: '2026-05-04', merchant: 'Market', amount: 80.5, category: 'Groceries' },
    ],
  })
  equal(
    tellToolResult('getLargestTransactions', largest, '')?.text,
    'Your 2 largest purchases in May 2026:\n1. $400 at Airline on May 6, 2026\n2. $80.50 at Market on May 4, 2026',
  )
  // The words are found in the bank's own text, 'MARKET 0412', as the merchant name has no digits.
  // A limit of 0 is raised to 1, which leaves the newest match, and here the amount keeps its
  // minus.
  const found = call('searchTransactions', { query: 'market 04', limit: 0 })
  deepEqual(found.matches, [
    { date: '2026-05-20', merchant: 'Market', amount: -19.5, category: 'Groceries', account: 'Checking' },
  ])
  // The summary counts all seven rows, the transfer included.
  equal(call('getLedgerSummary').transactions, 7)
})

test('a list is as long as asked, within bounds', () => {
  // Twenty days in each of two months: 40 rows, of which 20 are in May.
  for (let day = 10; day < 30; day++) {
    for (const month of ['04', '05']) storeRow({ category: 'Groceries', date: `2026-${month}-${day}` })
  }
  const largest = (limit?: unknown) =>
    call('getLargestTransactions', { month: '2026-05', limit }).transactions.length
  const search = (limit?: unknown) => call('searchTransactions', { query: 'SHOP', limit })
  const matches = (limit?: unknown) => search(limit).matches.length
  // Without a usable number the default applies, 5 here and 10 for the search; 0 becomes 1. Asking
  // for 50 matches gives 25 although 40 exist.
  deepEqual([largest(), largest(0), largest(50), largest('many')], [5, 1, 20, 5])
  deepEqual([matches(), matches(0), matches(50), matches(null)], [10, 1, 25, 10])
  equal(
    tellToolResult('searchTransactions', search(), '')?.text,
    '40 transactions match "SHOP". These are the newest 10.',
  )
})

test('net worth sets what is held against what is owed', () => {
  // An empty ledger gives zeros and empty lists, not an error.
  deepEqual(call('getNetWorth'), {
    accounts: [],
    ...{ cash: 0, investments: 0, debts: 0, netWorth: 0 },
    accountsWithoutBalance: [],
    monthlyEssentialSpend: undefined,
  })
  storeMonth()
  setAccount('Savings', 'savings', 1000.5)
  setAccount('Fund', 'investment', 5000)
  // One was entered with a minus.
  setAccount('Card', 'credit', 200)
  setAccount('Car', 'loan', -3000)
  const worth = call('getNetWorth')
  const { cash, investments, debts, netWorth, accountsWithoutBalance } = worth
  // Debts are added by their size whatever their sign: 200 + 3000 = 3200. Net worth is then
  // 1000.50 + 5000 - 3200 = 2800.50.
  deepEqual([cash, investments, debts, netWorth], [1000.5, 5000, 3200, 2800.5])
  // The stored rows belong to Checking, for which no balance was set, so it is named as not
  // included.
  deepEqual(accountsWithoutBalance, ['Checking'])
  equal(worth.monthlyEssentialSpend, 500)
  equal(tellToolResult('getNetWorth', worth, '')?.table.split('\n').at(-1), '| Net worth | $2,800.50 |')
})

test('what repeats is listed at the price it has now', () => {
  for (const month of ['01', '02', '03', '04', '05', '06']) {
    // Months with two digits compare correctly as text: four charges at 9.99, then two at 12.99.
    const amount = month < '05' ? -9.99 : -12.99
    storeRow({
      name: 'STREAMING',
      category: 'Streaming',
      date: `2026-${month}-05`,
      amount,
      type: 'expense',
    })
  }
  // The change of price does not split the series: all six months count, and the newest price is
  // given.
  deepEqual(call('listRecurringCharges').recurring, [
    {
      merchant: 'Streaming',
      ...{ amount: 12.99, monthly: 12.99, cadence: 'monthly', category: null, months: 6 },
      lastCharged: '2026-06-05',
    },
  ])
})

test('the calculator answers whatever a model sends', () => {
  // The result is rounded to four decimals.
  deepEqual(call('calculate', { expression: '5000*(1+0.07)^10' }), {
    expression: '5000*(1+0.07)^10',
    result: 9835.7568,
  })
  deepEqual(call('calculate', { expression: 12 }), { expression: '12', result: 12 })
  // A missing expression comes back as an error field, which the model can read, and not as an
  // exception.
  equal(call('calculate', {}).error, 'Only numbers and + - * / % ^ ( ) are allowed')
})
