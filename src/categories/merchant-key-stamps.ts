/*
 * Fills in the merchant key of transaction rows and keeps it in step with the normaliser that
 * makes it. One pass keys rows that have no key source yet; a second goes over the whole table,
 * but only when the version noted in the settings differs from the current one. Both passes and
 * the new note share one ledger transaction, and the counts are logged after it.
 */
import { inLedgerTransaction, ledgerDb } from '../budget/ledger/ledger-file.ts'
import { getSetting, setSetting } from '../budget/ledger/settings.ts'
import type { TransactionRow } from '../budget/ledger/transaction-row.ts'
import { merchantIdentity } from '../budget/names/merchant-identity.ts'
import { NORMALISER_VERSION } from '../budget/names/merchant-key.ts'

const versionSetting = 'merchant_key_version'

/** Gives every row its merchant key that has none yet, and all rows new ones when another version made theirs. */
export function stampMerchantKeys(log: (line: string) => void = console.log): {
  stamped: number
  rekeyed: number
} {
  const counts = inLedgerTransaction(() => {
    const stamped = keyNewRows()
    // Keys were first made by this version: without a note, it made those that are there.
    const version = getSetting(versionSetting) ?? String(NORMALISER_VERSION)
    // Any difference counts, an older or a newer version alike; with no note this is 0.
    const rekeyed = version === String(NORMALISER_VERSION) ? 0 : keyAllRows()
    setSetting(versionSetting, String(NORMALISER_VERSION))
    return { stamped, rekeyed }
  })
  if (counts.stamped + counts.rekeyed > 0) {
    log(
      `[rules] merchant keys: ${counts.stamped} rows keyed for the first time, ${counts.rekeyed} re-keyed for normaliser ${NORMALISER_VERSION}`,
    )
  }
  return counts
}

/**
 * A null `key_source` marks a row as new, whatever its `merchant_key` holds, so writing the source
 * keeps it out of the next run.
 */
function keyNewRows(): number {
  // A name that a rule gave is not what the bank wrote.
  const renameTargets = new Set(
    ledgerDb()
      .prepare('SELECT rename_merchant_to FROM rules WHERE rename_merchant_to IS NOT NULL')
      .pluck()
      .all(),
  )
  const rows = ledgerDb()
    .prepare('SELECT id, name, merchant FROM transactions WHERE key_source IS NULL')
    .all() as Pick<TransactionRow, 'id' | 'name' | 'merchant'>[]
  const write = ledgerDb().prepare(
    'UPDATE transactions SET merchant_raw = ?, merchant_key = ?, key_source = ? WHERE id = ?',
  )
  for (const { id, name, merchant } of rows) {
    // With null here the key comes from `name` alone, and `merchant_raw` stays null for later
    // re-keying too.
    const raw = renameTargets.has(merchant) ? null : merchant
    const { key, source } = merchantIdentity(name, raw)
    write.run(raw, key, source, id)
  }
  return rows.length
}

/**
 * Works from the stored `merchant_raw`, not `merchant`, which a rule may have renamed. Returns how
 * many rows changed, not how many were read.
 */
function keyAllRows(): number {
  type KeyedRow = Pick<
    TransactionRow,
    'id' | 'name' | 'merchant_raw' | 'merchant_entity' | 'merchant_key' | 'key_source'
  >
  const rows = ledgerDb()
    .prepare('SELECT id, name, merchant_raw, merchant_entity, merchant_key, key_source FROM transactions')
    .all() as KeyedRow[]
  const write = ledgerDb().prepare('UPDATE transactions SET merchant_key = ?, key_source = ? WHERE id = ?')
  let changed = 0
  for (const row of rows) {
    const { key, source } = merchantIdentity(row.name, row.merchant_raw, row.merchant_entity)
    if (key === row.merchant_key && source === row.key_source) continue
    write.run(key, source, row.id)
    changed++
  }
  return changed
}
