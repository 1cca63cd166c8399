import { ChevronLeft, ChevronRight, PanelLeft } from 'lucide-react'
import { Dropdown } from './controls/Dropdown.tsx'
import { uiMonthLabel } from './texts/dates.ts'
import { uiTexts } from './texts/ui-language.ts'

/** The bar over a screen: its name, and the month it shows where it shows one. */
export function PageHeader(props: {
  title: string
  /** Given while the sidebar is hidden. */
  onShowNav?(): void
  stepper?: { months: string[]; month: string; onMonth(month: string): void }
}) {
  const { title, onShowNav, stepper } = props
  const texts = uiTexts.shell
  return (
    <header className="header">
      {onShowNav && (
        <button
          type="button"
          className="iconButton sidebarSwitch"
          title={texts.showSidebarTitle}
          aria-label={texts.showSidebar}
          onClick={onShowNav}
        >
          <PanelLeft className="icon" />
        </button>
      )}
      <h1>{title}</h1>
      {stepper && <MonthStepper {...stepper} />}
    </header>
  )
}

/**
 * `months` has the newest first. A month that is not among them has no neighbours. An arrow at its end keeps the
 * focus, so it is not disabled outright.
 */
function MonthStepper({ months, month, onMonth }: NonNullable<Parameters<typeof PageHeader>[0]['stepper']>) {
  const texts = uiTexts.shell.header
  const index = months.indexOf(month)
  const older = index < 0 ? undefined : months[index + 1]
  const newer = months[index - 1]
  return (
    <div className="stepper">
      <button
        type="button"
        className="iconButton"
        aria-label={texts.prevMonth}
        aria-disabled={!older}
        onClick={() => older && onMonth(older)}
      >
        <ChevronLeft className="icon" />
      </button>
      <Dropdown
        size="bare"
        ariaLabel={texts.month}
        value={month}
        options={months.map((value) => ({ value, label: uiMonthLabel(value) }))}
        onChange={onMonth}
      />
      <button
        type="button"
        className="iconButton"
        aria-label={texts.nextMonth}
        aria-disabled={!newer}
        onClick={() => newer && onMonth(newer)}
      >
        <ChevronRight className="icon" />
      </button>
    </div>
  )
}
