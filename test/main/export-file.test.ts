/*
 * Checks that an export leaves a note of its unfinished file while it is being written, and that
 * the next start follows that note to clear up.
 */
import { deepEqual, equal } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { test } from 'node:test'
import { getSetting, setSetting } from '../../src/budget/ledger/settings.ts'
import { writeExport } from '../../src/main/export-file.ts'
import { runStartupMaintenance } from '../../src/main/start-up-repairs.ts'
import { openFreshLedger } from '../budget/fresh-ledger.ts'
import { temporaryFolder } from '../temporary-folder.ts'

const db = openFreshLedger()
const unfinished = 'export.unfinished'

test('what a killed export left is deleted by the next start, and nothing else', (t) => {
  const folder = temporaryFolder()
  const file = path.join(folder, 'export.csv')
  // The last moment before the export is whole.
  const rename = t.mock.method(fs, 'renameSync', (from: string, to: string) => {
    equal(getSetting(unfinished), from)
    // Copying where a rename was asked for leaves the unfinished file in the folder, as a kill
    // just before the rename would.
    fs.copyFileSync(from, to)
  })
  writeExport(file, 'a,b')
  rename.mock.restore()
  deepEqual([fs.readFileSync(file, 'utf8'), getSetting(unfinished)], ['a,b', null])

  const [left] = fs.readdirSync(folder).filter((name) => name !== 'export.csv')
  for (const name of [left, 'export.csv']) {
    // The first round notes the leftover, which must go. The second notes export.csv itself, which
    // must stay although the note names it; the note is cleared both times.
    setSetting(unfinished, path.join(folder, name))
    runStartupMaintenance()
    deepEqual([fs.readdirSync(folder), getSetting(unfinished)], [['export.csv'], null])
  }
})

test('a ledger that takes no note does not keep its rows from being saved', () => {
  const file = path.join(temporaryFolder(), 'export.csv')
  // Makes writes to the ledger fail, so the note cannot be stored.
  db.pragma('query_only = ON')
  writeExport(file, 'a,b')
  db.pragma('query_only = OFF')
  equal(fs.readFileSync(file, 'utf8'), 'a,b')
})
