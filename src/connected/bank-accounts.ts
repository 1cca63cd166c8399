import { type AccountKind, allAccountKinds } from '../bridge/all-account-kinds.ts'
import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import { todayIso } from '../budget/money/today.ts'
import type { ServerAccount } from './sync-records.ts'

type AccountNames = Readonly<Record<string, string>>

/**
 * Names the ledger's account for each account of a bank: the bank with the last digits, or with what the bank calls the
 * account. No two share a name, or their rows and balances would mix. An account that has a name keeps it.
 */
export function accountNamesForConnection(
  institution: string | null | undefined,
  accounts: readonly ServerAccount[],
  kept: AccountNames = {},
): Record<string, string> {
  const prefix = institutionName(institution)
  const byDigits = Map.groupBy(accounts, ({ mask }) => textOf(mask))
  const taken = new Set(Object.values(kept))
  const named = accounts.map((account) => {
    const { account_id: id, mask } = account
    if (Object.hasOwn(kept, id)) return [id, kept[id]]
    const label = [account.name, account.official_name, account.type].map(textOf).find(Boolean) ?? 'Account'
    const digits = textOf(mask) && `····${textOf(mask)}`
    const needsLabel = digits === '' || byDigits.get(textOf(mask))!.length > 1
    const wanted = [prefix, digits, needsLabel && label].filter(Boolean).join(' ')
    let name = wanted
    for (let number = 2; taken.has(name); number++) name = `${wanted} ${number}`
    taken.add(name)
    return [id, name]
  })
  return Object.fromEntries(named)
}

/** What a bank is called in the ledger. */
export function institutionName(institution: string | null | undefined): string {
  return textOf(institution) || 'Bank'
}

/** The server's texts come from many banks, and some send digits as a number. */
function textOf(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value).trim() : ''
}

/**
 * Whether two names of the ledger can mean one account of a bank: of two connections, one may have had to tell it from
 * another with the same digits.
 */
export function isSameAccount(name: string, other: string): boolean {
  return name === other || plainName(name) === other || name === plainName(other)
}

/** The name of an account with digits without its bank, which may be called otherwise when it is linked again. */
export function nameWithoutBank(name: string): string {
  return name.replace(/^.*(?= ····)/, '')
}

/** The name without what was added to tell it from others. */
function plainName(name: string): string {
  return name.includes(' ····') ? name.replace(/( ····\S+) .*$/, '$1') : name.replace(/ \d+$/, '')
}

/** Gives the accounts of a bank a record in the ledger, where they have none yet. */
export function recordBankAccounts(accounts: readonly ServerAccount[], names: AccountNames): void {
  // An import that has landed in an account does not know its kind, nor does a currency that was chosen for it. A loan
  // of no kind would count as money that is there, whoever left it without one.
  const record = ledgerDb().prepare(
    `INSERT INTO accounts (name, kind, balance, as_of, has_balance) VALUES (?, ?, ?, ?, ?)
     ON CONFLICT (name) DO UPDATE SET kind = excluded.kind
     WHERE kind = 'unknown' AND (has_balance = 0 OR excluded.kind = 'loan')`,
  )
  for (const account of accounts) {
    if (!Object.hasOwn(names, account.account_id)) continue
    const balance = balanceOf(account)
    record.run(
      names[account.account_id],
      accountKind(account),
      balance ?? 0,
      todayIso(),
      Number(balance !== null),
    )
  }
}

function accountKind(account: ServerAccount): AccountKind {
  return allAccountKinds.find((kind) => isOfKind[kind](account)) ?? 'unknown'
}

/** How the server tells an account of each kind. */
const isOfKind: Readonly<Record<AccountKind, (account: ServerAccount) => boolean>> = {
  checking: ({ type, subtype }) => type === 'depository' && subtype !== 'savings',
  savings: ({ type, subtype }) => type === 'depository' && subtype === 'savings',
  credit: ({ type }) => type === 'credit',
  investment: ({ type }) => type === 'investment',
  loan: ({ type }) => type === 'loan',
  unknown: () => false,
}

/** Stores the balances that a bank gives as today's. */
export function storeBankBalances(accounts: readonly ServerAccount[], names: AccountNames): void {
  const store = ledgerDb().prepare(
    'UPDATE accounts SET balance = ?, as_of = ?, has_balance = 1 WHERE name = ?',
  )
  for (const account of accounts) {
    const balance = balanceOf(account)
    if (balance !== null && Object.hasOwn(names, account.account_id)) {
      store.run(balance, todayIso(), names[account.account_id])
    }
  }
}

function balanceOf({ balance_current: balance }: ServerAccount): number | null {
  return typeof balance === 'number' ? balance : null
}
