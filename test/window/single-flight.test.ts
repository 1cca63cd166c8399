/*
 * Runs overlapping, failing and plain actions through one singleFlight and logs both callbacks in
 * a single list, so their order is checked too.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { singleFlight } from '../../src/window/single-flight.ts'

test('a second action is refused while the first runs, and each failure is told once', async () => {
  const told: unknown[] = []
  const flight = singleFlight({
    onBusy: (isBusy) => told.push(isBusy),
    onError: (error) => told.push(String(error)),
  })
  // Held open by hand, so the first action is surely still running when the second arrives.
  const first = Promise.withResolvers<void>()
  const running = flight.run(() => first.promise)
  equal(flight.busy(), true)
  // The refused action resolves to false and leaves no trace in the list.
  equal(await flight.run(() => told.push('must not run')), false)
  first.resolve()
  equal(await running, true)
  equal(flight.busy(), false)

  equal(await flight.run(() => Promise.reject(new Error('refused'))), false)
  equal(
    await flight.run(() => {
      throw new Error('not even started')
    }),
    false,
  )
  equal(await flight.run(() => {}), true)
  deepEqual(told, [
    ...[true, false],
    ...[true, 'Error: refused', false],
    ...[true, 'Error: not even started', false],
    ...[true, false],
  ])
})
