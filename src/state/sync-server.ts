import { defaultSyncServer } from '../bridge/build-settings.ts'

/** The base address of the server that links banks and knows the newest version. */
export function syncServer(): string {
  return process.env.ORVEL_LOCAL_API || defaultSyncServer
}
