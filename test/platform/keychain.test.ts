/*
 * Checks sealing and opening of texts with a key held in a memory store that can be locked. A new
 * keychain over the same store plays the part of a restart, as the store is what they share.
 */
import { deepEqual, equal, notEqual, rejects } from 'node:assert/strict'
import { test } from 'node:test'
import { createKeychain } from '../../src/platform/keychain.ts'
import { memoryKeyStore } from './memory-key-store.ts'

test('a text comes back from its sealed form, also after a restart, and from nothing else', async () => {
  const store = memoryKeyStore()
  const open = () => createKeychain(store)
  const keychain = open()
  const [sealed, again] = await Promise.all([keychain.encrypt('tøken'), keychain.encrypt('tøken')])
  // Equal texts must give different sealed bytes. Both calls start on an empty store and must
  // still agree on one key, since other keychains open both results below.
  notEqual(sealed.toString('hex'), again.toString('hex'))
  equal(sealed.includes('token'), false)
  equal(await open().decrypt(sealed), 'tøken')
  // One flipped bit in the last byte has to make opening fail instead of giving a changed text.
  sealed[sealed.length - 1] ^= 1
  await rejects(open().decrypt(sealed))

  store.isLocked = true
  const locked = open()
  equal(await locked.isAvailable(), false)
  await rejects(locked.decrypt(again), /locked/)
  store.isLocked = false
  // The same keychain that was refused a moment ago now works, so a failed read must not be
  // remembered for good.
  equal(await locked.decrypt(again), 'tøken')
})

test('a locked keychain asks once, and once more for what the person does', async () => {
  const questions: boolean[] = []
  const store = memoryKeyStore()
  const keychain = createKeychain({
    read(mayAsk) {
      questions.push(mayAsk)
      return store.read()
    },
    write: store.write,
  })
  store.isLocked = true
  const sealed = Buffer.alloc(40)
  deepEqual(await Promise.all([keychain.isAvailable(), keychain.isAvailable()]), [false, false])
  await rejects(keychain.decrypt(sealed), /locked/)
  keychain.askAgain()
  equal(await keychain.isAvailable(), false)
  equal(await keychain.isAvailable(), false)
  // Five calls give five reads. The very first may ask the person, the next two may not, and
  // askAgain permits asking for one more read.
  deepEqual(questions, [true, false, false, true, false])

  // One that only seems empty must keep the key that it has.
  store.isLocked = false
  // Opening with an empty store fails without writing a key; the first encrypt below is what
  // creates one.
  await rejects(keychain.decrypt(sealed), /no key/)
  equal(await store.read(), null)
  equal(await createKeychain(store).decrypt(await keychain.encrypt('token')), 'token')
})
