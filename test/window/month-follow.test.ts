import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { advanceShownMonth, followAfterPick, initialMonthFollow } from '../../src/window/month-follow.ts'

test('the page opens on the month it follows only when that month is the newest that can be shown', () => {
  for (const [shown, today, months, followed] of [
    ['2026-04', '2026-04-02', ['2026-04', '2026-03'], '2026-04'],
    ['2026-03', '2026-04-02', ['2026-03', '2026-02'], '2026-03'],
    ['2025-12', '2026-01-01', ['2025-12'], '2025-12'],
    // A row that is dated ahead changes nothing.
    ['2026-03', '2026-04-02', ['2026-07', '2026-03'], '2026-03'],
    // The current month has rows already, so who looks at the last one wants to.
    ['2026-03', '2026-04-02', ['2026-04', '2026-03'], null],
    ['2026-02', '2026-04-02', ['2026-02'], null],
    ['2026-03', '2026-04-02', [], null],
  ] as const) {
    equal(initialMonthFollow(shown, today, months), followed, `${shown} on ${today}`)
  }
})

test('the shown month moves on with the calendar and the first rows of a new month, unless one was picked', () => {
  for (const [shown, followed, today, months, then] of [
    ['2026-03', '2026-03', '2026-04-02', ['2026-03', '2026-02'], ['2026-03', '2026-03']],
    ['2026-03', '2026-03', '2026-04-02', ['2026-04', '2026-03'], ['2026-04', '2026-04']],
    // Rows dated later than today's month pull nobody there.
    ['2026-03', '2026-03', '2026-04-02', ['2026-07', '2026-03'], ['2026-03', '2026-03']],
    ['2026-03', '2026-03', '2026-04-02', ['2026-07', '2026-04', '2026-03'], ['2026-04', '2026-04']],
    ['2026-01', null, '2026-04-02', ['2026-04', '2026-01'], ['2026-01', null]],
    ['2026-03', null, '2026-04-02', ['2026-04', '2026-03'], ['2026-03', null]],
    ['2026-04', null, '2026-04-02', [], ['2026-04', '2026-04']],
  ] as const) {
    deepEqual(Object.values(advanceShownMonth(shown, followed, today, months)), then, `${shown} on ${today}`)
  }
  equal(followAfterPick('2026-04', '2026-04-30'), '2026-04')
  equal(followAfterPick('2026-03', '2026-04-01'), null)
})
