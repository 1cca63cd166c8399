import { type SankeyNode, sankey, sankeyLeft, sankeyLinkHorizontal } from 'd3-sankey'
import type { MoneyFlowGraph } from '../../payloads/money-flow.ts'

type GraphNode = MoneyFlowGraph['nodes'][number]
type GraphLink = MoneyFlowGraph['links'][number]

export type FlowNode = GraphNode & {
  /** What comes into it; of the root, what leaves it. */
  value: number
  /** The root stands first, then the groups, last their categories. A flow without categories ends in the groups. */
  place: 'root' | 'middle' | 'last'
  x0: number
  x1: number
  y0: number
  y1: number
}

export type FlowRibbon = { source: FlowNode; target: FlowNode; value: number; width: number; path: string }

/**
 * Lays out a flow of money from the left edge to `right`: a bar for each node, a ribbon for each link. `gap` is what two
 * bars of a column keep between them.
 */
export function layoutFlow(graph: MoneyFlowGraph, right: number, height: number, gap: number) {
  // The layout writes into what it is given.
  const { nodes, links } = sankey<GraphNode, GraphLink>()
    .nodeId(({ id }) => id)
    .nodeWidth(10)
    .nodePadding(gap)
    // A group without categories stays among the groups.
    .nodeAlign(sankeyLeft)
    // In the order in which they come, so that the categories of a group stand beside each other.
    .nodeSort(null)
    .extent([
      [0, 4],
      [right, height - 4],
    ])({ nodes: graph.nodes.map((node) => ({ ...node })), links: graph.links.map((link) => ({ ...link })) })

  const deepest = Math.max(...nodes.map(({ depth }) => depth!))
  const placed = nodes.map((node) => placeNode(node, deepest))
  const nodeOf = (end: unknown) => placed[(end as { index: number }).index]
  const pathOf = sankeyLinkHorizontal<GraphNode, GraphLink>()
  const ribbons: FlowRibbon[] = links.map((link) => ({
    source: nodeOf(link.source),
    target: nodeOf(link.target),
    value: link.value,
    width: Math.max(1, link.width!),
    path: pathOf(link)!,
  }))
  return { nodes: placed, ribbons }
}

function placeNode(node: SankeyNode<GraphNode, GraphLink>, deepest: number): FlowNode {
  const { id, label, color, depth } = node
  const place = depth === 0 ? 'root' : depth === deepest ? 'last' : 'middle'
  // A refund can leave a group less than its categories took; its bar is as high as these, its amount its own.
  const ends = (depth === 0 ? node.sourceLinks : node.targetLinks) ?? []
  const value = ends.reduce((sum, link) => sum + link.value, 0)
  return { id, label, color, value, place, x0: node.x0!, x1: node.x1!, y0: node.y0!, y1: node.y1! }
}
