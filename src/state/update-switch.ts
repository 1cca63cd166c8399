import { createJsonFile } from './json-file.ts'

const switchFile = createJsonFile('updates.json')

/** Whether the application may look for newer versions: on, unless the person switched it off. */
export function updateChecksEnabled(): boolean {
  return switchFile.read().enabled !== false
}

/** Changes the switch from now on. Gives false when that could not be saved. */
export function storeUpdateSwitch(enabled: boolean): boolean {
  return switchFile.write({ enabled })
}
