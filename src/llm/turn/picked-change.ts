import { applyEdit } from '../worksheet/apply-edit.ts'
import { offeredEdit } from '../worksheet/next-steps.ts'
import { runWorksheet } from '../worksheet/run-worksheet.ts'
import type { Turn } from './turn.ts'
import type { Answer } from './turn-records.ts'

/**
 * The last answer with the change that was picked from the lists below it. What the window sends may come from an old
 * saved chat: null unless it is still offered, and then the question that came with it is read.
 */
export function pickedChange({ last, plan, context, trail }: Turn, sent: unknown): Answer | null {
  const worksheet = last?.query
  const edit = worksheet && sent ? offeredEdit(sent, worksheet, plan, context.runQuery) : null
  if (!worksheet || !edit) return null
  const edited = applyEdit(worksheet, edit, plan)
  const answer = 'clarify' in edited ? null : runWorksheet(edited, context.runQuery)
  if (answer?.path !== 'query') return null
  trail.push(`pickedChange › ${edit.op}`)
  // Nothing was read, so there are no slips to tell of.
  return { ...answer, lead: '' }
}
