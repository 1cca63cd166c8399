import { ChevronLeft, ChevronRight, type LucideIcon, PanelLeft } from 'lucide-react'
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

/** `months` has the newest first. A month that is not among them has no neighbours. */
function MonthStepper({ months, month, onMonth }: NonNullable<Parameters<typeof PageHeader>[0]['stepper']>) {
  const texts = uiTexts.shell.header
  const index = months.indexOf(month)
  const older = index < 0 ? undefined : months[index + 1]
  const newer = months[index - 1]
  return (
    <div className="stepper">
      <MonthArrow label={texts.prevMonth} icon={ChevronLeft} to={older} onMonth={onMonth} />
      <Dropdown
        size="bare"
        ariaLabel={texts.month}
        value={month}
        options={months.map((value) => ({ value, label: uiMonthLabel(value) }))}
        onChange={onMonth}
      />
      <MonthArrow label={texts.nextMonth} icon={ChevronRight} to={newer} onMonth={onMonth} />
    </div>
  )
}

/** At its end it keeps the focus, so it is not disabled outright. */
function MonthArrow(props: { label: string; icon: LucideIcon; to?: string; onMonth(month: string): void }) {
  const { label, icon: Icon, to, onMonth } = props
  return (
    <button
      type="button"
      className="iconButton"
      aria-label={label}
      aria-disabled={!to}
      onClick={() => to && onMonth(to)}
    >
      <Icon className="icon" />
    </button>
  )
}
