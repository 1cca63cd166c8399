import type { AccountKind } from '../../bridge/all-account-kinds.ts'
import { todayIso } from '../money/today.ts'
import { otherCurrencyAccounts } from './account-currencies.ts'
import { inLedgerTransaction, ledgerDb } from './ledger-file.ts'

export type AccountRecord = {
  name: string
  kind: string
  balance: number
  credit_limit: number | null
  /** The day of the balance. */
  as_of: string
  is_active: number
  /** 0 for a record that only carries a kind or a currency. */
  has_balance: number
  /** Only on an account kept in another currency than the ledger's. */
  currency?: string
}

/** Stores today's balance of an account. Without a credit limit the stored one stays; with 0 it has none. */
export function setAccount(name: string, kind: string, balance: number, creditLimit?: number | null): void {
  ledgerDb()
    .prepare(
      `INSERT INTO accounts (name, kind, balance, credit_limit, as_of, has_balance) VALUES (@name, @kind, @balance, nullif(@limit, 0), @today, 1)
       ON CONFLICT (name) DO UPDATE
       SET kind = excluded.kind, balance = excluded.balance,
           credit_limit = nullif(coalesce(@limit, credit_limit), 0),
           as_of = excluded.as_of, has_balance = 1`,
    )
    .run({ name, kind, balance, limit: creditLimit ?? null, today: todayIso() })
}

/**
 * Forgets what was stored about an account; its rows stay. While there are rows in another currency, the record
 * stays too, without a balance: only there does it say that 3,000 kr are not $3,000.
 */
export function removeAccount(name: string): void {
  inLedgerTransaction(() => {
    const db = ledgerDb()
    const carriesCurrency =
      otherCurrencyAccounts().has(name) &&
      db.prepare('SELECT 1 FROM transactions WHERE account = ? LIMIT 1').get(name) !== undefined
    db.prepare(
      carriesCurrency
        ? 'UPDATE accounts SET balance = 0, credit_limit = NULL, has_balance = 0 WHERE name = ?'
        : 'DELETE FROM accounts WHERE name = ?',
    ).run(name)
  })
}

/** Every account, by kind and name. */
export function listAccounts(): AccountRecord[] {
  const currencies = otherCurrencyAccounts()
  const accounts = ledgerDb()
    .prepare<[], AccountRecord>(
      `SELECT name, kind, balance, credit_limit, as_of, is_active, has_balance FROM accounts
       ORDER BY kind, name`,
    )
    .all()
  return accounts.map((account) => {
    const currency = currencies.get(account.name)
    return currency === undefined ? account : { ...account, currency }
  })
}

/** The names of the accounts of a kind, in their order. */
export function accountsOfKind(kind: AccountKind): ReadonlySet<string> {
  return new Set(
    ledgerDb()
      .prepare<[string], string>('SELECT name FROM accounts WHERE kind = ? ORDER BY name')
      .pluck()
      .all(kind),
  )
}

export function ledgerCurrencyAccounts(): AccountRecord[] {
  return listAccounts().filter(({ currency }) => currency === undefined)
}

/** The accounts whose balances may be added up. */
export function activeBalanceAccounts(): AccountRecord[] {
  return ledgerCurrencyAccounts().filter((account) => account.is_active === 1 && account.has_balance === 1)
}

/** The names of all accounts: those with a record, and those that only rows name. */
export function accountNames(): string[] {
  return ledgerDb()
    .prepare<[], string>(
      `SELECT account FROM (SELECT DISTINCT account FROM transactions WHERE is_deleted = 0)
       WHERE trim(account) <> ''
       UNION SELECT name FROM accounts ORDER BY 1`,
    )
    .pluck()
    .all()
}

/** The account that is called so, in whatever letters: "checking" is no other one than "Checking". */
export function accountCalled(name: string): string {
  const names = accountNames()
  const folded = name.toLowerCase()
  return names.includes(name) ? name : (names.find((each) => each.toLowerCase() === folded) ?? name)
}

/** The names of accounts that have visible rows but no balance. */
export function accountsWithoutBalance(): string[] {
  // A row added by hand may name no account: there is none to ask a balance for. The names are made distinct
  // before anything else, so that the tests meet a few names and not every row.
  return ledgerDb()
    .prepare<[], string>(
      `SELECT account FROM (SELECT DISTINCT account FROM transactions WHERE is_deleted = 0)
       WHERE trim(account) <> ''
         AND NOT EXISTS (SELECT 1 FROM accounts WHERE name = account AND has_balance = 1)
       ORDER BY account`,
    )
    .pluck()
    .all()
}
