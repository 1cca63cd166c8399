/*
 * Checks two readers of imported tables by calling them directly, with no ledger open. One sorts a
 * single line into an opening, closing or other balance line, or gives null; the other turns a
 * header row into a message when its columns describe securities or deposits, and gives null for a
 * list of transactions.
 */
import { equal, match } from 'node:assert/strict'
import { test } from 'node:test'
import { depositListMessage, summaryLineKind } from '../../../src/import/table/summary-lines.ts'
import { setInterfaceLanguage } from '../../../src/state/language.ts'

// The patterns below match English messages, so the language is fixed before the tests run.
setInterfaceLanguage('en')

test('a line that only tells a balance is known, whatever day, amount and currency stand in it', () => {
  for (const [line, kind] of [
    ['Opening balance as of 01.03.2024: 1.234,56 EUR', 'open'],
    ['31/03/2024 Closing Balance', 'close'],
    ['EUR 1,200.00 closing balance (GBP -12.50)', 'close'],
    ['Saldo per 31.12.', 'other'],
    ['Balance at end', 'close'],
    ['*** SALDO DISPONÍVEL ***', 'other'],
    ['前月繰越', 'open'],
    ['Total', null],
    ['Balance transfer fee', null],
    ['Opening Soon Bakery', null],
    ['NEW BALANCE 0123', null],
    ['New balance 1,234.00', 'close'],
    ['', null],
  ] as const) {
    // The line doubles as the failure message. Digits alone do not make a balance line: "NEW
    // BALANCE 0123" gives null, "New balance 1,234.00" gives close.
    equal(summaryLineKind(line), kind, line)
  }
})

test('a list of securities has a quantity and a market value, but no amount', () => {
  match(
    depositListMessage(['As of', 'Symbol', 'Quantity', 'Price', 'Market value', 'Total gain']) ?? '',
    /^This file lists securities/,
  )
  match(depositListMessage(['銘柄', '保有数量', '評価額']) ?? '', /^This file lists securities/)
  // A column for the amount outweighs the quantity and the market value.
  equal(depositListMessage(['Date', 'Action', 'Quantity', 'Market value', 'Net amount']), null)
  equal(depositListMessage(['Date', 'Quantity', 'Price', 'Amount']), null)
})

test('a list of deposits names a maturity and a rate', () => {
  match(depositListMessage(['No', 'Maturity date', 'Interest rate']) ?? '', /^This file lists deposits/)
  match(depositListMessage(['口座', '満期日', '利率(%)']) ?? '', /^This file lists deposits/)
  equal(depositListMessage(['Date', 'Rate', 'Amount']), null)
  equal(depositListMessage(['Date', 'Maturity', 'Amount']), null)
})
