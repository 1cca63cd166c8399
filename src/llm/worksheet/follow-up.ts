import type { RunQuery } from '../../budget/query/query-records.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import type { EditReading, WorksheetEdit } from './edits.ts'
import type { FollowUpSentence } from './follow-up-text.ts'
import type { Told } from './told.ts'

/** A follow-up while it is read: its `text` is what the parts before have left of it. */
export type FollowUp = FollowUpSentence & {
  /** As the person wrote it, for the capitals of names. */
  typed: string
  told: Told
  plan: PlanContext
  runQuery: RunQuery
  /** The edits read so far. */
  edits: readonly WorksheetEdit[]
}

/** What a rule has read of a follow-up, and the text that it leaves to the next ones; null where it has nothing to read. */
export type PartReading = { edits: WorksheetEdit[]; rest: string; lead?: string } | EditReading | null

/** Whether an edit of one of these kinds has been read already. */
export function hasEdit({ edits }: FollowUp, ...ops: WorksheetEdit['op'][]): boolean {
  return edits.some(({ op }) => ops.includes(op))
}

/** The same with more edits read. What has put another worksheet in the place of the last one is what later rules change. */
export function withEdits(followUp: FollowUp, edits: readonly WorksheetEdit[], text: string): FollowUp {
  const other = edits.findLast((edit) => edit.op === 'delta')
  const told = other ? { ...followUp.told, query: other.query, entities: undefined } : followUp.told
  return { ...followUp, text: text.replace(/\s+/g, ' ').trim(), told, edits: [...followUp.edits, ...edits] }
}
