import type { QueryEntities } from '../../budget/query/query-records.ts'
import type { Worksheet } from '../../budget/query/worksheet.ts'

/** What was answered before: a follow-up goes on from it. */
export type Told = {
  query: Worksheet
  entities?: QueryEntities
  /** The worksheets of the answers before that one, the newest first. */
  earlier: readonly Worksheet[]
}
