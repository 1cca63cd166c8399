import type { PageBridge } from './desktop.ts'
import { cutText, joinPieces } from './text-pieces.ts'

/**
 * What runs in the page before its own scripts: it gives the page `window.orvel`, and shuts the ways by which a
 * browser's window would leave the page. `pageOrigin` is where the page comes from; other documents get nothing.
 */
export function pageScript(pageOrigin: string): string {
  // The functions go over as their own text, so each may use only what it is given and what every page has.
  return `if (window.top === window && location.origin === ${JSON.stringify(pageOrigin)}) {
    const bridge = (${bridgeInPage})(window, ${cutText}, ${joinPieces});
    (${guardInPage})(window, bridge);
  }`
}

/** What these functions meet of the page. The main process's own types know no page. */
type PageWindow = {
  location: { href: string }
  document: { hasFocus(): boolean }
  navigation: { addEventListener(name: 'navigate', listener: (event: NavigateEvent) => void): void }
  open(address?: string): null
  orvel: PageBridge
  orvelPost?: (piece: string) => void
  orvelReceive: (piece: string) => void
  reportError(error: unknown): void
  addEventListener<Name extends keyof PageEvents>(
    name: Name,
    listener: (event: PageEvents[Name]) => void,
  ): void
}
type PageEvents = {
  load: PageEvent
  focus: PageEvent
  click: PointerEvent
  auxclick: PointerEvent
  contextmenu: PointerEvent
  keydown: KeyEvent
  dragover: DragEvent
  drop: DragEvent
}
type PageEvent = { defaultPrevented: boolean; preventDefault(): void; composedPath(): PageElement[] }
type PageElement = { localName?: string; href?: string; target?: string; isContentEditable?: boolean }
type PointerEvent = PageEvent & { button: number; ctrlKey: boolean; shiftKey: boolean; metaKey: boolean }
type KeyEvent = PageEvent & { key: string; ctrlKey: boolean; shiftKey: boolean }
type DragEvent = PageEvent & { dataTransfer: { dropEffect: string; types: string[] } }
type NavigateEvent = PageEvent & { cancelable: boolean; destination: { url: string } }

/** The page's end of the bridge; the other one is in `page-bridge.ts`. */
function bridgeInPage(page: PageWindow, cut: typeof cutText, join: typeof joinPieces): PageBridge {
  const post = page.orvelPost!
  delete page.orvelPost
  const send = (...message: string[]) => {
    for (const piece of cut(JSON.stringify(message))) post(piece)
  }

  type Entry = { listener: Parameters<PageBridge['subscribe']>[1] }
  const listeners = new Map<string, Set<Entry>>()
  const calls = new Map<string, { resolve(text: string): void; reject(error: Error): void }>()
  let lastId = 0

  const bridge: PageBridge = {
    subscribe(channel, listener) {
      const entry = { listener }
      const entries = listeners.get(channel) ?? new Set()
      listeners.set(channel, entries.add(entry))
      return () => {
        entries.delete(entry)
      }
    },
    send: (channel, ...texts) => send('send', channel, ...texts),
    invoke(channel, ...texts) {
      const id = String(++lastId)
      return new Promise((resolve, reject) => {
        calls.set(id, { resolve, reject })
        send('invoke', id, channel, ...texts)
      })
    },
  }

  function receive([kind, name, ...texts]: string[]) {
    if (kind === 'send') {
      for (const { listener } of [...(listeners.get(name) ?? [])]) {
        try {
          listener({ channel: name }, ...texts)
        } catch (error) {
          page.reportError(error)
        }
      }
    } else {
      const call = calls.get(name)
      calls.delete(name)
      if (kind === 'answer') call?.resolve(texts[0])
      else call?.reject(new Error(texts[0]))
    }
  }

  Object.defineProperty(page, 'orvel', { value: Object.freeze(bridge), enumerable: true })
  Object.defineProperty(page, 'orvelReceive', { value: join((text) => receive(JSON.parse(text))) })
  return bridge
}

/** Shuts the ways out of the page, and tells the process of each address that wanted to go and of the focus. */
function guardInPage(page: PageWindow, bridge: PageBridge) {
  const leave = (address: string) => bridge.send('window:leaving', address)
  const withoutFragment = (address: string) => address.split('#')[0]
  const leavesPage = (address: string) => withoutFragment(address) !== withoutFragment(page.location.href)

  const guardLink = (event: PointerEvent) => {
    const link = event
      .composedPath()
      .find(({ localName, href }) => localName === 'a' && typeof href === 'string')
    if (!link?.href || event.defaultPrevented || event.button > 1) return
    const keysForNewWindow = event.button === 1 || event.ctrlKey || event.shiftKey || event.metaKey
    if (leavesPage(link.href)) leave(link.href)
    else if (!keysForNewWindow && link.target !== '_blank') return
    event.preventDefault()
  }
  page.addEventListener('click', guardLink)
  page.addEventListener('auxclick', guardLink)

  page.open = (address = 'about:blank') => {
    leave(new URL(address, page.location.href).href)
    return null
  }

  page.navigation.addEventListener('navigate', (event) => {
    if (!event.cancelable || !leavesPage(event.destination.url)) return
    event.preventDefault()
    leave(event.destination.url)
  })

  // Each of these opens a plain browser window, or saves the page as a file.
  const browserKeys = (
    'Ctrl+N Ctrl+T Ctrl+U Ctrl+H Ctrl+J Ctrl+S F1 Shift+ESCAPE ' +
    'Ctrl+Shift+N Ctrl+Shift+T Ctrl+Shift+O Ctrl+Shift+DELETE'
  ).split(' ')
  page.addEventListener('keydown', (event) => {
    const held = `${event.ctrlKey ? 'Ctrl+' : ''}${event.shiftKey ? 'Shift+' : ''}`
    if (browserKeys.includes(held + event.key.toUpperCase())) event.preventDefault()
  })

  // Its entries lead out of the page too, but a field's are those for cutting, pasting and spelling.
  page.addEventListener('contextmenu', (event) => {
    const [{ localName, isContentEditable }] = event.composedPath()
    if (localName !== 'input' && localName !== 'textarea' && !isContentEditable) event.preventDefault()
  })

  // A file or a link dropped beside the places made for it would open in a window of its own.
  const refuseDrop = (event: DragEvent) => {
    const { types } = event.dataTransfer
    if (event.defaultPrevented || !(types.includes('Files') || types.includes('text/uri-list'))) return
    event.preventDefault()
    event.dataTransfer.dropEffect = 'none'
  }
  page.addEventListener('dragover', refuseDrop)
  page.addEventListener('drop', refuseDrop)

  page.addEventListener('load', () => {
    bridge.send('window:loaded')
    if (page.document.hasFocus()) bridge.send('window:focus')
    page.addEventListener('focus', () => bridge.send('window:focus'))
  })
}
