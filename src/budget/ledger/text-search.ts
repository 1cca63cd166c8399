import { plainKana } from '../names/wide-letters.ts'
import { keptForLedger } from './kept-answers.ts'
import { ledgerDb } from './ledger-file.ts'

/**
 * The names and merchants of the ledger that hold a term, whatever its capitals. The list shows wide letters narrow, and
 * people type them so: a term is found in either form. `%` stands for any letters, `_` for one.
 */
export function textsWith(term: string): string[] {
  const parts = folded(term)
    .split('%')
    .map((part) => new RegExp(RegExp.escape(part).replaceAll('_', '.'), 'gsu'))
  return foldedTexts().flatMap(([text, plain]) => (holdsInOrder(plain, parts) ? [text] : []))
}

/** The first place of each part will do, so that no text is searched twice. */
function holdsInOrder(text: string, parts: readonly RegExp[]): boolean {
  let from = 0
  return parts.every((part) => {
    part.lastIndex = from
    const isThere = part.test(text)
    from = part.lastIndex
    return isThere
  })
}

/** Few texts stand in many rows, so folding each once is faster than asking the database for all rows. */
const foldedTexts = keptForLedger((): [text: string, plain: string][] => {
  const read = (column: string) =>
    ledgerDb().prepare<[], string | null>(`SELECT DISTINCT ${column} FROM transactions`).pluck().all()
  const texts = new Set([...read('name'), ...read('merchant')])
  return [...texts].flatMap((text) => (text === null ? [] : [[text, folded(text)]]))
})

function folded(text: string): string {
  return plainKana(text).toLowerCase()
}
