/*
 * Checks how account numbers are recognised, validated, cut out of a text and compared. Comparison
 * is the hard part, because banks write the same account with or without the country, check
 * digits, padding zeros or separators. Two functions judge a pair, one whether it can be the same
 * account and one whether the ends agree.
 */
import { equal } from 'node:assert/strict'
import test from 'node:test'
import {
  canBeOneAccount,
  endAlike,
  isAccountNumber,
  isValidIban,
  stripIbans,
} from '../../../src/budget/names/account-numbers.ts'

test('an account number is told from a name and from a short number', () => {
  // Eight digits are enough and six are not. Blanks, hyphens and small letters do no harm, but a
  // word beside the number makes the text a name.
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
  // The swapped check digits 28 fail. Small letters are refused here, though isAccountNumber
  // accepts them.
  equal(isValidIban('GB28WEST12345698765432'), false)
  equal(isValidIban('gb82west12345698765432'), false)
})

test('valid IBANs go and what follows them stays', () => {
  // The IBAN gives way to one blank and the blanks around it stay, hence three in a row before
  // 'REF'. DE88 fails the check digits and is left in the text.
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

test('a number is known again where a bank writes a part of it, and told from those that end alike', () => {
  const [hungarian, czech, spanish] = [
    'HU42117730161111101800000000',
    'CZ6508000000192000145399',
    'ES9121000418450200051332',
  ]
  // The first two Hungarian numbers both end in eight zeros, so equal last digits alone must not
  // count as a match. The account part before the padding decides.
  for (const [one, other, isPossible, isSure] of [
    [hungarian, 'HU42 1177 3016 1111 1018 0000 0000', true, true],
    [hungarian, 'HU74117730162222201600000000', false, false],
    [hungarian, '11773016-11111018', true, true],
    [hungarian, '11773016-22222016-00000000', false, false],
    // The bank stands at the other end, and the check digits are left out.
    [czech, '19-2000145399/0800', true, true],
    [czech, '19-2000267403/0800', false, false],
    [spanish, '210004180200051332', true, true],
    // Some leave out a zero, too.
    ['DE89370400440532013000', '37040044/532013000', true, true],
    ['000123451234', '123451234', true, true],
    ['000123451234', '000987651234', false, false],
    // Of one member, a letter tells savings from a loan.
    ['1234567-S0001', '1234567-L0001', false, false],
  ] as const) {
    equal(canBeOneAccount(one, other), isPossible, `${one} and ${other}`)
    // The arguments are swapped on purpose, so the short form comes first here and second in the
    // call above.
    equal(endAlike(other, one), isSure, `${one} and ${other}`)
  }
})
