import { callChannel } from '../bridge/rpc-messages.ts'
import type { DesktopWindow } from '../platform/desktop.ts'
import { type LlmState, llmState } from '../state/llm-state.ts'
import type { WindowApi } from './window-api.ts'
import { createWindowChannel } from './window-channel.ts'

/** What the page serves to the main process. */
export type PageApi = { updateState(state: LlmState): void }

/** Serves `api` to the page of one window, and gives it the application's state when asked. */
export function createWindowBridge(window: Pick<DesktopWindow, 'send' | 'listen' | 'on'>, api: WindowApi) {
  const channel = createWindowChannel<PageApi>(callChannel, callChannel, window, api)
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
