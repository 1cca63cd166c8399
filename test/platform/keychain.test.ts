import { deepEqual, equal, notEqual, rejects } from 'node:assert/strict'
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

test('a locked keychain asks once, and once more for what the person does', async () => {
  const questions: boolean[] = []
  let key: string | null = null
  let isLocked = true
  const open = () =>
    createKeychain({
      async read(mayAsk) {
        questions.push(mayAsk)
        if (isLocked) throw new Error('The keychain is locked.')
        return key
      },
      async write(next) {
        key = next
      },
    })
  const keychain = open()
  const sealed = Buffer.alloc(40)
  deepEqual(await Promise.all([keychain.isAvailable(), keychain.isAvailable()]), [false, false])
  await rejects(keychain.decrypt(sealed), /locked/)
  keychain.askAgain()
  equal(await keychain.isAvailable(), false)
  equal(await keychain.isAvailable(), false)
  deepEqual(questions, [true, false, false, true, false])

  // One that only seems empty must keep the key that it has.
  isLocked = false
  await rejects(keychain.decrypt(sealed), /no key/)
  equal(key, null)
  equal(await open().decrypt(await keychain.encrypt('token')), 'token')
})
