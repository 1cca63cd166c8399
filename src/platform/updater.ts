import { spawn } from 'node:child_process'
import { EventEmitter } from 'node:events'
import fs from 'node:fs/promises'
import path from 'node:path'
import { toldError } from '../bridge/told-error.ts'
import { isNewerVersion } from '../bridge/version-order.ts'
import type { UpdateDownload, Updater } from './desktop.ts'
import { sizeOf } from './file-download.ts'
import { hasRoomFor } from './free-space.ts'
import type { Installation } from './installation.ts'
import { fetchArchive, fetchManifest } from './update-download.ts'
import type { UpdateManifest } from './update-manifest.ts'

/** How much room a build takes while it is unpacked beside its archive, as a multiple of that. */
const unpackedSize = 4

type RunningDownload = UpdateDownload & { isCancelled(): boolean }

/** Starts the updater of an installed copy. It takes only builds that the owner of the public key has signed. */
export async function startUpdater(
  installation: Installation,
  { feed, publicKey }: { feed: string; publicKey: string },
): Promise<Updater> {
  if (!publicKey) {
    throw toldError({
      en: 'This version was made without a key to check newer ones with. Get them from the download page.',
      ja: 'このバージョンには、新しいバージョンを確認するための鍵がありません。ダウンロードページから入手してください。',
    })
  }
  const { workshop, running } = installation
  installation.judgeLastTry()

  const events = new EventEmitter()
  // Without any listener, an error event would be raised.
  events.on('error', () => {})
  let isAutomatic = false
  let download: RunningDownload | null = null
  let isRestarting = false

  async function check(): Promise<UpdateDownload | null> {
    try {
      const manifest = await fetchManifest(feed, publicKey)
      // Until it has ended, a cancelled one still clears away what it left, where the next would work.
      while (download?.isCancelled()) await download.ended
      if (download || !isAutomatic) return download
      const { version } = manifest
      const onDisk = installation.onDisk()
      // An old manifest that somebody serves again must not bring back an old build.
      if (!isNewerVersion(version, running)) return null
      if (onDisk && !isNewerVersion(version, onDisk)) {
        events.emit('downloaded', onDisk)
        return null
      }
      if (version === installation.failed()) return null
      download = startDownload(manifest)
      return download
    } catch (error) {
      events.emit('error', error)
      throw error
    }
  }

  function startDownload(manifest: UpdateManifest): RunningDownload {
    const cancellation = new AbortController()
    events.emit('found', manifest.version)
    const ended = fetchBuild(manifest, cancellation.signal).then(
      () => {
        download = null
        if (isAutomatic) installation.takeAtNextStart()
        events.emit('downloaded', manifest.version)
      },
      (error) => {
        download = null
        if (!cancellation.signal.aborted) events.emit('error', inWords(error, installation.folder))
      },
    )
    return { ended, cancel: () => cancellation.abort(), isCancelled: () => cancellation.signal.aborted }
  }

  async function fetchBuild(manifest: UpdateManifest, signal: AbortSignal) {
    const archive = path.join(workshop, manifest.sha256)
    const onProgress = (percent: number) => events.emit('progress', percent)
    try {
      // A copy that was moved while it runs would get half a new one in its old place, which nothing starts.
      await fs.access(installation.launcher)
      if (!hasRoomFor(manifest.size * unpackedSize, installation.folder)) throw toldError(noRoom)
      await fs.mkdir(workshop, { recursive: true })
      for (const name of await fs.readdir(workshop)) {
        if (name !== manifest.sha256) await fs.rm(path.join(workshop, name), { recursive: true, force: true })
      }
      await fetchArchive(feed, manifest, archive, { signal, onProgress })
      await installation.install(archive, manifest.version, signal)
    } finally {
      const received = sizeOf(archive)
      // Where the connection broke off, the next try goes on with what has come.
      const goesOn = received > 0 && received < manifest.size && !signal.aborted
      if (!goesOn) await fs.rm(workshop, { recursive: true, force: true }).catch(() => {})
    }
  }

  return {
    failed: installation.failed,
    check,
    on: (event: string, listener: Parameters<EventEmitter['on']>[1]) => void events.on(event, listener),
    setAutomatic(on) {
      isAutomatic = on
      if (on) installation.takeAtNextStart()
      else installation.keepWaiting()
    },
    quitAndInstall() {
      if (!installation.onDisk()) return
      if (!isRestarting) process.once('exit', restart)
      isRestarting = true
      process.kill(process.pid, 'SIGTERM')
    },
  }

  /** Runs as this process ends. The new one waits for its place until then. */
  function restart() {
    installation.takeAtNextStart()
    spawn(installation.launcher, { detached: true, stdio: 'ignore' }).unref()
  }
}

/** What the disk refuses, as a sentence for the person. */
function inWords(error: NodeJS.ErrnoException, folder: string): Error {
  switch (error.code) {
    case 'ENOSPC':
    case 'EDQUOT':
      return toldError(noRoom, { cause: error })
    case 'EACCES':
    case 'EPERM':
    case 'EROFS':
      return toldError(
        {
          en: `Orvel Local lies in ${folder}, where you may not change anything. Whoever put it there can install the new version.`,
          ja: `Orvel Localのある${folder}を変更する権限がありません。そこに置いた人なら、新しいバージョンをインストールできます。`,
        },
        { cause: error },
      )
    case 'ENOENT':
      return toldError(
        {
          en: `Orvel Local no longer lies in ${folder}. Start it again from its new place.`,
          ja: `Orvel Localは、もう${folder}にはありません。新しい場所から起動し直してください。`,
        },
        { cause: error },
      )
    default:
      return error
  }
}

const noRoom = {
  en: 'There is not enough room on the disk for the new version. Make some free space and check again.',
  ja: '新しいバージョンのための空き容量が、ディスクにありません。空きを増やしてから、もう一度確認してください。',
}
