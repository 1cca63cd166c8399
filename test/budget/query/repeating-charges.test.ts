/*
 * Follows charges that repeat each month from stored rows to what the user is told: the recurring
 * list, the forecast, the briefing, the priced charges and the composed answer. Most tests lay
 * down a monthly series with charge, sometimes add rows that should not disturb it, and read the
 * result back through told as label and price. Together they fix which price a charge has, when it
 * counts as ended, and how bills are kept apart from subscriptions. Today is June 20, 2026
 * throughout, so a series of six prices ends in the current month.
 */
import { deepEqual, equal, match } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { monthBriefing } from '../../../src/budget/figures/briefing.ts'
import { pricedCharges } from '../../../src/budget/figures/charge-prices.ts'
import { forecastMonths } from '../../../src/budget/figures/forecast.ts'
import { monthlyRepeats } from '../../../src/budget/figures/monthly-repeats.ts'
import { composeAnswer } from '../../../src/budget/query/compose-answer.ts'
import { runLedgerQuery } from '../../../src/budget/query/run.ts'
import type { Scope, Worksheet } from '../../../src/budget/query/worksheet.ts'
import { storeRow } from '../figures/stored-rows.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { worksheetOf } from './worksheets.ts'

process.env.ORVEL_TODAY = '2026-06-20'
openFreshLedger()
beforeEach(emptyLedger)

/** A charge on the 5th of each month from January on. */
function charge(name: string, prices: number[], more: { category?: string; account?: string } = {}) {
  // The position in the list gives the month, so six prices run from January to June. The single
  // zero before the number limits a series to nine.
  for (const [at, price] of prices.entries()) {
    storeRow({
      date: `2026-0${at + 1}-05`,
      type: 'expense',
      name,
      amount: -price,
      category: 'Streaming',
      ...more,
    })
  }
}

function repeating(fields: Partial<Worksheet> = {}) {
  return runLedgerQuery(worksheetOf({ metric: 'recurring', ...fields }))
}

function told(fields: Partial<Worksheet> = {}): string[] {
  return repeating(fields).rows.map(({ label, amount }) => `${label} ${amount}`)
}

const merchant = (name: string): Scope => ({ kind: 'merchant', name })

test('a bill has one price: in the list, the forecast, the briefing and all that the chat tells', () => {
  for (const [category, prices, now] of [
    ['Streaming', [10, 10, 10, 10, 10, 12], 12],
    // An odd month is no price.
    ['Streaming', [10, 10, 10, 5, 10, 10], 10],
    ['Streaming', [10, 10, 10, 5, 12], 12],
    ['Gas & Electric', [61, 140, 70, 55, 49], 49],
    // Too few to be sure.
    ['Streaming', [10, 10.5], 10.5],
  ] as const) {
    // The hook empties the ledger once per test, not once per case, so without this the rows of
    // one case would add to the next.
    emptyLedger()
    // Shorter lists are aligned to the end, so that the last price falls in June: two prices land
    // in May and June.
    const months = ['2026-01', '2026-02', '2026-03', '2026-04', '2026-05', '2026-06'].slice(-prices.length)
    for (const [at, price] of prices.entries())
      storeRow({ date: `${months[at]}-05`, type: 'expense', name: 'MOONREEL', amount: -price, category })
    // Money back is no price either.
    storeRow({ date: '2026-06-07', type: 'expense', name: 'MOONREEL', amount: 3, category })
    const [known] = forecastMonths(0).recurring
    // The two spreads also pin the number of entries: a second stream or a second priced charge
    // would make the list longer than four.
    deepEqual(
      [
        repeating().total,
        known?.chargeAmount ?? monthlyRepeats()[0].amount,
        ...monthBriefing('2026-06', null).streams.map(({ amount }) => amount),
        ...pricedCharges('2026-06-20').map(({ amount }) => amount),
      ],
      [now, now, now, now],
      String(prices),
    )
  }
})

test('a fee beside the rent, and a rise, hide neither', () => {
  charge('HILL STREET HOMES', [1085, 1085, 1085, 1140, 1140, 1140], { category: 'Rent/Mortgage' })
  // The fee has the same merchant name as the rent but another category and day. It must neither
  // blur the rent's price nor get a row.
  const fee = { name: 'HILL STREET HOMES', category: 'Other Fees', type: 'expense' } as const
  storeRow({ ...fee, date: '2026-03-11', amount: -75 })
  storeRow({ ...fee, date: '2026-06-11', amount: -75 })
  deepEqual(told(), ['Hill Street Homes 1140'])
})

test('two subscriptions of one company keep their own prices', () => {
  charge('MOONREEL', [3, 3, 3, 3, 3, 3])
  // The dearer series falls on the 17th and the cheaper on the 5th. Both carry one name, so only
  // day and price can keep them apart.
  for (const [at, price] of [10, 10, 10, 11, 11, 13].entries())
    storeRow({ date: `2026-0${at + 1}-17`, type: 'expense', name: 'MOONREEL', amount: -price })
  deepEqual(told(), ['Moonreel 13', 'Moonreel 3'])
})

test('charges are told at their last price, whatever their number', () => {
  for (let number = 1; number <= 10; number++)
    charge(`CLUB ${'ABCDEFGHIJ'[number - 1]}`, Array(6).fill(number))
  charge('SQ *MOONREEL', [10, 10, 10, 10, 12, 12])
  const { rows, total, periodLabel, empty } = repeating()
  // The ten clubs cost 1 to 10, which makes 55, and the last price of 12 brings the total to 67.
  // No row is cut off as long as no limit is set.
  deepEqual([rows.length, total, periodLabel, empty], [11, 67, 'a month', false])
  equal(told()[0], 'Moonreel 12')
  // The six charges are 10 four times and then 12 twice, hence a charge of 12, coming from 10,
  // with a fromCount of 4.
  deepEqual(repeating({ scope: merchant('moonreel') }).rows, [
    {
      ...{ label: 'Moonreel', amount: 12, count: 6, date: '2026-06-05' },
      ...{ since: '2026-01-05', cadence: 'Monthly', charge: 12, usual: 10, from: 10, fromCount: 4 },
    },
  ])
  deepEqual(told({ ranked: true, limit: 2 }), ['Moonreel 12', 'Club J 10'])
})

test('a charge belongs where its newest row is filed and paid', () => {
  charge('MOONREEL', [10, 10, 10, 10, 10, 10], { account: 'Visa' })
  charge('IRON GYM', [30, 30, 30, 30, 30, 30], { category: 'Gym & Fitness' })
  // The rows are filed under Streaming, so the wider category has to take in those below it.
  deepEqual(told({ scope: { kind: 'category', name: 'Entertainment' } }), ['Moonreel 10'])
  deepEqual(told({ account: 'visa' }), ['Moonreel 10'])
  deepEqual(told({ exclude: [{ label: 'Gym', category: 'Gym & Fitness' }] }), ['Moonreel 10'])
})

test('what has ended is in no list, and is still known by its name', () => {
  charge('MOONREEL', [10, 10, 10])
  // The newest row of the ledger is from March too, so a silence until June says nothing yet about
  // the charge.
  deepEqual(told(), ['Moonreel 10'])
  // The account goes on without it.
  charge('IRON GYM', [30, 30, 30, 30, 30, 30])
  // Rows up to June 5 now show that the account is still in use, and three missed months mean an
  // end.
  deepEqual(told(), ['Iron Gym 30'])
  const [ended] = repeating({ scope: merchant('moonreel') }).rows
  deepEqual([ended.label, ended.date, ended.ended], ['Moonreel', '2026-03-05', true])
  // In March it had not.
  deepEqual(told({ period: { kind: 'month', month: '2026-03' } }), ['Iron Gym 30', 'Moonreel 10'])
})

test('what an account paid that nobody uses any more has ended, and one whose next file is late waits', () => {
  charge('MOONREEL', [10, 10, 10], { account: 'Old Visa' })
  storeRow({ date: '2026-06-10', name: 'MARKET', category: 'Groceries' })
  deepEqual(told(), ['Moonreel 10'])
  // Today is June 20 for both answers. What tips the balance is this row, 106 days after the last
  // charge on the old card, where the row of June 10 was 97 days after it.
  storeRow({ date: '2026-06-19', name: 'MARKET', category: 'Groceries' })
  deepEqual(told(), [])
})

test('where nothing has repeated often enough, what may do so is told', () => {
  for (const [date, amount] of [
    ['2026-05-01', -10],
    ['2026-06-02', -12],
  ] as const) {
    storeRow({ date, amount, type: 'expense', name: 'MOONREEL', category: 'Streaming' })
  }
  for (const date of ['2026-01-01', '2026-02-02']) {
    storeRow({ date, type: 'expense', name: 'OLD CLUB', category: 'Streaming' })
  }
  // Both names have appeared twice, but the older one stopped in February and stays out of the
  // list. The total is the last price of the other, 12, and provisional marks it as unsure.
  const { rows, total, provisional } = repeating()
  deepEqual(
    [rows.map(({ label, count }) => `${label} ${count}`), total, provisional],
    [['Moonreel 2'], 12, true],
  )
  match(
    composeAnswer(repeating({ withoutBills: true })),
    /\. Moonreel has appeared more than once .* \$12 a month\.$/,
  )
  // Asking by name still brings up the older one.
  deepEqual(told({ scope: merchant('old') }), ['Old Club 10'])
  equal(repeating({ scope: { kind: 'category', name: 'Groceries' } }).empty, true)
})

test('subscriptions are what repeats beside the bills, and these are told with their number', () => {
  charge('MOONREEL', [10, 10, 10, 10, 10, 10])
  charge('HILL STREET HOMES', Array(6).fill(900), { category: 'Rent/Mortgage' })
  charge('OXBOW AUTO', Array(6).fill(300), { category: 'Car Payment' })
  charge('CITY TAX OFFICE', Array(6).fill(40), { category: 'Taxes & Government' })
  const { rows, total, note } = repeating({ withoutBills: true })
  deepEqual([rows.map(({ label }) => label), total], [['Moonreel'], 10])
  // The three bills are 900 + 300 + 40 = 1240. They leave the total but are named in the note, so
  // the reader can see what is missing.
  match(note!, /^Not counted: 3 bills .* about \$1,240 a month\.$/)
  equal(repeating().rows.length, 4)
  const none = composeAnswer(repeating({ withoutBills: true, scope: merchant('hill') }))
  // The question is about a bill itself, so both the answer and its note have cause to mention it,
  // and it must be said just once.
  equal(none.match(/Not counted/g)?.length, 1)
})
