import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto'
import type { Keychain } from './desktop.ts'

const ivLength = 12
const tagLength = 16

/** The place that holds the one key, as text. It raises when it is locked or not there. */
export type KeyStore = { read(): Promise<string | null>; write(key: string): Promise<void> }

/** Texts are sealed with a key of our own, so that the person's keychain holds one entry, whatever is kept. */
export function createKeychain(store: KeyStore = secretService()): Keychain {
  let key: Promise<Buffer> | null = null

  /** Made at the first need. A failure is asked again the next time: the keychain may be unlocked by then. */
  function readKey(): Promise<Buffer> {
    key ??= readOrMakeKey(store).catch((error) => {
      key = null
      throw error
    })
    return key
  }

  return {
    isAvailable: () =>
      readKey().then(
        () => true,
        () => false,
      ),
    async encrypt(text) {
      const iv = randomBytes(ivLength)
      const cipher = createCipheriv('aes-256-gcm', await readKey(), iv)
      const sealed = Buffer.concat([cipher.update(text, 'utf8'), cipher.final()])
      return Buffer.concat([iv, cipher.getAuthTag(), sealed])
    },
    async decrypt(bytes) {
      const tagEnd = ivLength + tagLength
      const decipher = createDecipheriv('aes-256-gcm', await readKey(), bytes.subarray(0, ivLength), {
        authTagLength: tagLength,
      })
      decipher.setAuthTag(bytes.subarray(ivLength, tagEnd))
      return Buffer.concat([decipher.update(bytes.subarray(tagEnd)), decipher.final()]).toString('utf8')
    },
  }
}

async function readOrMakeKey(store: KeyStore): Promise<Buffer> {
  const kept = await store.read()
  if (kept !== null) return Buffer.from(kept, 'base64')
  const key = randomBytes(32)
  await store.write(key.toString('base64'))
  return key
}

/** The keychain of the person's session. Never the kernel's, which forgets its keys when the machine restarts. */
function secretService(): KeyStore {
  async function entry() {
    const { AsyncEntry } = await import('@napi-rs/keyring')
    return new AsyncEntry('orvel-local', 'key', { linux: { store: 'secret-service' } })
  }
  return {
    read: async () => (await entry()).getPassword(),
    write: async (key) => (await entry()).setPassword(key),
  }
}
