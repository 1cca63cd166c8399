import { addDays, localDay } from '../bridge/days.ts'
import { createJsonFile } from './json-file.ts'

const file = createJsonFile('models.json')
const forGood = '9999-12-31'

/** Whether no model is fetched by itself today. */
export function isModelPause(): boolean {
  const { pausedUntil } = file.read()
  return typeof pausedUntil === 'string' && localDay(new Date()) < pausedUntil
}

/** From now on nothing is fetched by itself: for so many days, or until the person asks for it. */
export function pauseModels(days?: number): void {
  file.write({ pausedUntil: days === undefined ? forGood : addDays(localDay(new Date()), days) })
}

export function endModelPause(): void {
  file.write({})
}
