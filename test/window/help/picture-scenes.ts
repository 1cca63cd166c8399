import fs from 'node:fs'
import http from 'node:http'
import type { AddressInfo } from 'node:net'
import path from 'node:path'
import type { Page } from 'puppeteer-core'
import { setEmbeddingRuntime } from '../../../src/llm/host/embedding.ts'
import { llmState } from '../../../src/state/llm-state.ts'
import { startTestApp } from '../../app.ts'
import { temporaryFolder } from '../../temporary-folder.ts'

/** What a picture of Help shows: the text that stands in it, and the place to take it from. */
type Scene = { name: string; text: string; page: Page; clip: Clip }

type Clip = { x: number; y: number; width: number; height: number }

const window = { width: 1200, height: 900 }
const picture = { width: 600, height: 403 }

/**
 * Walks through the application and stops at each scene that Help shows, and at last at that of the README. It must be
 * the first in its process to start the application.
 */
export async function* pictureScenes(): AsyncGenerator<Scene> {
  process.env.ORVEL_TODAY = '2026-09-19'
  const statement = path.join(temporaryFolder(), 'checking.csv')
  fs.writeFileSync(statement, statementLines.join('\n'))
  const maker = await makersServer()
  const app = await startTestApp(
    { pickFile: async () => statement, fetchModel: () => new Promise(() => {}) },
    `http://127.0.0.1:${maker}`,
  )
  // As on most days: the models are up, and there is nothing newer.
  llmState.change({ model: { loaded: true } })
  setEmbeddingRuntime(null, 'loaded')
  try {
    yield* walk(await app.page())
  } finally {
    await app.quit()
  }
}

async function* walk(page: Page): AsyncGenerator<Scene> {
  await page.setViewport({ ...window, deviceScaleFactor: 2 })
  await page.emulateMediaFeatures([{ name: 'prefers-reduced-motion', value: 'reduce' }])
  await page.addStyleTag({ content: '* { caret-color: transparent !important }' })

  const press = (text: string) => page.locator(`:is(button, [role="option"]) ::-p-text(${text})`).click()
  const goTo = (place: string) => page.locator(`.sidebar .place ::-p-text(${place})`).click()
  const shows = (text: string) => page.waitForSelector(`::-p-text(${text})`)
  const ask = async (question: string, answer: string) => {
    await page.locator('.rail textarea').fill(question)
    await page.keyboard.press('Enter')
    await shows(answer)
  }
  /** On the page itself: the chat can say the same. */
  const pageShows = (text: string) => page.waitForSelector(`.pageBody ::-p-text(${text})`)
  /** By default the picture begins at the element, or stands around a smaller one. */
  async function scene(name: string, place: string, part?: Clip): Promise<Scene> {
    await page.mouse.move(0, 0)
    const element = (await page.waitForSelector(place))!
    await element.evaluate('document.fonts.ready')
    const clip = part ?? around((await element.boundingBox())!)
    const text = (await page.evaluate(`(${textInside})(${JSON.stringify(clip)})`)) as string
    return { name, text: withoutTimes(text), page, clip }
  }

  yield scene('docs-start', '.firstRun .drop > span')
  await press('Import')
  await page.locator('dialog ::-p-text(Choose a file)').click()
  await shows('Import 6 transactions')
  yield scene('start-review', 'dialog .sheet')
  await page.keyboard.press('Escape')
  await page.waitForSelector('dialog', { hidden: true })

  await press('Or try the sample data')
  await pageShows('spent so far')
  yield scene('start-month', '.pageBody > :first-child')
  await page.locator('[aria-label="Previous month"]').click()
  await pageShows('$8,071.06')
  yield scene('answers-look', '.worthALook')
  await page.locator('[aria-label="Next month"]').click()
  await pageShows('$5,088.19')
  await press('Set up a plan')
  await press('Use my three-month average')
  await shows('Set 16 targets')
  await page.keyboard.press('Escape')
  await pageShows('$1,719.39 left')
  yield scene('how-plan', '.table.plan')

  await ask('What did I spend by category last month?', 'Food & Dining was the largest')
  yield scene('docs-answers', '.message.user')
  await page.locator('.chip ::-p-text(August 2026)').click()
  yield scene('answers-change', '.chips')
  await page.keyboard.press('Escape')
  await press('New chat')
  await page.waitForSelector('.message', { hidden: true })
  await ask('How much did I spend at Tradr Joes?', 'Did you mean')
  yield scene('docs-testing', '.message.user')

  await goTo('Transactions')
  await page.locator('tbody .listbox').click()
  yield scene('docs-how', '.menu')
  await page.keyboard.press('Escape')
  await goTo('Categories')
  await press('Rules')
  await press('New rule')
  await page.keyboard.type('Costco')
  await page.locator('dialog .listbox').click()
  await press('Groceries')
  await shows('Matches 4 past transactions.')
  yield scene('how-rule', 'dialog .listbox')
  await page.locator('dialog .actions ::-p-text(Cancel)').click()

  await goTo('Analysis')
  await press('Forecast')
  await shows('How the months are likely to end')
  yield scene('how-ahead', '.pageBody .card')
  await goTo('Habits')
  yield scene('docs-roadmap', '.habits')
  await goTo('Settings')
  await press('About')
  await press('Check now')
  await shows('Nothing newer')
  await shows('The notes model is loaded.')
  yield scene('docs-privacy', 'dialog section')
  await page.keyboard.press('Escape')

  await page.setViewport({ width: 1440, height: 900 })
  await goTo('Spending')
  await pageShows('$1,719.39 left')
  await press('New chat')
  await ask('What did I spend by category last month?', 'Food & Dining was the largest')
  yield scene('window', '.frame', { x: 0, y: 0, width: 1440, height: 900 })
}

/** Gives the port at which the maker knows of no newer version. It ends with the process. */
async function makersServer(): Promise<number> {
  const server = http.createServer((_request, response) => {
    response.end(JSON.stringify({ version: '0.0.1', url: 'https://orvel-local.example/download' }))
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve).unref())
  return (server.address() as AddressInfo).port
}

/** A made-up account, as a bank might give it. */
const statementLines = [
  'Date,Description,Amount',
  '09/02/2026,PAYROLL HARBOR STUDIO,2840.00',
  '09/03/2026,LARKSPUR MARKET 0214,-64.18',
  '09/05/2026,CITY WATER AND POWER,-88.40',
  '09/09/2026,CORNER BAKERY,-7.25',
  '09/12/2026,LARKSPUR MARKET 0214,-52.90',
  '09/15/2026,METRO PASS,-48.00',
]

/** The part of the window with an element in its middle, or from the corner of one that is too large for it. */
function around(element: Clip): Clip {
  const begin = (at: number, length: number, room: number, end: number) => {
    const margin = 16
    const wanted = length + 2 * margin > room ? at - margin : at - (room - length) / 2
    return Math.round(Math.min(Math.max(wanted, 0), end - room))
  }
  const x = begin(element.x, element.width, picture.width, window.width)
  const y = begin(element.y, element.height, picture.height, window.height)
  return { x, y, ...picture }
}

/** Runs in the page: the text that can be seen inside a part of it. */
const textInside = `({ x, y, width, height }) => {
  const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT)
  const range = document.createRange()
  const texts = []
  while (walker.nextNode()) {
    range.selectNodeContents(walker.currentNode)
    const box = range.getBoundingClientRect()
    const [middleX, middleY] = [box.x + box.width / 2, box.y + box.height / 2]
    const isInside = middleX > x && middleX < x + width && middleY > y && middleY < y + height
    // What lies under a sheet is not seen.
    const top = isInside && document.elementFromPoint(middleX, middleY)
    if (top && (top.contains(walker.currentNode) || walker.currentNode.parentElement.contains(top)))
      texts.push(walker.currentNode.data)
  }
  return texts.join(' ').replace(/\\s+/g, ' ').trim()
}`

/** How long an answer took, and which version runs, say nothing of whether a picture is still right. */
const withoutTimes = (text: string) => text.replace(/[\d.]+ (ms|seconds?)\b|\b\d+\.\d+\.\d+\b/g, '…')
