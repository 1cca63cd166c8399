import { downloadPageUrl } from '../bridge/build-settings.ts'
import { errorMessage } from '../bridge/error-message.ts'
import type { Desktop, UpdateDownload, Updater } from '../platform/desktop.ts'
import type { AvailableUpdate } from '../state/update-record.ts'
import { updateChecksEnabled } from '../state/update-switch.ts'

/** What becomes of the updater's work. */
type UpdaterHandlers = {
  available(found: AvailableUpdate): void
  /** In whole percent; each is told once. */
  progress(percent: number): void
  installed(onDisk: AvailableUpdate): void
  error(message: string): void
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
    handlers.error(`The updater could not start: ${errorMessage(error)}`)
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
  loaded.on('error', (error) => handlers.error(`The update could not be fetched: ${errorMessage(error)}`))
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
