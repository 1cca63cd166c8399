import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { tipPlace } from '../../../src/window/charts/tip-place.ts'

const tip = { width: 100, height: 40 }

test('a tip stands beside its point, on the side that has room, within the window', () => {
  const place = (x: number, y: number, { right = 900, coveredFrom = Number.POSITIVE_INFINITY } = {}) => {
    const chart = { left: 100, right, top: 50 }
    return tipPlace(chart, { x, y }, tip, { width: 1000, height: 600 }, (left) => left >= coveredFrom)
  }
  deepEqual(place(200, 100), { left: 314, top: 130 })
  // Beyond the chart's right edge, beyond the window's, and where a panel covers the chart.
  deepEqual(place(700, 100), { left: 686, top: 130 })
  deepEqual(place(780, 100, { right: 1200 }), { left: 766, top: 130 })
  deepEqual(place(200, 100, { coveredFrom: 400 }), { left: 186, top: 130 })
  // At the upper and the lower edge of the window, and where neither side has room.
  deepEqual(place(200, -60), { left: 314, top: 8 })
  deepEqual(place(200, 560), { left: 314, top: 552 })
  deepEqual(place(20, 100, { right: 180 }), { left: 8, top: 130 })
})
