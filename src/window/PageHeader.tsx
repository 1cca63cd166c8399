import { ChevronLeft, ChevronRight, Download, PanelLeft, SquarePen } from 'lucide-react'
import { askChat, railStore } from './chat/rail.ts'
import { Dropdown } from './controls/Dropdown.tsx'
import { IconButton } from './controls/IconButton.tsx'
import { Pill } from './controls/Pill.tsx'
import { useStore } from './store.ts'
import { uiMonthLabel } from './texts/dates.ts'
import { uiTexts } from './texts/ui-language.ts'

/** The bar over a screen: its name, and the month it shows where it shows one. */
export function PageHeader(props: {
  title: string
  /** Whether what the screen shows is made up. */
  isSample: boolean
  /** Given while the sidebar is hidden. */
  onShowNav?(): void
  stepper?: Stepper
  onImport(): void
}) {
  const { title, isSample, onShowNav, stepper, onImport } = props
  const texts = uiTexts.shell
  const isChatOpen = useStore(railStore, (rail) => rail.isOpen)
  return (
    <header className="header">
      {onShowNav && (
        <IconButton
          icon={PanelLeft}
          label={texts.showSidebar}
          title={texts.showSidebarTitle}
          className="sidebarSwitch"
          onClick={onShowNav}
        />
      )}
      <h1 title={isSample ? texts.header.sampleTitle : undefined}>
        {title} {isSample && <Pill tone="amber">{texts.header.sample}</Pill>}
      </h1>
      {stepper && <MonthStepper {...stepper} />}
      <button type="button" className="button" onClick={onImport}>
        <Download className="icon" />
        {texts.header.import}
      </button>
      {!isChatOpen && (
        <button type="button" className="button" title={texts.ask.buttonTitle} onClick={() => askChat()}>
          <SquarePen className="icon" />
          {texts.ask.button}
        </button>
      )}
    </header>
  )
}

type Stepper = {
  /** The newest first. */
  months: readonly string[]
  month: string
  onMonth(month: string): void
}

function MonthStepper({ months, month, onMonth }: Stepper) {
  const texts = uiTexts.shell.header
  const index = months.indexOf(month)
  // A month that is not among them has no neighbours.
  const older = index < 0 ? undefined : months[index + 1]
  const newer = months[index - 1]
  // At either end the button keeps the focus, so it is not disabled outright.
  const stepTo = (to?: string) => ({ 'aria-disabled': !to, onClick: () => to && onMonth(to) })
  return (
    <div className="stepper">
      <IconButton icon={ChevronLeft} label={texts.prevMonth} {...stepTo(older)} />
      <Dropdown
        size="bare"
        ariaLabel={texts.month}
        value={month}
        options={months.map((value) => ({ value, label: uiMonthLabel(value) }))}
        onChange={onMonth}
      />
      <IconButton icon={ChevronRight} label={texts.nextMonth} {...stepTo(newer)} />
    </div>
  )
}
