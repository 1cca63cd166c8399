/*
 * Checks by plain numbers, without a browser, where a menu goes beside its button; a row ends with
 * the expected left, top, width, height and whether it opens upwards.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { menuPlace } from '../../../src/window/controls/floating-menu.ts'

test('a menu opens where there is room, and stays inside the window', () => {
  const view = { width: 1000, height: 700 }
  const button = (left: number, top: number) => ({ left, top, right: left + 100, bottom: top + 30 })
  const long = { width: 240, height: 340 }
  const short = { width: 80, height: 90 }
  // A margin of 8 is kept to the button and to the edge of the window. For a button at 454, the
  // menu starts at 454 + 30 + 8 = 492, and 700 - 492 - 8 leaves 200. One lower leaves 199, and it
  // opens upwards at 455 - 8 - 340 = 107.
  for (const [what, at, menu, rules, place] of [
    ['below', button(50, 100), long, {}, [50, 138, 240, 340, false]],
    ['at least as wide as its button', button(50, 100), short, {}, [50, 138, 100, 90, false]],
    [
      'at the right edge of its button',
      button(500, 100),
      long,
      { align: 'end' },
      [360, 138, 240, 340, false],
    ],
    ['not beyond the right edge of the window', button(890, 100), long, {}, [752, 138, 240, 340, false]],
    ['shorter, with 200 below', button(50, 454), long, {}, [50, 492, 240, 200, false]],
    ['upwards, with 199 below', button(50, 455), long, {}, [50, 107, 240, 340, true]],
    ['upwards, and on its button', button(50, 640), short, {}, [50, 542, 100, 90, true]],
    ['a calendar, upwards earlier', button(50, 400), long, { leastBelow: 330 }, [50, 52, 240, 340, true]],
  ] as const) {
    const { left, top, width, height, opensUpwards } = menuPlace(at, menu, view, rules)
    deepEqual([left, top, width, height, opensUpwards], place, what)
  }
  // Little room on either side: below, since there is not more above.
  const low = menuPlace(button(50, 60), long, { width: 1000, height: 200 })
  // Below there are 200 - 98 - 8 = 94, and above the button fewer than 60.
  deepEqual([low.top, low.height, low.opensUpwards], [98, 94, false])
})
