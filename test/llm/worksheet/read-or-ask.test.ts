/*
 * Checks readWorksheetOrAsk, which has three outcomes: a worksheet, a question back about a name
 * that the ledger lacks, or null when the text is not a look-up it can read alone. The names come
 * from a fixed context and no ledger is opened, so the tests compare worksheets and not figures.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import type { Worksheet } from '../../../src/budget/query/worksheet.ts'
import { readWorksheetOrAsk } from '../../../src/llm/worksheet/read-or-ask.ts'
import { worksheetOf } from '../../budget/query/worksheets.ts'
import { namesContext as plan } from '../reader/names-context.ts'

process.env.ORVEL_TODAY = '2026-06-18'

/**
 * Null stands both for no reading and for a question back. Tests that must tell these apart call
 * readWorksheetOrAsk themselves.
 */
function worksheetFor(question: string): Worksheet | null {
  const reading = readWorksheetOrAsk(question, plan)
  return reading && 'worksheet' in reading ? reading.worksheet : null
}

test('a question is read with what it leaves out', () => {
  const exclude = [{ category: 'Rent/Mortgage', label: 'Rent/Mortgage' }]
  const period = { kind: 'month', month: '2026-05' } as const
  deepEqual(worksheetFor('spending without rent'), worksheetOf({ exclude }))
  // The month behind 'rent' becomes the period of the worksheet, and the exclusion stays without
  // one.
  deepEqual(worksheetFor('how much did I spend without rent in May'), worksheetOf({ period, exclude }))
})

test('a month left out of a question without a time is left out of the whole history', () => {
  const march = { period: { kind: 'month', month: '2026-03' }, label: 'March 2026' } as const
  // Taking March 2026 out of any other single month would change nothing, so the period has to
  // widen to the whole history for the exclusion to have an effect.
  deepEqual(
    worksheetFor('spending excluding March'),
    worksheetOf({ period: { kind: 'all' }, exclude: [march] }),
  )
})

test('what the ledger lacks is asked about, and the reply can take its place', () => {
  for (const [question, token, kind] of [
    ['How much did I spend in Smarch 2026?', 'Smarch', 'month'],
    ['How much did I spend on my Sapphire card?', 'Sapphire Card', 'account'],
  ] as const) {
    const reading = readWorksheetOrAsk(question, plan)
    // The pending token is the part that a reply can replace. It is the unknown name alone:
    // 'Smarch' without its year, and 'Sapphire Card' with the word card, written with a capital.
    deepEqual(reading && 'clarify' in reading && reading.pending, { token, kind }, question)
  }
})

test('times and the first word of a name that goes on are no unknown names', () => {
  for (const question of ['How much did I spend in Q1?', 'What did I spend on Friday?', 'spending in May']) {
    // Only the metric matters here. If 'Q1' or 'Friday' were taken for an unknown name, the
    // worksheet would be null and the metric undefined.
    equal(worksheetFor(question)?.metric, 'spend', question)
  }
})

test('what is no look-up is left to others', () => {
  equal(readWorksheetOrAsk('How do I import a file?', plan), null)
  equal(readWorksheetOrAsk('and by name?', plan), null)
  // It points at an earlier answer.
  equal(readWorksheetOrAsk('What did I spend in May without that?', plan), null)
})
