import fs from 'node:fs'
import path from 'node:path'
import { writeFileAtomic } from './atomic-file.ts'

let modeFile: string | null = null
let cached: boolean | null = null

/** Tells where the mode is kept: beside the ledger. */
export function initModeFile(folder: string) {
  modeFile = path.join(folder, 'mode.json')
  cached = null
}

/** Whether banks are linked through the sync server. The environment goes before the file. */
export function isConnectedMode(): boolean {
  const forced = process.env.ORVEL_CONNECTED
  if (forced === '1' || forced === '0') return forced === '1'
  // Not kept before the folder is known, or the file would never be read.
  if (!modeFile) return cached ?? false
  cached ??= storedMode(modeFile)
  return cached
}

/** Changes the mode from now on. When the file cannot be written, it holds until the application ends. */
export function setConnectedMode(connected: boolean) {
  cached = connected
  if (!modeFile) return
  try {
    writeFileAtomic(modeFile, `${JSON.stringify({ connected })}\n`)
  } catch {
    // The mode still holds for this run.
  }
}

/** Makes the stored mode say whether the ledger has bank connections. Gives whether it said otherwise. */
export function syncConnectedMode(hasConnections: boolean): boolean {
  if (!modeFile || storedMode(modeFile) === hasConnections) return false
  setConnectedMode(hasConnections)
  return true
}

function storedMode(file: string): boolean {
  try {
    return JSON.parse(fs.readFileSync(file, 'utf8'))?.connected === true
  } catch {
    return false
  }
}
