import type { TransactionType } from '../budget/ledger/transaction-row.ts'
import type { RowMeaning } from '../budget/names/row-meaning.ts'
import type { AccountCurrencies, FileFormat } from './readers/reader-output.ts'
import type {
  ColumnMapping,
  DateOrder,
  Delimiter,
  ExportFormat,
  SignReason,
  SummaryKind,
  TableOptions,
} from './table/table-records.ts'

/** How a bank table is read and written. The preview and the import take the same reading. */
export type ImportOptions = TableOptions & {
  /** The title of the workbook sheet that was read. */
  sheetTitle?: string
  /** The number or name that a statement gives its account. */
  statedAccount?: string
  /** The currency that a statement is in. */
  statedCurrency?: string
  /** The account that the preview offered, when the person may have typed another. */
  offeredAccount?: string
  /** `cardSigned` is what the person chose. It holds for the next file of the account, too. */
  signsChosen?: boolean
  /** A category label of the file to the id of a category, or to "" to keep it as a category of one's own. */
  categoryMap?: Record<string, number | ''>
  /** The accounts of the file that it calls credit cards; "" for the rows that name no account. */
  cardAccounts?: string[]
  /** The currency of each account of a statement that has several. */
  accountCurrencies?: AccountCurrencies
  /** `plaid`: rows that bank sync pulled. */
  source?: 'csv' | 'plaid'
  /** The rows are those of our own sample. */
  isSample?: true
  /** False: rows that bank sync already holds, or another file in other words, are written as well. */
  skipFeedOverlap?: boolean
  /** The currency that the accounts of the file are set to; null for the ledger's own. */
  accountCurrency?: { currency: string | null; accounts: string[] }
}

/** One transaction of a table, ready to be filed. */
export type ImportRow = {
  date: string
  name: string
  merchant: string
  /** The merchant as its column has it, where the payee is only a part of that. Rules of earlier versions ask for it. */
  merchantText?: string
  amount: number
  rawCategory: string
  rawGroup: string
  /** The file's own word for the kind of transaction. */
  rawType: string
  /** What else its line says, in cells that no other field took. */
  texts?: string[]
  /** What its words say that it is, on an account that is no credit card. */
  meaning?: RowMeaning | null
  account: string
  notes: string | null
  pending: boolean
  /** The ids are the file's own. */
  split: { role: 'parent'; id: string } | { role: 'part'; parent: string } | null
  /** The amount had more decimals than are kept. */
  rounded: boolean
  type: TransactionType | null
  /** The file marks it as a move between accounts of the person's own. */
  isOwnMove?: true
  review: boolean | null
  hidden: boolean
  sourceRef: string | null
  pfc: string | null
  pfcDetail: string | null
  entity: string | null
}

/** A line of the file that tells a balance or a total. */
export type SummaryLine = {
  kind: SummaryKind
  label: string
  amount: number | null
  date: string | null
  account: string
}

/** A row that is no transaction, and why. */
export type SkippedRow =
  | { kind: 'status'; status: string }
  | { kind: 'summary'; line: SummaryLine }
  | { kind: 'note' }
  | { kind: 'unreadable'; reason: string }

/** A line of the file that was left out; lines are counted from 1. */
export type RejectedLine = { line: number; reason: string; text: string }

/** A transaction with the cells it was read from, which the checks of a file hold it against. */
export type CheckedRow = { row: ImportRow; cells: string[] }

/** What gave a row its category; `review` when the person should look at it. */
export type FilingSource = 'rule' | 'file' | 'keywords' | 'history' | 'review'

export type CategoryPlanEntry = {
  label: string
  rows: number
  /** A built-in leaf, or a category of the person's own. */
  outcome: 'orvel' | 'own'
  /** Of the category, where the ledger has it already. */
  id: number | null
  leaf: string | null
  /** Of an own category: the group it goes under. */
  group?: string
}

export type PreviewRow = {
  date: string
  name: string
  merchant: string
  amount: number
  category: string
  account: string
  filed: { category: string | null; source: FilingSource }
}

/** Rows of a file that bank sync already holds, or that another file brought in other words. */
export type FeedOverlap = { matched: number; account: string; from: string; to: string; isOfFile?: true }

/** How a file's currency was found. */
export type CurrencyEvidence = 'stated' | 'script' | 'dates' | 'country'

export type CurrencySplitEntry = { account: string; currency: string; rows: number }

export type DateRange = { first: string; last: string }

/** How a table was read, and what an import of it would write. */
export type CsvAnalysis = {
  headers: string[]
  mapping: ColumnMapping
  format: ExportFormat
  totalRows: number
  usableRows: number
  /** Those of them that an import adds, under the account offered and without what `feedOverlap` is about. */
  newRows: number
  /** Those of the others that the person has hidden, where there are any. */
  hiddenRows?: number
  skippedRows: number
  dateRange: DateRange | null
  accounts: string[]
  /** The account offered for rows that name none. */
  account: string
  /** How many of these rows are in that account already, where there are any. */
  heldRows?: number
  recognisedCategories: string[]
  unrecognisedCategories: string[]
  categoryPlan: CategoryPlanEntry[]
  categoryChoices: { id: number; name: string; group: string | null; words: readonly string[] }[]
  preview: PreviewRow[]
  warnings: string[]
  rejected: RejectedLine[]
  delimiter: Delimiter
  dateOrder: DateOrder
  dayFirst: boolean
  currencySeen: string | null
  // What follows is missing where the table could not be read at all.
  cardSigned?: boolean
  /** What told `cardSigned`, where something did. Missing where the signs cannot be turned. */
  signs?: { reason: SignReason | null }
  readingCheck?: { widened: WidenedReading; proved: boolean }
  /** Each a code, or a code, "|" and its parameters as JSON. */
  notes?: string[]
  feedOverlap?: FeedOverlap | null
  fileCurrency?: string | null
  fileCurrencyBy?: CurrencyEvidence
  currencySplit?: CurrencySplitEntry[]
}

/** What the newer rules of reading changed about a file. */
export type WidenedReading = 'Table' | 'Columns' | 'Signs' | 'Dates'

/** What an import wrote. */
export type ImportResult = {
  file: string
  inserted: number
  /** Rows that the ledger held already, and the accounts that have them. */
  duplicates: number
  heldIn: string[]
  skipped: number
  rejected: RejectedLine[]
  /** Pending rows of the ledger that the file gives as booked. */
  posted: number
  /** Rows waiting for review that the file's categories filed. */
  recategorised: number
  needsReview: number
  /** New rows that are one's own transfers. */
  internal: number
  accounts: string[]
  /** Of the new rows. */
  dateRange: DateRange | null
  /** The newest month with new rows that has come, where any of them has. */
  month: string | null
  /** Rows left out because bank sync holds them. */
  alreadySynced?: number
  /** Purchases hidden because the bank never booked them. */
  dropped?: number
  /** The sample made room for the file. */
  sampleRemoved?: true
  /**
   * The accounts that were set to the currency that the person chose; null for the ledger's own. `heldRows`: some hold
   * older rows too, which another currency would take along.
   */
  currencySet?: { currency: string | null; accounts: string[]; heldRows: boolean }
}

/** A file that was picked or dropped, read as far as its kind allows, or refused. */
export type PickedFile = OpenedFile | RefusedFile

export type OpenedFile = {
  name: string
  text: string
  format: FileFormat
  /** Keys of the window's notes, or sentences. */
  warnings: string[]
  options: ImportOptions
  account?: string
  institution?: string
  currency?: string
  refused?: undefined
}

export type RefusedFile = {
  name: string
  text: ''
  /** `declined`: of a format that is known, with nothing to import. */
  refused: 'declined' | 'excel' | 'pdf' | 'binary'
  message?: string
}
