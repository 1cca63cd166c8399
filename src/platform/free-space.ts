import fs from 'node:fs'

/** What must stay free on a disk: on a full one the ledger could not be written. */
const leftFree = 1_000_000_000

/** Whether the disk of a folder can hold so many bytes more. */
export function hasRoomFor(bytes: number, folder: string): boolean {
  const { bavail, bsize } = fs.statfsSync(folder)
  return bavail * bsize - bytes >= leftFree
}
