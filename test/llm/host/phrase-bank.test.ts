/*
 * Compares the stored phrase banks with the phrases their scripts produce now, and collects the
 * names of those that differ so that a failure lists them all.
 */
import { deepEqual } from 'node:assert/strict'
import { existsSync } from 'node:fs'
import { test } from 'node:test'
import { isDeepStrictEqual } from 'node:util'
import { bankPhrases } from '../../../scripts/bank-phrases.ts'
import { bankNames, bankPath, phraseBank } from '../../../src/llm/host/phrase-bank.ts'

test('each bank holds the phrases that are written for it', () => {
  const old = bankNames.filter((name) => {
    // Those of the notes are made once, when all notes are written.
    if ((name === 'concepts' || name === 'tradeoffs') && !existsSync(bankPath(name))) return false
    const { labels, phrases } = phraseBank(name as 'things')!
    // Labels and phrases are parallel lists, so a changed order counts as a difference too.
    const held = phrases.map((phrase, place) => [labels[place], phrase])
    return !isDeepStrictEqual(held, bankPhrases[name]())
  })
  deepEqual(old, [], 'scripts/banks.ts makes these anew')
})
