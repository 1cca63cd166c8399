import { interfaceLanguage, type Language } from '../state/language.ts'
import { isWholeNumber, keyOfFile, keyOfNumber } from './account-keys.ts'
import type { ImportOptions, ImportRow } from './import-records.ts'
import type { FileBalances } from './known-balances.ts'
import { shortenedName } from './shortened-name.ts'
import { maskedCards } from './table/card-names.ts'
import { leadingAccounts } from './table/leading-accounts.ts'
import { statedAccounts } from './table/stated-accounts.ts'
import type { TableRead } from './table/table-records.ts'

/** What a file tells of an account whose transactions it holds. */
export type FileAccount = {
  /** The same for the next file of this account: its number, else what the rows or the file are called, and the columns. */
  key: string
  /**
   * What the file calls the account: by its number, with more digits where another ends alike, or by the name of the file,
   * which can be empty. Accounts of earlier versions have these names.
   */
  names: readonly string[]
  /** Whether no other account has this key. */
  isSure: boolean
}

/** The rows of a file that are of one account. */
export type FilePart = FileAccount & {
  rows: readonly ImportRow[]
  currency: string | null
  /** Null where the file prints none, or those of several accounts. */
  balances: FileBalances | null
  /** What a new account is called, the first of these that is free. */
  newNames(): readonly string[]
}

/** What a file tells of its account, in its text, above its table or by its name. */
export function fileAccount(table: TableRead, fileName: string, options: ImportOptions): FileAccount {
  const number = options.statedAccount || numberInTable(table)
  if (number) {
    // All cards of a kind begin alike.
    const isSure = isWholeNumber(number) && !hidesLastDigits(number)
    return { key: keyOfNumber(number), names: numberedNames(number), isSure }
  }
  const name = shortenedName(fileName)
  return { key: keyOfFile(name, table.rows[0] ?? []), names: [name], isSure: false }
}

/** What an account is called by its number, each name with more digits than the one before. */
export function numberedNames(number: string): string[] {
  return shortNumbers(number).map((each) => nameBeginnings[interfaceLanguage()] + each)
}

const nameBeginnings: Record<Language, string> = { en: 'Account ', ja: '口座 ' }

/**
 * The one number above a table, or before each row of one without column names, of an account or else of a card; null for
 * a list of accounts.
 */
function numberInTable({ heading, rows, headerless }: TableRead): string | null {
  const accounts = [...statedAccounts(heading), ...(headerless ? leadingAccounts(rows) : [])]
  // Some lists of purchases have the card where others name their columns.
  const cards = () => maskedCards(`${heading}\n${(rows[0] ?? []).join(' ').slice(0, longestHeader)}`)
  const numbers = [...new Set(accounts.length > 0 ? accounts : cards())]
  // An IBAN ends in the number that the bank has for the account.
  const [number, ...others] = numbers.filter(
    (each) => !numbers.some((longer) => longer !== each && longer.endsWith(each)),
  )
  return number === undefined || others.length > 0 ? null : number
}

const longestHeader = 300

/**
 * An account number by its last digits, from few to all; one of which these are hidden by all that are shown. Zeros alone
 * tell nothing: in some countries most numbers end so.
 */
function shortNumbers(number: string): string[] {
  if (hidesLastDigits(number)) return [`${number.replace(/[x*• -]+$/i, '')}····`]
  const compact = number.replace(/\s/g, '')
  const isIban = /^[a-z]{2}\d{2}[a-z\d]{8,}$/i.test(compact)
  const digits = isIban ? compact.toUpperCase() : compact.replace(/\D/g, '')
  if (digits.length < 4) return [`····${compact}`]
  if (/[x*•]{2}/i.test(number)) return [`····${digits.slice(-4)}`, ...(digits.length > 4 ? [number] : [])]
  const tails = [4, 8, 12, 16, 20, 24, 28, 34].map((length) => `····${digits.slice(-length)}`)
  const telling = tails.filter((tail) => /[^·0]/.test(tail))
  return telling.length > 0 ? telling : tails
}

function hidesLastDigits(number: string): boolean {
  return /\d.*[x*•]$/i.test(number)
}
