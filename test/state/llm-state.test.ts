/*
 * Checks how a state store tells its listeners of changes, and how platforms are named.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { createStateStore, machineLine } from '../../src/state/llm-state.ts'

test('changes of one step are told once, and a record that was handed out stays as it was', async () => {
  const store = createStateStore({ model: 'none', ledger: 0 })
  const first = store.read()
  const told: unknown[] = []
  const end = store.onChange((state) => told.push(state))
  store.change({ model: 'loading' })
  store.change({ ledger: 5 })
  // Listeners are told in a microtask, so both changes arrive as one state once this await is
  // over.
  await Promise.resolve()
  deepEqual(told, [{ model: 'loading', ledger: 5 }])
  deepEqual(first, { model: 'none', ledger: 0 })
  end()
  store.change({ ledger: 6 })
  await Promise.resolve()
  equal(told.length, 1)
})

test('the machine is named as its maker names it', () => {
  // `constructor` exists on every plain object; a bare table lookup would find a function and not
  // fall back to the name.
  const lines = ['darwin', 'win32', 'linux', 'freebsd', 'constructor'].map((each) => machineLine(each, 'x64'))
  deepEqual(lines, ['macOS x64', 'Windows x64', 'Linux x64', 'freebsd x64', 'constructor x64'])
})
