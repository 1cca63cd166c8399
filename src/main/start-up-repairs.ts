import { categoryIdsByName, flatCategories } from '../budget/ledger/category-list.ts'
import { inLedgerTransaction, ledgerDb, ledgerOpenState } from '../budget/ledger/ledger-file.ts'
import { ensureLedgerRegion } from '../budget/ledger/ledger-region.ts'
import { accountConnections } from '../budget/ledger/pending-marks.ts'
import { reclassify } from '../budget/ledger/transfers.ts'
import { stampMerchantKeys } from '../categories/merchant-key-stamps.ts'
import { isRewardCredit } from '../categories/reward-credits.ts'
import { upgradeRuleConditions } from '../categories/rule-upgrades.ts'
import { renameLegacyAccountNames } from '../connected/connections.ts'
import { merchantNameFromDescription } from '../import/description-merchant.ts'
import { removeSampleBesideBank } from '../import/sample-removal.ts'

type Repair = [label: string, repair: () => unknown]

/** What each start puts right in the rows of earlier versions, in this order. Run again, each finds nothing to do. */
const repairs: Repair[] = [
  ['removing the sample beside a bank', () => accountConnections().size > 0 && removeSampleBesideBank()],
  ['filing reward credits as income', fileRewardCreditsAsIncome],
  ['taking merchant names from descriptions', merchantsFromDescriptions],
  ['naming our own charges', nameOwnCharges],
  ['keying the rows for the rules', () => stampMerchantKeys()],
  ['upgrading the rules', () => upgradeRuleConditions()],
]

/** Makes the ledger's country the current one and repairs its rows. A repair that fails leaves the others alone. */
export function runStartupMaintenance(): void {
  if (ledgerOpenState()?.readOnly) {
    try {
      ensureLedgerRegion()
    } catch {
      // The country holds for this launch, though it cannot be stored.
    }
    return
  }
  run(['renaming legacy account names', renameLegacyAccountNames])
  ensureLedgerRegion()
  for (const repair of repairs) run(repair)
}

function run([label, repair]: Repair) {
  try {
    repair()
  } catch (error) {
    console.error(`${label} failed`, error)
  }
}

type Row = { id: number; name: string; merchant: string | null }

/** Moves cash back and other rewards from the transfers to the income, and gives how many rows moved. */
export function fileRewardCreditsAsIncome(): number {
  const income = categoryIdsByName().get('Other Income')
  if (income === undefined) return 0
  const transfers = flatCategories().filter(({ kind }) => kind === 'transfer')
  const rewards = ledgerDb()
    .prepare<[string], Row & { amount: number }>(
      `SELECT id, name, merchant, amount FROM transactions
       WHERE is_deleted = 0 AND amount > 0 AND category_id IN (SELECT value FROM json_each(?))`,
    )
    .all(JSON.stringify(transfers.map(({ id }) => id)))
    .filter(({ name, merchant, amount }) => isRewardCredit(`${merchant ?? ''} ${name}`, amount))
  if (rewards.length === 0) return 0

  inLedgerTransaction(() => {
    const file = ledgerDb().prepare(
      `UPDATE transactions
       SET category_id = ?, type = 'income', is_internal = 0, transfer_group_id = NULL, rule_id = NULL
       WHERE id = ?`,
    )
    for (const { id } of rewards) file.run(income, id)
    // What such a row was paired with is perhaps no transfer either.
    reclassify()
  })
  return rewards.length
}

/** Gives rows without a merchant of their own the one that their description names, and tells how many. */
export function merchantsFromDescriptions(): number {
  const rows = ledgerDb()
    .prepare<[], Row>(
      `SELECT id, name, merchant FROM transactions
       WHERE is_deleted = 0 AND (merchant IS NULL OR merchant IN ('', name)) AND name LIKE '%merchant name:%'`,
    )
    .all()
  return writeMerchants(rows.map(({ id, name }) => ({ id, merchant: merchantNameFromDescription(name) })))
}

/** Gives the charges of this application's maker one plain name, and tells how many were renamed. */
export function nameOwnCharges(): number {
  // A name that a rule or the person gave stays. A row that has no key yet comes from an old version, and does not
  // tell such a name from the bank's.
  const rows = ledgerDb()
    .prepare<[], Row>(
      `SELECT id, name, merchant FROM transactions
       WHERE is_deleted = 0 AND name LIKE '%orvel%'
         AND (merchant IS NULL OR key_source IS NULL OR merchant IN ('', name, merchant_raw))
         AND ifnull(merchant, '') NOT IN (
           SELECT rename_merchant_to FROM rules WHERE is_active = 1 AND rename_merchant_to IS NOT NULL
         )`,
    )
    .all()
  return writeMerchants(
    rows
      .map(({ id, name, merchant }) => ({ id, merchant: makerChargeMerchant(name) ?? '', before: merchant }))
      .filter(({ merchant, before }) => merchant !== before),
  )
}

/** The name to show for a charge of this application's maker; null for a statement line that is none. */
export function makerChargeMerchant(name: string): string | null {
  return makerCharges.find(([pattern]) => pattern.test(name))?.[1] ?? null
}

const makerCharges: [pattern: RegExp, merchant: string][] = [
  [/\borvel[\s*._-]*local\b/i, 'Orvel Local'],
  [/\borvel(?:\s*\*|\.com\b|\s+inc\b)/i, 'Orvel'],
]

/** Writes all or none of them, and gives how many there were; an empty name is none. */
function writeMerchants(found: { id: number; merchant: string }[]): number {
  const named = found.filter(({ merchant }) => merchant !== '')
  if (named.length === 0) return 0
  inLedgerTransaction(() => {
    const write = ledgerDb().prepare(
      'UPDATE transactions SET merchant = ?, rename_rule_id = NULL WHERE id = ?',
    )
    for (const { id, merchant } of named) write.run(merchant, id)
  })
  return named.length
}
