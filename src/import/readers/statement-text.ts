/** The text on one line, with single blanks. */
export function foldSpaces(text: string): string {
  return (/\s\s|[^\S ]/.test(text) ? text.replace(/\s+/g, ' ') : text).trim()
}

/** The lines as one text. A line that fills its width was cut there, inside a word as likely as not. */
export function joinCutLines(lines: readonly string[], width: number): string {
  const pieces: string[] = []
  for (const [index, line] of lines.entries()) {
    if (index > 0 && lines[index - 1].length < width) pieces.push(' ')
    pieces.push(line)
  }
  return foldSpaces(pieces.join(''))
}
