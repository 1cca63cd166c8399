import type { Worksheet } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { findName } from '../reader/name-forms.ts'
import { blank } from '../reader/text-spans.ts'
import { words } from '../reader/wording.ts'
import { exclusionNotKept } from './checked-exclusions.ts'
import { namesNotCounted, wordsNotUsed } from './checked-names.ts'
import { operationsNotDone } from './checked-operations.ts'
import { type ReadingCheck, worksheetNames } from './checked-reading.ts'
import { timeNotCovered } from './checked-time.ts'
import { splitExclusionClause } from './left-out-clause.ts'
import { namesInQuestion } from './names-in-question.ts'
import type { Told } from './told.ts'

/** Something that a question says and its worksheet does not do. */
export type ReadingMismatch = {
  field: 'period' | 'entity' | 'words' | 'exclusion' | 'operation'
  /** A name or words of the question, a time, or what was to be done. */
  said: string
  /** What the worksheet did in its place. */
  ran: string
}

export type CheckOptions = {
  /** The question goes on from the last answer. */
  followUp?: boolean
  /** The answer before, from which "the month before that" is read. */
  told?: Told | null
  /** Further worksheets that the answer told. */
  also?: readonly Worksheet[]
}

/** What a question says and the worksheet that ran does not do; empty when the reading holds. */
export function checkReading(
  question: string,
  worksheet: Worksheet,
  plan: PlanContext,
  { followUp = false, told = null, also = [] }: CheckOptions = {},
): ReadingMismatch[] {
  const all = [worksheet, ...also]
  const body = splitExclusionClause(question).body.toLowerCase()
  const named = namesInQuestion(body, question, plan)
  const plain = withoutNames(named.reduce(blank, body), all.flatMap(worksheetNames))
  const isMostly = mostly.test(question)
  return checks.flatMap((check) =>
    check({ question, named, plain, worksheet, all, plan, followUp, told, isMostly }),
  )
}

const mostly = words(
  'mostly|mainly|entirely|all (on|at)|the bulk|most of (it|them)',
  '(all)? (come|came|comes) from',
)

function withoutNames(text: string, names: readonly string[]): string {
  return names.reduce((rest, name) => findName(rest, name).reduce(blank, rest), text)
}

/** The first mismatch is the one that is told. */
const checks: readonly ReadingCheck[] = [
  timeNotCovered,
  namesNotCounted,
  wordsNotUsed,
  exclusionNotKept,
  operationsNotDone,
]
