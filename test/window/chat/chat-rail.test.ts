/*
 * Runs the chat rail in a real Chromium window and plays the main process for it. A test pushes a
 * changed session to the page, then reads the page or acts on it as a person would. What the page
 * asks comes back through the channel and waits in a queue until the test settles it. Window,
 * page, session and queue are shared by the tests: the session is reset and the page reloaded
 * before each, but the queue is not emptied, so a test has to take the questions it causes.
 */
import { deepEqual, equal, ok } from 'node:assert/strict'
import { after, before, beforeEach, test } from 'node:test'
import type { Page } from 'puppeteer-core'
import { firstState } from '../../../src/bridge/first-state.ts'
import { createWindowChannel } from '../../../src/main/window-bridge.ts'
import type { ChromiumWindow } from '../../../src/platform/chromium-window.ts'
import type { AnswerStats, ChatItem } from '../../../src/state/chat-items.ts'
import type { ChatSessionState, LlmState } from '../../../src/state/llm-state.ts'
import { until } from '../../patience.ts'
import { openTestWindow, showPage } from '../../platform/open-test-window.ts'
import { buildTestPage } from '../build-test-page.ts'

type Call = PromiseWithResolvers<unknown> & { args: unknown[] }

/** The questions that wait for the test to answer them. */
const prompts: Call[] = []
/**
 * The channel calls this through a closure, so a test can swap it after the channel was made, then
 * reload.
 */
let briefing: () => unknown = () => null
let session: ChatSessionState
let window: ChromiumWindow
let page: Page
let updateState: (state: LlmState) => Promise<unknown>

/** What the main process does with the conversation, as far as the page can see. */
const change = (changes: Partial<ChatSessionState>) => {
  // Kept as well as sent, so that getState and the next change start from what the page was last
  // told.
  session = { ...session, ...changes }
  return updateState({ ...firstState, chatSession: session } as LlmState)
}

before(async () => {
  window = openTestWindow({ pageFolder: await buildTestPage('chat/rail-page') })
  const channel = createWindowChannel(window, {
    getState: () => ({ ...firstState, chatSession: session }),
    budget: () => briefing(),
    // The promise stays open until the test resolves or rejects it, which lets a test act while
    // the question is under way.
    prompt(...args: unknown[]) {
      const call = { ...Promise.withResolvers(), args }
      prompts.push(call)
      return call.promise
    },
    // These answer as the main process would, by sending back a state in which the wish is
    // fulfilled.
    setDraftPrompt: (draftPrompt: string) => change({ draftPrompt }),
    stopActivePrompt: () => change({ generatingResult: false }),
    resetChatHistory: () => change({ simplifiedChat: [] }),
    // The long chat is defined further down; it is read only when the page asks for older
    // messages.
    showOlderChat: () => change({ simplifiedChat: longChat, olderItems: 0 }),
  })
  updateState = (state) => channel.page.updateState(state)
  // Set before the page is shown, since getState hands it out as soon as the page asks.
  session = { ...firstState.chatSession, loaded: true }
  await showPage(window)
  page = await window.page
})
after(() => window.close())

beforeEach(async () => {
  // Session and briefing are reset before the reload, so that the page loads with them and not
  // with those of the last test.
  session = { ...firstState.chatSession, loaded: true }
  briefing = () => null
  await page.reload()
  await page.waitForSelector('textarea:enabled')
})

/**
 * The expression is a string that runs in the page, so nothing checks that its result has the type
 * named.
 */
const read = <Value>(expression: string) => page.evaluate(expression) as Promise<Value>
const typed = () => read<string>("document.querySelector('textarea').value")
const press = (text: string) => page.locator(`:is(button, [role="option"]) ::-p-text(${text})`).click()
/** By then the page has heard of a scroll, or of a size that changed. */
const twoFrames = () =>
  read('new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done)))')
/**
 * Takes the oldest question out of the queue, so what is left there is what no test has dealt
 * with.
 */
async function nextPrompt(): Promise<Call> {
  await until(() => prompts.length > 0)
  return prompts.shift()!
}

const stats: AnswerStats = { ttftMs: 0, tokens: 0, decodeTps: 0, totalMs: 3, path: 'query', toolCalls: [] }
const question = (message: string): ChatItem => ({ type: 'user', message })
const answer = (text: string, more: Partial<AnswerStats> = {}): ChatItem => ({
  type: 'model',
  message: [{ type: 'text', text }],
  stats: { ...stats, ...more },
})

/**
 * Even places are questions and odd ones answers, so the later half begins with the question
 * "30?", and the long answers make the feed scroll.
 */
const longChat = Array.from({ length: 60 }, (_, at) =>
  at % 2 ? answer(`It was ${at}.${'\n\nAnd more.'.repeat(9)}`) : question(`${at}?`),
)

test('as one scrolls up, what was said before comes, and what one reads stays in its place', async () => {
  // The place on the screen, not within the feed, as the feed grows above the message.
  const place = () =>
    read<number>(`[...document.querySelectorAll('.message')]
      .find((each) => each.textContent === '30?').getBoundingClientRect().top`)
  for (const top of [0, 30]) {
    // From an empty chat the view goes to the end, far from where older messages are asked for.
    await change({ simplifiedChat: [], olderItems: 0 })
    // Without waiting for the empty chat, the second round could start from the 60 messages of the
    // first.
    await page.waitForFunction("document.querySelectorAll('.message').length === 0")
    await change({ simplifiedChat: longChat.slice(30), olderItems: 30 })
    await page.waitForFunction("document.querySelectorAll('.message').length === 30")
    await twoFrames()
    // So near the top the page asks for older messages, and showOlderChat answers with all 60.
    await read(`document.querySelector('.feed').scrollTop = ${top}`)
    const before = await place()
    await page.waitForFunction("document.querySelectorAll('.message').length === 60")
    await twoFrames()
    // Thirty messages were put in above, so the scroll position had to move along with them; under
    // two pixels of rounding are let pass.
    ok(Math.abs((await place()) - before) < 2)
  }
})

// The count of older messages drops from 30 to 0 together with the chat, and the box must be ready
// to type in afterwards.
test('a new chat begins while older messages of the last one were left out', async () => {
  await change({ simplifiedChat: longChat.slice(30), olderItems: 30 })
  await page.waitForFunction("document.querySelectorAll('.message').length === 30")
  await change({ simplifiedChat: [], olderItems: 0 })
  await page.waitForFunction("document.querySelectorAll('.message').length === 0")
  await page.waitForSelector('textarea:enabled')
})

test('a question that fails comes back, into a chat that was folded meanwhile too', async () => {
  await page.type('textarea', ' How much? ')
  await page.keyboard.press('Enter')
  const first = await nextPrompt()
  // The question goes out without the spaces around it, and with no edit as a second argument.
  deepEqual(first.args, ['How much?'])
  await page.waitForFunction("document.querySelector('textarea').value === ''")
  await page.locator('[aria-label="Hide the chat"]').click()
  // Folding takes the box away, so the focus has to land on something in the folded rail.
  await page.waitForSelector('.folded > :focus')
  first.reject(new Error('The ledger is busy.'))
  await page.waitForSelector('[role=alert] ::-p-text(The ledger is busy. It is back in the box.)')
  equal(await typed(), 'How much?')

  await page.focus('textarea')
  await page.keyboard.press('Enter')
  await page.waitForSelector('[role=alert]', { hidden: true })
  // The box holds new text when the second failure comes, so the failed question must not
  // overwrite it.
  await page.type('textarea', 'Something new')
  ;(await nextPrompt()).reject(new Error('Not again.'))
  await page.waitForSelector('[role=alert] ::-p-text(Not again.)')
  equal(await typed(), 'Something new')
})

test('while an answer is worked out, nothing else is sent, and it can be stopped', async () => {
  await change({ simplifiedChat: [question('How much?')], generatingResult: true })
  await page.waitForSelector('.appMessageMarkdown.active')
  await page.type('textarea', 'And in May?')
  // Enter must neither send the text nor clear the box while an answer is under way.
  await page.keyboard.press('Enter')
  await page.locator('[aria-label="Stop"]').click()
  await page.waitForSelector('[aria-label="Stop"]', { hidden: true })
  equal(await typed(), 'And in May?')
  // This counts the whole queue, so it also relies on the earlier tests having taken their
  // questions.
  equal(prompts.length, 0)
})

test('what was being typed when the chat was folded is offered again', async () => {
  await page.type('textarea', 'how much')
  // The page reports what is typed as a draft; folding before it has arrived would leave nothing,
  // or only a part, to offer.
  await until(() => session.draftPrompt === 'how much')
  await read('changeRail("toggle")')
  await page.waitForSelector('.folded')
  await read('askChat()')
  // The draft comes back as a ghost, not as text in the box, until Tab takes it.
  await page.waitForSelector('.ghost ::-p-text(how much)')
  await page.keyboard.press('Tab')
  await page.waitForFunction("document.querySelector('textarea').value === 'how much'")
  equal(await read('document.activeElement.localName'), 'textarea')
})

test('only the last answer can be changed and followed up', async () => {
  // The period has both a chip and a control, while the grouping has only a control: it stands for
  // what the answer does not do yet.
  const worksheet = {
    chips: [{ key: 'period', label: 'October 2026' }],
    controls: [
      { key: 'period', options: [{ label: 'May 2026', ask: 'And in May?', edit: { op: 'setPeriod' } }] },
      { key: 'grouping', options: [{ label: 'by merchant', ask: 'By merchant', edit: { op: 'group' } }] },
    ],
  }
  const offers = { worksheet, followUps: ['Why so much?'] }
  // Both answers carry the same offers, so the one disabled chip and the single suggestion show
  // that the earlier answer has lost its own.
  await change({
    simplifiedChat: [question('One'), answer('1', offers), question('Two'), answer('2', offers)],
  })
  await page.waitForSelector('.chip:disabled')
  equal((await page.$$('.suggestion')).length, 1)
  await page.locator('.chip:enabled').click()
  await press('May 2026')
  const edited = await nextPrompt()
  // An option sends its question along with the edit it stands for.
  deepEqual(edited.args, ['And in May?', { op: 'setPeriod' }])
  edited.resolve(null)
  equal(await read('document.activeElement.localName'), 'textarea')
  // What the answer does not do yet can be asked for too, by keyboard.
  await page.focus('[aria-label="split up"]')
  await page.keyboard.press('Enter')
  await page.waitForSelector('[role=option]')
  // The first Enter opens the list and the second takes its option, without the mouse.
  await page.keyboard.press('Enter')
  deepEqual((await nextPrompt()).args, ['By merchant', { op: 'group' }])
})

test('copying takes the answer, without what a model thought on the way', async () => {
  // Stands in for the real clipboard: the assignment makes a global in the page, which the test
  // then waits for.
  await page.evaluate('navigator.clipboard.writeText = async (text) => { copied = text }')
  const thought = { type: 'segment', segmentType: 'thought', text: 'Hm.' } as const
  // The line break at the end is left out of the copy, like the thought.
  const message = [thought, { type: 'text', text: 'You spent $5.\n' } as const]
  await change({ simplifiedChat: [question('How much?'), { type: 'model', message, stats }] })
  await page.locator('[aria-label="Copy"]').click()
  await page.waitForFunction("globalThis.copied === 'You spent $5.'")
})

test('what others wrote into a name is read, and does nothing', async () => {
  // Each name would become an element, vanish or run something if it were taken as HTML or
  // Markdown; here its characters must all be seen.
  const names = [
    '<img src=x onerror="hacked=1">',
    '![x](https://example.org/a.png)',
    '[Refund](https://example.org)',
    '<https://example.org>',
    '[a]: https://example.org',
    'javascript:hacked=1',
    '[b](javascript:hacked=1)',
    '<script>hacked=1</script>',
  ]
  // Blank lines between the names make each a block of its own in the answer, where a link
  // definition, for one, would otherwise show nothing.
  await change({ simplifiedChat: [question(names.join('\n')), answer(names.join('\n\n'))] })
  await page.waitForFunction("document.querySelector('.message.model')?.innerText.includes('<script>')")
  const text = (of: string) => read<string>(`document.querySelector('.message.${of}').innerText`)
  for (const name of names) {
    ok((await text('user')).includes(name), name)
    ok((await text('model')).includes(name), name)
  }
  equal((await page.$$('.message :is(a, img, script, iframe)')).length, 0)
  // Any of the scripts would have set this global, had it run.
  equal(await read('typeof hacked'), 'undefined')
})

test('an answer is Markdown without emphasis, and code keeps its figures plain', async () => {
  const text = '*so* **so** ~~so~~ `$5` $5\n\n```json\n{"total": 5}\n```'
  await change({ simplifiedChat: [question('As JSON?'), answer(text)] })
  // Highlighted numbers show that the code block is finished, so the paragraph above it can be
  // read.
  await page.waitForSelector('.hljs-number')
  // Asterisks stay as typed while tildes strike out, and $5 is marked in the text but not between
  // backticks.
  equal(
    await read("document.querySelector('.message.model p').innerHTML"),
    '*so* **so** <s>so</s> <code>$5</code> <span class="mdNum">$5</span>',
  )
})

test('figures stand under their heading, whatever the currency, and the total apart', async () => {
  const table =
    '| Item | Shop | Left |\n|--|--|--|\n| Rent | A | - |\n| Total | B | €1.234,56 |\n| Total | | $9 |'
  await change({ simplifiedChat: [question('What is left?'), answer(table)] })
  await page.waitForSelector('.totalRow')
  // One list for each table row: the class of the row itself, then those of its cells.
  const marks = await read(
    "[...document.querySelectorAll('tr')].map((row) => [row, ...row.cells].map((each) => each.className))",
  )
  // The third column is marked from its heading down, over the dash and the euros too. The row
  // with shop B is not set apart, though it also begins with "Total".
  deepEqual(marks, [
    ['', '', '', 'figure'],
    ['', '', '', 'figure'],
    ['', '', '', 'figure'],
    ['totalRow', '', '', 'figureCell figure'],
  ])
})

test('a long answer is read from its question on, and who scrolls up stays there', async () => {
  const long = Array.from({ length: 80 }, (_, line) => `Line ${line}`).join('\n\n')
  const place = "document.querySelector('.feed').scrollTop"
  // Gives -1 while the last question is another one, so a wrong message cannot pass for the right
  // place.
  const questionTop = (text: string) =>
    read<number>(`(() => {
      const last = [...document.querySelectorAll('.message.user')].at(-1)
      return last.textContent === '${text}' ? Math.round(last.getBoundingClientRect().top) : -1
    })()`)
  await change({ simplifiedChat: [question('One'), answer(long), question('Two')], generatingResult: true })
  // While the answer is awaited the view goes to the end, past the long first answer.
  await page.waitForFunction(`${place} > 500`)
  await change({ simplifiedChat: [...session.simplifiedChat, answer(long)], generatingResult: false })
  await page.waitForSelector('.message.model:nth-of-type(4)')
  const feedTop = await read<number>("document.querySelector('.feed').getBoundingClientRect().top")
  // Once the answer is there, its question stands 8 pixels below the top of the feed, so reading
  // starts at the beginning and not at the end.
  equal(await questionTop('Two'), feedTop + 8)

  await read("document.querySelector('.feed').scrollBy(0, -300)")
  // The page must have noticed the scroll before the text grows, or it would still be following
  // the end.
  await twoFrames()
  const before = await read(place)
  // Makes the last paragraph taller, as an answer that grows would.
  await read("[...document.querySelectorAll('.message.model p')].at(-1).style.height = '900px'")
  await twoFrames()
  equal(await read(place), before)
})

test('in a narrow window all of the chat is in view, and a long question leaves room for its answer', async () => {
  await page.setViewport({ width: 700, height: 700 })
  // Five hundred lines are far more than 700 pixels hold, so the question has to be cut to a part
  // of the window.
  await change({ simplifiedChat: [question('1,234.56\n'.repeat(500)), answer('That is too long.')] })
  await page.waitForSelector('.message.model p')
  const isInView = (of: string) =>
    read<boolean>(`(() => {
      const { left, top, right, bottom } = document.querySelector('${of}').getBoundingClientRect()
      return left >= 0 && top >= 0 && right <= innerWidth && bottom <= innerHeight
    })()`)
  for (const part of ['.rail', '.message.user', '.message.model p']) ok(await isInView(part), part)
  // The window is shared, so later tests would otherwise run at this size.
  await page.setViewport(null)
})

test('a new chat offers what is worth a look, and without it four questions', async () => {
  const notice = { id: 'a', kind: 'rise', title: 'Reelhouse went up', body: '$14.99 to $17.99', ask: 'Why?' }
  // Set before the reload, because the page asks for the briefing as it loads.
  briefing = () => ({ notices: [notice], plan: null })
  await page.reload()
  await press('Reelhouse went up')
  const asked = await nextPrompt()
  // The notice is pressed by its title, but what is sent is its own question.
  deepEqual(asked.args, ['Why?'])
  asked.resolve(null)
  // The session was not changed by the answer, so the chat is still empty and goes on offering its
  // questions: two beside a notice.
  equal((await page.$$('.suggestion')).length, 2)

  // A briefing that fails leaves the chat usable, with four questions and no notice.
  briefing = () => {
    throw new Error('No briefing.')
  }
  await page.reload()
  await page.waitForSelector('.suggestion')
  equal((await page.$$('.suggestion')).length, 4)
  equal((await page.$$('.worthALook')).length, 0)
})
