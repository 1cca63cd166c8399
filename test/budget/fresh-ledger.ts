import { ledgerDb, openLedger } from '../../src/budget/ledger/ledger-file.ts'
import { wipeLedger } from '../../src/budget/ledger/start-fresh.ts'
import { setCurrentRegion } from '../../src/budget/money/regions.ts'
import { setInterfaceLanguage } from '../../src/state/language.ts'
import { temporaryFolder } from '../temporary-folder.ts'

/**
 * Opens this process's ledger in a folder of its own, which goes when the process ends. What is said of it is in English,
 * whatever language the machine speaks.
 */
export function openFreshLedger() {
  setInterfaceLanguage('en')
  openLedger(temporaryFolder())
  return ledgerDb()
}

/** Empties the open ledger between two tests; it is kept in US dollars again. */
export function emptyLedger() {
  wipeLedger()
  setCurrentRegion('US')
}
