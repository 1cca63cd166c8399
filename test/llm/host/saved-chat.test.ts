/*
 * Checks how a chat saved as JSON is read back: text that is unusable as a whole gives null, while
 * broken parts inside a usable chat are dropped one by one. Two small helpers wrap a fragment in
 * the least chat that parses, so a case shows just the piece it is about. Real conversations are
 * also run and sent through the same round trip, to show that nothing they leave behind is lost.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { parseSavedChat } from '../../../src/llm/host/saved-chat.ts'
import { openHousehold } from '../../budget/query/household.ts'
import { worksheetOf } from '../../budget/query/worksheets.ts'
import { converse } from '../turn/conversation.ts'

const query = worksheetOf()

/**
 * The given fields come last in the spread and replace the empty defaults.
 */
const parse = (chat: object) => parseSavedChat(JSON.stringify({ v: 1, history: [], simplified: [], ...chat }))
const stateOf = (state: object) =>
  parse({ history: [{ role: 'assistant', text: '', state }] })?.history[0].state

test('what no longer holds in a saved chat is dropped, and the rest comes back', () => {
  // Another version or a missing list makes the whole chat unusable, even if the JSON itself is
  // sound.
  for (const text of [null, '', '{', '[]', '{"v":2,"history":[],"simplified":[]}', '{"v":1,"history":[]}']) {
    equal(parseSavedChat(text), null)
  }
  const turn = { role: 'user', text: 'hi' }
  deepEqual(
    parse({ history: [turn, { role: 'system', text: '' }, { role: 'user', text: 5 }, null] })?.history,
    [turn],
  )

  deepEqual(stateOf({ query, entities: { merchants: ['Costco'] }, declined: 'yes' }), {
    query,
    entities: { merchants: ['Costco'] },
  })
  deepEqual(stateOf({ combined: [query, query] }), { combined: [query, query] })
  deepEqual(stateOf({ working: '2 × 3 = 6.', workedFrom: 6 }), { working: '2 × 3 = 6.' })
  // One bad query spoils the whole combination, for the remaining one would answer something else.
  deepEqual(stateOf({ combined: [query, { ...query, metric: 'savings' }] }), {})
  // Each case breaks one field of a good query. 'toString' is a name that plain objects inherit,
  // so a bare lookup by kind would find something for it. JSON leaves out a key that is undefined,
  // so the last case is a query without a limit.
  for (const broken of [
    { metric: 'savings' },
    { scope: { kind: 'merchant' } },
    { period: { kind: 'month', month: '2024-1' } },
    { period: { kind: 'toString' } },
    { among: { kind: 'merchant', names: 'Costco' } },
    { share: { names: ['Costco'] } },
    { period: { kind: 'month', month: '2024-13' } },
    { rows: 'loans' },
    { pick: { start: 'first', count: 1 } },
    { limit: undefined },
  ]) {
    // When the query goes, its entities go with it, and noReferent is set in their place. The flag
    // declined does not depend on the query and stays.
    deepEqual(stateOf({ query: { ...query, ...broken }, entities: {}, declined: true }), {
      declined: true,
      noReferent: true,
    })
  }
  // An older release kept readings whose figure was not shown.
  deepEqual(stateOf({ query, entities: {}, unchecked: true, read: { question: '', json: '' } }), {
    noReferent: true,
  })
})

test('a chat that is opened again goes on with all that its answers left behind', async () => {
  openHousehold()
  for (const questions of [
    ['groceries in April by merchant', 'without Cafe Nero', 'the biggest'],
    ['rent in April', 'groceries in April', 'both together'],
    ['What percentage of my spending went to groceries in April?'],
    ['How much did I spend on my Sapphire Card?'],
    ['What did Streamly cost?'],
    ['Which subscriptions got more expensive?'],
    ['Was most of it at Green Basket in April?', 'fees this year'],
    ['What is 15% of 80?'],
  ]) {
    const history = (await converse(...questions)).flatMap(({ newTurns }) => newTurns)
    // The expected turns pass through JSON as well, because keys that are undefined do not survive
    // it.
    deepEqual(parse({ history })?.history, JSON.parse(JSON.stringify(history)), questions.at(-1))
  }
})

test('an open question keeps what it was about, three deep at most', () => {
  const choice = { question: 'at Target', token: '', kind: 'choice', options: [{ label: 'Target', query }] }
  deepEqual(stateOf({ pending: choice }), { pending: choice })
  deepEqual(stateOf({ pending: { ...choice, options: [] } }), {})
  // Builds as many open questions inside each other as depth says, the innermost with an empty
  // state.
  const nested = (depth: number): object => ({
    pending: {
      question: '',
      token: 'x',
      context: { asked: '', answer: '', state: depth > 1 ? nested(depth - 1) : {} },
    },
  })
  deepEqual(stateOf(nested(3)), nested(3))
  // Of four levels three come back, so the deepest question is cut and the outer ones remain.
  deepEqual(JSON.stringify(stateOf(nested(4))).match(/pending/g)?.length, 3)
})

test('shown answers keep their text when something beside it is broken', () => {
  const text = { type: 'text', text: 'No spending.' }
  const chips = [{ key: 'period', label: 'May 2026' }]
  // From these five items four come back. The image part, the bad follow-ups and the bad tool
  // calls go alone, and a missing list of tool calls becomes an empty one. A control that lacks
  // its other fields takes the whole worksheet with it, chips included. The last item has no list
  // as its message and is dropped.
  const items = [
    { type: 'model', message: [text, { type: 'image', text: '' }], stats: { totalMs: 3, followUps: [4] } },
    {
      type: 'model',
      message: [text],
      stats: { toolCalls: [], worksheet: { chips, controls: [{ key: 'period' }] } },
    },
    { type: 'model', message: [text], stats: { toolCalls: [], worksheet: { chips, controls: [] } } },
    { type: 'model', message: [text], stats: { toolCalls: [null, { name: 5 }] } },
    { type: 'model', message: 'text' },
  ]
  deepEqual(parse({ simplified: items })?.simplified, [
    { type: 'model', message: [text], stats: { totalMs: 3, toolCalls: [] } },
    { type: 'model', message: [text], stats: { toolCalls: [] } },
    items[2],
    { type: 'model', message: [text], stats: { toolCalls: [] } },
  ])
})
