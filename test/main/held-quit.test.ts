/*
 * Checks when a held quit calls its exit: after all endings have settled, after 5 seconds, or at a
 * second request, whichever comes first.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { type Mock, type TestContext, test } from 'node:test'
import { createHeldQuit } from '../../src/main/held-quit.ts'

/**
 * Promise callbacks that are already due run before this resolves. It works beside the mocked
 * timers because setTimeout alone is replaced.
 */
const later = () => new Promise((resolve) => setImmediate(resolve))

function start(t: TestContext, endings: (() => unknown)[]) {
  t.mock.timers.enable({ apis: ['setTimeout'] })
  const exit = t.mock.fn()
  return { exit, quit: createHeldQuit(endings, exit) }
}

test('the application ends once everything has ended, whatever failed on the way', async (t) => {
  const log: Mock<typeof console.error> = t.mock.method(console, 'error', () => {})
  const slow = Promise.withResolvers<void>()
  const failure = new Error('stuck')
  const { exit, quit } = start(t, [
    () => {
      throw failure
    },
    () => slow.promise,
  ])
  quit.request()
  await later()
  // One ending has failed by now, but the slow one is still open, so a failure must not cut the
  // wait short.
  equal(exit.mock.callCount(), 0)
  deepEqual(log.mock.calls[0].arguments, ['shutdown failed', failure])
  slow.resolve()
  await later()
  equal(exit.mock.callCount(), 1)
  // Passes the 5-second limit after the end has come, to show that the limit does not call exit a
  // second time.
  t.mock.timers.tick(5000)
  equal(exit.mock.callCount(), 1)
})

test('what hangs holds the end for 5 seconds at most', (t) => {
  const { exit, quit } = start(t, [() => new Promise(() => {})])
  quit.request()
  t.mock.timers.tick(4999)
  equal(exit.mock.callCount(), 0)
  t.mock.timers.tick(1)
  equal(exit.mock.callCount(), 1)
})

test('a second request ends it at once', (t) => {
  const { exit, quit } = start(t, [() => new Promise(() => {})])
  quit.request()
  quit.request()
  equal(exit.mock.callCount(), 1)
})
