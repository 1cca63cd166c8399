/*
 * Imports small monthly files into a fresh ledger and reads back each row's category, kind and
 * review flag, to show that a guess teaches the import nothing while a choice by hand does.
 */
import { deepEqual } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { categoryIdsByName } from '../../src/budget/ledger/category-list.ts'
import { refileTransactions } from '../../src/budget/ledger/transaction-changes.ts'
import { listTransactions } from '../../src/budget/ledger/transaction-list.ts'
import { importCsv } from '../../src/import/write.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'

openFreshLedger()
beforeEach(emptyLedger)

const importMonth = (month: string) =>
  importCsv(
    `${month}.csv`,
    `Date,Description,Amount\n${month}-03,QWERTY HALL,-40.00\n${month}-05,ZELLE PAYMENT TO MARIA LOPEZ,-150.00`,
    'Everyday',
  )
const filed = (month: string) =>
  listTransactions({ month }).transactions.map((row) => [row.category_name, row.type, row.needs_review])

test('what was only guessed for two months is no habit in the third', () => {
  for (const month of ['2026-06', '2026-07', '2026-08']) importMonth(month)
  deepEqual(filed('2026-08'), [
    ['Other', 'expense', 1],
    ['Other', 'expense', 1],
  ])

  const rent = categoryIdsByName().get('Rent/Mortgage')!
  const zelle = listTransactions({ searchTerm: 'zelle' }).transactions
  // Refiling the three payments counts as a choice, so September's needs no review. The other shop
  // was left alone and is still a guess. The list puts the later day first, hence the payment of
  // the 5th before the 3rd.
  refileTransactions(zelle.map(({ id }) => ({ id, categoryId: rent })))
  importMonth('2026-09')
  deepEqual(filed('2026-09'), [
    ['Rent/Mortgage', 'expense', 0],
    ['Other', 'expense', 1],
  ])
})
