import fs from 'node:fs'
import path from 'node:path'
import { oldCheckerAnswer, setOldCheckerAnswer } from '../../state/reader-switch.ts'

/** The checking model of earlier versions. Nothing loads it any more, and it takes gigabytes. */
const oldCheckerFileName = 'hf_unsloth_Qwen3-4B-Instruct-2507-Q4_K_M.gguf'

export function findOldCheckerFile(modelsFolder: string): { path: string; bytes: number } | null {
  const file = path.join(modelsFolder, oldCheckerFileName)
  const found = fs.statSync(file, { throwIfNoEntry: false })
  return found?.isFile() ? { path: file, bytes: found.size } : null
}

/** Gives whether the file is gone. */
export function deleteOldCheckerFile(modelsFolder: string): boolean {
  const old = findOldCheckerFile(modelsFolder)
  try {
    if (old) fs.rmSync(old.path)
    return true
  } catch (error) {
    console.error('[models] the old checking model could not be removed', error)
    return false
  }
}

/** The file, until the person has said once what is to become of it. */
export function pendingOldCheckerNote(modelsFolder: string): { bytes: number } | null {
  return oldCheckerAnswer() ? null : findOldCheckerFile(modelsFolder)
}

/** Removes or keeps the file, for good. Gives false, and the question stays, when it could not be removed. */
export function recordOldCheckerAnswer(modelsFolder: string, remove: boolean): boolean {
  if (remove && !deleteOldCheckerFile(modelsFolder)) return false
  setOldCheckerAnswer(remove ? 'removed' : 'kept')
  return true
}
