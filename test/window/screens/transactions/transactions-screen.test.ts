/*
 * Drives the transactions screen in a browser page, by mouse and keyboard, over a ledger of seven
 * rows in March 2024 and 1,200 older ones. The tests share one app, one page and one ledger and
 * run in order, so a test relies on the rows that the ones before it left, down to their number.
 * After many of the changes they read the table itself, since a message alone does not prove what
 * was stored.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { after, afterEach, before, test } from 'node:test'
import type { Page } from 'puppeteer-core'
import { categoryIdsByName } from '../../../../src/budget/ledger/category-list.ts'
import { inLedgerTransaction, ledgerDb } from '../../../../src/budget/ledger/ledger-file.ts'
import { insertTransaction, type NewTransaction } from '../../../../src/budget/ledger/transaction-changes.ts'
import { ledgerMethods } from '../../../../src/main/ledger-methods.ts'
import { startTestApp } from '../../../app.ts'
import { resizeWindow } from '../../resize-window.ts'

process.env.ORVEL_TODAY = '2024-03-20'
let app: Awaited<ReturnType<typeof startTestApp>>
let page: Page

/**
 * The day goes into the date without a leading zero, so it needs two digits. What is passed last
 * overrides the account as well.
 */
const march = (day: number, name: string, amount: number, more: Partial<NewTransaction> = {}) =>
  insertTransaction({ date: `2024-03-${day}`, name, amount, account: 'Meridian Card', ...more })

before(async () => {
  app = await startTestApp()
  const groceries = categoryIdsByName().get('Groceries')
  inLedgerTransaction(() => {
    march(19, 'Saltbox Goods', -36.4, { needsReview: true })
    march(18, 'Kiosk 14', -8.9, { needsReview: true })
    march(17, 'Saltbox Goods', -12, { needsReview: true })
    march(16, 'Saltbox Goods', -7.5, { needsReview: true })
    march(15, 'Larkspur Market', -99.99, { categoryId: groceries })
    march(14, 'Daybreak Coffee', -5.25)
    march(13, 'City Garage', -80)
    // One row a day from January 1, 2020, ending in April 2023, so none falls in the month shown
    // first. Metro 210 has a huge amount and stands near the end of the newest 1,000 rows, which
    // the check of the columns relies on.
    for (let day = 0; day < 1200; day++) {
      const date = new Date(Date.UTC(2020, 0, 1 + day)).toISOString().slice(0, 10)
      insertTransaction({
        date,
        name: `Metro ${day}`,
        amount: day === 210 ? -98_765_432 : -1,
        account: 'Cash',
      })
    }
  })
  page = await app.page()
  await page.reload()
  await press('Transactions')
  await shows('7 transactions')
})
after(() => app.quit())
// Clears the trigger even when a test fails halfway, so the later tests can still write.
afterEach(() => ledgerDb().exec('DROP TRIGGER IF EXISTS refuse'))

const press = (text: string) => page.locator(`:is(button, [role="option"]) ::-p-text(${text})`).click()
const shows = (text: string) => page.waitForSelector(`::-p-text(${text})`)
const keys = async (...names: string[]) => {
  for (const name of names) await page.keyboard.press(name as 'Enter')
}
/**
 * Gives back the value of the last statement in the string, so a whole block works too, as in
 * focusedRow. The type is the caller's word and is not checked.
 */
const read = <Value>(expression: string) => page.evaluate(expression) as Promise<Value>
/** The name in the row that has the focus, and whether the focus is in its category picker. */
const focusedRow = () =>
  read(`{
    const { activeElement } = document
    const name = activeElement.closest('tr')?.querySelector('.nameCell span').textContent ?? null
    ;[name, activeElement.getAttribute('role') === 'combobox']
  }`)
const tick = (name: string) => page.locator(`[aria-label="Select ${name}"]`).click()
/**
 * Rows come back as arrays in the order of the columns. Sorted by id, the parts of a split follow
 * their purchase.
 */
const stored = (columns: string, name: string) =>
  ledgerDb().prepare(`SELECT ${columns} FROM transactions WHERE name = ? ORDER BY id`).raw().all(name)
/** From now on the ledger takes no changes of its rows. */
const refuseChanges = () =>
  ledgerDb().exec(`CREATE TRIGGER refuse BEFORE UPDATE ON transactions
    BEGIN SELECT raise(ABORT, 'The ledger is full.'); END`)

test('what needs review is filed by keyboard, row after row, and a merchant at once', async () => {
  // Three rows are Saltbox Goods and one is Kiosk 14. By merchant the kiosk comes first, so it is
  // the row filed under Parking.
  await press('4 need review')
  await shows('4 transactions, grouped by merchant')
  // However narrow the window is, what is said of a row takes nothing from its name.
  await resizeWindow(page, { width: 860, height: 700 })
  const names = "[...document.querySelectorAll('.payee > span')]"
  // Text that is cut off is wider inside than its box, so equal widths mean the names show in
  // full.
  equal(await read(`${names}.every(({ scrollWidth, clientWidth }) => scrollWidth === clientWidth)`), true)
  await resizeWindow(page, null)
  await page.focus('.row [role=combobox]')
  await keys('Enter')
  await page.keyboard.type('parking')
  await keys('Enter')
  // The row has left the list, and the next one is ready to be filed.
  await shows('3 transactions, grouped by merchant')
  deepEqual(await focusedRow(), ['Saltbox Goods', true])
  await keys('Enter')
  await page.keyboard.type('home goods')
  await keys('Enter')
  await shows('2 more from Saltbox Goods are waiting.')
  await press('File them as Home Goods')
  await shows('Nothing matches.')
  const homeGoods = categoryIdsByName().get('Home Goods')
  deepEqual(stored('category_id, needs_review', 'Saltbox Goods'), Array(3).fill([homeGoods, 0]))
  // Back to the view of all rows, where the next test takes the first one, the Saltbox Goods
  // purchase of March 19.
  await press('All')
})

test('a category is remembered for a merchant, and the row then leads to its rule', async () => {
  const open = () => page.locator('tbody > :first-child .iconButton').click()
  await open()
  await page.locator('dialog [role=combobox]').click()
  await page.keyboard.type('parking')
  await keys('Enter')
  await page.locator('dialog .choice ::-p-text(Remember this for Saltbox Goods.)').click()
  await shows('Matches 3 past transactions.')
  await press('Save')
  await page.waitForSelector('dialog', { hidden: true })
  const parking = categoryIdsByName().get('Parking')
  deepEqual(stored('category_id', 'Saltbox Goods').flat(), [parking, parking, parking])

  await open()
  await shows('Category set by the rule Saltbox Goods.')
  await press('Edit rule')
  await shows('Matches Saltbox Goods')
  await keys('Escape', 'Escape')
  await page.waitForSelector('dialog', { hidden: true })
})

test('a row shows its category once that is archived', async () => {
  // The id is looked up by name for each call, so the names must include archived categories, or
  // the second call would have no id.
  const archive = (isArchived: boolean) =>
    ledgerMethods.updateCategory(categoryIdsByName().get('Parking')!, { isArchived })
  archive(true)
  await page.reload()
  await press('Transactions')
  await page.locator('[aria-label="Edit Saltbox Goods"]').click()
  await page.waitForSelector('dialog [role=combobox] ::-p-text(Parking)')
  await keys('Escape')
  // Later tests file rows under Parking, which has to be on offer again.
  archive(false)
})

test('what the ledger refuses is said, and nothing typed is lost', async () => {
  refuseChanges()
  await page.locator('tr ::-p-text(Daybreak Coffee)').click()
  await page.locator('[aria-label="Edit Daybreak Coffee"]').click()
  await page.locator('dialog [placeholder=optional]').fill('with Ada')
  await keys('Enter')
  await page.waitForSelector('dialog [role=alert] ::-p-text(Orvel Local could not do this.)')
  equal(await read("document.querySelector('dialog [placeholder=optional]').value"), 'with Ada')
  ledgerDb().exec('DROP TRIGGER refuse')
  await press('Save')
  await page.waitForSelector('dialog', { hidden: true })
  deepEqual(stored('notes', 'Daybreak Coffee'), [['with Ada']])

  refuseChanges()
  await page.locator('[aria-label="Edit Larkspur Market"]').hover()
  await page.locator('.row:has([aria-label="Edit Larkspur Market"]) [role=combobox]').click()
  await page.keyboard.type('parking')
  await keys('Enter')
  await page.waitForSelector('[role=alert] ::-p-text(Orvel Local could not do this.)')
  // The choice that was refused is taken back: the row shows the category it had.
  await page.waitForSelector('.row:has([aria-label="Edit Larkspur Market"]) ::-p-text(Groceries)')
  await press('Dismiss')
})

test('a purchase is split once its parts add up and have categories, and made whole again', async () => {
  await tick('Larkspur Market')
  await press('Split')
  await shows('The parts add up to $99.99.')
  const amounts = () => read("[...document.querySelectorAll('.parts input')].map((field) => field.value)")
  deepEqual(await amounts(), ['50', '49.99'])
  // 60 and 49.99 make 109.99, which is 10.00 over. With 40 they fall 10.00 short, and the part
  // added next starts with that.
  await page.locator('.parts input').fill('60')
  await shows('$10.00 too much.')
  await page.locator('.parts input').fill('40')
  await press('Add another part')
  await shows('The parts add up to $99.99.')
  deepEqual(await amounts(), ['40', '49.99', '10'])
  // The first part needs no choice here. The two others have no category yet, and saving stays
  // disabled until both are filed.
  for (const place of [2, 3]) {
    await page.waitForSelector('.actions > .primary:disabled')
    await page.locator(`.parts > :nth-child(${place}) [role=combobox]`).click()
    await page.keyboard.type('parking')
    await keys('Enter')
  }
  await page.locator('.actions > .primary:enabled').click({ count: 2 })
  await page.waitForSelector('dialog', { hidden: true })
  await shows('9 transactions')
  // The purchase stays stored ahead of its three parts but is no longer listed: 7 less 1 plus 3
  // makes the 9 shown.
  deepEqual(stored('amount', 'Larkspur Market').flat(), [-99.99, -40, -49.99, -10])

  await tick('Larkspur Market')
  await press('Edit')
  await press('Unsplit')
  await shows('7 transactions')
})

test('rows are hidden and brought back, and deleted only after a question', async () => {
  await tick('City Garage')
  await tick('Kiosk 14')
  await press('Hide')
  await shows('2 hidden.')
  await shows('5 transactions')
  await press('Undo')
  await shows('7 transactions')

  await tick('City Garage')
  await press('Delete')
  await shows('Delete 1 transaction for good?')
  // Another selection is another question.
  await tick('Kiosk 14')
  await shows('2 selected')
  await tick('Kiosk 14')
  // Asked again, the question takes Enter as a no: nothing is deleted, and the next Enter opens it
  // once more.
  await press('Delete')
  await keys('Enter')
  // By keyboard the question leads back to where it was asked.
  equal(await read('document.activeElement.textContent'), 'Delete')
  await keys('Enter')
  await press('Delete for good')
  await shows('1 transaction deleted.')
  deepEqual(stored('id', 'City Garage'), [])
  await press('Dismiss')
})

test('cash is added by keyboard, on a day picked from the calendar', async () => {
  await press('Add')
  await page.keyboard.type('Flower stall')
  // From March 20, the first ArrowLeft is dropped by Escape. The second goes to the 19th and
  // ArrowDown a week on to the 26th; had the first step been kept, the 25th would be stored.
  await page.focus('dialog [aria-label=Date]')
  // Escape closes the calendar alone.
  await keys('Enter', 'ArrowLeft', 'Escape', 'Enter', 'ArrowLeft', 'ArrowDown', 'Enter')
  await page.focus('dialog [inputmode=decimal]')
  await page.keyboard.type('-12')
  // Money out has no sign.
  await page.waitForSelector('.actions > .primary:disabled')
  // Home and Delete take the minus away. The stored amount is still -12, so the sign comes from
  // the form and not from what is typed.
  await keys('Home', 'Delete', 'Enter')
  await page.waitForSelector('dialog', { hidden: true })
  deepEqual(stored('date, amount, account', 'Flower stall'), [['2024-03-26', -12, 'Cash']])
  await shows('Added: Flower stall, −$12.00, on Mar 26, 2024.')
  await page.waitForSelector('.row.added ::-p-text(Flower stall)')
})

test('what the filter hides of what was just done is said, with the way to it', async () => {
  await page.locator('main input').fill('Daybreak')
  await shows('1 transaction')
  await press('Show it')
  await page.waitForSelector('.row.added ::-p-text(Flower stall)')
  await page.locator('[aria-label="Edit Flower stall"]').click()
  await press('Hide it')
  await shows('1 hidden.')
  await press('Undo')
  await page.waitForSelector('.row.added')
})

test('a long list shows 500 rows at a time, and draws only those in view', async () => {
  await page.focus('.row:has([aria-label="Edit Kiosk 14"])')
  await page.locator('[aria-label=Period]').click()
  await press('All months')
  // One row was deleted and one added since the start, so it is again 7 and 1,200.
  await shows('500 of 1,207 transactions shown')
  await press('Show 500 more')
  await shows('1,000 of 1,207 transactions shown')
  await shows('207 not shown yet')
  // The row last used is there even while the list is scrolled far away from it.
  await page.focus('.row[tabindex="0"]')
  await read("document.querySelector('.more').scrollIntoView()")
  // The first 1,000 hold the 7 rows of March and 993 of the older ones, so the last is number 1200
  // - 993 = 207.
  await page.waitForSelector('.row [title="Metro 207"]')
  equal(await read("document.querySelectorAll('.row').length < 100"), true)
  // The columns stand under each other, however large an amount is.
  const columns = `[...document.querySelectorAll('.categoryCell')].map((cell) => cell.getBoundingClientRect().left)`
  equal(await read(`new Set(${columns}).size`), 1)
  deepEqual(await focusedRow(), ['Kiosk 14', false])
  await keys('ArrowDown')
  deepEqual(await focusedRow(), ['Saltbox Goods', false])

  // The second press of a double click meets a row, where the bar was, and opens nothing.
  await keys('Space')
  await press('Delete')
  await page.hover('.selection > :last-child')
  // The pointer does not move between the presses: the first confirms and removes the bar, and the
  // second lands on what takes its place. Inside this loop the name press stands for the mouse
  // options, not for the helper.
  for (const clickCount of [1, 2]) {
    const press: object = { clickCount }
    await page.mouse.down(press)
    await page.mouse.up(press)
    await shows('1 transaction deleted.')
  }
  equal(await page.$('dialog'), null)

  await page.focus('[aria-label="Search transactions"]')
  await page.keyboard.type('metro 119')
  // These are Metro 119 and 1190 to 1199. The first lies below the 1,000 rows shown, so the search
  // has to reach beyond them.
  await shows('11 transactions')
})

test('what the month does not hold is found in all that is imported, with the year of each row', async () => {
  await page.reload()
  await press('Transactions')
  await page.locator('main input').fill('Metro 36')
  await shows('Nothing matches.')
  await press('Show all months')
  // These are Metro 36 and 360 to 369. Day 36 is February 6, and day 365 is still December 31, as
  // 2020 is a leap year.
  await shows('11 transactions')
  // Of 2020 and 2021.
  await shows('Dec 31, 2020')
  await shows('Feb 6, 2020')
})

// Comes last, since the window stays in Japanese and the other tests find their buttons by English
// texts.
test('another language reaches the whole screen', async () => {
  await press('Settings')
  await page.locator('dialog [aria-label=Language]').click()
  await press('日本語')
  await page.waitForSelector('.views ::-p-text(要確認)')
})
