import path from 'node:path'
import type { Desktop, DesktopWindow } from '../platform/desktop.ts'
import { interfaceLanguage } from '../state/language.ts'
import { syncServer } from '../state/sync-server.ts'
import { errorInWords } from './error-in-words.ts'
import type { WindowBinder } from './window-bridge.ts'
import { guardRequests, opensInSystem, rendererCrashGuard } from './window-guards.ts'
import { failureBox, setupFailureTexts, windowCrashTexts, windowFailureTexts } from './window-texts.ts'

/** What the window needs of the application around it. */
export type WindowSurroundings = {
  desktop: Pick<Desktop, 'openWindow' | 'showMessage' | 'openAddress'>
  binder: WindowBinder
  /** The folder with the built page. */
  pageFolder: string
  /** The address of the server that builds the page as it is being written; none in an installed copy. */
  pageServer?: string
  /** The folder of the ledger; the window keeps its own data in a folder below it. */
  dataFolder: string
  /** Called whenever the page of the first window has shown. */
  startModels?(): void
  /** Asks the application to end. */
  requestQuit(): void
}

let live: DesktopWindow | null = null

/** The window that was opened last and has not closed since. */
export function liveWindow(): DesktopWindow | null {
  return live
}

/**
 * Opens the application's window, with the setup of the process before its page. Raises when it cannot: the
 * person has then been told, and the application asked to end.
 */
export async function createMainWindow(surroundings: WindowSurroundings): Promise<DesktopWindow> {
  const { desktop, binder, pageFolder, pageServer, dataFolder, startModels } = surroundings
  // The browser comes up while the setup runs.
  const window = desktop.openWindow({
    pageFolder,
    pageServer,
    profileFolder: path.join(dataFolder, 'window'),
    width: 1440,
    height: 940,
    ...guardRequests(syncServer(), pageServer),
  })
  live = window
  window.on('closed', () => {
    if (live === window) live = null
  })
  try {
    const { bridge, first } = binder.attach(window)
    bridge.sendCurrentLlmState()
    // Loading them takes the processor that the first page needs.
    if (first && startModels) window.on('loaded', startModels)
  } catch (error) {
    // Still blank, it would come up in front of the box.
    window.close()
    tellFailure(setupFailureTexts, error, surroundings)
    throw error
  }
  guardWindow(window, surroundings)
  try {
    await window.load()
  } catch (error) {
    tellFailure(windowFailureTexts, error, surroundings)
    throw error
  }
  return window
}

/** What holds for as long as the window is open: where its links go, and what follows a crash of its page. */
function guardWindow(window: DesktopWindow, { desktop, requestQuit }: WindowSurroundings) {
  window.on('leaving', (address) => {
    if (!opensInSystem(address)) return
    desktop.openAddress(address).catch((error) => {
      desktop.showMessage({
        kind: 'warning',
        message: errorInWords(error),
        detail: address,
        buttons: ['OK'],
      })
    })
  })

  window.on('loaded', () => window.send('main-process-message', new Date().toLocaleString()))

  let crashTimes: number[] = []
  window.on('crashed', (reason, exitCode) => {
    console.error(`[window] renderer gone: ${reason} (exit ${exitCode})`)
    if (reason === 'clean-exit') return
    const verdict = rendererCrashGuard(crashTimes, Date.now())
    crashTimes = verdict.crashTimes
    if (verdict.reload) setTimeout(reload, 250)
    else ask()
  })

  function reload() {
    if (window.isClosed) return
    window.load().catch((error) => {
      console.error('[window] the page could not be shown again', error)
      ask()
    })
  }

  let isAsking = false
  async function ask() {
    // Behind the box the page can be shown again, and crash again.
    if (isAsking) return
    isAsking = true
    const { message, detail, ...buttons } = windowCrashTexts[interfaceLanguage()]
    const pressed = await desktop.showMessage({
      kind: 'error',
      message,
      detail,
      buttons: [buttons.reload, buttons.quit],
    })
    isAsking = false
    if (pressed !== 0) return requestQuit()
    crashTimes = []
    reload()
  }
}

/** Nothing else would tell the person: without its page, the window stays blank or never shows. */
function tellFailure(
  texts: typeof setupFailureTexts,
  error: unknown,
  { desktop, dataFolder, requestQuit }: WindowSurroundings,
) {
  desktop.showMessage(failureBox(texts, error, dataFolder)).finally(requestQuit)
}
