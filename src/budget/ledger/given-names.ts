import { ledgerDb } from './ledger-file.ts'
import { readJsonSetting, setSetting } from './settings.ts'

/** The names that the person gave to accounts, by those that they had before. */
export type GivenNames = ReadonlyMap<string, string>

const givenNamesKey = 'connected.given_names'

export function readGivenNames(): GivenNames {
  return new Map(Object.entries(readJsonSetting<Record<string, string> | null>(givenNamesKey, null) ?? {}))
}

export function writeGivenNames(names: readonly (readonly string[])[]): void {
  setSetting(givenNamesKey, JSON.stringify(Object.fromEntries(names)))
}

/** What the person calls the account to which a bank gives this name: the same, unless they gave it another. */
export function nameAsGiven(name: string, given: GivenNames): string {
  const own = given.get(name)
  return own !== undefined && !isAccount(name) && isAccount(own) ? own : name
}

/** What an account is called, and what it was called before. */
export function namesOfAccount(account: string, given: GivenNames): string[] {
  return [account, ...[...given].flatMap(([before, name]) => (name === account ? before : []))]
}

export function isAccount(name: string): boolean {
  return (
    ledgerDb()
      .prepare(
        'SELECT 1 FROM accounts WHERE name = @name UNION ALL SELECT 1 FROM transactions WHERE account = @name',
      )
      .get({ name }) !== undefined
  )
}
