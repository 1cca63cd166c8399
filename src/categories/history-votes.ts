import { categoriesById } from '../budget/ledger/category-list.ts'
import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import { paymentService } from '../budget/names/payment-services.ts'

/** The category under which most rows of a merchant are filed, and how large their share is. */
export type CategoryVote = { categoryId: number; categoryName: string; confidence: number }

const minVoteRows = 2

const genericMerchantPhrases = new Set([
  ...['purchase', 'debit', 'pos', 'pos debit', 'pos purchase', 'withdrawal', 'transfer', 'payment', 'check'],
  ...['deposit', 'atm', 'atm withdrawal', 'direct deposit', 'payroll', 'online payment', 'mobile payment'],
  ...['ach', 'wire', 'pending', 'misc', 'miscellaneous', 'other', 'credit', 'credit card', 'autopay'],
  'bill pay',
])

/**
 * How the ledger's rows are filed so far, by cleaned merchant text; of the given merchants only, where there are any.
 * A merchant with a single row has no vote.
 */
export function suggestCategories(merchants?: readonly string[] | null): Map<string, CategoryVote> {
  const categories = categoriesById()
  const votes = new Map<string, CategoryVote>()
  for (const [text, rowCounts] of countFiledRows(merchants)) {
    let [total, most, categoryId] = [0, 0, 0]
    for (const [id, rows] of rowCounts) {
      total += rows
      // Of equal counts the first stays.
      if (rows > most) [most, categoryId] = [rows, id]
    }
    if (total < minVoteRows) continue
    const confidence = Math.round((most / total) * 100) / 100
    votes.set(text, { categoryId, categoryName: categories.get(categoryId)!.name, confidence })
  }
  return votes
}

/**
 * How many rows of each merchant text stand under each category. One that waits for the person was only guessed. The text
 * is the bank's, as new rows have it, whatever the merchant was renamed to. Every import and preview asks for this.
 */
function countFiledRows(merchants?: readonly string[] | null): Map<string, Map<number, number>> {
  const filed = ledgerDb()
    .prepare(
      `SELECT coalesce(iif(key_source IS NULL, merchant, merchant_raw), name), category_id FROM transactions
       WHERE is_deleted = 0 AND needs_review = 0 AND category_id IS NOT NULL ORDER BY id`,
    )
    .raw()
    .all() as [text: string, categoryId: number][]
  const counts = new Map<string, Map<number, number>>()
  if (filed.length === 0) return counts
  const wanted = merchants && new Set(merchants.map(cleanMerchantForVotes))
  for (const [raw, categoryId] of filed) {
    const text = cleanMerchantForVotes(raw)
    if (text === '' || (wanted && !wanted.has(text))) continue
    const rowCounts = counts.get(text) ?? new Map<number, number>()
    rowCounts.set(categoryId, (rowCounts.get(categoryId) ?? 0) + 1)
    counts.set(text, rowCounts)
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
  return (
    cleaned.length < 3 ||
    genericMerchantPhrases.has(cleaned) ||
    anyShop.test(cleaned) ||
    isServiceAlone(cleaned)
  )
}

/** Whether a line tells only that money went between people, as "VENMO PAYMENT": the next one can be to anybody else. */
function isServiceAlone(text: string): boolean {
  const name = text.replace(/ (?:payment|transfer)$/, '')
  return paymentService(name) === name.replace(' ', '')
}

/** Behind which any shop can stand. */
const anyShop = /^paypal(?: europe\b.*| inst xfer.*| transfer.*)?$/
