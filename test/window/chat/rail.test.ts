/*
 * Checks the small rules behind the chat rail, which need no browser. The rail's state comes from
 * folding a list of events, and the other rules turn a text, a number or a screen into what is
 * shown. The interface language is shared state, so the test that changes it sets it back.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { isFigureText, isTotalLabel } from '../../../src/window/chat/cell-texts.ts'
import { formatDuration } from '../../../src/window/chat/duration.ts'
import { followsOn } from '../../../src/window/chat/follow-end.ts'
import { ghostText, shownGhost, takenGhost } from '../../../src/window/chat/ghost.ts'
import { firstRail, nextRail, type RailEvent } from '../../../src/window/chat/rail.ts'
import type { ScreenContext } from '../../../src/window/chat/screen-context.ts'
import { startersForContext } from '../../../src/window/chat/starters.ts'
import { withoutUnfinishedEnd } from '../../../src/window/chat/unfinished-text.ts'
import { setUiLanguage } from '../../../src/window/texts/ui-language.ts'

test('the chat opens with the first rows and folds with the last, and else stays as it was left', () => {
  const rows = { hasRows: true }
  const none = { hasRows: false }
  const help = { isHelpOpen: true }
  const noHelp = { isHelpOpen: false }
  const narrow = { isNarrow: true }
  // Each case names the expected end first, then the events that lead there from the first state.
  const cases: [isOpen: boolean, ...RailEvent[]][] = [
    [false, none],
    [true, none, rows],
    [false, none, rows, none],
    [true, none, 'toggle', none],
    [false, rows, 'toggle', rows],
    [false, rows, narrow],
    [true, rows, narrow, 'open'],
    // It would cover what has come.
    [false, narrow, rows],
    [true, narrow, { isNarrow: false }, rows],
    [false, rows, help],
    [true, rows, help, help, noHelp, noHelp],
    // Opened beside Help it is there the next time, and after Help it is as before.
    [false, none, help, 'toggle', noHelp],
    [true, none, help, 'toggle', noHelp, help],
    [false, rows, help, 'toggle', noHelp, 'toggle', help, 'toggle'],
    // What else happens beside Help holds after it too.
    [true, none, help, 'open', noHelp],
    [false, rows, help, narrow, noHelp],
    [true, none, help, rows, noHelp],
  ]
  for (const [isOpen, ...events] of cases) {
    equal(events.reduce(nextRail, firstRail).isOpen, isOpen, JSON.stringify(events))
  }
})

test('the view follows the end until the person scrolls up', () => {
  // An upward move is negative. It stops the following at 300 from the end but not at 39, which
  // still counts as the end; a downward move far from the end changes nothing.
  const cases: [before: boolean, toEnd: number, moved: number, after: boolean][] = [
    [true, 300, -10, false],
    // At the end a turn of the wheel goes nowhere.
    [true, 0, 0, true],
    [false, 39, -5, true],
    [false, 300, 50, false],
    [true, 300, 50, true],
  ]
  for (const [before, toEnd, moved, after] of cases) equal(followsOn(before, { toEnd, moved }), after)
})

test('starters suit the screen, and are asked in English in a Japanese window too', () => {
  const context: ScreenContext = {
    tab: 'transactions',
    month: '2026-03',
    hasRows: true,
    hasMonthRows: true,
    needsReview: 3,
  }
  // Without a plan unless a test calls the function itself, so the same four questions are
  // compared.
  const asked = (changes: Partial<ScreenContext>) =>
    startersForContext({ ...context, ...changes, hasPlan: false }).map(({ ask }) => ask)
  equal(asked({})[3], 'What was my largest purchase in March 2026?')
  equal(asked({ tab: 'habits' })[0], 'What is my cash runway?')
  equal(asked({ hasRows: false })[0], 'What can you do?')
  // A month that is over has no days left.
  equal(
    startersForContext({ ...context, tab: 'spending', hasPlan: true })[1].ask,
    'What did I spend the most on in March 2026?',
  )
  setUiLanguage('ja')
  // Only the label is translated; what is sent to the model stays English.
  deepEqual(startersForContext({ ...context, tab: 'spending', hasPlan: true })[0], {
    ask: 'Am I over my plan in March 2026?',
    label: '2026年3月は予算を超えていますか？',
  })
  setUiLanguage('en')
})

test('the rest of a question begun earlier is offered line by line', () => {
  // Only the part not yet typed is offered, and nothing once the typed text differs from the
  // draft.
  equal(ghostText('how much did I spend', 'how much'), ' did I spend')
  equal(ghostText('how much', 'what'), '')
  // A second line is shown but not taken with the first. After a blank line nothing is shown, and
  // an empty first line is taken together with the next, as alone it would add no words.
  const cases: [ghost: string, shown: string, taken: string][] = [
    ['one', 'one', 'one'],
    ['one\n \ntwo', 'one', 'one'],
    ['one\ntwo', 'one\ntwo', 'one'],
    ['\ntwo', '\ntwo', '\ntwo'],
  ]
  for (const [ghost, shown, taken] of cases) deepEqual([shownGhost(ghost), takenGhost(ghost)], [shown, taken])
})

test('Markdown that has only begun is not shown yet', () => {
  // A bare list marker goes together with its line break, while a lone underscore leaves the break
  // standing. Once the item has text, it is shown whole.
  for (const [text, shown] of [
    ['Rent\n- ', 'Rent'],
    ['Rent\n1.', 'Rent'],
    ['Rent\n _', 'Rent\n'],
    ['Rent\n- Food', 'Rent\n- Food'],
  ]) {
    equal(withoutUnfinishedEnd(text), shown)
  }
})

test('a table tells its total and its figures by what they say', () => {
  // "Totals", "Netflix" and "Summer" only begin like words for a total, so they must not count.
  const labels = ['Total', 'total spent', 'Net worth', 'Owed in all', 'Totals', 'Netflix', 'Summer']
  deepEqual(labels.filter(isTotalLabel), ['Total', 'total spent', 'Net worth', 'Owed in all'])
  // Short dates count as figures too. A plain number with separators, euros in the continental
  // style and a month written out do not.
  const figures = ['$1,234.56', '−$12', '$40 USD', '42', '12.5%', 'Mar 5', 'Mar 5, 2026']
  deepEqual([...figures, '1,234.56', '€1.234,56', 'March 5', 'Rent'].filter(isFigureText), figures)
})

test('a thought took as long as it says', () => {
  // Two decimals below ten seconds, whole seconds below a minute, then minutes with one decimal:
  // 75000 ms are 1.25, shown as 1.3.
  const cases = { 850: '0.85 seconds', 9990: '9.99 seconds', 12345: '12 seconds', 75000: '1.3 minutes' }
  for (const [ms, text] of Object.entries(cases)) equal(formatDuration(Number(ms)), text)
  // A duration that is not a number gives no text at all.
  equal(formatDuration(Number.NaN), '')
})
