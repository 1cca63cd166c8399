/**
 * The rest of a question that was begun earlier, offered behind what is typed now: the main process keeps what was in
 * the box when the chat was folded.
 */
export function ghostText(draft: string, typed: string): string {
  return draft.startsWith(typed) ? draft.slice(typed.length) : ''
}

/** What of it is shown: its first line, or all of it where the second one says something. */
export function shownGhost(ghost: string): string {
  const [first, second = ''] = ghost.split('\n')
  return second.trim() ? ghost : first
}

/** What of it one press takes: its first line. */
export function takenGhost(ghost: string): string {
  const end = ghost.indexOf('\n')
  return end > 0 ? ghost.slice(0, end) : ghost
}
