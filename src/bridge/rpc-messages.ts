/** The one channel on which the page and the main process call each other, in both directions. */
export const callChannel = 'orvel:call'

export type CallRequest = { kind: 'request'; id: string; method: string; args: unknown[] }
type CallResponse = { kind: 'response'; id: string; result?: unknown; error?: unknown }

/** The form in which an error crosses. Nothing else of it does. */
type RpcError = { __error: true; name?: string; message?: string }

/** Writes a message as the text that crosses. */
export function encodeMessage(message: CallRequest | CallResponse): string {
  return JSON.stringify(message, (_key, value) =>
    value instanceof Error
      ? ({ __error: true, name: value.name, message: value.message } satisfies RpcError)
      : value,
  )
}

/** Reads a message from its text, with its errors rebuilt. Gives null for a text that is no message. */
export function decodeMessage(text: string): CallRequest | CallResponse | null {
  try {
    // Looking at every value costs far more than reading the text, and few messages hold an error.
    const message = text.includes('"__error"') ? JSON.parse(text, reviveError) : JSON.parse(text)
    return message?.kind === 'request' || message?.kind === 'response' ? message : null
  } catch {
    return null
  }
}

function reviveError(_key: string, value: unknown): unknown {
  if (!isRpcError(value)) return value
  const error = new Error(value.message || 'Something went wrong.')
  error.name = value.name || 'Error'
  return error
}

function isRpcError(value: unknown): value is RpcError {
  return typeof value === 'object' && value !== null && '__error' in value && value.__error === true
}

const timeoutTag = `[${callChannel}] timeout`

/** What a call fails with when no answer has come in time. */
export function timeoutError(method: string): Error {
  return new Error(`${timeoutTag} on calling "${method}"`)
}

/** Whether an error says no more than that no answer has come in time. */
export function saysTimeout(message: string): boolean {
  return message.startsWith(timeoutTag)
}

const idAlphabet = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_'

/** A fresh id for a call: 21 random characters. */
export function newCallId(): string {
  return Array.from(crypto.getRandomValues(new Uint8Array(21)), (byte) => idAlphabet[byte % 64]).join('')
}
