/*
 * Checks the function that reduces a statement text to a comparable key, and two helpers for
 * payment phrases and reference tokens. The text is cut to a fixed length, freed of phrases,
 * dates, amounts, references and places, and folded to plain small letters. The payment processor
 * is returned apart from the key, and a text with no name left gives null.
 */
import { deepEqual, equal } from 'node:assert/strict'
import test from 'node:test'
import {
  isReferenceToken,
  merchantKey,
  stripPurchasePhrases,
} from '../../../src/budget/names/merchant-key.ts'

test('the same shop has the same key on every statement', () => {
  // A place is cut if its state stands in capitals: 'SAN FRANCISCO CA' goes, 'San Francisco ca'
  // stays. 'VISA DENVER CO' keeps the city, because 'visa' alone would name no shop.
  for (const [text, key] of [
    ['SQ *BLUE BOTTLE COFFEE #1234 SAN FRANCISCO CA', 'blue bottle coffee'],
    ['Blue Bottle Coffee', 'blue bottle coffee'],
    ['Blue Bottle Coffee San Francisco ca', 'blue bottle coffee san francisco ca'],
    ["PURCHASE AUTHORIZED ON 03/14 TRADER JOE'S #552 SEATTLE WA", 'trader joe s'],
    ['POS DEBIT VISA PURCHASE TRADER JOES NEW YORK CITY NY USA', 'trader joes'],
    ['KING SOOPERS #123 DENVER CO', 'king soopers'],
    ['VISA DENVER CO', 'visa denver'],
    ['ACME CO', 'acme'],
    ['AMZN Mktp US*2K4L59AB3', 'amzn mktp us'],
    ['CAFÉ STRAẞE; REF 12', 'cafe strasse'],
    ['Datum 03.04.2024, 12.34 Uhr REWE', 'rewe'],
    ['REWE 2024-03-04 12:34 pm +1 (555) 123 45 67 xxxx1234 ab-1234', 'rewe'],
    ['REWE card   1234', 'rewe'],
    ['POS   1.026,62 AT  K2   09.10. 11:16 REWE', 'rewe'],
    ['REWE   0527  K1   25.09. 14:28', 'rewe'],
    ['POS DEBIT', null],
    ['VISA KORTKÖP', null],
    ['7-11', null],
    ['X', null],
    ['', null],
    [null, null],
  ] as const) {
    equal(merchantKey(text).key, key, `${text}`)
  }
})

test('a code behind the last star goes only where the processor puts one', () => {
  // After 'sq' the part behind the last star is dropped as a code; after 'tst' it stays in the
  // key. ACME is no processor, so its star merely parts two words.
  for (const [text, processor, key] of [
    ['SQ *COFFEE CART*A1B', 'sq', 'coffee cart'],
    ['TST*COFFEE CART*A1B', 'tst', 'coffee cart a1b'],
    ['Cash  App*ANNA', 'cash app', 'anna'],
    ['ACME*ANNA', null, 'acme anna'],
  ] as const) {
    deepEqual(merchantKey(text), { key, processor })
  }
})

test('only the first 512 characters count', () => {
  // ACME and 506 blanks fill 510 characters, which leaves room for the first two letters of
  // MARKET.
  const text = `ACME${' '.repeat(506)}MARKET`
  equal(merchantKey(text).key, 'acme ma')
})

test('the phrases of a card line go as long as a name remains', () => {
  // 'purchase 03/14' is returned whole, as nothing would remain without the phrase. 'posters'
  // merely begins with 'pos' and is not cut.
  for (const [text, rest] of [
    ['pos debit - visa purchase: acme', 'acme'],
    ['purchase 03/14', 'purchase 03/14'],
    ['posters & more', 'posters & more'],
  ] as const) {
    equal(stripPurchasePhrases(text), rest)
  }
})

test('references are told from names and dates', () => {
  // Letters before the hyphen are allowed if they are few: 'ab-1234' is a reference, 'abcde-1234'
  // may be a name. '12/03' is left to the handling of dates.
  for (const [token, expected] of [
    ['123-456', true],
    ['(ab-1234)', true],
    ['2024/03', true],
    ['a1b2-123', true],
    ['abcde-1234', false],
    ['7-eleven', false],
    ['#12', false],
    ['12/03', false],
  ] as const) {
    equal(isReferenceToken(token), expected, token)
  }
})
