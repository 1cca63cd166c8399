import { guessRegion, setCurrentRegion } from '../money/regions.ts'
import { getSetting, setSetting } from './settings.ts'

const regionKey = 'ledger.region'

/**
 * Makes the ledger's country the current one. A ledger without a known country gets the machine's; when that cannot be
 * stored, it is current all the same before the error is raised.
 */
export function ensureLedgerRegion() {
  if (setCurrentRegion(getSetting(regionKey))) return
  const guess = guessRegion()
  setCurrentRegion(guess)
  setSetting(regionKey, guess)
}
