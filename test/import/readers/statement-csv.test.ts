/*
 * Writes rows with statementCsv and single cells with csvCell, comparing the exact text.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { csvCell, statementCsv } from '../../../src/import/readers/statement-csv.ts'

test('a statement keeps each row on one line and no reference that names two rows', () => {
  const row = { date: '2024-03-01', merchant: '', amount: '-1.00', account: '' }
  // Runs of blanks and line breaks shrink to one space. Reference B stands on two rows, so both
  // lose it, while A stays.
  equal(
    statementCsv([
      { ...row, description: ' Rent\r\n March,  "flat" ', sourceRef: 'A' },
      { ...row, description: 'Fee', sourceRef: 'B' },
      { ...row, description: 'Fee', sourceRef: 'B' },
    ]),
    'Date,Description,Merchant,Amount,Account,Source Ref\n' +
      '2024-03-01,"Rent March, ""flat""",,-1.00,,A\n' +
      '2024-03-01,Fee,,-1.00,,\n2024-03-01,Fee,,-1.00,,\n',
  )
  // A lone carriage return is enough for quoting.
  equal(csvCell('a\r"b"'), '"a\r""b"""')
})
