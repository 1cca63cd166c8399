import { randomUUID } from 'node:crypto'
import fs from 'node:fs/promises'
import path from 'node:path'
import { defaultSyncServer } from '../bridge/build-settings.ts'
import type { Keychain } from '../platform/desktop.ts'
import { writeFileAtomic } from '../state/atomic-file.ts'
import { syncServer } from '../state/sync-server.ts'
import { requestJson, SyncApiError } from './sync-http.ts'

type StoredCredentials = { deviceId: string; userId: string; token: string }

/** Why the credentials cannot be used. */
type CredentialsFault = 'unauthorized' | 'keychain' | 'credentials_unreadable'

type ReadResult =
  | { state: 'none' }
  | { state: 'ok'; credentials: StoredCredentials }
  | { state: 'unavailable'; reason: CredentialsFault }

const faultMessages: Record<CredentialsFault, string> = {
  unauthorized: "Orvel did not accept this device's sign-in just now. Sync tries again later.",
  keychain:
    'The bank-sync key on this machine could not be read just now (the keychain may be locked). Sync tries again later.',
  credentials_unreadable:
    'The bank-sync credentials on this machine could not be read. Sync tries again later.',
}

const noKeychain =
  'A linked bank needs a keychain that keeps its key, such as GNOME Keyring or KWallet, and this machine runs none. Start one and try again.'

export function credentialsError(reason: CredentialsFault, status?: number): SyncApiError {
  return new SyncApiError(faultMessages[reason], reason, status)
}

export type DeviceCredentials = ReturnType<typeof createCredentials>

/**
 * The sign-in of this device at the sync server: registered once, kept in a file whose token only the person's
 * keychain can open. A file that exists is never replaced, whatever its state: a new device would lose its banks.
 */
export function createCredentials(folder: string, keychain: Keychain) {
  const file = path.join(folder, credentialsFileName(syncServer()))
  let cachedCredentials: StoredCredentials | null = null
  let registrationInFlight: Promise<StoredCredentials> | null = null

  /** Held in memory, else read, else registered. */
  async function getCredentials(): Promise<StoredCredentials> {
    if (cachedCredentials) return cachedCredentials
    const read = await readStoredCredentials()
    if (read.state === 'none') return registerDevice()
    if (read.state === 'unavailable') {
      throw read.reason === 'keychain' ? await keychainError() : credentialsError(read.reason)
    }
    cachedCredentials = read.credentials
    return read.credentials
  }

  async function readStoredCredentials(): Promise<ReadResult> {
    const fields = await readFields(file)
    if (fields === null) return { state: 'none' }
    if (fields === 'unreadable') return { state: 'unavailable', reason: 'credentials_unreadable' }
    const { deviceId, userId, tokenEnc } = fields
    try {
      const token = await openToken(Buffer.from(tokenEnc, 'base64'), keychain)
      return { state: 'ok', credentials: { deviceId, userId, token } }
    } catch {
      return { state: 'unavailable', reason: 'keychain' }
    }
  }

  async function keychainError(): Promise<SyncApiError> {
    if (await keychain.isMissing()) return new SyncApiError(noKeychain, 'keychain')
    const error = credentialsError('keychain')
    // A file that it does not open may have been sealed by another one.
    if ((await readFields(file)) !== null)
      error.message += ` If this data comes from another machine, delete ${file} and link the bank again.`
    return error
  }

  /** Callers that come while one runs get the same device. */
  function registerDevice(): Promise<StoredCredentials> {
    registrationInFlight ??= register().finally(() => {
      registrationInFlight = null
    })
    return registrationInFlight
  }

  async function register(): Promise<StoredCredentials> {
    if ((await readFields(file)) !== null) throw credentialsError('credentials_unreadable')
    const deviceId = `orvel-local-${randomUUID()}`
    // Tried out before the server is asked: a token that cannot be sealed would be lost.
    await seal(deviceId)
    const { userId, token } = await requestJson({
      method: 'POST',
      path: '/api/auth/device/register',
      body: { deviceId },
    })
    // An error about a token that cannot be sent would name it.
    if (typeof userId !== 'string' || typeof token !== 'string' || !plainText.test(token)) {
      throw new SyncApiError('Orvel did not register this device. Try again later.')
    }
    const credentials = { deviceId, userId, token }
    await storeCredentials(credentials)
    return credentials
  }

  function seal(text: string): Promise<Buffer> {
    return keychain.encrypt(text).catch(async () => {
      throw await keychainError()
    })
  }

  async function storeCredentials(credentials: StoredCredentials): Promise<void> {
    const { deviceId, userId, token } = credentials
    const tokenEnc = (await seal(token)).toString('base64')
    writeFileAtomic(file, `${JSON.stringify({ deviceId, userId, tokenEnc })}\n`)
    cachedCredentials = credentials
  }

  return {
    getCredentials,
    readStoredCredentials,
    registerDevice,
    storeCredentials,
    /** Whether this device is registered. Never asks the keychain. */
    async hasAccount(): Promise<boolean> {
      const fields = await readFields(file)
      return fields !== null && fields !== 'unreadable'
    },
    /** After the server has refused the token: the next call reads it from the file again. */
    forgetToken() {
      cachedCredentials = null
    },
  }
}

/** Each server has a file of its own, so that trying another one leaves the banks of this one alone. */
function credentialsFileName(server: string): string {
  // An address that cannot be read must not keep the application from starting: each call of it fails.
  const host = URL.parse(server)?.host ?? server
  if (host === new URL(defaultSyncServer).host) return 'connected.json'
  return `connected.${host.replace(/[^A-Za-z0-9.-]/g, '_')}.json`
}

/** What can stand in a request's header. */
const plainText = /^[\x20-\x7e]+$/

type StoredFields = { deviceId: string; userId: string; tokenEnc: string }

/** Null when there is no file. */
async function readFields(file: string): Promise<StoredFields | 'unreadable' | null> {
  try {
    const { deviceId, userId, tokenEnc } = JSON.parse(await fs.readFile(file, 'utf8'))
    const isWhole = [deviceId, userId, tokenEnc].every((field) => typeof field === 'string')
    return isWhole ? { deviceId, userId, tokenEnc } : 'unreadable'
  } catch (error) {
    return (error as NodeJS.ErrnoException).code === 'ENOENT' ? null : 'unreadable'
  }
}

/**
 * Files written where no keychain was hold the token as it is. Without one, sealed bytes must not be taken for such
 * a token: the server would refuse it for good.
 */
async function openToken(bytes: Buffer, keychain: Keychain): Promise<string> {
  if (await keychain.isAvailable()) return keychain.decrypt(bytes)
  const text = bytes.toString('latin1')
  if (!plainText.test(text)) throw new Error('The keychain is not there.')
  return text
}
