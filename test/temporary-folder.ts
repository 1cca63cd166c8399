import fs from 'node:fs'
import os from 'node:os'
import path from 'node:path'

const folders: string[] = []

process.on('exit', () => {
  for (const folder of folders) fs.rmSync(folder, { recursive: true, force: true, maxRetries: 5 })
})

/** A new folder that goes when the process ends. */
export function temporaryFolder(): string {
  const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'orvel-'))
  folders.push(folder)
  return folder
}
