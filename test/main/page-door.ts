import { deepEqual } from 'node:assert/strict'
import { createLedgerDoor } from '../../src/main/ledger-door.ts'
import type { LedgerMethods } from '../../src/main/ledger-methods.ts'

export const callLedgerDoor = createLedgerDoor({ pullBanks() {}, beginNewChat() {} })

/** Calls the ledger as the page does: what goes in and what comes out crosses as JSON, and must survive it. */
export function callFromPage<Name extends keyof LedgerMethods>(
  name: Name,
  ...args: Parameters<LedgerMethods[Name]>
): ReturnType<LedgerMethods[Name]> {
  const answer = callLedgerDoor(name, ...JSON.parse(JSON.stringify(args)))
  if (answer !== undefined) deepEqual(JSON.parse(JSON.stringify(answer)), answer)
  return answer as ReturnType<LedgerMethods[Name]>
}
