import { textLines } from './statement-text.ts'

/** One field of a message: `61` with the lines that belong to it. */
export type Mt940Tag = { name: string; lines: string[] }

/** The fields of all messages of a file, without the envelopes around them. */
export function* splitMt940Tags(text: string): Generator<Mt940Tag> {
  let tag: Mt940Tag | null = null
  // After the end of a message come lines that belong to no field, such as the name of the bank.
  let ended = false
  for (const line of textLines(text.replace(controls, ''))) {
    const content = line.includes('}') || line.includes('{') ? withoutEnvelope(line) : line
    const start = tagStart.exec(content)
    if (start && !(tag && isCutTime(tag, content))) {
      if (tag) yield tag
      tag = { name: start[1], lines: [content.slice(start[0].length)] }
      ended = false
    } else if (content !== line && messageEnd.test(line)) ended = true
    else if (content.trim() === '-') ended = true
    else if (tag && !ended && content.trim() !== '') tag.lines.push(content)
  }
  if (tag) yield tag
}

// All but the tab, which stands between words, and the line ends.
const controls = /[^\P{Cc}\t\r\n]/gu

// NS holds a bank's own lines, where others write 86.
const tagStart = /^\s*:(\d\d[A-Z]?|NS):/

const messageEnd = /^\s*-\}/

function withoutEnvelope(line: string): string {
  return line
    .replace(messageEnd, '')
    .replace(/\{[1235]:(?:[^{}]|\{[^{}]*\})*\}/g, '')
    .replaceAll('{4:', '')
}

// A text is cut after so many characters, also between the hour and the minutes: "T16" and ":26:37".
function isCutTime(tag: Mt940Tag, line: string): boolean {
  return (
    (tag.name === '86' || tag.name === 'NS') &&
    /^:[0-5]\d:[0-5]\d(?!\d)/.test(line) &&
    /(?:^|\D)(?:[01]\d|2[0-3])$/.test(tag.lines.at(-1)!.slice(-3))
  )
}
