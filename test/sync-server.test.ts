/*
 * Runs the application's sync API over HTTP against one local server, which both tests share. Each
 * device gets its own folder and key store, so the server sees it as a separate owner of
 * connections. A bank is linked in three steps: ask for a link token, press a button on the link
 * page, and exchange the public token that comes back.
 */
import { deepEqual, equal, rejects } from 'node:assert/strict'
import { after, before, test } from 'node:test'
import { createCredentials } from '../src/connected/credentials.ts'
import { parseLinkCallback } from '../src/connected/link.ts'
import { createSyncApi, type SyncApi } from '../src/connected/sync-api.ts'
import { createKeychain } from '../src/platform/keychain.ts'
import { memoryKeyStore } from './platform/memory-key-store.ts'
import { pressOnLinkPage } from './sync-server/link-page.ts'
import { type SyncServer, startSyncServer } from './sync-server.ts'
import { temporaryFolder } from './temporary-folder.ts'

let server: SyncServer
/**
 * The server calls this through a closure, so a test can replace it after the server has started.
 * The replacement made in the first test stays for the second, where its promise is already
 * resolved.
 */
let makeConnection = async () => {}
before(async () => {
  server = await startSyncServer({ exchangeWork: () => makeConnection() })
  process.env.ORVEL_LOCAL_API = server.address
})
after(() => server.close())

const newDevice = () => createSyncApi(createCredentials(temporaryFolder(), createKeychain(memoryKeyStore())))

/** Opens a link page, presses a button there, and gives what comes back. */
async function visit({ link_token }: { link_token: string }, button: string) {
  const address = `${server.address}/orvel-local/link?token=${link_token}`
  return parseLinkCallback(await pressOnLinkPage(address, button))
}
async function chooseBank(api: SyncApi): Promise<string> {
  const answer = await visit(await api.linkToken(), 'Harbor Credit Union')
  return answer && 'publicToken' in answer ? answer.publicToken : ''
}

test('a key makes one connection, however often it is sent, and only for the device that opened the page', async () => {
  const api = newDevice()
  const publicToken = await chooseBank(api)
  // This refusal leaves the public token unused: the server compares the device before it deletes
  // the token, so the first device can still exchange it below.
  await rejects(newDevice().exchange(publicToken, 'stranger'), { status: 400 })

  // These two promises hold an exchange halfway. Without waiting for the first, the repeated key
  // could reach the server before it is recorded and get 422 instead of 409.
  const begun = Promise.withResolvers<void>()
  const made = Promise.withResolvers<void>()
  makeConnection = () => {
    begun.resolve()
    return made.promise
  }
  const first = api.exchange(publicToken, 'key')
  await begun.promise
  await rejects(api.exchange(null, 'key'), { status: 409 })
  made.resolve()
  const { connectionId } = await first
  equal((await api.exchange(null, 'key')).connectionId, connectionId)
  // The public token was used up by the first exchange, but the key is looked up before the token,
  // so the repeat gets the same connection.
  equal((await api.exchange(publicToken, 'key')).connectionId, connectionId)
  await rejects(api.exchange(null, 'another'), { status: 422 })

  await rejects(newDevice().syncPage(connectionId, null), { status: 404 })
  deepEqual(await api.disconnect(connectionId), { removed: true, institution: 'Harbor Credit Union' })
  deepEqual(await api.disconnect('of an earlier run'), { removed: false, institution: null })
  await rejects(api.exchange(null, 'key'), { status: 410 })
  deepEqual(await api.status(), { connections: [] })
})

test('the link page says how a visit ended', async () => {
  const api = newDevice()
  deepEqual(await visit(await api.linkToken(), 'Leave without a bank'), { exit: true })
  deepEqual(await visit(await api.linkToken(), 'Northgate Bank'), {
    ...{ exit: true, error: 'INSTITUTION_DOWN', institutionName: 'Northgate Bank' },
  })

  const { connectionId } = await api.exchange(await chooseBank(api))
  // The list holds the server's live objects with the latest last, so this changes the connection
  // made one line above.
  server.connections.at(-1)!.status = 'needs_update'
  await rejects(api.syncPage(connectionId, null), { reason: 'ITEM_LOGIN_REQUIRED' })
  const token = await api.reauthToken(connectionId)
  // Asking repairs nothing. It reports the status, which becomes active only when the visit below
  // ends.
  equal((await api.reauthDone(connectionId)).repaired, false)
  deepEqual(await visit(token, 'Sign in again at Harbor Credit Union'), {
    ...{ updated: true, institutionName: 'Harbor Credit Union' },
  })
  equal((await api.reauthDone(connectionId)).repaired, true)
})
