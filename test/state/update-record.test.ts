/*
 * Checks how a version answer is read, and how the record of an available build changes with each
 * event. The transitions are plain functions from one record to the next.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { readVersionAnswer, updateTransitions } from '../../src/state/update-record.ts'

test('an answer that names no version, or a page that is not secure, is none', () => {
  const url = 'https://example.org/'
  const build = { version: '1.2', url, installed: false, downloading: false, progress: null }
  for (const [written, notes] of [
    [' Faster.\n', 'Faster.'],
    [' ', null],
  ]) {
    deepEqual(readVersionAnswer({ version: '1.2', url, notes: written }), { ...build, notes })
  }
  // A version must be a text, so the number 2 is refused, and the page must be https.
  for (const answer of [
    null,
    'soon',
    [],
    { url },
    { version: 2, url },
    { version: '2', url: 'http://a.example/' },
  ]) {
    equal(readVersionAnswer(answer), null)
  }
})

test('a build on the disk outlives every event but a newer build', () => {
  const build = {
    url: 'https://example.org/',
    notes: null,
    progress: null,
    installed: false,
    downloading: false,
  }
  const installed = { ...build, version: '2.0', installed: true, progress: 100 }
  const found = (version: string) => ({ ...build, version, downloading: true, progress: 0 })
  const { available, progress, error, checked, switchedOff } = updateTransitions

  // `equal` is strict here, so the very same object must come back, not a copy.
  equal(available(installed, found('2.0')), installed)
  equal(available(installed, found('2.1')).version, '2.1')
  equal(progress(installed, 5), installed)
  equal(error(installed), installed)
  // Even a newer build found by a check does not replace the installed one; only `available` does.
  equal(checked(installed, { available: found('3.0'), error: null }), installed)
  equal(switchedOff(installed), installed)

  const offered = { ...build, version: '2.0' }
  const halfWay = progress(offered, 50)
  deepEqual(halfWay, { ...offered, downloading: true, progress: 50 })
  // A check that finds nothing does not end a running download.
  equal(checked(halfWay, { available: null, error: null }), halfWay)
  // A failure takes the build back to being offered, without progress.
  deepEqual(error(halfWay), offered)
  equal(checked(offered, { available: null, error: { en: 'Offline.', ja: 'オフラインです。' } }), offered)
  // A check that failed keeps the offer; one that succeeded and found nothing withdraws it.
  equal(checked(offered, { available: null, error: null }), null)
  equal(switchedOff(halfWay), null)
})
