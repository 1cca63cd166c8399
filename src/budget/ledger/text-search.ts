import { plainKana } from '../names/wide-letters.ts'
import { keptForLedger } from './kept-answers.ts'
import { ledgerDb } from './ledger-file.ts'

/** The rows that a search finds, as a condition on `transactions`, with the values that it names. */
export const isFound = `name LIKE @term OR merchant LIKE @term
  OR name IN (SELECT value FROM json_each(@texts)) OR merchant IN (SELECT value FROM json_each(@texts))`

/**
 * A row is found by what its name or merchant holds, whatever the capitals. The list shows wide letters narrow, and people
 * type them so: a term is found in either form. `%` stands for any letters, `_` for one.
 */
export function searchValues(search: string): { term: string; texts: string } {
  const term = folded(search)
  const parts = term.split('%').map((part) => new RegExp(RegExp.escape(part).replaceAll('_', '.'), 'gsu'))
  const texts = foldedTexts().flatMap(([text, plain]) => (holdsInOrder(plain, parts) ? [text] : []))
  return { term: `%${term}%`, texts: JSON.stringify(texts) }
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

/** The texts that the database would not find by itself: it knows the capitals of A to Z alone, and no wide letters. */
const foldedTexts = keptForLedger((): [text: string, plain: string][] => {
  const rows = ledgerDb()
    .prepare<[], [string, string | null]>(
      // Only texts of more bytes than letters can have any that it does not know.
      `SELECT name, merchant FROM transactions
       WHERE length(name) < octet_length(name) OR length(merchant) < octet_length(merchant)`,
    )
    .raw()
    .all()
  return [...new Set(rows.flat())].flatMap((text) => {
    if (text === null) return []
    const plain = folded(text)
    return plain === text.replace(/[A-Z]+/g, (letters) => letters.toLowerCase()) ? [] : [[text, plain]]
  })
})

function folded(text: string): string {
  return plainKana(text).toLowerCase()
}
