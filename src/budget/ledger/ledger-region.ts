import { currentRegion, guessRegion, setCurrentRegion } from '../money/regions.ts'
import { getSetting, setSetting } from './settings.ts'

const regionKey = 'ledger.region'

/**
 * Makes the ledger's country the current one. A ledger without a known country gets the machine's; when that cannot be
 * stored, it is current all the same before the error is raised.
 */
export function ensureLedgerRegion() {
  if (setCurrentRegion(getSetting(regionKey))) return
  setCurrentRegion(guessRegion())
  storeLedgerRegion()
}

/** Keeps the current country as the ledger's. */
export function storeLedgerRegion() {
  setSetting(regionKey, currentRegion().code)
}
