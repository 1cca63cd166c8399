/*
 * Checks the last step, where a worksheet becomes an answer. runWorksheet is handed the function
 * that computes the figures and returns the text, the tables and the state that a follow-up builds
 * on. checkWorksheet judges a combination of fields without computing anything and returns the
 * reason for a refusal, or null. The tests follow an answer, the two ways of declining and the
 * refusals in turn.
 */
import { deepEqual, equal, match } from 'node:assert/strict'
import { test } from 'node:test'
import { answerQueryWithClaims } from '../../../src/budget/query/answer.ts'
import type { Worksheet } from '../../../src/budget/query/worksheet.ts'
import { checkWorksheet, runWorksheet } from '../../../src/llm/worksheet/run-worksheet.ts'
import { openHousehold } from '../../budget/query/household.ts'
import { worksheetOf } from '../../budget/query/worksheets.ts'

openHousehold()
const april = worksheetOf({ period: { kind: 'month', month: '2026-04' } })

test('an answer tells the figure and leaves behind what was asked', () => {
  const answer = runWorksheet({ ...april, groupBy: 'merchant' }, answerQueryWithClaims)
  equal(answer.path, 'query')
  match(answer.text, /\$1,200/)
  match(answer.tables!, /Hill Street Homes/)
  // The state holds the whole worksheet, grouping included, and the top row by name, so that a
  // follow-up can change the one or point at the other.
  deepEqual(answer.state?.query, { ...april, groupBy: 'merchant' })
  equal(answer.state?.entities?.top?.name, 'Hill Street Homes')
  equal(answer.results?.length, 1)
})

test('a refusal leaves no question behind, and what this ledger lacks does', () => {
  const balance = worksheetOf({ metric: 'balance', compare: 'previous' })
  // A balance cannot be compared with an earlier one, so no query is kept for a follow-up to build
  // on. A month before the first import is a sound question without data: its query stays, and a
  // follow-up can change just the month.
  deepEqual(runWorksheet(balance, answerQueryWithClaims).state, { declined: true, noReferent: true })
  const tooEarly = worksheetOf({ period: { kind: 'month', month: '2019-01' } })
  const answer = runWorksheet(tooEarly, answerQueryWithClaims)
  match(answer.text, /Nothing is imported for January 2019/)
  deepEqual(answer.state, { query: tooEarly, declined: true })
})

test('a worksheet that means nothing is refused with its first reason', () => {
  const merchant = { kind: 'merchant', name: 'Costco' } as const
  // The order of the checks counts. The first case breaks two rules, and the second shows that
  // income against a plan is refused by itself, so the reason about refunds must come before it.
  for (const [fields, reason] of [
    [{ metric: 'income', rows: 'refunds', compare: 'plan' }, /^Refunds are read/],
    [{ metric: 'income', compare: 'plan' }, /^A plan target is set per category for spending/],
    [{ metric: 'net', share: { parts: [{ scope: merchant }] } }, /^A share works/],
    [{ metric: 'remaining', scope: merchant }, /^A plan target is set per category, so/],
    [
      { scope: { kind: 'account', name: 'Visa' }, account: 'Checking' },
      /^Orvel reads one account at a time: Visa and Checking/,
    ],
    [{ metric: 'balance', groupBy: 'month' }, /^A balance is today's figure/],
    [{ metric: 'recurring', aggregate: 'average' }, /^Repeating charges are listed/],
    [{ newMerchants: true, latest: true }, /^New merchants are listed/],
    [{ aggregate: 'average', compare: 'plan', groupBy: 'month' }, /^An average or a ranking/],
  ] satisfies [Partial<Worksheet>, RegExp][]) {
    // An accepted worksheet gives null, which becomes an empty string here and matches none of the
    // patterns.
    match(checkWorksheet(worksheetOf(fields)) ?? '', reason)
  }
  equal(checkWorksheet(worksheetOf({ metric: 'balance', groupBy: 'account' })), null)
  // The account is named twice but only differs in case, so it counts as one account, unlike Visa
  // and Checking above.
  equal(checkWorksheet(worksheetOf({ scope: { kind: 'account', name: 'Visa' }, account: 'visa' })), null)
})
