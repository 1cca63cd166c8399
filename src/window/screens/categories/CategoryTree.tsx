/*
 * Draws groups and their categories as one table, in which an open group is followed by its
 * children and a button to add another. It keeps no state: which groups are open and which row is
 * selected come in as props, and presses go back out through the callbacks. Groups and children
 * share one row component, and the selected row can carry the panel in a table row of its own
 * beneath it.
 */
import { ChevronDown, ChevronRight, Plus } from 'lucide-react'
import { type CSSProperties, Fragment, type ReactNode } from 'react'
import type { CategoryRecord, CategoryTreeNode } from '../../../budget/ledger/category-list.ts'
import { bringIntoView } from '../../controls/bring-into-view.ts'
import { firstPress } from '../../controls/first-press.ts'
import { IconButton } from '../../controls/IconButton.tsx'
import { Pill } from '../../controls/Pill.tsx'
import { categoryLabel } from '../../texts/category-label.ts'
import { formatNumber } from '../../texts/money.ts'
import { uiTexts } from '../../texts/ui-language.ts'

type Props = {
  groups: readonly CategoryTreeNode[]
  /** The ids of the groups whose categories show. */
  openGroups: readonly number[]
  /**
   * Receives the whole new list of open groups, not the one that was pressed.
   */
  onOpenGroups(ids: readonly number[]): void
  selectedId: number | null
  /**
   * Also called for the row that is already selected; the caller decides whether that closes it.
   */
  onSelect(id: number): void
  /** Asks for a new category in a group. */
  onAdd(group: { id: number; name: string }): void
  /** What stands right under the selected row. */
  panel: ReactNode
}

/** The groups, each with its categories when it is open. */
export function CategoryTree(props: Props) {
  const { groups, openGroups, onOpenGroups, onAdd } = props
  const texts = uiTexts.categories.tree
  return (
    <table className="table categoryTree">
      <thead>
        <tr>
          <th>{texts.name}</th>
          <th className="figure">{texts.subcategories}</th>
        </tr>
      </thead>
      <tbody>
        {groups.map((group) => {
          const { id, name, children, excludedFromSpend } = group
          // A new group starts closed, since its id is not in the list.
          const isOpen = openGroups.includes(id)
          // With 3 and 7 open, pressing 7 hands over [3] and pressing 5 hands over [3, 7, 5]. A
          // group that is both excluded and archived is tagged as excluded, whereas for a child
          // the archived tag wins. A child's exclusion is tagged only if its group is not
          // excluded, because the group's own tag already tells it.
          return (
            <Fragment key={id}>
              <Row
                {...props}
                category={group}
                tag={excludedFromSpend ? texts.excludedFromSpend : group.isArchived && texts.archived}
                count={children.length}
                disclosure={
                  <IconButton
                    icon={isOpen ? ChevronDown : ChevronRight}
                    label={isOpen ? texts.collapse : texts.expand}
                    aria-expanded={isOpen}
                    onClick={() =>
                      onOpenGroups(isOpen ? openGroups.filter((open) => open !== id) : [...openGroups, id])
                    }
                  />
                }
              />
              {isOpen &&
                children.map((child) => (
                  <Row
                    key={child.id}
                    {...props}
                    category={child}
                    tag={
                      child.isArchived
                        ? texts.archived
                        : child.excludedFromSpend && !excludedFromSpend && texts.excludedFromSpend
                    }
                  />
                ))}
              {isOpen && (
                <tr className="subcategory">
                  <td colSpan={2}>
                    <button type="button" className="link" onClick={() => onAdd({ id, name })}>
                      <Plus className="icon" />
                      {texts.addSubcategory}
                    </button>
                  </td>
                </tr>
              )}
            </Fragment>
          )
        })}
      </tbody>
    </table>
  )
}

/**
 * These three are passed on unchanged by spreading the tree's props; the rest differs from row to
 * row.
 */
type RowProps = Pick<Props, 'selectedId' | 'onSelect' | 'panel'> & {
  category: CategoryRecord
  /**
   * False leaves the tag out.
   */
  tag: string | false
  /** For a group: the number of its categories, and the button that shows them. */
  count?: number
  disclosure?: ReactNode
}

/**
 * Draws one row of either kind, plus the row for the panel when it is the selected one.
 */
function Row({ category, tag, count, disclosure, selectedId, onSelect, panel }: RowProps) {
  const { id, name, color, isArchived } = category
  // For other rows aria-current becomes undefined, not false, so the attribute is missing
  // altogether. usePanelFocus relies on this: it looks for a focused element that has the
  // attribute, and React would write false out as a value.
  const isSelected = id === selectedId
  // The button that opens a group is what marks a row as a group; a row without it is styled as a
  // subcategory.
  const kind = disclosure ? 'group' : 'subcategory'
  // The count is compared with undefined so that an empty group shows 0, while a subcategory's
  // cell stays blank. The panel spans both columns.
  return (
    <>
      <tr className={isArchived ? `${kind} archived` : kind}>
        <td>
          <span className="name">
            {disclosure}
            <i className="dot" style={{ '--dot': color } as CSSProperties} />
            {/* It lies over the whole row. */}
            <button
              type="button"
              aria-current={isSelected || undefined}
              onClick={firstPress(() => onSelect(id))}
            >
              {categoryLabel(name)}
            </button>
            {tag && <Pill tone="muted">{tag}</Pill>}
          </span>
        </td>
        <td className="figure">{count !== undefined && formatNumber(count)}</td>
      </tr>
      {isSelected && panel && (
        <tr className="panelRow" ref={bringIntoView}>
          <td colSpan={2}>{panel}</td>
        </tr>
      )}
    </>
  )
}
