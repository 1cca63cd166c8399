import { credentialsError, type DeviceCredentials } from './credentials.ts'
import { requestJson, SyncApiError, type SyncRequest } from './sync-http.ts'
import type { ExchangeAnswer, ServerStatus, SyncPage } from './sync-records.ts'

export type SyncApi = ReturnType<typeof createSyncApi>

/** What can be asked of the sync server, in the name of this device. */
export function createSyncApi(credentials: DeviceCredentials) {
  async function callSyncServer(method: SyncRequest['method'], path: string, body?: object) {
    const { token } = await credentials.getCredentials()
    try {
      return await requestJson({ method, path, body, token })
    } catch (error) {
      // A page that is no JSON says nothing about the token, whatever its status.
      const isRefused = error instanceof SyncApiError && error.status === 401 && error.reason !== 'offline'
      if (!isRefused) throw error
      credentials.forgetToken()
      throw credentialsError('unauthorized', 401)
    }
  }
  const post = (path: string, body: object) => callSyncServer('POST', path, body)

  return {
    status: () => callSyncServer('GET', '/api/plaid/local/status') as Promise<ServerStatus>,
    /** Opens the page on which a person links a new bank. */
    linkToken: () =>
      post('/api/plaid/create-unified-link-token', { mode: 'local' }) as Promise<{ link_token: string }>,
    /** Makes the connection; with the key alone, asks what became of an earlier attempt. */
    exchange: (publicToken?: string | null, idempotencyKey?: string | null) =>
      post('/api/plaid/exchange-unified-token', {
        mode: 'local',
        ...(publicToken && { publicToken }),
        ...(idempotencyKey && { idempotencyKey }),
      }) as Promise<ExchangeAnswer>,
    syncPage: (connectionId: string, cursor: string | null) =>
      post('/api/plaid/local/sync', { connectionId, cursor }) as Promise<SyncPage>,
    /** Which of these pending transactions the bank no longer knows. */
    pendingCheck: (connectionId: string, ids: readonly string[], since: string) =>
      post('/api/plaid/local/pending-check', { connectionId, ids, since }) as Promise<{ gone: unknown }>,
    /** Opens the page on which a person signs in again at a bank that is linked already. */
    reauthToken: (connectionId: string) =>
      post('/api/plaid/local/reauth', { connectionId }) as Promise<{ link_token: string }>,
    reauthDone: (connectionId: string) =>
      post('/api/plaid/local/reauth-done', { connectionId }) as Promise<{
        repaired: boolean
        reason?: string
      }>,
    disconnect: (connectionId: string) =>
      post('/api/plaid/local/disconnect', { connectionId }) as Promise<{
        removed?: boolean
        institution?: string | null
      }>,
    /** Registers the device when that was never done. */
    ensureAccount: async () => ({ userId: (await credentials.getCredentials()).userId }),
    hasAccount: credentials.hasAccount,
  }
}
