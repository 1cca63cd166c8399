/*
 * Works through the categories screen as a person would, with clicks and keys in a browser page,
 * and then reads the ledger directly to see what was stored. The tests build on each other: the
 * group pETS and its subcategory Vet, made first, are renamed, moved and looked for again later
 * on. They share one page as well, so an open panel, a picked row or the window's size carries
 * over to the next test. Whatever is changed through the ledger methods instead of the window
 * needs a reload or a fresh read before the page shows it.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { after, before, test } from 'node:test'
import type { KeyInput, Page } from 'puppeteer-core'
import { categoryUsage } from '../../../../src/budget/ledger/category-contents.ts'
import { flatCategories } from '../../../../src/budget/ledger/category-list.ts'
import { ledgerDb } from '../../../../src/budget/ledger/ledger-file.ts'
import { rules } from '../../../../src/categories/rules.ts'
import { ledgerMethods } from '../../../../src/main/ledger-methods.ts'
import { targetFigures } from '../../../../src/window/screens/categories/target-figures.ts'
import { startTestApp } from '../../../app.ts'

// The sample ends in the month in which it comes.
process.env.ORVEL_TODAY = '2026-09-30'
let app: Awaited<ReturnType<typeof startTestApp>>
let page: Page

before(async () => {
  app = await startTestApp()
  ledgerMethods.importSample()
  // The import ran on the last day of September, and the window opens on the first of October. The
  // targets typed into the panel are still read back from September below.
  process.env.ORVEL_TODAY = '2026-10-01'
  page = await app.page()
  await reopen()
  await shows('Select a category to rename it')
})
after(() => app.quit())

/** Loads the page anew, at the categories. */
async function reopen() {
  await page.reload()
  // Beside the chat there is no room for the panel.
  await page.locator('[aria-label="Hide the chat"]').click()
  await press('Categories')
}
/**
 * Options of a listbox match as well as buttons. A locator waits until its element is there and
 * can be clicked, so no wait is needed between the opening of a sheet and a press in it.
 */
const press = (text: string) => page.locator(`:is(button, [role="option"]) ::-p-text(${text})`).click()
const shows = (text: string) => page.waitForSelector(`::-p-text(${text})`)
/**
 * This also resolves when there is no dialog in the page, so call it after the step that should
 * close one, not as proof that one was open.
 */
const isClosed = () => page.waitForSelector('dialog', { hidden: true })
const pickRow = (name: string, count = 1) =>
  page.locator(`table ::-p-aria([name="${name}"][role="button"])`).click({ count })
/**
 * Works on the row marked as current, so pickRow has to come first.
 */
const openGroup = () => page.locator('tr:has([aria-current]) [aria-label="Expand"]').click()
/**
 * Reads the ledger at each call, so a category that was renamed, merged or deleted a moment ago
 * comes back under its new name or as undefined.
 */
const category = (name: string) => flatCategories().find((each) => each.name === name)
async function keys(...names: KeyInput[]) {
  for (const name of names) await page.keyboard.press(name)
}
/** Puts a text in place of what a field holds. */
async function retype(field: string, text: string) {
  // Three clicks select the whole content, and typing then replaces it. An empty text would leave
  // the old one standing.
  await page.click(field, { count: 3 })
  await page.keyboard.type(text)
}

test('a group of its own takes categories in, and its rows move down', async () => {
  await press('New group')
  // The blanks around the name are dropped but its odd case is kept, as the message for the second
  // attempt shows.
  await page.keyboard.type(' pETS ')
  await keys('Enter')
  await isClosed()
  await press('New group')
  await page.keyboard.type('  Pets')
  await shows('There is already a group called pETS.')
  // Enter must not save a name that is taken. Escape then asks before it drops what was typed, and
  // the count below proves that no second group came of it.
  await keys('Enter', 'Escape')
  await press('Discard it')
  await isClosed()
  equal(flatCategories().filter(({ name }) => /pets/i.test(name)).length, 1)

  const group = category('pETS')!
  const [first, second] = ledgerMethods.transactions({ limit: 2 }).transactions
  // Files two transactions under the group itself while it has no subcategories. Once Vet is
  // added, the group holds none, one subcategory holds both and Vet starts with 0.
  ledgerMethods.categorizeMany([first, second].map(({ id }) => ({ id, categoryId: group.id })))
  await pickRow('pETS')
  await openGroup()
  await press('Add a subcategory')
  await page.keyboard.type('Vet')
  await keys('Enter')
  await isClosed()
  equal(categoryUsage(group.id).transactions, 0)
  deepEqual(
    flatCategories()
      .filter(({ parentId }) => parentId === group.id)
      .map(({ id }) => categoryUsage(id).transactions),
    [2, 0],
  )
})

test('the panel saves name, colour, group and target at once, and keeps what the ledger refuses', async () => {
  await pickRow('Vet')
  const name = '.categoryDetail form input'
  await retype(name, 'pets')
  await keys('Enter')
  await shows('There is already a category called pets there')
  // A refusal leaves the typed name in the field, so that it can be corrected instead of typed
  // again.
  equal(await page.$eval(name, (field) => field.value), 'pets')

  await retype(name, 'Vet & food ')
  const colour = () =>
    page.evaluate(`document.querySelector('.categoryDetail [aria-label="Colour"]').textContent`)
  await page.click('.categoryDetail [aria-label="Colour"]')
  await retype('.colours input', 'teal')
  // The second click on the button closes the list and takes the typed word as the colour.
  await page.click('.categoryDetail [aria-label="Colour"]')
  equal(await colour(), '#0D9488')
  await page.click('.categoryDetail [aria-label="Colour"]')
  // Three digits are the short form, in which each digit counts twice: 0D9 becomes 00DD99.
  await retype('.colours input', '0D9')
  await keys('Enter')
  equal(await colour(), '#00DD99')
  await page.click('.categoryDetail [aria-label="Group"]')
  await page.keyboard.type('health')
  await keys('Enter')
  await retype('.monthTarget input', '120.50')
  await page.click('.monthTarget [type=checkbox]')
  await press('Save changes')
  // The button is disabled again once there is nothing left to save. Waiting for that keeps the
  // checks below from reading the ledger before the save has reached it.
  await page.waitForSelector('.categoryDetail [type=submit]:disabled ::-p-text(Save changes)')

  const vet = category('Vet & food')!
  // The ledger holds the colour in small letters, while the button shows it in capitals.
  deepEqual([vet.color, vet.parentName], ['#00dd99', 'Healthcare'])
  const figures = () => targetFigures(ledgerMethods.overview('2026-09'), vet.id)
  deepEqual(figures(), { base: 120.5, carried: 0, rolloverEnabled: true, spent: 0 })
  // A target of 0 is no target: the budget line goes, instead of staying behind with a zero in it.
  await retype('.monthTarget input', '0')
  await press('Save changes')
  await shows('no target')
  await page.waitForSelector('.categoryDetail [type=submit]:disabled ::-p-text(Save changes)')
  equal(categoryUsage(vet.id).budgetLines, 0)
})

test('the carry box decides what last month adds to the target', async () => {
  const groceries = category('Groceries')!
  // August gets a plan of 2000 so that a surplus is left to carry into September. The amount is
  // read from the figures and not written here, as it depends on what the sample spent.
  ledgerMethods.setPlanned('2026-08', groceries.id, { plannedAmount: 2000, rolloverEnabled: true })
  ledgerMethods.setPlanned('2026-09', groceries.id, { plannedAmount: 100, rolloverEnabled: true })
  const { carried } = targetFigures(ledgerMethods.overview('2026-09'), groceries.id)
  // The plans were set behind the window's back, so the page has to be loaded anew to know them.
  await reopen()
  await pickRow('Food & Dining')
  await openGroup()
  await pickRow('Groceries')
  await shows(`is added on top, for $${(100 + carried).toFixed(2)} in all.`)
  // The sentence follows the box before anything is saved, and Cancel brings the stored state
  // back.
  await page.click('.monthTarget [type=checkbox]')
  await shows('surplus is left out; the target is $100.00.')
  await press('Cancel')
  await shows('is added on top')
})

test('the target of what is no spending can be removed again', async () => {
  const { id } = category('Car Payment')!
  // Car Payment takes a plan of 300 like a category of spending does, and clearing it must go
  // through without an error.
  ledgerMethods.setPlanned('2026-09', id, { plannedAmount: 300 })
  equal(targetFigures(ledgerMethods.overview('2026-09'), id).base, 300)
  ledgerMethods.clearPlanned('2026-09', id)
})

test('why a long sheet could not be saved comes into view', async () => {
  // At a height of 500 the sheet is longer than the window, so an error at its far end would be
  // out of sight.
  await page.setViewport({ width: 1440, height: 500 })
  // Vet & food was moved to Healthcare by an earlier test, so that is the group to open.
  await pickRow('Healthcare')
  await openGroup()
  await pickRow('Vet & food')
  await page.click('[aria-label="More options"]')
  await retype('dialog input', 'pharmacy')
  await keys('Enter')
  const error = await page.waitForSelector(
    'dialog ::-p-text(There is already a category called pharmacy there)',
  )
  // A threshold of 1 asks for the whole message to be in view, not just an edge of it.
  equal(await error!.isIntersectingViewport({ threshold: 1 }), true)
  await keys('Escape')
  await press('Discard it')
  await isClosed()
  // Leaves the panel of Groceries open, because the next test begins by typing into its target.
  await pickRow('Groceries')
})

test('Escape closes the menu, then the sheet, then the panel; in a narrow window the row does too', async () => {
  // Tells by the parent element where a panel sits: in an aside beside the table, or in a td when
  // the window is narrow. An empty list means that no panel is open.
  const panels = () =>
    page.evaluate(
      "[...document.querySelectorAll('.categoryDetail')].map((panel) => panel.parentElement.localName)",
    )
  await retype('.monthTarget input', '77')
  await page.setViewport({ width: 900, height: 700 })
  await page.waitForSelector('.panelRow .categoryDetail')
  // What was typed moves along.
  equal(await page.$eval('.monthTarget input', (field) => field.value), '77')
  await page.click('[aria-label="More options"]')
  await page.locator('dialog [aria-label="Colour"]').click()
  // Three presses, one layer at a time: the colour list, the dialog, and then the panel, which
  // stays because of the unsaved 77.
  await keys('Escape')
  equal(await page.$('.colours'), null)
  await keys('Escape')
  await isClosed()
  await keys('Escape')
  // What is typed there is not dropped.
  deepEqual(await panels(), ['td'])
  // With the typed target dropped, the same key closes the panel.
  await press('Cancel')
  await keys('Escape')
  deepEqual(await panels(), [])
  // A double click does not close it again.
  await pickRow('Groceries', 2)
  deepEqual(await panels(), ['td'])
  // A separate single click on the open row does close it, unlike the second half of a double
  // click.
  await pickRow('Groceries')
  deepEqual(await panels(), [])
  await page.setViewport({ width: 1440, height: 900 })
  // By keyboard the panel takes the focus, and gives it back.
  await keys('Enter')
  // The panel is known by its class. The button of a row has none, so its text is given instead.
  const focused = () =>
    page.evaluate('document.activeElement.className || document.activeElement.textContent')
  deepEqual([await panels(), await focused()], [['aside'], 'categoryDetail'])
  await keys('Escape')
  equal(await focused(), 'Groceries')
})

test('a category is merged, or deleted once its rows have a place to go', async () => {
  const [from, to] = ['Fast Food', 'Coffee Shops'].map((name) => category(name)!.id)
  // Added up before the merge, since Fast Food is gone afterwards and its rows can no longer be
  // counted.
  const rows = categoryUsage(from).transactions + categoryUsage(to).transactions
  // Picks where the rows go before a deletion; that list is in the last section of the sheet,
  // while the one for merging is the first found.
  const choose = async (name: string) => {
    await page.locator('dialog section:last-of-type .listbox').click()
    await page.keyboard.type(name)
    await keys('Enter')
  }
  await pickRow('Fast Food')
  await page.click('[aria-label="More options"]')
  await page.locator('dialog section .listbox').click()
  await page.keyboard.type('coffee')
  await keys('Enter')
  await press('Merge')
  await isClosed()
  equal(category('Fast Food'), undefined)
  equal(categoryUsage(to).transactions, rows)

  await pickRow('Coffee Shops')
  await page.click('[aria-label="More options"]')
  // Coffee Shops has rows, so it cannot be deleted until another category is chosen for them.
  await page.waitForSelector('dialog .danger:disabled')
  await choose('groceries')
  // The second press of a double click is no answer to the question.
  await page.locator('dialog .danger:enabled').click({ count: 2 })
  await shows('Really delete it')
  // The rows are still in place, so the double click raised the question without answering it.
  equal(categoryUsage(to).transactions, rows)
  await press('Really delete it')
  await isClosed()
  equal(category('Coffee Shops'), undefined)
  await shows('Select a category to rename it')
})

test('a rule is made from typed words, previewed, applied, and stands over the one it contradicts', async () => {
  const [rides, meals] = ['Ride Share', 'Restaurants & Bars'].map((name) => category(name)!.id)
  // This rule goes in first, so that the one for the shorter word Uber, which Uber Eats contains,
  // has something to contradict.
  ledgerMethods.createRule({ merchantName: 'Uber Eats', categoryId: meals })
  await page.click('[role=tab]:last-child')
  await press('New rule')
  await page.keyboard.type('Uber')
  await shows('Choose a category or a new name.')
  // Words alone make no rule: it cannot be saved before it has a category.
  await page.waitForSelector('dialog [type=submit]:disabled')
  await page.click('dialog .listbox')
  await page.keyboard.type('ride')
  await keys('Enter')
  await shows('Another rule already puts Uber Eats in Restaurants & Bars.')
  await press('Save rule')
  await isClosed()
  await shows('Rule saved and applied to')
  equal(categoryUsage(rides).rules, 1)
  // Saving the new rule leaves the contradicted one in the ledger and puts itself above it.
  deepEqual(
    rules().map(({ label, category_id }) => [label, category_id]),
    [
      ['Uber', rides],
      ['Uber Eats', meals],
    ],
  )
  // The newest rule stands first.
  await press('Apply to past transactions')
  // Saving had already applied the rule, so a second run finds no row to move.
  await shows('Nothing to change')
})

test('a rule is changed, turned off and deleted, and a failure is told', async () => {
  // Compares the whole label, so that Uber does not also find the buttons of Uber Eats.
  const action = (rule: string, name: string) =>
    page.locator(`::-p-xpath(//li[p/b[text()="${rule}"]]//button[text()="${name}"])`)
  // If both presses counted, the rule would be off and on again. Waiting for the other wording
  // makes sure that the change has arrived before the edit begins.
  await action('Uber', 'Turn off').click({ count: 2 })
  await action('Uber', 'Turn on').wait()
  await action('Uber', 'Edit').click()
  await page.locator('dialog .listbox').click()
  await page.keyboard.type('transit')
  await keys('Enter')
  await press('Save rule')
  await shows('Public Transit')
  // The edit changed the category and left the rule turned off.
  deepEqual(
    rules().map(({ is_active, category_id }) => [is_active, category_id]),
    [
      [0, category('Public Transit')!.id],
      [1, category('Restaurants & Bars')!.id],
    ],
  )

  // The trigger makes SQLite refuse the deletion, which brings about a real failure in the ledger.
  // It has to be dropped before the second attempt, which is meant to succeed.
  ledgerDb().exec(
    "CREATE TRIGGER refuse BEFORE DELETE ON rules BEGIN SELECT RAISE(ABORT, 'Not this time.'); END",
  )
  await action('Uber', 'Delete').click()
  await shows('Orvel Local could not do this.')
  ledgerDb().exec('DROP TRIGGER refuse')
  // The second press of a double click is not meant for the rule that comes up.
  await action('Uber', 'Delete').click({ count: 2 })
  // Reads the rules when the list has settled at one entry. If the second press had reached Uber
  // Eats, none would be left.
  await page.waitForFunction("document.querySelectorAll('.rules li').length === 1")
  deepEqual(
    rules().map(({ label }) => label),
    ['Uber Eats'],
  )
})
