/** The lines of a text that say something: not the blank ones, nor the mark by which DOS ends a file. */
export function* textLines(text: string): Generator<string> {
  for (const [line] of text.matchAll(/[^\r\n]+/g)) {
    if (/[^\s\p{Cc}]/u.test(line)) yield line.length > longestLine ? line.slice(0, longestLine) : line
  }
}

// Far more than any bank writes, and little enough for every pattern.
const longestLine = 10_000

/** Whether a text has more lines than a statement of the largest size: as rows they could fill the memory. */
export function hasTooManyLines(text: string): boolean {
  return ['\n', '\r'].some((mark) => {
    let lines = 0
    for (let end = text.indexOf(mark); end !== -1; end = text.indexOf(mark, end + 1)) lines++
    return lines > mostLines
  })
}

const mostLines = 2_000_000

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

/** What stands in a line from one column to another, both included and counted from 1. */
export function columns(line: string, first: number, last = first): string {
  return line.slice(first - 1, last)
}
