/*
 * Exercises how a linked bank is stored in the ledger and how its accounts get their names. One
 * database is opened for the whole run, and the ledger and the table of connected items are
 * emptied before each test. The naming rule is first tried without recording anything. The middle
 * tests go through recordExchange and then read back the items and accounts that it left. The last
 * one writes its items by SQL, because it has to start from names in another form.
 */
import { deepEqual, equal, throws } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { setAccountsCurrency } from '../../src/budget/ledger/account-currencies.ts'
import { listAccounts, setAccount } from '../../src/budget/ledger/accounts.ts'
import { accountNamesForConnection } from '../../src/connected/bank-accounts.ts'
import {
  connectionWithId,
  listItems,
  markPullStarted,
  recordExchange,
  removeConnection,
  renameLegacyAccountNames,
} from '../../src/connected/connections.ts'
import type { ServerAccount } from '../../src/connected/sync-records.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { addRow } from '../budget/ledger/add-row.ts'

// The created_at expected further down is this day, so the result does not hang on the machine's
// clock.
process.env.ORVEL_TODAY = '2026-06-20'
const db = openFreshLedger()
beforeEach(() => {
  emptyLedger()
  // Tests compare the whole of listItems, so an item left by an earlier test would make them fail.
  db.exec('DELETE FROM connected_items')
})

test('each account of a bank has a name of its own', () => {
  // The index serves as account_id. Keys that are whole numbers leave an object in ascending
  // order, so the names come back in the order of the accounts.
  const named = (institution: string | null, accounts: Partial<ServerAccount>[]) =>
    Object.values(
      accountNamesForConnection(
        institution,
        accounts.map((account, index) => ({ account_id: `${index}`, ...account })),
      ),
    )
  // A mask goes before a name, a blank name gives way to official_name and then to type, and a
  // null institution becomes Bank. Accounts that share a mask get their name added, and a number
  // if that is taken as well. In the last case the second Cash takes "Harbor Cash 2", so the
  // account really called that ends as "Harbor Cash 2 2".
  for (const [institution, accounts, names] of [
    [
      ' Harbor ',
      [{ mask: '1234', name: 'Everyday' }, { name: ' Checking ' }],
      ['Harbor ····1234', 'Harbor Checking'],
    ],
    [null, [{ name: ' ', official_name: 'Gold Card' }, { type: 'loan' }], ['Bank Gold Card', 'Bank loan']],
    [
      'Harbor',
      [
        { mask: '1234', name: 'Savings' },
        { mask: '1234', name: 'Checking' },
        { mask: '1234', name: 'Savings' },
      ],
      ['Harbor ····1234 Savings', 'Harbor ····1234 Checking', 'Harbor ····1234 Savings 2'],
    ],
    [
      'Harbor',
      [{ name: 'Cash' }, { name: 'Cash' }, { name: 'Cash 2' }],
      ['Harbor Cash', 'Harbor Cash 2', 'Harbor Cash 2 2'],
    ],
  ] as const) {
    deepEqual(named(institution, [...accounts]), names)
  }
})

test('a linked bank is recorded with its accounts, and forgotten without them', () => {
  const accounts = [
    { account_id: 'a', mask: '1', type: 'credit', balance_current: 20 },
    { account_id: 'b', mask: '2', type: 'depository', subtype: 'savings', balance_current: null },
    { account_id: 'c', mask: '3', type: 'depository', subtype: 'checking' },
    { account_id: 'd', mask: '4', type: 'investment', balance_current: 0 },
    { account_id: 'e', mask: '5', type: 'loan', subtype: 'mortgage', balance_current: 300 },
    { account_id: 'f', mask: '6', type: 'other' },
  ]
  // The balances differ on purpose: d reports 0 and gets has_balance 1, while b with null and c
  // without the field are stored as 0 with has_balance 0.
  const item = recordExchange({ connectionId: 'h', institution: { name: 'Harbor' }, accounts })
  deepEqual(item, {
    connection_id: 'h',
    institution: 'Harbor',
    accounts: {
      ...{ a: 'Harbor ····1', b: 'Harbor ····2', c: 'Harbor ····3', d: 'Harbor ····4' },
      ...{ e: 'Harbor ····5', f: 'Harbor ····6' },
    },
    cursor: null,
    last_pulled_at: null,
    created_at: '2026-06-20',
    pull_incomplete: false,
  })
  const kept = listAccounts().map(({ name, kind, balance, has_balance }) => [
    name,
    kind,
    balance,
    has_balance,
  ])
  // Without a comparison function, sort compares the rows as text. Each starts with a name that
  // ends in a digit of its own, so the order is settled by the names.
  deepEqual(kept.sort(), [
    ['Harbor ····1', 'credit', 20, 1],
    ['Harbor ····2', 'savings', 0, 0],
    ['Harbor ····3', 'checking', 0, 0],
    ['Harbor ····4', 'investment', 0, 1],
    ['Harbor ····5', 'loan', 300, 1],
    ['Harbor ····6', 'unknown', 0, 0],
  ])

  markPullStarted('h')
  equal(connectionWithId('h')?.pull_incomplete, true)
  removeConnection('h')
  deepEqual(listItems(), [])
  // Removing the connection takes away the item alone; the six accounts stay in the ledger.
  equal(listAccounts().length, 6)
})

test('a bank says which account is a loan, and else leaves the kind that a balance was stored with', () => {
  // Account 1 turns from unknown to loan because the bank says so. Account 2 stays unknown
  // although it is reported as depository, and account 3 stays checking although the bank calls it
  // a loan.
  setAccount('Harbor ····1', 'unknown', 300)
  setAccount('Harbor ····2', 'unknown', 20)
  setAccount('Harbor ····3', 'checking', 10)
  const accounts = [
    { account_id: 'a', mask: '1', type: 'loan' },
    { account_id: 'b', mask: '2', type: 'depository' },
    { account_id: 'c', mask: '3', type: 'loan' },
  ]
  recordExchange({ connectionId: 'h', institution: { name: 'Harbor' }, accounts })
  const kinds = listAccounts().map(({ name, kind }) => [name.at(-1), kind])
  deepEqual(Object.fromEntries(kinds), { 1: 'loan', 2: 'unknown', 3: 'checking' })
})

test('a bank recorded again begins anew, and its accounts keep their names', () => {
  const one = { account_id: 'a', mask: '1', name: 'Checking' }
  const two = { account_id: 'b', mask: '1', name: 'Savings' }
  recordExchange({ connectionId: 'h', accounts: [one] })
  // Gives the item a cursor and a pull time, so that the nulls expected below show that recording
  // again resets them.
  db.exec("UPDATE connected_items SET cursor = 'x', last_pulled_at = 'y'")
  // The new account comes first, yet the known one keeps "Bank ····1". Named afresh, both would
  // carry their own name after the shared mask, as in the first test.
  const { accounts, cursor, last_pulled_at } = recordExchange({ connectionId: 'h', accounts: [two, one] })
  deepEqual([accounts, cursor, last_pulled_at], [{ a: 'Bank ····1', b: 'Bank ····1 Savings' }, null, null])
})

test('an answer that names no connection records nothing', () => {
  // An answer fails without a connection id, without a list of accounts, or with an account that
  // has no id.
  for (const answer of [{ accounts: [] }, { connectionId: 'h' }, { connectionId: 'h', accounts: [{}] }]) {
    throws(() => recordExchange(answer as never), /could not be read/)
  }
  deepEqual(listItems(), [])
})

test('accounts that were named in another way take the present form, with their rows and currency', () => {
  // The insert names no columns, so its six values have to follow the column order of
  // connected_items.
  const connect = (id: string, institution: string, accounts: object) =>
    db
      .prepare("INSERT INTO connected_items VALUES (?, ?, ?, NULL, NULL, '2026-01-01')")
      .run(id, institution, JSON.stringify(accounts))
  connect('h', 'Harbor', { a: 'Visa ····1', b: 'Card ····2', c: 'Harbor Checking', d: 'Harbor ····4' })
  connect('p', 'Pier', { e: 'Joint ····5', f: 'Visa ····6' })
  connect('q', 'Quay', { g: 'Joint ····5' })
  setAccountsCurrency(['Visa ····1'], 'EUR')
  addRow({ account: 'Visa ····1' })
  // What is taken stays apart, and no two banks fight over the name of a joint account.
  addRow({ account: 'Harbor ····2' })

  // Only a and f change. The form for b is taken by the row added above, c has no mask, d has the
  // present form already, and e and g share one name across two banks. The second call finds
  // nothing left to do, so repeating it is harmless to the names.
  equal(renameLegacyAccountNames(), 2)
  equal(renameLegacyAccountNames(), 0)
  deepEqual(
    listItems().map((item) => item.accounts),
    [
      { a: 'Harbor ····1', b: 'Card ····2', c: 'Harbor Checking', d: 'Harbor ····4' },
      { e: 'Joint ····5', f: 'Pier ····6' },
      { g: 'Joint ····5' },
    ],
  )
  deepEqual(db.prepare('SELECT account FROM transactions ORDER BY id').pluck().all(), [
    'Harbor ····1',
    'Harbor ····2',
  ])
  deepEqual(
    listAccounts().map(({ name, currency }) => [name, currency]),
    [['Harbor ····1', 'EUR']],
  )
})
