import { otherCurrencyAccounts } from '../budget/ledger/account-currencies.ts'
import { readJsonSetting, setSetting } from '../budget/ledger/settings.ts'
import { endAlike } from '../budget/names/account-numbers.ts'
import { areOfOneFile, haveOtherColumns, isKeyOfRows, numberInKey, presentKey } from './account-keys.ts'
import { joinedRange } from './date-range.ts'
import type { DateRange } from './import-records.ts'

const lastFilesKey = 'import.accounts'

/** The last file with a key: where it went, and how it wrote its purchases and its days, as far as that is known. */
export type LastFile = {
  account: string
  /** Null where an account and a card have files with this key, which write them differently. */
  cardSigned?: boolean | null
  /** The person turned the signs, so that no guess does. */
  signsChosen?: boolean
  dayFirst?: boolean
  /** Where others with this key went, the last first: some banks give the files of all accounts one name. */
  others?: string[]
  /** By account, what the last file stated that went there. */
  currencies?: Record<string, string>
  /** From the first to the last day of which files with this key have told. */
  days?: DateRange
}

type Keyed = { key: string }

export function lastFileLike({ key }: Keyed): LastFile | null {
  return lastFiles().get(key) ?? null
}

/**
 * The accounts that files with this key went to, the last first, and the days of which they told. Of a number, other kinds
 * of files can write only the end.
 */
export function placesOfLastFiles({ key }: Keyed): { accounts: string[]; days: DateRange | null } {
  const number = numberInKey(key)
  const isSame = (other: string | null) => number !== null && other !== null && endAlike(number, other)
  const files = [...lastFiles()]
    .filter(([other]) => other === key || isSame(numberInKey(other)))
    .sort(([one], [other]) => Number(other === key) - Number(one === key))
    .map(([, file]) => file)
  const accounts = new Set(files.flatMap(({ account, others }) => [account, ...(others ?? [])]))
  return { accounts: [...accounts], days: joinedRange(files.map(({ days }) => days)) }
}

/** The accounts that files of this name went to when they had more or fewer columns. */
export function placesOfOlderFiles({ key }: Keyed): string[] {
  const files = [...lastFiles()].filter(([other]) => areOfOneFile(key, other))
  return [...new Set(files.flatMap(([, { account, others }]) => [account, ...(others ?? [])]))]
}

/**
 * Whether an account is in another currency than a file. Some banks give one name, and even one number, to the files of all
 * currencies.
 */
export function isInOtherCurrency(account: string, currency: string | null): boolean {
  const stated = [...lastFiles().values()].find(({ currencies }) => Object.hasOwn(currencies ?? {}, account))
  const known = stated?.currencies?.[account] ?? otherCurrencyAccounts().get(account) ?? currency
  return currency !== null && currency !== known
}

/** Whether the files that go to this account have other columns. */
export function isOfOtherFiles({ key }: Keyed, account: string): boolean {
  return [...lastFiles()].some(
    ([other, last]) => last.account === account && !isKeyOfRows(other) && haveOtherColumns(key, other),
  )
}

/**
 * Remembers a file for the next one of its account. What it does not tell of its signs, its days and its currency an
 * earlier one did.
 */
export function rememberFile(
  { key }: Keyed,
  account: string,
  told: Pick<LastFile, 'cardSigned' | 'signsChosen' | 'dayFirst'> & {
    currency: string | null
    days: DateRange | null
  },
): void {
  const { currency } = told
  const files = lastFiles()
  const last = files.get(key)
  const differs =
    last?.account !== account &&
    typeof last?.cardSigned === 'boolean' &&
    (told.cardSigned ?? last.cardSigned) !== last.cardSigned
  const isOpen = !told.signsChosen && (differs || last?.cardSigned === null)
  const others = last && [last.account, ...(last.others ?? [])].filter((other) => other !== account)
  files.set(key, {
    account,
    ...(last?.signsChosen && !told.signsChosen && !differs
      ? { cardSigned: last.cardSigned, signsChosen: true }
      : { cardSigned: isOpen ? null : (told.cardSigned ?? last?.cardSigned), signsChosen: told.signsChosen }),
    dayFirst: told.dayFirst ?? last?.dayFirst,
    ...(others?.length && { others: [...new Set(others)] }),
    ...((currency || last?.currencies) && {
      currencies: { ...last?.currencies, ...(currency && { [account]: currency }) },
    }),
    ...(last?.days && { days: last.days }),
  })
  for (const [each, file] of files) {
    // Where a file states no number, it can be of any that goes there.
    const isTold = each === key || (file.account === account && numberInKey(key) === null)
    if (isTold) file.days = joinedRange([told.days, file.days]) ?? undefined
  }
  storeLastFiles(files)
}

/** Has the next files of an account go where it is under its new name. */
export function renameInLastFiles(name: string, newName: string): void {
  const renamed = (account: string) => (account === name ? newName : account)
  const files = lastFiles()
  for (const file of files.values()) {
    const { account, others, currencies } = file
    file.account = renamed(account)
    if (others) file.others = others.map(renamed)
    if (currencies) {
      const codes = Object.entries(currencies).map(([each, code]) => [renamed(each), code])
      file.currencies = Object.fromEntries(codes)
    }
  }
  if (files.size > 0) storeLastFiles(files)
}

export function lastFiles(): Map<string, LastFile> {
  const stored = Object.entries<LastFile>(Object(readJsonSetting<unknown>(lastFilesKey, {})))
  const files = new Map<string, LastFile>()
  for (const [key, last] of stored) {
    if (typeof last?.account !== 'string') continue
    const present = presentKey(key)
    const before = files.get(present)
    files.set(present, before ? joined(last, before) : last)
  }
  return files
}

/** One record for two kinds of files that an earlier version told apart by what changes from month to month. */
function joined(last: LastFile, before: LastFile): LastFile {
  const others = new Set([...(last.others ?? []), before.account, ...(before.others ?? [])])
  others.delete(last.account)
  const days = joinedRange([last.days, before.days])
  return {
    ...before,
    ...last,
    others: [...others],
    currencies: { ...before.currencies, ...last.currencies },
    ...(days && { days }),
  }
}

export function storeLastFiles(files: ReadonlyMap<string, LastFile>): void {
  setSetting(lastFilesKey, JSON.stringify(Object.fromEntries(files)))
}
