import type { Among, Period, Scope, Worksheet } from '../../budget/query/worksheet.ts'
import type { Dimension } from '../reader/grouping.ts'
import type { AskedKind } from './asked-kinds.ts'
import type { ThingWithPeriod } from './thing-lists.ts'

/** Which rows of a list are meant. */
export type Position = {
  kind: 'first' | 'last' | 'next' | 'previous' | 'smallest' | 'largest' | 'nth' | 'row'
  /** Only `nth` and `row` begin further on: 1 for "the second". Answers number the rows of the whole list. */
  start: number
  count: number
}

/**
 * One change of the last answer's worksheet. Plain data: the controls below an answer carry one to the window and back.
 * What an edit does not speak of stays as it is.
 */
export type WorksheetEdit =
  /** Another time; `months` where several were listed one by one. */
  | { op: 'period'; period: Period; months?: string[] }
  /** Counts the rows, or adds up their money. */
  | { op: 'measure'; metric: 'count' | 'money' }
  | {
      op: 'aggregate'
      aggregate: Worksheet['aggregate']
      /** Of a ranking: 1 is the biggest or the smallest. */
      rank?: number
      /** Of an average. */
      grain?: 'transaction' | 'month'
      /** What is ranked. */
      groupBy?: Dimension
    }
  /** The next row, or the next one down. */
  | { op: 'next' }
  /** Null leaves the key, or the direction, as it is. */
  | { op: 'sort'; sort: Worksheet['sort'] | null; dir: 'asc' | 'desc' | 'reverse' | null }
  /** Which of the rows are shown. */
  | { op: 'pick'; position: Position }
  /** Another worksheet in the place of the last one. */
  | { op: 'delta'; query: Worksheet }
  | { op: 'metric'; metric: 'income' | 'spend' | 'outflow' | 'net'; asRate?: true }
  | { op: 'exclude'; things: ThingWithPeriod[] }
  /** Brings back what was left out under this label. */
  | { op: 'include'; label: string }
  | ScopeEdit
  | {
      op: 'compare'
      compare: 'none' | 'average' | 'previous'
      /** Without one, the time just before. */
      compareWith?: Period
      compareMonths?: string[]
    }
  /** Exclusive unless `inclusive`; `replace` drops the bounds there were. */
  | { op: 'threshold'; bound: 'min' | 'max'; amount: number; inclusive: boolean; replace?: true }
  | { op: 'group'; groupBy: Dimension }
  /** Lists the rows behind a figure. */
  | { op: 'rows' }
  /** The same of fees, refunds, deposits … */
  | { op: 'kind'; kind: AskedKind }
  /** Tells how the figure came about. */
  | { op: 'explain' }

/** Who or what is counted. An account is counted beside a merchant or a category. */
export type ScopeEdit = {
  op: 'scope'
  scope?: Scope
  category?: string
  /** One of the ledger, or after a balance a kind of them: "savings", "cards". */
  account?: string
  among?: Among
  /** Takes the place of what was counted: "and groceries?"; without it the answer is narrowed: "only groceries". */
  replace?: true
}

/** How a follow-up was read. */
export type EditReading =
  | {
      edits: WorksheetEdit[]
      /** Stands before the answer. */
      lead?: string
    }
  | { clarify: string }
  /** Asks which of these worksheets is meant. */
  | { choice: { question: string; options: { label: string; query: Worksheet }[] } }
