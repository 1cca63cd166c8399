/*
 * Starts two functions that never give control back, a bare loop and a backtracking search, and
 * checks that inThread gives them up by processor time.
 */
import { rejects } from 'node:assert/strict'
import { test } from 'node:test'
import { Worker } from 'node:worker_threads'
import { inThread } from '../../../src/import/readers/reader-thread.ts'

test('a reading without end is given up, whatever it does all the time', async (t) => {
  const work = new URL(`data:text/javascript,
    export function loop() { for (;;); }
    export function search() { /(x+x+)+y/.test('x'.repeat(99)) }`)
  const { cpuUsage } = Worker.prototype
  // Or the test would take as long as a person has to wait.
  t.mock.method(Worker.prototype, 'cpuUsage', async function (this: Worker) {
    // Calls the saved original, as the mocked method would call itself without end.
    const { user, system } = await cpuUsage.call(this)
    return { user: user * 50, system: system * 50 }
  })
  for (const name of ['loop', 'search']) await rejects(inThread(work, name), /took too long/)
})
