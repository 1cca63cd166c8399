import { CalendarDays, ChevronLeft, ChevronRight } from 'lucide-react'
import { useState } from 'react'
import { addDays, addMonths, dayOfMonth, isDay, monthOf } from '../../bridge/days.ts'
import { today } from '../app-state.ts'
import { fullDayLabel, uiMonthName, weekdayInitials } from '../texts/dates.ts'
import { fillTemplate } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { calendarWeeks } from './calendar-days.ts'
import './date-picker.css'
import { FloatingMenu } from './FloatingMenu.tsx'
import { IconButton } from './IconButton.tsx'
import { usePicker } from './use-picker.ts'

type Props = {
  /** A day as YYYY-MM-DD, or an empty text. */
  value: string
  /** Called with the day picked, when it is another than before. */
  onChange: (value: string) => void
  /** Whether the day can be taken out again. */
  clearable?: boolean
  label: string
  /** Shown while there is no day. */
  placeholder?: string
}

/** A field for a day, picked from a calendar. The focus stays on the field while the arrow keys move in it. */
export function DatePicker({ value, onChange, clearable = false, label, placeholder }: Props) {
  const texts = uiTexts.common.datePicker
  const [month, setMonth] = useState('')
  const [highlight, setHighlight] = useState('')

  const { button, isOpen, close, closeAndReturn, onKeyDown, id, attributes } = usePicker({
    onOpen: () => show(isDay(value) ? value : today()),
    keys: {
      ArrowLeft: () => move(-1),
      ArrowRight: () => move(1),
      ArrowUp: () => move(-7),
      ArrowDown: () => move(7),
      PageUp: () => turn(-1),
      PageDown: () => turn(1),
      Enter: () => pick(highlight),
    },
  })
  const show = (day: string) => {
    setHighlight(day)
    setMonth(monthOf(day))
  }
  const move = (days: number) => show(addDays(highlight, days))
  const turn = (months: number) => setMonth(addMonths(month, months))
  const pick = (day: string) => {
    closeAndReturn()
    if (day !== value) onChange(day)
  }

  const cellId = (day: string) => `${id}-${day}`
  const weeks = isOpen ? calendarWeeks(month) : []
  return (
    <>
      <button
        {...attributes}
        type="button"
        className="listbox large dateField"
        role="combobox"
        aria-label={label}
        aria-expanded={isOpen}
        aria-haspopup="grid"
        aria-activedescendant={weeks.flat().includes(highlight) ? cellId(highlight) : undefined}
      >
        {value ? <span>{fullDayLabel(value)}</span> : <span className="placeholder">{placeholder}</span>}
        <CalendarDays className="icon" />
      </button>
      {isOpen && (
        <FloatingMenu
          id={id}
          className="menu calendar"
          opener={button}
          leastBelow={330}
          onClose={close}
          onKeyDown={onKeyDown}
          // A press must not take the focus from the field.
          onMouseDown={(event) => event.preventDefault()}
        >
          <div className="calendarHead">
            <b aria-live="polite">
              {fillTemplate(texts.monthYear, { month: uiMonthName(month), year: month.slice(0, 4) })}
            </b>
            <IconButton icon={ChevronLeft} label={texts.prevMonth} onClick={() => turn(-1)} />
            <IconButton icon={ChevronRight} label={texts.nextMonth} onClick={() => turn(1)} />
          </div>
          {/* biome-ignore lint/a11y/useSemanticElements: a table could not shrink with the window. */}
          <div role="grid" aria-label={label}>
            {/* biome-ignore lint/a11y/useSemanticElements: as above. */}
            {/* biome-ignore lint/a11y/useFocusableInteractive: the focus stays on the field. */}
            <div role="row">
              {weekdayInitials().map((initial, weekday) => (
                // biome-ignore lint/a11y/useSemanticElements: as above.
                // biome-ignore lint/a11y/useFocusableInteractive: as above.
                // biome-ignore lint/suspicious/noArrayIndexKey: the weekdays keep their order.
                <span key={weekday} role="columnheader">
                  {initial}
                </span>
              ))}
            </div>
            {weeks.map((week) => (
              // biome-ignore lint/a11y/useSemanticElements: as above.
              // biome-ignore lint/a11y/useFocusableInteractive: as above.
              <div key={week[0]} role="row">
                {week.map((day) => (
                  // biome-ignore lint/a11y/useSemanticElements: as above.
                  // biome-ignore lint/a11y/useFocusableInteractive: as above.
                  // biome-ignore lint/a11y/useKeyWithClickEvents: the field hears the keys.
                  <span
                    key={day}
                    id={cellId(day)}
                    role="gridcell"
                    className={cellClass(day, month, highlight)}
                    aria-label={fullDayLabel(day)}
                    aria-selected={day === value}
                    aria-current={day === today() ? 'date' : undefined}
                    // Not when the month changes under a pointer at rest.
                    onMouseMove={() => setHighlight(day)}
                    onClick={() => pick(day)}
                  >
                    {dayOfMonth(day)}
                  </span>
                ))}
              </div>
            ))}
          </div>
          <div className="calendarFoot">
            {clearable && value && (
              <button type="button" className="link" onClick={() => pick('')}>
                {texts.clear}
              </button>
            )}
            <button type="button" className="link" onClick={() => pick(today())}>
              {texts.today}
            </button>
          </div>
        </FloatingMenu>
      )}
    </>
  )
}

function cellClass(day: string, month: string, highlight: string): string {
  return [!day.startsWith(month) && 'outside', day === highlight && 'highlighted'].filter(Boolean).join(' ')
}
