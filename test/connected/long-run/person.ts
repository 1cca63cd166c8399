import { flatCategories } from '../../../src/budget/ledger/category-list.ts'
import { inLedgerTransaction, ledgerDb } from '../../../src/budget/ledger/ledger-file.ts'
import { readJsonSetting, setSetting } from '../../../src/budget/ledger/settings.ts'
import type { TransactionRow } from '../../../src/budget/ledger/transaction-row.ts'
import { ledgerMethods } from '../../../src/main/ledger-methods.ts'

/** What the person said last of a row. */
export type ByHand = {
  /** Of a split row, whether all its parts are. */
  isHidden?: boolean
  merchant?: string
  notes?: string
  /** Of a split row, the category of its first part. */
  categoryId?: number
  isSplit?: boolean
}

/** Under what a ledger of the long run keeps it, followed by the row's id. */
export const byHandKey = 'by_hand.'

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
      write(id, { isHidden: true })
    }
    const restore = () => {
      ledgerMethods.restoreTransactions([id])
      write(id, { isHidden: false })
    }
    const rename = () => {
      ledgerMethods.editTransaction(id, { merchant })
      write(id, { merchant })
    }
    const note = () => {
      ledgerMethods.editTransaction(id, { notes: merchant })
      write(id, { notes: merchant, isSplit: false })
    }
    const file = () => {
      ledgerMethods.categorizeMany([{ id, categoryId }], remember)
      write(id, { categoryId, isSplit: false })
    }
    const split = () => {
      const parts = [
        { amount: 1, categoryId },
        { amount: rest, categoryId: null },
      ]
      ledgerMethods.splitTransaction(id, parts)
      write(id, { categoryId, isSplit: true })
    }
    const unsplit = () => {
      ledgerMethods.unsplitTransaction(id)
      write(id, { isSplit: false })
    }
    // What the bank took back is not theirs to restore.
    if (row.is_deleted === 1) return read(id).isHidden ? [restore] : []
    // A split row is seen as its parts.
    if (row.is_split_parent === 1) return [unsplit]
    return [hide, rename, note, file, file, rest > 0 ? split : file]
  }
}

/** The parts of a row are hidden and restored one by one. */
function partChanges({ id, is_deleted, parent_transaction_id: parent }: TransactionRow): (() => void)[] {
  const parts = ledgerMethods.splitChildren(parent!)
  const hide = () => {
    ledgerMethods.deleteTransactions([id])
    write(parent!, { isHidden: parts.every((part) => part.id === id || part.is_deleted === 1) })
  }
  return is_deleted === 1 ? [] : [hide]
}

function read(id: number): ByHand {
  return readJsonSetting(byHandKey + id, {})
}

function write(id: number, words: ByHand) {
  setSetting(byHandKey + id, JSON.stringify({ ...read(id), ...words }))
}
