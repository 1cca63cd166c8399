import crypto from 'node:crypto'
import { toldError } from '../bridge/told-error.ts'

/** What the feed says of the newest build for one kind of machine. */
export type UpdateManifest = {
  version: string
  platform: string
  arch: string
  /** The archive's file name; it lies beside the manifest. */
  archive: string
  /** In bytes. */
  size: number
  sha256: string
}

const largestArchive = 4 * 1024 ** 3

/** The name of the manifest for this kind of machine. */
export function manifestName(platform: string = process.platform, arch: string = process.arch): string {
  return `orvel-local-${platform}-${arch}.manifest`
}

/** Writes a manifest: its first line is the signature of all that follows. */
export function signManifest(manifest: UpdateManifest, privateKey: crypto.KeyObject): Buffer {
  const text = Buffer.from(`${JSON.stringify(manifest, null, 2)}\n`)
  const signature = crypto.sign(null, text, privateKey).toString('base64')
  return Buffer.concat([Buffer.from(`${signature}\n`), text])
}

/** Reads a manifest. Raises unless the key's owner signed exactly these bytes, for this kind of machine. */
export function readManifest(bytes: Buffer, publicKey: string): UpdateManifest {
  const lineEnd = bytes.indexOf('\n')
  const signature = Buffer.from(bytes.subarray(0, lineEnd).toString('latin1'), 'base64')
  const text = bytes.subarray(lineEnd + 1)
  const key = crypto.createPublicKey({ key: Buffer.from(publicKey, 'base64'), format: 'der', type: 'spki' })
  if (lineEnd < 0 || !crypto.verify(null, text, key, signature)) {
    throw toldError({
      en: 'What the update server offers is not signed by the maker of this application, so it was left alone.',
      ja: '更新サーバーの提供するバージョンに、このアプリの作成者の署名がないため、使いませんでした。',
    })
  }
  const manifest: UpdateManifest = JSON.parse(text.toString())
  if (manifest.platform !== process.platform || manifest.arch !== process.arch) {
    throw toldError({
      en: 'The update server offers a version for another kind of machine, so it was left alone.',
      ja: '更新サーバーの提供するバージョンは別の種類の端末向けのため、使いませんでした。',
    })
  }
  if (!isSound(manifest)) {
    throw toldError({
      en: 'The update server offers a version that this one cannot take. Get it from the download page.',
      ja: '更新サーバーの提供するバージョンを、このバージョンからは取り込めません。ダウンロードページから入手してください。',
    })
  }
  return manifest
}

/** Both names become paths, and the size is what the disk has to hold. */
function isSound({ version, archive, size, sha256 }: UpdateManifest): boolean {
  return (
    /^\d+(\.\d+)*(-[A-Za-z0-9.-]+)?$/.test(version) &&
    /^[A-Za-z0-9][A-Za-z0-9._-]*$/.test(archive) &&
    Number.isSafeInteger(size) &&
    size > 0 &&
    size <= largestArchive &&
    /^[0-9a-f]{64}$/.test(sha256)
  )
}
