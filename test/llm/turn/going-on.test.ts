/*
 * Plays short conversations against a shared household ledger and checks the wording of the last
 * answer. Most cases are rows of questions and an expected reply, run through one helper that
 * keeps the final text. Earlier questions in a row matter only for what the last one can pick up
 * from them: a month, a figure, a list or the lack of one. The amounts are tied to the household
 * data, so changing that data changes the expected sentences.
 */
import { equal, match } from 'node:assert/strict'
import { test } from 'node:test'
import { openHousehold } from '../../budget/query/household.ts'
import { converse } from './conversation.ts'

openHousehold()

/**
 * Each call is one conversation, its questions given in order. The `!` relies on at least one
 * answer coming back.
 */
const lastText = async (...questions: string[]) => (await converse(...questions)).at(-1)!.text

test('what names a thing that the ledger lacks gets no figure of another', async () => {
  // The pattern for zorblax is a negative lookahead: it accepts any reply that does not open with
  // "You spent", so the wording may change but a spending figure may not appear.
  for (const [said, answer] of [
    ['how much on groceries in april, prices are nuts', /^You spent \$144 on Groceries in April 2026\.$/],
    ['green basket then corner books, how much on zorblax', /^(?!You spent)/],
    ['we were in seattle, how much on groceries', /^I could not use "seattle"/],
    ['how much on groceries in april, my wife was at Zorblax', /^I could not use "wife zorblax"/],
    ['we flew Skyline last year, how much did the whole trip come to', /^I did not understand that\./],
  ] as const) {
    match(await lastText(said), answer)
  }
  match(
    await lastText('how much on groceries', 'did we rent a car', 'what did that cost'),
    /^My last answer gave no figure/,
  )
})

test('a question that says all it needs goes on from no answer without a figure', async () => {
  // Each row follows the same weekend question. "spending?" must answer for May 2026, which shows
  // that April is not carried over from a question that got no figure.
  for (const [said, answer] of [
    ['just groceries in April', /^You spent \$144 on Groceries in April 2026\./],
    ['spending?', /^You spent \$1,464\.99 in May 2026\./],
    ['income', /came in during May 2026\./],
  ] as const)
    match(await lastText('groceries on weekends in April', said), answer)
})

test('what a follow-up has nothing to work on says so', async () => {
  const ownNumbers = 'Ask about a month, a category or a merchant to see your own numbers.'
  // The first item is the whole conversation, so "by category" is tested as an opening question,
  // with nothing before it.
  for (const [questions, answer] of [
    [
      ['by category'],
      'There is no answer yet to break down. Ask a question first, for example "spending in May 2026", and then "by category" works on it.',
    ],
    [['hi', 'count them'], `My last answer gave no figure, so there is nothing to count. ${ownNumbers}`],
    [
      ['How much went on my Sapphire Card?', 'show them'],
      `My last answer gave no figure, so there is nothing to list. ${ownNumbers}`,
    ],
    [
      ['groceries in April', 'the second one'],
      'My last answer was not a list, so there is no first or last row to pick. Ask to list the rows first, for example "show those transactions", or ask with what and when.',
    ],
  ] as const) {
    equal(await lastText(...questions), answer)
  }
  match(
    await lastText('groceries in April', 'in yen?'),
    /^Orvel keeps this ledger in US Dollar and does not convert /,
  )
})

test('a name alone tells what the shop is, and with anything beside it a figure', async () => {
  // January 3 to May 12 touches five calendar months, hence "in 5 months" although the span is
  // shorter than that.
  const card =
    'Green Basket is a merchant in your ledger in Groceries: 10 charges, $715 in total, between January 3, 2026 and May 12, 2026, in 5 months.'
  for (const question of ['Green Basket', 'What is Green Basket?', 'what is SQ *GREEN BASKET']) {
    equal(await lastText(question), card, question)
  }
  // $289 covers both months: the $144 of April, checked below, leaves $145 for May.
  equal(
    await lastText('Green Basket since April'),
    'You spent $289 at Green Basket from April 2026 to May 2026.',
  )
  // The same bare name that gave the card above gives a figure here, because the question before
  // it supplies April.
  equal(await lastText('groceries in April', 'Green Basket'), 'You spent $144 at Green Basket in April 2026.')
  match(await lastText('What is Zorblax?'), /^I do not know what Zorblax is\. /)
})

test('income, then spending, then "what is left?" is what was kept', async () => {
  // Both income and spending must come first. With spending alone, as below, the same words are
  // answered from the targets instead.
  match(
    await lastText('income in April', 'spending in April', "so what's left?"),
    / more came in than went out during April 2026/,
  )
  match(await lastText('spending in April', "what's left?"), /^No targets are set for April 2026/)
})

test('the plan behind a figure is that of its time', async () => {
  // Three wordings after two figures make six conversations; the message names the pair that
  // failed.
  for (const question of ['vs budget', 'compared to the plan?', 'over budget?']) {
    for (const before of ['groceries in April', 'spending in April']) {
      match(await lastText(before, question), /^No targets are set for April 2026/, `${before} ${question}`)
    }
  }
})

test('"how many transactions" behind a figure are those of the figure', async () => {
  // "is that" ties the count to the two rows behind the figure, while "are imported" asks about
  // the whole ledger even after a figure.
  equal(
    await lastText('groceries in April', 'how many transactions is that?'),
    '2 transactions in Groceries in April 2026.',
  )
  match(await lastText('groceries in April', 'how many transactions are imported?'), / in your ledger, from /)
})

test('where an answer without a figure of the ledger comes from', async () => {
  for (const [before, origin] of [
    [
      'how many transactions are imported?',
      /^That is the count of every row in your ledger, January 1, 2026 to /,
    ],
    ['What is escrow?', /^That answer was written into Orvel/],
  ] as const) {
    match(await lastText(before, 'how did you get that?'), origin)
  }
})
