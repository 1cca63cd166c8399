import fs from 'node:fs'
import path from 'node:path'
import { writeFileAtomic } from './atomic-file.ts'

/** What the person did with the file of the checking model that came before this one. */
export type OldCheckerAnswer = 'removed' | 'kept'

/** The file as it was last read or written. Keys of other versions stay in it. */
type SwitchRecord = { enabled?: unknown; explicit?: unknown; oldCheckerNote?: unknown }

let switchFile: string | null = null
let cached: SwitchRecord | null = null

/** Tells where the switch is kept: beside the ledger. */
export function initCheckerSwitch(folder: string) {
  switchFile = path.join(folder, 'rewriter.json')
  cached = null
}

/** Whether the checking model is used: yes, unless the person switched it off. */
export function isCheckerEnabled(): boolean {
  const { enabled, explicit = true } = readRecord()
  return typeof enabled === 'boolean' && explicit === true ? enabled : true
}

/** Stores the switch as the person's own choice. */
export function setCheckerEnabled(enabled: boolean) {
  changeRecord({ enabled, explicit: true })
}

/** The answer to the one-time note about the old file, or null while there is none. */
export function oldCheckerAnswer(): OldCheckerAnswer | null {
  const { oldCheckerNote } = readRecord()
  return oldCheckerNote === 'removed' || oldCheckerNote === 'kept' ? oldCheckerNote : null
}

/** Stores that answer. */
export function setOldCheckerAnswer(answer: OldCheckerAnswer) {
  changeRecord({ oldCheckerNote: answer })
}

function readRecord(): SwitchRecord {
  cached ??= storedRecord()
  return cached
}

function storedRecord(): SwitchRecord {
  if (!switchFile) return {}
  try {
    const stored = JSON.parse(fs.readFileSync(switchFile, 'utf8'))
    return typeof stored === 'object' && stored !== null && !Array.isArray(stored) ? stored : {}
  } catch {
    return {}
  }
}

function changeRecord(fields: SwitchRecord) {
  cached = { ...readRecord(), ...fields }
  if (!switchFile) return
  try {
    writeFileAtomic(switchFile, `${JSON.stringify(cached)}\n`)
  } catch {
    // What was chosen still holds for this run.
  }
}
