/*
 * Checks that settings are stored as plain text, read as JSON with a default, and used to choose
 * the region the program runs in. The tests share one ledger, so each clears or overwrites the
 * settings it depends on.
 */
import { deepEqual, equal, throws } from 'node:assert/strict'
import { test } from 'node:test'
import { ensureLedgerRegion } from '../../../src/budget/ledger/ledger-region.ts'
import { getSetting, readJsonSetting, setSetting } from '../../../src/budget/ledger/settings.ts'
import { currentRegion, guessRegion, setCurrentRegion } from '../../../src/budget/money/regions.ts'
import { openFreshLedger } from '../fresh-ledger.ts'

const db = openFreshLedger()

test('a setting holds its last text', () => {
  equal(getSetting('ui.lastMonth'), null)
  setSetting('ui.lastMonth', '2026-01')
  // Empty text is a stored value and must not read like a missing setting, which gives null.
  setSetting('ui.lastMonth', '')
  equal(getSetting('ui.lastMonth'), '')
})

test('a setting that is no JSON reads as the default', () => {
  for (const [text, expected] of [
    ['{"a":1}', { a: 1 }],
    ['', 'default'],
    ['{"a":', 'default'],
  ] as const) {
    setSetting('chat:v1', text)
    deepEqual(readJsonSetting('chat:v1', 'default'), expected)
  }
  equal(readJsonSetting('missing', 'default'), 'default')
})

test('the ledger keeps its country, and gets the one of the machine when it has none', () => {
  // 'jp' is understood as JP and stays as written, while an unknown code is replaced just like a
  // missing one.
  for (const [stored, current, kept] of [
    ['jp', 'JP', 'jp'],
    ['XX', guessRegion(), guessRegion()],
    [null, guessRegion(), guessRegion()],
  ]) {
    db.exec("DELETE FROM settings WHERE key = 'ledger.region'")
    if (stored !== null) setSetting('ledger.region', stored)
    setCurrentRegion('NO')
    ensureLedgerRegion()
    deepEqual([currentRegion().code, getSetting('ledger.region')], [current, kept])
  }
})

test('a read-only ledger without a country still runs in the one of the machine', () => {
  // Writes now fail, so the region in use has to be set even though storing it throws.
  db.exec('DELETE FROM settings; PRAGMA query_only = ON')
  setCurrentRegion('NO')
  throws(ensureLedgerRegion, { code: 'SQLITE_READONLY' })
  equal(currentRegion().code, guessRegion())
  db.pragma('query_only = OFF')
})
