/*
 * Checks, as a table of file names and results, which parts of a download's name are dropped so
 * that the files of one account come out the same from month to month.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { shortenedName } from '../../src/import/shortened-name.ts'

test('the name of a file loses what changes from one download to the next', () => {
  // Dates, times, copy marks and random codes go, in several languages and orders. Digits are the
  // hard case: in export_20260701_103045 the last six read as a time and are dropped, while the
  // 4455 in export_20260701_4455 is kept because it may be an account. When a name holds nothing
  // but a month, the result is an empty text and not the month, which would make a new account
  // each time.
  for (const [file, name] of [
    ['Chase9876_Activity20260601_20260630.CSV', 'Chase9876_Activity'],
    ['June2026_4455.csv', '4455'],
    ['activity (1).csv', 'activity'],
    ['SAISON_2608.csv', 'SAISON'],
    ['activity - Copy.csv', 'activity'],
    ['明細202606のコピー.csv', '明細'],
    ['Umsatz_2026-06-01_bis_2026-06-30.sta', 'Umsatz'],
    ['export_20260701_103045.csv', 'export'],
    ['DataExport_1Jul-30Sep_2026-10-04_112233.csv', 'DataExport'],
    ['umsaetze-1090729-2026-07-01-00-15-30.csv', 'umsaetze-1090729'],
    ['statement_2026-07-01_2026-07-31_fr-fr_a1b2c3.csv', 'statement_fr-fr'],
    ['download 30.06.2026 10-15-00.csv', 'download'],
    ['Statement (June 30, 2026).pdf', 'Statement'],
    ['Kontoauszug_1234567_Juni_2026.pdf', 'Kontoauszug_1234567'],
    ['Jan-Mar 2026 Visa.csv', 'Visa'],
    ['transactions 2025.csv', 'transactions'],
    // What tells accounts apart stays, and so does a word that is a month elsewhere.
    ['export_20260701_4455.csv', 'export_4455'],
    ['Checking1.csv', 'Checking1'],
    ['Business Pro.csv', 'Business Pro'],
    ['account_statement-9f8e7d6c-77aa-4b1b-9c11-aabbccddeeff.csv', 'account_statement'],
    ['export_x8Fk39QzL2.csv', 'export'],
    ['DE02120300000000202051.csv', 'DE02120300000000202051'],
    ['微信支付账单(20260501-20260531).xlsx', '微信支付账单'],
    // Each month has another one.
    ['June.csv', ''],
    ['2026-06.csv', ''],
  ])
    equal(shortenedName(file), name)
})
