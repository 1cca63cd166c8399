/*
 * Drives the analysis screen in a browser page, against an app that holds the sample ledger. The
 * tests share one page and run in order, so the month and the tab that one test leaves open are
 * where the next one begins. The ledger methods are called in this same process, which lets a test
 * swap one of them and see the window react.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { after, before, test } from 'node:test'
import type { KeyInput, Page } from 'puppeteer-core'
import { ledgerMethods } from '../../../../src/main/ledger-methods.ts'
import { startTestApp } from '../../../app.ts'

// Set before the app starts, so that September is a running month with days behind it and days to
// come.
process.env.ORVEL_TODAY = '2026-09-19'
let app: Awaited<ReturnType<typeof startTestApp>>
let page: Page

before(async () => {
  app = await startTestApp()
  ledgerMethods.importSample()
  page = await app.page()
  await page.reload()
  await press('Analysis')
  await shows('Spent to date')
})
after(() => app.quit())

const press = (text: string) => page.locator(`button ::-p-text(${text})`).click()
const shows = (text: string) => page.waitForSelector(`::-p-text(${text})`)
const read = (expression: string) => page.evaluate(expression)
async function keys(...names: KeyInput[]) {
  for (const name of names) await page.keyboard.press(name)
}
/** What the tip says, and what is read out. */
const told = () =>
  read("[document.querySelector('.tip')?.innerText, document.querySelector('.spoken').textContent]")

test('a chart is read by keyboard, day by day, and by pointer', async () => {
  await read("document.querySelector('.tabs > :last-child').focus()")
  await keys('Tab', 'Tab')
  deepEqual(await told(), ['Sep 19\n$105.76', 'Sep 19. $105.76'])
  await keys('ArrowLeft', 'ArrowLeft')
  deepEqual(await told(), ['Sep 17\n$34.94', 'Sep 17. $34.94'])
  // End goes to September 30, and the arrow after it has nowhere further to go, so the last day
  // stays.
  await keys('End', 'ArrowRight')
  deepEqual(await told(), ['Sep 30\nstill to come', 'Sep 30. still to come'])
  await keys('Escape')
  deepEqual(await told(), [null, ''])

  const spots = await page.$$('.spot')
  // The spots count from zero, so the fifth one is September 5. Pointing fills the tip but leaves
  // the spoken text empty.
  await spots[4].hover()
  deepEqual(await told(), ['Sep 5\n$595.90', ''])
  await page.hover('h1')
  deepEqual(await told(), [null, ''])
})

test('the tab stays with another month, whose words are those of a finished one', async () => {
  await press('History')
  await shows('September 2026 is still running.')
  await page.click('[aria-label="Previous month"]')
  await shows('Completed months.')
  equal(await read("document.body.textContent.includes('so far')"), false)
  await press('Insights')
  await shows('Finished at')
})

test('a read that fails says why, and the screen comes back with the next one', async () => {
  // Kept so that the real method can be put back; the tests after this one need it.
  const { analysis } = ledgerMethods
  ledgerMethods.analysis = () => {
    throw new Error('The disk is gone.')
  }
  await page.click('[aria-label="Previous month"]')
  await shows('Could not build the analysis. The disk is gone.')
  equal(await page.$('.tabs'), null)
  ledgerMethods.analysis = analysis
  // August was open, the read of July failed, and one step forward is August again, which is
  // finished.
  await page.click('[aria-label="Next month"]')
  await shows('Finished at')
})

test('a category without a target leads to where it gets one', async () => {
  await press('Set target')
  await shows('Plan tools')
  // Back on the screen, it begins anew.
  await press('Analysis')
  await shows('Biggest merchant')
})
