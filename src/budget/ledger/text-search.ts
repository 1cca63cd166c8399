import type Database from 'better-sqlite3'
import { japaneseCategoryNames } from '../../bridge/category-names-ja.ts'
import { spellingsOf } from '../../bridge/plain-letters.ts'
import { searchForm } from '../../bridge/search-form.ts'
import { typedAmounts } from '../money/typed-amounts.ts'
import { flatCategories } from './category-list.ts'
import { rowChanges } from './changed-rows.ts'
import { ledgerDb } from './ledger-file.ts'

/** A condition on `transactions`, with the values that it names. */
export type Selection = { where: string; values: Record<string, unknown> }

/** The texts of a row that people know it by. */
const columns = ['name', 'merchant', 'notes', 'account']

/** What is pasted can be longer than the database looks for, and than any text of a ledger. Its beginning says enough. */
const longestSearch = 1000

/**
 * The rows that a search finds: by one of their texts, by what their category is called in either language, or by their
 * amount. `%` stands for any letters, `_` for one.
 */
export function rowsFound(search: string): Selection {
  const typed = search.trim().slice(0, longestSearch).replace(/%+/g, '%')
  const [term, spelledOut, shortened] = spellingsOf(typed).map(searchForm)
  const terms = term === spelledOut ? [term] : [term, spelledOut]
  const texts = unusualTextsWith([...terms, shortened])
  const categoryIds = categoriesCalled(term)
  const amounts = typedAmounts(typed)
  const isOneOf = (column: string, list: string) => `${column} IN (SELECT value FROM json_each(@${list}))`
  const conditions = [
    ...terms.flatMap((_, index) => columns.map((column) => `${column} LIKE @term${index}`)),
    ...(texts.length > 0 ? columns.map((column) => isOneOf(column, 'texts')) : []),
    ...(categoryIds.length > 0 ? [isOneOf('category_id', 'found')] : []),
    ...amounts.map((_, index) => `abs(amount) BETWEEN @from${index} AND @to${index}`),
  ]
  return {
    where: conditions.join(' OR '),
    values: {
      texts: JSON.stringify(texts),
      found: JSON.stringify(categoryIds),
      ...Object.fromEntries(terms.map((each, index) => [`term${index}`, `%${each}%`])),
      ...Object.fromEntries(
        amounts.flatMap(({ from, to }, index) => [
          [`from${index}`, from],
          [`to${index}`, to],
        ]),
      ),
    },
  }
}

/** The categories with a name, or a group's name, in which a word begins so. */
function categoriesCalled(term: string): number[] {
  const isCalledSo = new RegExp(`(?<![a-z])${RegExp.escape(term)}`)
  return flatCategories()
    .filter(({ name, parentName }) =>
      [name, parentName ?? ''].some((each) =>
        [each, japaneseNames.get(each) ?? ''].some((text) => isCalledSo.test(searchForm(text))),
      ),
    )
    .map(({ id }) => id)
}

const japaneseNames = new Map(Object.entries(japaneseCategoryNames))

/** The texts that hold one of the terms, and that the database would not find by itself. */
function unusualTextsWith(terms: readonly string[]): string[] {
  const wanted = [...new Set(terms)].map((term) =>
    term.split('%').map((part) => new RegExp(RegExp.escape(part).replaceAll('_', '.'), 'gsu')),
  )
  return Array.from(unusualTexts(), ([text, form]) =>
    wanted.some((parts) => holdsInOrder(form, parts)) ? text : [],
  ).flat()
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

/** The texts that have been met so far, each with its `searchForm`, and up to which change the rows have been read. */
type KnownTexts = { db: Database.Database; readUntil: number; forms: Map<string, string> }

let known: KnownTexts | null = null

/** The database knows the capitals of A to Z, and no other letters that are alike. After a change one month is read. */
function unusualTexts(): ReadonlyMap<string, string> {
  const db = ledgerDb()
  if (known?.db !== db) known = { db, readUntil: -1, forms: new Map() }
  const { readUntil, forms } = known
  const { ofAll, ofMonths } = rowChanges()
  const months = ofAll > readUntil ? [''] : ofMonths.flatMap(([month, at]) => (at > readUntil ? month : []))
  if (months.length === 0) return forms

  const isUnusual = columns.map((each) => `length(${each}) < octet_length(${each}) OR instr(${each}, '  ')`)
  const readTexts = db
    .prepare<string[], (string | null)[]>(
      `SELECT ${columns} FROM transactions WHERE date BETWEEN ? AND ? AND (${isUnusual.join(' OR ')})`,
    )
    .raw()
  for (const text of new Set(months.flatMap((month) => readTexts.all(month, `${month}~`).flat()))) {
    if (text !== null && !forms.has(text)) forms.set(text, searchForm(text))
  }
  known.readUntil = Math.max(ofAll, ...ofMonths.map(([, at]) => at))
  return forms
}
