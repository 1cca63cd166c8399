/*
 * Checks the changes offered below an answer, such as another period or grouping. Each test first
 * asks a question through the helper ask, which returns the answer, the history after it and the
 * controls. The option picked is then sent back with that history, as its text together with its
 * edit. The tests cover which options are offered, that each leads to a new figure, and that an
 * edit which was not offered is ignored.
 */
import { deepEqual, equal, notEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { answerChatTurn } from '../../../src/llm/turn/answer-turn.ts'
import type { ChatTurn } from '../../../src/llm/turn/turn-records.ts'
import { openHousehold } from '../../budget/query/household.ts'
import { rulesContext } from '../rules-context.ts'

openHousehold()

async function ask(question: string) {
  // The question starts with no history. The history built next puts the user's turn before the
  // new turns of the answer, so that a later call sees the whole exchange. An answer without a
  // worksheet has no controls and gives an empty list.
  const answer = await answerChatTurn(rulesContext(), [], question)
  const history: ChatTurn[] = [{ role: 'user', text: question }, ...answer.newTurns]
  return { answer, history, controls: answer.worksheet?.controls ?? [] }
}

test('below an answer stand the changes that it can take', async () => {
  for (const [question, offered] of [
    [
      'How much did I spend on groceries in April?',
      {
        measure: ['the count', 'the average', 'the biggest', 'the smallest'],
        period: [...['May 2026', 'March 2026', 'February 2026', 'January 2026'], 'January 2026 to May 2026'],
        scope: ['on Checking', 'on Visa'],
        grouping: ['by account', 'by month', 'the rows'],
        compare: ['with the month before', 'with the average month'],
      },
    ],
    // Only in April did anybody fly, and paid it with one card.
    ['How much did I spend on flights in April?', { grouping: ['by month', 'the rows'] }],
    ['What are my balances?', {}],
  ] as const) {
    const { controls } = await ask(question)
    const labels = controls.map(({ key, options }) => [key, options.map(({ label }) => label)])
    const wanted = Object.fromEntries(labels)
    // Only the keys listed for a question are compared, each with all its labels in order. An
    // empty object is handled below and demands that there are no controls.
    for (const [key, each] of Object.entries(offered)) deepEqual(wanted[key], each, `${question} ${key}`)
    if (Object.keys(offered).length === 0) deepEqual(wanted, {})
  }
})

test('each change that is offered is answered with another figure', async () => {
  for (const question of [
    'How much did I spend in April?',
    'Spending in April by category',
    'Which month did I spend the most in?',
    'Spending in April without rent',
    'How many purchases did I make in April?',
    'What was my savings rate in April?',
  ]) {
    const { answer, history, controls } = await ask(question)
    notEqual(controls.length, 0, question)
    // Here ask is the text that belongs to the option and hides the helper of the same name. Every
    // option starts from the same history, so one change does not build on another.
    for (const { label, ask, edit } of controls.flatMap(({ options }) => options)) {
      const { path, text, tables, results, trail } = await answerChatTurn(rulesContext(), history, ask, edit)
      const about = `${question} ${label}: ${text}`
      // The last step of the trail shows that the edit itself was carried out. Without this check,
      // an answer got by reading the option's text would pass as well.
      equal(trail.at(-1), `pickedChange › ${edit.op}`, about)
      deepEqual([path, results?.[0].empty], ['query', false], about)
      // Text and tables are compared together, because a change of grouping may show only in the
      // tables.
      notEqual(text + tables, answer.text + answer.tables, about)
    }
  }
})

test('a change that was never offered is not made: the question is read', async () => {
  const { history } = await ask('How much did I spend on groceries in April?')
  const query = { metric: 'spend', period: null }
  // Two objects that match no offered change, then a string, a number and null. With each of them
  // the words 'And in March?' must be read as usual: groceries come from the history, March from
  // the question, which gives $143.
  for (const edit of [{ op: 'delta', query }, { op: 'setPeriod' }, 'period', 1, null]) {
    const { text, trail } = await answerChatTurn(rulesContext(), history, 'And in March?', edit)
    deepEqual(
      [text, trail.at(-1)?.startsWith('picked')],
      ['You spent $143 on Groceries in March 2026.', false],
    )
  }
})
