/*
 * Prepares a data folder as an earlier run might have left it, runs the setup once and reads the
 * outcome from the shared state, the files and the log. Most of it is checked straight after the
 * call returns, so that work has to be synchronous; the push to the window comes a microtask
 * later. The test then changes the day and wakes the machine to see that the setup keeps
 * listening.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { EventEmitter } from 'node:events'
import fs from 'node:fs'
import path from 'node:path'
import { test } from 'node:test'
import { openLedgerFile } from '../../src/budget/ledger/ledger-file.ts'
import { listItems } from '../../src/connected/connections.ts'
import { setUpOnce } from '../../src/main/setup.ts'
import { llmState } from '../../src/state/llm-state.ts'
import { temporaryFolder } from '../temporary-folder.ts'

test('the setup tells the window of the ledger, the mode, the day and the switches, and goes on doing so', async (t) => {
  const folder = temporaryFolder()
  const { db } = openLedgerFile(folder)
  // Both rows hold old forms. The account's label begins with 'Old' although the institution is
  // 'Bank', and the setup is expected to turn it into 'Bank ····12'.
  db.exec(`
    INSERT INTO connected_items (connection_id, institution, accounts, created_at) VALUES ('1', 'Bank', '{"a":"Old ····12"}', '2026-01-01');
    INSERT INTO transactions (date, name, amount, account) VALUES ('2026-01-02', 'merchant name: Shop', -5, 'Card');
  `)
  db.close()
  // This contradicts the ledger, which has a bank in it. The ledger wins: the state says
  // connected, and the file is rewritten to match.
  fs.writeFileSync(path.join(folder, 'mode.json'), '{"connected":false}')
  fs.writeFileSync(path.join(folder, 'updates.json'), '{"enabled":false}')
  fs.writeFileSync(path.join(folder, 'language.json'), '{"language":"ja"}')
  process.env.ORVEL_TODAY = '2026-03-31'
  const log = t.mock.method(console, 'log', () => {}).mock

  const power = new EventEmitter()
  let pushes = 0
  let isChecking = false
  setUpOnce(
    new EventEmitter(),
    {
      // Asking for a message box would give a rejected promise, as nothing here calls for a
      // warning.
      showMessage: () => Promise.reject(new Error('Nothing is wrong.')),
      onPower: (listener) => void power.on('power', listener),
      isPackaged: false,
      loadUpdater: () => Promise.reject(),
    },
    {
      dataFolder: folder,
      appVersion: '1.0.0',
      pushState: () => pushes++,
      startBankChecks() {
        isChecking = true
      },
      restoreChat() {},
    },
  )
  deepEqual([isChecking, Object.values(listItems()[0].accounts)], [true, ['Bank ····12']])
  const { ledger, connected, today, uiLanguage, update, appVersion } = llmState.read()
  deepEqual([ledger?.transactions, connected, today, uiLanguage], [1, true, '2026-03-31', 'ja'])
  deepEqual(update, { current: appVersion, available: null, checkedAt: null, enabled: false, error: null })
  equal(fs.readFileSync(path.join(folder, 'mode.json'), 'utf8'), '{"connected":true}\n')
  equal(log.calls.at(-1)?.arguments[0], "[mode] set to connected from the ledger's banks")
  // One turn of microtasks is enough for the push. The many fields set during the setup add up to
  // a single one.
  await null
  equal(pushes, 1)

  // The new day is picked up on the resume event, and that change costs one more push, from 1 to
  // 2.
  process.env.ORVEL_TODAY = '2026-04-01'
  power.emit('power', 'resume')
  await null
  equal(llmState.read().today, '2026-04-01')
  equal(pushes, 2)
})
