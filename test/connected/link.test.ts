/*
 * Tests how an answer of the link page gets back to the one link that waits for it.
 * parseLinkCallback turns an address into an answer or null, and createLink holds the waiting
 * promise until an answer, a cancellation or the timeout ends it. Opening an address is replaced
 * by a function, so no browser is needed.
 */
import { deepEqual, equal, rejects } from 'node:assert/strict'
import { test } from 'node:test'
import { createLink, linkWaitMs, parseLinkCallback } from '../../src/connected/link.ts'

process.env.ORVEL_LOCAL_API = 'https://sync.example.org'

test('only an answer of the link page is read as one', () => {
  // An exit wins over a token in the same address, but exit=0 is no exit. An empty token gives
  // null, and an empty institution name is left out except beside a token.
  for (const [address, answer] of [
    ['orvel-local://link?exit=1&public_token=secret', { exit: true }],
    [
      'orvel-local://link?exit=1&error=ITEM%20GONE&institution_name=Harbor',
      { exit: true, error: 'ITEM GONE', institutionName: 'Harbor' },
    ],
    ['orvel-local://link/?updated=1&institution_name=', { updated: true }],
    [
      'orvel-local://link?public_token=secret&institution_id=ins_1',
      { publicToken: 'secret', institutionId: 'ins_1', institutionName: '' },
    ],
    ['orvel-local://link?exit=0&public_token=', null],
    ['orvel-local://other?exit=1', null],
    ['https://link?exit=1', null],
    ['--no-sandbox', null],
  ] as const) {
    deepEqual(parseLinkCallback(address), answer, address)
  }
})

test('one link waits at a time, and takes the first end that it gets', async (t) => {
  t.mock.timers.enable({ apis: ['setTimeout'] })
  const log: string[] = []
  const link = createLink({ openAddress: async (address) => void log.push(address) })
  const first = link.openLink('a/b&c').then((answer) => log.push(JSON.stringify(answer)))
  // Opening a second link ends the first as cancelled, which is why awaiting the first does not
  // hang.
  const second = link.openLink('d', true)
  await first
  deepEqual(log, [
    'https://sync.example.org/orvel-local/link?token=a%2Fb%26c',
    'https://sync.example.org/orvel-local/link?token=d&update=1',
    '{"exit":true,"error":"cancelled"}',
  ])
  // An address without an answer leaves the link waiting, so the next one can still end it; after
  // that nothing waits.
  equal(link.deliverLinkCallback('orvel-local://link?nothing=1'), false)
  equal(link.deliverLinkCallback('orvel-local://link?updated=1'), true)
  equal(link.deliverLinkCallback('orvel-local://link?updated=1'), false)
  equal(link.cancelLinkFlow(), false)
  deepEqual(await second, { updated: true })

  const late = link.openLink('e')
  // The timer is mocked and must exist before the clock moves, so the tick follows openLink.
  t.mock.timers.tick(linkWaitMs)
  deepEqual(await late, { exit: true, error: 'timeout' })
})

test('a browser that does not open leaves nothing waiting', async () => {
  const link = createLink({ openAddress: () => Promise.reject(new Error('There is no browser.')) })
  await rejects(link.openLink('a'), { message: 'There is no browser.' })
  equal(link.cancelLinkFlow(), false)
  await rejects(link.openLink(undefined as unknown as string))
})
