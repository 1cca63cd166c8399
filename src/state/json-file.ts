import fs from 'node:fs'
import { type Fields, isFields } from '../bridge/fields.ts'
import type { Told } from '../bridge/told-error.ts'
import { writeFileAtomic } from './atomic-file.ts'
import { keptRecords, pathBesideLedger } from './data-folder.ts'

/** What a person reads whose choice holds, but could not be written. */
export const notSaved: Told = {
  en: 'This holds only until you quit, as it could not be saved. Is the disk full?',
  ja: '保存できなかったため、終了するまでの間だけ有効です。ディスクがいっぱいになっていませんか？',
}

/**
 * A small JSON file beside the ledger, where emptying the ledger leaves it alone. It is read once, at the first need;
 * a missing or broken one is an empty record.
 */
export function createJsonFile(name: string) {
  /** What the disk holds now; null before the folder is known. */
  function readDisk(): Fields | null {
    const file = pathBesideLedger(name)
    if (!file) return null
    try {
      const stored = JSON.parse(fs.readFileSync(file, 'utf8'))
      return isFields(stored) ? stored : {}
    } catch {
      return {}
    }
  }

  return {
    readDisk,
    read(): Fields {
      const fields = keptRecords.get(name) ?? readDisk() ?? {}
      keptRecords.set(name, fields)
      return fields
    },
    /** Replaces the whole record. Gives false when the disk did not take it: then it holds until the application ends. */
    write(fields: Fields): boolean {
      keptRecords.set(name, fields)
      const file = pathBesideLedger(name)
      if (!file) return true
      try {
        writeFileAtomic(file, `${JSON.stringify(fields)}\n`)
        return true
      } catch {
        return false
      }
    },
  }
}
