/*
 * Checks the correction of typing slips in a question, with the names of the ledger at hand, and
 * the replacing of holidays by their months. Each correction is reported with the word as typed
 * and as read. The larger risk is changing a word that was right, so many cases demand that the
 * text comes back untouched.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { fixSpelling } from '../../../src/llm/reader/fix-spelling.ts'
import { namesContext } from './names-context.ts'

/**
 * Keeps the text only; what was changed is checked in the first assertion below.
 */
const mended = (question: string) => fixSpelling(question, namesContext).text

test('slips are mended against the ledger, and each is told as typed and as read', () => {
  deepEqual(fixSpelling('how mch did i spnd on grocries', namesContext), {
    text: 'how much did i spend on groceries',
    fixes: [
      { from: 'mch', to: 'much' },
      { from: 'spnd', to: 'spend' },
      { from: 'grocries', to: 'groceries' },
    ],
  })
  equal(mended('coffe and restaurnts in feburary'), 'coffee and restaurants in february')
  equal(mended('spent in mrach'), 'spent in march')
  equal(mended('all 3 tgt'), 'all 3 together')
  // Without these a true figure would answer another question.
  equal(mended('lrgest purchse at costco yetserday'), 'largest purchase at costco yesterday')
})

test('real words, first names and the names of the ledger stay', () => {
  // Several of these lie one letter from a word that money questions use: "match" from "march",
  // "medals" from "meals", "diner" from "dinner". Mending them would change the question.
  for (const question of [
    'what did shipping cost',
    'did Walter or Charles pay me',
    'did my car payment change',
    'a match in the stadium',
    'how much at Osteria Lina',
    'and at Doutor?',
    'did translation or leasing cost me',
    'where is my data stored',
    'how much did i spend on medals',
    'convert that to yen',
    'show my moves between accounts',
    'how much at the diner',
  ]) {
    equal(mended(question), question)
  }
})

test('a holiday means its month, but not in the name of a shop', () => {
  // The holiday's own preposition stays here, while in the next line, where there is none, the
  // month is moved behind "spending" with an "in".
  equal(mended('spending at christmas'), 'spending at december')
  equal(mended('christmas spending last year'), 'spending in december last year')
  // Christmas Eve is a day and "after christmas" a time beyond it, so the whole month would be
  // wrong for either.
  equal(mended('on christmas eve and after christmas'), 'on christmas eve and after christmas')
  // The dates already say which days are meant, so the holiday is dropped and not turned into a
  // month that would compete with them.
  equal(mended('groceries thanksgiving week, nov 24 to 30'), 'groceries nov 24 to 30')
  const context = { ...namesContext, merchants: ['Christmas Tree Shops'] }
  equal(fixSpelling('spent at Christmas Tree Shops', context).text, 'spent at Christmas Tree Shops')
})
