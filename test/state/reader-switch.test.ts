/*
 * Checks the reader's switch and the answer about the old checker, which share one file, so
 * writing one must keep the other.
 */
import { deepEqual, equal } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { test } from 'node:test'
import { setDataFolder } from '../../src/state/data-folder.ts'
import {
  isReaderEnabled,
  oldCheckerAnswer,
  setOldCheckerAnswer,
  setReaderEnabled,
} from '../../src/state/reader-switch.ts'
import { temporaryFolder } from '../temporary-folder.ts'

const folder = temporaryFolder()
const file = path.join(folder, 'rewriter.json')

test('the reader is on unless the person switched it off', () => {
  equal(isReaderEnabled(), true)
  // `false` switches the reader off unless `explicit` is `false` beside it; a 0 is not `false` and
  // leaves it on.
  for (const [text, expected] of [
    ['{"enabled":false}', false],
    ['{"enabled":false,"explicit":true}', false],
    ['{"enabled":false,"explicit":false}', true],
    ['{"enabled":0}', true],
  ] as const) {
    fs.writeFileSync(file, text)
    setDataFolder(folder)
    equal(isReaderEnabled(), expected, text)
  }
})

test('the switch and the answer about the old file leave each other and all else alone', () => {
  fs.writeFileSync(file, '{"oldCheckerNote":"later","seen":3}')
  setDataFolder(folder)
  // "later" is no answer that is known, so it reads as null.
  equal(oldCheckerAnswer(), null)
  setOldCheckerAnswer('kept')
  setReaderEnabled(false)
  // Setting the folder again makes the reads below come from the file and not from memory.
  setDataFolder(folder)
  deepEqual([oldCheckerAnswer(), isReaderEnabled()], ['kept', false])
  const stored = JSON.parse(fs.readFileSync(file, 'utf8'))
  deepEqual(stored, { oldCheckerNote: 'kept', seen: 3, enabled: false, explicit: true })
})
