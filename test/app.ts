import fs from 'node:fs'
import path from 'node:path'
import { currentRegion } from '../src/budget/money/regions.ts'
import { appFolders } from '../src/main/app-folders.ts'
import { ledgerMethods } from '../src/main/ledger-methods.ts'
import { startApp } from '../src/main/start.ts'
import { type ChromiumWindow, openChromiumWindow } from '../src/platform/chromium-window.ts'
import type { Desktop, MessageBox } from '../src/platform/desktop.ts'
import { linuxDesktop } from '../src/platform/linux-desktop.ts'
import { patience } from './patience.ts'
import { temporaryFolder } from './temporary-folder.ts'

/**
 * Starts the whole application on an empty data folder, in English, with American money and in a window that nobody sees.
 * One process holds one application, so a test file starts it once. For an installed copy, hand in `isPackaged` and the
 * updater; `server` stands for the maker's server, where by default nothing answers.
 */
export async function startTestApp(changes: Partial<Desktop> = {}, server = 'http://127.0.0.1:9') {
  const folder = temporaryFolder()
  process.chdir(folder)
  process.env.ORVEL_LOCAL_API = server

  const boxes: MessageBox[] = []
  const opened: string[] = []
  const windows: ChromiumWindow[] = []
  let requestQuit = () => {}
  const ended = Promise.withResolvers<void>()
  const desktop = linuxDesktop({
    userDataFolder: path.join(folder, 'user-data'),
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
    onPower() {},
    openAddress: async (address) => void opened.push(address),
    onQuitRequest(listener) {
      requestQuit = listener
    },
    exit: () => ended.resolve(),
    // No test fetches or loads a model by accident.
    fetchModel: async () => null,
    ...changes,
  })
  const { dataFolder } = appFolders(desktop)
  fs.mkdirSync(dataFolder, { recursive: true })
  fs.writeFileSync(path.join(dataFolder, 'language.json'), '{"language":"en"}')
  // Nor does it load the one that reads messages, which takes all of a processor for a second.
  fs.writeFileSync(path.join(dataFolder, 'rewriter.json'), '{"enabled":false}')
  await startApp(desktop, [])
  const page = () => windows.at(-1)!.page
  // Where no window opens the application has said why, and goes on: the tests would wait for its end.
  const firstPage = await page().catch(() => process.exit(1))
  firstPage.setDefaultTimeout(patience)
  // On a busy machine the page still loads for the first time, and a reload would find none.
  await firstPage.waitForSelector('#root *')
  await firstPage.evaluate(showTextChanges)
  await firstPage.evaluateOnNewDocument(showTextChanges)
  // A new ledger takes the money of the country that the machine is set up for.
  if (currentRegion().code !== 'US') {
    ledgerMethods.setRegion('US')
    await firstPage.reload()
  }
  return {
    dataFolder,
    /** The page of the window, to walk through. */
    page,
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

/**
 * The browser driver waits for elements and their attributes, and overlooks a text that changes in its place. With this
 * an attribute changes too.
 */
const showTextChanges = `new MutationObserver(() => document.documentElement.toggleAttribute('data-text-changed'))
  .observe(document, { characterData: true, subtree: true })`
