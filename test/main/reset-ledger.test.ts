/*
 * Empties a ledger through the page's door and looks at what stays, what goes and who is told. The
 * tests share one open database and one folder of copies, both put back before each test. The
 * first follows a reset that succeeds, down to the stored country and the bank rows; the second
 * makes the deletion of the copies fail and checks that the rest of the reset was done all the
 * same.
 */
import { deepEqual, equal, throws } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { beforeEach, type TestContext, test } from 'node:test'
import { ledgerOpenState } from '../../src/budget/ledger/ledger-file.ts'
import { ensureLedgerRegion } from '../../src/budget/ledger/ledger-region.ts'
import { currentRegion, setCurrentRegion } from '../../src/budget/money/regions.ts'
import { pendingExchangeStore } from '../../src/connected/exchange.ts'
import { createLedgerDoor } from '../../src/main/ledger-door.ts'
import { llmState } from '../../src/state/llm-state.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { addRow } from '../budget/ledger/add-row.ts'
import { callFromPage } from './page-door.ts'

const db = openFreshLedger()
const backups = path.join(path.dirname(ledgerOpenState()!.file), 'backups')
// A reset removes the whole folder, so it is made again each time, with one copy in it to delete.
beforeEach(() => {
  emptyLedger()
  fs.mkdirSync(backups, { recursive: true })
  fs.writeFileSync(path.join(backups, 'orvel-local.1.0.0.20260301T100000000Z.sqlite'), 'a copy')
})

/** The country that the next start finds. */
function storedRegion() {
  // The region in memory is overwritten first. An answer of 'SE' can then only come from what the
  // ledger has stored.
  setCurrentRegion('US')
  ensureLedgerRegion()
  return currentRegion().code
}

test('starting fresh keeps the country and the banks, which send everything again', () => {
  const lostBank = { key: 'pl-0123456789abcdef', at: 1 }
  pendingExchangeStore.write(lostBank)
  callFromPage('setRegion', 'SE')
  addRow()
  db.exec(`INSERT INTO connected_items (connection_id, institution, accounts, cursor, last_pulled_at, created_at)
           VALUES ('c1', 'Harbor', '[]', 'page 7', '2026-03-01', '2026-01-01')`)
  callFromPage('resetLedger')
  equal(storedRegion(), 'SE')
  equal(callFromPage('status').transactions, 0)
  equal(llmState.read().ledger?.transactions, 0)
  // The connection stays but its place in the bank's data is forgotten: the cursor goes from 'page
  // 7' to null, so the next pull has no point to resume from.
  deepEqual(db.prepare('SELECT connection_id, cursor, last_pulled_at FROM connected_items').raw().all(), [
    ['c1', null, null],
  ])
  deepEqual(pendingExchangeStore.read(), lostBank)
  equal(fs.existsSync(backups), false)
})

test('copies that cannot be deleted are told of, and neither screens nor chat go on showing the rows', (context: TestContext) => {
  addRow()
  const followed: string[] = []
  const door = createLedgerDoor({
    pullBanks: () => followed.push('banks'),
    beginNewChat: () => followed.push('chat'),
  })
  const revision = llmState.read().ledgerRevision ?? 0
  // Only the deletion is made to fail. The code on the error, not its text, leads to the sentences
  // about rights and permissions in the message below.
  context.mock.method(fs, 'rmSync', () => {
    throw Object.assign(new Error('EACCES: permission denied'), { code: 'EACCES' })
  })
  throws(() => door('resetLedger'), {
    message: `The ledger is empty now, but its older copies could not be deleted. They are in ${backups}. You have no right to use that place. Change its permissions and try again.`,
  })
  // The error reaches the caller only after the rows are gone and the revision has gone up by one.
  // Were it thrown earlier, the screens would keep showing deleted rows.
  deepEqual([llmState.read().ledger?.transactions, llmState.read().ledgerRevision], [0, revision + 1])
  deepEqual(followed, ['banks', 'chat'])
})
