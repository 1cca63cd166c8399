import path from 'node:path'
import type { Page } from 'puppeteer-core'
import { startApp } from '../src/main/start.ts'
import { type ChromiumWindow, openChromiumWindow } from '../src/platform/chromium-window.ts'
import type { Desktop, MessageBox } from '../src/platform/desktop.ts'
import { linuxDesktop } from '../src/platform/linux-desktop.ts'
import { temporaryFolder } from './temporary-folder.ts'

/**
 * Starts the whole application on an empty data folder, in a window that nobody sees. One process holds one
 * application, so a test file starts it once.
 */
export async function startTestApp(changes: Partial<Desktop> = {}) {
  const folder = temporaryFolder()
  process.chdir(folder)

  const boxes: MessageBox[] = []
  const opened: string[] = []
  const windows: ChromiumWindow[] = []
  let requestQuit = () => {}
  const ended = Promise.withResolvers<void>()
  await startApp(
    linuxDesktop({
      registerScheme: async () => {},
      openWindow(options) {
        const window = openChromiumWindow(options, { headless: true })
        windows.push(window)
        return window
      },
      async showMessage(box) {
        boxes.push(box)
        return null
      },
      openAddress: async (address) => void opened.push(address),
      onQuitRequest(listener) {
        requestQuit = listener
      },
      exit: () => ended.resolve(),
      ...changes,
    }),
    [],
  )
  return {
    dataFolder: path.join(folder, '.local-data'),
    /** The page of the window, to walk through. */
    page: (): Promise<Page> => windows.at(-1)!.page,
    /** The message boxes shown so far. */
    boxes,
    /** The addresses handed to the system so far. */
    opened,
    /** Asks the application to end, and waits until it has. */
    quit() {
      requestQuit()
      return ended.promise
    },
  }
}
