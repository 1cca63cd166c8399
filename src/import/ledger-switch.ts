import { refusal } from '../bridge/told-error.ts'
import { setAccountsCurrency } from '../budget/ledger/account-currencies.ts'
import { storeLedgerRegion } from '../budget/ledger/ledger-region.ts'
import { writeAndPair } from '../budget/ledger/paired-write.ts'
import { type CurrencyStyle, moneyStyle } from '../budget/money/money-style.ts'
import { currentRegion, setCurrentRegion } from '../budget/money/regions.ts'
import { importSample } from './sample.ts'
import { isSampleOnlyLedger, removeSample } from './sample-removal.ts'

type RegionChange = {
  style: CurrencyStyle
  /** Whether the ledger held only the sample, which was then made anew for the country. */
  reseeded: boolean
}

/**
 * Keeps the ledger in another country from now on. Its amounts stay as they are, and count as the new currency; a
 * sample is made anew.
 */
export function setRegion(code: string): RegionChange {
  const before = currentRegion()
  const reseeded = switchLedger(code, () => {
    if (currentRegion() === before || !isSampleOnlyLedger()) return false
    removeSample()
    importSample()
    return true
  })
  return { style: moneyStyle(), reseeded }
}

/**
 * Takes back the change of country that was made for a file. The file's rows stay, their accounts in the file's
 * currency. All of it happens, or nothing.
 */
export function undoLedgerSwitch(
  previousRegion: string,
  accounts: readonly string[],
  fileCurrency: string,
): { style: CurrencyStyle } {
  switchLedger(previousRegion, () => setAccountsCurrency(accounts, fileCurrency))
  return { style: moneyStyle() }
}

/**
 * Changes the ledger's country together with what has to follow from it. Accounts that were kept in another currency
 * may now share the ledger's, and money moved between them pairs.
 */
function switchLedger<Result>(code: string, follow: () => Result): Result {
  const before = currentRegion()
  if (!setCurrentRegion(code))
    throw refusal(`${code} is not a country Orvel knows.`, `${code}は、Orvelの知らない国です。`)
  try {
    return writeAndPair(() => {
      storeLedgerRegion()
      return follow()
    })
  } catch (error) {
    setCurrentRegion(before.code)
    throw error
  }
}
