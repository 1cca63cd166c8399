import type Database from 'better-sqlite3'
import { japaneseCategoryNames } from '../../bridge/category-names-ja.ts'
import { spellingsOf } from '../../bridge/plain-letters.ts'
import { searchForm } from '../../bridge/search-form.ts'
import { typedAmounts } from '../money/typed-amounts.ts'
import { brandAliases } from '../names/known-merchants.ts'
import { flatCategories } from './category-list.ts'
import { rowChanges } from './changed-rows.ts'
import { ledgerDb } from './ledger-file.ts'

/** A condition on `transactions`, with the values that it names. */
export type Selection = { where: string; values: Record<string, unknown> }

/** The texts of a row that people know it by. */
const columns = ['name', 'merchant', 'notes', 'account']

/** What is pasted can be longer than any text of a ledger. Its beginning says enough. */
const longestSearch = 1000
const mostWords = 8

/**
 * The rows that a search finds: by one of their texts, by what their category is called in either language, or by their
 * amount. Where none has all that was typed in one of these, each of its words may be in another.
 */
export function rowsFound(search: string): Selection {
  const typed = search.slice(0, longestSearch).replace(saysNothing, ' ').replace(unfinishedKana, '').trim()
  const whole = rowsWith(typed)
  const words = typed
    .split(/[\s-]+/)
    .filter(looseForm)
    .slice(0, mostWords)
  if (words.length < 2 || isAnywhere(whole)) return whole
  const found = words.map(rowsWith)
  return {
    where: found.map(({ where }) => `(${where})`).join(' AND '),
    values: Object.assign({}, ...found.map(({ values }) => values)),
  }
}

/** In "Marks and Spencer", in quotation marks, and before the number of a check. */
const saysNothing = /["“”#]|\band\b/gi

/** "すーぱーt": while a sign is being composed, its first letters stand behind the others. */
const unfinishedKana = /(?<=[ぁ-ヶー])[a-zａ-ｚ]{1,2}$/

function isAnywhere({ where, values }: Selection): boolean {
  const first = ledgerDb().prepare(`SELECT 1 FROM transactions WHERE ${where} LIMIT 1`)
  return first.get(values) !== undefined
}

/** `place` tells the values of one word from those of the others. */
function rowsWith(typed: string, place = 0): Selection {
  const values: Selection['values'] = {}
  const named = (value: unknown) => {
    const name = `found${place}_${Object.keys(values).length}`
    values[name] = value
    return `@${name}`
  }
  const isOneOf = (column: string, list: string) => `${column} IN (SELECT value FROM json_each(${list}))`

  const [term, spelledOut, shortened] = spellingsOf(typed).map(looseForm)
  const terms = shortestOf([term, spelledOut, ...brandAliases(typed).map(looseForm)])
  const texts = unusualTextsWith(shortestOf([...terms, shortened]))
  const categoryIds = categoriesCalled(term)
  const conditions = [
    ...terms.flatMap(patternsOf).map(([text, pattern]) => `${text} LIKE ${named(pattern)} ESCAPE '\\'`),
    ...typedAmounts(typed).map(({ from, to }) => `abs(amount) BETWEEN ${named(from)} AND ${named(to)}`),
  ]
  if (texts.length > 0) {
    const list = named(JSON.stringify(texts))
    conditions.push(...columns.map((column) => isOneOf(column, list)))
  }
  if (categoryIds.length > 0) conditions.push(isOneOf('category_id', named(JSON.stringify(categoryIds))))
  return { where: conditions.join(' OR '), values }
}

/** The form in which texts are compared: one writes "Joe's", "7-Eleven" and "B & Q", another "JOES", "7 ELEVEN" and "B&Q". */
function looseForm(text: string): string {
  return searchForm(text)
    .replaceAll("'", '')
    .replace(/[ *-]+/g, ' ')
    .replace(/ ?& ?/g, '&')
}

const allTexts = `replace(concat_ws(char(10), ${columns}), '''', '')`
const withoutHyphens = `replace(${allTexts}, '-', '')`

/** How the database finds a term, and in what: any one sign may stand for a blank. */
function patternsOf(term: string): [text: string, pattern: string][] {
  const text = term.includes(' ') ? allTexts : withoutHyphens
  return [...new Set([term, term.replaceAll('&', ' & ')])].map((written) => [
    text,
    `%${written.replace(/[\\%_]/g, '\\$&').replaceAll(' ', '_')}%`,
  ])
}

/** Without those that hold another one, and so find nothing more. */
function shortestOf(terms: readonly string[]): string[] {
  return [...new Set(terms)].filter((term) => !terms.some((other) => other !== term && term.includes(other)))
}

/** The categories with a name, or a group's name, in which a word begins so, in the singular or the plural. */
function categoriesCalled(term: string): number[] {
  const stem = term.replace(/(?<=[a-z]{3})(?:ies|y|s)$/, '')
  const isCalledSo = new RegExp(`(?<![a-z])${RegExp.escape(stem)}`)
  return flatCategories()
    .filter(({ name, parentName }) =>
      [name, parentName ?? ''].some((each) =>
        [each, japaneseNames.get(each) ?? ''].some((text) => isCalledSo.test(looseForm(text))),
      ),
    )
    .map(({ id }) => id)
}

const japaneseNames = new Map(Object.entries(japaneseCategoryNames))

/** The texts that hold one of the terms, and that the database would not find by itself. */
function unusualTextsWith(terms: readonly string[]): string[] {
  return Array.from(unusualTexts(), ([text, form]) =>
    terms.some((term) => form.includes(term)) ? text : [],
  ).flat()
}

/** The texts that have been met so far, each with its `looseForm`, and up to which change the rows have been read. */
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

  const isUnusual = columns.map((each) => `length(${each}) < octet_length(${each})`)
  const readTexts = db
    .prepare<string[], (string | null)[]>(
      `SELECT ${columns} FROM transactions WHERE date BETWEEN ? AND ? AND (${isUnusual.join(' OR ')})`,
    )
    .raw()
  for (const text of new Set(months.flatMap((month) => readTexts.all(month, `${month}~`).flat()))) {
    if (text !== null && !forms.has(text)) forms.set(text, looseForm(text))
  }
  known.readUntil = Math.max(ofAll, ...ofMonths.map(([, at]) => at))
  return forms
}
