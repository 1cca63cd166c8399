/*
 * Shows the ledger's groups and categories for a month, or the rules on a second tab, and holds
 * the state that the tree, the panel and the sheets share. A press in the tree sets the selected
 * id; the record is then looked up in the flat list, its figures are taken from the month's
 * overview, and both go to the panel. What was typed in the panel lives here as well, so it
 * outlasts the panel when that moves or gives way to the rules. A narrow screen puts the panel
 * inside the tree, a wide one beside it.
 */
import { Plus } from 'lucide-react'
import { useState } from 'react'
import { Checkbox } from '../../controls/Checkbox.tsx'
import { EmptyBox } from '../../controls/EmptyBox.tsx'
import { ErrorLine } from '../../controls/ErrorLine.tsx'
import { useLayer } from '../../controls/open-layers.ts'
import { Tabs } from '../../controls/Tabs.tsx'
import { useLedgerQuery } from '../../ledger-query.ts'
import { useLedgerStyle } from '../../texts/money.ts'
import { uiTexts, useUiLanguage } from '../../texts/ui-language.ts'
import { RulesList } from '../rules/RulesList.tsx'
import { AddCategorySheet, type NewCategoryParent } from './AddCategorySheet.tsx'
import { CategoryDetail } from './CategoryDetail.tsx'
import { CategoryTree } from './CategoryTree.tsx'
import './categories.css'
import { EditCategorySheet } from './EditCategorySheet.tsx'
import { targetFigures } from './target-figures.ts'
import { useCategoryEdits } from './use-category-edits.ts'
import { useNarrow } from './use-narrow.ts'

/**
 * With as const the state below can hold only these two names, and each of them is a key of
 * texts.tabs.
 */
const tabs = ['categories', 'rules'] as const

/** Below this width of its own, the screen has no room for a panel beside the list. */
const leastWidthForPanel = 920

/** The groups and their categories, with a panel for the one that is selected; on a second tab the rules. */
export function CategoriesScreen({ month }: { month: string }) {
  const texts = uiTexts.categories
  const [tab, setTab] = useState<(typeof tabs)[number]>('categories')
  const [withArchived, setWithArchived] = useState(false)
  // Ids are kept, not records, so each drawing finds the record as the ledger last gave it.
  const [selectedId, select] = useState<number | null>(null)
  // Kept here because the tree is taken away while the rules show, and its open groups would be
  // lost with it.
  const [openGroups, setOpenGroups] = useState<readonly number[]>([])
  const [editedId, setEditedId] = useState<number | null>(null)
  // Null means no sheet. A parent whose id is null asks for a new group, and its siblings are then
  // the other groups, whose parentId is null too.
  const [newIn, setNewIn] = useState<NewCategoryParent | null>(null)
  const [isAddingRule, setAddingRule] = useState(false)
  // Measured on the outermost element, which both tabs share: 919 pixels count as narrow, 920 do
  // not.
  const { isNarrow, ref } = useNarrow(leastWidthForPanel)

  // The frame does not draw this screen again when one of these changes.
  useUiLanguage()
  useLedgerStyle()
  const flat = useLedgerQuery('flatCategories', [])
  // Only the list is drawn from this one. Lookups use the flat list, which does not depend on the
  // checkbox for archived ones.
  const tree = useLedgerQuery('categories', [withArchived])
  const overview = useLedgerQuery('overview', [month])
  const [shownTree, setShownTree] = useState(tree.data)
  // The list stays, and the page where it is scrolled to, while another is read.
  if (tree.data && tree.data !== shownTree) setShownTree(tree.data)

  // Empty until the first read, so nothing counts as selected yet. The check of flat.data further
  // down keeps that from clearing the selection.
  const categories = flat.data ?? []
  const selected = categories.find(({ id }) => id === selectedId)
  const edited = categories.find(({ id }) => id === editedId)
  // Stays null while the overview is unread, which keeps the target fields disabled instead of
  // showing a target of 0 as if it were set.
  const figures = overview.data && selected ? targetFigures(overview.data, selected.id) : null
  const { edits, changeEdits } = useCategoryEdits(selected, figures)
  // The ledger gives the id of a deleted category out again.
  if (flat.data && selectedId !== null && !selected) select(null)

  // What was typed there and is not saved stays, until the person saves or cancels it.
  const closePanel = () => Object.keys(edits).length === 0 && select(null)
  // The layer exists only while the panel can be seen. With unsaved edits closePanel does nothing,
  // so the panel stays.
  useLayer(tab === 'categories' && selected ? closePanel : null)

  // Built once and placed in one of two spots below. The key gives another category a new panel,
  // so an error or a running save of the one before does not carry over.
  const detail = selected && (
    <CategoryDetail
      key={selected.id}
      category={selected}
      groups={categories.filter(({ parentId, isArchived }) => parentId === null && !isArchived)}
      month={month}
      figures={figures}
      edits={edits}
      onEdits={changeEdits}
      onMore={() => setEditedId(selected.id)}
      onRules={() => setTab('rules')}
      onClose={isNarrow ? () => select(null) : undefined}
    />
  )
  return (
    <div ref={ref}>
      <div className="categoriesHead">
        <Tabs areViews names={tabs} labelOf={(name) => texts.tabs[name]} chosen={tab} onChoose={setTab} />
        {tab === 'categories' ? (
          <>
            <Checkbox label={texts.showArchived} checked={withArchived} onChange={setWithArchived} />
            <NewButton label={texts.newGroup} onPress={() => setNewIn({ id: null, name: '' })} />
          </>
        ) : (
          <NewButton label={texts.newRule} onPress={() => setAddingRule(true)} />
        )}
      </div>
      {tab === 'rules' ? (
        <RulesList categories={categories} adding={isAddingRule} onCloseAdd={() => setAddingRule(false)} />
      ) : (
        <>
          <ErrorLine text={tree.error ?? flat.error ?? overview.error} />
          <div className="treeAndPanel">
            <CategoryTree
              groups={shownTree ?? []}
              openGroups={openGroups}
              onOpenGroups={setOpenGroups}
              selectedId={selected?.id ?? null}
              onSelect={(id) => select(isNarrow && id === selectedId ? null : id)}
              onAdd={setNewIn}
              panel={isNarrow ? detail : null}
            />
            {!isNarrow && (
              <aside>
                {detail ?? (
                  <EmptyBox>
                    <p>{texts.empty.lead}</p>
                    <p className="muted">{texts.empty.note}</p>
                  </EmptyBox>
                )}
              </aside>
            )}
          </div>
        </>
      )}
      {edited && (
        <EditCategorySheet category={edited} categories={categories} onClose={() => setEditedId(null)} />
      )}
      {newIn && (
        <AddCategorySheet
          parent={newIn}
          siblings={categories.filter(({ parentId }) => parentId === newIn.id).map(({ name }) => name)}
          onClose={() => setNewIn(null)}
        />
      )}
    </div>
  )
}

function NewButton({ label, onPress }: { label: string; onPress(): void }) {
  return (
    <button type="button" className="button primary" onClick={onPress}>
      <Plus className="icon" />
      {label}
    </button>
  )
}
