import { readJsonSetting, setSetting } from '../budget/ledger/settings.ts'
import { interfaceLanguage, type Language } from '../state/language.ts'
import type { ImportOptions } from './import-records.ts'
import { shortenedName } from './shortened-name.ts'
import { maskedCards } from './table/card-names.ts'
import { leadingAccounts } from './table/leading-accounts.ts'
import { statedAccounts } from './table/stated-accounts.ts'
import type { TableRead } from './table/table-records.ts'

/** What a file tells of the account whose transactions it holds. */
export type FileAccount = {
  /** The same for the next file of this account: the number that it states, else the name of the file and its columns. */
  key: string
  /** What the account is called until the person gives it a name. */
  name: string
  isNumbered: boolean
}

/** What a file tells of its account, in its text, above its table or by its name. */
export function fileAccount(table: TableRead, fileName: string, options: ImportOptions): FileAccount {
  const number = options.statedAccount || numberInTable(table)
  if (number) {
    const name = numberedName[interfaceLanguage()] + shortNumber(number)
    const key = `number ${number.replace(/[^\p{L}\d]+/gu, '').toUpperCase()}`
    // All cards of a kind begin alike.
    return { key, name, isNumbered: !hidesLastDigits(number) }
  }
  const name = shortenedName(fileName)
  // A header can name the month that is due.
  const columns = (table.rows[0] ?? []).join(',').slice(0, longestColumns).replace(/\d+/g, '')
  return { key: `name ${name.toLowerCase()}${beforeColumns}${columns}`, name, isNumbered: false }
}

const beforeColumns = ', columns '
// The columns that tell one bank from another come first.
const longestColumns = 300

const numberedName: Record<Language, string> = { en: 'Account ', ja: '口座 ' }

/**
 * The one number above a table, or before each row of one without column names, of an account or else of a card; null for
 * a list of accounts.
 */
function numberInTable({ heading, rows, headerless }: TableRead): string | null {
  const accounts = [...statedAccounts(heading), ...(headerless ? leadingAccounts(rows) : [])]
  // Some lists of purchases have the card where others name their columns.
  const cards = () => maskedCards(`${heading}\n${(rows[0] ?? []).join(' ').slice(0, longestColumns)}`)
  const numbers = [...new Set(accounts.length > 0 ? accounts : cards())]
  // An IBAN ends in the number that the bank has for the account.
  const [number, ...others] = numbers.filter(
    (each) => !numbers.some((longer) => longer !== each && longer.endsWith(each)),
  )
  return number === undefined || others.length > 0 ? null : number
}

/** An account number by its last digits; one of which these are hidden by all that are shown. */
function shortNumber(number: string): string {
  return hidesLastDigits(number) ? `${number.replace(/[x*• -]+$/i, '')}····` : `····${accountTail(number)}`
}

function hidesLastDigits(number: string): boolean {
  return /\d.*[x*•]$/i.test(number)
}

/** The last digits of an account number, or all of a text that has too few. */
function accountTail(number: string): string {
  const compact = number.replace(/\s/g, '')
  if (/^[a-z]{2}\d{2}[a-z\d]{8,}$/i.test(compact)) return compact.slice(-4).toUpperCase()
  const digits = compact.replace(/\D/g, '')
  return digits.length >= 4 ? digits.slice(-4) : compact
}

const lastFilesKey = 'import.accounts'

/** The last file with a key: where it went, and how it wrote its purchases and its days, as far as that is known. */
type LastFile = {
  account: string
  cardSigned?: boolean
  dayFirst?: boolean
  /** Where others with this key went, the last first: some banks give the files of all accounts one name. */
  others?: string[]
  /** By account, what the last file stated that went there. */
  currencies?: Record<string, string>
}

export function lastFileLike({ key }: FileAccount): LastFile | null {
  return lastFiles().get(key) ?? null
}

/** The currency that the files for an account state; null when they do not. */
export function lastStatedCurrency(account: string): string | null {
  const found = [...lastFiles().values()].find(({ currencies }) => Object.hasOwn(currencies ?? {}, account))
  return found?.currencies?.[account] ?? null
}

/** Whether the files that go to this account have other columns. That a bank added some, or left some out, is none. */
export function isOfOtherFiles({ key }: FileAccount, account: string): boolean {
  const columns = columnsIn(key)
  return [...lastFiles()].some(
    ([otherKey, last]) => last.account === account && differ(columns, columnsIn(otherKey)),
  )
}

function differ(columns: readonly string[], others: readonly string[]): boolean {
  // Of columns without names there is only their number.
  if ([...columns, ...others].every((name) => name === '')) return columns.length !== others.length
  const [one, other] = [new Set(columns), new Set(others)]
  return !one.isSubsetOf(other) && !other.isSubsetOf(one)
}

function columnsIn(key: string): string[] {
  return key.split(beforeColumns)[1]?.split(',') ?? []
}

/**
 * Remembers a file for the next one of its account. What it does not tell of its signs, its days and its currency an
 * earlier one did.
 */
export function rememberFile(
  { key }: FileAccount,
  account: string,
  told: { cardSigned: boolean | undefined; dayFirst: boolean | undefined; currency: string | null },
): void {
  const { currency } = told
  const files = lastFiles()
  const last = files.get(key)
  const others = last && [last.account, ...(last.others ?? [])].filter((other) => other !== account)
  files.set(key, {
    account,
    cardSigned: told.cardSigned ?? last?.cardSigned,
    dayFirst: told.dayFirst ?? last?.dayFirst,
    ...(others?.length && { others: [...new Set(others)] }),
    ...((currency || last?.currencies) && {
      currencies: { ...last?.currencies, ...(currency && { [account]: currency }) },
    }),
  })
  setSetting(lastFilesKey, JSON.stringify(Object.fromEntries(files)))
}

/** Has the next files of an account go where it is under its new name. */
export function renameInLastFiles(name: string, newName: string): void {
  const renamed = (account: string) => (account === name ? newName : account)
  const files = [...lastFiles()].map(([key, { others, currencies, ...last }]) => [
    key,
    {
      ...last,
      account: renamed(last.account),
      ...(others && { others: others.map(renamed) }),
      ...(currencies && {
        currencies: Object.fromEntries(
          Object.entries(currencies).map(([each, code]) => [renamed(each), code]),
        ),
      }),
    },
  ])
  if (files.length > 0) setSetting(lastFilesKey, JSON.stringify(Object.fromEntries(files)))
}

function lastFiles(): Map<string, LastFile> {
  const stored = Object.entries<LastFile>(Object(readJsonSetting<unknown>(lastFilesKey, {})))
  return new Map(stored.filter(([, last]) => typeof last?.account === 'string'))
}
