import crypto from 'node:crypto'
import fs from 'node:fs'
import path from 'node:path'
import { pipeline } from 'node:stream/promises'
import { modelRepository } from '../bridge/build-settings.ts'
import { toldError } from '../bridge/told-error.ts'
import { hasRoomFor } from './free-space.ts'
import { askFor, piecesOf, RefusedRequest } from './server-answer.ts'

/** One file of the public model repository, as it was when this build was made. */
export type ModelFile = {
  /** Its owner, its repository and its name there, parted by slashes. */
  reference: string
  revision: string
  bytes: number
  sha256: string
}

export type FetchOptions = {
  signal: AbortSignal
  /** Whether a file that is missing is fetched. */
  mayAsk: boolean
  /** Whether a file that is there is looked through first: a failing disk changes what it holds. */
  recheck?: boolean
  /** Told how many bytes are there. */
  onProgress?(received: number): void
}

/** A connection that gives nothing for so long has gone. */
const stallMs = 90_000

/** The name of a model's file in the models folder. */
export function modelFileName({ reference }: ModelFile): string {
  const [owner, , name] = reference.split('/')
  return `hf_${owner}_${name}`
}

/** How much of a model is in `folder` already. */
export function receivedBytes(model: ModelFile, folder: string): number {
  const file = path.join(folder, modelFileName(model))
  return sizeOf(file) || sizeOf(`${file}.part`)
}

/**
 * Gives the path of a model in `folder`, or null when it is missing and may not be fetched. A download goes on from what an
 * earlier one left. Raises an error named "RefusedRequest" where asking again soon would give the same.
 */
export async function fetchModel(
  model: ModelFile,
  folder: string,
  { signal, mayAsk, recheck, onProgress }: FetchOptions,
  repository = modelRepository,
): Promise<string | null> {
  const file = path.join(folder, modelFileName(model))
  const isThere = sizeOf(file) === model.bytes && (!recheck || (await digestOf(file)) === model.sha256)
  if (isThere) return file
  fs.rmSync(file, { force: true })
  if (!mayAsk) return null
  fs.mkdirSync(folder, { recursive: true })
  const partial = `${file}.part`
  if (sizeOf(partial) > model.bytes) fs.rmSync(partial)
  if (sizeOf(partial) < model.bytes) await fetchRest(model, partial, repository, signal, onProgress)
  if (sizeOf(partial) !== model.bytes || (await digestOf(partial)) !== model.sha256) {
    fs.rmSync(partial, { force: true })
    throw new RefusedRequest({
      en: 'The model that arrived is not the one that was expected, so it was deleted. Try again later.',
      ja: '届いたモデルが本来のものと違っていたため、削除しました。あとでもう一度お試しください。',
    })
  }
  fs.renameSync(partial, file)
  return file
}

async function fetchRest(
  { reference, revision, bytes }: ModelFile,
  partial: string,
  repository: string,
  signal: AbortSignal,
  onProgress: (received: number) => void = () => {},
) {
  const there = sizeOf(partial)
  if (!hasRoomFor(bytes - there, path.dirname(partial))) {
    throw toldError({
      en: 'There is too little room on the disk for the language models. Make some free space and try again.',
      ja: '言語モデルのための空き容量が、ディスクにありません。空きを増やしてから、もう一度お試しください。',
    })
  }
  const [owner, name, file] = reference.split('/')
  const address = new URL(`/${owner}/${name}/resolve/${revision}/${file}`, repository)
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
    await pipeline(measured, fs.createWriteStream(partial, { flags: goesOn ? 'a' : 'w' }))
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

function sizeOf(file: string): number {
  return fs.statSync(file, { throwIfNoEntry: false })?.size ?? 0
}
