import { ledgerOpenState } from '../budget/ledger/ledger-file.ts'
import { ensureLedgerRegion } from '../budget/ledger/ledger-region.ts'
import { hasLinkedBank } from '../budget/ledger/pending-marks.ts'
import { finishStartFresh } from '../budget/ledger/start-fresh.ts'
import { pairAtStart } from '../budget/ledger/transfers.ts'
import { stampMerchantKeys } from '../categories/merchant-key-stamps.ts'
import { nameOwnCharges } from '../categories/own-charges.ts'
import { fileRewardCreditsAsIncome } from '../categories/reward-credits.ts'
import { upgradeRuleConditions } from '../categories/rule-upgrades.ts'
import { renameLegacyAccountNames } from '../connected/connections.ts'
import { merchantsFromDescriptions } from '../import/description-merchant.ts'
import { separateJoinedAccounts } from '../import/joined-accounts.ts'
import { renewPayees } from '../import/renewed-payees.ts'
import { removeSampleBesideBank } from '../import/sample-removal.ts'
import { llmState } from '../state/llm-state.ts'
import { deleteUnfinishedExport } from './export-file.ts'

type Repair = [label: string, repair: () => unknown]

/** What each start puts right in the rows of earlier versions, in this order. Run again, each finds nothing to do. */
const repairs: Repair[] = [
  ['finishing an interrupted Start fresh', finishStartFresh],
  ['deleting what a killed export left', deleteUnfinishedExport],
  ['pairing the transfers after an update', () => pairAtStart(llmState.read().appVersion)],
  ['removing the sample beside a bank', () => hasLinkedBank() && removeSampleBesideBank()],
  ['telling apart accounts that end alike', separateJoinedAccounts],
  ['filing reward credits as income', fileRewardCreditsAsIncome],
  ['taking merchant names from descriptions', merchantsFromDescriptions],
  ['naming our own charges', nameOwnCharges],
  ['keying the rows for the rules', () => stampMerchantKeys()],
  ['upgrading the rules', () => upgradeRuleConditions()],
  ['renewing the payees', renewPayees],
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
