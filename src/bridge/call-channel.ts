import { type CallRequest, decodeMessage, encodeMessage, newCallId, timeoutError } from './rpc-messages.ts'

/** What one end offers to the other, by name. */
export type Served = Record<string, (...args: never[]) => unknown>

/** The functions of the other end: each gives its result later. */
export type Remote<Functions> = {
  [Name in keyof Functions]: Functions[Name] extends (...args: infer Args) => infer Result
    ? (...args: Args) => Promise<Awaited<Result>>
    : never
}

type PendingCall = { resolve(result: unknown): void; reject(error: unknown): void }

/** For calls whose time is limited where they run. */
export const noLimitMs: number = 2 ** 31 - 1

/**
 * One end of the call channel: `remote` calls the other end, and `receive` takes the texts that come from there.
 * A call is given up after the milliseconds that `timeLimit` gives for its name. The other end still finishes what was
 * asked, so a slow write can land after its failure was shown.
 */
export function createCallChannel<Functions>(
  served: Served,
  post: (text: string) => void,
  timeLimit: (method: string) => number,
) {
  const pending = new Map<string, PendingCall>()

  function call(method: string, args: unknown[]): Promise<unknown> {
    const id = newCallId()
    let timer: ReturnType<typeof setTimeout> | undefined
    const answer = new Promise((resolve, reject) => {
      const text = encodeMessage({ kind: 'request', id, method, args })
      pending.set(id, { resolve, reject })
      timer = setTimeout(() => reject(timeoutError(method)), timeLimit(method))
      post(text)
    })
    return answer.finally(() => {
      clearTimeout(timer)
      pending.delete(id)
    })
  }

  async function answer({ id, method, args }: CallRequest) {
    let text: string
    try {
      // A name such as "constructor" is nothing that was offered.
      if (!Object.hasOwn(served, method)) throw new Error(`The function "${method}" was not found.`)
      const result = await served[method](...(args as never[]))
      text = encodeMessage({ kind: 'response', id, result })
    } catch (error) {
      text = encodeMessage({
        kind: 'response',
        id,
        error: error instanceof Error ? error : new Error(String(error)),
      })
    }
    post(text)
  }

  return {
    remote: new Proxy({} as Remote<Functions>, {
      // Whoever awaits the whole object looks for a `then`, which is no call.
      get: (_target, name) =>
        typeof name === 'symbol' || name === 'then' ? undefined : (...args: unknown[]) => call(name, args),
    }),
    receive(text: string) {
      const message = decodeMessage(text)
      if (message?.kind === 'request') answer(message)
      else if (message && 'error' in message) pending.get(message.id)?.reject(message.error)
      else if (message) pending.get(message.id)?.resolve(message.result)
    },
    /** Fails every call that still waits: its answer can no longer come. */
    dropCalls() {
      for (const { reject } of pending.values()) reject(new Error('The other end of the call has gone.'))
    },
  }
}
