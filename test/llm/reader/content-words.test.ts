/*
 * Checks which words of a question remain once amounts, dates, question words and whatever was
 * already read are taken away. The later functions narrow the result of a reading: one leaves out
 * words that the scope explains, the other also gets the names of the ledger. Whatever is left
 * over is something the reading did not account for.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { contentWords, unexplainedWords, wordsBeyondScope } from '../../../src/llm/reader/content-words.ts'
import type { ScopeReading } from '../../../src/llm/reader/scope.ts'
import { namesContext } from './names-context.ts'

test('amounts, dates and the words of a question are no content', () => {
  // The possessive ending goes, but the word keeps its capital.
  deepEqual(contentWords("What's Costco's total for $1,234.56 on 2026-03-01?"), ['Costco'])
  deepEqual(contentWords('the 3rd of may 2025'), [])
})

test('what was read explains its own words, in either number and however they are spelled', () => {
  const shop: ScopeReading = { scope: { kind: 'merchant', name: "Trader Joe's", members: ["Trader Joe's"] } }
  const cafe = { scope: { kind: 'merchant', name: 'Café Müller' } } as const
  const category = { scope: { kind: 'category', name: 'Groceries' } } as const
  // The comparison overlooks apostrophes here, and accents in the next line, where "cafe muller"
  // is covered by "Café Müller" and only "lowes" is left.
  deepEqual(wordsBeyondScope('how much at trader joes', shop), [])
  deepEqual(wordsBeyondScope('how much at cafe muller and lowes', cafe), ['lowes'])
  deepEqual(wordsBeyondScope('organic groceries since March', category), ['organic'])
})

test('a thing that nothing explains stays, all other words of a question go', () => {
  const all = { scope: { kind: 'all' } } as const
  // With a scope of everything, nothing in the scope can explain a word. "Pottery" therefore
  // stays, while "tracking", "anywhere" and "dropping" must count as ordinary words of a question.
  for (const [question, words] of [
    ['how much did I spend on pottery last month', ['pottery']],
    ['what was I charged since we started tracking', []],
    ['where did we go over anywhere in June', []],
    ['which subscriptions are we dropping', []],
  ] as const) {
    deepEqual(unexplainedWords(question, all, namesContext), words, question)
  }
})
