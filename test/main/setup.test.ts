/*
 * Runs the setup on a ledger whose safety copy cannot be made, and checks that the ledger is still
 * opened and that the warning waits for the page. One log takes both the test's own marker and the
 * text of the box, so its order shows which came first.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { EventEmitter } from 'node:events'
import fs from 'node:fs'
import path from 'node:path'
import { test } from 'node:test'
import { openLedgerFile } from '../../src/budget/ledger/ledger-file.ts'
import { currentRegion } from '../../src/budget/money/regions.ts'
import { setUpOnce } from '../../src/main/setup.ts'
import type { MessageBox } from '../../src/platform/desktop.ts'
import { temporaryFolder } from '../temporary-folder.ts'

const folder = temporaryFolder()

test('a ledger that no copy can be made of is shown, and the person told once the window is there', async () => {
  const { db } = openLedgerFile(folder, { appVersion: '1.0.0' })
  db.prepare("INSERT INTO settings (key, value) VALUES ('ledger.region', 'JP')").run()
  db.close()
  // A plain file sits where the folder of copies should be, so no folder can be made under that
  // name. The version going from 1.0.0 to 1.0.1 is what calls for a copy.
  fs.writeFileSync(path.join(folder, 'backups'), 'in the way')
  fs.writeFileSync(path.join(folder, 'language.json'), '{"language":"ja"}')

  const window = new EventEmitter()
  const log: string[] = []
  const showMessage = async ({ detail }: MessageBox) => log.push(detail.slice(0, 20))
  setUpOnce(
    window,
    { showMessage, onPower() {}, isPackaged: false, loadUpdater: () => Promise.reject() },
    { dataFolder: folder, appVersion: '1.0.1', pushState() {}, startBankChecks() {}, restoreChat() {} },
  )
  equal(currentRegion().code, 'JP')
  // A whole turn of the event loop passes, so a warning shown too early would land before the
  // marker.
  await new Promise(setImmediate)
  log.push('the page shows')
  window.emit('loaded')
  // A page that is reloaded emits this again, and the person must not be told twice.
  window.emit('loaded')
  await new Promise(setImmediate)
  deepEqual(log, ['the page shows', '更新の前にデータのコピーを作れなかったた'])
})
