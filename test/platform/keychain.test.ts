import { equal, notEqual, rejects } from 'node:assert/strict'
import { test } from 'node:test'
import { createKeychain } from '../../src/platform/keychain.ts'

test('a text comes back from its sealed form, also after a restart, and from nothing else', async () => {
  const store = { key: null as string | null, isLocked: false }
  const open = () =>
    createKeychain({
      async read() {
        if (store.isLocked) throw new Error('The keychain is locked.')
        return store.key
      },
      async write(key) {
        store.key = key
      },
    })
  const keychain = open()
  const [sealed, again] = await Promise.all([keychain.encrypt('tøken'), keychain.encrypt('tøken')])
  notEqual(sealed.toString('hex'), again.toString('hex'))
  equal(sealed.includes('token'), false)
  equal(await open().decrypt(sealed), 'tøken')
  sealed[sealed.length - 1] ^= 1
  await rejects(open().decrypt(sealed))

  store.isLocked = true
  const locked = open()
  equal(await locked.isAvailable(), false)
  await rejects(locked.decrypt(again), /locked/)
  store.isLocked = false
  equal(await locked.decrypt(again), 'tøken')
})
