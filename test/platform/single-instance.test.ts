/*
 * Checks that one application at a time holds a data folder, by starting real processes that call
 * takePlace and print what became of them. A launch prints running or handed over first, and a
 * running one then prints the arguments it receives from later launches. Signals to these
 * processes play a crash, a slow end and a hang. The refusals are tested inside this process
 * instead, because mocks do not reach a child.
 */
import { deepEqual, equal, match, rejects } from 'node:assert/strict'
import { type ChildProcess, spawn } from 'node:child_process'
import { once } from 'node:events'
import fs from 'node:fs'
import path from 'node:path'
import { createInterface } from 'node:readline'
import { after, test } from 'node:test'
import Database from 'better-sqlite3'
import { takePlace } from '../../src/platform/single-instance.ts'
import { temporaryFolder } from '../temporary-folder.ts'

const root = temporaryFolder()
const running: ChildProcess[] = []
// SIGKILL also ends the child that is stopped by SIGSTOP, for which a SIGTERM would stay pending.
after(() => {
  for (const child of running) child.kill('SIGKILL')
})

/**
 * The escaped space, the ampersand and the empty last value must come through the handover
 * unchanged.
 */
const link = 'orvel-local://link?public_token=a%20b&exit='

test('of launches at the same moment one runs, and the others hand it their arguments', async () => {
  // Longer than the path of a socket may be.
  const folder = path.join(root, 'folder '.repeat(20), 'data')
  const launches = ['one', 'two', 'three', 'four', link].map((arg) => launch(folder, arg))
  const first = await Promise.all(launches.map(({ line }) => line()))
  deepEqual(first.toSorted(), ['handed over', 'handed over', 'handed over', 'handed over', 'running'])

  const winner = launches[first.indexOf('running')]
  // Four launches handed over, so the winner prints four more lines. Their order is open, which is
  // why both sides are sorted before they are compared.
  const received = [await winner.line(), await winner.line(), await winner.line(), await winner.line()]
  const others = launches.filter((each) => each !== winner)
  deepEqual(received.toSorted(), others.map(({ arg }) => arg).toSorted())
  for (const { ended } of others) equal(await ended, 0)
  equal(fs.statSync(folder).mode & 0o777, 0o700)
})

test('after a crash the next launch takes the place, and is the one that later launches reach', async () => {
  const folder = path.join(root, 'crash')
  fs.mkdirSync(folder)
  // Opens the folder to others whatever the umask is, so that the 0o700 found later can come from
  // the launch alone.
  fs.chmodSync(folder, 0o755)
  const killed = launch(folder)
  equal(await killed.line(), 'running')
  // Others could read the ledger.
  equal(fs.statSync(folder).mode & 0o777, 0o700)
  killed.child.kill('SIGKILL')
  // Waits until the process is really gone; it had no chance to tidy up, so the next launch meets
  // whatever it left behind.
  await killed.ended

  const next = launch(folder)
  equal(await next.line(), 'running')
  equal(await launch(folder, link).line(), 'handed over')
  equal(await next.line(), link)
})

test('opened while the other quits, an application waits for its end and runs itself', async () => {
  const folder = path.join(root, 'quit')
  const quitting = launch(folder)
  equal(await quitting.line(), 'running')
  quitting.child.kill('SIGTERM')
  // At this line the old process has given up its place but lives about 400 ms longer, and the
  // next launch falls into that gap.
  equal(await quitting.line(), 'quitting')

  const next = launch(folder)
  equal(await next.line(), 'running')
  equal(await quitting.ended, 0)
  equal(await launch(folder, link).line(), 'handed over')
  equal(await next.line(), link)
})

test('a running application that hangs is reported, not waited for without end', async () => {
  const folder = path.join(root, 'hang')
  const hanging = launch(folder)
  equal(await hanging.line(), 'running')
  // A stopped process still exists and keeps what it holds, but answers nothing.
  hanging.child.kill('SIGSTOP')

  // Its patience is 300 ms in place of the usual 60,000, so that the report comes soon.
  const next = launch(folder, '', 300)
  match(await text(next.child.stderr!), /Orvel Local is already running, but it does not answer\./)
  equal(await next.ended, 1)
})

test('a folder that may not be written, or whose disk has no locks, is refused with what to do', async (t) => {
  const folder = path.join(root, 'refused')
  fs.mkdirSync(folder)
  fs.chmodSync(folder, 0o555)
  // Root may write everywhere.
  const access = t.mock.method(fs, 'accessSync', () => {
    throw new Error('EACCES')
  })
  await rejects(takePlace(folder, []), {
    message: 'Orvel Local may not write to this folder. Allow writing to it, then open Orvel Local again.',
  })
  // A refusal must leave the rights of the folder as they were, although a successful launch sets
  // them to 0o700.
  equal(fs.statSync(folder).mode & 0o777, 0o555)

  access.mock.restore()
  fs.chmodSync(folder, 0o700)
  // Makes SQLite report a lock as taken although nobody holds it, as a disk without working locks
  // would.
  t.mock.method(Database.prototype, 'exec', () => {
    throw new Database.SqliteError('database is locked', 'SQLITE_BUSY')
  })
  await rejects(takePlace(folder, []), { message: /^The disk with your data cannot lock files/ })
  deepEqual(fs.readdirSync(folder), ['instance.lock'])
})

/**
 * Starts launch.ts as a process of its own and registers it for the cleanup at the end. The
 * argument is passed even when it is empty.
 */
function launch(folder: string, arg = '', patience = 60_000) {
  const program = path.join(import.meta.dirname, 'launch.ts')
  const child = spawn(process.execPath, [program, folder, String(patience), arg])
  running.push(child)
  // One iterator serves all calls of line, so each call gives the next line, and lines that came
  // early wait their turn. The exit is listened for from the start as well, so an early end is not
  // missed.
  const lines = createInterface(child.stdout)[Symbol.asyncIterator]()
  return {
    child,
    arg,
    line: async () => (await lines.next()).value,
    ended: once(child, 'exit').then(([code]) => code),
  }
}

/**
 * Finishes when the stream closes, so for the error output of a child it also waits until the
 * child has let go of it.
 */
async function text(stream: NodeJS.ReadableStream) {
  let all = ''
  for await (const piece of stream) all += piece
  return all
}
