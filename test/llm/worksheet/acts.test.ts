/*
 * Checks that common follow-up wordings are given their act with certainty, and that a wording
 * which fits none gives null.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { classifyAct } from '../../../src/llm/worksheet/acts.ts'

test('usual follow-ups find their act without a model', async () => {
  for (const [followUp, act] of [
    ['How did you get that?', 'origin'],
    ['Are you sure?', 'verify'],
    ['How many were there?', 'count'],
    ['Average purchase', 'average'],
    ['per week', 'grain'],
    ['And in June?', 'delta'],
    ['What is a credit score?', 'new'],
  ]) {
    // The result may be null, so the optional access turns a missed wording into a failed
    // comparison that names it.
    const reading = await classifyAct(followUp)
    equal(reading?.act, act, followUp)
    equal(reading?.sure, true, followUp)
  }
  // Sharing words such as "pay for it" with a question about money is not enough for an act.
  equal(await classifyAct('Did the ducks pay for it?'), null)
})
