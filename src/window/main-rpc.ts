import { createCallChannel } from '../bridge/call-channel.ts'
import { callChannel } from '../bridge/rpc-messages.ts'
import type { WindowApi } from '../main/window-api.ts'
import type { PageBridge } from '../platform/desktop.ts'
import { appState } from './app-state.ts'

declare global {
  /** The page's only way to the main process, there before any script of the page. */
  var orvel: PageBridge
}

const minute = 60_000

/** How long the page waits for the calls in which a person, a model or a large file takes its time. */
const callTimeouts = new Map([
  ['connectBank', 20 * minute],
  ['signInAgain', 20 * minute],
  ['prompt', 10 * minute],
  ['pickCsv', 30 * minute],
  ['readDroppedFile', 10 * minute],
  ['saveCsv', 30 * minute],
])

const channel = createCallChannel<WindowApi>(
  { updateState: appState.replace },
  (text) => orvel.send(callChannel, text),
  (method) => callTimeouts.get(method) ?? minute,
)
orvel.subscribe(callChannel, (_event, text) => channel.receive(text))

/** The main process's functions, callable by name. */
export const mainRpc = channel.remote

// What was pushed before the page could listen is lost to it, so it asks once. From here on each change arrives.
mainRpc.getState().then(appState.replace, (error) => {
  console.error('Failed to get the initial state from the main process', error)
})
