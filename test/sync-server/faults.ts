import type http from 'node:http'

/** What goes wrong with a request. */
export type Fault = {
  /**
   * A status to refuse with, or: "silence" never answers, "cut" ends the connection, "half" does so in the middle of
   * the answer, "web page" answers as a hotel's network does.
   */
  how: number | 'silence' | 'cut' | 'half' | 'web page'
  /** The work is done, and only its answer is lost. */
  afterwards?: boolean
}

/** Answers as a fault has it. `text` is what would have been said. */
export function answerWrong(response: http.ServerResponse, { how }: Fault, text: string): void {
  if (how === 'silence') return
  if (how === 'cut') {
    response.destroy()
  } else if (how === 'half') {
    response.writeHead(200, { 'content-type': 'application/json', 'content-length': Buffer.byteLength(text) })
    response.write(text.slice(0, text.length / 2), () => response.destroy())
  } else if (how === 'web page') {
    response.writeHead(200, { 'content-type': 'text/html' }).end('<h1>Welcome to our network</h1>')
  } else {
    response.writeHead(how, { 'content-type': 'application/json' })
    response.end(JSON.stringify({ message: `The test server was told to answer ${how}.` }))
  }
}
