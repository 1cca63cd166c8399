import { refusal } from '../bridge/told-error.ts'
import { ledgerMoment } from '../budget/ledger/kept-answers.ts'
import { hasRows } from '../budget/ledger/row-operations.ts'
import { currentRegion } from '../budget/money/regions.ts'
import { errorInWords } from './error-in-words.ts'
import { refreshLedgerSummary } from './ledger-line.ts'
import { type LedgerMethods, ledgerMethods } from './ledger-methods.ts'
import { checkArguments } from './method-arguments.ts'
import { readAheadWhenQuiet } from './read-ahead.ts'

type LedgerDoor = (name: string, ...args: unknown[]) => unknown

type AfterCalls = {
  /** Runs once the ledger was emptied, and is not waited for. */
  pullBanks: () => void
  /** Runs once the ledger, or the money that it is kept in, is another. */
  beginNewChat: () => void
}

/** The window's one way to the ledger: runs the method called `name`. Of an error only its message passes. */
export function createLedgerDoor({ pullBanks, beginNewChat }: AfterCalls): LedgerDoor {
  return (name, ...args) => {
    // A name such as "constructor" is none of ours.
    if (!Object.hasOwn(ledgerMethods, name)) throw new Error(`No budget method called ${name}`)
    const known = name as keyof LedgerMethods
    const method = ledgerMethods[known] as (...args: unknown[]) => unknown
    const before = ledgerMoment()
    const region = currentRegion()
    try {
      refuseLongTexts(args.toSpliced(fileTextPlaces[name] ?? args.length, 1))
      checkArguments(known, args)
      return method(...args)
    } catch (error) {
      throw new Error(errorInWords(error))
    } finally {
      if (ledgerMoment() !== before) refreshLedgerSummary()
      // Starting fresh can fail with the ledger already empty. The old chat must not outlive its rows then either.
      const isEmptied = name === 'resetLedger' && !hasRows()
      if (isEmptied) pullBanks()
      if (isEmptied || currentRegion() !== region) beginNewChat()
      readAheadWhenQuiet()
    }
  }
}

/** The most that the import takes from a cell, so that an export comes back whole. */
const longestText = 32_767
/** Which argument is the text of a file. The import itself cuts the cells in it. */
const fileTextPlaces: Record<string, number> = { analyzeCsv: 0, importCsv: 1 }

function refuseLongTexts(value: unknown): void {
  if (typeof value === 'string' && value.length > longestText)
    throw refusal('That text is too long.', '文字が長すぎます。短くしてください。')
  if (typeof value === 'object' && value !== null) Object.values(value).forEach(refuseLongTexts)
}
