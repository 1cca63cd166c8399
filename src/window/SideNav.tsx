/*
 * Draws the sidebar from its props and keeps no state of its own: picks, settings, export and
 * reset are handed up to the page, while the question field opens the chat directly. The place
 * passed in decides which button carries aria-current, and handFocusOn relies on that mark to find
 * where the focus should go. Optional props decide by their presence whether their part is drawn
 * at all.
 */
import {
  Bug,
  ChartColumn,
  ChartPie,
  CircleQuestionMark,
  Download,
  Eraser,
  Leaf,
  List,
  type LucideIcon,
  PanelLeft,
  Settings,
  SquarePen,
  Tag,
} from 'lucide-react'
import type { CurrencyStyle } from '../budget/money/money-style.ts'
import type { AvailableUpdate } from '../state/update-record.ts'
import { BankSyncFooter } from './bank/BankSyncFooter.tsx'
import { askChat } from './chat/rail.ts'
import { Flag } from './controls/Flag.tsx'
import { IconButton } from './controls/IconButton.tsx'
import { type PageTab, pageTabs, tabLabel } from './page-tabs.ts'
import { fillTemplate } from './texts/templates.ts'
import { uiTexts } from './texts/ui-language.ts'
import { UpdateLine } from './UpdateLine.tsx'

/**
 * Keyed by PageTab, so a tab added there without an icon here fails the type check.
 */
const tabIcons: Record<PageTab, LucideIcon> = {
  spending: ChartPie,
  transactions: List,
  categories: Tag,
  analysis: ChartColumn,
  habits: Leaf,
}

/** The column on the left: where to go, and what can be done with the whole ledger. */
export function SideNav(props: {
  /** Where the person is. */
  place: PageTab | 'help'
  /**
   * Help is a place but not one of pageTabs, so it has its own button further down. While it is
   * open, no tab is marked as current.
   */
  onPick(place: PageTab | 'help'): void
  /** How many rows need review. */
  badge: number
  /**
   * The button here hides the sidebar; the page header is given the same callback to bring it
   * back.
   */
  onToggle(): void
  onSettings(): void
  /** The ledger's money, shown beside Settings. */
  currency?: CurrencyStyle
  /** Missing until the ledger is known. */
  onExport?(): void
  onFeedback(): void
  /** Missing while there is nothing to delete. */
  onReset?(): void
  /**
   * Null or missing, no update line is drawn.
   */
  update?: AvailableUpdate | null
}) {
  const texts = uiTexts.shell
  // Export and reset are left out rather than disabled when their callback is missing, so a button
  // can vanish between two draws, even under the focus.
  const { currency, onExport, onReset, update } = props
  return (
    <aside className="sidebar">
      <div className="brand">
        <Leaf className="icon" aria-hidden />
        Orvel
        <IconButton
          icon={PanelLeft}
          label={texts.hideSidebar}
          title={texts.hideSidebarTitle}
          className="sidebarSwitch"
          onClick={props.onToggle}
        />
      </div>
      <button type="button" className="field" title={texts.ask.fieldTitle} onClick={() => askChat()}>
        <SquarePen className="icon" />
        <span>{texts.ask.field}</span>
        <kbd>Ctrl+K</kbd>
      </button>
      <nav aria-label={texts.sections}>
        {pageTabs.map((tab) => {
          const Icon = tabIcons[tab]
          return (
            <button
              key={tab}
              type="button"
              className="place"
              aria-current={tab === props.place ? 'page' : undefined}
              onClick={() => props.onPick(tab)}
            >
              <Icon className="icon" />
              {tabLabel(tab)}
              {tab === 'transactions' && props.badge > 0 && <span>{props.badge}</span>}
            </button>
          )
        })}
      </nav>
      <div className="lesserPlaces">
        <button type="button" className="place lesser" title={texts.settingsTitle} onClick={props.onSettings}>
          <Settings className="icon" />
          {texts.settings}
          {currency && (
            <span role="img" aria-label={fillTemplate(texts.currencyAria, { currency: currency.currency })}>
              <Flag code={currency.region} />
              {currency.currency}
            </span>
          )}
        </button>
        {onExport && (
          <button type="button" className="place lesser" title={texts.dataExportTitle} onClick={onExport}>
            <Download className="icon" />
            {texts.dataExport}
          </button>
        )}
        <button
          type="button"
          className="place lesser"
          title={uiTexts.help.navTitle}
          aria-current={props.place === 'help' ? 'page' : undefined}
          onClick={() => props.onPick('help')}
        >
          <CircleQuestionMark className="icon" />
          {uiTexts.help.title}
        </button>
        <button
          type="button"
          className="place lesser"
          title={texts.sendFeedbackTitle}
          onClick={props.onFeedback}
        >
          <Bug className="icon" />
          {texts.sendFeedback}
        </button>
        {onReset && (
          <button
            ref={handFocusOn}
            type="button"
            className="place lesser"
            title={texts.startFreshTitle}
            onClick={onReset}
          >
            <Eraser className="icon" />
            {texts.startFresh}
          </button>
        )}
      </div>
      {update && <UpdateLine update={update} />}
      <BankSyncFooter />
    </aside>
  )
}

/** As a `ref`: a button that goes while it has the focus leaves it to the current tab. */
function handFocusOn(button: HTMLElement | null) {
  // React calls this returned function when the button goes, while it is still in the document, so
  // both the focus and the way up to the sidebar can still be read. The ref has to stay one
  // function outside the component: an inline one would be new at each draw, and React would run
  // this cleanup each time.
  return () => {
    // Focus that is elsewhere is left where it is.
    if (button !== document.activeElement) return
    // React omits the attribute where its value is undefined, so this matches the button of the
    // current place, which is the Help button while Help is open.
    button?.closest('.sidebar')?.querySelector<HTMLElement>('[aria-current]')?.focus()
  }
}
