import { namesBalance } from './pdf-headings.ts'
import type { Line } from './pdf-statement-layout.ts'
import { failedTitle, pendingTitle, purchaseSectionWords } from './pdf-words.ts'

/** Why the payments of a list are no transactions: they are still on their way, or never came about. */
type Unbooked = 'pending' | 'failed'

/**
 * The lines below the title of a list of payments that are not booked, or that never came about. Such a list ends with
 * the next title or table.
 */
export function unbookedLines(lines: readonly Line[]): ReadonlyMap<number, Unbooked> {
  const found = new Map<number, Unbooked>()
  let list: { kind: Unbooked; start: number } | null = null
  lines.forEach((line, index) => {
    const isHeadingBelow = lines.slice(index + 1, index + 3).some(({ isHeading }) => isHeading)
    const namesList = purchaseSectionWords.test(line.text.slice(0, 100))
    const kind = isHeadingBelow || namesList ? unbookedKind(line) : null
    if (kind) list = { kind, start: index }
    else if (list && (line.isHeading ? index - list.start > 2 : namesList && isTitle(line))) list = null
    if (list) found.set(index, list.kind)
  })
  return found
}

function unbookedKind(line: Line): Unbooked | null {
  if (!isTitle(line) || namesBalance(line.text)) return null
  return pendingTitle.test(line.text) ? 'pending' : failedTitle.test(line.text) ? 'failed' : null
}

function isTitle({ text, dates, isHeading, ends }: Line): boolean {
  return text !== '' && text.length <= 100 && !dates.length && !isHeading && ends !== 'amount'
}
