import { randomUUID } from 'node:crypto'
import fs from 'node:fs/promises'
import path from 'node:path'
import { defaultSyncServer } from '../bridge/build-settings.ts'
import type { Told } from '../bridge/told-error.ts'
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

const faultTexts: Record<CredentialsFault, Told> = {
  unauthorized: {
    en: "Orvel did not accept this device's sign-in just now. Sync tries again later.",
    ja: '今はOrvelのサーバーがこの端末を受け付けませんでした。あとで自動的にもう一度試します。',
  },
  keychain: {
    en: 'The bank-sync key on this machine could not be read just now (the keychain may be locked). Sync tries again later.',
    ja: 'この端末にある銀行連携の鍵を、今は読み取れませんでした（キーチェーンがロックされているのかもしれません）。あとで自動的にもう一度試します。',
  },
  credentials_unreadable: {
    en: 'The bank-sync credentials on this machine could not be read. Sync tries again later.',
    ja: 'この端末にある銀行連携の情報を読み取れませんでした。あとで自動的にもう一度試します。',
  },
}

const noKeychain: Told = {
  en: 'A linked bank needs a keychain that keeps its key, such as GNOME Keyring or KWallet, and this machine runs none. Start one and try again.',
  ja: '銀行を接続するには、鍵を保管するキーチェーン（GNOME KeyringやKWalletなど）が必要ですが、この端末では動いていません。起動してから、もう一度お試しください。',
}

export function credentialsError(reason: CredentialsFault, status?: number): SyncApiError {
  return new SyncApiError(faultTexts[reason], reason, status)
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
    if ((await readFields(file)) === null) return credentialsError('keychain')
    // A file that it does not open may have been sealed by another one.
    const { en, ja } = faultTexts.keychain
    const told = {
      en: `${en} If this data comes from another machine, delete ${file} and link the bank again.`,
      ja: `${ja}別の端末から移したデータなら、${file}を削除して、銀行をもう一度接続してください。`,
    }
    return new SyncApiError(told, 'keychain')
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
      throw new SyncApiError({
        en: 'Orvel did not register this device. Try again later.',
        ja: 'この端末をOrvelのサーバーに登録できませんでした。時間をおいて、もう一度お試しください。',
      })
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
