/*
 * Runs fetchModel against a small HTTP server on this machine that plays a broken connection, a
 * sign-in page, refusals and wrong contents. Each test passes serve a function that answers from
 * the requested byte on, while serve notes the request in asked. The tests then compare the
 * returned file, the error and what is left in the folder, where an unfinished download lies under
 * a name ending in .part. The server and the list of requests are shared variables that each serve
 * call replaces, so the tests rely on running one after another.
 */
import { deepEqual, equal, rejects } from 'node:assert/strict'
import crypto from 'node:crypto'
import fs from 'node:fs'
import http from 'node:http'
import type { AddressInfo } from 'node:net'
import path from 'node:path'
import { afterEach, test } from 'node:test'
import { type FetchOptions, fetchModel } from '../../src/platform/model-download.ts'
import { temporaryFolder } from '../temporary-folder.ts'

const bytes = crypto.randomBytes(300_000)
const model = {
  reference: 'maker/models/small.gguf',
  revision: 'abc',
  bytes: bytes.length,
  sha256: crypto.createHash('sha256').update(bytes).digest('hex'),
}

let server: http.Server
/** What was asked of the server: the address, and from which byte on. */
let asked: string[]
// Cuts connections that are still open, so that a response left unfinished does not hold up the
// end of a test.
afterEach(() => server?.closeAllConnections())

async function serve(answer: (from: number, response: http.ServerResponse) => void): Promise<string> {
  asked = []
  server = http.createServer((request, response) => {
    // A header of bytes=1000- gives 1000; without a range the answer starts at 0.
    const from = Number(/bytes=(\d+)-/.exec(request.headers.range ?? '')?.[1] ?? 0)
    asked.push(`${request.url} ${from}`)
    answer(from, response)
  })
  server.listen(0, '127.0.0.1').unref()
  await new Promise((done) => server.once('listening', done))
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}`
}

const options = (changes: Partial<FetchOptions> = {}): FetchOptions => ({
  signal: new AbortController().signal,
  mayAsk: true,
  ...changes,
})

/**
 * Answers as a server that supports ranges does: 206 with the remaining bytes, or 200 with the
 * whole file from byte 0.
 */
function sendRest(from: number, response: http.ServerResponse) {
  response.writeHead(from > 0 ? 206 : 200).end(bytes.subarray(from))
}

test('a download that broke off goes on where it was, and nothing comes twice', async () => {
  const folder = path.join(temporaryFolder(), 'models')
  let isFirst = true
  const repository = await serve((from, response) => {
    if (!isFirst) return sendRest(from, response)
    isFirst = false
    response.writeHead(200, { 'content-length': bytes.length })
    // The header promises 300,000 bytes but 100,000 are sent. The pause before the cut gives them
    // time to arrive, so that there is something to resume.
    response.write(bytes.subarray(0, 100_000), () => setTimeout(() => response.destroy(), 50))
  })
  await rejects(fetchModel(model, folder, options(), repository), /^Error: The connection to .* broke off\./)
  // How much reached the disk is measured, not assumed to be 100,000, because the second request
  // must start at exactly this byte.
  const there = fs.statSync(path.join(folder, 'hf_maker_small.gguf.part')).size
  equal(there > 0, true)

  const progress: number[] = []
  const onProgress = (received: number) => void progress.push(received)
  const file = await fetchModel(model, folder, options({ onProgress }), repository)
  equal(fs.readFileSync(file!).equals(bytes), true)
  deepEqual(asked, [
    '/maker/models/resolve/abc/small.gguf 0',
    `/maker/models/resolve/abc/small.gguf ${there}`,
  ])
  // Progress counts the part that was there before, so it ends at the full 300,000 and not at the
  // size of the rest.
  equal(progress.at(-1), bytes.length)
  deepEqual(fs.readdirSync(folder), ['hf_maker_small.gguf'])

  // A third call finds the finished file and returns it without a request: the count stays at 2.
  equal(await fetchModel(model, folder, options(), repository), file)
  equal(asked.length, 2)
})

test('a sign-in page in the place of the rest takes nothing away, and is no refusal', async () => {
  const folder = temporaryFolder()
  const partial = path.join(folder, 'hf_maker_small.gguf.part')
  fs.writeFileSync(partial, bytes.subarray(0, 1000))
  // Answers 200 with HTML although a range was asked for, as a public network does before sign-in.
  // Writing that body would ruin the 1000 bytes already there.
  const repository = await serve((_, response) =>
    response.writeHead(200, { 'content-type': 'text/html; charset=utf-8' }).end('<h1>Welcome aboard</h1>'),
  )
  await rejects(fetchModel(model, folder, options(), repository), { name: 'Error', message: /sign-in/ })
  equal(fs.statSync(partial).size, 1000)
})

test('a disk that becomes full gets back what a download took of it', async (t) => {
  const folder = temporaryFolder()
  fs.writeFileSync(path.join(folder, 'hf_maker_small.gguf.part'), bytes.subarray(0, 1000))
  // The real function is kept before the mock replaces it, or the replacement would call itself.
  // Writing to /dev/full fails with ENOSPC, and the earlier 1000 bytes must go too.
  const { createWriteStream } = fs
  t.mock.method(fs, 'createWriteStream', () => createWriteStream('/dev/full'))
  await rejects(fetchModel(model, folder, options(), await serve(sendRest)), { code: 'ENOSPC' })
  deepEqual(fs.readdirSync(folder), [])
})

test('what is not the model that was meant is deleted, and a damaged file is fetched anew', async () => {
  const folder = temporaryFolder()
  // Same length as the model but with ten zeroed bytes at the start, so the size does not give it
  // away and the checksum has to.
  const damaged = Buffer.from(bytes).fill(0, 0, 10)
  let sent = damaged
  const repository = await serve((_, response) => response.end(sent))
  const refused = { name: 'RefusedRequest' }
  await rejects(fetchModel(model, folder, options(), repository), refused)
  deepEqual(fs.readdirSync(folder), [])

  const file = path.join(folder, 'hf_maker_small.gguf')
  fs.writeFileSync(file, damaged)
  sent = bytes
  // With recheck the file in place is compared again, found damaged and replaced; its presence
  // alone is not enough.
  equal(await fetchModel(model, folder, options({ recheck: true }), repository), file)
  equal(fs.readFileSync(file).equals(bytes), true)
})

test('a refusal is told apart from a server that is busy, and nothing is asked where nothing is wanted', async () => {
  let status = 403
  const folder = temporaryFolder()
  const repository = await serve((_, response) => response.writeHead(status).end())
  await rejects(fetchModel(model, folder, options(), repository), { name: 'RefusedRequest' })
  // The loop assigns the outer variable, which the server reads at each answer. 403 is a refusal,
  // while 429 and 503 give a plain error.
  for (status of [429, 503])
    await rejects(fetchModel(model, folder, options(), repository), { name: 'Error' })
  asked = []
  equal(await fetchModel(model, folder, options({ mayAsk: false }), repository), null)
  deepEqual(asked, [])
})
