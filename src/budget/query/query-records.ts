import type { Worksheet } from './worksheet.ts'

/** Both days are included; `label` names them in a sentence. */
export type DateSpan = { from: string; to: string; label: string }

/** What each runner is handed beside the worksheet's days. */
export type QueryBase = { query: Worksheet; periodLabel: string }

/** What a worksheet comes to. A field that has nothing to say is missing. */
export type QueryResult = QueryBase & {
  /** Money, or a number of rows. */
  total: number
  /** The figure of the whole scope, when `total` covers only the rows shown. */
  wholeTotal?: number
  /** Those to show, in their order. */
  rows: ResultRow[]
  /** Nothing happened at all. A net of zero over real rows is not empty. */
  empty: boolean
  /** Whole sentences for the end of the answer. */
  note?: string
  /** What a comparison or an average could use. */
  coverage?: string
  against?: { label: string; total: number }
  /** The money that came in and went out. */
  sides?: { income: number; outflow: number; refundCredit?: number; purchases?: number; refunds?: number }
  /** What stands behind a sum of spending. */
  listingSides?: { purchases: number; refunds: number; signed: number }
  /** All groups, before any was cut. */
  groups?: { sum: number; count: number }
  /** How many rows a listing has, when `rows` are a part of them. */
  listed?: number
  /** The rows behind an average per transaction. */
  averageOf?: { sum: number; n: number }
  /** Rows as big or as small as the one that is told, a few at most. */
  tied?: ResultRow[]
  /** How many months had no amount at all, beside the smallest one. */
  none?: number
  /** How many there are, when a rank past the end was asked for. */
  beyond?: number
  /** The repeating charges are a guess from their distances alone. */
  provisional?: true
  /** How many rows a merchant has, when none is of the kind asked for. */
  scopeRows?: number
  /** The same figure with nothing left out. */
  excludedWhole?: number
  /** The money in of that, for a savings rate. */
  excludedIncome?: number
  /** The rows are of another kind than was asked for, so nobody may count them as that. */
  otherKind?: true
  entities?: QueryEntities
}

export type ResultRow = {
  /** The id of a category or a row, a month, a merchant or an account. */
  key?: string
  label: string
  amount: number
  /** The rows behind it; 0 where they were not counted. */
  count: number
  date?: string
  planned?: number
  delta?: number
  /** The balance of a card or a loan. */
  owed?: boolean
  /** The first day on which a repeating charge was looked for and found: it may be older. */
  since?: string
  cadence?: string
  charge?: number
  usual?: number
  from?: number
  fromCount?: number
  variable?: boolean
  /** A repeating charge that stopped, while its account went on. */
  ended?: true
  /** The largest category of a group. */
  topLeaf?: { label: string; amount: number }
}

/** The names that an answer is about, for "the second one" and "that merchant". */
export type QueryEntities = {
  merchants?: string[]
  categories?: string[]
  accounts?: string[]
  months?: string[]
  /** The day of the only row that was told. */
  day?: string
  /** The first row. */
  top?: { kind: EntityKind; name: string }
  /** The rows of a plan, or of repeating charges. */
  set?: { kind: EntityKind; names: string[] }
}

export type EntityKind = 'merchant' | 'category' | 'account' | 'month'

/** A figure that an answer may state. */
export type Claim = {
  /** Signed, as it was computed; 45.5 means 45.5%. */
  value: number
  unit: 'money' | 'percent'
  /** What it measures; `rate` for every percentage. */
  metric: ClaimMetric
  /** Missing where a figure belongs to no month, as a balance. */
  months?: string[]
  /** Who made it: the query, an answer of its own, the person, or a bound of the worksheet. */
  source: 'receipt' | 'skill' | 'question' | 'bound'
  label?: string
  /** The other side of a comparison. */
  role?: 'against'
  /** Only for money that is not the ledger's. */
  currency?: string
}

export type ClaimMetric =
  | 'spend'
  | 'income'
  | 'outflow'
  | 'net'
  | 'debit'
  | 'credit'
  | 'balance'
  | 'recurring'
  | 'planned'
  | 'remaining'
  | 'projected'
  | 'refunds'
  | 'fees'
  | 'interest'
  | 'rows'
  | 'purchases'
  | 'refundCredit'
  | 'payments'
  | 'interestIncome'
  | 'rate'
  | 'question'
  | 'bound'

/** The result behind an answer, with a claim for each figure that the answer may state. */
export type Receipt = QueryResult & { claims: Claim[]; noteFigures?: number[] }

/** An answer in words, or the sentence that says why there is none. */
export type QueryAnswer<Result = QueryResult> =
  | { error: string }
  | {
      error?: undefined
      text: string
      /** Empty, or a Markdown table after two line breaks. */
      tables: string
      /** What was answered; in a few cases not what was asked. */
      query: Worksheet
      result: Result
    }

/** Answers a worksheet from the ledger. */
export type RunQuery = (worksheet: Worksheet) => QueryAnswer<Receipt>
