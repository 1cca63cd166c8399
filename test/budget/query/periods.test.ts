/*
 * Checks how periods become dates, labels and months, what they are compared with, and how a
 * comparison is fitted to the months the ledger covers. Most answers depend on the stored rows and
 * on today, so tests first store the months they need. Both are reset before each test. The last
 * test runs a table of worksheets through clipToLedger.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { monthsFromTo } from '../../../src/bridge/days.ts'
import { clipToLedger } from '../../../src/budget/query/clip-months.ts'
import {
  averageLabel,
  earlierMonths,
  monthsOfPeriod,
  outsideLedgerNote,
  periodRange,
  previousPeriod,
} from '../../../src/budget/query/periods.ts'
import type { Period, Worksheet } from '../../../src/budget/query/worksheet.ts'
import { storeRow } from '../figures/stored-rows.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { worksheetOf } from './worksheets.ts'

openFreshLedger()
beforeEach(() => {
  // Set again before each test because the last one moves today to September.
  process.env.ORVEL_TODAY = '2026-06-10'
  emptyLedger()
})

/** A charge on the first and the last day of each month, so that the ledger covers them whole. */
function storeMonths(first: string, last: string) {
  for (const month of monthsFromTo(first, last)) {
    // The 28th exists in every month. A ledger that ends on it still counts as covering the month:
    // below, the whole history runs to March 31.
    for (const day of ['01', '28'])
      storeRow({ date: `${month}-${day}`, type: 'expense', category: 'Groceries' })
  }
}

const month = (month: string): Period => ({ kind: 'month', month })
const months = (from: string, to: string): Period => ({ kind: 'months', from, to })
const range = (from: string, to: string): Period => ({ kind: 'range', from, to })

test('a period has its days, its name and its months', () => {
  storeMonths('2025-12', '2026-03')
  storeRow({ date: '9999-12-31', type: 'expense' })
  // Only the running month given as a single month is cut at today, June 10. A range keeps its end
  // on June 20, and a span of months runs to its last day. The whole history lists no months at
  // all.
  const cases: [Period, string, string[]][] = [
    [month('2026-06'), '2026-06-01 2026-06-10 June 2026', ['2026-06']],
    [month('2026-02'), '2026-02-01 2026-02-28 February 2026', ['2026-02']],
    [
      months('2025-12', '2026-01'),
      '2025-12-01 2026-01-31 December 2025 to January 2026',
      ['2025-12', '2026-01'],
    ],
    [months('2026-05', '2026-05'), '2026-05-01 2026-05-31 May 2026', ['2026-05']],
    [range('2026-06-03', '2026-06-03'), '2026-06-03 2026-06-03 June 3, 2026', ['2026-06']],
    [range('2026-06-03', '2026-06-20'), '2026-06-03 2026-06-20 June 3 to 20, 2026', ['2026-06']],
    [
      range('2026-06-28', '2026-07-03'),
      '2026-06-28 2026-07-03 June 28, 2026 to July 3, 2026',
      ['2026-06', '2026-07'],
    ],
    // What a bank dates to the end of time is no part of the history.
    [{ kind: 'all' }, '2025-12-01 2026-03-31 your whole history', []],
  ]
  for (const [period, expected, touched] of cases) {
    const { from, to, label } = periodRange(period)
    equal(`${from} ${to} ${label}`, expected)
    deepEqual(monthsOfPeriod(period), touched)
  }
})

test('what a period is compared with', () => {
  deepEqual(previousPeriod(month('2026-01')), month('2025-12'))
  deepEqual(previousPeriod(months('2026-03', '2026-05')), months('2025-12', '2026-02'))
  // A range is compared with as many days just before it, and a week that starts on the 1st is
  // treated the same way.
  deepEqual(previousPeriod(range('2026-06-08', '2026-06-14')), range('2026-06-01', '2026-06-07'))
  deepEqual(previousPeriod(range('2026-06-01', '2026-06-07')), range('2026-05-25', '2026-05-31'))
  // Eighteen days from the 1st are set against the same days of the month before, and not against
  // May 14 to 31. A full month is likewise set against the full month before, even if that is
  // shorter.
  deepEqual(previousPeriod(range('2026-06-01', '2026-06-18')), range('2026-05-01', '2026-05-18'))
  deepEqual(previousPeriod(range('2026-03-01', '2026-03-31')), range('2026-02-01', '2026-02-28'))
  equal(previousPeriod({ kind: 'all' }), null)

  storeMonths('2024-10', '2026-05')
  // The ledger holds 19 months before May 2026, but no more than the last 12 are taken.
  deepEqual(earlierMonths(month('2026-05')), monthsFromTo('2025-05', '2026-04'))
  equal(averageLabel(earlierMonths(month('2024-12'))), 'your average month (October 2024 to November 2024)')
  equal(averageLabel(earlierMonths(month('2024-11'))), 'October 2024, the only earlier month')
  deepEqual(earlierMonths(month('2024-10')), [])
  equal(
    outsideLedgerNote(month('2024-09')),
    'September 2024 is outside the ledger, which covers October 2024 to May 2026, so there is nothing to compare it with.',
  )
  // October is in the ledger, and one month inside it is enough for there to be no note.
  equal(outsideLedgerNote(months('2024-08', '2024-10')), null)
})

test('half a month at the beginning of the ledger makes no average cheap', () => {
  storeRow({ date: '2026-02-20', type: 'expense' })
  // February starts on the 20th, but it is the only month there is, so it is used. Once whole
  // months are stored after it, it is left out. The question has to come before storeMonths for
  // this to show.
  deepEqual(earlierMonths(month('2026-03')), ['2026-02'])
  storeMonths('2026-03', '2026-05')
  deepEqual(earlierMonths(month('2026-05')), ['2026-03', '2026-04'])
  equal(averageLabel(earlierMonths(month('2026-04'))), 'March 2026, the only whole month before')
})

test('months set side by side are moved into the ledger', () => {
  process.env.ORVEL_TODAY = '2026-09-30'
  storeMonths('2026-07', '2026-09')
  const outside = 'outside the ledger, which covers July 2026 to September 2026'
  const among = (...names: string[]): Partial<Worksheet> => ({ among: { kind: 'month', names } })
  // Each case holds the fields asked for, the fields expected after clipping, and the note. Sides
  // lose their months before July 2026, and where listed months shrink to one, a plain month takes
  // the place of among. If a side lies outside altogether, as January and February do, its period
  // stays as it was. In the last case the time before August and September is June and July, of
  // which the ledger has just July, hence 2 months against 1.
  const cases: [Partial<Worksheet>, Partial<Worksheet>, string | undefined][] = [
    [
      { period: months('2026-05', '2026-08'), compare: 'previous' },
      { period: months('2026-07', '2026-08'), compare: 'previous' },
      `May 2026 and June 2026 are ${outside}, so that side is July 2026 and August 2026 alone.`,
    ],
    // A total says by itself which months it covers, and so does a long run.
    [{ period: months('2026-05', '2026-08') }, { period: months('2026-05', '2026-08') }, undefined],
    [
      { period: months('2026-05', '2026-11'), compare: 'previous' },
      { period: months('2026-05', '2026-11'), compare: 'previous' },
      undefined,
    ],
    [among('2026-08', '2026-07'), among('2026-08', '2026-07'), undefined],
    [
      among('2026-08', '2026-06'),
      { period: month('2026-08') },
      `June 2026 is ${outside}, so that side is August 2026 alone.`,
    ],
    [
      {
        compare: 'previous',
        compareWith: months('2026-01', '2026-02'),
        compareMonths: ['2026-01', '2026-02'],
      },
      { compare: 'previous', compareWith: months('2026-01', '2026-02') },
      undefined,
    ],
    [
      {
        period: months('2026-06', '2026-07'),
        compare: 'previous',
        compareWith: months('2026-06', '2026-08'),
        compareMonths: ['2026-06', '2026-08'],
      },
      { period: month('2026-07'), compare: 'previous', compareWith: month('2026-08') },
      `June 2026 is ${outside}, so the sides are July 2026 alone and August 2026 alone.`,
    ],
    // Months that were listed are counted, and not those between them.
    [
      {
        ...among('2026-07', '2026-09'),
        period: months('2026-07', '2026-09'),
        compare: 'previous',
        compareWith: month('2026-08'),
      },
      {
        ...among('2026-07', '2026-09'),
        period: months('2026-07', '2026-09'),
        compare: 'previous',
        compareWith: month('2026-08'),
      },
      'That sets 2 months against 1.',
    ],
    // The time just before is one side, too.
    [
      { period: months('2026-08', '2026-09'), compare: 'previous' },
      { period: months('2026-08', '2026-09'), compare: 'previous' },
      'That sets 2 months against 1.',
    ],
  ]
  for (const [asked, clipped, note] of cases) {
    const result = clipToLedger(worksheetOf(asked))
    // Both sides are built by worksheetOf, so a case needs to spell out only the fields that
    // matter to it.
    deepEqual(result.worksheet, worksheetOf(clipped))
    equal(result.note, note)
  }
})
