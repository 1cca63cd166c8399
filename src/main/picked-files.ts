import fs from 'node:fs'
import { getSystemErrorMessage } from 'node:util'
import type { Desktop } from '../platform/desktop.ts'
import { writeFileAtomic } from '../state/atomic-file.ts'

/** Asks where to save an export. Gives the path written, or null when the person cancelled. */
export async function saveCsv(
  desktop: Pick<Desktop, 'pickSavePath'>,
  suggestedName: string,
  text: string,
): Promise<string | null> {
  const path = await desktop.pickSavePath({
    title: 'Export transactions',
    filters: [{ name: 'CSV', extensions: ['csv'] }],
    startAt: suggestedName,
  })
  if (!path) return null
  try {
    // A link stays one: the file that it leads to is replaced.
    writeFileAtomic(fs.existsSync(path) ? fs.realpathSync(path) : path, text)
  } catch (error) {
    const { errno, message } = error as NodeJS.ErrnoException
    const reason = errno === undefined ? message : getSystemErrorMessage(errno)
    throw new Error(`${path} could not be written: ${reason}.`, { cause: error })
  }
  return path
}
