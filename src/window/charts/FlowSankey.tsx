/*
 * Draws a money flow as bars joined by ribbons, with labels beside them. The shares, names and
 * tips are made by small functions inside Flow, which all measure against the same total; two of
 * the formatters also go into the layout, which needs the finished words to place the labels.
 * Ribbons are painted first, then bars, then labels, because later SVG elements cover earlier
 * ones. Bars, ribbons and labels each carry a tip, but only the bars are spots that the arrow keys
 * reach.
 */
import type { MoneyFlowGraph } from '../../payloads/money-flow.ts'
import { withCents } from '../texts/money.ts'
import { fillTemplate } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { ChartFrame } from './ChartFrame.tsx'
import { chartWidth } from './chart-space.ts'
import { type FlowLabel, layoutFlowWithLabels } from './flow-labels.ts'
import type { FlowNode, FlowRibbon } from './flow-layout.ts'
import { useChartSpace } from './use-chart-space.ts'

type Props = MoneyFlowGraph & {
  /** What the shares are of. */
  total: number
  /**
   * Stands in for the root node's own label, in the drawing and in every tip.
   */
  rootLabel: string
  rootSub: string
}

/** Where the money went: from one root to the groups, and on to their categories. Widths are amounts. */
export function FlowSankey(props: Props) {
  // Without links there is nothing to lay out, and the layout itself could not.
  return props.links.length > 0 ? <Flow {...props} /> : null
}

/**
 * Kept apart from FlowSankey so that its hooks and the layout run only when there are links; an
 * early return between hooks would break React's rule of a constant hook order.
 */
function Flow({ nodes, links, total, rootLabel, rootSub }: Props) {
  const texts = uiTexts.analysis.charts
  const space = useChartSpace()
  const { px } = space
  // A total of zero gives 0 instead of a division by zero. Each share is rounded alone, so three
  // equal parts read 33% each and add up to 99.
  const percent = (value: number) => (total > 0 ? Math.round((value / total) * 100) : 0)
  const share = (value: number) => `${percent(value)}%`
  const chart = layoutFlowWithLabels({ nodes, links }, { amount: withCents, share }, space)

  const nameOf = (node: FlowNode) => (node.place === 'root' ? rootLabel : node.label)
  // The root gets a template of its own, since its share of the whole says little.
  const tipOf = (node: FlowNode) => {
    const values = { label: nameOf(node), amount: withCents(node.value), percent: percent(node.value) }
    return fillTemplate(node.place === 'root' ? texts.nodeTip : texts.nodeTipShare, values)
  }
  const ribbonTip = ({ source, target, value }: FlowRibbon) =>
    fillTemplate(texts.ribbonTip, {
      from: nameOf(source),
      to: nameOf(target),
      amount: withCents(value),
      percent: percent(value),
    })

  // The spot reaches a little past the bar, and thin bars count as 3 high, as they are drawn. A
  // bar from 100 to 101 gets a spot from 96 to 107.
  const spots = chart.nodes.map((node) => ({
    x: node.x0 - 3,
    width: node.x1 - node.x0 + 6,
    top: node.y0 - 4,
    bottom: Math.max(node.y1, node.y0 + 3) + 4,
    tip: tipOf(node),
    tipY: (node.y0 + node.y1) / 2,
  }))
  // The layout has to put the root first. The ribbons below compare their source with this very
  // object, so a copy of the node would not be recognised.
  const root = chart.nodes[0]
  const rootX = root.x1 + 12 * px
  // At size 20 the total is set large if it ends before rootEnd, and smaller otherwise; the line
  // under it is dropped when it does not fit.
  const rootFits = (text: string, size: number) => rootX + space.textWidth(text, size, 600) <= chart.rootEnd
  // Ribbons from the root take the target's colour and later ones the source's, so a group keeps
  // its colour on the way to its categories. Their keys need each target to have a single ribbon.
  return (
    <ChartFrame
      name={texts.sankeyAria}
      className="flow"
      space={space}
      top={0}
      bottom={chart.height}
      spots={spots}
      firstSpot={0}
    >
      {chart.ribbons.map((ribbon) => (
        <path
          key={ribbon.target.id}
          className="ribbon"
          d={ribbon.path}
          stroke={ribbon.source === root ? ribbon.target.color : ribbon.source.color}
          strokeOpacity={ribbon.source === root ? 0.22 : 0.16}
          strokeWidth={ribbon.width}
          data-tip={ribbonTip(ribbon)}
        />
      ))}
      {chart.nodes.map(({ id, color, x0, x1, y0, y1 }) => (
        <rect
          key={id}
          x={x0}
          y={y0}
          width={x1 - x0}
          height={Math.max(3, y1 - y0)}
          rx={4}
          fill={id === root.id ? 'var(--text)' : color}
        />
      ))}
      <g data-tip={tipOf(root)}>
        <text className="strong" x={rootX} y={root.y0 + 18 * px}>
          {rootLabel}
        </text>
        <text className={rootFits(withCents(total), 20) ? 'total' : 'strong'} x={rootX} y={root.y0 + 40 * px}>
          {withCents(total)}
        </text>
        {rootFits(rootSub, 12) && (
          <text x={rootX} y={root.y0 + 60 * px}>
            {rootSub}
          </text>
        )}
      </g>
      {chart.middleLabels.map((label) => (
        <g key={label.node.id} data-tip={tipOf(label.node)}>
          <Leader {...label} />
          <text x={label.x} y={label.y}>
            <tspan className="strong">{label.name}</tspan>
            {!label.isTwoLines && label.detail && ` · ${label.detail}`}
          </text>
          {label.isTwoLines && (
            <text x={label.x} y={label.y + 18 * px}>
              {label.detail}
            </text>
          )}
        </g>
      ))}
      {chart.lastLabels.map((label) => (
        <g key={label.node.id} data-tip={tipOf(label.node)}>
          <Leader {...label} />
          <rect
            className="row"
            x={label.x}
            y={label.y - 16 * px}
            width={chartWidth - label.x}
            height={22 * px}
          />
          <text className="leaf" x={label.x} y={label.y}>
            {label.name}
          </text>
          <text className="leaf" x={chartWidth} y={label.y} textAnchor="end">
            {label.detail}
          </text>
        </g>
      ))}
    </ChartFrame>
  )
}

/**
 * Draws nothing for a label that the layout gave no leader.
 */
function Leader({ leader, node }: FlowLabel) {
  return leader && <path className="leader" d={leader} stroke={node.color} strokeOpacity={0.55} />
}
