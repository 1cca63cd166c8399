import { openChromiumWindow } from './chromium-window.ts'
import type { Desktop } from './desktop.ts'
import { pickFile, pickSavePath, showMessage } from './dialogs.ts'
import { openAddress } from './open-address.ts'
import { isInstalledCopy, userDataFolder } from './places.ts'
import { onPower } from './power.ts'
import { showFile } from './show-file.ts'
import { takePlace } from './single-instance.ts'
import { registerScheme } from './url-scheme.ts'

/** What a Linux desktop gives; `changes` replaces parts of it, for a test. */
export function linuxDesktop(changes: Partial<Desktop> = {}): Desktop {
  return {
    userDataFolder: userDataFolder(),
    isPackaged: isInstalledCopy(),
    takePlace,
    registerScheme,
    openWindow: (options) => openChromiumWindow(options, { headless: false }),
    showMessage,
    pickFile,
    pickSavePath,
    openAddress,
    showFile,
    onPower,
    onQuitRequest(listener) {
      for (const signal of ['SIGTERM', 'SIGINT', 'SIGHUP']) process.on(signal, listener)
    },
    exit: () => process.exit(),
    ...changes,
  }
}
