import type { CDPSession } from 'puppeteer-core'
import { errorMessage } from '../bridge/error-message.ts'
import type { DesktopWindow } from './desktop.ts'
import { pageScript } from './page-script.ts'
import { cutText, joinPieces } from './text-pieces.ts'

const cleanUpAfter = 50_000_000

/** The process's end of the texts between it and the page. It outlives the page, and the browser too. */
export function createPageBridge() {
  const listeners = new Map<string, Set<{ listener: (...texts: string[]) => void }>>()
  const answerers = new Map<string, (...texts: string[]) => string | Promise<string>>()
  let session: CDPSession | null = null
  let sent = 0

  const post = (...message: string[]) => {
    for (const piece of cutText(JSON.stringify(message))) {
      // A page that is gone, or is no page of ours, takes nothing, and no one waits for it.
      session
        ?.send('Runtime.evaluate', { expression: `window.orvelReceive?.(${JSON.stringify(piece)})` })
        .catch(() => {})
      sent += piece.length
    }
    if (sent < cleanUpAfter) return
    // By itself the page would keep the texts in its memory until that has grown to gigabytes.
    sent = 0
    session?.send('HeapProfiler.collectGarbage').catch(() => {})
  }

  function receive([kind, ...texts]: string[]) {
    if (kind === 'invoke') return void answer(texts)
    const [channel, ...rest] = texts
    for (const { listener } of [...(listeners.get(channel) ?? [])]) listener(...rest)
  }

  async function answer([id, channel, ...texts]: string[]) {
    try {
      const answerer = answerers.get(channel)
      if (!answerer) throw new Error(`Nothing answers on “${channel}”.`)
      post('answer', id, await answerer(...texts))
    } catch (error) {
      post('refusal', id, errorMessage(error))
    }
  }

  return {
    /** Ties the bridge to a page, for each document that the page shows from now on. */
    async connect(to: CDPSession, pageOrigin: string) {
      const take = joinPieces((text) => receive(JSON.parse(text)))
      to.on('Runtime.bindingCalled', ({ payload }) => take(payload))
      await to.send('Page.enable')
      await to.send('Runtime.enable')
      await to.send('Runtime.addBinding', { name: 'orvelPost' })
      await to.send('Page.addScriptToEvaluateOnNewDocument', { source: pageScript(pageOrigin) })
      session = to
    },
    send: ((channel, ...texts) => post('send', channel, ...texts)) satisfies DesktopWindow['send'],
    listen: ((channel, listener) => {
      const entry = { listener }
      const entries = listeners.get(channel) ?? new Set()
      listeners.set(channel, entries.add(entry))
      return () => void entries.delete(entry)
    }) satisfies DesktopWindow['listen'],
    answer: ((channel, answerer) => void answerers.set(channel, answerer)) satisfies DesktopWindow['answer'],
  }
}
