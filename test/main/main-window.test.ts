/*
 * Runs the main window on made-up surroundings that write each step into one shared log, so a test
 * can compare the order of steps and not just their number. A window is an emitter that the tests
 * use to report a load, a crash or a link. Message boxes are kept in a list and answered with the
 * number in pressed.
 */
import { deepEqual, equal, rejects } from 'node:assert/strict'
import { EventEmitter } from 'node:events'
import { beforeEach, type TestContext, test } from 'node:test'
import { createMainWindow, liveWindow, type WindowSurroundings } from '../../src/main/main-window.ts'
import { createWindowBinder } from '../../src/main/window-bridge.ts'
import type { DesktopWindow, MessageBox } from '../../src/platform/desktop.ts'

process.env.ORVEL_UI_LANG = 'ja'

/** What happened, in its order. */
let log: string[]
let boxes: MessageBox[]
/** The number of the button that the person presses. */
let pressed: number | null
beforeEach(() => {
  log = []
  boxes = []
  pressed = 0
})

function madeUpWindow() {
  const events = new EventEmitter()
  const window = {
    isClosed: false,
    load: async () => void log.push('load'),
    send: (channel: string) => void log.push(`send ${channel}`),
    on: (event: string, listener: () => void) => void events.on(event, listener),
    emit: (event: string, ...values: unknown[]) => events.emit(event, ...values),
    async close() {
      // Set before the event goes out, so a listener that asks already finds the window closed.
      window.isClosed = true
      events.emit('closed')
    },
  }
  return window as typeof window & DesktopWindow
}

function surroundings(setup = () => {}) {
  let windows = 0
  return {
    desktop: {
      openWindow: () => madeUpWindow(),
      openAddress: async (address: string) => void log.push(`open ${address}`),
      async showMessage(box: MessageBox) {
        boxes.push(box)
        return pressed
      },
    },
    binder: createWindowBinder({
      setup() {
        // Logged before the given setup runs, so a setup that throws still leaves its trace.
        log.push('setup')
        setup()
      },
      bind() {
        const name = `bridge ${++windows}`
        return {
          sendCurrentLlmState: () => void log.push('state'),
          close: () => void log.push(`${name} closed`),
        }
      },
    }),
    pageFolder: '/page',
    dataFolder: '/data',
    startModels: () => void log.push('models'),
    requestQuit: () => void log.push('quit'),
  } satisfies WindowSurroundings
}

test('the setup runs before the page of the first window, and not for a later one', async () => {
  const around = surroundings()
  const first = await createMainWindow(around)
  deepEqual(log, ['setup', 'state', 'load'])
  // They load beside a page that shows.
  ;(first as ReturnType<typeof madeUpWindow>).emit('loaded')
  // The splice also takes these two entries out of the log, which leaves three. That is why the
  // steps of the second window are read from index 3.
  deepEqual(log.splice(3), ['models', 'send main-process-message'])
  equal(liveWindow(), first)
  equal(around.binder.window(), first)

  await first.close()
  equal(liveWindow(), null)
  equal(around.binder.current(), null)
  const second = await createMainWindow(around)
  // The old bridge closes before the new window gets its state, and no second setup appears.
  deepEqual(log.slice(3), ['bridge 1 closed', 'state', 'load'])
  equal(around.binder.window(), second)
  around.binder.current()?.close()
  equal(log.at(-1), 'bridge 2 closed')
})

test('data that cannot be opened is told, then the application ends without showing its page', async () => {
  const around = surroundings(() => {
    throw new Error('The disk is broken.')
  })
  await rejects(createMainWindow(around), /The disk is broken/)
  // There is no load entry, and quitting comes after the failed setup.
  deepEqual(log, ['setup', 'quit'])
  equal(boxes[0].message, 'Orvel Local はデータを開けませんでした。')
  equal(boxes[0].detail.endsWith('原因: The disk is broken.'), true)
})

test('a page that crashes is shown again three times in a minute, then the person decides', async (t: TestContext) => {
  t.mock.method(console, 'error', () => {})
  const window = (await createMainWindow(surroundings())) as ReturnType<typeof madeUpWindow>
  // With the clock held still, a crash moves it by just 250 ms, so all the crashes here fall
  // within one minute.
  t.mock.timers.enable({ apis: ['setTimeout', 'Date'] })
  const crash = async (reason = 'crashed') => {
    log = []
    window.emit('crashed', reason, 11)
    t.mock.timers.tick(250)
    // Lets the answer to the box and the reload finish; setImmediate is not mocked.
    await new Promise(setImmediate)
    return log
  }
  // A page process that ends cleanly is not a crash and causes no reload.
  deepEqual(await crash('clean-exit'), [])
  for (let times = 0; times < 3; times++) deepEqual(await crash(), ['load'])
  equal(boxes.length, 0)
  // The fourth crash asks first. Button 0 means load again, so the log looks the same as before
  // and only the box shows the difference.
  deepEqual(await crash(), ['load'])
  equal(boxes[0].message, 'Orvel Local のウィンドウが繰り返し予期せず閉じています。')
  deepEqual(boxes[0].buttons, ['再読み込み', '終了'])
  for (let times = 0; times < 3; times++) deepEqual(await crash(), ['load'])
  pressed = null
  // One more crash behind the box asks no second time.
  window.emit('crashed', 'crashed', 11)
  // Two crashes have come before the box is answered. A single quit shows that they shared one
  // box, and that a box left without a button ends the application.
  deepEqual(await crash(), ['quit'])
  await window.close()
  t.mock.timers.reset()
})

test('links go to the system, and each loaded page is told the time', async () => {
  const window = (await createMainWindow(surroundings())) as ReturnType<typeof madeUpWindow>
  log = []
  window.emit('leaving', 'https://example.org/')
  // This address is missing from the log below: plain http is not handed to the system.
  window.emit('leaving', 'http://example.org/')
  window.emit('loaded')
  deepEqual(log, ['open https://example.org/', 'models', 'send main-process-message'])
})
