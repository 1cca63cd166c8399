/*
 * Shows the month's groups as a table, or a box that offers an import when there are none. It
 * keeps no state: which groups are open comes in as a set of ids, and each action goes back to the
 * parent through a callback. The links to the plan tools and to the categories stand outside that
 * choice, so they are there for an empty month too.
 */
import type { BudgetGroupLine } from '../../../payloads/group-lines.ts'
import { EmptyBox } from '../../controls/EmptyBox.tsx'
import { uiMonthLabel } from '../../texts/dates.ts'
import { fillTemplate, splitTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { PlanGroupRow } from './PlanGroupRow.tsx'
import type { TargetEdit } from './TargetSheet.tsx'

type Props = {
  month: string
  /**
   * Drawn in the order given; nothing is sorted or filtered here. The categoryId serves as row key
   * and as the id looked up in opened, so it has to be unique in the list.
   */
  groups: readonly BudgetGroupLine[]
  /** The groups whose categories show, by id. */
  opened: ReadonlySet<number>
  /**
   * Takes the id of the group, which is bound to it for each row, as PlanGroupRow calls its own
   * onToggle without arguments.
   */
  onToggle: (id: number) => void
  onPlan: () => void
  onTarget: (target: TargetEdit) => void
  onOpenCategory: (id: number, name: string) => void
  onImport: () => void
  onManageCategories: () => void
}

/** The month by category group: planned, spent, left. */
export function PlanTable(props: Props) {
  const { month, groups, opened, onToggle, onPlan, onTarget, onOpenCategory, onImport } = props
  const texts = uiTexts.spending.budget
  // The sentence is cut where its action stands, so that a real button can be put between the
  // halves. The month is filled in after the cut and in both halves, because a translation may
  // name it before or after the action.
  const [before, after] = splitTemplate(texts.noSpending, 'action').map((text) =>
    fillTemplate(text, { month: uiMonthLabel(month) }),
  )
  return (
    <section>
      <header className="sectionHead">
        <h2>{texts.title}</h2>
        <button type="button" className="link" onClick={onPlan}>
          {texts.planTools}
        </button>
      </header>
      {groups.length === 0 ? (
        <EmptyBox>
          <p>
            {before}
            <button type="button" className="link" onClick={onImport}>
              {texts.importAction}
            </button>
            {after}
          </p>
        </EmptyBox>
      ) : (
        <table className="table plan">
          <thead>
            <tr>
              <th>{texts.colCategory}</th>
              <th className="figure">{texts.colPlanned}</th>
              <th className="figure">{texts.colSpent}</th>
              <th className="figure">{texts.colLeft}</th>
            </tr>
          </thead>
          <tbody>
            {groups.map((group) => (
              <PlanGroupRow
                key={group.categoryId}
                group={group}
                isOpen={opened.has(group.categoryId)}
                onToggle={() => onToggle(group.categoryId)}
                onTarget={onTarget}
                onOpenCategory={onOpenCategory}
              />
            ))}
          </tbody>
        </table>
      )}
      <button type="button" className="link" onClick={props.onManageCategories}>
        {texts.manageCategories}
      </button>
    </section>
  )
}
