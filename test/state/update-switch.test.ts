/*
 * Checks how the update switch is read from updates.json in the data folder, and what is written
 * there when it is turned off.
 */
import { equal } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { test } from 'node:test'
import { setDataFolder } from '../../src/state/data-folder.ts'
import { storeUpdateSwitch, updateChecksEnabled } from '../../src/state/update-switch.ts'
import { temporaryFolder } from '../temporary-folder.ts'

test('updates are looked for unless the person switched that off', () => {
  const folder = temporaryFolder()
  const file = path.join(folder, 'updates.json')
  equal(updateChecksEnabled(), true)
  // Only the boolean false turns the checks off. A missing field and the text "false" both leave
  // them on.
  for (const [text, enabled] of [
    ['{}', true],
    ['{"enabled":false}', false],
    ['{"enabled":"false"}', true],
  ] as const) {
    fs.writeFileSync(file, text)
    setDataFolder(folder)
    equal(updateChecksEnabled(), enabled, text)
  }
  storeUpdateSwitch(false)
  equal(fs.readFileSync(file, 'utf8'), '{"enabled":false}\n')
})
