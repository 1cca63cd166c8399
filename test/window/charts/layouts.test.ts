/*
 * Checks the geometry of the charts by numbers alone, without a page. Each layout gets its data
 * and a made-up font from `space`, and the tests compare positions, counts of dots and the room
 * that the texts take up. In all of them y grows downwards, so a smaller y is higher up.
 */
import { deepEqual, equal, ok } from 'node:assert/strict'
import { test } from 'node:test'
import { layoutCashFlow } from '../../../src/window/charts/cash-flow-columns.ts'
import { layoutDotColumns } from '../../../src/window/charts/dot-columns.ts'
import { layoutFlowWithLabels } from '../../../src/window/charts/flow-labels.ts'
import { layoutMonthLines } from '../../../src/window/charts/month-lines.ts'

/** A chart so many pixels wide, in a font whose letters are all six pixels wide. */
const space = (width: number) => {
  // A chart is 1000 units wide whatever its pixels, so this is the units in one pixel: at 552
  // pixels about 1.81, and a text takes up more of a narrow chart.
  const px = 1000 / width
  return { px, textWidth: (text: string, size = 11) => text.length * 6 * (size / 11) * px }
}
const options = { height: 300, showTicks: true, perRow: 5 }
const count = (groups: [string, unknown[]][]) => groups.reduce((sum, [, dots]) => sum + dots.length, 0)

test('an estimate is drawn in rings, from what is recorded so far', () => {
  // At 20 a dot, 2000 makes 100 dots. Rings from 1200 on leave 60 filled and 40 hollow; from 0 on
  // all are hollow, and without a start none is.
  for (const [hollowFrom, filled, hollow] of [
    [undefined, 100, 0],
    [0, 0, 100],
    [1200, 60, 40],
  ]) {
    const chart = layoutDotColumns([{ label: 'Oct', value: 2000, hollowFrom }], options, space(1000))
    equal(chart.unit, 20)
    deepEqual([count(chart.filled), count(chart.hollow)], [filled, hollow])
  }
})

test('amounts and months keep off each other, however narrow the chart and however many they are', () => {
  const columns = Array.from({ length: 120 }, (_, month) => ({ label: `M${month}`, value: 123_456_789 }))
  const { px, textWidth } = space(552)
  const chart = layoutDotColumns(columns, options, space(552))
  for (const [index, { x, text }] of chart.labels.entries()) {
    const next = chart.labels[index + 1]
    // Labels are centred on their x, so each reaches half its width to either side.
    if (next) ok(x + textWidth(text) / 2 < next.x - textWidth(next.text) / 2)
  }
  // Without this, a chart that dropped nearly all its labels would pass the loop above.
  ok(chart.labels.length > 5)
  for (const { text } of chart.lines) ok(textWidth(text) < chart.left)
  const [lowest, second] = chart.lines
  ok(lowest.y - second.y >= 11 * px)
})

test('a chart of nothing has an axis and no unit', () => {
  const columns = layoutDotColumns([{ label: 'Oct', value: 0 }], options, space(1000))
  deepEqual([columns.unit, columns.filled, columns.lines.map(({ text }) => text)], [null, [], ['$0']])
  const cash = layoutCashFlow([{ label: 'Oct', income: 0, expenses: 0, net: 0 }], 400, space(1000))
  // With no dots on either side, the top and the bottom both fall on the axis at 190.
  deepEqual([cash.unit, cash.lines, cash.top, cash.bottom], [null, [], 190, 190])
  equal(layoutDotColumns([], options, space(1000)).labels.length, 0)
})

test('money in goes up and money out goes down, in the same unit', () => {
  const [month] = layoutCashFlow(
    [{ label: 'Oct', income: 3700, expenses: 1000, net: 2700 }],
    400,
    space(1000),
  ).columns
  // Both share a unit of 50: 3700 / 50 is 74 dots and 1000 / 50 is 20.
  deepEqual([month.in.dots.length, month.out.dots.length], [74, 20])
  // With five dots to a row, 74 need 15 rows and 20 need 4. At 9 a row, the columns end at 55
  // above the axis and 226 below it.
  deepEqual([month.in.end, month.out.end], [190 - 15 * 9, 190 + 4 * 9])
})

test('a line ends inside the plot, though it ends above the last amount of the axis', () => {
  const chart = layoutMonthLines(
    { days: 30, current: [100, null, 2600], previous: [], plan: null },
    230,
    space(1000),
  )
  deepEqual(
    chart.lines.map(({ text }) => text),
    ['$0', '$1,000', '$2,000'],
  )
  // The day without a total is passed over.
  equal(chart.current.length, 2)
  // The line rises past the $2,000 mark to 2600, yet stays below the top of the plot.
  ok(chart.current[1].y > chart.plotTop && chart.current[1].y < chart.lines[2].y)
})

const words = { amount: (value: number) => `$${value.toFixed(2)}`, share: (value: number) => `${value}%` }

/** A flow of so many groups, each with so many categories of 10. */
function flow(groupCount: number, categoryCount: number) {
  const node = (id: string) => ({ id, label: `Something called ${id}`, color: '#123456' })
  const groups = Array.from({ length: groupCount }, (_, group) => `g${group}`)
  const categories = groups.flatMap((group) =>
    Array.from({ length: categoryCount }, (_, category) => ({ group, id: `${group}c${category}` })),
  )
  // What flows into a group equals its categories together, so four of them make 40. A group
  // without any still gets 10, or its bar would have no height.
  return {
    nodes: [node('income'), ...groups.map(node), ...categories.map(({ id }) => node(id))],
    links: [
      ...groups.map((target) => ({ source: 'income', target, value: 10 * Math.max(1, categoryCount) })),
      ...categories.map(({ group, id }) => ({ source: group, target: id, value: 10 })),
    ],
  }
}

test('a flow is as high as its names need', () => {
  // From 20 categories to 40 the height grows by 440, which is 22 for each name. A single group
  // gets 260, more than its one name would need.
  for (const [groups, categories, height] of [
    [1, 0, 260],
    [5, 4, 598],
    [10, 4, 1038],
  ]) {
    equal(layoutFlowWithLabels(flow(groups, categories), words, space(1000)).height, height)
  }
})

test('each name of a flow stands beside its own bar, below a large one too', () => {
  const graph = flow(6, 4)
  // The same 900 goes into the group and into its first category, so the sums still agree while
  // one bar dwarfs its neighbours.
  graph.links[0].value += 900
  graph.links.find(({ target }) => target === 'g0c0')!.value += 900
  for (const { y, node } of layoutFlowWithLabels(graph, words, space(1000)).lastLabels) {
    ok(Math.abs(y - (node.y0 + node.y1) / 2) <= 22, `${node.id} at ${y}`)
  }
})

test('the names of a flow overlap neither each other nor the next column', () => {
  for (const [width, groups, categories] of [
    [552, 5, 4],
    [552, 18, 4],
    [1100, 18, 0],
    [2200, 3, 1],
  ]) {
    const { px, textWidth } = space(width)
    const graph = flow(groups, categories)
    // A copy to compare with, because the layout must not write its positions into the caller's
    // graph.
    const given = structuredClone(graph)
    const chart = layoutFlowWithLabels(graph, words, space(width))
    deepEqual(graph, given)
    for (const labels of [chart.middleLabels, chart.lastLabels]) {
      for (const [index, label] of labels.entries()) {
        // A label's y is that of its first line; a second line reaches 18 pixels further down.
        const end = label.y + (label.isTwoLines ? 18 : 0) * px
        const next = labels[index + 1]
        if (next) ok(next.y - end >= 13 * px)
        else ok(end <= chart.height)
      }
      if (labels.length > 0) ok(labels[0].y - 11 * px >= 0)
    }
    for (const { x, name, isTwoLines } of chart.middleLabels) {
      ok(x + textWidth(name, 13) < chart.lastLabels[0].node.x0, `${name} ${isTwoLines}`)
    }
    for (const { x, name, detail } of chart.lastLabels) {
      // The detail ends at the right edge of the chart, so the name has to stop before the detail
      // begins.
      ok(x + textWidth(name, 13) < 1000 - textWidth(detail, 13))
    }
  }
})

test('a group whose categories had a refund still shows its own amount', () => {
  const graph = flow(1, 2)
  // The categories still add up to 20, so a layout that took the larger of the two sums would show
  // 20 instead of 12.
  graph.links[0].value = 12
  const { middleLabels } = layoutFlowWithLabels(graph, words, space(1000))
  equal(middleLabels[0].node.value, 12)
})
