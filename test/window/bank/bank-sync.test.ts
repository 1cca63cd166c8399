/*
 * Drives the window in a browser page against a test sync server, from a first link to a bank that
 * has nothing to fetch. The tests share one server, one application and one ledger, and each
 * begins with the banks that those before it left, so their order matters. A link goes out through
 * `app.opened`, is finished on the link page and comes back through `launch`. The window's words
 * are the main proof; `asked`, `server.connections` and the ledger are looked at for what it does
 * not show.
 */
import { equal } from 'node:assert/strict'
import { after, before, test } from 'node:test'
import type { KeyInput, Page } from 'puppeteer-core'
import { ledgerDb } from '../../../src/budget/ledger/ledger-file.ts'
import { createKeychain } from '../../../src/platform/keychain.ts'
import { startTestApp } from '../../app.ts'
import { until } from '../../patience.ts'
import { memoryKeyStore } from '../../platform/memory-key-store.ts'
import { pressOnLinkPage } from '../../sync-server/link-page.ts'
import { startSyncServer } from '../../sync-server.ts'

let server: Awaited<ReturnType<typeof startSyncServer>>
let app: Awaited<ReturnType<typeof startTestApp>>
let page: Page
/** What the server was asked, by the last word of each path. */
const asked: string[] = []
/** Hands the application an address, as the system does when the browser comes back. */
let launch: (args: string[]) => void
/**
 * Reading the key store waits for this, so the first test can cancel a link that is still held up.
 * Once resolved it stays so, and later reads go straight through.
 */
const keychainOpens = Promise.withResolvers<void>()

before(async () => {
  server = await startSyncServer({ onCall: ({ path }) => void asked.push(path.split('/').at(-1)!) })
  // This one row is what the first bank's link reports as 1 pulled, and what the ledger must still
  // hold after the bank is disconnected.
  server.banks[0].feed.add({ account_id: 'checking', name: 'LARKSPUR MARKET', amount: 41.07 })
  const keyStore = memoryKeyStore()
  const keychain = createKeychain({ ...keyStore, read: () => keychainOpens.promise.then(keyStore.read) })
  // Keeps the listener that the application registers, so that a test can hand over an address
  // itself instead of the system doing it.
  const takePlace = async () => ({
    onLaunch(listener: typeof launch) {
      launch = listener
    },
    close() {},
  })
  app = await startTestApp({ keychain, takePlace }, server.address)
  page = await app.page()
  await page.waitForSelector('.bankFooter')
})
after(async () => {
  // The application goes first, so it is not left running with a server that is gone.
  await app.quit()
  server.close()
})

/**
 * The locator waits for a button that is enabled, so a press may be written before the window is
 * ready for it. A `count` of 2 is a double click, by which tests see that the second click does no
 * harm.
 */
const press = (text: string, count = 1) => page.locator(`button:enabled ::-p-text(${text})`).click({ count })
const shows = (text: string, place = '') => page.waitForSelector(`${place} ::-p-text(${text})`)
const focused = () => page.evaluate('document.activeElement.innerText') as Promise<string>
/**
 * A total since the server started, so a test has to compare it with an earlier reading.
 */
const links = () => asked.filter((name) => name === 'create-unified-link-token').length
async function keys(...names: KeyInput[]) {
  for (const name of names) await page.keyboard.press(name)
}
/** Waits for the link page and does there what the person does. */
async function inBrowser(text: string) {
  await shows('Waiting for Plaid')
  await until(() => app.opened.length > 0)
  // Taking the address out matters: the next call then waits for a new one instead of finding this
  // one again.
  launch([await pressOnLinkPage(app.opened.pop()!, text)])
}

test('a link that is cancelled before the browser opens ends nevertheless', async () => {
  await press('Import')
  await press('Connect a bank')
  await press('Cancel')
  // Only now can the key be read, so the cancel above came while the link was still held up.
  keychainOpens.resolve()
  await shows('Cancelled.')
  // Should an address have been opened all the same, it is dropped here, or the next `inBrowser`
  // would take it for its own. With none there, `pop` does nothing.
  app.opened.pop()
  await keys('Escape')
})

test('a bank is linked by keyboard alone, once however often it is asked for, and its rows show', async () => {
  const before = links()
  await page.focus('.bankFooter > button')
  await keys('Enter')
  await shows('No bank is connected, so nothing is pulled')
  await keys('Tab')
  equal(await focused(), 'Connect a bank')
  // The second Enter comes while the first link is starting, and must not ask for another.
  await keys('Enter', 'Enter')
  await inBrowser('Leave without a bank')
  await shows('Closed before a bank was chosen.')
  await keys('Tab')
  equal(await focused(), 'Connect a bank')
  // Compared once the link is over, so a second request has had time to reach the server.
  equal(links(), before + 1)

  await keys('Enter')
  await inBrowser('Harbor Credit Union')
  await shows('Harbor Credit Union connected, 1 pulled')
  await page.waitForSelector('.bankPopover', { hidden: true })
  // The popover that held the focus is gone, so the focus has to be on the footer's button, or
  // someone without a mouse would lose their place.
  await page.waitForSelector('.bankFooter > :focus > b::-p-text(Harbor Credit Union)')
  // The page has read the ledger anew.
  await shows('1 transaction')
})

test('what came of a link is told, also to a person who has turned to something else', async () => {
  server.faults.set('/api/plaid/exchange-unified-token', { how: 400 })
  await press('Harbor Credit Union')
  await press('Add a bank', 2)
  await inBrowser('Lakeside Bank')
  await shows('was told to answer 400', '.bankPopover [role=alert]')
  // Left in place, the fault would also fail the links that follow.
  server.faults.clear()

  await press('Add a bank')
  await shows('Plaid is open in your browser.')
  // A click elsewhere closes the popover while the link is still under way, so its outcome has to
  // appear in the side status instead.
  await page.click('.header h1')
  await page.waitForSelector('.bankPopover', { hidden: true })
  await inBrowser('Northgate Bank')
  await shows('Northgate Bank is not answering Plaid', '.sideStatus')
})

test('a bank that asks for it is signed in to again, once for a double click', async () => {
  server.connections[0].status = 'needs_update'
  // A link makes the application ask the server anew.
  await press('Harbor Credit Union')
  await press('Add a bank')
  await inBrowser('Meadow Trust')
  // Lakeside Bank and Northgate Bank failed above and do not count: the two are Harbor Credit
  // Union and Meadow Trust.
  await press('2 banks connected')
  await shows('Harbor Credit Union needs you to sign in again.')
  await page.locator('.bankPopover .notice button').click({ count: 2 })
  await shows('Sign in to Harbor Credit Union there')
  await inBrowser('Sign in again at Harbor Credit Union')
  await shows('Harbor Credit Union signed in again, 0 pulled')
})

test('a bank is disconnected once that is confirmed, and its transactions stay', async () => {
  await press('2 banks connected')
  // The second click of the double click must not confirm the question that the first one raises.
  await press('Disconnect', 2)
  await shows('Disconnect Harbor Credit Union?')
  await press('Keep')
  await press('Disconnect')
  // The focus starts on the answer that changes nothing, so a hasty Enter keeps the bank. That
  // Enter leads back to the first button, the next one asks again, and the click after it
  // confirms.
  equal(await focused(), 'Keep')
  await keys('Enter')
  equal(await focused(), 'Disconnect')
  await keys('Enter')
  await press('Disconnect')
  await shows('Harbor Credit Union is disconnected.')
  await shows('Meadow Trust', '.sideStatus')
  equal(server.connections[0].status, 'disconnected')
  equal(ledgerDb().prepare('SELECT count(*) FROM transactions').pluck().get(), 1)
})

test('a bank that is linked from the import sheet closes it', async () => {
  await press('Import')
  await press('Connect a bank')
  await inBrowser('Lakeside Bank')
  await page.waitForSelector('dialog', { hidden: true })
  await shows('Lakeside Bank connected, 0 pulled', '.sideStatus')
})

test('a bank whose connection the server has ended says so, and what to do', async () => {
  // Harbor Credit Union is disconnected by now, so the first active connection is that of Meadow
  // Trust.
  server.connections.find(({ status }) => status === 'active')!.status = 'pending_removal'
  await press('2 banks connected')
  await press('Add a bank')
  await inBrowser('Harbor Credit Union')
  // A connection that has ended still counts among the three until the person disconnects it.
  await press('3 banks connected')
  await shows('The connection to Meadow Trust has ended', '.bankPopover')
  await shows('Connection ended', '.sideStatus')
  await press('Disconnect')
  await press('Disconnect')
  await shows('Meadow Trust is disconnected.')
  await keys('Escape')
})

test('a bank that nothing can be fetched from says so', async () => {
  // Only the fetching fails, not the link itself, so the bank is connected and yet has no
  // transactions.
  server.faults.set('/api/plaid/local/sync', { how: 500 })
  await press('2 banks connected')
  await press('Add a bank')
  await inBrowser('Meadow Trust')
  await shows('Meadow Trust connected, transactions not fetched yet', '.sideStatus')
  await page.waitForSelector('.sideStatus .state.amber')
  await press('3 banks connected')
  await shows('No transactions from Meadow Trust could be fetched yet.', '.bankPopover')
})
