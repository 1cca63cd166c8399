import { budgetMonth } from '../budget/figures/month-plan.ts'

/** Where a month's spending went: from one root to the groups, and on to the largest categories of each. */
export type MoneyFlowGraph = {
  /** The root, then each group followed by its categories. */
  nodes: { id: string; label: string; color: string }[]
  links: { source: string; target: string; value: number }[]
}

const root = { id: 'income', label: 'Money in', color: '#10b981' }
const shownCategories = 4

/** The flow of a month. What leaves the root is the month's spending. */
export function moneyFlowGraph(month: string): MoneyFlowGraph {
  const plan = budgetMonth(month)
  const nodes = [root]
  const links: MoneyFlowGraph['links'] = []
  for (const group of plan.lines) {
    if (group.parentId !== null || group.spent <= 0) continue
    const source = `g${group.categoryId}`
    nodes.push({ id: source, label: group.name, color: group.color })
    links.push({ source: root.id, target: source, value: group.spent })
    const categories = (plan.subcategorySpending[group.categoryId] ?? []).filter(({ spent }) => spent > 0)
    for (const { id, name, color, spent } of categories.slice(0, shownCategories)) {
      nodes.push({ id: `c${id}`, label: name, color })
      links.push({ source, target: `c${id}`, value: spent })
    }
  }
  return { nodes, links }
}
