/*
 * Checks how views in a test page read and write the ledger and follow the state, with the test
 * answering as the main process. Calls from the page wait in `calls` until nextCall takes them and
 * the test settles them, while updateState pushes states the other way. The page logs what its
 * views draw in `drawn`, and drawnUntil waits for a value there and empties that list. The tests
 * share the page, so the id, the pending calls and the undrained lists carry over.
 */
import { deepEqual } from 'node:assert/strict'
import { after, before, test } from 'node:test'
import { setTimeout as sleep } from 'node:timers/promises'
import type { Page } from 'puppeteer-core'
import { timeoutError } from '../../src/bridge/rpc-messages.ts'
import { formatLedgerMoney } from '../../src/budget/money/money-format.ts'
import { foreignMoneyStyle, moneyStyle } from '../../src/budget/money/money-style.ts'
import { regionTable, setCurrentRegion } from '../../src/budget/money/regions.ts'
import { createWindowChannel } from '../../src/main/window-bridge.ts'
import type { ChromiumWindow } from '../../src/platform/chromium-window.ts'
import type { LlmState } from '../../src/state/llm-state.ts'
import { until } from '../patience.ts'
import { openTestWindow, showPage } from '../platform/open-test-window.ts'
import { buildTestPage } from './build-test-page.ts'

/**
 * A call together with the promise the page waits on, so a test can resolve or reject it whenever
 * it likes.
 */
type Read = PromiseWithResolvers<unknown> & { name: string; args: unknown[] }

/** The reads and writes that wait for the test to answer them, oldest first. */
const calls: Read[] = []
let window: ChromiumWindow
let page: Page
let updateState: (state: object) => Promise<unknown>

before(async () => {
  window = openTestWindow({ pageFolder: await buildTestPage('state-page') })
  const channel = createWindowChannel(window, {
    // This is the answer when the page asks for the state by itself. The first test recognises it
    // by its text.
    getState: () => ({ update: { lastCheckedAt: 'asked for' } }),
    budget(name: string, ...args: unknown[]) {
      const call = { ...Promise.withResolvers(), name, args }
      calls.push(call)
      return call.promise
    },
  })
  updateState = (state) => channel.page.updateState(state as LlmState)
  await showPage(window)
  page = await window.page
})

after(() => window.close())

/** The next call that reaches the main process. */
async function nextCall(name: string, ...args: unknown[]): Promise<Read> {
  // The oldest call must be the expected one. A read that should not have been made therefore
  // fails the next nextCall, even in a later test.
  await until(() => calls.length > 0)
  const call = calls.shift()
  deepEqual([call?.name, call?.args], [name, args])
  return call!
}

/** What a view drew since it was last asked, once it has drawn `last`. */
async function drawnUntil(view: string, last: unknown): Promise<unknown[]> {
  // The inner stringify gives the JSON to compare with, and the outer one makes it a string
  // literal in the page's code.
  const isLast = `JSON.stringify(drawn.${view}.at(-1)) === ${JSON.stringify(JSON.stringify(last))}`
  // When the wait runs out, comparing the whole list makes the failure carry what was drawn
  // instead of a bare timeout.
  await page.waitForFunction(isLast).catch(async () => {
    deepEqual(await page.evaluate(`drawn.${view}`), last, 'was never drawn')
  })
  // Emptying the list while reading it lets the next check see only what is drawn from here on.
  const drawn = (await page.evaluate(`drawn.${view}.splice(0)`)) as unknown[]
  // How often React draws the same is its own affair.
  return drawn.filter((one, at) => JSON.stringify(one) !== JSON.stringify(drawn[at - 1]))
}

test('the page asks for the state it was not there to hear of', async () => {
  await drawnUntil('update', { lastCheckedAt: 'asked for' })
})

test('a read shows what belongs to its arguments, and keeps it while it is read again', async () => {
  // The call for 1 is left open while the id changes to 2, then answered first. Its answer must
  // not appear among the draws.
  const march = await nextCall('categoryUsage', 1)
  await page.evaluate('setId(2)')
  const april = await nextCall('categoryUsage', 2)
  march.resolve('too late')
  april.resolve('two')
  // Each draw holds the id, the answer, the error and whether a read is under way.
  deepEqual(await drawnUntil('query', [2, 'two', null, false]), [
    [1, null, null, true],
    [2, null, null, true],
    [2, 'two', null, false],
  ])

  // With the same arguments the old answer stays, both while the new read runs and after it fails.
  await page.evaluate('reload()')
  ;(await nextCall('categoryUsage', 2)).reject(new Error('The ledger is busy.'))
  deepEqual(await drawnUntil('query', [2, 'two', 'The ledger is busy.', false]), [
    [2, 'two', null, false],
    [2, 'two', null, true],
    [2, 'two', 'The ledger is busy.', false],
  ])

  // With other arguments the old answer goes at once. Null is also a valid answer, so only the
  // last value tells it from still waiting.
  await page.evaluate('setId(3)')
  ;(await nextCall('categoryUsage', 3)).resolve(null)
  deepEqual(await drawnUntil('query', [3, null, null, false]), [
    [3, null, null, true],
    [3, null, null, false],
  ])
})

test('a write lets the screens read anew, and one that fails does not', async () => {
  // Not awaited yet, because the page's promise settles only after the test has answered the call.
  const refused = page.evaluate(`writeLedger('removeAccount', 'Savings').catch((error) => error.message)`)
  ;(await nextCall('removeAccount', 'Savings')).reject(new Error('The ledger is read-only.'))
  deepEqual(await refused, 'The ledger is read-only.')

  // Had the refused write caused a read, that read would now stand first in the queue and nextCall
  // would fail.
  const written = page.evaluate(`writeLedger('removeAccount', 'Checking')`)
  ;(await nextCall('removeAccount', 'Checking')).resolve('done')
  deepEqual(await written, 'done')
  ;(await nextCall('categoryUsage', 3)).resolve('after the write')
  await drawnUntil('query', [3, 'after the write', null, false])
})

test('a write that takes too long still lets the screens read anew, once the ledger answers again', async () => {
  // A timeout leaves open whether the write was done. The page asks for the status until an answer
  // comes, here at the second try, and only then reads anew.
  const timeout = timeoutError('budget')
  const written = page.evaluate(`writeLedger('removeAccount', 'Joint').catch((error) => error.message)`)
  ;(await nextCall('removeAccount', 'Joint')).reject(timeout)
  deepEqual(await written, timeout.message)
  ;(await nextCall('status')).reject(timeout)
  ;(await nextCall('status')).resolve({})
  ;(await nextCall('categoryUsage', 3)).resolve('after the long write')
  await drawnUntil('query', [3, 'after the long write', null, false])
})

test('the screens read anew when the ledger changed elsewhere, on a new day and in another language', async () => {
  // The steps build on each other. A value that appears for the first time, is left out or comes
  // back the same causes no read: revision 1 after 0 does, even with an empty state between them,
  // and so does March 2 after March 1.
  for (const [state, readsAnew] of [
    [{ ledgerRevision: 0 }, false],
    [{}, false],
    [{ ledgerRevision: 1 }, true],
    [{ ledgerRevision: 1, today: '2026-03-01' }, false],
    [{ ledgerRevision: 1 }, false],
    [{ ledgerRevision: 1, today: '2026-03-01' }, false],
    [{ ledgerRevision: 1, today: '2026-03-02' }, true],
    [{ ledgerRevision: 2, today: '2026-03-02' }, true],
    [{ ledgerRevision: 2, today: '2026-03-02', uiLanguage: 'en' }, false],
    [{ ledgerRevision: 2, today: '2026-03-02', uiLanguage: 'ja' }, true],
  ] as const) {
    await updateState(state)
    // A read that must not be made would be met in place of the next one that must.
    const answer = JSON.stringify(state)
    // The state serves as the answer, so every read draws something of its own to wait for.
    if (readsAnew) (await nextCall('categoryUsage', 3)).resolve(answer)
    if (readsAnew) await drawnUntil('query', [3, answer, null, false])
  }
  // Gives a surplus read after the last step time to arrive.
  await sleep(50)
  deepEqual(calls, [])
})

test('a view draws again only when its own part of the state changed', async () => {
  const chat = (text: string) => ({ simplifiedChat: [{ type: 'model', message: [text] }] })
  await updateState({ update: { checking: true }, chatSession: chat('') })
  await drawnUntil('update', { checking: true })
  // The chat grows while the update part is sent again with equal content, as a new object each
  // time. The view of the update must not draw for any of these.
  for (const text of ['You', 'You spent', 'You spent $5.']) {
    await updateState({ update: { checking: true }, chatSession: chat(text) })
  }
  await updateState({ update: { checking: false }, chatSession: chat('You spent $5.') })
  // States arrive in order, so a needless draw from the loop would stand before this one in the
  // list.
  await page.waitForFunction('drawn.update.length > 0')
  deepEqual(await page.evaluate('drawn.update'), [{ checking: false }])
})

test('memoised views follow the language of the state and the money style', async () => {
  await updateState({ uiLanguage: 'ja' })
  // No earlier test emptied this list, so it still begins with the English draw from the start.
  deepEqual(await drawnUntil('words', ['ja', '食料品']), [
    ['en', 'Groceries'],
    ['ja', '食料品'],
  ])
  deepEqual(await page.evaluate('document.documentElement.lang'), 'ja')

  await page.evaluate(`setSymbol('€')`)
  deepEqual(await drawnUntil('money', '€5'), ['$5', '€5'])
})

test('every country sees its money written as the main process writes it, but for the minus sign', async () => {
  const amounts = [0, 1234.5, -1234567.891]
  for (const { code } of regionTable) {
    setCurrentRegion(code)
    // The page has no region of its own here. It gets the styles worked out for this country, one
    // for its own money and one for kronor as foreign money.
    const styles = JSON.stringify([moneyStyle(), { SEK: foreignMoneyStyle('SEK') }])
    for (const currency of [undefined, 'SEK']) {
      // JSON leaves out an undefined currency, so the page then formats in the ledger's own.
      const options = JSON.stringify({ cents: true, currency })
      const shown = await page.evaluate(
        `setLedgerStyle(...${styles}), ${JSON.stringify(amounts)}.map((amount) => formatMoney(amount, ${options}))`,
      )
      const written = amounts.map((amount) => formatLedgerMoney(amount, { exact: true, currency }))
      // Hebrew text is led by a mark that nobody sees.
      deepEqual(
        shown,
        written.map((text) => text.replace(/^(-?)\u200f/, '$1').replace('-', '\u2212')),
        code,
      )
    }
  }
})

test('focus rings are for who moves by keyboard', async () => {
  const bodyClass = () => page.evaluate('document.body.className')
  // A click marks the body, typing a letter leaves the mark, and only Tab takes it off.
  await page.click('button')
  deepEqual(await bodyClass(), 'usingMouse')
  await page.keyboard.press('a')
  deepEqual(await bodyClass(), 'usingMouse')
  await page.keyboard.press('Tab')
  deepEqual(await bodyClass(), '')
})
