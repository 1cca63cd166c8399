import { setAccountsCurrency } from '../budget/ledger/account-currencies.ts'
import { inLedgerTransaction, ledgerDb } from '../budget/ledger/ledger-file.ts'
import { setSetting } from '../budget/ledger/settings.ts'
import { reclassify } from '../budget/ledger/transfers.ts'
import { type CurrencyStyle, moneyStyle } from '../budget/money/money-style.ts'
import { currentRegion, setCurrentRegion } from '../budget/money/regions.ts'
import { importHistory } from './export.ts'
import { importSample } from './sample.ts'
import { removeSample } from './sample-removal.ts'
import { sampleAccounts, sampleFileName } from './sample-tables.ts'

/**
 * Takes back the change of country that was made for a file. The file's rows stay, their accounts in the file's
 * currency, and a ledger that held the sample has that of its old country again. `firstId` is the first row that came
 * from the file. All of it happens, or nothing.
 */
export function undoLedgerSwitch(
  previousRegion: string,
  accounts: readonly string[],
  fileCurrency: string,
  firstId: number | null,
): { style: CurrencyStyle } {
  const before = currentRegion()
  if (!setCurrentRegion(previousRegion)) throw new Error(`${previousRegion} is not a country Orvel knows.`)
  try {
    inLedgerTransaction(() => {
      setSetting('ledger.region', currentRegion().code)
      if (firstId !== null && holdsOnlySampleBelow(firstId)) {
        removeSample({ before: firstId, landed: accounts })
        if (!sampleAccounts.some((account) => accounts.includes(account))) importSample()
      }
      setAccountsCurrency(accounts, fileCurrency)
      reclassify()
    })
  } catch (error) {
    setCurrentRegion(before.code)
    throw error
  }
  return { style: moneyStyle() }
}

function holdsOnlySampleBelow(id: number): boolean {
  const [fromFiles, others] = ledgerDb()
    .prepare(
      `SELECT count(*) FILTER (WHERE source = 'csv'), count(*) FILTER (WHERE source NOT IN ('csv', 'split'))
       FROM transactions WHERE id < ?`,
    )
    .raw()
    .get(id) as [number, number]
  const samples = importHistory().filter(({ file }) => file === sampleFileName)
  // More rows than the sample brought are of another file.
  return others === 0 && samples.length === 1 && fromFiles <= samples[0].inserted
}
