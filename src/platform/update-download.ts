import crypto from 'node:crypto'
import fs from 'node:fs'
import { pipeline } from 'node:stream/promises'
import { toldError } from '../bridge/told-error.ts'
import { askFor, piecesOf } from './server-answer.ts'
import { manifestName, readManifest, type UpdateManifest } from './update-manifest.ts'

const manifestPatienceMs = 30_000
const largestManifest = 10_000

/** Asks the feed for the newest build. Raises when it cannot be reached, or is not to be trusted. */
export async function fetchManifest(feed: string, publicKey: string): Promise<UpdateManifest> {
  const signal = AbortSignal.timeout(manifestPatienceMs)
  const pieces = await Array.fromAsync(fetchPieces(feedFile(feed, manifestName()), largestManifest, signal))
  return readManifest(Buffer.concat(pieces), publicKey)
}

/** Fetches the archive of a manifest into `file`. Raises unless it is exactly the one that the manifest means. */
export async function fetchArchive(
  feed: string,
  { archive, size, sha256 }: UpdateManifest,
  file: string,
  { signal, onProgress }: { signal: AbortSignal; onProgress(percent: number): void },
): Promise<void> {
  const hash = crypto.createHash('sha256')
  let received = 0
  async function* measured() {
    for await (const piece of fetchPieces(feedFile(feed, archive), size, signal)) {
      hash.update(piece)
      received += piece.length
      onProgress((received / size) * 100)
      yield piece
    }
  }
  await pipeline(measured, fs.createWriteStream(file), { signal })
  if (received !== size || hash.digest('hex') !== sha256) {
    throw toldError({
      en: 'The new version arrived damaged, so it was not installed. Check again later.',
      ja: '新しいバージョンが壊れた状態で届いたため、インストールしませんでした。あとでもう一度確認してください。',
    })
  }
}

function feedFile(feed: string, name: string): URL {
  return new URL(name, feed.endsWith('/') ? feed : `${feed}/`)
}

async function* fetchPieces(address: URL, limit: number, signal: AbortSignal): AsyncGenerator<Uint8Array> {
  yield* piecesOf(await askFor(address, { signal }), address.host, limit)
}
