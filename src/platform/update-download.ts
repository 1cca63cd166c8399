import { toldError } from '../bridge/told-error.ts'
import { fetchFile } from './file-download.ts'
import { askFor, piecesOf } from './server-answer.ts'
import { manifestName, readManifest, type UpdateManifest } from './update-manifest.ts'

const manifestPatienceMs = 30_000
const largestManifest = 10_000

/** Asks the feed for the newest build. Raises when it cannot be reached, or is not to be trusted. */
export async function fetchManifest(feed: string, publicKey: string): Promise<UpdateManifest> {
  const signal = AbortSignal.timeout(manifestPatienceMs)
  const address = feedFile(feed, manifestName())
  const answer = await askFor(address, { signal })
  const pieces = await Array.fromAsync(piecesOf(answer, address.host, largestManifest))
  return readManifest(Buffer.concat(pieces), publicKey)
}

/**
 * Fetches the archive of a manifest into `file`, or what is missing there. Raises unless it is exactly the one that the
 * manifest means.
 */
export async function fetchArchive(
  feed: string,
  { archive, size, sha256 }: UpdateManifest,
  file: string,
  { signal, onProgress }: { signal: AbortSignal; onProgress(percent: number): void },
): Promise<void> {
  const isWhole = await fetchFile(feedFile(feed, archive), { bytes: size, sha256 }, file, {
    signal,
    onProgress: (received) => onProgress((received / size) * 100),
  })
  if (!isWhole) {
    throw toldError({
      en: 'The new version arrived damaged, so it was not installed. Check again later.',
      ja: '新しいバージョンが壊れた状態で届いたため、インストールしませんでした。あとでもう一度確認してください。',
    })
  }
}

function feedFile(feed: string, name: string): URL {
  return new URL(name, feed.endsWith('/') ? feed : `${feed}/`)
}
