/*
 * Checks the lookup that leads from a statement line to a merchant in a fixed list, and from there
 * to a sentence about that merchant. Spellings, apostrophes and bank abbreviations are led to one
 * key, so the sentence is found from an alias as well.
 */
import { deepEqual, equal, match, notEqual } from 'node:assert/strict'
import { test } from 'node:test'
import {
  brandAliases,
  knownMerchantKey,
  knownMerchantText,
} from '../../../src/budget/names/known-merchants.ts'

test('a statement line names a merchant of the list', () => {
  // A name that is also an ordinary word needs more care: 'United' alone or with 'AIRLINES' is the
  // airline, but 'UNITED HEALTHCARE' must give null and not a wrong merchant.
  for (const [text, key] of [
    ['Spotify USA', 'spotify'],
    ['AMZN Mktp US*2K4', 'amazon'],
    ["TRADER JOE'S #552", 'trader joe'],
    ['Trader Joe’s', 'trader joe'],
    ['LOWE’S 0211', "lowe's"],
    ['Wal-Mart 12', 'walmart'],
    // The alias stands before the entry of the same name.
    ['Disney Plus', 'disney+'],
    // The longest name decides.
    ['AMAZON PRIME*1A2B', 'amazon prime'],
    ['PAYPAL *STEAM', 'paypal'],
    // Only a longer name may run on.
    ['Targetsmart', 'target'],
    ['Zoomcar', null],
    ['United', 'united'],
    ['UNITED AIRLINES', 'united'],
    ['UNITED HEALTHCARE', null],
    ['Delta Dental', null],
    ['Corner Bakery', null],
    ['***', null],
  ] as const)
    equal(knownMerchantKey(text), key, text)
})

test('asked for the whole name, the text says nothing else', () => {
  // A possessive ending still counts as the whole name; a further word such as 'DVD' does not.
  for (const [text, key] of [
    ['Netflix', 'netflix'],
    ["netflix's", 'netflix'],
    ['Netflix DVD', null],
  ] as const)
    equal(knownMerchantKey(text, { whole: true }), key, text)
})

test('every merchant has a sentence, and no figure in it that an answer would have to vouch for', () => {
  deepEqual(brandAliases('Verizon'), ['vzwrlss', 'vz wireless', 'verizon wireless'])
  for (const alias of [
    'amzn',
    'wholefds',
    'vzwrlss',
    'wm supercenter',
    'costco whse',
    'att',
    'tmobile',
    'lowes',
  ]) {
    const text = knownMerchantText(alias)
    notEqual(text, null, alias)
    // The sentence must be free of currency and percent signs from its first character and close
    // with a full stop.
    match(text!, /^[^$€£%]+\.$/)
  }
})
