/*
 * Draws one category group as a table row and, while it is open, a row for each category in it.
 * Whether it is open is held by the parent: the disclosure button only calls onToggle. The planned
 * cell turns the group into a TargetEdit through targetOf and hands it to onTarget, while a
 * category row hands its id and name to onOpenCategory. Left draws the remaining money for both
 * kinds of row.
 */
import { ArrowRight, ChevronDown, ChevronRight } from 'lucide-react'
import type { CSSProperties } from 'react'
import type { BudgetChildLine, BudgetGroupLine } from '../../../payloads/group-lines.ts'
import { categoryLabel } from '../../texts/category-label.ts'
import { withCents } from '../../texts/money.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import type { TargetEdit } from './TargetSheet.tsx'

type Props = {
  group: BudgetGroupLine
  isOpen: boolean
  onToggle: () => void
  /**
   * Gets a finished TargetEdit, so the receiver needs no knowledge of group lines.
   */
  onTarget: (target: TargetEdit) => void
  /**
   * The name goes out as it came in the payload, not as the translated label that the row shows.
   */
  onOpenCategory: (id: number, name: string) => void
}

/** A category group with its plan; open, the categories in it too, each of which leads to its transactions. */
export function PlanGroupRow({ group, isOpen, onToggle, onTarget, onOpenCategory }: Props) {
  const texts = uiTexts.spending.budget
  // Null has a meaning in two of these: left null draws a dash instead of an amount, and counted
  // null leaves out the small line under the spent amount. Zero is an ordinary amount in both and
  // is shown.
  const { name, color, planned, spent, left, counted, children } = group
  // Decides what the planned cell is: the amount as a button that changes the target, or a link
  // that sets one.
  const hasPlan = planned > 0
  const Chevron = isOpen ? ChevronDown : ChevronRight
  return (
    <>
      <tr>
        <td>
          <span className="name">
            {children.length > 0 ? (
              <button
                type="button"
                className="disclose"
                aria-expanded={isOpen}
                aria-label={isOpen ? texts.hideSubcategories : texts.showSubcategories}
                onClick={onToggle}
              >
                <Chevron className="icon" />
              </button>
            ) : (
              <span className="disclose" />
            )}
            <i className="dot" style={{ '--dot': color } as CSSProperties} />
            {categoryLabel(name)}
          </span>
          {!isOpen && left !== null && left >= 0 && <OverInside categories={children} />}
        </td>
        <td className="figure">
          <button
            type="button"
            className={hasPlan ? undefined : 'link'}
            title={hasPlan ? texts.changeTarget : undefined}
            onClick={() => onTarget(targetOf(group))}
          >
            {hasPlan ? withCents(planned) : texts.setTarget}
          </button>
        </td>
        <td className="figure">
          {withCents(spent)}
          {counted !== null && <small>{fillTemplate(texts.ofTargets, { amount: withCents(counted) })}</small>}
        </td>
        {left === null ? <td className="figure muted">—</td> : <Left amount={left} />}
      </tr>
      {isOpen && children.map((child) => <ChildRow key={child.id} child={child} onOpen={onOpenCategory} />)}
    </>
  )
}

/**
 * The cells have to add up to the four columns of PlanTable. With a plan they are name, planned,
 * spent and left; without one the name spans two columns, then come spent and an empty cell, which
 * is 2 + 1 + 1.
 */
function ChildRow({ child, onOpen }: { child: BudgetChildLine; onOpen: Props['onOpenCategory'] }) {
  const { id, name, color, planned, spent, remaining } = child
  const label = categoryLabel(name)
  const hasPlan = planned > 0
  return (
    <tr className="subcategory">
      <td colSpan={hasPlan ? 1 : 2}>
        {/* It reaches over the whole row. */}
        <button
          type="button"
          className="name"
          aria-label={fillTemplate(uiTexts.spending.budget.showTransactions, { name: label })}
          onClick={() => onOpen(id, name)}
        >
          <span className="disclose" />
          <i className="dot" style={{ '--dot': color } as CSSProperties} />
          {label}
          <ArrowRight className="icon" />
        </button>
      </td>
      {hasPlan && <td className="figure">{withCents(planned)}</td>}
      <td className="figure">{withCents(spent)}</td>
      {hasPlan ? <Left amount={remaining} /> : <td />}
    </tr>
  )
}

/** In a closed group that has money left, nobody would see that a category in it has none. */
function OverInside({ categories }: { categories: readonly BudgetChildLine[] }) {
  const texts = uiTexts.spending.budget
  // A category without a plan is passed over even when its remaining amount is negative, as it has
  // no target to exceed. The first match is the first in payload order, not the one furthest over.
  const [first, ...others] = categories.filter(({ planned, remaining }) => planned > 0 && remaining < 0)
  // With one match the text names the category and its amount. With more it gives only their
  // number: remaining amounts of -5, -12 and 20, all planned, leave one in others, so n is 2.
  if (!first) return null
  return (
    <small className="neg">
      {others.length > 0
        ? fillTemplate(texts.moreOverInside, { n: others.length + 1 })
        : fillTemplate(texts.overInside, {
            name: categoryLabel(first.name),
            amount: withCents(Math.abs(first.remaining)),
          })}
    </small>
  )
}

function Left({ amount }: { amount: number }) {
  // Exactly zero is not over, so a plan that was just met keeps the plain style.
  return <td className={amount < 0 ? 'figure neg' : 'figure'}>{withCents(amount)}</td>
}

/** What the sheet begins with. Without a target of its own the group shows the sum of those in it. */
function targetOf({ categoryId, name, planned, base, eligibleCarry, rolloverEnabled }: BudgetGroupLine) {
  // The blank form for a group without a plan. It is also the base that the planned case spreads
  // and overwrites, so a new field of TargetEdit needs a starting value here.
  const target: TargetEdit = { categoryId, name, planned: 0, carried: 0, childrenPlanned: 0, rollover: false }
  // Past this line planned is positive, but base may still be 0, when the amount comes from the
  // categories. A group with planned 300 and base 0 opens the sheet with an empty target of 0 and
  // childrenPlanned 300; with base 250 it opens with 250 and childrenPlanned 0.
  if (planned <= 0) return target
  return {
    ...target,
    planned: base,
    carried: eligibleCarry,
    childrenPlanned: base > 0 ? 0 : planned,
    rollover: rolloverEnabled,
  }
}
