import type { EditReading, WorksheetEdit } from '../edits.ts'
import type { FollowUp } from '../follow-up.ts'

/** One wording of a follow-up, and the change that it asks for. */
export type EditRule = {
  /** Matched against what is left of the text once its names and times are read. */
  says: RegExp
  /** Null where the wording means nothing behind the last answer. */
  edits: (
    followUp: FollowUp,
    match: RegExpExecArray,
  ) => WorksheetEdit[] | Exclude<EditReading, { edits: WorksheetEdit[] }> | null
  /** Stands before the answer. */
  lead?: string
}

/** Looks at the whole history. */
export const allTime: WorksheetEdit = { op: 'period', period: { kind: 'all' } }

/** What a single row is called, and the groups that rows are put into, as parts of wordings. */
export const rowWord =
  '(transactions?|purchases?|charges?|payments?|expenses?|items?|things?|rows?|entries|entry|orders?|visits?|trips?|hauls?|runs?|rides?|meals?|deposits?|refunds?|fees?|bills?|buys?|amounts?|ones?|times?|cups?|drinks?|pieces?|fill-?ups?|lunch(es)?|dinners?|deliver(y|ies))'
export const groupWord =
  '(months?|category|categories|merchants?|shops?|stores?|places?|restaurants?|payees?|accounts?|cards?)'
