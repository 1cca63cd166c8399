import { deepEqual, equal } from 'node:assert/strict'
import { after, before, test } from 'node:test'
import type { Page } from 'puppeteer-core'
import { accountCurrencyStatus } from '../../src/budget/ledger/account-currencies.ts'
import { ledgerDb } from '../../src/budget/ledger/ledger-file.ts'
import { currentRegion } from '../../src/budget/money/regions.ts'
import { startTestApp } from '../app.ts'

let app: Awaited<ReturnType<typeof startTestApp>>
let page: Page

before(async () => {
  app = await startTestApp({ pickFile: () => Promise.reject(new Error('There is no file dialog here.')) })
  page = await app.page()
  await page.waitForSelector('.firstRun')
})
after(() => app.quit())

const press = (text: string) => page.locator(`:is(button, [role="option"]) ::-p-text(${text})`).click()
const shows = (text: string) => page.waitForSelector(`::-p-text(${text})`)
const focused = () => page.evaluate('document.activeElement.textContent') as Promise<string>
const ledgerRows = () =>
  ledgerDb().prepare('SELECT account, date, amount FROM transactions ORDER BY id').all()

/** Drops a file on an element. Gives whether the page took care of it, so that the browser does not open it. */
function drop(place: string, name: string, lines: string[]): Promise<boolean> {
  return page.evaluate(`{
    const dataTransfer = new DataTransfer()
    dataTransfer.items.add(new File([${JSON.stringify(lines.join('\n'))}], ${JSON.stringify(name)}))
    const event = (type) => new DragEvent(type, { dataTransfer, bubbles: true, cancelable: true })
    const target = document.querySelector(${JSON.stringify(place)})
    !target.dispatchEvent(event('dragover')) && !target.dispatchEvent(event('drop'))
  }`) as Promise<boolean>
}

test('a file in another currency asks first, and the ledger can go back to its own', async () => {
  await drop('.firstRun .drop', 'paris.csv', [
    'Date,Description,Amount,Currency',
    '2026-09-01,Metro,-2.50,EUR',
  ])
  await shows('This file is in euros (EUR). Your ledger is in US dollars.')
  await page.waitForSelector('.importFoot button:disabled ::-p-text(Import 1 transaction)')
  await press('Switch to EUR')
  await shows('Switched to EUR')
  await press('Import 1 transaction')
  await shows('1 transaction added')
  equal(currentRegion().currency, 'EUR')

  await press('Undo')
  await shows('This account is in EUR')
  equal(currentRegion().currency, 'USD')
  equal(accountCurrencyStatus(['paris'])[0].currency, 'EUR')
  equal(await focused(), 'Change')
  await press('Import another file')

  // The next file says nothing of its currency, but the account is known.
  await drop('dialog .drop', 'paris.csv', ['Date,Description,Amount', '2026-09-02,Metro,-2.50'])
  await shows('amounts land in EUR as written')
  await press('Choose another')
})

test('a file is corrected and imported by keyboard, and what was shown is what is written', async () => {
  await drop('dialog .drop', 'harbor.csv', [
    'Date,Posted on,Description,Amount',
    '09/01/2026,09/03/2026,Larkspur Market,41.07',
    '09/02/2026,09/25/2026,Metro,9.00',
  ])
  await shows('Import 2 transactions')
  equal(await focused(), 'harbor.csv')
  await press('Pick columns by hand')
  await page.focus('[aria-label="Date column"]')
  for (const key of ['Enter', 'ArrowDown', 'Enter'] as const) await page.keyboard.press(key)
  await shows('Sep 3 to Sep 25')
  await page.focus('.labelled > input')
  // A name that says card turns no sign that the preview has shown.
  await page.keyboard.type(' Credit Card')
  await page.locator('button:enabled ::-p-text(Import 2 transactions)').click({ count: 2 })
  // The second press of a double click does not close what the import tells.
  await shows('2 transactions added, Sep 3 to Sep 25.')
  equal(await focused(), 'Done')
  deepEqual(ledgerRows().slice(1), [
    { account: 'harbor Credit Card', date: '2026-09-03', amount: 41.07 },
    { account: 'harbor Credit Card', date: '2026-09-25', amount: 9 },
  ])
  await page.keyboard.press('Enter')
  await page.waitForSelector('dialog', { hidden: true })
})

test('what cannot be read is told, and a file dropped beside the zone changes nothing', async () => {
  await press('Import')
  await press('Choose a file')
  await shows('There is no file dialog here.')
  await drop('dialog .drop', 'photo.csv', ['\0\x01\x02\0'.repeat(50)])
  await shows('Orvel cannot read photo.csv.')
  equal(await drop('.sheetHead', 'harbor.csv', ['Date,Description,Amount', '2026-09-01,Metro,-2.50']), true)
  await shows('Orvel cannot read photo.csv.')
  equal(ledgerRows().length, 3)
})
