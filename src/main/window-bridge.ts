import { callChannel } from '../bridge/rpc-messages.ts'
import type { DesktopWindow } from '../platform/desktop.ts'
import type { AppState, WindowApi } from './window-api.ts'
import { createWindowChannel } from './window-channel.ts'

/** What the page serves to the main process. */
type PageApi = { updateState(state: AppState): void }

export type WindowBridge = ReturnType<typeof createWindowBridge>

/** Serves `api` to the page of one window, and gives it the application's state when that changes. */
export function createWindowBridge(window: DesktopWindow, api: WindowApi) {
  const channel = createWindowChannel<PageApi>(callChannel, callChannel, window, api)
  return {
    /** Not waited for. A page that does not listen yet asks for the state when it starts. */
    sendCurrentLlmState() {
      channel.page.updateState(api.getState()).catch(() => {})
    },
    close: channel.close,
  }
}
