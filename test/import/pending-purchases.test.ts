/*
 * Follows a pending purchase through later files of the same account: it is booked, stays pending,
 * or is dropped. Each test imports small semicolon-separated files one after the other and
 * compares the counts that importCsv returns with the rows in the ledger. The order of the imports
 * is what is tested, since each file is judged against what the earlier ones left behind. The
 * ledger is emptied before each test, and again within a test where a new sequence starts.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { categoryIdsByName } from '../../src/budget/ledger/category-list.ts'
import { ledgerDb } from '../../src/budget/ledger/ledger-file.ts'
import { refileTransactions } from '../../src/budget/ledger/transaction-changes.ts'
import type { ImportOptions } from '../../src/import/import-records.ts'
import { analyzeCsv } from '../../src/import/preview.ts'
import { importCsv } from '../../src/import/write.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'

openFreshLedger()
beforeEach(emptyLedger)

const header = 'Buchungstag;Verwendungszweck;Betrag;Info'
const pending = '15.07.26;REWE SAGT DANKE;-20,00;Umsatz vorgemerkt'
const booked = '16.07.26;REWE SAGT DANKE 4711;-20,00;Umsatz gebucht'
const rent = '01.07.26;Miete;-800,00;Umsatz gebucht'

/**
 * File name and account are the same for each import, so the files count as successive downloads
 * of one account. The whole result is returned because some tests read dropped from it.
 */
const importFile = (rows: readonly string[], options?: ImportOptions) =>
  importCsv('giro.csv', [header, ...rows].join('\n'), 'Giro', options)

/**
 * The three numbers overlap: a row that books a pending one counts as posted and as a duplicate.
 * Importing rent and booked over rent and pending gives [0, 1, 2], two rows in the file and
 * neither inserted.
 */
function importRows(rows: readonly string[], options?: ImportOptions) {
  const { inserted, posted, duplicates } = importFile(rows, options)
  return [inserted, posted, duplicates]
}

const rows = () =>
  ledgerDb()
    .prepare('SELECT date, name, pending FROM transactions ORDER BY date, id')
    .raw()
    .all()
    .map((row) => (row as unknown[]).join(' '))

test('a purchase that was pending is there once when it is booked, with what the person made of it', () => {
  deepEqual(importRows([rent, pending]), [2, 0, 0])
  deepEqual(rows(), ['2026-07-01 Miete 0', '2026-07-15 REWE SAGT DANKE 1'])
  const id = ledgerDb().prepare('SELECT id FROM transactions WHERE pending = 1').pluck().get() as number
  // The category is set by hand while the row is still pending. Looking it up later by the same id
  // shows that booking changes the row in place, with a new date and name, and does not replace
  // it.
  refileTransactions([{ id, categoryId: categoryIdsByName().get('Gifts')! }])

  deepEqual(importRows([rent, booked]), [0, 1, 2])
  const after = ['2026-07-01 Miete 0', '2026-07-16 REWE SAGT DANKE 4711 0']
  deepEqual(rows(), after)
  deepEqual(
    ledgerDb().prepare('SELECT category_id FROM transactions WHERE id = ?').pluck().get(id),
    categoryIdsByName().get('Gifts'),
  )
  // The older file once more, and the newer one.
  deepEqual(importRows([rent, pending]), [0, 0, 2])
  // Both files are now known in full, so neither the outdated pending line nor the booked one
  // changes anything, and posted stays 0.
  deepEqual(importRows([rent, booked]), [0, 0, 2])
  deepEqual(rows(), after)
})

test('another purchase is never taken for the pending one', () => {
  // The pending purchase is of 15 July. A booking eleven days later or one day earlier is a
  // purchase of its own. In the last case two bookings face one pending row: one takes its place
  // and the other is inserted, hence 1.
  for (const [why, later, inserted] of [
    ['another amount', [booked.replace('20,00', '21,00')], 1],
    ['another shop', [booked.replace('REWE', 'EDEKA')], 1],
    ['much later', [booked.replace('16.07', '26.07')], 1],
    ['earlier', [booked.replace('16.07', '14.07')], 1],
    ['the file lists both', [pending, booked], 1],
    ['two of them, one was pending', [booked, booked.replace('16.07', '17.07')], 1],
  ] as const) {
    // The beforeEach hook runs once for the whole test, so each case has to clear the ledger
    // itself.
    emptyLedger()
    importRows([rent, pending])
    deepEqual([why, importRows([rent, ...later])[0]], [why, inserted])
  }
})

test('a shop named after such a word is not pending, each row of a list of pending ones is', () => {
  // "Reserved" stands in the description while the status column says the row is booked, so the
  // description must not decide.
  importRows([rent, '02.07.26;Reserved Berlin;-30,00;Umsatz gebucht'])
  deepEqual(rows(), ['2026-07-01 Miete 0', '2026-07-02 Reserved Berlin 0'])
  emptyLedger()
  // Here the status column is empty and the title of the file alone marks both rows as pending.
  importRows(['01.07.26;Miete;-800,00;', '02.07.26;Kino;-12,00;'], { fileTitle: 'Pending transactions.csv' })
  deepEqual(rows(), ['2026-07-01 Miete 1', '2026-07-02 Kino 1'])
})

test('what the bank no longer lists, days later, was booked at another amount or never', () => {
  const visible = () =>
    ledgerDb().prepare('SELECT amount FROM transactions WHERE is_deleted = 0 ORDER BY id').pluck().all()
  const withTip = '16.07.26;REWE SAGT DANKE 4711;-24,00;Umsatz gebucht'
  importRows([rent, pending])
  // It can still be on its way.
  importRows([rent, withTip])
  // This file ends on 16 July, one day after the pending purchase, which is too soon to give it
  // up. Both amounts stay visible.
  deepEqual(visible(), [-800, -20, -24])
  // With a row of 20 July the file reaches five days past the pending purchase and still does not
  // list it, so that one row is dropped.
  equal(importFile([rent, withTip, '20.07.26;Kino;-12,00;Umsatz gebucht']).dropped, 1)
  deepEqual(visible(), [-800, -24, -12])
  // The file in which it was pending, once more.
  deepEqual(importRows([rent, pending])[0], 0)
  deepEqual(visible(), [-800, -24, -12])
  // Whoever brings it back keeps it.
  const restored = ledgerDb().prepare('UPDATE transactions SET is_deleted = 0 WHERE amount = -20').run()
  importRows([rent, withTip, '20.07.26;Kino;-12,00;Umsatz gebucht'])
  // One changed row shows that the dropped purchase was only marked as deleted, and that importing
  // its old file again added no second copy.
  deepEqual([restored.changes, visible()], [1, [-800, -20, -24, -12]])
  ledgerDb().prepare('UPDATE transactions SET is_deleted = 1 WHERE amount = -20').run()
  // The bank has it after all.
  importRows([rent, pending.replace('vorgemerkt', 'gebucht'), withTip])
  // The list is ordered by id, so -20 at its end is a newly inserted row and not the deleted one
  // made visible again.
  deepEqual(visible(), [-800, -24, -12, -20])

  // The older of two files comes last.
  emptyLedger()
  importRows([rent, withTip, '20.07.26;Kino;-12,00;Umsatz gebucht'])
  // The ledger already reaches 20 July without this purchase, so the older file must not bring it
  // in as a visible row.
  importRows([rent, pending])
  deepEqual(visible(), [-800, -24, -12])
})

test('what is pending in an older file stays where the newer ones tell nothing of its days', () => {
  importRows([rent, '05.07.26;Kino;-12,00;Umsatz gebucht'])
  importRows(['01.09.26;Miete;-800,00;Umsatz gebucht', '09.09.26;Kino;-12,00;Umsatz gebucht'])
  // The ledger has rows up to 5 July and from 1 September on, but none near 15 July, so nothing
  // speaks against the pending purchase. When no row is dropped the field is undefined, not 0.
  equal(importFile([rent, '05.07.26;Kino;-12,00;Umsatz gebucht', pending]).dropped, undefined)
  equal(rows().includes('2026-07-15 REWE SAGT DANKE 1'), true)
})

test('of two equal fares of a day, the one that was pending is there once when it is booked', () => {
  const fare = (day: number, status: string) => `${day}.07.26;Tram;-2,90;Umsatz ${status}`
  importRows([fare(15, 'vorgemerkt'), fare(15, 'gebucht'), rent])
  const later = [fare(16, 'gebucht'), fare(15, 'gebucht'), rent].join('\n')
  // The preview runs first, while one fare is still pending, and must foresee what the import then
  // does: the fare of the 15th matches the booked one, and the fare of the 16th takes the place of
  // the pending one.
  equal(analyzeCsv(`${header}\n${later}`, 'giro.csv').newRows, 0)
  deepEqual(importRows([later]), [0, 1, 3])
  deepEqual(rows(), ['2026-07-01 Miete 0', '2026-07-15 Tram 0', '2026-07-16 Tram 0'])
})
