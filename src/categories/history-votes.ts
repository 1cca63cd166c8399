import { ledgerDb } from '../budget/ledger/ledger-file.ts'

/** The category under which most rows of a merchant are filed, and how large their share is. */
export type CategoryVote = { categoryId: number; categoryName: string; confidence: number }

const minVoteRows = 2

const genericMerchantPhrases = new Set([
  ...['purchase', 'debit', 'pos', 'pos debit', 'pos purchase', 'withdrawal', 'transfer', 'payment', 'check'],
  ...['deposit', 'atm', 'atm withdrawal', 'direct deposit', 'payroll', 'online payment', 'mobile payment'],
  ...[
    'ach',
    'wire',
    'pending',
    'misc',
    'miscellaneous',
    'other',
    'credit',
    'credit card',
    'autopay',
    'bill pay',
  ],
])

/**
 * How the ledger's rows are filed so far, by cleaned merchant text; of the given merchants only, where there are any.
 * A merchant with a single row has no vote.
 */
export function suggestCategories(merchants?: readonly string[] | null): Map<string, CategoryVote> {
  const wanted = merchants ? new Set(merchants.map(cleanMerchantForVotes)) : null
  const votes = new Map<string, CategoryVote>()
  for (const [text, categories] of countFiledRows()) {
    if (wanted && !wanted.has(text)) continue
    const total = categories.reduce((sum, { rows }) => sum + rows, 0)
    if (total < minVoteRows) continue
    // Of equal counts the first stays.
    const most = categories.reduce((best, each) => (each.rows > best.rows ? each : best))
    const confidence = Math.round((most.rows / total) * 100) / 100
    votes.set(text, { categoryId: most.categoryId, categoryName: most.categoryName, confidence })
  }
  return votes
}

type FiledRows = { categoryId: number; categoryName: string; rows: number }

function countFiledRows(): Map<string, FiledRows[]> {
  const filed = ledgerDb()
    .prepare(
      `SELECT coalesce(t.merchant, t.name) AS text, c.id AS categoryId, c.name AS categoryName, count(*) AS rows
       FROM transactions t JOIN categories c ON c.id = t.category_id
       WHERE t.is_deleted = 0 GROUP BY text, c.id ORDER BY min(t.id)`,
    )
    .all() as (FiledRows & { text: string })[]
  const counts = new Map<string, FiledRows[]>()
  for (const { text: raw, ...each } of filed) {
    const text = cleanMerchantForVotes(raw)
    if (text === '') continue
    const categories = counts.get(text) ?? []
    const same = categories.find(({ categoryId }) => categoryId === each.categoryId)
    if (same) same.rows += each.rows
    else categories.push(each)
    counts.set(text, categories)
  }
  return counts
}

/** A merchant text without its branch number and without what a processor put behind it. */
export function cleanMerchantForVotes(text: string | null | undefined): string {
  const name = (text ?? '').trim().toLowerCase()
  const branch = /[#-]\s*\d+$/.exec(name)
  const merchant = branch ? name.slice(0, branch.index).trimEnd() : name
  const extra = merchant.search(/\*\s+\S/)
  return extra < 0 ? merchant : merchant.slice(0, extra).trimEnd()
}

/** Whether the text names no merchant, only a way to pay. */
export function isGenericMerchantText(text: string | null | undefined): boolean {
  const cleaned = cleanMerchantForVotes(text)
  return cleaned.length < 3 || genericMerchantPhrases.has(cleaned)
}
