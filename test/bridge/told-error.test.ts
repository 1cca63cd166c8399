/*
 * Checks how failures become sentences for a person, in English and Japanese. Real refusals of the
 * disk and of local servers are used where they can be had, and certificate errors are built by
 * hand.
 */
import { deepEqual, equal, match, rejects, throws } from 'node:assert/strict'
import fs from 'node:fs'
import http from 'node:http'
import net, { type AddressInfo } from 'node:net'
import path from 'node:path'
import { test } from 'node:test'
import { connectionFailure } from '../../src/bridge/server-failures.ts'
import { failedBy, toldBy, toldError } from '../../src/bridge/told-error.ts'
import { fetchWithTimeout } from '../../src/connected/sync-http.ts'
import { temporaryFolder } from '../temporary-folder.ts'

// `/dev/full` opens like a file and refuses what is written. Cutting five characters off `missing`
// leaves the folder `nowhere`, which is not there either.
test('what a disk refuses is told in both languages, and a fault of the program is not', () => {
  const missing = path.join(temporaryFolder(), 'nowhere/file')
  for (const [fail, en] of [
    [() => fs.writeFileSync('/dev/full', 'x'), /^The disk is full/],
    [() => fs.readFileSync(missing), /^That place is not there any more/],
    [() => fs.readFileSync(missing.slice(0, -5)), /^That place is not there any more/],
  ] as const) {
    throws(fail, (error) => {
      const told = toldBy(error)!
      match(told.en, en)
      match(told.ja, /[ぁ-ん]。$/)
      return true
    })
  }
  deepEqual([new TypeError('x is not a function'), new Error('Own words.'), 'text', null].map(toldBy), [
    null,
    null,
    null,
    null,
  ])
  const told = { en: 'Said.', ja: '言いました。' }
  // Strict equality: the very object that was handed in comes back.
  equal(toldBy(toldError(told)), told)
  deepEqual(failedBy({ en: 'A failed.', ja: '失敗しました。' }, toldError(told)), {
    en: 'A failed. Said.',
    ja: '失敗しました。言いました。',
  })
})

test('however a connection ends, the person reads whose it was and what to do', async (t) => {
  const server = net.createServer()
  t.after(() => server.close())
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  const host = `127.0.0.1:${(server.address() as AddressInfo).port}`
  // Promises nine bytes and sends none, so the connection ends after a good status.
  const begun = 'HTTP/1.1 200 OK\r\ncontent-length: 9\r\n\r\n'
  for (const [answer, sentence] of [
    [(socket: net.Socket) => socket.end(), 'broke off'],
    [(socket: net.Socket) => socket.end(begun), 'broke off'],
    [(socket: net.Socket) => socket.resetAndDestroy(), 'broke off'],
    [(socket: net.Socket) => socket.end('SSH-2.0-OpenSSH\r\n'), 'Could not reach'],
  ] as const) {
    // One server plays all the cases, so the answer of the case before has to go first.
    server.removeAllListeners('connection')
    // Answers only once the request has come. Without the empty listener, an error on the socket
    // would end the test process.
    server.on('connection', (socket) => socket.on('error', () => {}).once('data', () => answer(socket)))
    await rejects(fetchWithTimeout(`http://${host}/`, {}, 60_000), (error: Error) => {
      match(error.message, new RegExp(`${sentence}.*(?:Try|try) again`))
      match(error.message, new RegExp(host))
      match(toldBy(error)!.ja, new RegExp(`${host}.*お試しください。$`))
      return true
    })
  }
  // A port that was just given up: nobody listens there, and the connection is refused.
  const closed = http.createServer().listen(0)
  const { port } = closed.address() as AddressInfo
  await new Promise((resolve) => closed.close(resolve))
  await rejects(fetchWithTimeout(`http://127.0.0.1:${port}/`, {}, 60_000), /^Error: Could not reach/)
  for (const code of [
    'CERT_HAS_EXPIRED',
    'UNABLE_TO_VERIFY_LEAF_SIGNATURE',
    'ERR_SSL_WRONG_VERSION_NUMBER',
  ]) {
    // The shape in which `fetch` fails: the code is in the cause, not in the error itself.
    const failure = new TypeError('fetch failed', { cause: Object.assign(new Error('x'), { code }) })
    match(connectionFailure(failure, 'x').message, /date of this machine/, code)
  }
})
