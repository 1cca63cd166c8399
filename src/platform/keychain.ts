import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto'
import type { Keychain } from './desktop.ts'

const ivLength = 12
const tagLength = 16

/** The place that holds the one key, as text. It raises when it is locked or not there. */
type KeyStore = {
  /** Null when it holds none. A locked one asks the person to unlock it, if it may. */
  read(mayAsk: boolean): Promise<string | null>
  write(key: string): Promise<void>
  /** Whether there is no such place on this machine. */
  isMissing?(): Promise<boolean>
}

/** Texts are sealed with a key of our own, so that the person's keychain holds one entry, whatever is kept. */
export function createKeychain(store: KeyStore = secretService()): Keychain {
  let key: Buffer | null = null
  let mayAsk = true
  let turn: Promise<unknown> = Promise.resolve()

  /** One need after the other: the first two must not make two keys, and all who wait are answered by one question. */
  function getKey(mayMake: boolean): Promise<Buffer> {
    const result = turn.then(async () => {
      key ??= await readKey(mayMake)
      return key
    })
    turn = result.catch(() => {})
    return result
  }

  async function readKey(mayMake: boolean): Promise<Buffer> {
    const kept = await store.read(mayAsk).catch((error) => {
      mayAsk = false
      throw error
    })
    if (kept !== null) return Buffer.from(kept, 'base64')
    // Some keychains seem empty while they are locked: a new key in place of the old one would open nothing.
    if (!mayMake) throw new Error('The keychain holds no key of this application.')
    const made = randomBytes(32)
    await store.write(made.toString('base64'))
    return made
  }

  return {
    isAvailable: () =>
      getKey(false).then(
        () => true,
        () => false,
      ),
    isMissing: async () => (await store.isMissing?.()) ?? false,
    askAgain() {
      mayAsk = true
    },
    async encrypt(text) {
      const iv = randomBytes(ivLength)
      const cipher = createCipheriv('aes-256-gcm', await getKey(true), iv)
      const sealed = Buffer.concat([cipher.update(text, 'utf8'), cipher.final()])
      return Buffer.concat([iv, cipher.getAuthTag(), sealed])
    },
    async decrypt(bytes) {
      const tagEnd = ivLength + tagLength
      const decipher = createDecipheriv('aes-256-gcm', await getKey(false), bytes.subarray(0, ivLength), {
        authTagLength: tagLength,
      })
      decipher.setAuthTag(bytes.subarray(ivLength, tagEnd))
      return Buffer.concat([decipher.update(bytes.subarray(tagEnd)), decipher.final()]).toString('utf8')
    },
  }
}

/** The keychain of the person's session. Never the kernel's, which forgets its keys when the machine restarts. */
function secretService(): KeyStore {
  const service = 'orvel-local'
  const account = 'key'
  async function entry() {
    const { AsyncEntry } = await import('@napi-rs/keyring')
    return new AsyncEntry(service, account, { linux: { store: 'secret-service' } })
  }
  return {
    async read(mayAsk) {
      if (mayAsk) return (await entry()).getPassword()
      // A search, unlike a read, leaves a locked keychain as it is, and fails.
      const { findCredentialsAsync } = await import('@napi-rs/keyring')
      const found = await findCredentialsAsync(service)
      return found.find((each) => each.account === account)?.password ?? null
    },
    write: async (key) => (await entry()).setPassword(key),
    async isMissing() {
      const { findCredentialsAsync } = await import('@napi-rs/keyring')
      return findCredentialsAsync(service).then(
        () => false,
        ({ message }: Error) => /failed to connect|not provided by/i.test(message),
      )
    },
  }
}
