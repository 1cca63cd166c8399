/*
 * Brings one table in twice, with its days read in different ways, and checks that the rows in the
 * ledger move instead of coming in again. The preview runs before the import, since afterwards it
 * would find the new rows already known; its promise must equal what came in. Today is fixed, so
 * that the results do not hang on the calendar.
 */
import { deepEqual } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { ledgerDb } from '../../src/budget/ledger/ledger-file.ts'
import type { ImportOptions } from '../../src/import/import-records.ts'
import { analyzeCsv } from '../../src/import/preview.ts'
import { importCsv } from '../../src/import/write.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'

process.env.ORVEL_TODAY = '2026-07-31'
openFreshLedger()
beforeEach(emptyLedger)

/** Brings a table in, and gives what the preview promised, what came in, and the days of the whole ledger. */
function bring(lines: readonly string[], options: ImportOptions = {}): [number, number, string] {
  const text = lines.join('\n')
  const { newRows } = analyzeCsv(text, 'card.csv', options)
  const { inserted } = importCsv('card.csv', text, 'Card', options)
  const days = ledgerDb()
    .prepare('SELECT substr(date, 6) FROM transactions WHERE is_deleted = 0 ORDER BY date')
    .pluck()
  return [newRows, inserted, days.all().join(' ')]
}

const header = 'Transaction date,Booking date,Description,Amount'
const june = [
  header,
  '2026-06-05,2026-06-08,MARKET,-40.10',
  '2026-06-09,2026-06-10,TRAM,-2.40',
  '2026-06-10,2026-06-11,TRAM,-2.40',
  '2026-06-11,2026-06-12,TRAM,-2.40',
  '2026-06-24,2026-06-25,BOOKS,-22.00',
  '2026-06-26,2026-06-30,CINEMA,-18.00',
]
/**
 * Columns count from 0, so this is the booking date. Without it the import takes the transaction
 * date.
 */
const byBooking: ImportOptions = { mapping: { date: 1 } }

test('rows that were known by the day of booking move to that of the purchase, and none comes twice', () => {
  deepEqual(bring(june, byBooking), [6, 6, '06-08 06-10 06-11 06-12 06-25 06-30'])
  // The old and new days overlap: the tram of 10 June is booked on the 11th, where another tram
  // belongs. Each row has to move once and to its own day.
  deepEqual(bring(june), [0, 0, '06-05 06-09 06-10 06-11 06-24 06-26'])
  deepEqual(bring(june), [0, 0, '06-05 06-09 06-10 06-11 06-24 06-26'])
})

test('a file that only overlaps brings what is new', () => {
  bring(june, byBooking)
  // Leaves out MARKET and the first TRAM. The trams of 10 and 11 June meet rows that stand on
  // those days by their booking, so none of them moves; BOOKS and CINEMA do.
  const next = [...june.slice(0, 1), ...june.slice(3), '2026-06-30,2026-07-01,TRAM,-2.40']
  deepEqual(bring(next), [1, 1, '06-08 06-10 06-11 06-12 06-24 06-26 06-30'])
})

test('a fare like that of the day before is another one', () => {
  bring([header, '2026-06-29,2026-06-30,TRAM,-2.40', '2026-06-29,2026-06-30,COFFEE,-3.10'])
  // This COFFEE is booked on 29 June, the very day of the stored one, and is still a new purchase.
  const july = [header, '2026-06-30,2026-07-01,TRAM,-2.40', '2026-06-30,2026-06-29,COFFEE,-3.10']
  deepEqual(bring(july), [2, 2, '06-29 06-29 06-30 06-30'])
})

test('days that were read with the month first move to their own, but what was hidden comes in anew', () => {
  const lines = [
    'Date,Description,Amount',
    '03/04/2026,MARKET,-40.10',
    '05/04/2026,TRAM,-2.40',
    '07/04/2026,BAR,-9.00',
  ]
  bring(lines, { dayFirst: false })
  // 03/04 moves from 4 March to 3 April.
  deepEqual(bring(lines, { dayFirst: true }), [0, 0, '04-03 04-05 04-07'])
  emptyLedger()
  bring(lines, { dayFirst: false })
  ledgerDb().exec('UPDATE transactions SET is_deleted = 1')
  deepEqual(bring(lines, { dayFirst: true }), [3, 3, '04-03 04-05 04-07'])
})

test('a day that the person has changed stays', () => {
  bring(june, byBooking)
  // 20 June is neither date that the file has for this row, yet the row is not brought again.
  ledgerDb().exec("UPDATE transactions SET date = '2026-06-20' WHERE name = 'CINEMA'")
  deepEqual(bring(june), [0, 0, '06-05 06-09 06-10 06-11 06-20 06-24'])
})
