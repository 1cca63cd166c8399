import { useState } from 'react'
import { useLedgerStyle } from '../texts/money.ts'
import { takeFocus } from './take-focus.ts'
import { readTypedMoney, writtenMoney } from './typed-money.ts'

type Props = {
  value: number
  onChange: (value: number) => void
  autoFocus?: boolean
}

/** A field for an amount, typed as the ledger's country writes it. An empty field is 0. */
export function MoneyInput({ value, onChange, autoFocus = false }: Props) {
  const style = useLedgerStyle()
  const read = (text: string) => readTypedMoney(text, style)
  const [typed, setTyped] = useState('')
  // What was typed stands while it comes to the value, or "12." could not become "12.5".
  const isTyped = read(typed).amount === value
  const written = writtenMoney(value, style)

  const tidy = (field: HTMLInputElement) => {
    // The caret stays where it is, and does not jump to the end when a character is taken out.
    const caret = read(field.value.slice(0, field.selectionStart ?? undefined)).text.length
    field.value = read(field.value).text
    field.setSelectionRange(caret, caret)
    setTyped(field.value)
  }
  /** "1,234" may be meant as a thousand. Once it is left, the field shows what it read, in the money's decimals. */
  const settle = () => {
    if (!isTyped || !/[.,]\d{3,}$/.test(typed)) return
    setTyped('')
    onChange(read(written).amount)
  }

  return (
    <input
      ref={autoFocus ? takeFocus : undefined}
      className="field"
      inputMode="decimal"
      autoComplete="off"
      value={isTyped ? typed : written}
      placeholder="0"
      onChange={({ target, nativeEvent }) => {
        // Changing the text while it is being composed would break it off.
        if ((nativeEvent as InputEvent).isComposing) setTyped(target.value)
        else tidy(target)
        onChange(read(target.value).amount)
      }}
      onCompositionEnd={({ currentTarget }) => tidy(currentTarget)}
      onBlur={settle}
    />
  )
}
