/*
 * Checks which follow-ups are offered when a question falls between two intents. A fake embedding
 * runtime, built from the phrase bank's own vectors, replaces the real one before each
 * conversation, and the test removes it when it ends.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { setEmbeddingRuntime } from '../../../src/llm/host/embedding.ts'
import { phraseBank, vectorLength } from '../../../src/llm/host/phrase-bank.ts'
import { openHousehold } from '../../budget/query/household.ts'
import { converse } from './conversation.ts'

openHousehold()

/** Has every text mean something halfway between two kinds of questions. */
function meanBoth(...intents: string[]) {
  const { labels, vectors } = phraseBank('intent')!
  // The vectors lie end to end in one flat array, so label 2 starts at 2 * vectorLength. Each
  // intent must exist in the bank: a missing one gives index -1 and NaN sums.
  const starts = intents.map((intent) => labels.indexOf(intent) * vectorLength)
  const between = Array.from({ length: vectorLength }, (_, place) =>
    starts.reduce((sum, start) => sum + vectors[start + place], 0),
  )
  setEmbeddingRuntime({ embed: async () => between })
}

test('what is offered to be picked is what its label says, whatever other words were asked with', async (t) => {
  // The runtime is shared state, so it is reset even when an assertion fails.
  t.after(() => setEmbeddingRuntime(null))
  for (const [question, intents, offered] of [
    [
      'tell me something about my finances',
      ['spend_breakdown', 'balance'],
      ['where your money went', 'your balances'],
    ],
    // Not the number of visits once more.
    ['how many times was i at the first one', ['count', 'spend_total'], ['how many transactions you have']],
  ] as const) {
    meanBoth(...intents)
    const [{ followUps }] = await converse(question)
    // Sorting copies leaves the readonly rows intact and makes the order of offers irrelevant.
    deepEqual([...followUps].sort(), [...offered].sort(), question)
  }
})
