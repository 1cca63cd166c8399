/*
 * Drives the controls with key presses, clicks and scrolls in one browser page, and checks what
 * they show, where the focus rests and which values they report. The page is built and opened
 * once, before the tests run. It gathers reported values in a list that a reading empties, so a
 * test sees what came since its last reading. Controls are found by their accessible names or
 * their text, which ties these tests to the labels of the page.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { after, afterEach, test } from 'node:test'
import { openTestWindow, showPage } from '../../platform/open-test-window.ts'
import { buildTestPage } from '../build-test-page.ts'
import { resizeWindow } from '../resize-window.ts'

const pageFolder = await buildTestPage('controls/page')
const window = openTestWindow({ pageFolder, width: 1000, height: 700 })
after(() => window.close())
await showPage(window)
const page = await window.page
// Every test finds the page as the first did, with nothing open.
afterEach(() => page.reload())

/**
 * The expression goes to the browser as text. A promise that it gives is waited for, so a pause or
 * a decoded picture can be awaited through here as well.
 */
const read = (expression: string) => page.evaluate(expression)
/** What the controls have reported since the last call. */
const reports = () => read('reports.splice(0)')
/**
 * Names the focused element by its label, or by its text where it has no label.
 */
const focused = () => read('document.activeElement.ariaLabel ?? document.activeElement.textContent')
/** What a screen reader tells while the focus rests: the option that its control names as the active one. */
const highlighted = () =>
  read(
    "document.getElementById(document.activeElement.getAttribute('aria-activedescendant'))?.textContent ?? null",
  )
const isMenuOpen = () => read("document.querySelector('[role=listbox]') !== null")
const click = (name: string) => page.click(`::-p-aria([name="${name}"])`)
/**
 * The keys go one after another, each pressed and let go. The cast only satisfies the type of the
 * key names.
 */
const press = async (...keys: string[]) => {
  for (const key of keys) await page.keyboard.press(key as 'Enter')
}
const focus = (name: string) => page.focus(`[aria-label="${name}"]`)

test('a list box is opened, walked through and picked from by keyboard', async () => {
  await focus('Twelve')
  // The first ArrowDown only opens the list, with the selected b highlighted.
  await press('ArrowDown')
  // With 12 options there is no filter box, and the focus stays in the button.
  deepEqual([await focused(), await highlighted()], ['Twelve', 'Letter b'])
  // Two steps up from b would go past a. The highlight stops there and does not come round to the
  // last option.
  await press('ArrowUp', 'ArrowUp')
  equal(await highlighted(), 'Letter a')
  // Fifteen steps are more than the list has, so the highlight has to stop at the twelfth letter,
  // l.
  for (let steps = 0; steps < 15; steps++) await press('ArrowDown')
  equal(await highlighted(), 'Letter l')
  // The highlighted option has to be scrolled into view, whole. The braces make a block, whose
  // last expression is the result and whose names do not stay behind in the page.
  equal(
    await read(`{
      const list = document.querySelector('[role=listbox]').getBoundingClientRect()
      const option = document.querySelector('.highlighted').getBoundingClientRect()
      option.top >= list.top && option.bottom <= list.bottom
    }`),
    true,
  )
  await press('Enter')
  deepEqual([await isMenuOpen(), await focused(), await reports()], [false, 'Twelve', ['l']])
  // The option that is selected already reports nothing.
  await press('Enter', 'Enter')
  deepEqual([await isMenuOpen(), await reports()], [false, []])
  // Space opens the list. Tab closes it without a pick and goes on to the next control.
  await press('Space', 'Tab')
  deepEqual([await isMenuOpen(), await focused()], [false, 'Country'])
})

test('Enter held down opens a picker and picks nothing', async () => {
  for (const name of ['Twelve', 'Day', 'Colour']) {
    await focus(name)
    // A second press without a release between them counts as a repeat, as from a key held down.
    for (let repeats = 0; repeats < 2; repeats++) await page.keyboard.down('Enter')
    await page.keyboard.up('Enter')
    deepEqual([await focused(), await read('document.activeElement.ariaExpanded')], [name, 'true'])
    // Only a fresh Enter picks, so each of the three controls reports once.
    await press('ArrowDown', 'Enter')
    equal(((await reports()) as unknown[]).length, 1)
  }
})

test('Tab leads into a calendar and the colours, and closes them behind their last control', async () => {
  const openMenus = () => read("document.querySelectorAll('.menu').length")
  await focus('Day')
  // Enter opens the calendar, Tab goes to its first button and Enter presses that, which turns
  // March 2026 into February.
  await press('Enter', 'Tab', 'Enter')
  // The button was pressed, and no day picked.
  deepEqual(
    [await focused(), await read("document.querySelector('.menu b').textContent")],
    ['Previous month', 'February 2026'],
  )
  // Three more Tabs lead out of the calendar, which closes behind the focus.
  await press('Tab', 'Tab', 'Tab')
  deepEqual([await focused(), await openMenus(), await reports()], ['Colour', 0, []])

  // Enter opens the colours and Tab leads to the field for a typed one. On the way to #123456 the
  // text is #123, a whole colour too, but the list of reports shows that it was not reported.
  await press('Enter', 'Tab')
  await page.keyboard.type('#123456')
  await press('Tab')
  deepEqual([await focused(), await openMenus(), await reports()], ['Open sheet', 0, ['#123456']])
})

test('options that arrive while a list is open do not change what Enter picks', async () => {
  await focus('Low')
  // Low offers b and c, with b selected, so ArrowDown highlights c. When a arrives in front, c
  // moves from the second place to the third. A highlight that was kept by its place would now
  // pick b.
  await press('Enter', 'ArrowDown')
  await read('addLetterA()')
  await page.waitForSelector('::-p-text(Letter a)')
  equal(await highlighted(), 'Letter c')
  await press('Enter')
  deepEqual(await reports(), ['c'])
})

test('Escape goes back one step at a time, from the filter box to the sheet', async () => {
  await click('Open sheet')
  await click('Thirteen')
  await page.keyboard.type('LATE')
  deepEqual([await focused(), await highlighted()], ['Filter Thirteen', 'Letter f'])
  // The eight letters from f to m stand under the heading Late, which the filter matches whatever
  // the case of what is typed.
  equal(await read("document.querySelectorAll('[role=option]').length"), 8)

  // The state is noted before each Escape. So the rows show the effect of three: the filter is
  // emptied, the list closes, the sheet closes. The fourth comes after the last note.
  const steps = []
  for (let presses = 0; presses < 4; presses++) {
    steps.push([await focused(), await read('document.activeElement.value')])
    await press('Escape')
  }
  deepEqual(steps, [
    ['Filter Thirteen', 'LATE'],
    ['Filter Thirteen', ''],
    ['Thirteen', ''],
    ['Open sheet', ''],
  ])
})

test('while Japanese is composed, the keys belong to the input method', async () => {
  // Text under composition cannot be made from plain key presses, so it is sent over the DevTools
  // protocol.
  const session = await page.createCDPSession()
  const compose = (text: string) =>
    session.send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length })

  await click('Open sheet')
  await click('Thirteen')
  await compose('れ')
  // Outside a composition, these three Escapes would empty the filter, then close the list and the
  // sheet.
  await press('ArrowDown', 'Enter', 'Escape', 'Escape', 'Escape')
  deepEqual([await focused(), await read('document.activeElement.value')], ['Filter Thirteen', 'れ'])
  deepEqual(await reports(), [])
  await session.send('Input.insertText', { text: '' })
  // With the composition over, one Escape closes the list and the next the sheet, which frees the
  // way to Amount.
  await press('Escape', 'Escape')

  await click('Amount')
  await press('Backspace', 'Backspace')
  // Throws away what the two Backspaces reported, so that the last check counts from the
  // composition on.
  await reports()
  await compose('１２えん')
  equal(await read('document.activeElement.value'), '１２えん')
  // The field leaves the text alone while it is composed. Once it is committed, the wide digits
  // become 12 and the sign for the money goes.
  await session.send('Input.insertText', { text: '１２円' })
  deepEqual([await read('document.activeElement.value'), await reports()], ['12', [12, 12]])
})

test('a menu closes at a press, a scroll or a new size outside it, not at a scroll inside', async () => {
  const scroll = async (x: number, y: number) => {
    await page.mouse.move(x, y)
    await page.mouse.wheel({ deltaY: 60 })
  }
  /** Scrolls are told with one of the next frames. */
  const staysOpen = async () => {
    // That a menu stays open can only be seen after a pause in which it could have closed.
    await read('new Promise((done) => setTimeout(done, 100))')
    return isMenuOpen()
  }
  const closes = () => page.waitForSelector('[role=listbox]', { hidden: true })

  await click('Country')
  // This point lies over the open list, and 800, 500 lies outside it.
  await scroll(200, 200)
  equal(await staysOpen(), true)
  await scroll(800, 500)
  await closes()
  // The scroll just before does not count.
  await read("scrollTo(0, 0), document.querySelector('[aria-label=Country]').click()")
  equal(await staysOpen(), true)
  await page.mouse.click(800, 500)
  await closes()

  await click('Low')
  // Low stands at the bottom of the window, so its menu opens upwards and the gap runs from the
  // end of the menu to the top of the button.
  const gap = `{
    const [menu, button] = ['.menu', '[aria-label=Low]'].map((at) => document.querySelector(at).getBoundingClientRect())
    button.top - menu.bottom
  }`
  equal(await read(gap), 8)
  await page.setViewport({ width: 900, height: 700 })
  await closes()
  await resizeWindow(page, null)
})

test('a list box answers the pointer, and its caption only leads to it', async () => {
  await page.click('::-p-text(Caption)')
  deepEqual([await focused(), await isMenuOpen()], ['Captioned', false])
  // The first click opens the list and the second closes it.
  await click('Captioned')
  await click('Captioned')
  equal(await isMenuOpen(), false)
  await click('Captioned')
  await click('Filter Captioned')
  // The pointer highlights h, and four steps down from there lead to l.
  await page.hover('::-p-aria([name="Letter h"])')
  // The list moves on under a pointer that rests.
  await press('ArrowDown', 'ArrowDown', 'ArrowDown', 'ArrowDown')
  // Options that move under a resting pointer can set off pointer events. The pause gives them
  // time to arrive, and l has to stay highlighted.
  await read('new Promise((done) => setTimeout(done, 150))')
  deepEqual([await focused(), await highlighted()], ['Filter Captioned', 'Letter l'])
  await click('Letter c')
  deepEqual([await focused(), await isMenuOpen(), await reports()], ['Captioned', false, ['c']])
})

test('a sheet keeps the keyboard inside, and gives the focus back', async () => {
  await click('Open sheet')
  const walk = async (key: string) => {
    await press(key)
    return focused()
  }
  // Close stands at both ends, since Tab goes from the last control round to the first.
  const stops = ['Close', 'Thirteen', 'Ticked', 'Note', 'Open inner', 'Close']
  for (const stop of stops) equal(await walk('Tab'), stop)
  // Shift stays down during the next step, which goes backwards from Close to the last control.
  await page.keyboard.down('Shift')
  equal(await walk('Tab'), 'Open inner')
  await page.keyboard.up('Shift')
  // What lies under it is not read out either.
  equal((await page.$$('::-p-aria([name="Twelve"])')).length, 0)

  await press('Enter')
  equal(await focused(), 'Inner field')
  // One Escape closes the inner sheet alone and leaves the focus on the button that opened it.
  equal(await walk('Escape'), 'Open inner')
  await click('Ticked')
  deepEqual(await reports(), [true])
  // This point lies beside the sheet. Nothing was typed, so the press closes it without a
  // question.
  await page.mouse.click(5, 300)
  equal(await focused(), 'Open sheet')
})

test('what was typed into a sheet is dropped only after a question', async () => {
  await click('Open sheet')
  await click('Note')
  await page.keyboard.type('for Ada')
  await press('Escape')
  await page.waitForSelector('[role=alert] ::-p-text(What you typed here is not saved.)')
  // Another Escape goes on writing.
  await press('Escape')
  deepEqual([await focused(), await read('document.activeElement.value')], ['Note', 'for Ada'])
  equal(await page.$('[role=alert]'), null)
  // A press beside the sheet asks as Escape does. The sheet closes only with the answer.
  await page.mouse.click(5, 300)
  await page.locator('::-p-text(Discard it)').click()
  await page.waitForSelector('dialog', { hidden: true })
  equal(await focused(), 'Open sheet')
})

test('an amount stays as it is typed, until another comes from outside', async () => {
  const typed = async (text: string) => {
    // Three clicks select what the field holds, so that typing replaces it.
    await page.click('::-p-aria([name="Amount"])', { count: 3 })
    await page.keyboard.type(text)
    return [await read('document.activeElement.value'), ((await reports()) as number[]).at(-1)]
  }
  // In American style the comma only groups digits and is dropped, while the point at the end
  // stays for the decimals to come.
  deepEqual(await typed('1,5.'), ['15.', 15])
  deepEqual(await typed('-'), ['-', 0])
  // A character that is taken out leaves the caret where it is.
  await typed('50')
  // From the start of 50, the 1 is typed, the comma dropped and the 2 put behind the 1, which
  // makes 1250. A caret that jumped to the end would give 1502.
  await press('Home')
  await page.keyboard.type('1,2')
  equal(await read('document.activeElement.value'), '1250')
  await click('German money')
  deepEqual(await typed('1.234,5'), ['1.234,5', 1234.5])
  deepEqual(await typed('x'), ['', 0])
  // Who means a thousand sees on leaving that it is none.
  for (const [text, amount, left, kept] of [
    ['1,000', 1, '1', 1],
    ['1,234', 1.234, '1,23', 1.23],
  ]) {
    // This reading empties the reports, so the one that follows Tab was made on leaving. There
    // 1,234 is rounded to two decimals and written as 1,23.
    deepEqual(await typed(String(text)), [text, amount])
    await press('Tab')
    deepEqual([await read("document.querySelector('input').value"), await reports()], [left, [kept]])
  }
  // A new value from outside replaces the text, written with the German comma.
  await click('Set amount')
  equal(await read("document.querySelector('input').value"), '1234,5')
})

test('every country has its flag, and what is left out is written in its own money', async () => {
  await click('Country')
  // A picture that cannot be loaded makes decode() reject, which fails the whole reading. The 80
  // are the flags in the list and the one that stands alone on the page, so another country
  // changes that number.
  const flags =
    await read(`Promise.all([...document.querySelectorAll('.option img, main > img')].map(async (image) => {
    // Those further down the list wait until they are scrolled to.
    image.loading = 'eager'
    await image.decode()
    return image.naturalWidth > 0
  }))`)
  deepEqual(flags, Array(80).fill(true))
  equal(
    await read("document.querySelector('p.muted').textContent"),
    '1 transaction in EUR (€12.50 out) is not in these figures. ' +
      '2 transactions in JPY are not in these figures. Orvel does not add two currencies together.',
  )
})
