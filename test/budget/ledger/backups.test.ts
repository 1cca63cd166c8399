/*
 * Checks the life of a ledger's copies: how they are named, listed, thinned out and removed. The
 * tests open a ledger in a temporary folder of their own and pass the time in, so file names and
 * their order are known in advance. The copies lie in a backups folder beside the ledger, where
 * files that do not follow the naming are not listed.
 */
import { deepEqual, equal, throws } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { test } from 'node:test'
import {
  backupLedger,
  listLedgerBackups,
  newestLedgerBackup,
  removeLedgerBackups,
} from '../../../src/budget/ledger/backups.ts'
import { openLedgerFile } from '../../../src/budget/ledger/ledger-file.ts'
import { temporaryFolder } from '../../temporary-folder.ts'

const noon = new Date('2026-09-22T10:11:12.345Z')
const later = (minutes: number) => new Date(noon.getTime() + minutes * 60_000)

function ledger() {
  const folder = temporaryFolder()
  return { folder, copies: path.join(folder, 'backups'), db: openLedgerFile(folder).db }
}

test('a copy is named after the version before and its time', () => {
  const { folder, copies, db } = ledger()
  // The three are made at the same instant, so the second with the same label gets -1. Slash,
  // space and β become underscores, which keeps a label from leading out of the folder.
  const names = ['0.4.33', '0.4.33', '../1 β'].map((label) =>
    path.basename(backupLedger(db, folder, label, noon)),
  )
  deepEqual(names, [
    'orvel-local.0.4.33.20260922T101112345Z.sqlite',
    'orvel-local.0.4.33.20260922T101112345Z-1.sqlite',
    'orvel-local..._1__.20260922T101112345Z.sqlite',
  ])
  fs.writeFileSync(path.join(copies, 'orvel-local.0.4.33.20200101T000000Z.sqlite'), '')
  for (const other of ['notes.txt', 'orvel-local.sqlite', `${names[0]}.tmp`, 'orvel-local.1.2026.sqlite']) {
    fs.writeFileSync(path.join(copies, other), '')
  }
  // Oldest first by time, not by name. A time without milliseconds is accepted, the suffix -1 is
  // not part of it, and a name with 2026 for its time is passed over.
  deepEqual(
    listLedgerBackups(folder).map(({ from, at }) => `${from} ${at}`),
    [
      '0.4.33 20200101T000000Z',
      '.._1__ 20260922T101112345Z',
      '0.4.33 20260922T101112345Z',
      '0.4.33 20260922T101112345Z',
    ],
  )
})

test('the three newest copies of each version stay', () => {
  const { folder, db } = ledger()
  backupLedger(db, folder, 'old', later(-10))
  for (const minutes of [1, 2, 3, 4]) backupLedger(db, folder, 'new', later(minutes))
  // Takes the minutes out of the time: 20260922T101312345Z gives 13.
  const kept = () => listLedgerBackups(folder).map(({ from, at }) => from + at.slice(11, 13))
  deepEqual(kept(), ['old01', 'new13', 'new14', 'new15'])
  // The clock was set back: the copy just made looks like the oldest one.
  const made = backupLedger(db, folder, 'new', later(0))
  equal(fs.existsSync(made), true)
})

test('a copy that cannot be finished leaves nothing behind', () => {
  const { folder, copies, db } = ledger()
  fs.mkdirSync(copies)
  const killed = path.join(copies, 'orvel-local.1.20260101T000000000Z.sqlite.tmp')
  fs.writeFileSync(killed, 'half')
  fs.writeFileSync(`${killed}-journal`, 'half')
  // SQLite refuses VACUUM inside a transaction, which makes the copy fail. Afterwards the half
  // files of an earlier run must be gone as well.
  db.exec('BEGIN')
  throws(() => backupLedger(db, folder, '1', noon), /VACUUM/)
  deepEqual(fs.readdirSync(copies), [])
})

test('Start fresh takes the copies along, also where their folder is a link', () => {
  const { folder, copies, db } = ledger()
  const elsewhere = temporaryFolder()
  fs.writeFileSync(path.join(elsewhere, 'mine.txt'), '')
  fs.symlinkSync(elsewhere, copies)
  backupLedger(db, folder, '1', noon)
  fs.writeFileSync(path.join(copies, 'orvel-local.1.20260101T000000000Z.sqlite.tmp'), 'half a copy')
  removeLedgerBackups(folder)
  // existsSync follows links and the target folder is still there, so false means that the link
  // itself was removed.
  deepEqual([fs.readdirSync(elsewhere), fs.existsSync(copies)], [['mine.txt'], false])
  // Removing again, with no folder left, must not throw.
  removeLedgerBackups(folder)
  equal(newestLedgerBackup(folder), null)
})
