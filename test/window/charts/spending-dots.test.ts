/*
 * Checks the dots that draw a month's spending, one column for a day, and the words of the tip
 * over a column. The layout turns money into dots of one unit: filled ones for this month, hollow
 * ones for last month. The tip is then made from that layout, so its tests first build one with
 * the same helper.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { describeDotDay, dotDayLabel } from '../../../src/window/charts/dot-day.ts'
import {
  groupDotCounts,
  layoutSpendingDots,
  type SpendingDotsInput,
} from '../../../src/window/charts/spending-dots.ts'

const day = (...groups: number[]) => groups
/**
 * A finished month without any spending, last month or plan; a test names only what differs.
 */
const layout = (changes: Partial<SpendingDotsInput>) =>
  layoutSpendingDots({
    ...{ width: 700, days: 30, running: false, thisDays: [], lastDays: null, plan: null },
    ...changes,
  })
/**
 * A day's amount is the month's total up to then, so equal days mean that nothing more was spent.
 */
const allDays = (length: number, amount: number) => Array.from({ length }, () => day(amount))

// At 1200 three dots fit side by side and each stands for 20; at 700 two fit, for 50 each. At 100
// the radius shrinks to 1.6 instead.
test('dots are as large as the columns allow, unless each would stand for more money', () => {
  for (const [width, plan, radius, across, unit] of [
    [700, 1000, 4.3, 2, 50],
    [1200, 1000, 4.6, 3, 20],
    [100, 1000, 1.6, 1, 50],
    [700, null, 4.6, 1, 1],
  ]) {
    const made = layout({ width: width!, plan })
    deepEqual([Number(made.radius.toFixed(6)), made.across, made.unit], [radius, across, unit])
  }
})

// Rounding goes by the running sum: 14, 28 and 42 by tens are 1, 3 and 4 dots, so the groups get
// 1, 2 and 1. A group below zero gets none and takes none from the others.
test('the dots of a day come to its total, however it is divided', () => {
  for (const [groups, counts] of [
    [
      [14, 14, 14],
      [1, 2, 1],
    ],
    [
      [4, 4, 4],
      [0, 1, 0],
    ],
    [
      [30, -20, 10],
      [3, 0, 1],
    ],
  ] as const) {
    deepEqual(groupDotCounts(groups, 10), counts)
  }
})

test('last month stands above this one only where it was ahead, and after today by itself', () => {
  const { fills, hollows, cols, radius, unit, across, pitch } = layout({
    width: 720,
    running: true,
    thisDays: [day(500), day(1000)],
    lastDays: allDays(31, 800),
  })
  // With 50 to a dot, 500 and 1000 make 10 and 20 filled dots, and last month's 800 makes 16.
  deepEqual([unit, across, fills.length], [50, 2, 10 + 20])
  const inColumn = (column: number) => hollows.filter(({ x }) => Math.floor(x / pitch) === column)
  // Six places are left above the ten dots of the first day, in rows of two.
  deepEqual(
    inColumn(0).map(({ y, faint }) => [Math.round((196 - y) / 10), faint]),
    [5, 5, 6, 6, 7, 7].map((row) => [row, false]),
  )
  // The second day has 20 filled dots, more than last month's 16, so none stand above.
  deepEqual(inColumn(1), [])
  equal(cols[0].top, inColumn(0).at(-1)!.y - radius)
  deepEqual([inColumn(2).length, inColumn(2)[0]!.y, inColumn(2)[0]!.faint], [16, 196, true])
  // Last month's 31st has no place in a month of 30 days.
  deepEqual([inColumn(29).length, cols.length], [16, 30])
  // A month that is not running shows no hollow dots, though 800 is more than 500.
  equal(layout({ thisDays: allDays(30, 500), lastDays: allDays(31, 800) }).hollows.length, 0)
})

test('a day tells what was spent by then, and by the same day of last month', () => {
  const words = {
    ...{ month: 'September', lastMonth: 'August' },
    texts: { tipSoFar: '{month} so far {amount}', tipBy: '{month} by {date} {amount}' },
    day: (column: number) => dotDayLabel('2026-09', column),
    money: String,
  }
  const texts = {
    ...words.texts,
    tipLastBy: '{month} by {date} {amount}',
    tipWhole: 'all of {month} {amount}',
  }
  const tips = (made: ReturnType<typeof layout>, ...columns: number[]) =>
    columns.map((column) => describeDotDay(made, column, { ...words, texts }))

  const afterLong = layout({ running: true, thisDays: allDays(2, 5), lastDays: allDays(31, 8) })
  // Two days are given, so column 1 is today and reads "so far". Column 30 lies outside the 30
  // days and has no tip.
  deepEqual(tips(afterLong, 0, 1, 2, 30), [
    ['Sep 1', 'September by Sep 1 5', 'August by Sep 1 8'],
    ['Sep 2', 'September so far 5', 'August by Sep 2 8'],
    ['Sep 3', 'August by Sep 3 8'],
    [],
  ])
  // A month that was shorter counts whole, but only once this one has come so far.
  const afterShort = { running: true, days: 31, lastDays: allDays(30, 8) }
  const figuresOfLast = (made: ReturnType<typeof layout>) => tips(made, 30)[0].slice(1)
  deepEqual(figuresOfLast(layout({ ...afterShort, thisDays: allDays(31, 5) })), [
    'September so far 5',
    'all of August 8',
  ])
  deepEqual(figuresOfLast(layout({ ...afterShort, thisDays: allDays(30, 5) })), [])
})
