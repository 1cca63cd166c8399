/** What the tools of a chat model give; a result comes back from outside, so each field may be missing. */
export type ToolResults = {
  getLargestTransactions: {
    month?: string
    transactions?: { date: string; merchant: string; amount: number; category: string }[]
  }
  listRecurringCharges: {
    recurring?: {
      merchant: string
      amount: number
      monthly?: number
      months?: number
      lastCharged: string
    }[]
  }
  getSpendingByCategory: {
    month?: string
    /** What was spent by the category's name, the largest first. */
    categories?: Record<string, number>
    total?: number
    transactionCount?: number
  }
  searchTransactions: {
    query?: string
    matches?: { date: string; merchant: string; amount: number; account: string }[]
  }
  getLedgerSummary: { transactions?: number; firstDate?: string | null; lastDate?: string | null }
  getNetWorth: {
    accounts?: { name: string; balance: number }[]
    cash?: number
    investments?: number
    debts?: number
    netWorth?: number
  }
}

export type ToolName = keyof ToolResults

/** For each tool, what is made of its result and the question. */
export type ToolTellers<Told> = {
  [Name in ToolName]: (result: ToolResults[Name], question: string) => Told
}

/** Whether a result lists more than one row. */
export function listsSeveralRows(result: unknown): boolean {
  if (typeof result !== 'object' || result === null) return false
  const { transactions, recurring, matches, accounts } = result as Record<string, unknown>
  const list = [transactions, recurring, matches, accounts].find((each) => Array.isArray(each))
  return list !== undefined && list.length > 1
}
