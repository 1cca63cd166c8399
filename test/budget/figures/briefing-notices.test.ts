/*
 * Checks which notices a month's briefing gives and how they are worded. The briefing of an empty
 * ledger is the base, and each case lays over it only the fields that it is about. The figures are
 * therefore made up here, not worked out from charges; `briefing.test.ts` covers that side.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { type MonthBriefing, monthBriefing } from '../../../src/budget/figures/briefing.ts'
import { briefingNotices } from '../../../src/budget/figures/briefing-notices.ts'
import { openFreshLedger } from '../fresh-ledger.ts'

// Has to come before `monthBriefing` below, which runs while the module loads.
process.env.ORVEL_TODAY = '2026-06-10'
openFreshLedger()

const quiet = monthBriefing('2026-06', null)
/**
 * With 100 spent both in all and by the same day, a case's `spent` reads as a percentage: 130 is
 * up 30%.
 */
const previous = {
  ...{ month: '2026-05', monthLabel: 'May 2026', spent: 100, spentSameDay: 100, isComparable: true },
  ...{ least: 100, most: 100 },
}
const typical = { months: 5, spent: 100, spentSameDay: 100 }
const mover = {
  ...{ name: 'Shopping', now: 30, before: 0, delta: 30, change: 30, most: 0 },
  ...{ usual: null, largest: 15, merchants: [] },
}
/**
 * The second step begins in June 2026, the month of the briefing, and so counts as a fresh change
 * of price.
 */
const stream = {
  ...{ merchant: 'Streamly', amount: 12, monthly: 12, cadence: 'monthly', periodDays: 30, count: 6 },
  ...{ firstDate: '2026-01-05', dueOn: [], lastDate: '2026-06-05', nextDate: '2026-07-05' },
  ...{ usual: 10, isPeak: false, category: 'Streaming', provisional: false },
  steps: [
    { price: 10, since: '2026-01-05' },
    { price: 12, since: '2026-06-05' },
  ],
}
const over = ['Dining', 'Fuel', 'Fun'].map((name) => ({ name, planned: 50, spent: 80 }))

/**
 * Fields are replaced whole, not merged: a case that changes one part of `previous` has to spread
 * the rest itself.
 */
const noticesOf = (changes: Partial<MonthBriefing>) => briefingNotices({ ...quiet, ...changes }, '2026-06-10')

test('the three most pressing kinds are told, each in one sentence', () => {
  const notices = noticesOf({
    duplicates: [{ merchant: 'Diner', amount: 12.5, dates: ['2026-06-03', '2026-06-05'] }],
    streams: [stream],
    plan: { planned: 150, over },
    typical,
    previous,
    movers: [mover],
  })
  // The comparison with May and the group that grew are handed in too, but three notices are the
  // limit and these come first.
  deepEqual(
    notices.map(({ title, body }) => `${title}: ${body}`),
    [
      'Diner charged twice: $12.50 on Jun 3 and again on Jun 5.',
      'Streamly went up: $10 to $12 a month.',
      'Dining is past its target: $80 against $50 planned, and 2 more.',
    ],
  )
})

test('a Japanese window is told in Japanese, by the names that it gives the categories', () => {
  const plan = {
    planned: 50,
    over: [{ name: 'Groceries', planned: 50, spent: 80 }],
  }
  const briefing = {
    ...quiet,
    plan,
    upcoming: [{ ...stream, nextDate: '2026-06-12', lastDate: '2026-05-12' }],
  }
  // Titles and bodies are Japanese, while `ask` stays English, because the chat is asked in
  // English.
  deepEqual(
    briefingNotices(briefing, '2026-06-10', 'ja').map(({ title, body, ask }) => [title, body, ask]),
    [
      ['「食料品」が予算を超過', '予算$50に対して$80です。', 'Which categories are over plan in June 2026?'],
      ['Streamlyの支払いが6月12日ごろ', '毎月$12、前回は5月12日でした。', 'Show Streamly by month'],
    ],
  )
})

test('a month is up or down where the change is worth a word', () => {
  const titleOf = (spent: number, changes: Partial<MonthBriefing> = {}) =>
    noticesOf({ spent, previous, ...changes })[0]?.title
  // 250 against 100 is still told in percent, 300 as a multiple.
  for (const [spent, change] of [
    [300, 'up 3 times'],
    [350, 'up 3.5 times'],
    [250, 'up 150%'],
    [130, 'up 30%'],
    [70, 'down 30%'],
  ] as const) {
    equal(titleOf(spent), `June 2026 is ${change}`)
  }
  // A rise of 12% is too small to tell.
  equal(titleOf(112), undefined)
  // The same 130 that was told above is silent once the months cannot be compared.
  equal(titleOf(130, { previous: { ...previous, isComparable: false } }), undefined)
  // May was the odd one.
  equal(titleOf(130, { typical: { months: 5, spent: 500, spentSameDay: 125 } }), undefined)
  const [{ body }] = noticesOf({
    inProgress: false,
    spent: 300,
    previous,
    movers: [{ ...mover, delta: -9, change: -9 }, mover],
  })
  equal(body, '$300 against $100 in May 2026, mostly Shopping.')
})

test('a group runs ahead when, its largest charge aside, it is half as much again as before and as usual', () => {
  // `spent` equals the month before, so that no change of the whole month takes the first place.
  // `usual` is set last and wins over one in `changes`.
  const kindOf = (changes: Partial<typeof mover>, usual: number | null = null, day = 10) =>
    noticesOf({ day, spent: 100, previous, movers: [{ ...mover, ...changes, usual }] })[0]?.kind
  // Without its largest charge of 15, 15 of the 30 are left, against nothing before.
  equal(kindOf({}), 'pace')
  equal(kindOf({ now: 4, largest: 1 }), undefined, 'too little of a month')
  // Without a largest charge of 25, only 5 are left.
  equal(kindOf({ largest: 25 }), undefined)
  // Half as much again as 11 is 16.5, more than the 15 that are left. The next two cases put the
  // same 11 into `most` and `usual`.
  equal(kindOf({ before: 11 }), undefined)
  equal(kindOf({ most: 11 }), undefined)
  equal(kindOf({}, 11), undefined)
  // On the 6th it is too early to say what is told on the 10th.
  equal(kindOf({}, null, 6), undefined)
})

test('what is due within ten days is told, and a price only in the month in which it moved', () => {
  const kindsOf = (changes: Partial<MonthBriefing>) => noticesOf(changes).map(({ kind }) => kind)
  deepEqual(kindsOf({ upcoming: [{ ...stream, nextDate: '2026-06-10' }] }), ['renewal'])
  // The 21st is eleven days away. Today itself, in the case above, still counts.
  deepEqual(kindsOf({ upcoming: [{ ...stream, nextDate: '2026-06-21' }] }), [])
  // Due in two days, but a weekly charge is not announced.
  deepEqual(kindsOf({ upcoming: [{ ...stream, nextDate: '2026-06-12', cadence: 'weekly' }] }), [])
  const [price, newPrice] = stream.steps
  deepEqual(kindsOf({ streams: [stream] }), ['price'])
  // The same rise, dated to May, is no news in June.
  deepEqual(kindsOf({ streams: [{ ...stream, steps: [price, { ...newPrice, since: '2026-05-05' }] }] }), [])
  // A power bill is another one each month. Only one above all those of a year is news.
  deepEqual(kindsOf({ streams: [{ ...stream, steps: null }] }), [])
  deepEqual(kindsOf({ streams: [{ ...stream, steps: null, isPeak: true }] }), ['price'])
})
