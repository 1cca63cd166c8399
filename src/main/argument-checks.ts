import { isDay, isMonth } from '../bridge/days.ts'
import { refusal } from '../bridge/told-error.ts'

// The database keeps any text where a number or a day belongs, and every sum over it is wrong from then on.

/** Raises when a value is none of its kind. */
export type Check = (value: unknown) => void

function check(test: (value: unknown) => boolean, what: string): Check {
  return (value) => {
    if (test(value)) return
    if (value === undefined) throw new TypeError(`${what} is missing`)
    throw new Error(`${JSON.stringify(value)} is not ${what}.`)
  }
}

export const anything: Check = () => {}
export const text = check((value) => typeof value === 'string', 'a text')
export const flag = check((value) => typeof value === 'boolean', 'yes or no')
/** An id, or a count. */
export const whole = check(Number.isInteger, 'a whole number')
export const day = check(isDay, 'a day')
/** A plan under any other name would never be found again. */
export const month = check(isMonth, 'a month')
export const currency = check(
  (value) => typeof value === 'string' && /^[a-z]{3}$/i.test(value),
  'the code of a currency',
)
export const oneOf = (...words: string[]) =>
  check((value) => words.includes(value as string), `one of ${words.join(', ')}`)

const isNumber = check(Number.isFinite, 'a number')
/** More money than this loses its cents, and in the end its value: rounding can make it endless. */
const largestNumber = 1e13

export function number(value: unknown): void {
  isNumber(value)
  if (Math.abs(value as number) > largestNumber)
    throw refusal('That amount is too large.', '金額が大きすぎます。')
}

/** One without a name could take every row out of the sums. */
export function accountName(value: unknown): void {
  if (typeof value !== 'string' || value.trim() === '')
    throw refusal('An account needs a name.', '口座には名前が必要です。')
}

export function optional(itsCheck: Check): Check {
  return (value) => {
    if (value !== undefined && value !== null) itsCheck(value)
  }
}

const isList = check(Array.isArray, 'a list')

export function list(itsCheck: Check): Check {
  return (value) => {
    isList(value)
    for (const each of value as unknown[]) itsCheck(each)
  }
}

const isRecord = check((value) => typeof value === 'object' && value !== null, 'a record')

/** A record whose names are free. */
export function record(itsCheck: Check): Check {
  return (value) => {
    isRecord(value)
    for (const each of Object.values(value as object)) itsCheck(each)
  }
}

/** A record of these fields. One that is missing is left to the database, which refuses it where it is needed. */
export function fields<Fields extends object>(checks: { [Name in keyof Fields]-?: Check }): Check {
  return (value) => {
    isRecord(value)
    for (const [name, itsCheck] of Object.entries<Check>(checks)) {
      optional(itsCheck)((value as Record<string, unknown>)[name])
    }
  }
}
