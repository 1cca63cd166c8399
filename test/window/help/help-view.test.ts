/*
 * Walks through Help in one application filled with the sample data: a failed load, the search,
 * links, the list of sections and the way back. State carries over between the tests. The scroll
 * position set in the first is checked near the end, and the chat that is open at the start has to
 * be open again once Help is left. The helpers click by visible text or run an expression inside
 * the page.
 */
import { deepEqual, equal, match } from 'node:assert/strict'
import { after, before, test } from 'node:test'
import type { Page } from 'puppeteer-core'
import { importSample } from '../../../src/import/sample.ts'
import { llmState } from '../../../src/state/llm-state.ts'
import { startTestApp } from '../../app.ts'
import { until } from '../../patience.ts'

// One walk through Help. Each test goes on where the one before it ended.

process.env.ORVEL_TODAY = '2026-09-19'
let app: Awaited<ReturnType<typeof startTestApp>>
let page: Page

before(async () => {
  app = await startTestApp()
  page = await app.page()
  importSample()
  await page.reload()
  await page.waitForSelector('.rail:not(.folded)')
})
after(() => app.quit())

const press = (text: string) => page.locator(`button ::-p-text(${text})`).click()
const goTo = (place: string) => page.locator(`.sidebar .place ::-p-text(${place})`).click()
/**
 * The expression is text that runs in the page, and its result is only cast to the type asked for,
 * not checked.
 */
const read = <Value>(expression: string) => page.evaluate(expression) as Promise<Value>
const isTrue = (expression: string) => page.waitForFunction(expression)
const shownText = () => read<string>("document.querySelector('article').textContent")
const isFocusOnSearch = "document.activeElement.matches('.helpSearch input')"

test('pages that cannot be read are asked for again', async () => {
  await goTo('Transactions')
  // A page cannot be scrolled further than its content reaches. Without enough rows, the position
  // would stop short of the 300 that a later test expects.
  await page.waitForSelector('.pageBody tbody tr:nth-child(20)')
  await read("document.querySelector('.pageBody').scrollTop = 300")
  // Assigned without a declaration, realFetch becomes a global of the page, so that a later call
  // can put the real function back.
  await read("realFetch = fetch, fetch = async () => { throw new Error('No.') }")
  await goTo('Help')
  await page.waitForSelector('[role=alert] ::-p-text(The docs could not be opened.)')
  await read('fetch = realFetch')
  await press('Try again')
  await page.waitForSelector('article h2')
  equal((await page.$$('[role=alert]')).length, 0)
})

test('a word typed leads to where it stands, by keyboard, and its marks go again', async () => {
  // The chat has folded; "/" is Help's.
  await page.waitForSelector('.rail.folded')
  await page.keyboard.press('/')
  await isTrue(isFocusOnSearch)
  await page.keyboard.type('bank')
  await page.waitForSelector('[role=option] mark')
  // Going up wraps round to the last result. Going down from there passes the end of the list
  // before Enter opens the result that is selected.
  await page.keyboard.press('ArrowUp')
  await page.waitForSelector('[role=option]:last-child[aria-selected=true]')
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  await page.waitForSelector('article mark')
  await page.waitForSelector('.helpResults', { hidden: true })
  // Kept while the marks are in place, to show later that removing them neither loses nor doubles
  // a character.
  const marked = await shownText()
  // One mark is enough, if it lies wholly in view: more than 60 pixels below the upper edge and
  // above the lower one.
  const isInView = `[...document.querySelectorAll('article mark')].some((mark) => {
    const { top, bottom } = mark.getBoundingClientRect()
    return top > 60 && bottom < innerHeight
  })`
  equal(await read(isInView), true)
  equal(await read("document.querySelectorAll('article :is(a, nav, [data-nosearch]) mark').length"), 0)
  await press('Clear highlights')
  await page.waitForSelector('article mark', { hidden: true })
  equal(await shownText(), marked)
  equal(await read("document.querySelectorAll('[data-docs-highlight]').length"), 0)
})

test('Escape first empties the search box and then leaves it', async () => {
  // Control and F lead to the search box. The slash typed there next has to arrive as text instead
  // of acting as a shortcut.
  await page.keyboard.down('Control')
  await page.keyboard.press('f')
  await page.keyboard.up('Control')
  // What was typed is selected, so that a new word takes its place.
  await page.keyboard.type('/xyzzy')
  await page.waitForSelector('.helpResults ::-p-text(No results for “/xyzzy”.)')
  await page.keyboard.press('Escape')
  // The type shows that the focus is still in the box, although its text has gone.
  deepEqual(await read('[document.activeElement.value, document.activeElement.type]'), ['', 'search'])
  await page.keyboard.press('Escape')
  await isTrue(`!${isFocusOnSearch}`)
})

test('links stay in Help, but for a mail or a safe address', async () => {
  // One link of each kind: to a page of Help, to a mail address, and to a plain http address that
  // must not be opened.
  const links = [
    '<a href="privacy" data-doc="privacy" data-anchor="">Inside</a>',
    '<a href="mailto:a@example.org">Mail</a>',
    '<a href="http://example.org">Unsafe</a>',
  ]
  await read(
    `document.querySelector('.helpText').insertAdjacentHTML('afterbegin', ${JSON.stringify(links.join(' '))})`,
  )
  // The unsafe link is clicked first. Had it been opened, it would normally stand in the list
  // before the mail, and the comparison below would fail.
  for (const text of ['Unsafe', 'Mail']) await page.locator(`article a ::-p-text(${text})`).click()
  await until(() => app.opened.length > 0)
  // A middle click would normally open another tab; here too it must lead to the page inside Help.
  await page.locator('article a ::-p-text(Inside)').click({ button: 'middle' })
  // Without its first letter, the text matches whether the title begins with a capital or not.
  await page.waitForSelector('.helpPages [aria-current] ::-p-text(rivacy)')
  deepEqual(app.opened, ['mailto:a@example.org'])
  // Of the page before nothing has the focus any more: the keys scroll this one.
  equal(await read("document.activeElement.matches('.help .pageBody')"), true)
})

test('a section chosen is shown, and marked as the one being read', async () => {
  const last = '.helpPage .helpToc li:last-child button'
  // A fixed size makes the amount of text on screen the same on each run. The null at the end
  // gives up that size for the tests that follow.
  await page.setViewport({ width: 1280, height: 800 })
  await page.locator(last).click()
  await page.waitForSelector(`${last}[aria-current=location]`)
  await page.setViewport(null)
})

test('the screen under Help and the chat are as they were left', async () => {
  await goTo('Transactions')
  await page.waitForSelector('.help', { hidden: true })
  await page.waitForSelector('.rail:not(.folded)')
  // The position set in the first test, before Help was opened over this screen.
  equal(await read("document.querySelector('.pageBody').scrollTop"), 300)
})

test('Settings lead to Help, which is in English in a Japanese window too', async () => {
  llmState.change({ uiLanguage: 'ja' })
  await goTo('設定')
  await press('このアプリについて')
  await press('ヘルプを開く')
  await page.waitForSelector('.help ::-p-text(ヘルプは英語のみです。)')
  match(await shownText(), /Orvel Local/)
  // The article has to name its own language, because the window around it is Japanese.
  equal(await read("document.querySelector('article').lang"), 'en')
  llmState.change({ uiLanguage: 'en' })
})
