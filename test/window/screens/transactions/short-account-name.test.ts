/*
 * Checks how an account's name is shortened against the list of names beside it, and how the cash
 * account is translated.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { shortAccountName } from '../../../../src/window/screens/transactions/short-account-name.ts'
import { setUiLanguage } from '../../../../src/window/texts/ui-language.ts'

test('accounts go by their names alone while those tell them apart', () => {
  const names = [
    'Checking ····1234',
    'Savings ····5678',
    'Card ····1111',
    'Card ····2222',
    'Card 4421',
    'Account ····8821',
  ]
  // Both dotted cards would come down to Card, so they keep their digits. Account keeps them even
  // though it is the sole one.
  deepEqual(
    names.map((name) => shortAccountName(name, names)),
    ['Checking', 'Savings', 'Card ····1111', 'Card ····2222', 'Card 4421', 'Account ····8821'],
  )
})

test('the account of cash, which is stored in English, is called as the window speaks', () => {
  setUiLanguage('ja')
  deepEqual(shortAccountName('Cash', ['Cash', 'Checking']), '現金')
  // The language outlives the test, so it is put back for whatever runs after.
  setUiLanguage('en')
})
