/*
 * Drives the spending screen in a browser page, over a ledger filled with the sample and a day
 * held at September 19. The tests share one app and run in order: the target typed in the first is
 * what the second must leave alone. What the window shows is checked against what the ledger has
 * stored where a plan is saved, so a message alone does not pass.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { after, before, test } from 'node:test'
import type { KeyInput, Page } from 'puppeteer-core'
import { budgetLines, budgetOfMonth } from '../../../../src/budget/figures/plan-lines.ts'
import { ledgerDb } from '../../../../src/budget/ledger/ledger-file.ts'
import { ledgerMethods } from '../../../../src/main/ledger-methods.ts'
import { startTestApp } from '../../../app.ts'

process.env.ORVEL_TODAY = '2026-09-19'
let app: Awaited<ReturnType<typeof startTestApp>>
let page: Page

before(async () => {
  app = await startTestApp()
  // The comma as decimal sign and the dot between thousands, which the tests type and look for,
  // come from this region.
  ledgerMethods.setRegion('DE')
  ledgerMethods.importSample()
  page = await app.page()
  await page.reload()
  await shows('September · day 19 of 30')
})
after(() => app.quit())

const press = (text: string) => page.locator(`:is(button, [role="option"]) ::-p-text(${text})`).click()
const shows = (text: string) => page.waitForSelector(`::-p-text(${text})`)
const isClosed = () => page.waitForSelector('dialog', { hidden: true })
const read = (expression: string) => page.evaluate(expression)
async function keys(...names: KeyInput[]) {
  for (const name of names) await page.keyboard.press(name)
}
/** What is planned for September, as it is stored. */
const targets = () =>
  budgetLines(budgetOfMonth('2026-09')?.id ?? 0).map((line) => [line.planned_amount, line.rollover_enabled])

test('a target is typed as the country writes it, kept when it cannot be saved, and written once', async () => {
  // The trigger makes the ledger itself refuse the new line, so the failure has to travel all the
  // way to the dialog. It must be dropped before the second try.
  ledgerDb().exec(
    "CREATE TRIGGER refuse BEFORE INSERT ON budget_categories BEGIN SELECT RAISE(ABORT, 'Not this time.'); END",
  )
  await press('Set target')
  await shows('Target for Housing')
  await page.keyboard.type('2.200,50')
  // Tab leaves the amount, Space turns on the rollover, and Enter saves. The 1 in the stored line
  // further down is that switch.
  await keys('Tab', 'Space', 'Enter')
  await shows('Orvel Local could not do this.')
  deepEqual([await read("document.querySelector('dialog input').value"), targets()], ['2.200,50', []])
  ledgerDb().exec('DROP TRIGGER refuse')
  // Two clicks in a row must still leave one line, which the comparison with the whole list
  // proves.
  await page.locator('dialog ::-p-text(Save target)').click({ count: 2 })
  await isClosed()
  deepEqual(targets(), [[2200.5, 1]])
  // Only the rent is planned: the rest of the month is not held against it.
  await shows('left of 2.200,50')
})

test('the tools plan a whole month, one at a time, and say what came of it', async () => {
  const apply = () => read("document.querySelector('.planTools li button').disabled")
  await press('Plan tools')
  equal(await apply(), true)
  // Two Tabs reach the income field. The tool's button stays disabled until an income is there,
  // and 3.000 is three thousand here.
  await keys('Tab', 'Tab')
  await page.keyboard.type('3.000')
  equal(await apply(), false)
  await keys('Enter')
  await shows('Income for September 2026 saved.')
  equal(budgetOfMonth('2026-09')?.total_income, 3000)

  // The target that was set by hand stays.
  await page.locator('.planTools li button').click({ count: 2 })
  await shows('50 / 30 / 20: wrote ')
  deepEqual(
    targets().filter(([amount]) => amount === 2200.5),
    [[2200.5, 1]],
  )
  await keys('Escape')
  await isClosed()
})

test('the days are read one after the other by keyboard', async () => {
  /** What is read out, without the amounts. */
  const told = () => read("document.querySelector('[aria-live]').textContent.replace(/: [\\d.,]+\\s€/g, '')")
  // The chart stands before this button.
  await page.focus('.planAndCash .link')
  await page.keyboard.down('Shift')
  await keys('Tab')
  await page.keyboard.up('Shift')
  equal(await told(), 'Sep 19. September so far. August by Sep 19')
  await keys('ArrowLeft')
  equal(await told(), 'Sep 18. September by Sep 18. August by Sep 18')
  // Day 1 is the lower bound: another step to the left stays there.
  await keys('Home', 'ArrowLeft')
  equal(await told(), 'Sep 1. September by Sep 1. August by Sep 1')
  // September 30 lies after today, so just August has a sum to read out.
  await keys('End')
  equal(await told(), 'Sep 30. August by Sep 30')
  await keys('Escape')
  equal(await told(), '')
})

test('a group stays open from month to month, and what is in it leads to the rows behind its figure', async () => {
  await page.locator('[aria-label="Show subcategories"]').click()
  await page.locator('[aria-label="Previous month"]').click()
  await shows('August 2026')
  await page.waitForSelector('[aria-label="Hide subcategories"]')
  // The whole row is the button.
  const figure = await page.waitForSelector('.subcategory > .figure')
  const spent = await read("document.querySelector('.subcategory > .figure:nth-last-child(2)').textContent")
  const { x, y } = (await figure!.boundingBox())!
  await page.mouse.click(x + 5, y + 5)
  await page.waitForSelector('h1 ::-p-text(Transactions)')
  // The list must add up to the very figure that was clicked, so both sides have to choose the
  // same rows.
  await shows(`${spent} out`)
  await press('Show all categories')
  await page.waitForSelector('.rows .pos')
})
