import { createJsonFile } from './json-file.ts'

const switchFile = createJsonFile('updates.json')

/** Whether the application may look for newer versions: on, unless the person switched it off. */
export function updateChecksEnabled(): boolean {
  return switchFile.read().enabled !== false
}

/** Changes the switch from now on. Gives false when that could not be saved. */
export function storeUpdateSwitch(enabled: boolean): boolean {
  return switchFile.write({ ...switchFile.read(), enabled })
}

/** Whether the person was told that this version did not start. */
export function wasUpdateTold(version: string): boolean {
  return switchFile.read().toldOfVersion === version
}

export function noteToldUpdate(version: string): void {
  switchFile.write({ ...switchFile.read(), toldOfVersion: version })
}
