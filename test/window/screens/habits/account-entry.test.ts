/*
 * Checks what an entry form starts with for an account whose balance is not known, and which
 * account is offered first for cash.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { firstCashEntry, missingEntry } from '../../../../src/window/screens/habits/account-entry.ts'

test('an account without a balance keeps the kind and the limit that are known of it', () => {
  // has_balance is 0, so the balance of 0 means not entered, not an empty account.
  const stored = { balance: 0, credit_limit: null, as_of: '2026-06-01', is_active: 1, has_balance: 0 }
  const accounts = [
    { ...stored, name: 'Visa', kind: 'credit', credit_limit: 900 },
    { ...stored, name: 'Konto', kind: 'unknown' },
  ]
  const entry = (name: string) => missingEntry(name, accounts)
  deepEqual(entry('Visa'), { name: 'Visa', kind: 'credit', balance: 0, limit: 900 })
  // An unknown kind becomes checking, as does a name that is in no list.
  deepEqual(entry('Konto'), { name: 'Konto', kind: 'checking', balance: 0, limit: null })
  deepEqual(entry('Wallet'), { name: 'Wallet', kind: 'checking', balance: 0, limit: null })
  // A runway asks for cash, which no card holds.
  deepEqual(firstCashEntry(['Visa', 'Konto'], accounts), entry('Konto'))
  // With nothing but cards the name stays empty, for the person to fill in.
  deepEqual(firstCashEntry(['Visa'], accounts).name, '')
  // "Cash" holds rows added by hand: no import knows it.
  deepEqual(firstCashEntry(['Cash', 'Konto', 'Visa'], accounts).name, 'Konto')
  deepEqual(firstCashEntry(['Cash', 'Visa'], accounts).name, 'Cash')
})
