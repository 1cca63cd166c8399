import type { DecimalMark } from '../../budget/money/number-text.ts'
import type { FundingColumns } from './funding-columns.ts'
import type { bankFields } from './header-words.ts'
import type { PartyColumns } from './party-columns.ts'

/** What a column of a bank table can hold. */
export type ImportField = (typeof bankFields)[number][number]['field']

/** The column of each field, counted from 0; -1 for none. */
export type ColumnMapping = Record<ImportField, number>

export type Delimiter = ',' | ';' | '\t' | '|'

/** A bank table split into cells. Blank rows are gone; the cells keep their blanks. */
export type TableRead = {
  delimiter: Delimiter
  /** The header first: a row of empty cells where the file has none. */
  rows: string[][]
  /** The rows above the table. */
  above: string[][]
  /** How many rows stand above the table. */
  preamble: number
  /** For each line without text, which is no row, how many rows stand above it in the file. */
  blankLines: readonly number[]
  headerless: boolean
  /** The rows above the table as text, a line each. */
  heading: string
}

/** A table whose columns are known, or some of them. */
export type MappedTable = {
  headers: readonly string[]
  /** The header first. */
  rows: readonly string[][]
  mapping: ColumnMapping
}

/** The same once it is known how its amounts are written; null where nothing tells. */
export type MoneyTable = MappedTable & { decimal: DecimalMark | null }

/** The program that wrote a table, as far as its columns tell; `orvel` is our own export. */
export type ExportFormat = 'orvel' | 'mercury' | 'copilot' | 'generic'

export type DateOrder = 'iso' | 'dmy' | 'mdy' | 'ambiguous' | 'none'

/** Money in or money out. */
export type Direction = 'in' | 'out'

/** The column that says for each row whether money came in or went out. */
export type SignFlag = {
  /** -1 when there is none. */
  col: number
  /** The direction of the rows it leaves blank, where it marks one direction only. */
  unmarked: Direction | null
  /** The flag counts even where the amount has a sign of its own. */
  overridesSign: boolean
}

/** A column of fees that are missing in the amounts; `sign` is -1 where a fee is written positive. */
export type FeeColumn = { col: number; sign: 1 | -1 }

export type CurrencyColumn = { col: number; currency: string }

/** The currencies that a file is split by, most rows first; `col` is -1 when each has an amount column of its own. */
export type CurrencySplit = { col: number; list: string[] }

/** What the caller settles before a table is analysed. */
export type TableOptions = {
  /** Columns picked by the person: a field that is there is settled, also at -1. */
  mapping?: Partial<ColumnMapping>
  dayFirst?: boolean
  cardSigned?: boolean
  /** What `cardSigned` was for the last file of this account. It decides where no amount is negative. */
  lastCardSigned?: boolean
  /** The person said so. */
  lastSignsChosen?: boolean
  /** What `dayFirst` was for it. It decides where every date can be read either way. */
  lastDayFirst?: boolean
  /** The name of the file. */
  fileTitle?: string
  /** False: the file is not split by currency. */
  splitCurrencies?: boolean
}

/** What can tell that a table writes purchases positive. */
export type SignReason =
  'cardColumns' | 'thanks' | 'lastFile' | 'purchases' | 'refunds' | 'card' | 'categories' | 'flags'

/** All that is needed to read the rows of a table. */
export type TableAnalysis = {
  mapping: ColumnMapping
  format: ExportFormat
  dateOrder: DateOrder
  dayFirst: boolean
  decimal: DecimalMark | null
  /** Purchases are written positive, payments negative. */
  cardSigned: boolean
  /** What told so; null where the signs are as written, or the person turned them. */
  signReason: SignReason | null
  /** Spare columns of text, the longest texts first. */
  textCols: number[]
  /** Spare columns that are headed as the other side's name, too: each row can fill another one. */
  nameCols: number[]
  /** The table names both sides of each payment. */
  parties: PartyColumns | null
  /** Where a wallet took the money from; null for any other table. */
  funding: FundingColumns | null
  /** The description column was found by its values. */
  nameFromValues: boolean
  flag: SignFlag
  /** The rows that are marked as moves between accounts of the person's own. */
  movedRows: ReadonlySet<readonly string[]>
  headerless: boolean
  /** Amount columns headed by a currency, the most filled first; empty when there are none. */
  currencyCols: CurrencyColumn[]
  /** How the signs are taken where a debit or a credit column has signs of its own. */
  loneSigned: 'negate' | 'asWritten' | null
  /** Where there are both, the sign that each writes most of its amounts with. One with the other sign takes one back. */
  sideSigns: Record<'debit' | 'credit', 1 | -1>
  /** The rows that take money out, where only the running balance tells. */
  outRows: ReadonlySet<readonly string[]> | null
  fee: FeeColumn | null
  /** The file, what stands above its table, the account or the account column names a card. */
  cardNamed: boolean
  currencySplit: CurrencySplit | null
  /** The currency column that also names reward points, or -1. */
  pointsCol: number
  /** The table lists deposits with their days of maturity. */
  deposit: boolean
  /** The table is called a list of what is not booked yet. */
  listsPending?: boolean
  /** No row is the file's own balance, total or note, whatever it is called. */
  onlyTransactions: boolean
}

/** A table with all that is known of it. */
export type AnalysedTable = TableAnalysis & MappedTable

/** A line that tells a balance or a total: what it opens, what it closes, or neither. */
export type SummaryKind = 'open' | 'close' | 'other'
