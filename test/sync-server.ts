/*
 * Puts HTTP around the protocol object, which holds the rules and the state. Paths under /api/ are
 * requests of a device and are answered in JSON; everything else is a browser at the link page or
 * the control page. The banks, connections and faults that the caller gets back are the same
 * objects the handlers use, so a change to them shows in the next request.
 */
import http from 'node:http'
import type { AddressInfo } from 'node:net'
import { type MadeUpBank, madeUpBanks } from './sync-server/banks.ts'
import { control, controlPage } from './sync-server/control-page.ts'
import { answerWrong, type Fault } from './sync-server/faults.ts'
import { linkPage } from './sync-server/link-page.ts'
import { createProtocol, Refusal } from './sync-server/protocol.ts'

/** One request of a device. */
type SyncCall = { path: string; body: Record<string, unknown> }

type SyncServerOptions = {
  /** Any free one by default. */
  port?: number
  banks?: MadeUpBank[]
  /** Called before each request of a device is answered. It may change the banks and the faults. */
  onCall?: (call: SyncCall) => void
  /** How long it takes to make a connection. */
  exchangeWork?: () => Promise<unknown>
}

export type SyncServer = Awaited<ReturnType<typeof startSyncServer>>

/**
 * A sync server on this machine, with banks that do not exist. The application uses it when `ORVEL_LOCAL_API` is its
 * address.
 */
export async function startSyncServer({
  port = 0,
  banks = madeUpBanks(),
  onCall = () => {},
  exchangeWork = async () => {},
}: SyncServerOptions = {}) {
  const protocol = createProtocol(banks, exchangeWork)
  const { connections } = protocol
  /** What goes wrong now, by path. */
  const faults = new Map<string, Fault>()

  const server = http.createServer(async (request, response) => {
    const text = (await Array.fromAsync(request)).join('')
    const url = new URL(request.url!, 'http://server')
    if (!url.pathname.startsWith('/api/')) return answerBrowser(request.method!, url, text, response)
    const body = readJson(text)
    // This runs before the fault is looked up, so a fault set in the callback already applies to
    // this request.
    onCall({ path: url.pathname, body })
    const fault = faults.get(url.pathname)
    // A fault without `afterwards` stops here, so the protocol never sees the request and nothing
    // changes.
    if (fault && !fault.afterwards) return answerWrong(response, fault, '{}')
    const { status, answer } = await answerDevice(request, url.pathname, body)
    const answerText = JSON.stringify(answer)
    // The work is done by now. When an exchange loses its answer here, its connection and key
    // remain, and sending the key again gives that connection.
    if (fault) return answerWrong(response, fault, answerText)
    response.writeHead(status, { 'content-type': 'application/json' }).end(answerText)
  })

  async function answerDevice(
    { method, headers }: http.IncomingMessage,
    path: string,
    body: SyncCall['body'],
  ): Promise<{ status: number; answer: unknown }> {
    const token = /^Bearer (.+)$/.exec(headers.authorization ?? '')?.[1] ?? null
    try {
      return { status: 200, answer: await protocol.answer(`${method} ${path}`, token, body) }
    } catch (error) {
      // Only a refusal becomes an answer with its own status. Any other error is a failure of the
      // server itself and is passed on.
      if (!(error instanceof Refusal)) throw error
      return { status: error.status, answer: { message: error.message, reason: error.reason } }
    }
  }

  function answerBrowser(method: string, url: URL, text: string, response: http.ServerResponse) {
    const isLink = url.pathname === '/orvel-local/link'
    const token = url.searchParams.get('token') ?? ''
    const form = new URLSearchParams(text)
    if (method === 'POST') {
      let location = '/'
      if (isLink) {
        const result = new URLSearchParams(protocol.endVisit(token, form.get('choice') ?? ''))
        location = `orvel-local://link?${result}`
      } else control({ banks, connections, faults }, form)
      // After a 303 the browser fetches the new address with GET, so reloading the control page
      // does not repeat the action.
      response.writeHead(303, { location }).end()
      return
    }
    const page = isLink ? linkPage(protocol.visit(token), banks) : controlPage({ banks, connections, faults })
    response.writeHead(200, { 'content-type': 'text/html; charset=utf-8' }).end(page)
  }

  await new Promise<void>((resolve, reject) => {
    // A port that is already taken is reported as an event, not thrown, so it has to reject the
    // promise here.
    server.once('error', reject)
    server.listen(port, '127.0.0.1', resolve)
  })
  return {
    address: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    banks,
    connections,
    faults,
    close() {
      // A request under the "silence" fault is never answered, so its connection must be ended by
      // force; `close` alone would wait for it.
      server.closeAllConnections()
      server.close()
    },
  }
}

function readJson(text: string): SyncCall['body'] {
  // A GET has no body, and parsing that throws. It counts as no fields, as does a body of `null`.
  try {
    return JSON.parse(text) ?? {}
  } catch {
    return {}
  }
}
