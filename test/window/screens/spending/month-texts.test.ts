/*
 * Checks the words around the month's spending: the comparison with the month before, the
 * description of the dots, and the notes on rows that are not settled. A small builder makes the
 * month that all three texts are given, and the tests change just what a sentence depends on.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import type { MonthOverview } from '../../../../src/payloads/month-overview.ts'
import {
  comparedText,
  dotsDescription,
  monthNotes,
} from '../../../../src/window/screens/spending/month-texts.ts'

const none = { count: 0, amount: 0 }

/** September, of which 100.30 are planned, with what a test changes about it. */
function overview({ spent = 0, day = 19, last = null as null | [day: number, amount: number] } = {}) {
  // Without a last month this stays null and no comparison is made. Otherwise the sign decides the
  // wording: 90 against 100.5 gives -10.5, which reads as $10.50 less.
  const lastMonth = last && { month: '2026-08', day: last[0], amount: last[1], difference: spent - last[1] }
  // Just part of a month is filled in, and the cast hides that from the compiler. A text that
  // begins to read another field finds it undefined here.
  return {
    month: '2026-09',
    figures: { spent, day, planned: 100.3, hasPlan: true, wholePlan: 100.3, isRunning: true },
    pace: {
      ...{ running: true, lastMonthByNow: lastMonth },
      dots: { lastMonth: lastMonth && { month: '2026-08', days: [] } },
    },
    ...{ scheduled: none, pending: none, unpairedCards: none },
  } as unknown as MonthOverview
}

test('the month is held against the same day of the last, or all of a shorter one', () => {
  for (const [spent, day, last, text] of [
    [90, 19, [19, 100.5], '$10.50 less than by this day in August'],
    [90, 19, [19, 60], '$30.00 more than by this day in August'],
    [90, 19, [19, 90], 'The same as by this day in August'],
    [90, 30, [29, 60], '$30.00 more than in all of August'],
    [90, 30, null, null],
  ] as const) {
    const month = overview({ spent, day, last: last && [...last] })
    equal(comparedText(month), text)
  }
})

test('the dots are put into words', () => {
  const describe = (month: MonthOverview) => dotsDescription(month, '$5')
  const start = 'Running total of September spending by day, coloured by category'
  const end = 'One dot for every $5. The plan is $100.30.'
  equal(
    describe(overview({ spent: 90, last: [19, 60] })),
    `${start}. By day 19: $90.00. August by the same day, as hollow dots: $60.00. ${end}`,
  )
  equal(describe(overview({ spent: 90 })), `${start}. By day 19: $90.00. ${end}`)
})

test('notes tell what is not counted yet, and what may still go', () => {
  const notes = (changes: Partial<MonthOverview>) => monthNotes({ ...overview(), ...changes })
  const pending = "Your bank's app may leave"
  const cancelled = 'Your bank may have cancelled'
  deepEqual(notes({}), [])
  // A stale count alone says nothing: with no pending charge there is no pending note to add it
  // to.
  deepEqual(notes({ scheduled: { count: 2, amount: 12 }, pendingStale: { count: 1, days: 6 } }), [
    '2 transactions are dated after today, $12.00. Not counted until then.',
  ])
  deepEqual(notes({ pending: { count: 1, amount: 5 }, pendingStale: { count: 1, days: 6 } }), [
    `Includes 1 pending charge, $5.00. ${pending} it out until it posts. It has been pending for 6 days. ${cancelled} it.`,
  ])
  // One stale charge out of three is told apart from the rest, while a sole pending charge is
  // simply called "it".
  deepEqual(notes({ pending: { count: 3, amount: 5 }, pendingStale: { count: 1, days: 6 } }), [
    `Includes 3 pending charges, $5.00. ${pending} them out until they post. 1 of them has been pending for 6 days or more. ${cancelled} it.`,
  ])
})
