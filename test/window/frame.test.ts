/*
 * Drives one running application through what surrounds its pages: settings, feedback, chat,
 * sidebar, language and the screens for failures. The tests share the app and page made in the
 * before hook and depend on their order. The questions logged for the feedback draft are the ones
 * that the next test lists and clears, and once Japanese has been chosen, the later tests find
 * their buttons by Japanese names. A local HTTP server answers the update check, so the version
 * and the address are fixed.
 */
import { deepEqual, equal, match } from 'node:assert/strict'
import http from 'node:http'
import type { AddressInfo } from 'node:net'
import { after, before, test } from 'node:test'
import type { Page } from 'puppeteer-core'
import { addMonths } from '../../src/bridge/days.ts'
import { ledgerDb } from '../../src/budget/ledger/ledger-file.ts'
import { insertTransaction } from '../../src/budget/ledger/transaction-changes.ts'
import { currentRegion } from '../../src/budget/money/regions.ts'
import { currentMonth } from '../../src/budget/money/today.ts'
import { llmState } from '../../src/state/llm-state.ts'
import { appendUnanswered } from '../../src/state/unanswered-log.ts'
import { startTestApp } from '../app.ts'
import { until } from '../patience.ts'

/** The maker's server, which knows of a newer version. */
const maker = http.createServer((_request, response) => {
  response.end(JSON.stringify({ version: '99.1', url: 'https://orvel-local.example/download' }))
})
let app: Awaited<ReturnType<typeof startTestApp>>
let page: Page

before(async () => {
  // Port 0 lets the system choose a free port. The port is known only once the server listens, so
  // the app, which is given the address at its start, has to come second.
  await new Promise<void>((resolve) => maker.listen(0, '127.0.0.1', resolve))
  app = await startTestApp({}, `http://127.0.0.1:${(maker.address() as AddressInfo).port}`)
  page = await app.page()
  await page.waitForSelector('.pageBody')
})
after(async () => {
  await app.quit()
  maker.close()
})

/**
 * Takes options of a list as well as buttons. A locator waits for its element to be ready before
 * it clicks, so no separate wait is needed before a press.
 */
const press = (text: string) => page.locator(`:is(button, [role="option"]) ::-p-text(${text})`).click()
const shows = (text: string) => page.waitForSelector(`::-p-text(${text})`)
const focused = () => page.evaluate('document.activeElement.textContent') as Promise<string>

test('a newer version is offered at the foot of the sidebar', async () => {
  await press('Settings')
  await press('About')
  await press('Check now')
  await shows('Version 99.1 is out.')
  await page.waitForSelector('.links > :first-child:enabled')
  // Showing the result must not take the focus away from the button that was pressed.
  equal(await focused(), 'Check now')
  await press('Version 99.1 is out.')
  await until(() => app.opened.length > 0)
  equal(app.opened.at(-1), 'https://orvel-local.example/download')
  await page.keyboard.press('Escape')
  await page.waitForSelector('.sidebar ::-p-text(Version 99.1)')
})

test('feedback becomes a draft in the person’s own mail program', async () => {
  // Logged twice, so that the same question comes out as one line with a count: "(x2)" in the
  // draft, "asked 2 times" in the next test.
  for (let times = 0; times < 2; times++) appendUnanswered('Why so much?', 'model')
  await press('Send feedback')
  await page.keyboard.type('50% & more')
  await press('An idea')
  await page.locator('.choice ::-p-text(could not answer)').click()
  // Replaces the page's clipboard function with one that fails, so that the alert has to show the
  // message of this very error. The draft is then opened as the other way out.
  await page.evaluate("navigator.clipboard.writeText = () => Promise.reject(new Error('No clipboard.'))")
  await press('Copy instead')
  await page.waitForSelector('[role=alert] ::-p-text(No clipboard.)')
  await press('Open a mail draft')
  await shows('The draft is open in your mail client.')
  await page.keyboard.press('Enter')
  await page.waitForSelector('dialog', { hidden: true })
  // Parsing the address decodes it. The typed "50% & more" comes back whole only if its percent
  // sign and ampersand were encoded; a bare ampersand would end the body there.
  const mail = new URL(app.opened.at(-1)!)
  equal(mail.searchParams.get('subject'), 'Orvel Local: an idea')
  match(
    mail.searchParams.get('body')!,
    /^50% & more\n\n---\nOrvel Local \d+\.\d+\.\d+ · Linux \w+\n\n.+:\n- Why so much\? \(x2\)\n$/,
  )
})

test('what the chat could not answer is listed until it is cleared', async () => {
  await press('Settings')
  await press('Unanswered questions')
  await shows('Why so much?')
  await shows('answered by the model · asked 2 times')
  await press('Clear')
  await shows('None so far.')
  await page.keyboard.press('Escape')
  await page.waitForSelector('dialog', { hidden: true })
})

test('a slash opens the chat, but not behind a sheet, and in a text it is a slash', async () => {
  await press('Settings')
  await page.waitForSelector('dialog')
  await page.keyboard.press('/')
  await page.keyboard.press('Escape')
  await page.waitForSelector('dialog', { hidden: true })
  // Looked at only after the sheet has gone: the slash pressed while it was open must have left
  // the chat folded.
  equal((await page.$$('.rail.folded')).length, 1)
  await page.keyboard.press('/')
  await page.waitForSelector('.rail textarea:focus')
  await page.keyboard.press('/')
  equal(await page.evaluate('document.activeElement.value'), '/')
  await page.locator('[aria-label="Hide the chat"]').click()
  await page.waitForSelector('.rail.folded > :focus')
})

test('a ledger that cannot be read says why, and shows as soon as it can be', async () => {
  // What was read before still holds until something has changed.
  ledgerDb().exec('ALTER TABLE transactions RENAME TO lost; UPDATE categories SET color = color')
  await page.reload()
  await page.waitForSelector('.opening [role=alert]')
  // No reload follows here, so the window itself has to notice that the table is back.
  ledgerDb().exec('ALTER TABLE lost RENAME TO transactions')
  await page.waitForSelector('.pageBody')
})

test('the sidebar goes and comes by keyboard, and stays as it was left', async () => {
  await page.focus('.place')
  await page.keyboard.down('Control')
  await page.keyboard.press('b')
  await page.keyboard.up('Control')
  await page.waitForSelector('.navHidden [aria-label="Show sidebar"]:focus')
  // The hidden sidebar has to outlast the reload, or the next line would wait in vain for the
  // button that shows it.
  await page.reload()
  await page.locator('.navHidden [aria-label="Show sidebar"]').click()
  await page.waitForSelector('.frame:not(.navHidden) [aria-label="Hide sidebar"]:focus')
})

test('country and language change the whole window at once, and by keyboard alone', async () => {
  await page.locator('.sidebar ::-p-text(Settings)').click()
  await page.focus('.settings .listbox')
  await page.keyboard.press('Enter')
  // With all countries comes the box to filter them.
  await page.waitForSelector('input[role=combobox]:focus')
  await page.keyboard.type('japan')
  await page.keyboard.press('Enter')
  await shows('¥1,235')
  equal(currentRegion().code, 'JP')

  await page.focus('.setting:last-child .listbox')
  await page.keyboard.press('Enter')
  // One step down from the language in use has to reach Japanese, so this depends on the order of
  // the list.
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  await page.waitForSelector('html[lang="ja"]')
  await shows('支出')
  await page.keyboard.press('Escape')
  await page.waitForSelector('.settings', { hidden: true })
  // Closing the sheet gives the focus back to the Settings button, whose text content runs its
  // label and the currency together.
  equal(await focused(), '設定JPY')
})

test('a month picked by hand stays, and Start fresh empties the ledger', async () => {
  // If the current month is 2026-09, the two are 2026-08 and 2026-09. Nothing in the ledger is
  // older, so a single step back reaches the end and disables the button.
  const [before, now] = [addMonths(currentMonth(), -1), currentMonth()]
  for (const month of [before, now])
    insertTransaction({ date: `${month}-01`, name: 'Shop', amount: -5, account: 'Cash' })
  await page.reload()
  await page.locator('button[aria-label="前の月"]').click()
  await page.waitForSelector('button[aria-label="前の月"][aria-disabled="true"]')
  // If the window fell back to the current month on loading, the button would be enabled again and
  // the next wait would fail.
  await page.reload()
  await page.waitForSelector('button[aria-label="前の月"][aria-disabled="true"]')

  // Start fresh, and then the button that deletes everything, both under their Japanese names.
  await press('最初からやり直す')
  await press('すべて削除')
  await page.waitForSelector('.firstRun')
  equal(await focused(), '支出')
  deepEqual(app.boxes, [])
})

test('a window that fails to draw says so, and can be loaded again', async () => {
  // With a language that it does not have, the page has no texts at all.
  llmState.change({ uiLanguage: 'xx' as 'en' })
  await shows('Your data is safe.')
  // The language is put back before the reload, since the page would otherwise have no texts
  // again. The first-run screen is what appears, because the test before has emptied the ledger.
  llmState.change({ uiLanguage: 'en' })
  await press('Reload')
  await page.waitForSelector('.firstRun')
})
