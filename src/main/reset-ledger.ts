import path from 'node:path'
import { failedBy, toldError } from '../bridge/told-error.ts'
import { readGivenNames } from '../budget/ledger/given-names.ts'
import { ledgerOpenState } from '../budget/ledger/ledger-file.ts'
import { storeLedgerRegion } from '../budget/ledger/ledger-region.ts'
import { finishStartFresh, wipeLedger } from '../budget/ledger/start-fresh.ts'
import { restartConnections } from '../connected/connections.ts'
import { pendingExchangeStore } from '../connected/exchange.ts'
import { renewPayees } from '../import/renewed-payees.ts'
import { ledgerChangedOutside } from './ledger-line.ts'

/** Start fresh: empties the ledger and deletes its copies. The country and the bank connections stay. */
export function resetLedger(): void {
  const pendingExchange = pendingExchangeStore.read()
  const givenNames = readGivenNames()
  wipeLedger(() => {
    storeLedgerRegion()
    // Nothing is left that an earlier version named.
    renewPayees()
    // The server may hold a bank that is still to be recorded.
    if (pendingExchange) pendingExchangeStore.write(pendingExchange)
    restartConnections(givenNames)
  })
  try {
    finishStartFresh()
  } catch (error) {
    // The person hears of a failure, yet the rows are gone: no screen may go on showing them.
    ledgerChangedOutside()
    const copies = path.join(path.dirname(ledgerOpenState()!.file), 'backups')
    const what = {
      en: `The ledger is empty now, but its older copies could not be deleted. They are in ${copies}.`,
      ja: `家計簿は空になりましたが、以前のコピーを削除できませんでした。コピーは${copies}にあります。`,
    }
    throw toldError(failedBy(what, error), { cause: error })
  }
}
