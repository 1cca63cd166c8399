import { spawn } from 'node:child_process'
import type { Readable, Writable } from 'node:stream'
import type { ConnectionTransport } from 'puppeteer-core'

export type ChromiumProcess = {
  /** The debugging pipe: the only way into the browser, and the browser ends when it closes. */
  transport: ConnectionTransport
  /** Settles when the browser has ended, however that was. */
  ended: Promise<{ code: number | null; signal: NodeJS.Signals | null }>
  /** Whether the browser came up. It is asked at its start: this process can be busy until it has ended again. */
  hasAnswered(): boolean
  /** What the browser said last on its console. */
  lastWords(): string
  kill(): void
}

/** Starts a browser with these arguments. One that cannot be started has ended, with the reason as its last words. */
export function startChromium(program: string, args: string[]): ChromiumProcess {
  // In a process group of its own, so that Ctrl+C in a terminal asks only the application to end.
  const child = spawn(program, ['--remote-debugging-pipe', ...args], {
    detached: true,
    stdio: ['ignore', 'ignore', 'pipe', 'pipe', 'pipe'],
    // Where nobody can write: a report of a crash holds pieces of what the page showed, and would lie in the
    // folder of the person's own browser.
    env: { ...process.env, BREAKPAD_DUMP_LOCATION: '/proc' },
  })
  let said = ''
  child.stderr!.setEncoding('utf8').on('data', (text) => {
    said = (said + text).slice(-2000)
  })
  const ended = new Promise<{ code: number | null; signal: NodeJS.Signals | null }>((resolve) => {
    child.once('exit', (code, signal) => resolve({ code, signal }))
    child.once('error', (error) => {
      said = error.message
      resolve({ code: null, signal: null })
    })
  })
  const input = child.stdio[4] as Readable
  // A browser that has lost its pipe shows a window that does nothing, and would go on like that.
  input.once('close', () => setTimeout(() => child.kill('SIGKILL'), 5000).unref())
  let answered = false
  input.once('data', () => {
    answered = true
  })
  const transport = pipeTransport(child.stdio[3] as Writable, input)
  transport.send('{"id":-1,"method":"Browser.getVersion"}')
  return {
    transport,
    ended,
    hasAnswered: () => answered,
    lastWords() {
      // Its helpers complain when it has gone: that is no reason.
      const lines = said.split('\n').filter((line) => line && !line.includes('zygote'))
      return lines
        .map((line) => line.replace(/^\[[^\]]*\] /, ''))
        .slice(-2)
        .join(' ')
    },
    kill: () => void child.kill('SIGKILL'),
  }
}

/** Messages on the pipe are JSON texts, each with a zero byte behind it. */
function pipeTransport(output: Writable, input: Readable): ConnectionTransport {
  const transport: ConnectionTransport = {
    send(message) {
      output.write(`${message}\0`)
    },
    close: () => void output.end(),
  }
  let begun: Buffer[] = []
  input.on('data', (bytes: Buffer) => {
    let start = 0
    for (let end = bytes.indexOf(0); end >= 0; end = bytes.indexOf(0, start)) {
      const message = Buffer.concat([...begun, bytes.subarray(start, end)]).toString()
      begun = []
      start = end + 1
      // Each in a turn of its own: what waits for one message goes on before the next comes.
      setImmediate(() => transport.onmessage?.(message))
    }
    if (start < bytes.length) begun.push(bytes.subarray(start))
  })
  input.on('close', () => transport.onclose?.())
  // A browser that has ended closes the pipe under whatever was being written.
  for (const end of [output, input]) end.on('error', () => {})
  return transport
}
