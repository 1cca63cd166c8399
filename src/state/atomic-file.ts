import fs from 'node:fs'

/** Replaces the file at `path` whole: after a crash it holds either its old text or this one. */
export function writeFileAtomic(path: string, text: string) {
  const temporary = temporaryPath(path)
  try {
    const file = fs.openSync(temporary, 'w')
    try {
      fs.writeFileSync(file, text)
      fs.fsyncSync(file)
    } finally {
      fs.closeSync(file)
    }
    fs.renameSync(temporary, path)
  } catch (error) {
    fs.rmSync(temporary, { force: true })
    throw error
  }
}

/** Where the new text of the file at `path` lies until it is whole. */
export function temporaryPath(path: string): string {
  return `${path}.${process.pid}.tmp`
}

/** Whether a file can be such a text, left by a process that was killed. */
export function isTemporaryPath(path: string): boolean {
  return /\.\d+\.tmp$/.test(path)
}
