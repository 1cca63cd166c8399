/*
 * Works through the habits screen in a browser page, set to the German region, and compares what
 * it shows with the goals and accounts in the ledger. The tests share one page and the sample
 * ledger, which is changed once before the page opens: its credit cards lose their balances. The
 * last test gives a card its balance back through the window.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { after, before, test } from 'node:test'
import type { KeyInput, Page } from 'puppeteer-core'
import { listGoals } from '../../../../src/budget/figures/goals.ts'
import { listAccounts } from '../../../../src/budget/ledger/accounts.ts'
import { ledgerDb } from '../../../../src/budget/ledger/ledger-file.ts'
import { ledgerMethods } from '../../../../src/main/ledger-methods.ts'
import { startTestApp } from '../../../app.ts'

// The sample ends in the month in which it comes.
process.env.ORVEL_TODAY = '2026-09-30'
let app: Awaited<ReturnType<typeof startTestApp>>
let page: Page

before(async () => {
  app = await startTestApp()
  // With this region a typed 1.800,50 means 1800.5, which the checks on the ledger rely on.
  ledgerMethods.setRegion('DE')
  ledgerMethods.importSample()
  process.env.ORVEL_TODAY = '2026-10-01'
  // As an import leaves a card whose balance nobody has entered.
  ledgerDb().exec("UPDATE accounts SET has_balance = 0, balance = 0 WHERE kind = 'credit'")
  page = await app.page()
  await page.reload()
  await press('Habits')
  await shows('Contributing measures')
})
after(() => app.quit())

const press = (text: string) => page.locator(`:is(button, [role="option"]) ::-p-text(${text})`).click()
const shows = (text: string) => page.waitForSelector(`::-p-text(${text})`)
const isClosed = () => page.waitForSelector('dialog', { hidden: true })
const focused = () => page.evaluate('document.activeElement.textContent')
async function type(...entries: string[]) {
  // Tab after each entry moves on to the next field, so the entries have to follow the order of
  // the form.
  for (const entry of entries) {
    await page.keyboard.type(entry)
    await page.keyboard.press('Tab')
  }
}
async function keys(...names: KeyInput[]) {
  for (const name of names) await page.keyboard.press(name)
}

test('one measure at a time shows how it is worked out, by keyboard too', async () => {
  const open = () =>
    page.evaluate("[...document.querySelectorAll('[aria-expanded=true]')].map((each) => each.textContent)")
  await press('Debt load')
  deepEqual(await open(), ['Debt load'])
  // Tab reaches the next measure, and opening that one closes Debt load. Enter on an open measure
  // closes it, leaving none.
  await keys('Tab', 'Enter')
  deepEqual(await open(), ['Cash buffer'])
  await shows('per month ≈')
  await keys('Enter')
  deepEqual(await open(), [])
  await keys('Tab', 'Enter')
  await shows('Data depth')
})

test('a goal is written once, keeps what was typed when that fails, and can be deleted', async () => {
  ledgerDb().exec(
    "CREATE TRIGGER refuse BEFORE INSERT ON goals BEGIN SELECT RAISE(ABORT, 'Not this time.'); END",
  )
  await press('New goal')
  // Name, target, saved so far and monthly amount. The date is left out, hence "no date set"
  // later.
  await type('Lisbon in spring', '1.800,50', '600', '120')
  await press('Save')
  await shows('Orvel Local could not do this.')
  ledgerDb().exec('DROP TRIGGER refuse')
  // Nothing is typed again, so the goal can only come from what the sheet kept. Two quick presses
  // must still write one goal.
  await page.locator('dialog ::-p-text(Save)').click({ count: 2 })
  await isClosed()
  await shows('no date set')
  deepEqual(
    listGoals().map((goal) => [
      goal.name,
      goal.target_amount,
      goal.current_amount,
      goal.monthly_contribution,
    ]),
    [['Lisbon in spring', 1800.5, 600, 120]],
  )
  // The focus returns to the button that opened the sheet, so that keyboard users keep their
  // place.
  equal(await focused(), 'New goal')

  await press('Lisbon in spring')
  await press('Delete')
  await isClosed()
  await shows('A goal is a name, an amount and a date.')
  deepEqual(listGoals(true), [])
})

test('a card without a balance is still a card when its balance is set', async () => {
  await press('Set it')
  await shows('What you owe, as a positive number.')
  await page.keyboard.type('1.250,30')
  await keys('Enter')
  await isClosed()
  const [{ kind, balance, credit_limit: limit }] = listAccounts().filter((each) => each.kind === 'credit')
  // The kind and the limit of 7200 come through unchanged, though a balance was the one thing
  // typed.
  deepEqual([kind, balance, limit], ['credit', 1250.3, 7200])
  await shows('1.250,30')
})
