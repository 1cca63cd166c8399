/*
 * Makes pseudo-random changes to the open ledger, to be run one at a time. Small generators draw
 * days, amounts, accounts and categories from one stream of random numbers, and a table maps a
 * name to a write that uses them. The returned function picks from that table and decides how the
 * write runs: paired at once, left unpaired until the next write, or rolled back and followed by
 * another. Because the choices also look at the rows and categories present, a run repeats only
 * from the same starting ledger.
 */
import { randomNumbers } from '../../../bench/made-up-ledger.ts'
import { ledgerRows } from '../../../src/budget/figures/ledger-rows.ts'
import { setAccountsCurrency } from '../../../src/budget/ledger/account-currencies.ts'
import {
  createCategory,
  deleteCategory,
  mergeCategories,
  updateCategory,
} from '../../../src/budget/ledger/category-changes.ts'
import { categoryIdsByName, flatCategories } from '../../../src/budget/ledger/category-list.ts'
import { inLedgerTransaction, ledgerDb } from '../../../src/budget/ledger/ledger-file.ts'
import { writeAndPair } from '../../../src/budget/ledger/paired-write.ts'
import { setTransactionsHidden } from '../../../src/budget/ledger/row-operations.ts'
import { splitTransaction, unsplitTransaction } from '../../../src/budget/ledger/splits.ts'
import { throughAccount } from '../../../src/budget/ledger/through-account.ts'
import { purgeTransactionRows, updateTransaction } from '../../../src/budget/ledger/transaction-changes.ts'
import type { TransactionRow } from '../../../src/budget/ledger/transaction-row.ts'
import { currentRegion, setCurrentRegion } from '../../../src/budget/money/regions.ts'
import { addRow } from './add-row.ts'

/**
 * Gives what makes one change after another to the open ledger, the same ones for a seed, and names it. There are few
 * days, amounts and accounts, so that many rows could be halves of one move.
 */
export function randomChanges(seed: number): () => string {
  // Everything below shares this stream, so adding, removing or reordering a single draw changes
  // all that follows for a seed.
  const random = randomNumbers(seed)
  // An empty list gives undefined, whatever the type says. Callers whose list can be empty have to
  // check for it.
  const oneOf = <Choice>(choices: readonly Choice[]) => choices[Math.floor(random() * choices.length)]
  const ownName = () => `Own ${Math.floor(random() * 1e6)}`

  // Texts that are no date, a day that February lacks, and both ends of the calendar. About one
  // row in fifty gets one of these.
  const oddDays = ['', 'soon', '2026-02-31', '2026-03-10x', '9999-12-31', '0000-01-01']
  const day = () => {
    if (random() < 0.02) return oneOf(oddDays)
    const month = oneOf(['01', '02', '03', '04', '05', '06', '07', '08'])
    // Days run from 1 to 28, so they exist in every month.
    return `2026-${month}-${String(1 + Math.floor(random() * 28)).padStart(2, '0')}`
  }
  // With one size alone, a change can decide on the partners of rows that come months later.
  const sizes = seed % 2 === 0 ? [20] : [0, 0.01, 20, 20, 20.01, 20.02, 50, 50]
  const amount = () => oneOf([-1, 1]) * oneOf(sizes)
  const account = () => oneOf(['Checking', 'Checking', 'Card', 'Savings', 'Stockholm', ' '])
  const usualNames = [
    'Groceries',
    'Wages',
    'Account Transfer',
    'Withdrawal',
    'Credit Card Payment',
    'Deposit',
  ]
  const category = () => {
    const own = flatCategories().filter(({ isSystem }) => !isSystem)
    // Without own categories the draw after && is skipped, so the stream also depends on what the
    // ledger holds.
    if (own.length > 0 && random() < 0.2) return oneOf(own).id
    return random() < 0.3 ? null : (categoryIdsByName().get(oneOf(usualNames)) ?? null)
  }
  const type = () => oneOf(['expense', 'expense', 'income', 'transfer'] as const)
  const row = (): Partial<TransactionRow> => ({
    ...{ date: day(), amount: amount(), account: account(), type: type(), category_id: category() },
    is_deleted: random() < 0.1 ? 1 : 0,
    name: oneOf(['CORNER SHOP', 'VENMO PAYMENT 1029', 'PAYPAL INST XFER']),
    source_ref: random() < 0.2 ? throughAccount('Bank *1234') : null,
  })
  // The condition goes into the SQL as it stands, so pass only fixed text.
  const rows = (condition = 'true') =>
    ledgerDb().prepare<[], number>(`SELECT id FROM transactions WHERE ${condition}`).pluck().all()
  // Gives one to three ids, and the same id can come twice.
  const some = (ids: readonly number[]) =>
    ids.length === 0 ? [] : Array.from({ length: 1 + Math.floor(random() * 3) }, () => oneOf(ids))
  const someOwn = () => flatCategories().filter(({ isSystem }) => !isSystem)

  const changes: Record<string, () => unknown> = {
    add: () => addRow(row()),
    'add more': () => addRow(row()),
    'a file': () => Array.from({ length: 12 }, () => addRow(row())),
    edit() {
      const fields = {
        ...{ date: day(), amount: amount(), account: account(), categoryId: category(), type: type() },
        ...{ isInternal: random() < 0.5, notes: ownName() },
      }
      // Values are drawn for all the fields, but one field is written, with the same value on up
      // to three rows.
      const field = oneOf(Object.keys(fields) as (keyof typeof fields)[])
      for (const id of some(rows())) updateTransaction(id, { [field]: fields[field] })
    },
    hide: () => setTransactionsHidden(some(rows('is_deleted = 0')), true),
    restore: () => setTransactionsHidden(some(rows('is_deleted = 1')), false),
    delete: () => purgeTransactionRows(some(rows())),
    'delete the newest and add': () => {
      purgeTransactionRows(rows().slice(-1))
      addRow(row())
    },
    split() {
      // Parts and split parents are left out because a split refuses them. With at least 20, the
      // second part is 15 or more: 20.01 becomes 5 and 15.01.
      const whole = oneOf(rows('abs(amount) >= 20 AND is_split_parent = 0 AND parent_transaction_id IS NULL'))
      if (whole === undefined) return
      // Parts are given without a sign, so money out has to be turned positive first.
      const size = Math.abs(
        ledgerDb()
          .prepare<[number], number>('SELECT amount FROM transactions WHERE id = ?')
          .pluck()
          .get(whole)!,
      )
      splitTransaction(whole, [
        { amount: 5, categoryId: category() },
        { amount: size - 5, categoryId: category() },
      ])
    },
    // Undoes one split at most, and does nothing when there is none.
    undo: () => rows('is_split_parent = 1').slice(0, 1).map(unsplitTransaction),
    currency: () => setAccountsCurrency([oneOf(['Stockholm', 'Card'])], oneOf(['SEK', null])),
    country: () => setCurrentRegion(oneOf(['US', 'SE'])),
    'new category': () =>
      createCategory({
        name: ownName(),
        parentId: categoryIdsByName().get(oneOf(['Transfers', 'Shopping'])),
      }),
    'edited category'() {
      // Undefined while there are no own categories. The change then does nothing, though its name
      // is still reported.
      const own = oneOf(someOwn())
      const parentId = categoryIdsByName().get(oneOf(['Transfers', 'Shopping']))
      if (own) updateCategory(own.id, oneOf([{ name: ownName() }, { color: '#112233' }, { parentId }]))
    },
    'joined category'() {
      const own = oneOf(someOwn())
      const target = categoryIdsByName().get(oneOf(usualNames))!
      if (own)
        oneOf([() => mergeCategories(own.id, target), () => deleteCategory(own.id, { reassignTo: target })])()
    },
  }
  const change = () => {
    const name = oneOf(Object.keys(changes))
    changes[name]()
    // The rows are read for the sake of the moment, not the result: this can fall between two
    // changes of one write, or inside a transaction that is rolled back later.
    if (random() < 0.3) ledgerRows()
    return name
  }

  // One shared error, compared by identity, so that a real failure inside the transaction is not
  // mistaken for the planned one.
  const takeBack = new Error('taken back')
  return () => {
    // One draw picks the path: below 0.1 an unpaired write comes first, from there to 0.25 a
    // change is taken back, and the rest are plain paired writes.
    const chance = random()
    const names: string[] = []
    const write = () => names.push(change())
    if (chance < 0.1) {
      // What is written without pairing waits for the next write.
      write()
      writeAndPair(write)
      return names.join(', ')
    }
    if (chance < 0.25) {
      const isInside = random() < 0.5
      // The region in use lives outside the database, so a rollback does not restore it after a
      // 'country' change. It is remembered here and set again by hand.
      const region = currentRegion().code
      const takenBack = () => {
        try {
          inLedgerTransaction(() => {
            writeAndPair(write)
            // Throwing is what makes the transaction roll back, after the change and its pairing
            // have both run.
            throw takeBack
          })
        } catch (error) {
          if (error !== takeBack) throw error
          setCurrentRegion(region)
        }
      }
      // Inside, the error is caught before it reaches the outer write, which therefore goes on.
      // That run lists three names and the second was taken back; otherwise it lists two and the
      // first was.
      if (isInside) {
        writeAndPair(() => {
          write()
          takenBack()
        })
      } else takenBack()
      // A further write after the rollback has to work from the restored rows, so anything
      // remembered from the undone change would show.
      writeAndPair(write)
      return `${names.join(', ')}, one taken back`
    }
    writeAndPair(write)
    return names[0]
  }
}
