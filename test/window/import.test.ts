/*
 * Drives the import dialog of a running app: files are dropped as made-up drag events, buttons are
 * pressed by their text, and results are read from the screen and from the ledger itself. The
 * tests share one app, page and ledger and must run in order. Each begins with the dialog as the
 * one before left it, and the rows already written count in later checks.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { after, before, test } from 'node:test'
import type { Page } from 'puppeteer-core'
import { accountCurrencyStatus } from '../../src/budget/ledger/account-currencies.ts'
import { createCategory } from '../../src/budget/ledger/category-changes.ts'
import { ledgerDb } from '../../src/budget/ledger/ledger-file.ts'
import { currentRegion } from '../../src/budget/money/regions.ts'
import { startTestApp } from '../app.ts'

let app: Awaited<ReturnType<typeof startTestApp>>
let page: Page

before(async () => {
  // The rejection is wanted: its message must show up in the dialog when a later test presses
  // "Choose a file".
  app = await startTestApp({ pickFile: () => Promise.reject(new Error('There is no file dialog here.')) })
  page = await app.page()
  await page.waitForSelector('.firstRun')
})
after(() => app.quit())

/**
 * The text matches in part, and the click waits until the element is there and enabled. Options of
 * a list are included, since they are not buttons.
 */
const press = (text: string) => page.locator(`:is(button, [role="option"]) ::-p-text(${text})`).click()
const shows = (text: string) => page.waitForSelector(`::-p-text(${text})`)
const focused = () => page.evaluate('document.activeElement.textContent') as Promise<string>
const ledgerRows = () =>
  ledgerDb().prepare('SELECT account, date, amount FROM transactions ORDER BY id').all()

/** Drops a file on an element. Gives whether the page took care of it, so that the browser does not open it. */
const drop = (place: string, name: string, lines: string[]) => dropAll(place, { [name]: lines })

function dropAll(place: string, files: Record<string, string[]>): Promise<boolean> {
  // The code runs in the page as a string, so names and lines are put in as JSON, and the value of
  // its last expression is the result. dispatchEvent gives false when a handler prevented the
  // default, hence the negations. The drop is sent only if the dragover was taken, as a browser
  // does.
  return page.evaluate(`{
    const dataTransfer = new DataTransfer()
    for (const [name, lines] of Object.entries(${JSON.stringify(files)}))
      dataTransfer.items.add(new File([lines.join('\\n')], name))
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
  // The import stays disabled until the question of the currency is answered.
  await page.waitForSelector('.importFoot button:disabled ::-p-text(Import 1 transaction)')
  await press('Switch to EUR')
  await shows('Switched to EUR')
  await press('Import 1 transaction')
  await shows('1 transaction added')
  equal(currentRegion().currency, 'EUR')

  await press('Undo')
  // Undo takes back the switch of the ledger, not the import: the row stays, and its account
  // remains in EUR while the ledger returns to USD.
  await shows('This account is in EUR')
  equal(currentRegion().currency, 'USD')
  equal(accountCurrencyStatus(['paris'])[0].currency, 'EUR')
  // The pressed Undo button is gone, so the focus must have moved to a control that still exists.
  equal(await focused(), 'Change')
  await press('Import another file')

  // The next file says nothing of its currency, but the account is known.
  await drop('dialog .drop', 'paris.csv', ['Date,Description,Amount', '2026-09-02,Metro,-2.50'])
  await shows('amounts land in EUR as written')
  await press('Choose another')
})

test('one click turns the signs, and the preview shows it', async () => {
  // The amount has no sign, so it is first read as money in, +$20.00, and after the swap as money
  // out.
  await drop('dialog .drop', 'activity.csv', ['Date,Description,Amount', '2026-09-02,Zorba,20.00'])
  await shows('+$20.00')
  await press('Swap money in and money out')
  await shows('Amounts without a minus are read as money out.')
  await shows('−$20.00')
  await press('Choose another')
})

test('the preview begins with who was paid, where the bank writes first how', async () => {
  // The payee stands last in the bank's text, and the preview moves it to the front.
  const line = '2026-09-02,DEBIT CARD PURCHASE ZORBA,-20.00'
  await drop('dialog .drop', 'activity.csv', ['Date,Description,Amount', line])
  await shows('ZORBA · DEBIT CARD PURCHASE')
  await press('Choose another')
})

test('amounts of another column are asked about anew', async () => {
  await drop('dialog .drop', 'museum.csv', [
    'Date,Description,Amount,Billed',
    '2026-09-02,Louvre,€22.00,$25.80',
  ])
  // This answer belongs to the euro amounts of the Amount column, and must not outlive the change
  // of column below.
  await press('Keep this account in EUR')
  await shows('This account will be in EUR')
  await press('Pick columns by hand')
  await page.focus('[aria-label="Amount column"]')
  // Enter opens the list, ArrowDown goes one column on, from Amount to Billed, and Enter picks it.
  for (const key of ['Enter', 'ArrowDown', 'Enter'] as const) await page.keyboard.press(key)
  await shows('25.80')
  await shows('Amounts land in')
  // `$` looks once without waiting, so the new wording has to be on screen before the old one can
  // be said to be gone.
  equal(await page.$('::-p-text(will be in EUR)'), null)
  await press('Choose another')
})

test('a file is corrected and imported by keyboard, and what was shown is what is written', async () => {
  // The two date columns differ, so the preview shows which is in use: Date gives Sep 1 and 2,
  // Posted on gives Sep 3 and 25.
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
  // The first row is the metro ride of the paris file from the first test. The amounts are still
  // positive, although the account is now named a credit card.
  deepEqual(ledgerRows().slice(1), [
    { account: 'harbor Credit Card', date: '2026-09-03', amount: 41.07 },
    { account: 'harbor Credit Card', date: '2026-09-25', amount: 9 },
  ])
  // Done has the focus, so Enter alone closes the dialog.
  await page.keyboard.press('Enter')
  await page.waitForSelector('dialog', { hidden: true })
})

test('files that are dropped together come one after another, and the same rows again go where they are', async () => {
  const rows = ['Date,Description,Amount', '2026-09-01,Metro,-2.50', '2026-09-02,Cafe,-3.00']
  const accountName = () => page.evaluate("document.querySelector('.labelled > input').value")
  await press('Import')
  await page.waitForSelector('dialog .drop')
  // The files are taken in the order of these keys: the first opens and the other two wait. The
  // one in the middle holds control characters instead of text, and must not stop the one after
  // it.
  await dropAll('dialog .drop', {
    'daily.csv': rows,
    'photo.csv': ['\0\x01\x02\0'.repeat(50)],
    'daily (1).csv': rows,
  })
  // Three clicks select the whole suggested name, so that typing replaces it.
  await page.locator('.labelled > input').click({ count: 3 })
  await page.keyboard.type('Blue card')
  await press('Import 2 transactions')
  await shows('2 more files are waiting.')
  await press('Import another file')
  await shows('Orvel cannot read photo.csv.')
  await shows('1 more file is waiting.')
  await press('Open the next one')
  await shows('2 of 2 rows are in this account already.')
  // The name comes from the account that already holds these rows, not from the file name "daily
  // (1)".
  equal(await accountName(), 'Blue card')
  await press('Import again')
  await shows('2 rows were already in Blue card and are not added again.')
  await press('Import another file')

  // What was typed held for that file only.
  await drop('dialog .drop', 'visa.csv', [rows[0], '2026-09-08,Metro,-2.50'])
  await shows('visa.csv')
  equal(await accountName(), 'visa')
  await press('Cancel')
  await page.waitForSelector('dialog', { hidden: true })
})

test('what cannot be read is told, and a file dropped beside the zone changes nothing', async () => {
  await press('Import')
  await press('Choose a file')
  await shows('There is no file dialog here.')
  await drop('dialog .drop', 'photo.csv', ['\0\x01\x02\0'.repeat(50)])
  await shows('Orvel cannot read photo.csv.')
  // The page takes the event, so the browser does not open the file, but the dialog goes on
  // showing the earlier failure.
  equal(await drop('.sheetHead', 'harbor.csv', ['Date,Description,Amount', '2026-09-01,Metro,-2.50']), true)
  await shows('Orvel cannot read photo.csv.')
  // One row from paris, two from harbor and two from daily: neither the repeated file nor the
  // stray drop added any.
  equal(ledgerRows().length, 5)
})

test('of two categories with one name, rows land in the one that was picked', async () => {
  const { id: parentId } = createCategory({ name: 'Car' })
  const { id } = createCategory({ name: 'Insurance', parentId })
  await drop('dialog .drop', 'policies.csv', [
    'Date,Description,Amount,Category',
    '2026-09-04,Harbor Mutual,-80.00,Insurance',
  ])
  await page.locator('[aria-label="Category for Insurance"]').click()
  // Reading the options below does not wait, so the list must be open first.
  await page.locator('[role="option"] ::-p-text(Insurance)').wait()
  const names = (await page.evaluate(
    "[...document.querySelectorAll('[role=option]')].map((option) => option.textContent)",
  )) as string[]
  // Both lookups go in document order, so the index found among the texts also fits the elements.
  // The last exact match is the Insurance created under Car.
  await (await page.$$('[role="option"]'))[names.lastIndexOf('Insurance')].click()
  await press('Import 1 transaction')
  await shows('1 transaction added')
  // The highest id is the row just imported, and pluck gives its bare category id to compare.
  equal(ledgerDb().prepare('SELECT category_id FROM transactions ORDER BY id DESC').pluck().get(), id)
})
