/*
 * Checks how the connected mode is read from its file, corrected by the ledger and overruled by
 * the environment.
 */
import { deepEqual, equal } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { afterEach, test } from 'node:test'
import { setDataFolder } from '../../src/state/data-folder.ts'
import { isConnectedMode, syncConnectedMode } from '../../src/state/mode-file.ts'
import { temporaryFolder } from '../temporary-folder.ts'

const folder = temporaryFolder()
const file = path.join(folder, 'mode.json')
delete process.env.ORVEL_CONNECTED
afterEach(() => delete process.env.ORVEL_CONNECTED)

test('only a file that says so makes the mode connected', () => {
  // Only the boolean `true` counts, not the text "true".
  for (const [text, expected] of [
    ['{"connected":true}', true],
    ['{"connected":"true"}', false],
    ['{}', false],
  ] as const) {
    fs.writeFileSync(file, text)
    setDataFolder(folder)
    equal(isConnectedMode(), expected, text)
  }
})

test('the ledger corrects the file, whatever the environment says', () => {
  process.env.ORVEL_CONNECTED = '0'
  fs.writeFileSync(file, '{}')
  setDataFolder(folder)
  // Evaluated from left to right: the first call changes the file, the second finds nothing to
  // change, and the mode still reads as off because the environment says 0.
  deepEqual([syncConnectedMode(true), syncConnectedMode(true), isConnectedMode()], [true, false, false])
  equal(fs.readFileSync(file, 'utf8'), '{"connected":true}\n')
  delete process.env.ORVEL_CONNECTED
  equal(isConnectedMode(), true)
})
