/*
 * Checks that changedFields names the fields in which two worksheets differ, comparing them by
 * content.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import type { Worksheet } from '../../../src/budget/query/worksheet.ts'
import { changedFields } from '../../../src/budget/query/worksheet-fields.ts'

const spending: Worksheet = {
  metric: 'spend',
  scope: { kind: 'category', name: 'Travel' },
  period: { kind: 'month', month: '2026-05' },
  groupBy: 'none',
  compare: 'none',
  aggregate: 'total',
  sort: 'amount',
  limit: 8,
}

test('the fields in which two worksheets differ are told, and one that was emptied equals a missing one', () => {
  // The first scope is a new object with equal content, and a field set to undefined counts as
  // absent, so neither is a change. In the second case metric is told before period, though the
  // changes give them the other way round.
  for (const [changes, fields] of [
    [{ scope: { kind: 'category', name: 'Travel' }, rank: undefined, pick: undefined }, []],
    [{ period: { kind: 'month', month: '2026-04' }, metric: 'count' }, ['metric', 'period']],
    [{ scope: { kind: 'all' }, account: 'Travel Visa' }, ['scope', 'account']],
  ] satisfies [Partial<Worksheet>, string[]][])
    deepEqual(changedFields(spending, { ...spending, ...changes }), fields)
})
