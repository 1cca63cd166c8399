import type { Worksheet } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import type { NameInQuestion } from './names-in-question.ts'
import type { ReadingMismatch } from './reading-check.ts'
import type { Told } from './told.ts'

/** A question beside the worksheets that answered it. */
export type CheckedReading = {
  question: string
  /** The names of the ledger in it, but for those that it leaves out. */
  named: readonly NameInQuestion[]
  /** The question in small letters without its names, and without what it leaves out: a shop called Target is no plan. */
  plain: string
  worksheet: Worksheet
  /** The worksheet and those told beside it. */
  all: readonly Worksheet[]
  plan: PlanContext
  /** The question goes on from the last answer. */
  followUp: boolean
  /** The answer before. */
  told: Told | null
  /** "Is it mostly from Amazon?" names what the rows are looked through for. */
  isMostly: boolean
}

/** Compares one side of a question with its worksheet. */
export type ReadingCheck = (reading: CheckedReading) => ReadingMismatch[]

/** Every name that a worksheet counts, leaves out or looks for. */
export function worksheetNames({ scope, category, account, exclude, share, among }: Worksheet): string[] {
  const parts = [{ scope, category, account }, ...(exclude ?? []), ...(share?.parts ?? [])]
  const names = parts.flatMap(({ scope: thing, category: filedIn, account: on }) => [
    ...(thing && thing.kind !== 'all' ? [thing.name] : []),
    ...(thing?.kind === 'merchant' ? (thing.members ?? []) : []),
    ...[filedIn, on].filter((name) => name !== undefined),
  ])
  return [
    ...names,
    ...(exclude ?? []).map(({ label }) => label),
    ...(among && among.kind !== 'month' ? among.names : []),
  ]
}

/** What a worksheet is about, for a mismatch. */
export function ranFor({ all }: CheckedReading): string {
  return all.flatMap(worksheetNames).join(', ') || 'everything'
}
