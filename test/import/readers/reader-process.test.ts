/*
 * Runs exported functions of a small module through inProcess and checks the answer, the failure
 * and the processor time limit of the process that does the work.
 */
import { equal, rejects } from 'node:assert/strict'
import { test } from 'node:test'
import { inProcess } from '../../../src/import/readers/reader-process.ts'

const script = `
  import { execFileSync } from 'node:child_process'
  export const length = async (bytes, text) => bytes.length + text.length
  export const fail = () => { throw new Error('no') }
  export const fillHeap = () => { for (const all = [];;) all.push(Array(100000).fill(all.length)) }
  export const fillMemory = () => Buffer.alloc(3e9, 1).length
  export const seconds = () => execFileSync('/bin/sh', ['-c', 'ulimit -t'], { encoding: 'utf8' })`
/**
 * A data URL lets the other process import the code without a file on disk.
 */
const work = new URL(`data:text/javascript,${encodeURIComponent(script)}`)

test('a function answers from a process of its own', async () => {
  equal(await inProcess(work, 'length', new Uint8Array(5_000_000), 'abc'), 5_000_003)
})

test('a reading that fails or fills the memory ends alone', async () => {
  // A Buffer lies outside the JavaScript heap, so fillMemory tests a different limit from
  // fillHeap.
  for (const name of ['fail', 'fillHeap', 'fillMemory'])
    await rejects(inProcess(work, name), /ended without an answer/, name)
})

test('the system ends a reading that never does', async () => {
  // A child inherits its parent's limits, so the shell prints the processor seconds granted to the
  // reader.
  equal(await inProcess(work, 'seconds'), '120\n')
})
