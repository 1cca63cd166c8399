import { createCallChannel, type Served } from '../bridge/call-channel.ts'
import { callChannel } from '../bridge/rpc-messages.ts'
import type { DesktopWindow } from '../platform/desktop.ts'
import { type LlmState, llmState } from '../state/llm-state.ts'
import { errorInWords } from './error-in-words.ts'
import type { WindowApi } from './window-api.ts'

/** What the page serves to the main process. */
type PageApi = { updateState(state: LlmState): void }

type PageWindow = Pick<DesktopWindow, 'send' | 'listen' | 'on'>

type WindowBridge = ReturnType<typeof createWindowBridge>

/**
 * Serves `api` to the page of one window, and gives it the application's state when asked. Of an error the page gets what a
 * person can read.
 */
export function createWindowBridge(window: PageWindow, api: WindowApi) {
  const channel = createWindowChannel(window, withErrorsInWords(api))
  let isPushing = false
  let hasChanged = false

  async function push() {
    isPushing = true
    do {
      hasChanged = false
      // A page that does not listen yet asks for the state when it starts.
      await channel.page.updateState(llmState.read()).catch(() => {})
    } while (hasChanged)
    isPushing = false
  }

  return {
    /**
     * Gives the page the newest state; not waited for. While one is on its way nothing more is sent: a long chat is
     * a long text, and every piece of an answer is a change.
     */
    sendCurrentLlmState() {
      if (isPushing) hasChanged = true
      else push()
    },
    close() {
      hasChanged = false
      channel.close()
    },
  }
}

function withErrorsInWords(api: Served): Served {
  const inWords = ([name, method]: [string, Served[string]]) => [
    name,
    async (...args: never[]) => {
      try {
        return await method(...args)
      } catch (error) {
        throw Object.assign(new Error(errorInWords(error)), { name: Object(error).name })
      }
    },
  ]
  return Object.fromEntries(Object.entries(api).map(inWords))
}

/**
 * The main process's end of the call channel, for one window: serves `functions` to its page, and calls those of
 * the page by name on `page`.
 */
export function createWindowChannel(window: PageWindow, functions: Served) {
  const channel = createCallChannel<PageApi>(
    functions,
    (text) => window.send(callChannel, text),
    () => 60_000,
  )
  const stopListening = window.listen(callChannel, channel.receive)
  // What was asked of the page before, or before there was one, is answered by nobody.
  window.on('loaded', channel.dropCalls)
  return {
    page: channel.remote,
    close() {
      stopListening()
      channel.dropCalls()
    },
  }
}

export type WindowBinder = ReturnType<typeof createWindowBinder>

/** Runs the setup before the first window gets its bridge, and ties each bridge to the life of its window. */
export function createWindowBinder(operations: {
  setup(window: DesktopWindow): void
  bind(window: DesktopWindow): WindowBridge
}) {
  let isFirst = true
  let pair: { window: DesktopWindow; bridge: WindowBridge } | null = null
  const openPair = () => (pair && !pair.window.isClosed ? pair : null)
  return {
    /** Gives the window its bridge; `first` when it is the first window of this process. */
    attach(window: DesktopWindow) {
      const first = isFirst
      // Before the setup runs: one that failed half-way must not run again over what it left.
      isFirst = false
      if (first) operations.setup(window)
      const bridge = operations.bind(window)
      pair = { window, bridge }
      window.on('closed', () => {
        bridge.close()
        if (pair?.window === window) pair = null
      })
      return { bridge, first }
    },
    /** The bridge of the window that is open, or null. */
    current: () => openPair()?.bridge ?? null,
    /** The window that is open, or null. */
    window: () => openPair()?.window ?? null,
  }
}
