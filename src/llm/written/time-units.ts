/** The times by which people are paid, pay and save. */
export type Unit = 'hour' | 'day' | 'week' | 'month' | 'year'

const unitWords: readonly [Unit, string][] = [
  ['hour', 'hours?|hrs?|hourly'],
  ['day', 'days?|daily'],
  ['week', 'weeks?|wks?|weekly'],
  ['month', 'months?|mos?|monthly'],
  ['year', 'years?|yrs?|yearly|annually|annual'],
]

/** Any of their names, as a part of a larger pattern. */
export const unitWord: string = unitWords.map(([, words]) => words).join('|')

/** The unit that a text names. */
export function unitOf(text: string): Unit {
  return unitWords.find(([, words]) => new RegExp(`(?<![a-z])(?:${words})(?![a-z])`).test(text))![0]
}

/** " a month" behind an amount that is told by time; nothing behind another. */
export function byTime(unit: Unit | null | undefined): string {
  return unit ? ` ${unit === 'hour' ? 'an' : 'a'} ${unit}` : ''
}

/** A step of a working: "× 52 weeks", "÷ 12 months". */
type Step = readonly [sign: '×' | '÷', count: number, noun: string]

const workingHours: Step = ['×', 40, 'hours']
const months: Step = ['×', 12, 'months']
const weeks: Step = ['×', 52, 'weeks']

const longer: Record<string, readonly Step[]> = {
  'hour day': [['×', 8, 'hours']],
  'hour week': [workingHours],
  'hour month': [workingHours, weeks, ['÷', 12, 'months']],
  'hour year': [workingHours, weeks],
  'day week': [['×', 7, 'days']],
  'day month': [['×', 30, 'days']],
  'day year': [['×', 365, 'days']],
  'week month': [weeks, ['÷', 12, 'months']],
  'week year': [weeks],
  'month year': [months],
}

/** How an amount by one time becomes that by another: the number to multiply it by, and the steps as they are written. */
export function betweenUnits(from: Unit, to: Unit): { factor: number; steps: string } {
  const back = longer[`${to} ${from}`]?.map(
    ([sign, count, noun]): Step => [sign === '×' ? '÷' : '×', count, noun],
  )
  const steps = longer[`${from} ${to}`] ?? back?.toReversed() ?? []
  return {
    factor: steps.reduce((factor, [sign, count]) => (sign === '×' ? factor * count : factor / count), 1),
    steps: steps.map(([sign, count, noun]) => ` ${sign} ${count} ${noun}`).join(''),
  }
}
