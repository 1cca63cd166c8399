/*
 * Tests that no word that matters is passed over in silence: it changes the figure, is mentioned
 * in the answer, or keeps a figure from being given. The cases run through one helper that holds a
 * conversation and judges its end. Earlier questions are there to set the scene for the last one.
 */
import { match } from 'node:assert/strict'
import { test } from 'node:test'
import { openHousehold } from '../../budget/query/household.ts'
import { converse } from './conversation.ts'

openHousehold()

/**
 * Takes the questions and the pattern as one tuple. Just the last answer is matched, so an earlier
 * one could go wrong unnoticed. The list must not be empty, and a failure shows the whole
 * conversation.
 */
async function tells(...[questions, answer]: readonly [questions: readonly string[], answer: RegExp]) {
  match((await converse(...questions)).at(-1)!.text, answer, questions.join(' || '))
}

test('each word that says which figure is meant has its part in it', async () => {
  // "Each time" asks for an average per transaction, "how often" for a number of them, and "since
  // payday" for a time. In the follow-ups the shop is kept while the time or the measure changes.
  for (const [questions, answer] of [
    [['what do I spend at Green Basket each time'], /^\$71\.50 per transaction on average/],
    [['what do I usually spend at Green Basket in one go'], /^\$71\.50 per transaction on average/],
    [['what do I pay at Green Basket normally, for one shopping?'], /^\$71\.50 per transaction on average/],
    [['How often am I at Green Basket, per month roughly'], /^[\d.]+ transactions a month on average/],
    [
      ['Green Basket or Corner Books, where do I go more often?'],
      /at 2 merchants: \d+ at Green Basket and \d+ at Corner Books\.$/,
    ],
    [['So how much is Streamly?'], /^Streamly charges \$15\.49 a month/],
    [['how much have I spent since payday'], /^You spent \$\S+ in May 2026\./],
    [['What did I pay the bank in April?'], /^You paid \$3 in fees in April 2026\./],
    [
      ['When did I last go to Corner Books?', 'what did I pay'],
      /^The latest charge .* \$100 on May 15, 2026/,
    ],
    [
      ['When did I last go to Corner Books?', 'and in all of April?'],
      /^You spent \$80 at Corner Books in April 2026\./,
    ],
    [['How much was Streamly in April?', 'average?'], /^\$15\.49 a month on average/],
    [['How much did I pay for the car loan in May?', 'when is the next payment'], /^Oxbow Auto is due/],
  ] as const) {
    await tells(questions, answer)
  }
})

test('a longer name than the ledger has is told by the shorter one, and says so', async () => {
  await tells(
    ['How much did I spend at Green Basket Optical in April?'],
    /^There is no merchant called "Green Basket Optical" in your ledger, so this is all of Green Basket\. You spent \$144 /,
  )
  // Capital letters throughout must not make "In April" a part of the shop's name, which would
  // bring up the sentence about a longer name.
  await tells(['How Much At Green Basket In April'], /^You spent \$144 /)
})

test('where a word points at what nobody told, no figure of something else is given', async () => {
  for (const questions of [
    ['How much did I spend in April?', 'How much do we put aside there each month?'],
    ["What's in checking?", 'When does that get paid?'],
    ["What's in checking?", 'And my Visa?', 'Both, minus the card'],
    ['Should I shop less at Green Basket?', 'And the month before that?'],
  ] as const) {
    // These four openings ask back or decline, so an answer that starts with a sum fails.
    await tells(questions, /^(?:I did not understand|My last answer|I still need|There is no)/)
  }
})
