import fs from 'node:fs'
import path from 'node:path'
import { pipeline } from 'node:stream/promises'
import { createGunzip } from 'node:zlib'
import { type Told, toldError } from '../bridge/told-error.ts'
import { isNewerVersion } from '../bridge/version-order.ts'
import { runProgram } from './run-program.ts'

export type Installation = ReturnType<typeof installationOf>

/**
 * An installed copy on the disk: its launcher, and beside it the folder `builds`, in which each build has a folder
 * named after its version. Small files there name one of them each:
 * - `current`: the one that starts;
 * - `waiting`: a newer one that is whole, but starts only when the person asks for it;
 * - `next`: the same, but the launcher tries it at the next start, and makes it
 * - `tried`: started. When its window has shown its page it becomes `current`; when it breaks off before,
 * - `failed`: it is neither fetched nor started again. One whose start was only cut short gets a second one, and is then
 * - `retried`.
 * Each step is one renamed file, so that a copy which is killed at any moment still starts, on a full disk too.
 */
export function installationOf(build: string) {
  const builds = path.dirname(build)
  const running = path.basename(build)
  const folder = path.dirname(builds)
  const inside = (name: string) => path.join(builds, name)

  function named(file: string): string | null {
    return fs.existsSync(inside(file)) ? fs.readFileSync(inside(file), 'utf8').trim() : null
  }

  function rename(from: string, to: string) {
    try {
      fs.renameSync(inside(from), inside(to))
    } catch {
      // There is nothing to rename, or only the copy's owner may choose its build.
    }
  }

  /**
   * `current` counts too: a person may have unpacked a newer archive over this copy while it runs. For the same
   * reason a build that waits can be an older one.
   */
  function onDisk(): string | null {
    const version = named('next') ?? named('waiting') ?? named('current')
    return version && isNewerVersion(version, running) ? version : null
  }

  /** The newer build of whose start nothing more was heard. */
  function cutShort(): string | null {
    const version = named('tried')
    return version && isNewerVersion(version, running) && fs.existsSync(inside(version)) ? version : null
  }

  return {
    folder,
    /** What starts the copy, whichever build is current. */
    launcher: path.join(folder, 'orvel-local'),
    /** The version of the build that this process runs. */
    running,
    /** Where a new build is put together: on the same disk, so that it moves into its place in one step. */
    workshop: inside('.download'),
    /** The newer version that is on the disk. */
    onDisk,
    /** The newer version that was tried here, and never showed its window. */
    failed(): string | null {
      const version = named('failed')
      return version && isNewerVersion(version, running) ? version : null
    },
    /** Has a build that was cut short tried once more: the power may have gone, or the person did not wait. */
    judgeLastTry() {
      const version = cutShort()
      if (version === null) return
      if (named('retried') === version) return rename('tried', 'failed')
      try {
        fs.writeFileSync(inside('again'), `${version}\n`)
      } catch {
        // On a full disk it waits for the next start.
        return
      }
      rename('tried', 'retried')
      rename('again', 'next')
    },
    /** The build on the disk is tried at the next start. */
    takeAtNextStart() {
      if (onDisk()) rename('waiting', 'next')
    },
    keepWaiting: () => rename('next', 'waiting'),
    /** For a build that only handed over to the one that runs already: that was no try, even if that one has judged it. */
    tryAgain() {
      for (const mark of ['tried', 'retried']) if (named(mark) === running) rename(mark, 'next')
    },

    /** Unpacks the archive of a build in the workshop; once that is whole and written, the build is on the disk. */
    async install(archive: string, version: string, signal: AbortSignal) {
      const unpacked = inside('.download/unpacked')
      await unpack(archive, unpacked, signal)
      const ready = path.join(unpacked, 'orvel-local/builds', version)
      if (!fs.existsSync(path.join(ready, 'start'))) {
        throw toldError(unusable)
      }
      const note = inside('.download/waiting')
      fs.writeFileSync(note, `${version}\n`)
      // Or a power cut could leave files without their content. Where the program is missing, the launcher's one try
      // has to do.
      await runProgram('sync', ['-f', unpacked]).catch(() => {})
      signal.throwIfAborted()
      fs.rmSync(inside(version), { recursive: true, force: true })
      fs.renameSync(ready, inside(version))
      fs.renameSync(note, inside('waiting'))
    },

    /** For the build whose window has shown its page: from now on it is the one that starts, and the others go. */
    async settle() {
      if (named('tried') === running) rename('tried', 'current')
      // Never delete anything beside a folder that is no build of an installed copy.
      if (named('current') !== running) return
      const kept = [running, onDisk(), cutShort()]
      const others = fs.readdirSync(builds).filter((name) => /^\d/.test(name) && !kept.includes(name))
      for (const name of others) await fs.promises.rm(inside(name), { recursive: true, force: true })
    },
  }
}

/** The installed copy that this file belongs to. */
export const ownInstallation = installationOf(path.join(import.meta.dirname, '../..'))

async function unpack(archive: string, folder: string, signal: AbortSignal) {
  const { unpackTar } = await import('modern-tar/fs')
  try {
    // No entry, link or not, gets out of the folder: `unpackTar` sees to that.
    await pipeline(fs.createReadStream(archive), createGunzip(), unpackTar(folder), { signal })
  } catch (error) {
    if (error instanceof Error && 'syscall' in error) throw error
    throw toldError(unusable, { cause: error })
  }
}

const unusable: Told = {
  en: 'The new version could not be unpacked, so it was not installed. Check again later.',
  ja: '新しいバージョンを展開できなかったため、インストールしませんでした。あとでもう一度確認してください。',
}
