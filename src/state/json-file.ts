import fs from 'node:fs'
import path from 'node:path'
import { writeFileAtomic } from './atomic-file.ts'

type Fields = Record<string, unknown>

/**
 * A small JSON file beside the ledger, where emptying the ledger leaves it alone. It is read once, at the first need;
 * a missing or broken one is an empty record.
 */
export function createJsonFile(name: string) {
  let file: string | null = null
  let kept: Fields | null = null

  /** What the disk holds now; null before the folder is known. */
  function readDisk(): Fields | null {
    if (!file) return null
    try {
      const stored = JSON.parse(fs.readFileSync(file, 'utf8'))
      return typeof stored === 'object' && stored !== null && !Array.isArray(stored) ? stored : {}
    } catch {
      return {}
    }
  }

  return {
    /** Tells where the file lies. What was read or written before is forgotten. */
    setFolder(folder: string) {
      file = path.join(folder, name)
      kept = null
    },
    readDisk,
    read(): Fields {
      kept ??= readDisk() ?? {}
      return kept
    },
    /** Replaces the whole record. When the file cannot be written, it holds until the application ends. */
    write(fields: Fields) {
      kept = fields
      if (!file) return
      try {
        writeFileAtomic(file, `${JSON.stringify(fields)}\n`)
      } catch {
        // It still holds for this run.
      }
    },
  }
}
