import { ledgerDb, ledgerOpenState } from '../budget/ledger/ledger-file.ts'
import { answerWithin, endAnswering, startAnswering } from '../llm/host/answering.ts'
import { createChatSession } from '../llm/host/chat-session.ts'
import { createModelHost } from '../llm/host/model-host.ts'
import { followReaderSwitch } from '../llm/host/reader-host.ts'
import type { Desktop, Place } from '../platform/desktop.ts'
import { setDataFolder } from '../state/data-folder.ts'
import { packageRecord } from '../state/package-record.ts'
import { appFolders } from './app-folders.ts'
import { createBankSync } from './bank-sync.ts'
import { createHeldQuit } from './held-quit.ts'
import { createMainWindow, liveWindow, type WindowSurroundings } from './main-window.ts'
import { setUpOnce } from './setup.ts'
import { checkWhenDue } from './update-checks.ts'
import { windowApi } from './window-api.ts'
import { createWindowBinder, createWindowBridge } from './window-bridge.ts'
import { failureBox, setupFailureTexts } from './window-texts.ts'

/** The processor time that a question may take. A usual one takes a fiftieth of it. */
const mostComputingMs = 2000

/** Starts the application, or hands this launch over to the one that runs already. */
export async function startApp(desktop: Desktop, args = process.argv.slice(2)): Promise<void> {
  const { dataFolder, modelsFolder, pageFolder } = appFolders(desktop)
  const place = await takePlace(desktop, dataFolder, args)
  if (!place) return desktop.exit()

  // A terminal that has gone, or a full disk, takes no line: logging that error would raise the next, without end.
  for (const output of [process.stdout, process.stderr]) output.on('error', () => {})
  process.on('uncaughtException', (error) => console.error('[main] uncaught exception', error))
  process.on('unhandledRejection', (reason) => console.error('[main] unhandled rejection', reason))

  const ownModel = desktop.isPackaged ? undefined : process.env.ORVEL_LOCAL_MODEL
  const models = createModelHost(desktop, { modelsFolder, ownModel })
  const quit = createHeldQuit(
    [place.close, () => liveWindow()?.close(), () => models.end(), endAnswering],
    () => {
      closeLedger()
      desktop.exit()
    },
  )
  desktop.onQuitRequest(quit.request)
  desktop.onPower(models.retry)

  desktop.registerScheme().catch((error) => {
    console.error('[main] could not become the opener of orvel-local addresses', error)
  })

  const bankSync = createBankSync({ desktop, dataFolder, window: () => binder.window() })
  const chatSession = createChatSession(answerWithin(mostComputingMs))
  const api = windowApi({ desktop, dataFolder, modelsFolder, bankSync, chatSession, models })
  const binder = createWindowBinder({
    setup: (window) =>
      setUpOnce(window, desktop, {
        dataFolder,
        appVersion: packageRecord.version,
        pushState,
        startBankChecks: bankSync.startChecks,
        restoreChat: chatSession.restoreChat,
      }),
    bind(window) {
      window.on('focus', checkWhenDue)
      window.on('focus', bankSync.checkAfterFocus)
      window.on('focus', models.retry)
      return createWindowBridge(window, api)
    },
  })
  const pushState = () => binder.current()?.sendCurrentLlmState()
  const surroundings: WindowSurroundings = {
    desktop,
    binder,
    dataFolder,
    pageFolder,
    pageServer: desktop.isPackaged ? undefined : process.env.ORVEL_PAGE_SERVER,
    startModels() {
      startAnswering()
      followReaderSwitch()
      models.start()
    },
    requestQuit: quit.request,
  }

  let hasFailed = false

  async function openWindow() {
    // The box that says why must not disappear behind a blank window.
    if (hasFailed) return
    try {
      if (!liveWindow()) await createWindow()
      await liveWindow()?.bringForward()
    } catch (error) {
      console.error('[main] could not open the window', error)
    }
  }

  function createWindow() {
    const created = createMainWindow(surroundings)
    // It can be closed from now on, long before its page shows. The quit closes it too, which asks for nothing.
    liveWindow()?.on('closed', () => {
      if (!quit.isRequested) quit.request()
    })
    created.catch(() => {
      hasFailed = true
      process.exitCode = 1
    })
    return created
  }

  place.onLaunch((args) => {
    // The browser comes back from a bank by an address that it has the system open.
    bankSync.takeLaunch(args)
    openWindow()
  })
  await openWindow()
}

/** Without its place the application cannot run; a person who sees no window is told why. */
async function takePlace(desktop: Desktop, dataFolder: string, args: string[]): Promise<Place | null> {
  try {
    return await desktop.takePlace(dataFolder, args)
  } catch (error) {
    console.error('[main] could not start', error)
    setDataFolder(dataFolder)
    await desktop.showMessage(failureBox(setupFailureTexts, error, dataFolder))
    process.exitCode = 1
    return null
  }
}

/** Brings the file up to date: until then, what was written last lies in a second file beside it. */
function closeLedger() {
  try {
    if (ledgerOpenState()) ledgerDb().close()
  } catch (error) {
    console.error('[main] could not close the ledger', error)
  }
}
