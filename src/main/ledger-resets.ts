import path from 'node:path'
import { errorMessage } from '../bridge/error-message.ts'
import { removeLedgerBackups } from '../budget/ledger/backups.ts'
import { ledgerOpenState } from '../budget/ledger/ledger-file.ts'
import { setSetting } from '../budget/ledger/settings.ts'
import { wipeLedger } from '../budget/ledger/start-fresh.ts'
import { type CurrencyStyle, moneyStyle } from '../budget/money/money-style.ts'
import { currentRegion, setCurrentRegion } from '../budget/money/regions.ts'
import { restartConnections } from '../connected/connections.ts'
import { pendingExchangeStore } from '../connected/exchange.ts'
import { importSample } from '../import/sample.ts'
import { isSampleOnlyLedger, removeSample } from '../import/sample-removal.ts'
import { ledgerChangedOutside } from './ledger-line.ts'
import { writeAndPair } from './paired-write.ts'

export type RegionChange = {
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
  if (!setCurrentRegion(code)) throw new Error(`${code} is not a country Orvel knows.`)
  try {
    // Accounts that were kept in another currency may now share the ledger's, and money moved between them pairs.
    const reseeded = writeAndPair(() => {
      storeRegion()
      if (currentRegion() === before || !isSampleOnlyLedger()) return false
      removeSample()
      importSample()
      return true
    })
    return { style: moneyStyle(), reseeded }
  } catch (error) {
    setCurrentRegion(before.code)
    throw error
  }
}

function storeRegion() {
  setSetting('ledger.region', currentRegion().code)
}

/** Start fresh: empties the ledger and deletes its copies. The country and the bank connections stay. */
export function resetLedger(): void {
  const pendingExchange = pendingExchangeStore.read()
  wipeLedger(() => {
    storeRegion()
    // The server may hold a bank that is still to be recorded.
    if (pendingExchange) pendingExchangeStore.write(pendingExchange)
    restartConnections()
  })
  const folder = path.dirname(ledgerOpenState()!.file)
  try {
    removeLedgerBackups(folder)
  } catch (error) {
    // The person hears of a failure, yet the rows are gone: no screen may go on showing them.
    ledgerChangedOutside()
    const copies = path.join(folder, 'backups')
    throw new Error(
      `The ledger is empty now, but its older copies could not be deleted. They are in ${copies}. ${errorMessage(error)}`,
    )
  }
}
