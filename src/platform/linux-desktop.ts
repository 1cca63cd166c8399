/*
 * Joins the platform modules into the one object through which the application reaches the system.
 * Taking the place, updating and settling a build all go through the same `ownInstallation`. A
 * copy that is not installed neither retries nor settles anything.
 */
import { updateFeed, updatePublicKey } from '../bridge/build-settings.ts'
import { openChromiumWindow } from './chromium-window.ts'
import type { Desktop, DesktopWindow, WindowOptions } from './desktop.ts'
import { pickFile, pickSavePath, showMessage } from './dialogs.ts'
import { ownInstallation } from './installation.ts'
import { createKeychain } from './keychain.ts'
import { fetchModel } from './model-download.ts'
import { startModelRuntime } from './model-runtime.ts'
import { openAddress } from './open-address.ts'
import { isInstalledCopy, userDataFolder } from './places.ts'
import { onPower } from './power.ts'
import { showFile } from './show-file.ts'
import { takePlace } from './single-instance.ts'
import { registerScheme } from './url-scheme.ts'

/** What a Linux desktop gives; `changes` replaces parts of it, for a test. */
export function linuxDesktop(changes: Partial<Desktop> = {}): Desktop {
  // The folder, the packaged check and the keychain are evaluated on each call, even where
  // `changes` then replaces them, since the spread comes last.
  return {
    userDataFolder: userDataFolder(),
    isPackaged: isInstalledCopy(),
    async takePlace(dataFolder, args) {
      const place = await takePlace(dataFolder, args)
      if (!place && isInstalledCopy()) ownInstallation.tryAgain()
      return place
    },
    registerScheme,
    openWindow,
    showMessage,
    pickFile,
    pickSavePath,
    openAddress,
    showFile,
    keychain: createKeychain(),
    onPower,
    // Imported on demand, so the updater's code loads only when this is called.
    async loadUpdater() {
      const { startUpdater } = await import('./updater.ts')
      return startUpdater(ownInstallation, { feed: updateFeed, publicKey: updatePublicKey })
    },
    startModelRuntime,
    fetchModel,
    // With a listener, Node no longer ends on these signals by itself: the process runs on until
    // something calls `exit`.
    onQuitRequest(listener) {
      for (const signal of ['SIGTERM', 'SIGINT', 'SIGHUP']) process.on(signal, listener)
    },
    exit: () => process.exit(),
    ...changes,
  }
}

function openWindow(options: WindowOptions): DesktopWindow {
  const window = openChromiumWindow(options, { headless: false })
  if (isInstalledCopy()) window.on('loaded', settleBuild)
  return window
}

/** The page shows, so this build works: it stays, and the one before it goes. */
function settleBuild() {
  // Uncaught, a rejection here would end the process over a mere clean-up.
  ownInstallation.settle().catch((error) => console.error('[updater] could not remove old builds', error))
}
