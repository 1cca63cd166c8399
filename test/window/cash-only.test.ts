/*
 * Plays one person's use of the window without a bank: noting cash, filing it, hiding it, then
 * saving and importing a file through the browser. The tests share one page and one ledger, so
 * each relies on the rows and the view that the one before it left. Results are read from the
 * window and, where the stored values matter, straight from the ledger.
 */
import { deepEqual, equal, fail } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { after, before, test } from 'node:test'
import type { Page } from 'puppeteer-core'
import { ledgerDb } from '../../src/budget/ledger/ledger-file.ts'
import { startTestApp } from '../app.ts'
import { temporaryFolder } from '../temporary-folder.ts'

// Someone who only notes cash, on a machine without a file dialog. Each test goes on where the one before it ended.

process.env.ORVEL_TODAY = '2026-11-01'
/**
 * A function rather than a ready promise, since a rejection that nobody handles yet would itself
 * fail the run.
 */
const noDialog = () => Promise.reject(Object.assign(new Error('zenity is missing'), { name: 'NoFileDialog' }))
let app: Awaited<ReturnType<typeof startTestApp>>
let page: Page

before(async () => {
  app = await startTestApp({ pickFile: noDialog, pickSavePath: noDialog })
  page = await app.page()
  await page.waitForSelector('.firstRun')
})
after(() => app.quit())

const press = (text: string) => page.locator(`:is(button, [role="option"]) ::-p-text(${text})`).click()
const says = (text: string) =>
  page.waitForSelector(`::-p-text(${text})`).catch(() => fail(`The window does not say "${text}".`))
/**
 * Nothing is filtered, so hidden rows would show too; `raw` gives each row as an array in the
 * order of the columns.
 */
const rows = () =>
  ledgerDb().prepare('SELECT date, name, amount, needs_review, is_deleted FROM transactions').raw().all()

test('a press beside the button of the drop zone lets choose a file too', async () => {
  // The wait has to begin before the click, or the chooser could open unnoticed.
  const chooser = page.waitForFileChooser()
  await page.locator('.drop > b').click()
  await (await chooser).cancel()
})

test('cash noted in an empty ledger counts, waits, and is filed by confirming its category', async () => {
  await press('Transactions')
  await press('Add')
  await page.locator('dialog input:not([type])').fill('Kiosk')
  await page.locator('dialog [inputmode="decimal"]').fill('12.50')
  await press('Add it')
  await page.waitForSelector('.row')
  // The 12.50 typed without a sign is stored as money spent, and the date is the day set above.
  deepEqual(rows(), [['2026-11-01', 'Kiosk', -12.5, 1, 0]])
  await press('Spending')
  await says('$12.50 spent')

  await press('1 needs review')
  await page.locator('.categoryCell button').click()
  await page.keyboard.press('Enter')
  await page.waitForSelector('nav .place > span', { hidden: true })
  deepEqual(rows(), [['2026-11-01', 'Kiosk', -12.5, 0, 0]])
})

test('a ledger whose last row is hidden shows the way back', async () => {
  await press('All')
  await page.locator('.row [role="checkbox"], .row input').click()
  await press('Hide')
  await page.waitForSelector('.row', { hidden: true })
  await press('Spending')
  await page.waitForSelector('.stepper')
  // The only row is hidden but still there, so the window must not greet the person as if the
  // ledger were new.
  equal(await page.$('.firstRun'), null)
  await press('Transactions')
  await press('Hidden')
  await page.waitForSelector('.row')
})

test('without a file dialog the browser asks for the file, and where to save one', async () => {
  // Replaces the browser's save dialog, which a test could not answer. `saved` is assigned without
  // being declared and so becomes a global, holding the suggested name and then the text.
  await page.evaluate(`showSaveFilePicker = async ({ suggestedName }) => ({
    createWritable: async () => ({ write: async (text) => (saved = [suggestedName, text]), close: async () => {} }),
  })`)
  await press('Data & export')
  await page.waitForFunction('globalThis.saved?.[1].startsWith("Date,")')
  await press('Import')
  const chooser = page.waitForFileChooser()
  await press('Choose a file')
  const file = path.join(temporaryFolder(), 'everyday.csv')
  fs.writeFileSync(file, 'Date,Description,Amount\n2026-10-30,Corner Bakery,-4.20\n')
  await (await chooser).accept([file])
  await press('Import 1 transaction')
  await says('1 transaction added')
})
