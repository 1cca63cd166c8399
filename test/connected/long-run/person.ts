import { flatCategories } from '../../../src/budget/ledger/category-list.ts'
import { inLedgerTransaction, ledgerDb } from '../../../src/budget/ledger/ledger-file.ts'
import { getTransaction, splitChildren } from '../../../src/budget/ledger/row-operations.ts'
import { readJsonSetting, setSetting } from '../../../src/budget/ledger/settings.ts'
import type { TransactionRow } from '../../../src/budget/ledger/transaction-row.ts'
import { ledgerMethods } from '../../../src/main/ledger-methods.ts'

/** What the person said last of a row. */
export type ByHand = {
  /** Of a split row, whether all its parts are. */
  isHidden?: boolean
  merchant?: string
  notes?: string
  categoryId?: number
  isSplit?: boolean
}

/** Under what a ledger of the long run keeps it. A row that is deleted for good can leave its id to another one. */
export function byHandKey({ id, fingerprint }: TransactionRow): string {
  return `by_hand.${id} ${fingerprint}`
}

/** Changes a row as a person does, and writes down what they said of it in the same transaction. */
export function doByHand(random: () => number): void {
  const oneOf = <T>(list: readonly T[]): T => list[Math.floor(random() * list.length)]
  const row = oneOf(ledgerDb().prepare<[], TransactionRow>('SELECT * FROM transactions ORDER BY id').all())
  if (row) inLedgerTransaction(() => oneOf(row.parent_transaction_id ? partChanges(row) : rowChanges())?.())

  function rowChanges(): (() => void)[] {
    const { id } = row
    const merchant = `Mine ${Math.floor(random() * 1e6)}`
    const categoryId = oneOf(flatCategories().filter(({ parentId }) => parentId !== null)).id
    const remember = random() < 0.2
    const rest = Math.round((Math.abs(row.amount) - 1) * 100) / 100

    const hide = () => {
      ledgerMethods.deleteTransactions([id])
      write(row, { isHidden: true })
    }
    const restore = () => {
      ledgerMethods.restoreTransactions([id])
      write(row, { isHidden: false })
    }
    const rename = () => {
      ledgerMethods.editTransaction(id, { merchant })
      write(row, { merchant })
    }
    const note = () => {
      ledgerMethods.editTransaction(id, { notes: merchant })
      write(row, { notes: merchant, isSplit: false })
    }
    const file = () => {
      ledgerMethods.categorizeMany([{ id, categoryId }], remember)
      write(row, { categoryId, isSplit: false })
    }
    const split = () => {
      const parts = [
        { amount: 1, categoryId },
        { amount: rest, categoryId: null },
      ]
      ledgerMethods.splitTransaction(id, parts)
      write(row, { isSplit: true })
    }
    const unsplit = () => {
      ledgerMethods.unsplitTransaction(id)
      write(row, { isSplit: false })
    }
    // What the bank took back is not theirs to restore.
    if (row.is_deleted === 1) return read(row).isHidden ? [restore] : []
    // A split row is seen as its parts.
    if (row.is_split_parent === 1) return [unsplit]
    return [hide, rename, note, file, file, rest > 0 ? split : file]
  }
}

/** The parts of a row are hidden one by one. */
function partChanges({ id, is_deleted, parent_transaction_id }: TransactionRow): (() => void)[] {
  const parent = getTransaction(parent_transaction_id!)!
  const parts = splitChildren(parent.id)
  const hide = () => {
    ledgerMethods.deleteTransactions([id])
    write(parent, { isHidden: parts.every((part) => part.id === id || part.is_deleted === 1) })
  }
  return is_deleted === 1 ? [] : [hide]
}

function read(row: TransactionRow): ByHand {
  return readJsonSetting(byHandKey(row), {})
}

function write(row: TransactionRow, words: ByHand) {
  setSetting(byHandKey(row), JSON.stringify({ ...read(row), ...words }))
}
