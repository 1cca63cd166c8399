/*
 * Checks with tables of cases which addresses the window may reach, which links are handed to the
 * system, and when a crashed page is loaded again. In the address tables the address is also the
 * assertion's message, so a failure names its row.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { guardRequests, opensInSystem, rendererCrashGuard } from '../../src/main/window-guards.ts'

test('the window reaches the sync server, the model repository and nobody else', () => {
  const shipped = guardRequests('https://sync.example.org:8443/base')
  const development = guardRequests('https://sync.example.org:8443/base', 'http://devbox:5173')
  // A server address that cannot be parsed must not throw; it just lets no sync server through.
  const broken = guardRequests('no address')
  for (const [address, whenShipped, inDevelopment] of [
    ['https://sync.example.org:8443/api', true, true],
    ['https://sync.example.org/api', false, false],
    ['https://huggingface.co/a/model', true, true],
    ['https://cdn-lfs.hf.co:444/file', true, true],
    ['https://nothuggingface.co/', false, false],
    ['https://huggingface.co.example.org/', false, false],
    ['http://devbox:5173/page.js', false, true],
    ['http://devbox:80/', false, false],
    ['ws://localhost:5173/', false, true],
    ['http://127.0.0.1/', false, true],
    ['file:///etc/passwd', false, false],
    ['data:text/plain,x', true, true],
    ['not an address', true, true],
  ] as const) {
    equal(shipped.allows(address), whenShipped, address)
    equal(development.allows(address), inDevelopment, address)
  }
  equal(broken.allows('https://sync.example.org:8443/'), false)
  deepEqual(shipped.hosts, ['sync.example.org', 'huggingface.co', '*.huggingface.co', 'hf.co', '*.hf.co'])
})

test('only links to secure pages and to mail go to the system', () => {
  for (const [address, opens] of [
    ['https://example.org/', true],
    ['mailto:someone@example.org', true],
    ['http://example.org/', false],
    ['file:///etc/passwd', false],
    ['orvel-local://link', false],
  ] as const)
    equal(opensInSystem(address), opens, address)
})

test('the fourth crash within a minute of three others asks the person', () => {
  const minute = 60_000
  // A crash counts for less than 60,000 ms. At 60,000 the one at 1 is 59,999 old, so three still
  // count, the reload is refused and the new crash is not noted. At 60,001 it drops out, which
  // leaves 2 and 3 beside the new one.
  for (const [times, now, reload, kept] of [
    [[], 5, true, [5]],
    [[1, 2], 3, true, [1, 2, 3]],
    [[1, 2, 3], minute, false, [1, 2, 3]],
    [[1, 2, 3], minute + 1, true, [2, 3, minute + 1]],
  ] as const)
    deepEqual(rendererCrashGuard([...times], now), { reload, crashTimes: kept })
})
