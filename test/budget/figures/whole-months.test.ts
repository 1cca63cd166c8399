/*
 * Checks which months of a ledger are complete enough to compare or average. That is read off the
 * rows: their dates and amounts, whether they were typed or came from the bank, and whether card
 * payments have their other half. The tests store rows, ask for the months of a span as of a given
 * today, and in some cases change the same rows to see the verdict turn.
 */
import { deepEqual } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import {
  averagedMonths,
  comparableMonthBefore,
  knownUntil,
  lacksBankRows,
  ledgerEndIn,
  wholeMonths,
} from '../../../src/budget/figures/whole-months.ts'
import { setAccountsCurrency } from '../../../src/budget/ledger/account-currencies.ts'
import { setAccount } from '../../../src/budget/ledger/accounts.ts'
import { ledgerDb } from '../../../src/budget/ledger/ledger-file.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { storeRow } from './stored-rows.ts'

openFreshLedger()
beforeEach(emptyLedger)

test('a month is whole between the first and the last row, and when it is over', () => {
  const spring = ['2026-03-20', '2026-04-15', '2026-05-15']
  // A case gives the days with a charge of 10, today, the whole months and the averaged ones,
  // where null means the same as the whole. April has 30 days, so a last row on the 23rd leaves 7
  // missing and passes, while the 22nd leaves 8 and does not.
  for (const [days, today, whole, averaged] of [
    [[...spring, '2026-06-08'], '2026-06-10', ['2026-04', '2026-05'], null],
    // It begins on the 1st, and the file ends a week before the month does.
    [['2026-03-01', '2026-04-23'], '2026-06-10', ['2026-03', '2026-04'], null],
    [['2026-03-01', '2026-04-22'], '2026-06-10', ['2026-03'], null],
    // The running month is not over on its last day.
    [['2026-05-01', '2026-05-31'], '2026-05-31', [], ['2026-05']],
    [['2026-05-01', '2026-05-31'], '2026-06-01', ['2026-05'], null],
    // Nothing was imported for April.
    [['2026-03-01', '2026-05-30'], '2026-06-10', ['2026-03', '2026-05'], null],
    // What is scheduled does not say that June's file was read to its end.
    [['2026-04-30', '2026-05-09', '2026-05-10', '2026-11-01'], '2026-06-10', [], ['2026-05']],
    // With none whole, the one with most money out stands for a month.
    [['2026-05-12', '2026-05-20', '2026-06-02'], '2026-06-10', [], ['2026-05']],
    [['2026-05-28', '2026-06-02', '2026-06-10', '2026-06-11'], '2026-06-10', [], ['2026-06']],
    [[], '2026-06-10', [], []],
  ] as const) {
    // The hook runs once per test, not per case, so rows of the case before would otherwise
    // remain.
    emptyLedger()
    for (const date of days) storeRow({ date })
    deepEqual(wholeMonths('2026-01', '2026-12', today), whole, `${days}`)
    deepEqual(averagedMonths('2026-01', '2026-12', today), averaged ?? whole, `${days}`)
  }
})

test('only the months asked for are given, and only money out that can be added up makes one', () => {
  for (const month of ['2026-02', '2026-03', '2026-04', '2026-05']) storeRow({ date: `${month}-01` })
  storeRow({ date: '2026-06-05' })
  deepEqual(wholeMonths('2026-03', '2026-04', '2026-06-10'), ['2026-03', '2026-04'])
  deepEqual(averagedMonths('2025-03', '2025-04', '2026-06-10'), [])
  // December has money in another currency alone, January a deleted charge and an income. Neither
  // becomes a month, so the list starts with February although the span starts in November.
  storeRow({ date: '2025-12-01', account: 'Abroad' })
  setAccountsCurrency(['Abroad'], 'SEK')
  storeRow({ date: '2026-01-01', is_deleted: 1 })
  storeRow({ date: '2026-01-02', type: 'income', amount: 4 })
  deepEqual(wholeMonths('2025-11', '2026-03', '2026-06-10'), ['2026-02', '2026-03'])
})

test('a month without the file of a card is not whole, as long as others have it', () => {
  for (const month of ['2026-02', '2026-03', '2026-04', '2026-05']) {
    storeRow({ date: `${month}-01`, amount: -900 })
    storeRow({ date: `${month}-03`, amount: -500, category: 'Credit Card Payment', type: 'transfer' })
    storeRow({ date: `${month}-28` })
  }
  const months = () => wholeMonths('2026-02', '2026-05', '2026-06-10')
  deepEqual(months(), ['2026-02', '2026-03', '2026-04', '2026-05'])

  setAccount('Card', 'credit', -500)
  for (const day of ['04-02', '04-25', '05-20', '05-30']) storeRow({ date: `2026-${day}`, account: 'Card' })
  for (const day of ['04-03', '05-03'])
    storeRow({ date: `2026-${day}`, account: 'Card', amount: 500, is_internal: 1 })
  // Pairs the payments of April and May, as a date such as 2026-04-03 sorts after the bare
  // 2026-04. Those of February and March stay without their other half, which tells that the
  // card's file is missing there.
  ledgerDb().exec("UPDATE transactions SET transfer_group_id = date WHERE amount = -500 AND date > '2026-04'")
  deepEqual(months(), ['2026-04', '2026-05'])
  // Months compare when both have the card or both lack it: March with February, May with April,
  // but not April with March.
  deepEqual(['2026-03', '2026-04', '2026-05'].map(comparableMonthBefore), ['2026-02', null, '2026-04'])
})

test('cash typed beside the bank’s rows does not say that a month’s file is in', () => {
  process.env.ORVEL_TODAY = '2026-07-02'
  for (const date of ['2026-02-14', '2026-04-10', '2026-06-09']) storeRow({ date, source: 'manual' })
  // The files of April and June are missing.
  for (const date of ['2026-03-01', '2026-03-30', '2026-05-01', '2026-05-31'])
    storeRow({ date, amount: -500 })
  deepEqual(wholeMonths('2026-01', '2026-06', '2026-07-02'), ['2026-03', '2026-05'])
  deepEqual(['2026-04', '2026-05', '2026-06'].map(comparableMonthBefore), [null, null, null])
  deepEqual(['2026-04', '2026-05', '2026-06'].map(lacksBankRows), [true, false, true])
  // The typed rows of 10 April and 9 June do not move the end. It stays at the last bank row
  // before the month, 30 March and 31 May, while May has its own file and gives null.
  deepEqual(['2026-04', '2026-05', '2026-06'].map(ledgerEndIn), ['2026-03-30', null, '2026-05-31'])
  deepEqual(knownUntil('2026-06-10'), '2026-05-31')
})

test('who types everything knows all of it', () => {
  const type = (date: string, amount: number) => storeRow({ date, amount, source: 'manual' })
  for (const month of ['2026-01', '2026-02', '2026-03', '2026-04']) type(`${month}-01`, -900)
  type('2026-04-28', -10)
  const months = () => wholeMonths('2026-01', '2026-06', '2026-06-10')
  deepEqual(months(), ['2026-01', '2026-02', '2026-03', '2026-04'])
  // The bank's files were given up after February.
  ledgerDb().exec("UPDATE transactions SET source = 'csv' WHERE date < '2026-03'")
  // The typed months go on at the bank's scale, 900 a month, so they still stand for everything
  // spent.
  deepEqual(months(), ['2026-01', '2026-02', '2026-03', '2026-04'])
  // What was typed since is cash alone.
  ledgerDb().exec("UPDATE transactions SET amount = -100 WHERE date > '2026-03'")
  // At 100 and 200 a month the typed rows fall far short of the bank's 900, so the bank's rows
  // decide alone. They end on 1 February, which leaves January whole and February not.
  deepEqual(months(), ['2026-01'])
})
