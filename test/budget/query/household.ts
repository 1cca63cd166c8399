/*
 * Fills a fresh ledger with a small household for query tests: a pattern that repeats over five
 * months, then single rows that break it, then two account balances. Amounts that depend on the
 * month number make the months differ in a way that can be worked out by hand. Tests may rest on
 * these exact sums, so a changed row can shift totals, averages and rankings elsewhere.
 */
import { setAccount } from '../../../src/budget/ledger/accounts.ts'
import { type StoredRow, storeRow } from '../figures/stored-rows.ts'
import { openFreshLedger } from '../fresh-ledger.ts'

/** Opens a ledger of one household from January to 20 May 2026, which is today in it. */
export function openHousehold(): void {
  // This sets the date for the whole process, so it still holds after the function returns.
  process.env.ORVEL_TODAY = '2026-05-20'
  openFreshLedger()
  for (const month of ['01', '02', '03', '04', '05']) {
    // Only positive Wages become income. Any other row is an expense unless more, which is spread
    // last, says otherwise.
    const on = (day: string, merchant: string, amount: number, category: string, more: StoredRow = {}) =>
      storeRow({
        ...{ date: `2026-${month}-${day}`, name: merchant.toUpperCase(), merchant, amount, category },
        ...{ type: amount > 0 && category === 'Wages' ? 'income' : 'expense', ...more },
      })
    on('01', 'Hill Street Homes', -1200, 'Rent/Mortgage')
    on('01', 'Acme Payroll', 3000, 'Wages')
    // Groceries here rise by one a month, from 81 in January to 85 in May. With the fixed 60
    // below, a month comes to between 141 and 145.
    on('03', 'Green Basket', -80 - Number(month), 'Groceries')
    on('12', 'Green Basket', -60, 'Groceries', { account: 'Visa' })
    on('05', 'Streamly', -15.49, 'Streaming', { account: 'Visa' })
    on('07', 'Oxbow Auto', -310, 'Car Payment')
    on('09', 'Cafe Nero', -4.5, 'Coffee Shops', { account: 'Visa' })
    // This grows from 20 in January to 100 in May. In March the 60 meets a positive row of 25
    // further down, which is typed as an expense and so acts as a refund.
    on('15', 'Corner Books', -20 * Number(month), 'Other Shopping', { account: 'Visa' })
  }
  const more: StoredRow[] = [
    { date: '2026-03-20', merchant: 'Corner Books', amount: 25, category: 'Other Shopping', type: 'expense' },
    {
      date: '2026-03-28',
      merchant: 'First Bank',
      name: 'OVERDRAFT FEE',
      amount: -12,
      category: 'Bank Fees',
      type: 'expense',
    },
    {
      date: '2026-04-28',
      merchant: 'First Bank',
      name: 'ATM FEE',
      amount: -3,
      category: 'Bank Fees',
      type: 'expense',
    },
    {
      date: '2026-04-30',
      merchant: 'First Bank',
      name: 'INTEREST PAID TO YOU',
      amount: 7,
      category: 'Interest & Dividends',
      type: 'income',
    },
    { date: '2026-04-10', merchant: 'Skyline Air', amount: -420, category: 'Flights', type: 'expense' },
    {
      date: '2026-04-22',
      merchant: 'To Savings',
      amount: -500,
      category: 'Account Transfer',
      type: 'transfer',
      is_internal: 1,
    },
  ]
  // The name is made from the merchant unless the row brings its own, as the fee and interest rows
  // do. Each row in the list needs a merchant, because the exclamation mark merely silences the
  // type check.
  for (const row of more) storeRow({ name: row.merchant!.toUpperCase(), ...row })
  setAccount('Checking', 'checking', 900)
  setAccount('Visa', 'credit', 300)
}
