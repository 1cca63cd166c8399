import { useCallback, useEffect, useState } from 'react'
import type { CategoryRecord } from '../../../budget/ledger/category-list.ts'
import type { TransactionRecord } from '../../../budget/ledger/transaction-row.ts'
import { callLedger, writeLedger } from '../../ledger-query.ts'
import { errorText } from '../../texts/error-text.ts'
import type { RuleChoice } from '../rules/rule-choice.ts'
import type { TransactionView } from './transaction-filter.ts'
import type { useTransactionPage } from './use-transaction-page.ts'

/** The rows of one merchant that still wait for review after one of them was filed. */
export type ReviewSiblings = {
  /** The row that was filed, and where. */
  id: number
  categoryId: number
  /** The category's stored name. */
  category: string
  merchant: string
  ids: number[]
  /** What was settled about a rule that could not be saved. */
  triedRule?: RuleChoice | null
}

type Options = Pick<ReturnType<typeof useTransactionPage>, 'foresee' | 'reload'> & {
  view: TransactionView
  categories: readonly CategoryRecord[]
  /** Told why something failed, and null when something new begins. */
  onError(text: string | null): void
}

/** Files rows straight from the list, which shows it before it is written. */
export function useFiling({ view, categories, foresee, reload, onError }: Options) {
  const [siblings, setSiblings] = useState<ReviewSiblings | null>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the offer belongs to one visit to the review.
  useEffect(() => setSiblings(null), [view])

  const fail = useCallback(
    (failure: unknown) => {
      onError(errorText(failure))
      reload()
    },
    [onError, reload],
  )

  const pick = useCallback(
    async (row: TransactionRecord, categoryId: number | null) => {
      const category = categories.find(({ id }) => id === categoryId)
      onError(null)
      foresee((page) => ({
        ...page,
        rows: page.rows.map((each) => (each.id === row.id ? filedRow(each, categoryId, category) : each)),
      }))
      try {
        await writeLedger('editTransaction', row.id, { categoryId })
      } catch (failure) {
        return fail(failure)
      }
      if (categoryId === null || view !== 'review') return
      const found = await callLedger('reviewSiblings', row.id).catch(() => null)
      setSiblings(
        found && found.ids.length > 0
          ? {
              id: row.id,
              categoryId,
              category: category?.name ?? '',
              merchant: found.merchant,
              ids: found.ids,
            }
          : null,
      )
    },
    [categories, view, foresee, fail, onError],
  )

  /** Files the rows on offer; with a choice, by a rule that also files what comes later. */
  async function fileSiblings(choice: RuleChoice | null) {
    if (!siblings) return
    const { id, ids, categoryId } = siblings
    setSiblings(null)
    onError(null)
    foresee((page) => {
      const rows = page.rows.filter((row) => !ids.includes(row.id))
      return { ...page, rows, total: page.total - (page.rows.length - rows.length) }
    })
    try {
      if (choice) {
        await writeLedger('createRule', {
          ...choice,
          fromTransaction: id,
          categoryId,
          applyRetroactive: true,
        })
      } else {
        await writeLedger(
          'categorizeMany',
          ids.map((sibling) => ({ id: sibling, categoryId })),
          false,
        )
      }
    } catch (failure) {
      setSiblings({ ...siblings, triedRule: choice })
      fail(failure)
    }
  }

  return { pick, siblings, fileSiblings, dismissSiblings: () => setSiblings(null) }
}

/** The row as it will be once it is filed. */
function filedRow(
  row: TransactionRecord,
  categoryId: number | null,
  category: CategoryRecord | undefined,
): TransactionRecord {
  return {
    ...row,
    category_id: categoryId,
    category_name: category?.name ?? null,
    category_color: category?.color ?? null,
    parent_name: category?.parentName ?? null,
    needs_review: categoryId === null ? row.needs_review : 0,
  }
}
