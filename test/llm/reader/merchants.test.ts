/*
 * Checks how a typed phrase is tied to merchants of the ledger and under which name they are then
 * shown. A result has a label for the reader and members that hold the names exactly as the ledger
 * has them. The last test makes the same distinction on a finished worksheet.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import type { Worksheet } from '../../../src/budget/query/worksheet.ts'
import { resolveMerchant, singularizeMerchantWords } from '../../../src/llm/reader/merchants.ts'
import { applyLedgerSpellings } from '../../../src/llm/reader/write-worksheet.ts'
import { namesContext } from './names-context.ts'

test('a phrase finds its merchants, under the name that the person typed or the ledger shows', () => {
  // The label follows the question when the name is typed in capitals, as in COSTCO; typed in
  // small letters it takes the ledger's spelling. The member keeps the raw entry, so "SQ *ORBIT
  // CAFE" is shown as Orbit Cafe but stays findable.
  for (const [phrase, question, label, member] of [
    ['costco', 'how much at COSTCO', 'COSTCO', 'Costco'],
    ['costco', 'how much at costco', 'Costco', 'Costco'],
    ['trader joes', 'Trader Joes in May', "Trader Joe's", "Trader Joe's"],
    ['bluefinch', 'bluefinch in May', 'Blue Finch Coffee', 'Blue Finch Coffee #0412'],
    ['orbit', 'at orbit in May', 'Orbit Cafe', 'SQ *ORBIT CAFE'],
  ])
    deepEqual(resolveMerchant(phrase, question, namesContext), { label, members: [member] }, phrase)
})

test('a code without vowels stands for the name, a word of a category for none', () => {
  // "Bluefinch" without its vowels is "blfnch", which matches the coded entry once its number is
  // set aside.
  const coded = { ...namesContext, merchants: ['BLFNCH 0423', 'City Food Bank'] }
  deepEqual(resolveMerchant('bluefinch', 'at bluefinch', coded)?.members, ['BLFNCH 0423'])
  for (const phrase of ['charity', 'coffee', 'gas', 'groceries', 'bank']) {
    equal(resolveMerchant(phrase, `spent at ${phrase}`, namesContext), null, phrase)
  }
  // The ledger has "Blue Finch Coffee #0412", but a phrase that carries the number itself finds no
  // merchant.
  equal(resolveMerchant('blue finch #0412', 'blue finch #0412', namesContext), null)
})

test('plural names become singular, other plurals stay', () => {
  // "Groceries" loses nothing, because it is no merchant's name; only "Finches" and the possessive
  // of Uber are reduced.
  equal(
    singularizeMerchantWords("Blue Finches and Uber's groceries", namesContext),
    'Blue Finch and Uber groceries',
  )
})

test('a finished worksheet keeps its merchants and tells them as they were typed', () => {
  const worksheet: Worksheet = {
    metric: 'spend',
    scope: { kind: 'merchant', name: 'Uber', members: ['Uber'] },
    period: { kind: 'all' },
    groupBy: 'none',
    compare: 'none',
    aggregate: 'total',
    sort: 'amount',
    limit: 8,
  }
  // Only the displayed name may take the typed spelling. Were `members` changed to UBER as well,
  // it would no longer hold the ledger's own name.
  const { scope } = applyLedgerSpellings(worksheet, 'UBER in May', namesContext)
  deepEqual(scope, { kind: 'merchant', name: 'UBER', members: ['Uber'] })
})
