/*
 * Runs CSV imports and bank links against a ledger, renames the accounts they made, and brings the
 * same data in again. For files, analyzeCsv tells which account and how many new rows to expect,
 * and importCsv then writes them. For banks, recordExchange fills a connection's account map,
 * which has to follow the rename. The ledger is opened once and emptied before each test, so a
 * test depends only on the order of its own steps.
 */
import { deepEqual, equal, throws } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { accountsWithoutBalance, listAccounts, setAccount } from '../../src/budget/ledger/accounts.ts'
import { readGivenNames } from '../../src/budget/ledger/given-names.ts'
import { wipeLedger } from '../../src/budget/ledger/start-fresh.ts'
import {
  connectionWithId,
  listItems,
  recordExchange,
  removeConnection,
  renameAccount,
  renameLegacyAccountNames,
  restartConnections,
} from '../../src/connected/connections.ts'
import { analyzeCsv } from '../../src/import/preview.ts'
import { statementHeader } from '../../src/import/readers/statement-csv.ts'
import { importCsv } from '../../src/import/write.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { addRow } from '../budget/ledger/add-row.ts'

openFreshLedger()
beforeEach(emptyLedger)

/**
 * Gives two rows for each day. Days go into the date unpadded, so callers pass two-digit ones.
 */
const statement = (...days: number[]) =>
  [
    'Date,Description,Amount',
    ...days.flatMap((day) => [
      `2026-06-${day},SAFEWAY|card4410_activity,-9.10`,
      `2026-06-${day},METRO,-2.90`,
    ]),
  ].join('\n')

test('the rows of a renamed account are known again, and its next file goes there', () => {
  const [june, july] = ['Card4410_Activity20260630.CSV', 'Card4410_Activity20260731.CSV']
  const { account } = analyzeCsv(statement(10, 11), june)
  importCsv(june, statement(10, 11), account, { offeredAccount: account })
  setAccount('Savings', 'savings', 5)
  // The refused rename must leave the account as it was, since the next line renames it from the
  // same old name.
  throws(() => renameAccount(account, 'Savings'), /already an account called Savings/)
  renameAccount(account, 'Gold card')
  deepEqual(accountsWithoutBalance(), ['Gold card'])

  const again = analyzeCsv(statement(10, 11), june)
  // Two days with two rows each make 4 usable rows. All of them are found under the new name, so
  // none is new.
  deepEqual([again.account, again.usableRows, again.newRows], ['Gold card', 4, 0])
  equal(importCsv(june, statement(10, 11), again.account).inserted, 0)
  // Neither the rows nor the file name were seen before, so the account has to be recognised by
  // something other than its rows.
  equal(analyzeCsv(statement(20, 21), july).account, 'Gold card')
})

test('a file that tells its accounts by number finds them under the names that the person gave', () => {
  const card = (number: string, ...days: number[]) =>
    [
      'Date,Card No.,Description,Amount',
      ...days.map((day) => `2026-06-${day},${number},METRO ${day},-2.90`),
    ].join('\n')
  // The account argument is empty because the Card No. column names the account of each row.
  importCsv('june.csv', card('7719', 10, 11), '')
  renameAccount('7719', 'Gold card')

  const next = analyzeCsv(card('7719', 11, 12), 'july.csv')
  // Day 11 is already in the ledger under the new name and day 12 is not, which leaves 1 new row.
  deepEqual([next.accounts, next.newRows], [['Gold card'], 1])
  equal(importCsv('july.csv', card('7719', 11, 12), '').inserted, 1)
  deepEqual(accountsWithoutBalance(), ['Gold card'])
  deepEqual(analyzeCsv(card('8820', 11, 12), 'july.csv').accounts, ['8820'])
})

test('an account that files call by a name stays whole when it is renamed, and apart from that of another bank', () => {
  // Analyses before it imports, so the names returned are those the preview offers. The end
  // parameter holds whatever follows the description, for headers with other columns.
  const bring = (header: string, month: string, end = '-2.90,Checking') => {
    const rows = [1, 2, 3].map((day) => `2026-${month}-0${day},METRO ${day},${end}`)
    const text = [header, ...rows].join('\n')
    const { accounts } = analyzeCsv(text, `${month}.csv`)
    return [accounts.join(), importCsv(`${month}.csv`, text, '').inserted]
  }
  const [one, other] = ['Date,Description,Amount,Account', 'Posted,Details,Value,Account']
  deepEqual(bring(one, '06'), ['Checking', 3])
  // The rows and the label equal those of the first header, yet all 3 go in, under a numbered name
  // of their own.
  deepEqual(bring(other, '06'), ['Checking 2', 3])
  renameAccount('Checking', 'Household')
  deepEqual(bring(one, '06'), ['Household', 0])
  deepEqual(bring(one, '07'), ['Household', 3])
  deepEqual(bring(other, '07'), ['Checking 2', 3])
  // The columns of a statement tell nothing of the bank.
  deepEqual(bring(statementHeader, '08', ',-2.90,Checking,'), ['Household', 3])
  // The rename left the name Checking free, so a header not met before gets it without a number.
  deepEqual(bring('Date,Text,Amount,Account', '08'), ['Checking', 3])
  // A sheet of the person's own calls it as they do.
  deepEqual(bring('Day,What,Amount,Account', '07', '-2.90,household'), ['Household', 0])
})

test('a renamed account of a linked bank stays the one of that bank', () => {
  recordExchange({ connectionId: 'harbor', accounts: [{ account_id: 'a', name: 'Checking' }] })
  const [name] = Object.values(listItems()[0].accounts)
  renameAccount(name, 'Household')
  deepEqual(listItems()[0].accounts, { a: 'Household' })
  deepEqual(
    listAccounts().map((account) => account.name),
    ['Household'],
  )
})

test('a name that the person gave outlasts the next start, a fresh one, and a new link of the bank', () => {
  renameLegacyAccountNames()
  recordExchange({ connectionId: 'pier', accounts: [{ account_id: 'a', mask: '1234' }] })
  renameAccount('Bank ····1234', 'Joint ····1234')
  equal(renameLegacyAccountNames(), 0)
  // The given names are read before the wipe and handed to restartConnections within it;
  // afterwards the connection must still carry the name.
  const givenNames = readGivenNames()
  wipeLedger(() => restartConnections(givenNames))
  equal(renameLegacyAccountNames(), 0)
  deepEqual(connectionWithId('pier')?.accounts, { a: 'Joint ····1234' })

  addRow({ account: 'Joint ····1234' })
  removeConnection('pier')
  // Both the connection id and the account id are new. The mask is what this link has in common
  // with the earlier one.
  recordExchange({ connectionId: 'pier again', accounts: [{ account_id: 'b', mask: '1234' }] })
  deepEqual(connectionWithId('pier again')?.accounts, { b: 'Joint ····1234' })
})
