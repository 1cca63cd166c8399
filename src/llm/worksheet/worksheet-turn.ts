import type { Worksheet } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { applyEditChecked } from './apply-edit.ts'
import type { EditReading, WorksheetEdit } from './edits.ts'

/** The worksheet that a follow-up comes to, or a question back. */
export type EditedWorksheet =
  { worksheet: Worksheet; lead?: string } | Exclude<EditReading, { edits: WorksheetEdit[] }>

/** Applies the edits of a follow-up one after the other. */
export function editWorksheet(
  worksheet: Worksheet,
  edits: readonly WorksheetEdit[],
  plan: PlanContext,
): Worksheet | { clarify: string } {
  let edited = worksheet
  for (const edit of edits) {
    const next = applyEditChecked(edited, edit, plan)
    if ('clarify' in next) return next
    edited = next
  }
  return edited
}
