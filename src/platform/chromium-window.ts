import { EventEmitter } from 'node:events'
import fs from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import type { CDPSession, Page } from 'puppeteer-core'
import { toldError } from '../bridge/told-error.ts'
import type { DesktopWindow, WindowOptions } from './desktop.ts'
import { type OpenPage, openBrowser } from './open-browser.ts'
import { createPageBridge } from './page-bridge.ts'
import { guardPageRequests, pageAddressOf } from './page-requests.ts'

/** `page` is what a test walks through the window with. */
export type ChromiumWindow = DesktopWindow & { readonly page: Promise<Page> }

/** A page that has not loaded by then never will: its process can end without a word while the page is changing. */
const loadLimitMs = 15_000

/** Opens a window of the machine's own browser. It starts at once; what goes wrong with it is raised by `load`. */
export function openChromiumWindow(options: WindowOptions, how: { headless: boolean }): ChromiumWindow {
  const pageAddress = pageAddressOf(options)
  const events = new EventEmitter()
  const bridge = createPageBridge()
  let opened: Promise<OpenPage | null> | null = null
  let ending: Promise<void> | null = null

  /** Gives null once the window has closed. */
  async function openPage(): Promise<OpenPage | null> {
    if (ending) return null
    opened ??= open().catch((error) => {
      opened = null
      throw error
    })
    return opened
  }

  async function open(): Promise<OpenPage | null> {
    const browser = await openBrowser(options, how.headless, preparePage)
    if (!browser) end()
    browser?.chromium.ended.then(({ code, signal }) => {
      opened = null
      if (code === 0) end()
      // Nobody else reports that the browser itself has gone. The next `load` opens another.
      else if (!ending) events.emit('crashed', signal ?? 'abnormal', code ?? os.constants.signals[signal!])
    })
    return browser
  }

  async function preparePage(page: Page): Promise<CDPSession> {
    const session = await page.createCDPSession()
    const leaving = (address: string) => events.emit('leaving', address)
    await bridge.connect(session, new URL(pageAddress).origin)
    await guardPageRequests(session, options, leaving)
    session.on('Page.windowOpen', ({ url }) => leaving(url))
    // Or a step back would lead to the blank page that the browser started with.
    session.on('Page.loadEventFired', () => session.send('Page.resetNavigationHistory').catch(() => {}))
    session.on('Inspector.detached', async () => {
      // A window that closes looks the same at first.
      await sleep(500)
      if (!ending) events.emit('crashed', 'clean-exit', 0)
    })
    await watchPages(page, session)
    return session
  }

  /** Hears how this page ends, and ends every other that opens beside it. */
  async function watchPages(page: Page, session: CDPSession) {
    const { targetInfo: own } = await session.send('Target.getTargetInfo')
    const targets = await page.browser().target().createCDPSession()
    targets.on('Target.targetCrashed', ({ targetId, status, errorCode }) => {
      if (targetId === own.targetId) events.emit('crashed', status, errorCode)
    })
    targets.on('Target.targetDestroyed', ({ targetId }) => {
      if (targetId === own.targetId) end()
    })
    targets.on('Target.targetCreated', ({ targetInfo: { targetId, type } }) => {
      if (type !== 'page' || targetId === own.targetId) return
      targets.send('Target.closeTarget', { targetId }).catch(() => {})
    })
    await targets.send('Target.setDiscoverTargets', { discover: true })
  }

  /** The window has closed, or is to. A browser without a window may go on, so it is ended either way. */
  function end(): Promise<void> {
    if (!ending) {
      ending = endBrowser()
      events.emit('closed')
    }
    return ending
  }

  async function endBrowser() {
    const last = await opened?.catch(() => null)
    if (!last) return
    // Asked to end, it first writes down what the page keeps in its local storage.
    last.page
      .browser()
      .close()
      .catch(() => {})
    await Promise.race([last.chromium.ended, sleep(5000, undefined, { ref: false })])
    last.chromium.kill()
  }

  bridge.listen('window:focus', () => events.emit('focus'))
  bridge.listen('window:leaving', (address) => events.emit('leaving', address))
  bridge.listen('window:loaded', () => events.emit('loaded'))
  let overdue: NodeJS.Timeout | undefined
  for (const event of ['loaded', 'crashed', 'closed']) events.on(event, () => clearTimeout(overdue))
  openPage().catch(() => {})

  return {
    send: bridge.send,
    listen: bridge.listen,
    answer: bridge.answer,
    on: (event: string, listener: Parameters<EventEmitter['on']>[1]) => void events.on(event, listener),
    get isClosed() {
      return ending !== null
    },
    get page() {
      return openPage().then((open) => open!.page)
    },
    async load() {
      if (!options.pageServer && !fs.existsSync(path.join(options.pageFolder, 'index.html'))) {
        throw toldError({
          en: `A part of Orvel Local is missing in ${options.pageFolder}. Install it again.`,
          ja: `${options.pageFolder}にあるはずのOrvel Localのファイルがありません。もう一度インストールしてください。`,
        })
      }
      const open = await openPage()
      if (!open || ending) return
      clearTimeout(overdue)
      overdue = setTimeout(() => events.emit('crashed', 'unresponsive', 0), loadLimitMs)
      // Without an answer, or with an aborted one, the page or its browser ended meanwhile: that is reported by itself.
      const answer = await open.session.send('Page.navigate', { url: pageAddress }).catch(() => null)
      const errorText = answer?.errorText
      if (!errorText || errorText === 'net::ERR_ABORTED') return
      clearTimeout(overdue)
      throw toldError({
        en: `The page could not be shown (${errorText}). Quit Orvel Local and open it again.`,
        ja: `画面を表示できませんでした（${errorText}）。Orvel Localを終了して開き直してください。`,
      })
    },
    async bringForward() {
      // A browser that has gone is replaced by `load` alone: one opened here would stay blank.
      const open = await opened
      if (!open || ending) return
      const { session } = open
      const { windowId, bounds } = await session.send('Browser.getWindowForTarget')
      if (bounds.windowState === 'minimized') {
        await session.send('Browser.setWindowBounds', { windowId, bounds: { windowState: 'normal' } })
      }
      await session.send('Page.bringToFront')
    },
    close: end,
  }
}
