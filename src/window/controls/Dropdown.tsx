import { Check, ChevronDown, Search } from 'lucide-react'
import { type CSSProperties, useLayoutEffect, useState } from 'react'
import { fillTemplate } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'
import {
  type DropdownOption,
  dropdownFilterThreshold,
  filterOptions,
  optionRuns,
} from './dropdown-options.ts'
import { FloatingMenu } from './FloatingMenu.tsx'
import { takeFocus } from './take-focus.ts'
import { usePicker } from './use-picker.ts'

export type DropdownSize = 'md' | 'sm' | 'lg' | 'bare' | 'chip'

type Props = {
  value: string
  options: readonly DropdownOption[]
  /** Called with the value picked, when it is another than before. */
  onChange: (value: string) => void
  /** Whether picking the value that it has says something too: `onChange` is then called as well. */
  canConfirm?: boolean
  ariaLabel: string
  /** Shown while no option has the value. */
  placeholder?: string
  /** `lg` is as wide as what holds it, `bare` has no frame, `chip` is one of several in a row. */
  size?: DropdownSize
  align?: 'start' | 'end'
  disabled?: boolean
  /** -1 where the arrow keys lead to it. */
  tabIndex?: number
}

const sizeClasses: Record<DropdownSize, string> = {
  md: '',
  sm: 'small',
  lg: 'large',
  bare: 'bare',
  chip: 'chip',
}

/** The list box. A long list has a box to filter it by typing. */
export function Dropdown({
  value,
  options,
  onChange,
  canConfirm = false,
  ariaLabel,
  placeholder = '',
  size = 'md',
  align,
  disabled,
  tabIndex,
}: Props) {
  const [typed, setTyped] = useState('')
  /** The option's value: while the list is open, other options can arrive. Null for the first of them. */
  const [highlight, setHighlight] = useState<string | null>(null)

  const selected = options.find((option) => option.value === value)
  const hasFilter = options.length > dropdownFilterThreshold
  const shown = filterOptions(options, hasFilter ? typed : '')
  const placeOf = (wanted: string | null) =>
    Math.max(
      0,
      shown.findIndex((option) => option.value === wanted),
    )
  const highlightedAt = placeOf(highlight)
  const highlighted = shown[highlightedAt]

  const { button, isOpen, close, closeAndReturn, onKeyDown, id, attributes } = usePicker({
    onOpen() {
      setTyped('')
      setHighlight(value)
    },
    keys: {
      ArrowDown: () => move(1),
      ArrowUp: () => move(-1),
      Enter: () => highlighted && pick(highlighted),
      Tab: () => closeAndReturn(),
    },
  })
  const pick = (option: DropdownOption) => {
    closeAndReturn()
    if (option.value !== value || canConfirm) onChange(option.value)
  }
  const filter = (text: string) => {
    setTyped(text)
    setHighlight(null)
  }
  const move = (step: number) => setHighlight((last) => shown[placeOf(last) + step]?.value ?? last)

  const highlightedId = isOpen && highlighted ? `${id}-${highlightedAt}` : undefined
  useLayoutEffect(() => {
    if (highlightedId) document.getElementById(highlightedId)?.scrollIntoView({ block: 'nearest' })
  }, [highlightedId])

  const state = {
    role: 'combobox',
    'aria-haspopup': 'listbox',
    'aria-expanded': isOpen,
    // The focus stays where it is, and a screen reader follows this.
    'aria-activedescendant': highlightedId,
  } as const
  const texts = uiTexts.common.dropdown
  return (
    <>
      <button
        {...state}
        {...attributes}
        type="button"
        className={`listbox ${sizeClasses[size]}`}
        aria-label={ariaLabel}
        disabled={disabled}
        tabIndex={tabIndex}
      >
        {selected?.color && <Dot color={selected.color} />}
        {selected?.image && <Picture address={selected.image} />}
        <span>{selected?.label ?? placeholder}</span>
        <ChevronDown className="icon" />
      </button>
      {isOpen && (
        <FloatingMenu
          opener={button}
          align={align}
          onClose={close}
          onEscape={typed ? () => filter('') : closeAndReturn}
        >
          {hasFilter && (
            <div className="field quiet">
              <Search className="icon" />
              <input
                {...state}
                ref={takeFocus}
                value={typed}
                placeholder={texts.filter}
                aria-label={fillTemplate(texts.filterAria, { what: ariaLabel })}
                aria-autocomplete="list"
                aria-controls={id}
                onChange={(event) => filter(event.target.value)}
                onKeyDown={onKeyDown}
              />
            </div>
          )}
          {shown.length === 0 && <p role="status">{texts.empty}</p>}
          {/* A press must not take the focus from the button or the filter box. */}
          <div id={id} role="listbox" aria-label={ariaLabel} onMouseDown={(event) => event.preventDefault()}>
            {optionRuns(shown).map(({ heading, start, options: run }) => {
              const drawn = run.map((option, index) => (
                <Option
                  key={option.value}
                  id={`${id}-${start + index}`}
                  option={option}
                  isSelected={option === selected}
                  isHighlighted={option === highlighted}
                  onPoint={() => setHighlight(option.value)}
                  onPick={() => pick(option)}
                />
              ))
              if (!heading) return drawn
              return (
                // biome-ignore lint/a11y/useSemanticElements: a list box holds no fieldset.
                <div key={start} role="group" aria-label={heading}>
                  <p aria-hidden>{heading}</p>
                  {drawn}
                </div>
              )
            })}
          </div>
        </FloatingMenu>
      )}
    </>
  )
}

type OptionProps = {
  id: string
  option: DropdownOption
  isSelected: boolean
  isHighlighted: boolean
  onPoint: () => void
  onPick: () => void
}

function Option({ id, option, isSelected, isHighlighted, onPoint, onPick }: OptionProps) {
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: the button and the filter box hear the keys.
    <div
      id={id}
      role="option"
      tabIndex={-1}
      aria-selected={isSelected}
      className={isHighlighted ? 'option highlighted' : 'option'}
      // Not when the list moves under a pointer at rest, as it does by the arrow keys.
      onMouseMove={onPoint}
      onClick={onPick}
    >
      {option.image ? <Picture address={option.image} /> : <Check className="icon" />}
      {option.color && <Dot color={option.color} />}
      <span>{option.label}</span>
      {option.image && <Check className="icon" />}
    </div>
  )
}

function Dot({ color }: { color: string }) {
  return <i className="dot" style={{ '--dot': color } as CSSProperties} />
}

function Picture({ address }: { address: string }) {
  return <img className="flag" src={address} alt="" loading="lazy" draggable={false} />
}
