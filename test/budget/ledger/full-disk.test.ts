/*
 * Checks that a ledger stays readable and unchanged when the process opening it cannot write
 * enough to disk, and that it opens normally once there is room. The limit applies to a child
 * process only, so the test itself can still create the ledger, inspect the folder and open the
 * file again afterwards.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { spawnSync } from 'node:child_process'
import fs from 'node:fs'
import path from 'node:path'
import { test } from 'node:test'
import Database from 'better-sqlite3'
import { openLedgerFile } from '../../../src/budget/ledger/ledger-file.ts'
import { temporaryFolder } from '../../temporary-folder.ts'

const rowCount = 3000

/** Opens the ledger in a process that may write no file beyond so many blocks, as on a disk with no more room. */
function openWithRoomFor(blocks: number, folder: string, appVersion: string) {
  const program = path.join(import.meta.dirname, 'open-and-tell.ts')
  // The shell sets the limit and then replaces itself with Node, which inherits it. The word "sh"
  // after the script fills $0, so "$@" begins with the Node executable.
  const shell = [
    '-c',
    `ulimit -f ${blocks} && exec "$@"`,
    'sh',
    process.execPath,
    program,
    folder,
    appVersion,
  ]
  const { stdout, stderr } = spawnSync('sh', shell, { encoding: 'utf8' })
  equal(stderr, '')
  return JSON.parse(stdout)
}

test('on a full disk the ledger opens read-only with all its rows', {
  skip: process.platform === 'win32',
}, () => {
  // Without room for a single block even the file that is needed for reading cannot be made.
  for (const [blocks, appVersion, reason] of [
    [0, '1', 'disk_full'],
    [0, '2', 'disk_full'],
    [200, '2', 'backup_failed'],
  ] as const) {
    const folder = temporaryFolder()
    const file = path.join(folder, 'orvel-local.sqlite')
    // The ledger is created by version 1. Opening it as version 2 calls for a backup first, which
    // is what fails when there is room for 200 blocks.
    const { db } = openLedgerFile(folder, { appVersion: '1' })
    const insert = db.prepare(
      "INSERT INTO transactions (date, name, amount, account) VALUES ('2026-01-01', ?, -1, 'A')",
    )
    db.transaction(() => {
      for (let row = 0; row < rowCount; row += 1) insert.run(`MARKET ${row}`)
    })()
    db.close()
    const bytes = fs.readFileSync(file)

    const { state, rows, writeError } = openWithRoomFor(blocks, folder, appVersion)
    deepEqual([state.readOnly, state.reason, state.backup, rows], [true, reason, null, rowCount])
    equal(writeError, 'SQLITE_READONLY')
    deepEqual(fs.readFileSync(file), bytes)
    // A backup that could not be completed must not leave a partial file behind.
    deepEqual(
      fs.existsSync(path.join(folder, 'backups')) ? fs.readdirSync(path.join(folder, 'backups')) : [],
      [],
    )

    const later = openLedgerFile(folder, { appVersion, log: () => {} })
    // Only the change of version produces a backup, so the cases with version 1 expect none.
    deepEqual([later.state.readOnly, later.state.backup !== null], [false, appVersion === '2'])
    later.db.close()
    equal(new Database(file).pragma('quick_check', { simple: true }), 'ok')
  }
})
