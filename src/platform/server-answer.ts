/** A server that said no: asking again soon gives the same. */
export class RefusedRequest extends Error {
  override name = 'RefusedRequest'
}

/**
 * Asks a server for a file; `server` is how a person knows it, such as "update server example.org". Raises when it
 * cannot be reached, or does not give the file.
 */
export async function askFor(address: URL, server: string, options: RequestInit): Promise<Response> {
  const answer = await fetch(address, { cache: 'no-store', ...options }).catch(() => {
    throw new Error(`The ${server} could not be reached.`)
  })
  // The sign-in page of a hotel or a train, in the place of every file.
  const isPage = /^\s*text\/html\b/i.test(answer.headers.get('content-type') ?? '')
  if (answer.ok && isPage)
    throw new Error(`A web page answered in place of the ${server}. Does this network want a sign-in?`)
  if (answer.ok) return answer
  const isBusy = answer.status >= 500 || answer.status === 408 || answer.status === 429
  throw new (isBusy ? Error : RefusedRequest)(`The ${server} answered ${answer.status}.`)
}

/** The body of an answer. Raises as soon as it grows past `limit` bytes. */
export async function* piecesOf(answer: Response, server: string, limit: number): AsyncGenerator<Uint8Array> {
  let received = 0
  const reader = answer.body!.getReader()
  try {
    while (true) {
      const { done, value } = await reader.read().catch(() => {
        throw new Error(`The connection to the ${server} broke off.`)
      })
      if (done) return
      received += value.length
      if (received > limit) throw new RefusedRequest(`The ${server} sent more than it had announced.`)
      yield value
    }
  } finally {
    reader.cancel().catch(() => {})
  }
}
