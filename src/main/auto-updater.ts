import { downloadPageUrl } from '../bridge/build-settings.ts'
import { failedBy, type Told } from '../bridge/told-error.ts'
import type { Desktop, UpdateDownload, Updater } from '../platform/desktop.ts'
import { llmState } from '../state/llm-state.ts'
import type { AvailableUpdate } from '../state/update-record.ts'
import { updateChecksEnabled } from '../state/update-switch.ts'

/** What becomes of the updater's work. */
type UpdaterHandlers = {
  available(found: AvailableUpdate): void
  /** In whole percent; each is told once. */
  progress(percent: number): void
  installed(onDisk: AvailableUpdate): void
  error(told: Told): void
}

/** The updater of an installed copy, once it runs. */
let updater: Updater | null = null
/** The download that it began last. Cancelling one that has ended does nothing. */
let download: UpdateDownload | null = null

/** Starts the updater, and tells whether it runs. A run from the sources has none. */
export async function startAutoUpdater(
  desktop: Pick<Desktop, 'isPackaged' | 'loadUpdater'>,
  handlers: UpdaterHandlers,
): Promise<boolean> {
  if (!desktop.isPackaged) return false
  if (updater) return true
  try {
    const loaded = await desktop.loadUpdater()
    loaded.setAutomatic(updateChecksEnabled())
    listen(loaded, handlers)
    updater = loaded
    return true
  } catch (error) {
    console.error('[updater] it could not start', error)
    handlers.error(
      failedBy({ en: 'The updater could not start:', ja: '更新の準備ができませんでした。' }, error),
    )
    return false
  }
}

function listen(loaded: Updater, handlers: UpdaterHandlers) {
  let lastPercent: number | null = null
  const build = { url: downloadPageUrl, notes: null }
  loaded.on('found', (version) => {
    lastPercent = null
    handlers.available({ ...build, version, installed: false, downloading: true, progress: 0 })
  })
  loaded.on('progress', (exact) => {
    const percent = Math.min(100, Math.max(0, Math.trunc(exact)))
    if (percent === lastPercent) return
    lastPercent = percent
    handlers.progress(percent)
  })
  loaded.on('downloaded', (version) => {
    handlers.installed({ ...build, version, installed: true, downloading: false, progress: 100 })
  })
  loaded.on('error', (error) => {
    console.error('[updater] no update could be fetched', error)
    handlers.error(
      failedBy({ en: 'The update could not be fetched:', ja: '更新を取得できませんでした。' }, error),
    )
  })
}

/** The newer version that did not start on this machine, if there is one, and what the person reads of it. */
export function failedUpdate(): { version: string; told: Told } | null {
  const version = updater?.failed()
  if (!version) return null
  const { appVersion } = llmState.read()
  const told = {
    en: `Version ${version} did not start on this machine, so ${appVersion} stays until the next.`,
    ja: `バージョン${version}はこの端末で起動しなかったため、次のバージョンが出るまで${appVersion}を使います。`,
  }
  return { version, told }
}

/** Lets the updater look for a newer build, which it then fetches by itself. False when it gave no answer. */
export async function checkWithAutoUpdater(): Promise<boolean> {
  if (!updater || !updateChecksEnabled()) return false
  try {
    download = await updater.check()
    if (!updateChecksEnabled()) download?.cancel()
    return true
  } catch {
    // It has told its listener why.
    return false
  }
}

/** Switched off, the updater neither fetches nor installs anything by itself. */
export function applyUpdaterSwitch(enabled: boolean) {
  updater?.setAutomatic(enabled)
  if (!enabled) download?.cancel()
}

/** Quits, and starts the build that is on the disk. Without one, or without an updater, nothing happens. */
export function restartToApply() {
  updater?.quitAndInstall()
}
