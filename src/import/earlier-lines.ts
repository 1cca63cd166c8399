import { nameAsGiven, readGivenNames } from '../budget/ledger/given-names.ts'
import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import type { FileAccount } from './file-accounts.ts'
import { placesOfLastFiles } from './last-files.ts'
import type { PaidRow } from './payee.ts'

const mostLines = 1000
const mostAccounts = 3

/**
 * The last lines of the accounts that a file is of, as far as its kind or its rows tell them. What repeats in them tells
 * the bank's words, where the file is too short for that.
 */
export function earlierLines(file: Pick<FileAccount, 'key'>, named: ReadonlySet<string>): PaidRow[] {
  const given = readGivenNames()
  const accounts = new Set([
    ...Array.from(named, (name) => nameAsGiven(name, given)),
    ...placesOfLastFiles(file).accounts,
  ])
  const last = ledgerDb().prepare<[string], { name: string; amount: number }>(
    `SELECT name, amount FROM transactions WHERE account = ? AND source = 'csv' ORDER BY id DESC LIMIT ${mostLines}`,
  )
  const lines = new Map<string, PaidRow>()
  for (const account of [...accounts].slice(0, mostAccounts)) {
    for (const { name, amount } of last.all(account)) {
      lines.set(name, { name, merchant: name, amount, rawType: '', rawCategory: '', rawGroup: '' })
    }
  }
  return [...lines.values()]
}
