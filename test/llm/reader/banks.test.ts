/*
 * Measures how well questions are matched to intents by their nearness to a bank of phrases. The
 * first test takes stored vectors from a JSON file and counts right and wrong labels against
 * limits; the second goes through the whole matcher with plain text.
 */
import { deepEqual, equal, ok } from 'node:assert/strict'
import { readFileSync } from 'node:fs'
import { test } from 'node:test'
import { phraseBank, toVectors } from '../../../src/llm/host/phrase-bank.ts'
import { matchIntent, nearestLabel } from '../../../src/llm/reader/banks.ts'
import { namesContext } from './names-context.ts'

type Asked = { question: string; intent: string | null; vector: string }

test('questions that stand in no bank are seldom taken for another kind', () => {
  const asked: Asked[] = JSON.parse(readFileSync(new URL('asked-questions.json', import.meta.url), 'utf8'))
  let right = 0
  const wrong: string[] = []
  for (const { question, intent, vector } of asked) {
    const { label, confidence } = nearestLabel(phraseBank('intent')!, toVectors(vector))
    // A match below "act" counts neither as right nor as wrong, so the two limits below judge
    // confident answers only.
    if (confidence !== 'act') continue
    if (label === intent) right++
    else wrong.push(`${question}: ${label}, not ${intent}`)
  }
  ok(wrong.length <= 3, wrong.join('\n'))
  // Fewer, and the bank would be of little use.
  ok(right > 20, `${right} right`)
})

test('a question of our own is known without a model', async () => {
  const intent = await matchIntent('Is my data really staying on this machine?', namesContext)
  deepEqual([intent?.intent, intent?.confidence], ['app_how', 'act'])
  equal(await matchIntent('Where do the ducks go in winter?', namesContext), null)
})
