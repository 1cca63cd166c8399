import type { MoneyFlowGraph } from '../../payloads/money-flow.ts'
import { type ChartSpace, chartWidth } from './chart-space.ts'
import { fitText } from './fit-text.ts'
import { type FlowNode, layoutFlow } from './flow-layout.ts'
import { spreadLabels } from './spread-labels.ts'

/** How the flow's amounts are written. */
type FlowWords = { amount(value: number): string; share(value: number): string }

/** The words at a bar. */
export type FlowLabel = {
  node: FlowNode
  x: number
  /** Where the name stands, and the detail with it, or in a line of its own below. */
  y: number
  isTwoLines: boolean
  name: string
  detail: string
  /** A curve from the bar to words that had to move away from it. */
  leader: string | null
}

/** In pixels: the height of a label, of one with two lines, and of the least bar that has two lines beside it. */
const lineHeight = 22
const twoLinesHeight = 44
const leastTwoLineBar = 40
/** What words keep off their bar, and off each other. */
const gap = 12
/** What all bars of a column have together at least, so that one can see which are the large ones. */
const leastForBars = 150

const [nameSize, nameWeight, detailSize] = [13, 650, 12]
/** What the layout leaves free at the top and at the bottom. */
const margin = 4

/** Lays out a flow with its words. The names at the right edge take the room they need, the ribbons the rest. */
export function layoutFlowWithLabels(graph: MoneyFlowGraph, words: FlowWords, space: ChartSpace) {
  const height = flowHeight(graph, space.px)
  const amountRoom = widestOf(graph, (_, value) => words.amount(value), space)
  const nameRoom = widestOf(graph, (label) => label, space)
  const right = chartWidth - nameRoom - amountRoom - 2 * gap * space.px
  // Bars that are a line apart have their words beside them, however low they are.
  const flow = layoutFlow(graph, Math.max(560, Math.min(750, right)), height, lineHeight * space.px)
  const nodesAt = (place: FlowNode['place']) => flow.nodes.filter((node) => node.place === place)
  const [middle, last] = [nodesAt('middle'), nodesAt('last')]
  return {
    ...flow,
    height,
    lastLabels: lastLabels(last, amountRoom, height, words, space),
    middleLabels: middleLabels(middle, last[0].x0, height, words, space),
    /** How far the root's words may reach. */
    rootEnd: (middle[0] ?? last[0]).x0 - 6 * space.px,
  }
}

/** In a narrow card the flow stays as high, and its bars as far apart, as in a wide one: its words are no smaller. */
function flowHeight({ nodes, links }: MoneyFlowGraph, px: number): number {
  const groups = links.filter(({ source }) => source === nodes[0].id).length
  const categories = nodes.length - 1 - groups
  const height = 40 + Math.max(groups * 44, Math.max(3, categories) * 26)
  const leastForLabels = (Math.max(groups, categories) * lineHeight + leastForBars) * px + 2 * margin
  return Math.max(Math.max(260, Math.min(560, height)) * Math.max(1, px), leastForLabels)
}

/** How wide the widest text is that the last nodes have in a column. */
function widestOf(
  { nodes, links }: MoneyFlowGraph,
  textOf: (label: string, value: number) => string,
  { textWidth }: ChartSpace,
): number {
  const sources = new Set(links.map(({ source }) => source))
  const labels = new Map(nodes.map(({ id, label }) => [id, label]))
  const last = links.filter(({ target }) => !sources.has(target))
  return Math.max(
    0,
    ...last.map(({ target, value }) => textWidth(textOf(labels.get(target) ?? '', value), nameSize)),
  )
}

function lastLabels(
  nodes: readonly FlowNode[],
  amountRoom: number,
  height: number,
  words: FlowWords,
  { px, textWidth }: ChartSpace,
): FlowLabel[] {
  const tops = spreadLabels(nodes.map(lineAt(px)), margin, height - margin)
  return nodes.map((node, index) => {
    const x = node.x1 + gap * px
    const centre = tops[index] + (lineHeight / 2) * px
    return {
      node,
      x,
      y: centre + 5 * px,
      isTwoLines: false,
      name: fitText(node.label, chartWidth - amountRoom - gap * px - x, textWidth, nameSize),
      detail: words.amount(node.value),
      leader: leaderTo(node, x, centre, middleOf(node), px),
    }
  })
}

function middleLabels(
  nodes: readonly FlowNode[],
  end: number,
  height: number,
  { amount, share }: FlowWords,
  { px, textWidth }: ChartSpace,
): FlowLabel[] {
  const isHigh = ({ y0, y1 }: FlowNode) => y1 - y0 >= leastTwoLineBar * px
  const wanted = nodes.map((node) =>
    isHigh(node) ? { top: node.y0, height: twoLinesHeight * px } : lineAt(px)(node),
  )
  // Many small groups beside some large ones can need more height than there is.
  const hasRoom = wanted.reduce((sum, label) => sum + label.height, 0) <= height - 2 * margin
  const tops = spreadLabels(hasRoom ? wanted : nodes.map(lineAt(px)), margin, height - margin)

  const labels = nodes.map((node, index) => {
    const isTwoLines = hasRoom && isHigh(node)
    const x = node.x1 + gap * px
    const name = fitText(node.label, end - 6 * px - x, textWidth, nameSize, nameWeight)
    const [centre, anchor] = isTwoLines
      ? [tops[index] + 20 * px, node.y0 + 20 * px]
      : [tops[index] + (lineHeight / 2) * px, middleOf(node)]
    const leader = leaderTo(node, x, centre, anchor, px)
    return { node, x, y: tops[index] + 16 * px, isTwoLines, name, leader }
  })
  // All of one kind say the same, as much as each of them has room for.
  const details = [(value: number) => `${amount(value)} · ${share(value)}`, share]
  const detailOf = (isTwoLines: boolean) =>
    details.find((detail) =>
      labels
        .filter((label) => label.isTwoLines === isTwoLines)
        .every(({ node, x, name }) => {
          const start = isTwoLines ? x : x + textWidth(`${name} · `, nameSize, nameWeight)
          return start + textWidth(detail(node.value), detailSize) <= end - 6 * px
        }),
    ) ?? (() => '')
  const [below, beside] = [detailOf(true), detailOf(false)]
  return labels.map((label) => ({ ...label, detail: (label.isTwoLines ? below : beside)(label.node.value) }))
}

const middleOf = ({ y0, y1 }: FlowNode) => (y0 + y1) / 2

/** A label of one line that wants to stand beside the middle of its bar. */
const lineAt = (px: number) => (node: FlowNode) => ({
  top: middleOf(node) - (lineHeight / 2) * px,
  height: lineHeight * px,
})

function leaderTo({ x1, y0, y1 }: FlowNode, x: number, y: number, anchor: number, px: number): string | null {
  if (Math.abs(y - anchor) <= 6 * px) return null
  const inset = Math.min(2, (y1 - y0) / 2)
  const start = Math.max(y0 + inset, Math.min(y, y1 - inset))
  const end = x - 2 * px
  return `M${x1 + 1} ${start}C${x1 + 6} ${start} ${end - 6} ${y} ${end} ${y}`
}
