/*
 * Runs the sync client against a small local HTTP server and a key store in memory. The server
 * records what it receives and replies with whatever the test has put in the shared variables, so
 * a test sets those first, calls the client, and then looks at the error or at the recorded
 * requests. Registration has a fixed reply that hands out the token; other paths give the prepared
 * answer. Folder, key store, token and answer are renewed before each test.
 */
import { deepEqual, equal, match, rejects } from 'node:assert/strict'
import fs from 'node:fs'
import http from 'node:http'
import type { AddressInfo } from 'node:net'
import path from 'node:path'
import { after, before, beforeEach, test } from 'node:test'
import { createCredentials } from '../../src/connected/credentials.ts'
import { createSyncApi } from '../../src/connected/sync-api.ts'
import { fetchWithTimeout, readAnswer } from '../../src/connected/sync-http.ts'
import { createKeychain } from '../../src/platform/keychain.ts'
import { memoryKeyStore } from '../platform/memory-key-store.ts'
import { temporaryFolder } from '../temporary-folder.ts'

type Seen = { path?: string; authorization?: string; language?: string; body: string }
/**
 * Emptied in place by setting its length to 0, as the server callback keeps pushing to this same
 * array.
 */
const seen: Seen[] = []
let token: string
/** What the server says next; null says nothing at all. */
let answer: { status?: number; type?: string; body: string } | null
/**
 * Registration is answered before the prepared answer is looked at, so a test can make status fail
 * and still get a registered device. With a null answer the response is never ended and the
 * request hangs.
 */
const server = http.createServer(async (request, response) => {
  const body = (await Array.fromAsync(request)).join('')
  const { authorization, 'accept-language': language } = request.headers
  seen.push({ path: request.url, authorization, language, body })
  if (request.url === '/api/auth/device/register') {
    response.setHeader('content-type', 'application/json')
    response.end(JSON.stringify({ userId: 'u1', token }))
  } else if (answer) {
    response.writeHead(answer.status ?? 200, { 'content-type': answer.type ?? 'application/json' })
    response.end(answer.body)
  }
})

let folder: string
let keyStore: ReturnType<typeof memoryKeyStore>
/**
 * Each call builds a new client on the same folder and key store, as a restart of the app would,
 * so only what was stored carries over.
 */
const start = () => createSyncApi(createCredentials(folder, createKeychain(keyStore)))
/**
 * Takes the first entry of the folder, so a device must have registered before this is called.
 */
const storedFile = () => path.join(folder, fs.readdirSync(folder)[0])

before(async () => {
  // Port 0 lets the system choose a free port. It is known only once the server listens, hence the
  // wait before the address is read.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  process.env.ORVEL_LOCAL_API = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
})
after(() => server.close())
beforeEach(() => {
  folder = temporaryFolder()
  keyStore = memoryKeyStore()
  token = 'secret-token'
  seen.length = 0
  answer = { body: '{"connections":[]}' }
})

test('a device registers once, whoever asks, and its token is nowhere in the clear', async () => {
  const api = start()
  equal(await api.hasAccount(), false)
  // Three callers at once lead to a single registration. It carries no token; the two status calls
  // and the one after the restart make the three requests with it.
  await Promise.all([api.status(), api.status(), api.ensureAccount()])
  await start().status()
  deepEqual(
    seen.map(({ authorization }) => authorization),
    [undefined, ...Array(3).fill('Bearer secret-token')],
  )
  match(path.basename(storedFile()), /^connected\.127\.0\.0\.1_\d+\.json$/)
  const text = fs.readFileSync(storedFile(), 'utf8')
  // The base64 form is looked for as well, since encoding alone would not hide the token.
  equal(text.includes('secret-token') || text.includes(Buffer.from('secret-token').toString('base64')), false)
})

test('a locked keychain or a damaged file sends nothing and registers no second device', async () => {
  // Locked before any registration: the call must fail before it sends anything, or the server
  // would know a device whose token could not be stored.
  keyStore.isLocked = true
  await rejects(start().status(), { reason: 'keychain' })
  equal(seen.length, 0)
  keyStore.isLocked = false
  await start().status()
  keyStore.isLocked = true
  // A new client has to open the stored file itself. It fails while the keychain is locked but
  // still reports an account, and the same client works after unlocking, so the failure does not
  // stick.
  const api = start()
  await rejects(api.status(), { reason: 'keychain' })
  equal(await api.hasAccount(), true)
  keyStore.isLocked = false
  await api.status()

  // Valid JSON without a token. It must not be taken for a device that has yet to register, so no
  // request may go out.
  fs.writeFileSync(storedFile(), '{"deviceId":"d"}')
  seen.length = 0
  const damaged = start()
  await rejects(damaged.status(), { reason: 'credentials_unreadable' })
  deepEqual([await damaged.hasAccount(), seen.length], [false, 0])
})

test('a keychain that does not open the file says what the person can do', async () => {
  await start().status()
  // This keychain works but holds a different store, like a folder copied from another machine.
  // The message therefore names the file to delete.
  const elsewhere = createKeychain({ ...memoryKeyStore(), isMissing: async () => false })
  await rejects(createSyncApi(createCredentials(folder, elsewhere)).status(), {
    message: `The bank-sync key on this machine could not be read just now (the keychain may be locked). Sync tries again later. If this data comes from another machine, delete ${storedFile()} and link the bank again.`,
  })
  const nowhere = createKeychain({
    read: () => Promise.reject(new Error('There is no such service.')),
    write: () => Promise.reject(new Error('There is no such service.')),
    isMissing: async () => true,
  })
  // One folder holds a registered device and the other is empty. Without a keychain both end in
  // the same message.
  for (const place of [folder, temporaryFolder()]) {
    await rejects(createSyncApi(createCredentials(place, nowhere)).status(), /needs a keychain/)
  }
})

test('a token that no request can carry is named by no error, and not kept', async () => {
  // A header value cannot contain a line break. The exact message is compared, so the token cannot
  // slip into it.
  token = 'secret\ntoken'
  await rejects(start().status(), { message: 'Orvel did not register this device. Try again later.' })
  equal(await start().hasAccount(), false)
})

test('each failure says what it is', async () => {
  const api = start()
  const { host } = new URL(process.env.ORVEL_LOCAL_API!)
  // Each pair is a server answer and the error it must become. An HTML page counts as offline even
  // with status 200 or 401, since it does not come as the JSON expected from the server; a 401 in
  // JSON is unauthorized.
  for (const [said, error] of [
    [
      { type: 'text/html', body: '<p>Sign in' },
      { message: new RegExp(`^Could not reach ${host}\\.`), reason: 'offline', status: 200 },
    ],
    [
      { status: 401, type: 'text/html', body: '<p>' },
      { reason: 'offline', status: 401 },
    ],
    [
      { status: 401, body: '{}' },
      { reason: 'unauthorized', status: 401 },
    ],
    [
      {
        status: 500,
        type: 'application/problem+json; charset=utf-8',
        body: '{"message":"Down.","reason":"r"}',
      },
      { message: 'Down.', reason: 'r', status: 500 },
    ],
    [
      { status: 429, body: '{"error":"Slowly."}' },
      { message: 'Slowly.', status: 429 },
    ],
    [
      { status: 404, body: 'null' },
      { message: /^Orvel answered 404\./, reason: undefined, status: 404 },
    ],
  ] as const) {
    answer = said
    await rejects(api.status(), error)
  }
})

test('the server is asked for the language of the window, and named where it speaks for itself', async (t) => {
  // The variable belongs to the whole process, so it is removed again for the tests that follow.
  t.after(() => delete process.env.ORVEL_UI_LANG)
  process.env.ORVEL_UI_LANG = 'ja'
  answer = { status: 409, body: '{"message":"Busy."}' }
  // The English text is the server's own. The Japanese one puts a lead-in before it that says who
  // is speaking.
  await rejects(start().status(), { told: { en: 'Busy.', ja: 'Orvelのサーバーから：Busy.' } })
  equal(seen.at(-1)!.language, 'ja')
})

test('an answer longer than it may be is none', async () => {
  // The limit counts bytes: å takes two in UTF-8, so the first text is 5 bytes and fits, while the
  // second has 5 characters but 6 bytes.
  equal(await readAnswer(new Response('påge'), 5), 'påge')
  equal(await readAnswer(new Response('påges'), 5), null)
})

test('a server that never ends its answer is given up', async () => {
  answer = null
  await rejects(fetchWithTimeout(process.env.ORVEL_LOCAL_API!, {}, 40), { reason: 'request_timeout' })
  // The unanswered request would otherwise keep its connection open, and closing the server waits
  // for open connections.
  server.closeAllConnections()
})
