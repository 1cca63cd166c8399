/*
 * Walks through the months of 2026 in a running app and checks which one is on screen after files
 * are imported, bank rows arrive or cash is noted. The day comes from ORVEL_TODAY and moves on
 * through begin(), and a single CSV path is rewritten for each import. Ledger, day and month on
 * screen pass from test to test, so the order matters and the expected totals add up over the
 * whole walk.
 */
import { fail } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { after, before, test } from 'node:test'
import type { Page } from 'puppeteer-core'
import { insertTransaction } from '../../src/budget/ledger/transaction-changes.ts'
import { dayTicker } from '../../src/main/day-ticker.ts'
import { ledgerChangedOutside } from '../../src/main/ledger-line.ts'
import { startTestApp } from '../app.ts'
import { temporaryFolder } from '../temporary-folder.ts'

// One walk through a few months. Each test goes on where the one before it ended.

process.env.ORVEL_TODAY = '2026-08-03'
const file = path.join(temporaryFolder(), 'everyday.csv')
let app: Awaited<ReturnType<typeof startTestApp>>
let page: Page

before(async () => {
  // Every pick gives the same path, so importMonth only has to change what the file holds.
  app = await startTestApp({ pickFile: async () => file })
  page = await app.page()
  await page.waitForSelector('.firstRun')
})
after(() => app.quit())

const press = (text: string) => page.locator(`:is(button, [role="option"]) ::-p-text(${text})`).click()
/**
 * A failed wait is turned into a message that names the missing text.
 */
const shows = (text: string) =>
  page.waitForSelector(`::-p-text(${text})`).catch(() => fail(`The window does not say "${text}".`))
const isOn = (month: string) =>
  page
    .waitForSelector(`.stepper [role="combobox"] ::-p-text(${month})`)
    .catch(() => fail(`${month} is not on screen.`))
const step = (way: 'Previous' | 'Next') => page.locator(`[aria-label="${way} month"]`).click()

/** Begins a day while the window is open. */
function begin(today: string) {
  process.env.ORVEL_TODAY = today
  dayTicker.tick()
}

/** Writes a bank's file of one month, and imports it up to the last step. */
async function importMonth(month: string) {
  // Each month costs 4.20 + 900 = 904.20, which the plan made from the average relies on later.
  fs.writeFileSync(file, `Date,Description,Amount\n${month}-07,Corner Bakery,-4.20\n${month}-28,Rent,-900\n`)
  await press('Import')
  await page.locator('dialog .drop button').click()
  await page.locator('dialog button:enabled ::-p-text(Import 2 transactions)').click()
  // The dialog is left open here, so callers can check the month behind it before they close it or
  // follow its link.
  await shows('2 transactions added')
}

async function done() {
  await press('Done')
  await page.waitForSelector('dialog', { hidden: true })
}

test('the first page asks for the file at once', async () => {
  fs.writeFileSync(file, 'Date,Description,Amount\n2026-05-07,Corner Bakery,-4.20\n')
  // The wait has to begin before the click that opens the chooser, or the chooser would be missed.
  const chooser = page.waitForFileChooser()
  await press('Choose a file')
  await (await chooser).accept([file])
  await press('Import 1 transaction')
  await shows('1 transaction added')
  await done()
  await isOn('May 2026')
})

test('the month on screen goes on to where the new rows are', async () => {
  await importMonth('2026-06')
  await done()
  await isOn('June 2026')
  // Who has looked around and is back has chosen no other month.
  await step('Previous')
  await isOn('May 2026')
  await step('Next')
  await importMonth('2026-07')
  await isOn('July 2026')
  await done()
})

test('it stays where the person has turned to, or when the rows are older, and the import leads to them', async () => {
  // August is the running month and can be opened although it has no rows yet.
  await step('Next')
  await importMonth('2026-04')
  await isOn('August 2026')
  await press('Show April 2026')
  await isOn('April 2026')
  // April is on screen, not the newest month, so the rows of August do not move it.
  await importMonth('2026-08')
  await isOn('April 2026')
  await press('Show August 2026')
  await isOn('August 2026')
})

test('a month that begins while the window is open can be opened and planned before it has rows', async () => {
  begin('2026-09-02')
  // The step to September becomes possible only once the page has heard of the new day.
  await page.waitForSelector('[aria-label="Next month"]:not([aria-disabled="true"])')
  await isOn('August 2026')
  await step('Next')
  await shows('September · day 2 of 30')
  await press('Set up a plan')
  await press('Use my three-month average')
  await press('Close')
  // June, July and August each came to $904.20, so their average is the same.
  await shows('of $904.20 planned')
  await page.reload()
  await isOn('September 2026')
})

test('rows that come from a linked bank lead on from the newest month alone', async () => {
  const addRow = (month: string) =>
    insertTransaction({ date: `${month}-01`, name: 'Metro', amount: -3, account: 'Linked', source: 'plaid' })
  await step('Previous')
  await isOn('August 2026')
  addRow('2026-09')
  // The row was written straight into the ledger, so the window has to be told of it.
  ledgerChangedOutside()
  await isOn('September 2026')
  // With September now the newest, August is an older month the person turned to, and October must
  // not pull the view along.
  await step('Previous')
  await isOn('August 2026')
  begin('2026-10-01')
  addRow('2026-10')
  ledgerChangedOutside()
  // One row for May, two each for April, June, July and August, and two linked ones make 11.
  // Seeing them proves the page has the new row before the month is checked.
  await shows('11 transactions')
  await isOn('August 2026')
})

async function noteCash(name: string) {
  await press('Add')
  // Typed without choosing a field, so the dialog must have put the focus on the name.
  await page.keyboard.type(name)
  await page.locator('dialog [inputmode="decimal"]').fill('12.50')
  await press('Add it')
}

test('cash noted while an older month is on screen is of today, and the list leads to it', async () => {
  await step('Previous')
  await press('Transactions')
  await isOn('July 2026')
  await noteCash('Kiosk')
  // The date is the day begun in the test before, not one in July, the month on screen.
  await shows('Added: Kiosk, −$12.50, on Oct 1, 2026.')
  await isOn('July 2026')
  await press('Show it')
  await isOn('October 2026')
  await page.waitForSelector('.row.added ::-p-text(Kiosk)')
})

test('a month with nothing but cash in it is left for the file of the month before', async () => {
  begin('2026-11-02')
  await noteCash('Market')
  await isOn('November 2026')
  // November holds only cash, so it does not count as the newest month here, and the view goes
  // back to October with its file.
  await importMonth('2026-10')
  await done()
  await isOn('October 2026')
  // Who looks at the last month with a file goes on with the next one.
  await step('Next')
  await step('Previous')
  await importMonth('2026-11')
  await done()
  await isOn('November 2026')
})
