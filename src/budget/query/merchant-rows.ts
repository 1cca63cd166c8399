import type { LedgerRow } from '../figures/ledger-rows.ts'
import { answersByText } from '../names/answers-by-text.ts'
import { merchantText, rowMerchantLabel } from '../names/display-name.ts'
import { namesDividend, namesInterest } from '../names/interest-words.ts'
import type { RowTest } from './row-choice.ts'

/** A name for comparing: its case and the way in which its accents are stored make no difference. */
export function foldName(name: string): string {
  return name.normalize('NFC').trim().toLowerCase()
}

/**
 * The rows of merchants by the names that the ledger has for them: those under the same display name too, since a bank
 * tells one shop as "Target" and as "TARGET 0412".
 */
export function isMerchant(names: readonly string[]): RowTest {
  const wanted = new Set(
    names.flatMap((name) => [name, rowMerchantLabel({ merchant: name, name })].map(foldName)),
  )
  // A ledger has a thousand times as many rows as merchants.
  const isWanted = answersByText((name) => wanted.has(foldName(name)), 20_000)
  // Statement lines hardly come twice, and most differ in their length alone.
  const lengths = new Set(names.flatMap((name) => [name.length, name.normalize('NFD').length]))
  return ({ display, name }) => isWanted(display) || (lengths.has(name.length) && wanted.has(foldName(name)))
}

/** The rows whose merchant has a word that begins as a person typed it: "uber" finds "UBER EATS", not "Suber". */
export function isNamedIn(typed: string): RowTest {
  const word = wordBeginning(foldName(typed))
  const isNamed = answersByText((merchant) => word.test(merchant), 20_000)
  return (row) => isNamed(merchantText(row))
}

/** A word that begins like this. Scripts that put no blank between words may have it anywhere. */
export function wordBeginning(letters: string): RegExp {
  return new RegExp(`(?<![\\p{Ll}\\p{Lu}\\p{N}])${RegExp.escape(letters)}`, 'iu')
}

/** The rows that have a word in their merchant or their statement line. Fees and interest are known without it too. */
export function statementKeyword(keyword: string): RowTest {
  const word = foldName(keyword)
  if (/^fees?$/.test(word)) return isFee
  if (word === 'interest') return isInterest
  const wholeWord = new RegExp(`${wordBeginning(word).source}(?![\\p{Ll}\\p{Lu}\\p{N}])`, 'iu')
  return (row) => wholeWord.test(row.name) || wholeWord.test(merchantText(row))
}

/** What a bank files as its fees has the word only in English. Interest that is charged lies there too, and is none. */
export function isFee(row: LedgerRow): boolean {
  if (feeWord.test(row.name) || feeWord.test(merchantText(row))) return true
  return row.category?.name === 'Bank Fees' && !speaksOfInterest(row)
}

const feeWord = /(?<![\p{L}\p{N}])fees?(?![\p{L}\p{N}])/iu

/** Interest, paid or earned. */
export function isInterest(row: LedgerRow): boolean {
  if (speaksOfInterest(row)) return true
  const isEarned = row.category?.name === 'Interest & Dividends' && row.amount > 0
  return isEarned && !namesDividend(row.name) && !namesDividend(merchantText(row))
}

/** A row stays the same object until it changes, and one question looks at each several times. */
const knownRows = new WeakMap<LedgerRow, boolean>()

function speaksOfInterest(row: LedgerRow): boolean {
  const known = knownRows.get(row)
  if (known !== undefined) return known
  const speaks = namesInterest(row.name) || namesInterest(merchantText(row))
  knownRows.set(row, speaks)
  return speaks
}
