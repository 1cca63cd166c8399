/** The kinds of file that can be read; `csv` is a text that no reader claims. */
export type FileFormat =
  | 'ofx'
  | 'qif'
  | 'mt940'
  | 'camt053'
  | 'camt052'
  | 'camt054'
  | 'n43'
  | 'coda'
  | 'ofc'
  | 'fnb'
  | 'xlsx'
  | 'xls'
  | 'xls-html'
  | 'ods'
  | 'pdf'
  | 'csv'

/** Pairs of an account and the code of its currency. */
export type AccountCurrencies = (readonly [account: string, currency: string])[]

/** What a reader gives for a file of its format. */
export type ReaderOutput = {
  format: FileFormat
  /** Empty when the reader knows the format, but could not read the file or found nothing to import. */
  csv: string
  /** English sentences for the person; `needsCsvAnalysis` among them says that the columns are still to be found. */
  warnings: string[]
  /** The file's account, the first when there are several. */
  account?: string
  /** The accounts that the file calls credit cards, as its rows name them; "" for rows that name none. */
  cardAccounts?: string[]
  institution?: string
  /** The file's currency code, the first when there are several. */
  currency?: string
  /** The currency of each account, as the rows name it, where the file has several. */
  accountCurrencies?: AccountCurrencies
  /** The workbook sheet that was read. */
  sheet?: string
}

/** Gives null for a file that is not of its format, told by its content. The name is the base name. */
export type StatementReader = (
  bytes: Uint8Array,
  fileName: string,
) => ReaderOutput | null | Promise<ReaderOutput | null>

/** The warning that hands a reader's table over to the search for columns. It is never shown. */
export const needsCsvAnalysis = 'needs-csv-analysis'
