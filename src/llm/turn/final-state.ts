import type { Answer, AnswerPath, PendingChoice, TurnState } from './turn-records.ts'

/** What an answer leaves behind, from what its stage gave and what the answer before it had left. */
export function finalState(answer: Answer, last: TurnState | undefined, hasFigure: boolean): TurnState {
  const { path, state } = answer
  const open = openQuestion(answer, last, hasFigure)
  const isSum = state?.workedFrom !== undefined && !state.query
  const { pending, ...rest } =
    (isSum ? besideLast(state, last) : goesOnAfter(path, state, last) ? last : state) ?? {}
  const kept: TurnState = open ? { ...rest, pending: open } : rest
  return kept.query ? kept : { ...kept, noReferent: true }
}

/** Small talk and notes change nothing about what a follow-up works on. */
function goesOnAfter(path: AnswerPath, state: TurnState | undefined, last: TurnState | undefined): boolean {
  const isBare = !state || !(state.query || state.pending || state.declined || state.facts)
  return isBare && (path === 'smalltalk' || (notePaths.has(path) && last?.query !== undefined))
}

const notePaths: ReadonlySet<AnswerPath> = new Set([
  'explainer',
  'concept',
  'tradeoff',
  'capability',
  'ledger-meta',
])

/** A sum over the figures of a question leaves what was told before: "and in April?" still goes on from that. */
function besideLast(sum: TurnState, last: TurnState | undefined): TurnState {
  const { declined, working, ...kept } = last ?? {}
  return { ...kept, ...sum }
}

/** The question of ours that still waits. A newer figure makes it stale, and a choice is closed by that. */
function openQuestion(
  { path, state }: Answer,
  last: TurnState | undefined,
  hasFigure: boolean,
): PendingChoice | undefined {
  if (state?.pending || path === 'briefing') return state?.pending
  const pending = last?.pending
  if (!pending || !hasFigure) return pending
  return pending.kind === 'choice' ? undefined : { ...pending, stale: true }
}
