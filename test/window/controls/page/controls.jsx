/*
 * Draws the controls on one page for browser tests to drive, with React state in place of a
 * ledger. A control takes its value from that state, and its change goes through report, which
 * notes the value in a global list and then sets the state. So the control shows the change and a
 * test can read it. The names, the order and the first values matter, since the tests look for
 * names and walk from control to control by Tab.
 */
import { useState } from 'react'
import { createRoot } from 'react-dom/client'
import { foreignMoneyStyle, moneyStyle } from '../../../../src/budget/money/money-style.ts'
import { regionTable } from '../../../../src/budget/money/regions.ts'
import { Checkbox } from '../../../../src/window/controls/Checkbox.tsx'
import { ColourPicker } from '../../../../src/window/controls/ColourPicker.tsx'
import { DatePicker } from '../../../../src/window/controls/DatePicker.tsx'
import { Dropdown } from '../../../../src/window/controls/Dropdown.tsx'
import { Flag } from '../../../../src/window/controls/Flag.tsx'
import { LabelledField } from '../../../../src/window/controls/LabelledField.tsx'
import { LeftOutLine } from '../../../../src/window/controls/LeftOutLine.tsx'
import { MoneyInput } from '../../../../src/window/controls/MoneyInput.tsx'
import { regionOptions } from '../../../../src/window/controls/region-options.ts'
import { Sheet } from '../../../../src/window/controls/Sheet.tsx'
import { takeFocus } from '../../../../src/window/controls/take-focus.ts'
import '../../../../src/window/look.css'
import '../../../../src/window/controls/controls.css'
import { setLedgerStyle } from '../../../../src/window/texts/money.ts'

/** What the controls reported, for a test to read. */
window.reports = []

/**
 * Thirteen letters: a to e stand under Early, f to m under Late.
 */
const letters = [...'abcdefghijklm'].map((name) => ({
  value: name,
  label: `Letter ${name}`,
  group: name < 'f' ? 'Early' : 'Late',
}))
const countries = regionOptions(regionTable.map(({ code }) => moneyStyle(code)))

function App() {
  const [letter, setLetter] = useState('b')
  const [country, setCountry] = useState('US')
  const [amount, setAmount] = useState(12)
  const [day, setDay] = useState('2026-03-05')
  const [colour, setColour] = useState('#0d9488')
  const [isTicked, setTicked] = useState(false)
  // null means no sheet, 'first' the outer one, and 'second' the inner one over it. The outer
  // sheet is drawn for both, so closing the inner one goes back to it.
  const [sheet, setSheet] = useState(null)
  // Where the letters of Low begin: 1 gives b and c, and 0 puts a in front.
  const [firstLow, setFirstLow] = useState(1)
  window.addLetterA = () => setFirstLow(0)
  // Wraps a setter so that the value is noted before the state changes, even if it equals the one
  // before.
  const report = (set) => (value) => {
    window.reports.push(value)
    set(value)
  }
  // The letter boxes share one value, so a pick in one shows in the others. This is called as a
  // plain function: a component made in here would be a new one at each drawing and would lose its
  // open list.
  const letterBox = (name, options) => (
    <Dropdown ariaLabel={name} options={options} value={letter} onChange={report(setLetter)} />
  )
  // At 1500 the page is taller than the test window, so it can scroll behind an open menu. Low is
  // fixed near the bottom, where a menu has no room below.
  return (
    <main style={{ height: 1500, padding: 20 }}>
      {letterBox('Twelve', letters.slice(0, 12))}
      <Dropdown ariaLabel="Country" options={countries} value={country} onChange={report(setCountry)} />
      <LabelledField label="Caption">{letterBox('Captioned', letters)}</LabelledField>
      <LabelledField label="Amount">
        <MoneyInput value={amount} onChange={report(setAmount)} />
      </LabelledField>
      <button type="button" onClick={() => setAmount(1234.5)}>
        Set amount
      </button>
      <button type="button" onClick={() => setLedgerStyle(moneyStyle('DE'))}>
        German money
      </button>
      <Flag code="EU" />
      <LeftOutLine
        leftOut={[
          { currency: 'EUR', rows: 1, out: 12.5, in: 0, style: foreignMoneyStyle('EUR') },
          { currency: 'JPY', rows: 2, out: 0, in: 0, style: foreignMoneyStyle('JPY') },
        ]}
      />
      <div style={{ width: 300 }}>
        <DatePicker label="Day" value={day} onChange={report(setDay)} />
        <ColourPicker value={colour} onChange={report(setColour)} />
      </div>
      <button type="button" onClick={() => setSheet('first')}>
        Open sheet
      </button>
      <div style={{ position: 'fixed', bottom: 10 }}>{letterBox('Low', letters.slice(firstLow, 3))}</div>
      {sheet && (
        <Sheet title="Outer" onClose={() => setSheet(null)}>
          {letterBox('Thirteen', letters)}
          <Checkbox label="Ticked" checked={isTicked} onChange={report(setTicked)}>
            Small print
          </Checkbox>
          <input aria-label="Note" />
          <button type="button" onClick={() => setSheet('second')}>
            Open inner
          </button>
        </Sheet>
      )}
      {sheet === 'second' && (
        <Sheet title="Inner" onClose={() => setSheet('first')}>
          <input aria-label="Inner field" ref={takeFocus} />
        </Sheet>
      )}
    </main>
  )
}

// The amount field gets no style from App, so the ledger's style is set before the first drawing.
// A reload runs this again, which undoes a press on German money.
setLedgerStyle(moneyStyle('US'))
createRoot(document.getElementById('root')).render(<App />)
