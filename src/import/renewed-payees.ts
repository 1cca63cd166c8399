import { inLedgerTransaction, ledgerDb } from '../budget/ledger/ledger-file.ts'
import { getSetting, setSetting } from '../budget/ledger/settings.ts'
import type { TransactionRow } from '../budget/ledger/transaction-row.ts'
import { merchantIdentity } from '../budget/names/merchant-identity.ts'
import { namesNobody } from '../budget/names/name-pieces.ts'
import { followNewKeys, type RenamedRow } from '../categories/new-merchant-keys.ts'
import { namePayees, type PaidRow } from './payee.ts'
import { holdsOnlySample } from './sample-removal.ts'

const namedByKey = 'payees.namedBy'
/** Raise it when imports name payees in another way, so that the rows of every ledger follow. */
const namingEdition = '1'

/**
 * Gives the rows that earlier versions took from files the payees that an import would give them now: else those of the
 * next month would be other merchants. Whatever knows a row by its merchant goes along. Once for each ledger.
 */
export function renewPayees(): void {
  if (getSetting(namedByKey) === namingEdition) return
  inLedgerTransaction(() => {
    if (!holdsOnlySample()) renewRows()
    setSetting(namedByKey, namingEdition)
  })
}

function renewRows(): void {
  // The parts of a split go by what their whole does.
  const rows = ledgerDb()
    .prepare<[], TransactionRow>(
      `SELECT each.* FROM transactions each LEFT JOIN transactions whole ON whole.id = each.parent_transaction_id
       WHERE coalesce(whole.source, each.source) = 'csv' AND each.merchant_entity IS NULL ORDER BY each.id`,
    )
    .all()
  const renamed: RenamedRow[] = []
  for (const ofAccount of Map.groupBy(rows, ({ account }) => account).values()) {
    const payees = payeesOf(ofAccount)
    for (const row of ofAccount) {
      const payee = payees.get(lineOf(row))!
      const { key, source } = merchantIdentity(row.name, payee)
      // A name that a person or a rule gave stays.
      const isBanks = row.rename_rule_id === null && row.merchant === row.merchant_raw
      const merchant = isBanks ? payee : row.merchant
      renamed.push({
        before: row,
        after: { ...row, merchant, merchant_raw: payee, merchant_key: key, key_source: source },
      })
    }
  }
  followNewKeys(renamed)
  const write = ledgerDb().prepare(
    'UPDATE transactions SET merchant = ?, merchant_raw = ?, merchant_key = ?, key_source = ? WHERE id = ?',
  )
  for (const { before, after } of renamed) {
    if (before.merchant_raw === after.merchant_raw && before.merchant_key === after.merchant_key) continue
    write.run(after.merchant, after.merchant_raw, after.merchant_key, after.key_source, after.id)
  }
}

/** The payee of each different line of an account. */
function payeesOf(rows: readonly TransactionRow[]): ReadonlyMap<string, string> {
  const lines = new Map<string, PaidRow>()
  for (const row of rows) {
    const line = lineOf(row)
    if (!lines.has(line)) lines.set(line, paidRow(row))
  }
  namePayees([...lines.values()])
  return new Map(Array.from(lines, ([line, { merchant }]) => [line, merchant]))
}

function lineOf({ name, merchant_raw, amount }: TransactionRow): string {
  return JSON.stringify([name, merchant_raw, amount > 0])
}

/** What a row of the ledger tells of who was paid. */
function paidRow({ name, merchant_raw, amount }: TransactionRow): PaidRow {
  const words = new Set(name.split(/\s+/))
  const isOfLine = merchant_raw === null || merchant_raw.split(/\s+/).every((word) => words.has(word))
  // Else it stood in a column of its own, or is what a person had called the merchant before an export.
  const text = isOfLine || (namesNobody(merchant_raw) && !namesNobody(name)) ? name : merchant_raw
  return { name: text, merchant: text, amount, rawType: '', rawCategory: '', rawGroup: '' }
}
