import type { CDPSession, Protocol } from 'puppeteer-core'
import type { WindowOptions } from './desktop.ts'
import { answerFromPageFolder } from './page-files.ts'

/** Where the page stands for the browser. No server answers there: this process does, on the debugging pipe. */
const ownAddress = 'http://orvel.localhost/'

export function pageAddressOf({ pageServer }: WindowOptions): string {
  return pageServer ? new URL(pageServer).href : ownAddress
}

/**
 * Decides on every request of the page from now on: its own files come from the page folder, others go out only
 * when they are allowed. `leaving` hears of each address that would have replaced the page.
 */
export async function guardPageRequests(
  session: CDPSession,
  options: WindowOptions,
  leaving: (address: string) => void,
): Promise<void> {
  const pageAddress = pageAddressOf(options)
  const pageOrigin = new URL(pageAddress).origin

  async function decide({ requestId, request, resourceType }: Protocol.Fetch.RequestPausedEvent) {
    if (resourceType === 'Document' && request.url !== pageAddress) {
      // "No content" leaves the page as it is; a request that fails would put an error page in its place.
      await session.send('Fetch.fulfillRequest', { requestId, responseCode: 204 })
      leaving(request.url)
    } else if (URL.parse(request.url)?.origin === pageOrigin && !options.pageServer) {
      const { status, headers, body } = await answerFromPageFolder(options.pageFolder, request.url)
      await session.send('Fetch.fulfillRequest', {
        requestId,
        responseCode: status,
        responseHeaders: Object.entries(headers).map(([name, value]) => ({ name, value })),
        body: body.toString('base64'),
      })
    } else if (options.allows(request.url)) {
      await session.send('Fetch.continueRequest', { requestId })
    } else {
      await session.send('Fetch.failRequest', { requestId, errorReason: 'BlockedByClient' })
    }
  }

  // A request whose page has gone meanwhile takes no answer.
  session.on('Fetch.requestPaused', (event) => void decide(event).catch(() => {}))
  await session.send('Fetch.enable', { patterns: [{ urlPattern: '*' }] })
}
