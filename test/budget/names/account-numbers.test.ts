import { equal } from 'node:assert/strict'
import test from 'node:test'
import { isAccountNumber, isValidIban, stripIbans } from '../../../src/budget/names/account-numbers.ts'

test('an account number is told from a name and from a short number', () => {
  for (const [text, expected] of [
    ['DE89 3704 0044 0532 0130 00', true],
    [' de89-3704-0044-0532-0130-00 ', true],
    ['NL91ABNA0417164300', true],
    ['1234 5678', true],
    ['12-34-56', false],
    ['12345678 ACME', false],
    ['AB12 COFFEE HOUSE', false],
    ['Blue Bottle Coffee', false],
    ['', false],
  ] as const) {
    equal(isAccountNumber(text), expected, text)
  }
})

test('an IBAN needs the right check digits', () => {
  equal(isValidIban('GB82WEST12345698765432'), true)
  equal(isValidIban('GB28WEST12345698765432'), false)
  equal(isValidIban('gb82west12345698765432'), false)
})

test('valid IBANs go and what follows them stays', () => {
  for (const [text, expected] of [
    ['From GB82 WEST 1234 5698 7654 32 REF 12', 'From   REF 12'],
    ['From DE89 3704 0044 0532 0130 00 Ref 12', 'From   Ref 12'],
    ['To DE89370400440532013000.', 'To  .'],
    ['To DE89370400440532013000 ACME SHOP', 'To   ACME SHOP'],
    ['To DE88 3704 0044 0532 0130 00', 'To DE88 3704 0044 0532 0130 00'],
    ['Blue Bottle Coffee', 'Blue Bottle Coffee'],
  ] as const) {
    equal(stripIbans(text), expected)
  }
})
