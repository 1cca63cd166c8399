import crypto from 'node:crypto'
import fs from 'node:fs'
import { pipeline } from 'node:stream/promises'
import { askFor, piecesOf, RefusedRequest } from './server-answer.ts'

/** By what a file is known to be the one that was meant. */
export type WantedFile = { bytes: number; sha256: string }

/** A connection that gives nothing for so long has gone. */
const stallMs = 90_000

/**
 * Fetches a file, and goes on from what an earlier try has left of it. Gives false, and leaves nothing, when what came is
 * another file than was meant.
 */
export async function fetchFile(
  address: URL,
  { bytes, sha256 }: WantedFile,
  file: string,
  { signal, onProgress }: { signal: AbortSignal; onProgress(received: number): void },
): Promise<boolean> {
  if (sizeOf(file) > bytes) fs.rmSync(file)
  if (sizeOf(file) < bytes) await fetchRest(address, bytes, file, signal, onProgress)
  if (sizeOf(file) === bytes && (await digestOf(file)) === sha256) return true
  fs.rmSync(file, { force: true })
  return false
}

async function fetchRest(
  address: URL,
  bytes: number,
  file: string,
  signal: AbortSignal,
  onProgress: (received: number) => void,
) {
  const there = sizeOf(file)
  const stall = new AbortController()
  const timer = setTimeout(() => stall.abort(), stallMs)
  try {
    const answer = await askFor(address, {
      signal: AbortSignal.any([signal, stall.signal]),
      headers: there > 0 ? { range: `bytes=${there}-` } : {},
    })
    // A server that knows no parts sends the whole file again.
    const goesOn = answer.status === 206
    let received = goesOn ? there : 0
    async function* measured() {
      for await (const piece of piecesOf(answer, address.host, bytes - received)) {
        timer.refresh()
        received += piece.length
        onProgress(received)
        yield piece
      }
    }
    const output = fs.createWriteStream(file, { flags: goesOn ? 'a' : 'w' })
    await pipeline(measured, output).catch((error) => {
      // Of what is too much nothing can be used, and a full disk gets its room back.
      if (error instanceof RefusedRequest || error.syscall) fs.rmSync(file, { force: true })
      throw error
    })
  } finally {
    clearTimeout(timer)
  }
}

/** The SHA-256 of a file, as hexadecimal digits. */
export async function digestOf(file: string): Promise<string> {
  const hash = crypto.createHash('sha256')
  await pipeline(fs.createReadStream(file, { highWaterMark: 1 << 20 }), hash)
  return hash.digest('hex')
}

/** Zero for a file that is not there. */
export function sizeOf(file: string): number {
  return fs.statSync(file, { throwIfNoEntry: false })?.size ?? 0
}
