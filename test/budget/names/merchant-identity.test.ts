/*
 * Checks how a row gets the key by which its merchant is known, and how such keys are compared,
 * widened and shortened. The identity takes the best source that gives a usable key: the entity,
 * then the cleaned merchant, then the raw line. Rules use the wider list of candidate keys, and
 * comparison goes by whole words.
 */
import { deepEqual, equal } from 'node:assert/strict'
import test from 'node:test'
import {
  candidateMerchantKeys,
  containsWordRun,
  generalMerchantKey,
  keyStartsWithWords,
  merchantIdentity,
  typedNameKey,
} from '../../../src/budget/names/merchant-identity.ts'

test('a row is known by the surest text that names its merchant', () => {
  // A source without content is passed over: 'ent:' has no id, 'Payment' names nobody, and 'VISA
  // KORTKÖP' is nothing but payment words, so that row falls through to its line. The source is
  // returned beside the key.
  for (const [name, merchant, entity, key, source] of [
    ['ACME LINE', 'Acme', ' ent:abc ', 'ent:abc', 'entity'],
    ['ACME LINE', 'Acme', 'ent:', 'acme', 'merchant'],
    ['ACME LINE', 'Acme', 'cp:Anna Berg', 'anna berg', 'counterparty'],
    ['ACME LINE', 'Acme', 'cp:Payment', 'acme', 'merchant'],
    ['ACME LINE', 'VISA KORTKÖP', null, 'acme line', 'line'],
    ['PAYMENT 123', null, undefined, null, 'none'],
  ] as const) {
    deepEqual(merchantIdentity(name, merchant, entity), { key, source })
  }
})

test('short numbers tell merchants apart, references do not', () => {
  // 6 and 8 must stay in the key or two motels would become one. A long reference must go, or the
  // same motel would get a new key with each payment.
  for (const [name, key] of [
    ['MOTEL 6 REF 12345', 'motel 6'],
    ['MOTEL 6 REF 54321', 'motel 6'],
    ['MOTEL 8 REF 54321', 'motel 8'],
    // With another digit it is a phone number.
    ['MOTEL 12 345', 'motel 12'],
    ['MOTEL 12 34567', 'motel'],
  ]) {
    equal(merchantIdentity(name).key, key, name)
  }
})

test('a rule can know a row by several keys', () => {
  // Both texts give 'blue bottle coffee', yet it is listed once. The wider keys add the place,
  // then the processor's prefix.
  deepEqual(candidateMerchantKeys('SQ *BLUE BOTTLE COFFEE #1234 SAN FRANCISCO CA', 'Blue Bottle Coffee'), [
    'blue bottle coffee',
    'blue bottle coffee san francisco ca',
    'sq blue bottle coffee',
  ])
  // With a blank name the merchant text is used alone. 'com store' and 'austin tx' can each be in
  // or out, which makes four keys.
  deepEqual(candidateMerchantKeys(' ', 'APPLE.COM STORE AUSTIN TX'), [
    'apple',
    'apple com store',
    'apple austin tx',
    'apple com store austin tx',
  ])
  // Once the code is gone no shop remains, so the processor itself is the key.
  deepEqual(candidateMerchantKeys('PAYPAL *1234', null), ['paypal'])
  for (const [text, keys] of [
    ['Kortköp 260612 ICA', ['ica', 'kortkop ica']],
    ['INTERNET-Überweisung Anna Berg', ['anna berg', 'internet uberweisung anna berg']],
    ['HOFER DANKT  0527  K2   25.09. 14:28', ['hofer dankt', 'hofer dankt k2']],
  ] as const) {
    deepEqual(candidateMerchantKeys(text, null), keys)
  }
})

test('a key is shortened only as far as it still tells the merchant', () => {
  // Null means that no shorter key is offered. 'the home depot' would shrink to 'the' and 'bp gas'
  // to 'bp', which tell too little, and an entity id is not made of words that could be dropped.
  for (const [key, general] of [
    ['trader joe s', 'trader'],
    ['bp gas station', 'bp gas'],
    ['bp gas', null],
    ['card payment acme', null],
    ['the home depot', null],
    ['the home depot store', 'the home'],
    ['amazon', null],
    ['ent:abc def', null],
    [null, null],
  ] as const) {
    equal(generalMerchantKey(key), general, `${key}`)
  }
})

test('a typed name always gives a key, if it has a letter or digit', () => {
  // The place stays, since someone typed it as part of the name. On a statement line it would be
  // cut from the first key.
  equal(typedNameKey('The Store San Francisco CA'), 'the store san francisco ca')
  equal(typedNameKey('7-11'), null)
  equal(typedNameKey('!?'), null)
})

test('keys and runs are compared by whole words', () => {
  equal(keyStartsWithWords('trader joe s', 'trader joe'), true)
  equal(keyStartsWithWords('trader joes', 'trader joe'), false)
  // The first 'b' is a false start, so the search has to try again from the second one.
  equal(containsWordRun(['a', 'b', 'b', 'c'], ['b', 'c']), true)
  equal(containsWordRun(['a', 'b'], ['b', 'c']), false)
  equal(containsWordRun(['a'], []), false)
  // Japanese has no blanks between words.
  equal(keyStartsWithWords('東京電力エナシー', '東京電力'), true)
  equal(containsWordRun(['口座振替', '東京電力エナシー'], ['電力']), true)
  equal(containsWordRun(['口座振替'], ['電力']), false)
})
