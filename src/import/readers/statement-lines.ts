import { decodeDosText } from './dos-text.ts'
import { decodeText } from './text-decoding.ts'

/**
 * The lines of a statement in plain text. Null for more lines than a statement of the largest size has: as rows they
 * could fill the memory.
 */
export function statementLines(bytes: Uint8Array): Iterable<string> | null {
  const text = decodeDosText(bytes)
  return hasTooManyLines(text) ? null : textLines(text)
}

/** The first lines of any file, enough to tell its format. */
export function firstLines(bytes: Uint8Array): string[] {
  return textLines(decodeText(bytes).slice(0, 32_768)).take(60).toArray()
}

/** The lines that say something: not the blank ones, nor the mark by which DOS ends a file. */
function* textLines(text: string): Generator<string> {
  for (const [line] of text.matchAll(/[^\r\n]+/g)) {
    if (/[^\s\p{Cc}]/u.test(line)) yield line.length > longestLine ? line.slice(0, longestLine) : line
  }
}

// Far more than any bank writes, and little enough for every pattern.
const longestLine = 10_000

function hasTooManyLines(text: string): boolean {
  return ['\n', '\r'].some((mark) => {
    let lines = 0
    for (let end = text.indexOf(mark); end !== -1; end = text.indexOf(mark, end + 1)) lines++
    return lines > mostLines
  })
}

const mostLines = 2_000_000
