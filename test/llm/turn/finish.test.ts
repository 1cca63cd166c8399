/*
 * Checks the last step of an answer: whether its figure may be shown, and what state the next
 * question can go on from. Three tests hand a made-up answer, and sometimes an earlier state,
 * straight to finishAnswer through a small helper. The last one runs a whole conversation while
 * April 2026 is the remembered month. That month is shared between calls, so it has to be set
 * before the questions are asked.
 */
import { deepEqual, equal, match } from 'node:assert/strict'
import { test } from 'node:test'
import { finishAnswer } from '../../../src/llm/turn/finish.ts'
import { createTurn } from '../../../src/llm/turn/turn.ts'
import type { Answer, TurnState } from '../../../src/llm/turn/turn-records.ts'
import { rememberMonth } from '../../../src/payloads/fragments.ts'
import { openHousehold } from '../../budget/query/household.ts'
import { worksheetOf } from '../../budget/query/worksheets.ts'
import { rulesContext } from '../rules-context.ts'
import { converse } from './conversation.ts'

openHousehold()
const rent = worksheetOf({
  scope: { kind: 'category', name: 'Rent/Mortgage' },
  period: { kind: 'month', month: '2026-04' },
})

/**
 * Puts the earlier state into a one-entry history, or leaves the history empty without one. The
 * state handed back is that of the first new turn.
 */
function finish(answer: Answer, last?: TurnState, question = 'rent in April') {
  const history = last ? [{ role: 'assistant' as const, text: '', state: last }] : []
  // The callback has nothing to give but a rejection, so the answer under test is the only source
  // of text.
  const turn = createTurn(rulesContext(), history, question, () => Promise.reject())
  const { path, text, newTurns } = finishAnswer(turn, answer)
  return { path, text, state: newTurns[0].state }
}

test('a figure that nothing stands behind is not shown', () => {
  const { path, state } = finish({ path: 'budget', text: 'You have $321 left.' })
  deepEqual([path, state], ['clarify', { noReferent: true, declined: true }])
  // The same amount passes once the question itself contains it: $321 was brought up by the user,
  // so repeating it claims nothing new.
  equal(
    finish({ path: 'budget', text: '$321 is no figure of mine.' }, undefined, 'is $321 left?').path,
    'budget',
  )
})

test('a worksheet is gone on from only where it says the same as the answer', () => {
  const claims = [{ value: 50, unit: 'money', metric: 'spend', source: 'skill' }] as const
  const state = { query: rent }
  // Strict equality on an object compares identity, so the very worksheet passed in must come
  // back. Its $1,200 is what the text says.
  equal(finish({ path: 'budget', text: 'Rent was $1,200.', state }).state?.query, rent)
  // Here the text says $50 and the claim backs it, so the figure stays, but the rent worksheet
  // says $1,200 and is dropped from the state.
  deepEqual(finish({ path: 'budget', text: 'You spent $50.', claims: [...claims], state }).state, {
    noReferent: true,
    facts: true,
  })
})

test('small talk leaves the last figure to go on from, and a refusal does not', () => {
  equal(finish({ path: 'smalltalk', text: 'You are welcome.' }, { query: rent }).state?.query, rent)
  // A refusal brings its own state, which wins over the rent query from the turn before.
  const refusal: Answer = { path: 'clarify', text: 'No.', state: { noReferent: true, declined: true } }
  deepEqual(finish(refusal, { query: rent }).state, { noReferent: true, declined: true })
})

test('with an older month on screen, an answer tells which month "this month" is', async () => {
  rememberMonth('2026-04')
  // All four questions form one conversation, so the later ones are asked with the earlier answers
  // behind them.
  const [current, previous, named, year] = await converse(
    'How much did I spend this month?',
    'How much did I spend last month?',
    'How much did I spend in March?',
    'How much did I spend this year?',
  )
  // Set to May ahead of the matches, so a failing match cannot leave April remembered.
  rememberMonth('2026-05')
  match(
    current.text,
    /^"This month" here is April 2026, the month on your screen\. You spent \$1,866\.99 in April 2026\./,
  )
  match(
    previous.text,
    /^"Last month" here is March 2026, the month before April 2026 on your screen\. You spent/,
  )
  // A month named outright needs no explanation, so the anchored pattern allows no sentence before
  // "You spent".
  match(named.text, /^You spent .* in March 2026\./)
  match(year.text, /^This ends with April 2026, the month on your screen\. You spent .* to April 2026\./)
})
