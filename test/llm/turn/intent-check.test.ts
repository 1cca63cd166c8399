/*
 * Tests that a computed figure is told when its worksheet fits the question, and withheld when it
 * does not. The worksheet is written by hand and run on the household's ledger, and its result
 * goes to checkIntent with a turn made from the question. So a question can be paired with a
 * worksheet that does not fit it.
 */
import { equal, match } from 'node:assert/strict'
import { test } from 'node:test'
import type { Worksheet } from '../../../src/budget/query/worksheet.ts'
import { checkIntent } from '../../../src/llm/turn/intent-check.ts'
import { createTurn } from '../../../src/llm/turn/turn.ts'
import type { Answer, TurnState } from '../../../src/llm/turn/turn-records.ts'
import { runWorksheet } from '../../../src/llm/worksheet/run-worksheet.ts'
import { openHousehold } from '../../budget/query/household.ts'
import { worksheetOf } from '../../budget/query/worksheets.ts'
import { rulesContext } from '../rules-context.ts'

openHousehold()
const april: Partial<Worksheet> = { period: { kind: 'month', month: '2026-04' } }

/** What the check makes of a worksheet that answers a question. */
function check(question: string, fields: Partial<Worksheet>, last?: TurnState): Answer {
  // One context serves both the turn and the query, so the question and the figure belong to the
  // same ledger.
  const context = rulesContext()
  const history = last ? [{ role: 'assistant' as const, text: '', state: last }] : []
  // Asking anew is made to reject, so the check has to decide from the question, the history and
  // the result it is given.
  const turn = createTurn(context, history, question, () => Promise.reject())
  return checkIntent(turn, runWorksheet(worksheetOf(fields), context.runQuery))
}

test('a figure that answers the question passes', () => {
  const answer = check('What did I spend on groceries in April?', {
    ...april,
    scope: { kind: 'category', name: 'Groceries' },
  })
  equal(answer.path, 'query')
})

test('any difference withholds the figure, and leaves nothing to go on from', () => {
  for (const [question, fields] of [
    ['What did I spend in March?', april],
    ['How much did I spend at Corner Books in April?', april],
    ['What did I spend on blue pottery in April?', april],
  ] as const) {
    // The turn before holds an April query. Without it, an undefined query in the new state would
    // not show that the old one is dropped as well.
    const { path, text, results, state } = check(question, fields, { query: worksheetOf(april) })
    equal(path, 'clarify', question)
    // Three leaks are looked for at once: a dollar amount in the text, a results field, and a
    // query that a follow-up could build on.
    equal(/\$\d/.test(text) || results !== undefined || state?.query !== undefined, false, text)
  }
})

test('who picks an option has read what it counts', () => {
  const query = worksheetOf(april)
  const context = rulesContext()
  const pending = {
    question: '',
    token: '',
    kind: 'choice' as const,
    options: [{ label: 'All of it', query }],
  }
  const history = [{ role: 'assistant' as const, text: '', state: { pending } }]
  // The reply names March while the option counts April. The same mismatch is withheld in the test
  // above, but here a pending choice offered this very worksheet, so its figure is told.
  const turn = createTurn(context, history, 'yes, in March', () => Promise.reject())
  match(checkIntent(turn, runWorksheet(query, context.runQuery)).text, /^You spent/)
})
