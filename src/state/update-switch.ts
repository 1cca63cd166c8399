import { createJsonFile } from './json-file.ts'

const switchFile = createJsonFile('updates.json')

/** Whether the application may look for newer versions: on, unless the person switched it off. */
export function updateChecksEnabled(): boolean {
  return switchFile.read().enabled !== false
}

/** Changes the switch from now on. */
export function storeUpdateSwitch(enabled: boolean) {
  switchFile.write({ enabled })
}
