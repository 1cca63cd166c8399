import { connectionFailure, pageInstead, serverRefusal } from '../bridge/server-failures.ts'
import { type Told, toldError } from '../bridge/told-error.ts'

/** A server that said no: asking again soon gives the same. */
export class RefusedRequest extends Error {
  override name = 'RefusedRequest'
  readonly told: Told
  constructor(told: Told) {
    super(told.en)
    this.told = told
  }
}

/** Asks a server for a file. Raises when it cannot be reached, or does not give the file. */
export async function askFor(address: URL, options: RequestInit): Promise<Response> {
  const { host } = address
  const answer = await fetch(address, { cache: 'no-store', ...options }).catch((error) => {
    throw connectionFailure(error, host)
  })
  // The sign-in page of a hotel or a train, in the place of every file.
  const isPage = /^\s*text\/html\b/i.test(answer.headers.get('content-type') ?? '')
  if (answer.ok && isPage) throw toldError(pageInstead(host))
  if (answer.ok) return answer
  const { status } = answer
  const told = serverRefusal(host, status)
  const isBusy = status >= 500 || status === 408 || status === 429
  throw isBusy ? toldError(told) : new RefusedRequest(told)
}

/** The body of an answer. Raises as soon as it grows past `limit` bytes. */
export async function* piecesOf(answer: Response, host: string, limit: number): AsyncGenerator<Uint8Array> {
  let received = 0
  const reader = answer.body!.getReader()
  try {
    while (true) {
      const { done, value } = await reader.read().catch((error) => {
        throw connectionFailure(error, host)
      })
      if (done) return
      received += value.length
      if (received > limit) {
        throw new RefusedRequest({
          en: `${host} sent more than it had announced, so nothing of it was kept.`,
          ja: `${host}から予定より大きなデータが届いたため、何も保存しませんでした。`,
        })
      }
      yield value
    }
  } finally {
    reader.cancel().catch(() => {})
  }
}
