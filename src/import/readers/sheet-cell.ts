import type { CellObject } from '@e965/xlsx'
import { addDays } from '../../bridge/days.ts'
import { answersByText } from '../../budget/names/answers-by-text.ts'

/** `number`: a figure, not a date and not a number written as text. */
export type SheetCell = { text: string; number: boolean }

/** A cell as text, whatever its sheet shows: a date as YYYY-MM-DD, a number with all its decimals. */
export function readCell(cell: CellObject, date1904: boolean): SheetCell {
  if (cell.t === 'n' && typeof cell.v === 'number') {
    const date = isDateFormat(String(cell.z ?? '')) ? dateText(cell.v, date1904) : null
    return { text: date ?? plainNumberText(cell.v), number: date === null }
  }
  return { text: otherText(cell), number: false }
}

/** The text of a number cell: no exponent, no noise of the calculation, no minus on zero. */
export function plainNumberText(number: number): string {
  if (!Number.isFinite(number)) return ''
  const rounded = Number(number.toPrecision(15))
  const text = String(rounded)
  if (Math.abs(rounded) >= 1e21 || /^-?\d+(?:\.\d{1,10})?$/.test(text)) return text
  return rounded
    .toFixed(10)
    .replace(/\.?0+$/, '')
    .replace(/^-0$/, '0')
}

function otherText({ t, v, w }: CellObject): string {
  if (t === 'e' || t === 'z') return ''
  if (t === 'b') return v ? 'TRUE' : 'FALSE'
  if (v instanceof Date) return Number.isNaN(v.getTime()) ? '' : v.toISOString().slice(0, 10)
  return String(v ?? w ?? '')
    .replace(/[\u00a0\u202f]/g, ' ')
    .trim()
}

/** Whether a number format shows a date or a time. One with places for digits shows money, as in "0.00 USD". */
const isDateFormat = answersByText((format) => {
  const marks = format.replace(/"[^"]*"|\[[^\]]*\]|[\\_*]./g, '').replace(/s\.0+/gi, 's')
  return /[ymdhs]/i.test(marks) && !/[0#?]|^standard$/i.test(marks)
})

/** The day of a serial number, or its time when it has no day; null when it is neither. */
function dateText(serial: number, date1904: boolean): string | null {
  // Half a second more, as a time can end a hair before midnight.
  const days = serial + 0.5 / 86_400
  if (days >= 0 && days < 1) return new Date(days * 86_400_000).toISOString().slice(11, 19)
  if (days < 0 || days >= 2_958_466) return null
  // Counted from 1900, the days up to February 28 stand one lower: the count has a February 29 that never was.
  const first = date1904 ? '1904-01-01' : days < 60 ? '1899-12-31' : '1899-12-30'
  return addDays(first, Math.floor(days))
}
