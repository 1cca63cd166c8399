/*
 * Shows the current colour on a button that opens a menu of swatches and a hex field. The
 * highlight is React state moved by keys or mouse, while the typed text lives only in the input
 * until readHex parses it. Swatches and typed text both end in report, which passes on real
 * changes alone. Closing through the menu's onClose takes the typed text first; Escape or picking
 * a swatch puts the old value back first.
 */
import { Check, ChevronDown } from 'lucide-react'
import { type CSSProperties, useRef, useState } from 'react'
import { uiTexts } from '../texts/ui-language.ts'
import './colour-picker.css'
import { FloatingMenu } from './FloatingMenu.tsx'
import { parseHexColour } from './hex-colour.ts'
import { swatchColours, swatchesPerRow } from './swatch-colours.ts'
import { usePicker } from './use-picker.ts'

type Props = {
  value: string
  /** Called with the colour picked, when it is another than before. */
  onChange: (colour: string) => void
}

/** A field for a colour: one of the swatches, or any other by its hex text. */
export function ColourPicker({ value, onChange }: Props) {
  const texts = uiTexts.common.colorPicker
  const hex = useRef<HTMLInputElement>(null)
  const [highlight, setHighlight] = useState(0)

  // It is -1 for a colour outside the swatches: none is then ticked, and the highlight starts at
  // 0.
  const selected = swatchColours.indexOf(value.toLowerCase())
  const { button, isOpen, close, closeAndReturn, id, attributes } = usePicker({
    onOpen: () => setHighlight(Math.max(0, selected)),
    keys: {
      ArrowRight: () => move(1),
      ArrowLeft: () => move(-1),
      ArrowDown: () => move(swatchesPerRow),
      ArrowUp: () => move(-swatchesPerRow),
      Enter: () => choose(swatchColours[highlight]),
    },
  })
  // Stops at both ends instead of wrapping: a step of -1 from index 0 stays at 0.
  const move = (step: number) =>
    setHighlight((current) => Math.max(0, Math.min(current + step, swatchColours.length - 1)))
  const report = (colour: string) => {
    // Only value is lowered here, so colour must already be in lower case, or the same colour
    // would count as a change.
    if (colour !== value.toLowerCase()) onChange(colour)
  }
  /** What is typed in the hex field is given up, or it would count as the focus leaves the field. */
  const giveUp = () => {
    if (hex.current) hex.current.value = value
    closeAndReturn()
  }
  const choose = (colour: string) => {
    // Has to run before report: with the old value back in the field, its blur finds no change,
    // and only the picked colour is reported.
    giveUp()
    report(colour)
  }
  /** Takes the typed text when it is a colour, else puts the value back. */
  const readHex = (take: (colour: string) => void) => {
    if (!hex.current) return
    const colour = parseHexColour(hex.current.value)
    // Text that does not parse gives null, so the field returns to value and take is not called.
    hex.current.value = colour ?? value
    if (colour) take(colour)
  }

  const swatchId = (index: number) => `${id}-${index}`
  return (
    <>
      <button
        {...attributes}
        type="button"
        className="listbox large"
        role="combobox"
        aria-label={texts.label}
        aria-expanded={isOpen}
        aria-haspopup="listbox"
        aria-activedescendant={isOpen ? swatchId(highlight) : undefined}
      >
        <i className="swatch" style={swatchStyle(value)} />
        <span>{value.toUpperCase()}</span>
        <ChevronDown className="icon" />
      </button>
      {isOpen && (
        <FloatingMenu
          id={id}
          className="menu colours"
          opener={button}
          leastBelow={220}
          onClose={() => {
            // Read before closing, because the input goes away with the menu and hex.current is
            // then null.
            readHex(report)
            close()
          }}
          onEscape={giveUp}
        >
          {/* A press must not take the focus from the field. */}
          <div role="listbox" aria-label={texts.label} onMouseDown={(event) => event.preventDefault()}>
            {swatchColours.map((colour, index) => (
              // biome-ignore lint/a11y/useKeyWithClickEvents: the field hears the keys.
              <div
                key={colour}
                id={swatchId(index)}
                role="option"
                tabIndex={-1}
                aria-label={colour}
                aria-selected={index === selected}
                className={index === highlight ? 'swatch highlighted' : 'swatch'}
                style={swatchStyle(colour)}
                onMouseMove={() => setHighlight(index)}
                onClick={() => choose(colour)}
              >
                {index === selected && <Check className="icon" />}
              </div>
            ))}
          </div>
          <label>
            {texts.hex}
            <input
              ref={hex}
              className="field"
              defaultValue={value}
              spellCheck={false}
              autoComplete="off"
              onBlur={() => readHex(report)}
              onKeyDown={(event) => {
                // While an input method is composing, Enter confirms its text and must not choose
                // a colour.
                if (event.key !== 'Enter' || event.nativeEvent.isComposing) return
                event.preventDefault()
                // With choose, a valid colour also closes the menu; after invalid text it stays
                // open.
                readHex(choose)
              }}
            />
          </label>
        </FloatingMenu>
      )}
    </>
  )
}

function swatchStyle(colour: string) {
  // The cast is needed because CSSProperties does not know custom properties.
  return { '--swatch': colour } as CSSProperties
}
