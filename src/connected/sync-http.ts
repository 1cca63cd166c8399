import { syncServer } from '../state/sync-server.ts'

/** Why a call of the sync server failed, as a sentence for the person and a word to act on. */
export class SyncApiError extends Error {
  reason?: string
  /** The HTTP status, when an answer came. */
  status?: number

  constructor(message: string, reason?: string, status?: number) {
    super(message)
    this.reason = reason
    this.status = status
  }
}

const defaultTimeoutMs = 30_000
/** A page of transactions is the longest answer there is. */
const largestAnswer = 50_000_000

/** How long each path may take in all. The exchange makes the connection, so a slow answer must not be cut off. */
export const syncTimeouts: Readonly<Record<string, number>> = {
  '/api/plaid/local/status': 20_000,
  '/api/plaid/local/pending-check': 20_000,
  '/api/plaid/local/sync': 90_000,
  '/api/plaid/exchange-unified-token': 60_000,
  '/api/auth/device/register': 20_000,
}

export type SyncRequest = {
  method: 'GET' | 'POST'
  path: string
  body?: object
  /** The device's token. Registration has none yet. */
  token?: string
}

/** Sends one request and gives the fields of the JSON that came back, none for a null. */
export async function requestJson({
  method,
  path,
  body,
  token,
}: SyncRequest): Promise<Record<string, unknown>> {
  const server = syncServer()
  const { status, ok, text, json } = await fetchWithTimeout(
    `${server}${path}`,
    {
      method,
      headers: {
        'content-type': 'application/json',
        ...(token !== undefined && { authorization: `Bearer ${token}` }),
      },
      body: body && JSON.stringify(body),
      // A hotel's sign-in page is no answer, wherever it stands.
      redirect: 'manual',
    },
    syncTimeouts[path] ?? defaultTimeoutMs,
  )
  if (!json) throw new SyncApiError(`Could not reach ${new URL(server).host}.`, 'offline', status)
  const answer = JSON.parse(text) ?? {}
  if (ok) return answer
  const { message, error, reason } = answer
  const sentence = [message, error].find((each) => typeof each === 'string' && each !== '')
  throw new SyncApiError(
    sentence ?? `Orvel answered ${status}`,
    typeof reason === 'string' ? reason : undefined,
    status,
  )
}

/** Fetches an address. The time covers sending, waiting and the whole body. */
export async function fetchWithTimeout(address: string, request: RequestInit, timeoutMs: number) {
  const signal = AbortSignal.timeout(timeoutMs)
  try {
    const response = await fetch(address, { ...request, signal })
    const text = await readAnswer(response, largestAnswer)
    const json = text !== null && isJson(response.headers.get('content-type'), text)
    return { status: response.status, ok: response.ok, text: text ?? '', json }
  } catch (error) {
    if (!signal.aborted) throw transportError(error)
    throw new SyncApiError(
      `Orvel did not answer within ${Math.round(timeoutMs / 1000)} s.`,
      'request_timeout',
    )
  }
}

/** Reads the text of an answer. One without end would fill the memory before its time is up: null for one that long. */
export async function readAnswer(response: Response, largest: number): Promise<string | null> {
  const pieces: Uint8Array[] = []
  let length = 0
  for await (const piece of response.body ?? []) {
    length += piece.length
    if (length > largest) return null
    pieces.push(piece)
  }
  return new Response(Buffer.concat(pieces)).text()
}

/** `fetch` says only that it failed; what went wrong stands in the cause. */
function transportError(error: unknown): unknown {
  const { cause } = error as { cause?: unknown }
  return cause instanceof Error && cause.message ? cause : error
}

function isJson(contentType: string | null, text: string): boolean {
  if (!/^\s*application\/([^\s;/]+\+)?json\s*(;|$)/i.test(contentType ?? '')) return false
  try {
    JSON.parse(text)
    return true
  } catch {
    return false
  }
}
