// Kills processes that work on a ledger, at random moments, and looks at what they leave. `ROUNDS=30 node kill.test.ts`
// looks longer.
import { deepEqual, equal, notEqual, ok } from 'node:assert/strict'
import { spawn } from 'node:child_process'
import { createHash } from 'node:crypto'
import fs from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { test } from 'node:test'
import Database from 'better-sqlite3'
import { readBackupMarker } from '../../../src/budget/ledger/backup-marker.ts'
import { listLedgerBackups } from '../../../src/budget/ledger/backups.ts'
import { openLedgerFile } from '../../../src/budget/ledger/ledger-file.ts'
import { temporaryFolder } from '../../temporary-folder.ts'
import { oldVersions, writeOldLedger } from './old-ledgers.ts'

const rounds = Number(process.env.ROUNDS ?? 1)
const rowCount = 1000

/** Work that is broken off again and again, always from the same ledger. */
type Work = {
  name: string
  start: string
  /** How long it takes when nobody breaks it off. */
  length: number
  /** The ledger before it and after it. */
  before: string
  after: string
}

test('a killed process leaves the ledger and its copies whole', async (t) => {
  const works = await Promise.all([
    ...[...oldVersions, 10].map((version) => prepare('update', version)),
    prepare('write', 10),
    prepare('startFresh', 10),
  ])
  let hitHalfWay = 0
  for (let round = 0; round < rounds; round += 1) {
    for (const { work, folder, said, length } of await Promise.all(works.map(breakOff))) {
      if (said.includes('done')) work.length = Math.min(work.length, length)
      else hitHalfWay += 1
      try {
        checkWhatIsLeft(work, folder, said)
      } catch (error) {
        const kept = fs.mkdtempSync(path.join(os.tmpdir(), 'killed-ledger-'))
        fs.cpSync(folder, kept, { recursive: true })
        throw new Error(`"${work.name}" lost something; what it left is in ${kept}`, { cause: error })
      }
      fs.rmSync(path.dirname(folder), { recursive: true })
    }
  }
  t.diagnostic(`${hitHalfWay} of ${rounds * works.length} were killed half-way`)
})

async function breakOff(work: Work) {
  const folder = copyOf(work.start, temporaryFolder())
  return { work, folder, ...(await run(work.name, folder, Math.random() * work.length)) }
}

async function prepare(name: string, version: number): Promise<Work> {
  const start = temporaryFolder()
  writeOldLedger(ledgerIn(start), Math.min(version, 9), rowCount)
  if (version === 10) openLedgerFile(start).db.close()
  const end = copyOf(start, temporaryFolder())
  const { said, length } = await run(name, end)
  ok(said.includes('done'), `"${name}" does not work even when nobody breaks it off`)
  return { name, start, length, before: digestOf(start), after: digestOf(end) }
}

/** Does the work in a process of its own, killed after `patience` milliseconds; gives the lines it said until then. */
function run(name: string, folder: string, patience?: number): Promise<{ said: string[]; length: number }> {
  const child = spawn(process.execPath, [path.join(import.meta.dirname, 'killed-work.ts'), name, folder], {
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  let said = ''
  let began = 0
  let killer: NodeJS.Timeout
  child.stdout.once('data', () => {
    began = performance.now()
    if (patience !== undefined) killer = setTimeout(() => child.kill('SIGKILL'), patience)
  })
  child.stdout.on('data', (text) => {
    said += text
  })
  return new Promise((resolve) =>
    child.on('close', () => {
      clearTimeout(killer)
      resolve({ said: said.split('\n').slice(0, -1), length: performance.now() - began })
    }),
  )
}

/** Looks at the files as they lie there, and at what the next launch makes of them; both times in a copy. */
function checkWhatIsLeft(work: Work, left: string, said: string[]) {
  const isWhole = (db: Database.Database, allowed: string[]) => {
    equal(db.pragma('quick_check', { simple: true }), 'ok')
    deepEqual(db.pragma('foreign_key_check'), [])
    if (work.name === 'write') checkBatches(db, said)
    else ok(allowed.includes(digest(db)), 'the ledger is neither as before nor as after')
  }
  const place = path.dirname(left)
  inFile(ledgerIn(copyOf(left, place)), (db) => isWhole(db, [work.before, work.after]))

  const folder = copyOf(left, place)
  const { db, state } = openLedgerFile(folder, { appVersion: 'next', log: () => {} })
  deepEqual([state.readOnly, state.error], [false, null])
  isWhole(db, work.name === 'update' ? [work.after] : [work.before, work.after])
  db.close()

  notEqual(state.backup, null)
  equal(readBackupMarker(folder)?.appVersion, 'next')
  const copies = listLedgerBackups(folder)
  equal(
    copies.length,
    fs.readdirSync(path.join(folder, 'backups')).length,
    'something unfinished lies among the copies',
  )
  for (const copy of copies) inFile(copy.path, (db) => isWhole(db, [work.before, work.after]))
}

/** A transaction that was told as done is there; of the one that was broken off there is nothing. */
function checkBatches(db: Database.Database, said: string[]) {
  const rows = db.prepare("SELECT count(*) FROM transactions WHERE account = 'Batch'").pluck().get()
  const stored = Number(db.prepare("SELECT value FROM settings WHERE key = 'batches'").pluck().get() ?? 0)
  const told = Math.max(0, ...said.map(Number).filter(Number.isFinite))
  equal(rows, stored * 100)
  ok(stored === told || stored === told + 1, `${told} transactions were told, ${stored} are there`)
}

const ledgerIn = (folder: string) => path.join(folder, 'orvel-local.sqlite')
const digestOf = (folder: string) => inFile(ledgerIn(folder), digest)

/** One text for all that a ledger holds, but for the times at which rows were written. */
function digest(db: Database.Database): string {
  const hash = createHash('sha256')
  const tables = db.prepare("SELECT name, sql FROM sqlite_master WHERE type = 'table' ORDER BY name").all()
  for (const { name, sql } of tables as { name: string; sql: string }[]) {
    hash.update(sql)
    const columns = db
      .prepare(`SELECT name FROM pragma_table_info('${name}') WHERE name <> 'created_at'`)
      .pluck()
      .all()
    // A killed Start fresh may note that it is to be finished.
    const counted = name === 'settings' ? "WHERE key <> 'startFresh.unfinished'" : ''
    const rows = db
      .prepare(`SELECT ${columns.join(', ')} FROM ${name} ${counted} ORDER BY 1`)
      .raw()
      .all()
    hash.update(JSON.stringify(rows))
  }
  return hash.digest('hex')
}

function inFile<T>(file: string, work: (db: Database.Database) => T): T {
  const db = new Database(file, { fileMustExist: true })
  try {
    return work(db)
  } finally {
    db.close()
  }
}

/** A copy of a folder, in a new folder inside `place`. */
function copyOf(folder: string, place: string): string {
  const copy = fs.mkdtempSync(path.join(place, 'copy-'))
  fs.cpSync(folder, copy, { recursive: true })
  return copy
}
