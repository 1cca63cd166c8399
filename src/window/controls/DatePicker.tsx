import { CalendarDays, ChevronLeft, ChevronRight } from 'lucide-react'
import { type FocusEvent, type KeyboardEvent, useId, useRef, useState } from 'react'
import { addDays, addMonths, dayOfMonth, isDay, monthOf } from '../../bridge/days.ts'
import { today } from '../app-state.ts'
import { uiMonthName, weekdayInitials } from '../texts/dates.ts'
import { fillTemplate } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { calendarWeeks, fullDayLabel } from './calendar-days.ts'
import './date-picker.css'
import { closeAndReturn, FloatingMenu } from './FloatingMenu.tsx'
import { IconButton } from './IconButton.tsx'

type Props = {
  /** A day as YYYY-MM-DD, or an empty text. */
  value: string
  /** Called with the day picked, when it is another than before. */
  onChange: (value: string) => void
  /** Whether the day can be taken out again. */
  clearable?: boolean
  label?: string
  placeholder?: string
}

/** A field for a day, picked from a calendar. The focus stays on the field while the arrow keys move in it. */
export function DatePicker({ value, onChange, clearable = false, label, placeholder }: Props) {
  const texts = uiTexts.common.datePicker
  const field = useRef<HTMLButtonElement>(null)
  const id = useId()
  const [isOpen, setOpen] = useState(false)
  const [month, setMonth] = useState('')
  const [highlight, setHighlight] = useState('')

  const open = () => {
    const start = isDay(value) ? value : today()
    setHighlight(start)
    setMonth(monthOf(start))
    setOpen(true)
  }
  const close = () => setOpen(false)
  const pick = (day: string) => {
    closeAndReturn(field, close)
    if (day !== value) onChange(day)
  }
  const move = (days: number) => {
    const day = addDays(highlight, days)
    setHighlight(day)
    setMonth(monthOf(day))
  }
  const turn = (months: number) => setMonth(addMonths(month, months))

  const keys: Record<string, (() => void) | undefined> = isOpen
    ? {
        ArrowLeft: () => move(-1),
        ArrowRight: () => move(1),
        ArrowUp: () => move(-7),
        ArrowDown: () => move(7),
        PageUp: () => turn(-1),
        PageDown: () => turn(1),
        Enter: () => pick(highlight),
      }
    : { ArrowDown: open, Enter: open, ' ': open }
  const onKeyDown = (event: KeyboardEvent) => {
    if (!Object.hasOwn(keys, event.key)) return
    // On a button of the calendar, Enter presses that button.
    if (event.key === 'Enter' && event.target !== field.current) return
    event.preventDefault()
    // Held down, Enter opens the calendar and does not pick from it at once.
    if (event.key !== 'Enter' || !event.repeat) keys[event.key]?.()
  }

  const calendarId = `${id}-calendar`
  const cellId = (day: string) => `${id}-${day}`
  /** Tab leads from the field into the calendar, and behind its last button out of both. */
  const onBlur = ({ relatedTarget }: FocusEvent) => {
    const calendar = document.getElementById(calendarId)
    if (relatedTarget && relatedTarget !== field.current && !calendar?.contains(relatedTarget)) close()
  }

  const weeks = isOpen ? calendarWeeks(month) : []
  return (
    <>
      <button
        ref={field}
        type="button"
        className="listbox large dateField"
        role="combobox"
        aria-label={label ?? texts.label}
        aria-haspopup="grid"
        aria-expanded={isOpen}
        aria-controls={isOpen ? calendarId : undefined}
        aria-activedescendant={weeks.flat().includes(highlight) ? cellId(highlight) : undefined}
        onClick={isOpen ? close : open}
        onKeyDown={onKeyDown}
        onBlur={onBlur}
      >
        {value ? (
          <span>{fullDayLabel(value)}</span>
        ) : (
          <span className="placeholder">{placeholder ?? texts.placeholder}</span>
        )}
        <CalendarDays className="icon" />
      </button>
      {isOpen && (
        <FloatingMenu
          id={calendarId}
          className="menu calendar"
          opener={field}
          leastBelow={330}
          onClose={close}
          onKeyDown={onKeyDown}
          onBlur={onBlur}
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
          <div role="grid" aria-label={label ?? texts.label}>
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
