import fs from 'node:fs'
import path from 'node:path'
import { writeFileAtomic } from '../../state/atomic-file.ts'

/** Which version of the application opened the ledger last. */
type BackupMarker = { appVersion: string; schema: number; at: string }

const markerFile = (folder: string) => path.join(folder, 'ledger-opened-by.json')

/** The marker beside the ledger, or null when it is missing or broken. */
export function readBackupMarker(folder: string): BackupMarker | null {
  try {
    const { appVersion, schema, at } = JSON.parse(fs.readFileSync(markerFile(folder), 'utf8'))
    if (typeof appVersion !== 'string' || typeof schema !== 'number') return null
    return { appVersion, schema, at: typeof at === 'string' ? at : '' }
  } catch {
    return null
  }
}

export function writeBackupMarker(folder: string, marker: BackupMarker) {
  writeFileAtomic(markerFile(folder), `${JSON.stringify(marker)}\n`)
}
