/*
 * Walks through the whole app as its user would: sample data, a plan, review, a split, goals and
 * forecast, then an export, a fresh start and an import. The tests share one app, one page and one
 * ledger, so they need their order, and amounts expected late follow from changes made early. The
 * app's day is set through an environment variable that moves on during the walk. Functions given
 * at the start answer for the file dialogs.
 */
import { deepEqual, equal, fail } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { after, before, test } from 'node:test'
import type { Page } from 'puppeteer-core'
import { startTestApp } from '../app.ts'
import { temporaryFolder } from '../temporary-folder.ts'

// One walk from the empty window to the empty window. Each test goes on where the one before it ended.

process.env.ORVEL_TODAY = '2026-10-01'
const exported = path.join(temporaryFolder(), 'ledger.csv')
/**
 * Read anew at each export, so a test can change the place while the app runs.
 */
let savePath = exported
const ownFile = path.join(temporaryFolder(), 'march.csv')
let app: Awaited<ReturnType<typeof startTestApp>>
let page: Page

before(async () => {
  app = await startTestApp({ pickSavePath: async () => savePath, pickFile: async () => ownFile })
  page = await app.page()
  await page.waitForSelector('.firstRun')
})
after(() => app.quit())

/**
 * The locator waits until such a button or option is there and can be clicked, so steps can follow
 * each other without waits between them.
 */
const press = (text: string) => page.locator(`:is(button, [role="option"]) ::-p-text(${text})`).click()
const isClosed = () => page.waitForSelector('dialog', { hidden: true })
/**
 * The type of the value is only claimed by the caller, not checked.
 */
const read = <Value>(expression: string) => page.evaluate(expression) as Promise<Value>

/** Waits until the window says all of this, whatever parts it is drawn of. */
async function says(...texts: string[]) {
  // Gives the texts that are still missing. It is used twice: to wait until there are none, and
  // after a timeout to name them in the failure. Runs of white space count as one space, so texts
  // of neighbouring cells can be asked for as one.
  const missing = `((written) => ${JSON.stringify(texts)}.filter((text) => !written.includes(text)))(
    document.body.innerText.replace(/\\s+/g, ' '))`
  await page
    .waitForFunction(`${missing}.length === 0`)
    .catch(async () => fail(`The window does not say "${(await read<string[]>(missing)).join('", "')}".`))
}

/** Goes to a screen and reads it. */
async function sees(screen: string, ...texts: string[]) {
  await page.locator(`nav ::-p-text(${screen})`).click()
  // On the screen before it, the same words can lead elsewhere.
  await page.waitForSelector(`nav [aria-current] ::-p-text(${screen})`)
  await says(...texts)
}

/** Holds Tab down until the control of this name has the focus. */
async function tabTo(name: string) {
  // Without this wait, the steps could run out before the control is drawn.
  await page.waitForSelector(`[aria-label^="${name}"], button ::-p-text(${name})`)
  const focused = "document.activeElement.ariaLabel ?? document.activeElement.innerText ?? ''"
  // The limit ends the walk when the focus only goes round without meeting the name. The name need
  // only be the beginning of the label or text.
  for (let steps = 0; steps < 60; steps++) {
    await page.keyboard.down('Tab')
    if ((await read<string>(focused)).startsWith(name)) return page.keyboard.up('Tab')
  }
  fail(`Tab does not lead to "${name}".`)
}

async function byKeys(...steps: string[]) {
  for (const name of steps) {
    await tabTo(name)
    await page.keyboard.press('Enter')
  }
}

/** In a category picker that has the focus. */
async function file(category: string) {
  // The first Enter opens the picker, typing narrows it, and the second Enter picks the
  // highlighted match.
  await page.keyboard.press('Enter')
  await page.keyboard.type(category)
  await page.keyboard.press('Enter')
}

test('the sample becomes a plan', async () => {
  // The sample ends in the month in which it comes.
  process.env.ORVEL_TODAY = '2026-09-30'
  await press('Or try the sample data')
  await says('September 2026', '$5,513.65 spent')
  // The day moves on before the plan is made, so September is now a month that has ended.
  process.env.ORVEL_TODAY = '2026-10-01'
  await press('Set up a plan')
  await press('Use my three-month average')
  await says('Set 16 targets from your own history.', '$5,513.65 of $6,807.58 planned')
  await press('Close')
  // The offer of a plan has gone. The focus stays near it.
  equal(await read('document.activeElement.className'), 'pageBody')
  // This is the target of Food & Dining. With 1,500.00 in its place the plan shrinks by 674.11,
  // from 6,807.58 to 6,133.47.
  await press('$2,174.11')
  await page.keyboard.type('1500')
  await press('Save target')
  await says('$5,513.65 of $6,133.47 planned', 'Food & Dining $1,500.00 $1,790.38 −$290.38')
  await sees('Analysis', 'Spent $5,513.65', 'Planned $6,133.47 $619.82 left')
})

test('what needs review is filed by keyboard, and a rule takes in the past', async () => {
  await byKeys('8 need review')
  await tabTo('Category')
  await file('streaming')
  await says('7 to go.', '3 more from Appgrove.com are waiting.')
  // The rule also files the three that were waiting, so 7 to go become 4. The second rule below
  // takes the last 3 in the same way.
  await byKeys('File and remember for Appgrove.com', 'Save rule')
  await says('4 to go.')
  await tabTo('Category')
  await file('account transfer')
  await says('3 to go.', '3 more from Venmo Payment are waiting.')
  await byKeys('File and remember for Venmo Payment', 'Save rule')
  await says('0 transactions')
  await byKeys('Spending')
  // The month is 440.00 lower than the 5,513.65 before the review, since what is filed as an
  // account transfer no longer counts as spent.
  await says('$5,073.65 of', 'Entertainment $27.48 $30.47 −$2.99', 'Other $389.66 $0.00 $389.66')
  await byKeys('Categories', 'Rules')
  await says('Appgrove.com goes to Streaming')
})

test('a purchase is split, another hidden and brought back, and every screen says the same', async () => {
  await sees('Transactions', '30 transactions')
  await page.locator('[aria-label="Select Costco"]').click()
  await press('Split')
  await press('Choose a category')
  await press('Home Goods')
  // Together the two parts make the 580.41 of the purchase.
  await page.locator('.parts input').fill('480.41')
  await page.locator('.parts > :last-child input').fill('100')
  await press('Split it')
  await isClosed()
  await page.locator('[aria-label="Select Spotify"]').click()
  await press('Hide')

  // The split moves 100.00 from Food & Dining to Shopping and leaves the total alone. Hiding
  // Spotify takes 11.99 off it, from 5,073.65 to 5,061.66.
  await sees(
    'Spending',
    '$5,061.66 of $6,133.47 planned',
    'Food & Dining $1,500.00 $1,690.38 −$190.38',
    'Shopping $1,191.89 $637.86 $554.03',
  )
  await sees('Analysis', 'Spent $5,061.66')
  await press('Money flow')
  await says('Groceries $1,291.65', 'Home Goods $100.00', 'Streaming $18.48')
  await sees('Categories')
  // The chat may offer a question about it, too.
  await page.locator('table button ::-p-text(Food & Dining)').click()
  await page.locator('tr:has([aria-current]) [aria-label="Expand"]').click()
  await page.locator('table button ::-p-text(Groceries)').click()
  await says('Spent $1,291.65 $264.62 left')

  await sees('Transactions')
  await press('Hidden')
  await page.locator('[aria-label="Select Spotify"]').click()
  await press('Restore')
  // The 11.99 are back, and the total is what it was before the split.
  await sees('Spending', '$5,073.65 of $6,133.47 planned')
})

test('a goal, another month and the forecast, by keyboard', async () => {
  await byKeys('Habits', 'New goal')
  // Each Tab leads to the next field, and the last one to the control that Enter then presses.
  // With 300 of 1,200 saved, 900 are left to go.
  for (const entry of ['Bike', '1200', '300']) {
    await page.keyboard.type(entry)
    await page.keyboard.press('Tab')
  }
  await page.keyboard.press('Enter')
  await says('Bike $900 to go.')
  await byKeys('Spending')
  // Leaves the pointer on a spot with its tip open, so that the change of month has a tip to
  // close.
  await page.locator('.spot').hover()
  await page.waitForSelector('.tip')
  await byKeys('Previous month')
  await says('$7,691.06 spent', 'Entertainment Set target $30.47')
  // The pointer still rests where the other month was.
  await page.waitForSelector('.tip', { hidden: true })
  await byKeys('Analysis', 'Forecast')
  await says('Oct 2 Hudson Property Mgmt monthly $2,150.00', 'Share of income kept 30%')
  await tabTo('Dot chart')
  // Home goes to the first dot and two steps lead to September, whose 5,073.65 is told in whole
  // dollars.
  for (const key of ['Home', 'ArrowRight', 'ArrowRight'] as const) await page.keyboard.press(key)
  await says('Sep $5,074')
})

test('after months without an import, the forecast does not take silence for thrift', async () => {
  // Three months have passed since the sample ended. The reload makes the page ask again under the
  // new day.
  process.env.ORVEL_TODAY = '2026-12-31'
  await page.reload()
  await sees('Analysis', 'Made-up sample data')
  await press('Forecast')
  // As it was in October.
  await says('Share of income kept 30%')
  await sees('Habits', 'balance of Sep 30, 2026')
})

test('the export holds what was changed, and the ledger starts fresh', async () => {
  await press('Data & export')
  await says('Saved as')
  // This path lies beneath the exported file, as if that were a folder, so writing there has to
  // fail.
  savePath = path.join(exported, 'no-folder.csv')
  await press('Data & export')
  await says('could not be written')
  // The message of the first export has to go, or the failed one would look saved.
  equal(await read("document.body.innerText.includes('Saved as')"), false)
  await press('Start fresh')
  await press('Delete everything')
  await says('Your money, on your machine.', '0 transactions')
  // The file of the first export is read only now, so it also shows that deleting the ledger
  // leaves it in place.
  const rows = fs.readFileSync(exported, 'utf8').split('\n')
  // Cutting at commas suits only rows with no comma inside a field. Six characters of the split
  // mark are enough to tell a parent from its parts. The Appgrove rows of June and September both
  // carry Streaming, so the rule reached into the past.
  deepEqual(
    rows
      .filter((row) => /^2026-09-05,COSTCO|^2026-0[69]-..,APPGROVE|,IKEA/.test(row))
      .map((row) => row.split(','))
      .map(([date, , , amount, category, , , , , , , split]) => [date, amount, category, split.slice(0, 6)]),
    [
      ['2026-09-09', '-2.99', 'Streaming', ''],
      ['2026-09-05', '-580.41', '', 'parent'],
      ['2026-09-05', '-480.41', 'Groceries', 'part:1'],
      ['2026-09-05', '-100', 'Home Goods', 'part:1'],
      ['2026-08-08', '-1848.52', 'Home Goods', ''],
      ['2026-06-09', '-2.99', 'Streaming', ''],
    ],
  )
})

test('a file of one’s own takes the place of the sample, and its month shows', async () => {
  await press('Or try the sample data')
  await press('Transactions')
  // Another month is on screen before the import, so the window has to move to March by itself.
  await byKeys('Previous month')
  // The start of the app handed over only the path, so it is enough to write the file before it is
  // chosen.
  fs.writeFileSync(ownFile, 'Date,Description,Amount\n2026-03-05,Corner Bakery,-4.20\n')
  await press('Import')
  await press('Choose a file')
  await press('Import 1 transaction')
  await says('The sample data is gone.')
  await press('Done')
  await isClosed()
  await sees('Spending', 'March 2026', '$4.20 spent')
  equal(await read("document.body.innerText.includes('sample data')"), false)
})
