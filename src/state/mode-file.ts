import { createJsonFile } from './json-file.ts'

const modeFile = createJsonFile('mode.json')

/** Whether banks are linked through the sync server. The environment goes before the file. */
export function isConnectedMode(): boolean {
  const forced = process.env.ORVEL_CONNECTED
  if (forced === '1' || forced === '0') return forced === '1'
  return modeFile.read().connected === true
}

/** Changes the mode from now on. */
export function setConnectedMode(connected: boolean) {
  modeFile.write({ connected })
}

/** Makes the stored mode say whether the ledger has bank connections. Gives whether it said otherwise. */
export function syncConnectedMode(hasConnections: boolean): boolean {
  const stored = modeFile.readDisk()
  if (!stored || (stored.connected === true) === hasConnections) return false
  setConnectedMode(hasConnections)
  return true
}
