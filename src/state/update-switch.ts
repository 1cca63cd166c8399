import fs from 'node:fs'
import path from 'node:path'
import { writeFileAtomic } from './atomic-file.ts'

let switchFile: string | null = null
let cached: boolean | null = null

/** Whether the application may look for newer versions: on, unless the person switched it off. */
export function updateChecksEnabled(): boolean {
  // Not kept before the folder is known, or the file would never be read.
  if (!switchFile) return cached ?? true
  cached ??= readSwitch(switchFile)
  return cached
}

/** Changes the switch from now on. When the file cannot be written, it holds until the application ends. */
export function storeUpdateSwitch(enabled: boolean) {
  cached = enabled
  if (!switchFile) return
  try {
    writeFileAtomic(switchFile, `${JSON.stringify({ enabled })}\n`)
  } catch {
    // The switch still holds for this run.
  }
}

/** Tells where the switch is kept: beside the ledger. */
export function setUpdatesFolder(folder: string) {
  switchFile = path.join(folder, 'updates.json')
  cached = null
}

function readSwitch(file: string): boolean {
  try {
    return JSON.parse(fs.readFileSync(file, 'utf8'))?.enabled !== false
  } catch {
    return true
  }
}
