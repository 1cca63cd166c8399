/** An answer still being written, without the Markdown at its end that has only begun: it would show for a moment. */
export function withoutUnfinishedEnd(text: string): string {
  const lines = text.split('\n')
  const last = lines.pop()!
  if (['-', '+', '*', '1.', '1', '--'].includes(last.trim())) return lines.join('\n')
  return last.trim().length === 1 && / [_~]$/.test(last) ? text.slice(0, -2) : text
}
