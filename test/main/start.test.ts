/*
 * Starts the application as a child process and talks to it by lines: events go in through its
 * standard input, and what it did comes back on its standard output. Its standard error goes to a
 * device that is always full, so each test also shows that failed logging does not stop it. The
 * tests cover an ordinary life and ending, a place that is taken or refused, and data that cannot
 * be opened.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { type ChildProcess, spawn } from 'node:child_process'
import { once } from 'node:events'
import fs from 'node:fs'
import path from 'node:path'
import { createInterface } from 'node:readline'
import { after, test } from 'node:test'
import { temporaryFolder } from '../temporary-folder.ts'

const root = temporaryFolder()
/** Where the log goes: no line of it can be written. */
const fullDisk = fs.openSync('/dev/full', 'w')
/**
 * Kept so that children left behind by a failed assertion are ended too; otherwise they would hold
 * the test process open.
 */
const running: ChildProcess[] = []
after(() => {
  for (const child of running) child.kill('SIGKILL')
})

test('the application shows one window, outlives errors, and ends with the window or a signal', async () => {
  for (const [event, ending] of [
    ['the window closed', ['place closed', 'exit']],
    ['a signal', ['place closed', 'browser ended', 'exit']],
  ] as const) {
    const app = start(path.join(root, event))
    deepEqual(await app.lines(3), ['window opened', 'page loaded', 'window brought forward'])
    app.tell('an error')
    deepEqual(await app.lines(1), ['error dropped'])
    app.tell('another launch')
    deepEqual(await app.lines(1), ['window brought forward'])
    app.tell(event)
    deepEqual(await app.lines(ending.length), ending)
    // Node gives null as the code of a process that a signal killed, so 0 means that the
    // application ended by itself.
    equal(await app.code, 0)
    // What was written last has reached the ledger's own file.
    const files = fs
      .readdirSync(path.join(root, event))
      .filter((name) => name.startsWith('orvel-local.sqlite'))
    // SQLite's side files begin with the same name, such as the one ending in -wal, and the filter
    // would catch them. They go when the last connection is closed properly.
    deepEqual(files, ['orvel-local.sqlite'])
  }
})

test('a launch that finds the place taken opens nothing, and one that cannot have a place says why', async () => {
  const second = start(path.join(root, 'second'), 'taken')
  // The undefined stands for the end of the output, so nothing was written after 'exit'.
  deepEqual(await second.lines(2), ['exit', undefined])
  equal(await second.code, 0)

  const refused = start(path.join(root, 'refused'), 'refused')
  refused.tell('a button')
  deepEqual(await refused.lines(3), ['box: The disk is full.', 'exit', undefined])
  equal(await refused.code, 1)
})

test('an application that cannot open its data ends as a failure, once the person has read why', async () => {
  // A folder under the ledger's name cannot be opened as a database, whatever rights the user
  // running the test has.
  fs.mkdirSync(path.join(root, 'broken/orvel-local.sqlite'), { recursive: true })
  const app = start(path.join(root, 'broken'))
  deepEqual(await app.lines(2), ['window opened', 'box: it does not open. Look at its permissions.'])
  app.tell('another launch')
  app.tell('a button')
  equal(await app.code, 1)
  // More lines are asked for than may come. Past the end each is undefined, so this cannot hang.
  equal((await app.lines(4)).includes('window brought forward'), false)
})

function start(folder: string, place = 'free') {
  fs.mkdirSync(folder, { recursive: true })
  const program = path.join(import.meta.dirname, 'made-up-desktop.ts')
  const child = spawn(process.execPath, [program, folder, place], {
    stdio: ['pipe', 'pipe', fullDisk],
  })
  running.push(child)
  // One iterator serves the child for its whole life, so each call of lines goes on where the last
  // one stopped.
  const output = createInterface(child.stdout!)[Symbol.asyncIterator]()
  // The exit is listened for from the start. A child that ends before the test awaits its code is
  // therefore not missed.
  return {
    tell: (line: string) => child.stdin!.write(`${line}\n`),
    /** The next lines that it writes; undefined after the last. */
    async lines(count: number) {
      const lines: (string | undefined)[] = []
      while (lines.length < count) lines.push((await output.next()).value)
      return lines
    },
    code: once(child, 'exit').then(([code]) => code),
  }
}
