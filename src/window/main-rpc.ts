import { createCallChannel, type Remote, type Served } from '../bridge/call-channel.ts'
import { callChannel, timeoutError } from '../bridge/rpc-messages.ts'
import type { WindowApi } from '../main/window-api.ts'
import type { PageBridge } from '../platform/desktop.ts'
import { appState } from './app-state.ts'

declare global {
  /** The page's only way to the main process, there before any script of the page. */
  var orvel: PageBridge
}

const minute = 60_000

/** How long the page waits for the calls in which a person, or a model, takes their time. */
export const callTimeouts = new Map([
  ['connectBank', 20 * minute],
  ['signInAgain', 20 * minute],
  ['prompt', 10 * minute],
  ['pickCsv', 30 * minute],
  ['saveCsv', 30 * minute],
  ['selectModelFileAndLoad', 30 * minute],
])

/** The main process's functions, callable by name. */
export const mainRpc = createMainRpc(
  callChannel,
  callChannel,
  { updateState: appState.replace },
  callTimeouts,
)

// What was pushed before the page could listen is lost to it, so it asks once. From here on each change arrives.
mainRpc.getState().then(appState.replace, (error) => {
  console.error('Failed to get the initial state from the main process', error)
})

/** The page's end of the call channel. `functions` are what the main process may call here. */
export function createMainRpc(
  nameIn: string,
  nameOut: string,
  functions: Served,
  timeouts: Map<string, number>,
): Remote<WindowApi> {
  const channel = createCallChannel<WindowApi>(functions, (text) => orvel.send(nameOut, text))
  orvel.subscribe(nameIn, (_event, text) => channel.receive(text))
  return withCallTimeouts(channel.remote, timeouts)
}

/**
 * Gives up on each call after its own time. The main process still finishes what was asked, so a slow write can
 * land after its failure was shown.
 */
export function withCallTimeouts<Client extends object>(
  client: Client,
  timeouts: Map<string, number>,
  defaultMs = minute,
): Client {
  return new Proxy(client, {
    get(target, name) {
      const call: unknown = Reflect.get(target, name)
      if (typeof name === 'symbol' || name.startsWith('$') || typeof call !== 'function') return call
      return (...args: unknown[]) => {
        let timer: ReturnType<typeof setTimeout>
        const timeout = new Promise((_resolve, reject) => {
          timer = setTimeout(() => reject(timeoutError(name)), timeouts.get(name) ?? defaultMs)
        })
        return Promise.race([call(...args), timeout]).finally(() => clearTimeout(timer))
      }
    },
  })
}
