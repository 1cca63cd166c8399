/*
 * Checks the comparison of a question with the worksheet that was read from it. checkReading
 * returns one mismatch for each thing the user said that the worksheet does not do, with the field
 * and the words, and refuseMismatch turns one of them into a sentence. The helper lost joins the
 * mismatches into one string, where an empty string means that nothing was lost. Further
 * worksheets can be passed along, and what one of them keeps does not count as lost.
 */
import { deepEqual, equal, match } from 'node:assert/strict'
import { test } from 'node:test'
import type { Scope, Worksheet } from '../../../src/budget/query/worksheet.ts'
import { checkReading, refuseMismatch } from '../../../src/llm/worksheet/reading-check.ts'
import { worksheetOf } from '../../budget/query/worksheets.ts'
import { namesContext as plan } from '../reader/names-context.ts'

process.env.ORVEL_TODAY = '2026-06-18'
const may = { kind: 'month', month: '2026-05' } as const
const april = { kind: 'month', month: '2026-04' } as const
const groceries = { kind: 'category', name: 'Groceries' } as const
/**
 * A merchant scope whose only member is the merchant itself. This matters for 'Uber', which must
 * not be met by a scope on 'Uber Eats'.
 */
const at = (name: string): Scope => ({ kind: 'merchant', name, members: [name] })
const rent = { category: 'Rent/Mortgage', label: 'Rent/Mortgage' }

/** What was not kept, in words; the worksheet is about May unless it says otherwise. */
function lost(question: string, fields: Partial<Worksheet> = {}, also?: Worksheet[]): string {
  // The fields are spread after the period, so a case can replace May with a time of its own.
  const mismatches = checkReading(question, worksheetOf({ period: may, ...fields }), plan, also)
  return mismatches.map(({ field, said }) => `${field}: ${said}`).join('; ')
}

test('a right reading holds', () => {
  // Something said may be kept in another form. April in 'more in May than in April' is met by the
  // comparison with the previous period, and 'average groceries in May' holds with a period from
  // December to May, since an average needs the months before.
  for (const [question, fields] of [
    ['How much did I spend at Target in May?', { scope: at('Target') }],
    ['What did I spend on groceries in May, please?', { scope: groceries }],
    ['groceries at Costco in May', { scope: at('Costco'), category: 'Groceries' }],
    ['my biggest purchases in May', { groupBy: 'transaction', ranked: true }],
    ['Is May my most expensive month?', {}],
    ['Did I spend more in May than in April?', { compare: 'previous' }],
    ['How many subscriptions do I have?', { metric: 'recurring' }],
    ['spending in May without rent', { exclude: [rent] }],
    ['my average month on groceries', { scope: groceries, aggregate: 'average', groupBy: 'month' }],
    [
      'average groceries in May',
      {
        ...{ scope: groceries, aggregate: 'average', groupBy: 'month' },
        period: { kind: 'months', from: '2025-12', to: '2026-05' },
      },
    ],
    ['What did I spend in January 2019?', { period: { kind: 'month', month: '2019-01' } }],
    [
      'How much is on my Travel Visa?',
      { metric: 'balance', scope: { kind: 'account', name: 'Travel Visa' } },
    ],
  ] satisfies [string, Partial<Worksheet>][]) {
    equal(lost(question, fields), '', question)
  }
})

test('whatever the worksheet does not do is found', () => {
  // Each case wants exactly one mismatch. 'März' is not known as a month, so it is reported as a
  // word, in lower case. An exclusion is reported whole: with only rent left out, the loss still
  // reads 'rent and Costco'.
  for (const [question, fields, mismatch] of [
    ['spending in April', {}, 'period: 2026-04'],
    ['Did I spend more in April than in March?', {}, 'period: 2026-04'],
    ['How much did I spend in April, and how much in May?', {}, 'period: 2026-04'],
    ['spending at Costco in May', {}, 'entity: Costco'],
    ['spending at Costco in März', { scope: at('Costco') }, 'words: märz'],
    ['spending at Uber in May', { scope: at('Uber Eats') }, 'entity: Uber'],
    ['groceries at Costco in May', { scope: at('Costco') }, 'entity: Groceries'],
    ['groceries on my Travel Visa in May', { scope: groceries }, 'entity: Travel Visa'],
    ['organic groceries in May', { scope: groceries }, 'words: organic'],
    ['spending in May without rent', {}, 'exclusion: rent'],
    ['spending in May without rent and Costco', { exclude: [rent] }, 'exclusion: rent and Costco'],
  ] satisfies [string, Partial<Worksheet>, string][]) {
    equal(lost(question, fields), mismatch, question)
  }
})

test('a second worksheet may keep the rest', () => {
  // The first worksheet alone loses Target. With a second one for Target, each place is kept by
  // one of the two and nothing is lost.
  equal(lost('spending at Costco and Target in May', { scope: at('Costco') }), 'entity: Target')
  equal(
    lost('spending at Costco and Target in May', { scope: at('Costco') }, [
      worksheetOf({ period: may, scope: at('Target') }),
    ]),
    '',
  )
  equal(lost('spending in April', {}, [worksheetOf({ period: april })]), '')
  // The same thing at another time is still one.
  const always = worksheetOf({ period: { kind: 'all' }, scope: groceries })
  equal(lost('organic groceries', { scope: groceries }, [always]), 'words: organic')
})

test('the refusal names what was lost', () => {
  const refusal = (question: string, fields: Partial<Worksheet> = {}) =>
    refuseMismatch(checkReading(question, worksheetOf({ period: may, ...fields }), plan)[0])
  // The wording follows the field: a name could not be kept, a word could not be used, an
  // exclusion could not be left out.
  match(refusal('spending at Costco in May'), /^I could not keep "Costco" in the answer/)
  match(refusal('organic groceries in May', { scope: groceries }), /^I could not use "organic"/)
  match(refusal('spending in May without rent'), /^I could not leave out "rent"/)
  // A question without words has nothing to lose, whatever the worksheet holds.
  deepEqual(checkReading('', worksheetOf(), plan), [])
})
