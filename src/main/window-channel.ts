import { createCallChannel, type Remote, type Served } from '../bridge/call-channel.ts'
import type { DesktopWindow } from '../platform/desktop.ts'

/**
 * The main process's end of the call channel, for one window: serves `functions` to its page, and calls those of
 * the page by name on `page`.
 */
export function createWindowChannel<PageFunctions>(
  nameOut: string,
  nameIn: string,
  window: Pick<DesktopWindow, 'send' | 'listen' | 'on'>,
  functions: Served,
): { page: Remote<PageFunctions>; close(): void } {
  const channel = createCallChannel<PageFunctions>(functions, (text) => window.send(nameOut, text), 60_000)
  const stopListening = window.listen(nameIn, channel.receive)
  // What was asked of the page before, or before there was one, is answered by nobody.
  window.on('loaded', channel.dropCalls)
  return {
    page: channel.remote,
    close() {
      stopListening()
      channel.dropCalls()
    },
  }
}
