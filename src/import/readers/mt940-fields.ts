/** One field of a message, such as `61`, with the lines that belong to it. */
export type Mt940Field = { tag: string; lines: string[] }

/** The fields of all messages of a file, without the envelopes around them. */
export function* mt940Fields(lines: Iterable<string>): Generator<Mt940Field> {
  let field: Mt940Field | null = null
  // After the end of a message come lines that belong to no field, such as the name of the bank.
  let ended = false
  for (const written of lines) {
    const line = written.replace(controls, '')
    const content = /[{}]/.test(line) ? withoutEnvelope(line) : line
    const start = fieldStart.exec(content)
    if (start && !(field && isCutTime(field, content))) {
      if (field) yield field
      field = { tag: start[1], lines: [content.slice(start[0].length)] }
      ended = false
    } else if (messageEnd.test(line)) ended = true
    else if (field && !ended && content.trim() !== '') field.lines.push(content)
  }
  if (field) yield field
}

// All but the tab, which stands between words.
const controls = /[^\P{Cc}\t]/gu

const fieldStart = /^\s*:(\d\d[A-Z]?|NS):/

const messageEnd = /^\s*-(?:\}|\s*$)/

function withoutEnvelope(line: string): string {
  return line
    .replace(/^\s*-\}/, '')
    .replace(/\{[1235]:(?:[^{}]|\{[^{}]*\}){0,500}\}/g, '')
    .replaceAll('{4:', '')
}

/** Whether a field tells of the entry before it. NS holds a bank's own lines, where others write 86. */
export function isInformation({ tag }: Mt940Field): boolean {
  return tag === '86' || tag === 'NS'
}

// A text is cut after so many characters, also between the hour and the minutes: "T16" and ":26:37".
function isCutTime(field: Mt940Field, line: string): boolean {
  return (
    isInformation(field) &&
    /^:[0-5]\d:[0-5]\d(?!\d)/.test(line) &&
    /(?:^|\D)(?:[01]\d|2[0-3])$/.test(field.lines.at(-1)!.slice(-3))
  )
}
