import { fillTemplate, type PluralForms, pluralize } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'

/**
 * The sentence of a note about a file. A note is a code, or a code, "|" and the values that are filled in, as JSON; one
 * whose code has no text is shown as it came.
 */
export function resolveReadNote(note: string): string {
  const texts: Record<string, string | PluralForms> = uiTexts.imports.readNotes
  const bar = note.indexOf('|')
  const code = bar < 0 ? note : note.slice(0, bar)
  if (!Object.hasOwn(texts, code)) return note
  const text = texts[code]
  const values = bar < 0 ? {} : readValues(note.slice(bar + 1))
  if (typeof text !== 'string') return pluralize(text, Number(values.n), values)
  return bar < 0 ? text : fillTemplate(text, values)
}

function readValues(json: string): Record<string, string> {
  try {
    const values: Record<string, string> = Object(JSON.parse(json))
    return Object.fromEntries(Object.entries(values).map(([name, value]) => [name, columnInWords(value)]))
  } catch {
    return {}
  }
}

/** A column without a name comes as "#3". */
function columnInWords(value: string): string {
  const [, n] = /^#(\d+)$/.exec(value) ?? []
  return n === undefined ? value : fillTemplate(uiTexts.imports.columnN, { n })
}
