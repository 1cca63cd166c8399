import { connectionFailure, pageInstead, serverRefusal } from '../bridge/server-failures.ts'
import type { Told } from '../bridge/told-error.ts'
import { interfaceLanguage } from '../state/language.ts'
import { syncServer } from '../state/sync-server.ts'

/** Why a call of the sync server failed, as a sentence for the person and a word to act on. */
export class SyncApiError extends Error {
  readonly told: Told
  reason?: string
  /** The HTTP status, when an answer came. */
  status?: number

  constructor(told: Told, reason?: string, status?: number) {
    super(told.en)
    this.told = told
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
        'accept-language': interfaceLanguage(),
        ...(token !== undefined && { authorization: `Bearer ${token}` }),
      },
      body: body && JSON.stringify(body),
      // A hotel's sign-in page is no answer, wherever it stands.
      redirect: 'manual',
    },
    syncTimeouts[path] ?? defaultTimeoutMs,
  )
  if (!json) throw new SyncApiError(pageInstead(new URL(server).host), 'offline', status)
  const answer = JSON.parse(text) ?? {}
  if (ok) return answer
  const { message, error, reason } = answer
  const sentence = [message, error].find((each) => typeof each === 'string' && each !== '')
  throw new SyncApiError(
    sentence === undefined ? serverRefusal('Orvel', status) : saidByServer(sentence),
    typeof reason === 'string' ? reason : undefined,
    status,
  )
}

/** It is asked for sentences in the language of the window, and may know only one. */
function saidByServer(sentence: string): Told {
  return { en: sentence, ja: `Orvelのサーバーから：${sentence}` }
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
    if (!signal.aborted) throw connectionFailure(error, URL.parse(address)?.host ?? address)
    const seconds = Math.round(timeoutMs / 1000)
    throw new SyncApiError(
      {
        en: `Orvel did not answer within ${seconds} s. Try again later.`,
        ja: `Orvelのサーバーが${seconds}秒以内に応答しませんでした。時間をおいて、もう一度お試しください。`,
      },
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

function isJson(contentType: string | null, text: string): boolean {
  if (!/^\s*application\/([^\s;/]+\+)?json\s*(;|$)/i.test(contentType ?? '')) return false
  try {
    JSON.parse(text)
    return true
  } catch {
    return false
  }
}
