import fs from 'node:fs'
import { getSetting, removeSetting, setSetting } from '../budget/ledger/settings.ts'
import { isTemporaryPath, temporaryPath, writeFileAtomic } from '../state/atomic-file.ts'

const unfinishedKey = 'export.unfinished'

/** Writes an export whole. Should the process be killed meanwhile, the next start deletes what it has written. */
export function writeExport(file: string, text: string) {
  // A link stays one: the file that it leads to is replaced.
  const target = fs.existsSync(file) ? fs.realpathSync(file) : file
  noteIfPossible(() => setSetting(unfinishedKey, temporaryPath(target)))
  try {
    writeFileAtomic(target, text)
  } finally {
    noteIfPossible(() => removeSetting(unfinishedKey))
  }
}

/** Deletes the part of an export that a killed process left, which can hold the whole ledger. */
export function deleteUnfinishedExport() {
  const file = getSetting(unfinishedKey)
  if (file === null) return
  if (isTemporaryPath(file)) fs.rmSync(file, { force: true })
  removeSetting(unfinishedKey)
}

/** A ledger that is read-only, or on a full disk, takes no note. Then it matters most that its rows can be saved. */
function noteIfPossible(write: () => void) {
  try {
    write()
  } catch {
    // The export goes on without it.
  }
}
