/*
 * Joins the page's end of the call channel and the main process's end inside one process and sends
 * real calls across. The page's modules are loaded once and stay, while each test makes a new
 * channel or bridge for the other end. The first tests cover answers, errors and refused names;
 * the later ones cover time limits, a page that goes away and the pacing of state updates. Where
 * limits matter, the timers are replaced and moved by hand.
 */
import { deepEqual, equal, rejects } from 'node:assert/strict'
import { EventEmitter } from 'node:events'
import { beforeEach, mock, test } from 'node:test'
import { createCallChannel } from '../../src/bridge/call-channel.ts'
import { callChannel } from '../../src/bridge/rpc-messages.ts'
import { toldError } from '../../src/bridge/told-error.ts'
import type { WindowApi } from '../../src/main/window-api.ts'
import { createWindowBridge, createWindowChannel } from '../../src/main/window-bridge.ts'
import type { DesktopWindow, PageBridge } from '../../src/platform/desktop.ts'
import { setInterfaceLanguage } from '../../src/state/language.ts'
import { type LlmState, llmState } from '../../src/state/llm-state.ts'

// Both ends of the channel in one process, with the two bridges between them joined in memory. Texts cross on
// a later turn, as they do between processes.
const toPage = new EventEmitter()
const toMain = new EventEmitter()
const events = new EventEmitter()
const cross = (bus: EventEmitter, ...message: [string, ...unknown[]]) =>
  queueMicrotask(() => bus.emit(...message))

const window: Pick<DesktopWindow, 'send' | 'listen' | 'on'> = {
  // A listener in the page gets an event object before the text, whereas one in the main process
  // gets the text alone.
  send: (channel, text) => cross(toPage, channel, { channel }, text),
  listen(channel, listener) {
    toMain.on(channel, listener)
    return () => void toMain.off(channel, listener)
  },
  on: (event: string, listener: (...args: never[]) => void) => void events.on(event, listener as () => void),
}
globalThis.orvel = {
  send: (channel, text) => cross(toMain, channel, text),
  subscribe(channel, listener) {
    toPage.on(channel, listener)
    return () => void toPage.off(channel, listener)
  },
  invoke: () => Promise.reject(),
} satisfies PageBridge
// As it loads, the page asks for the state. Nobody answers here, and the test need not wait until it gives up.
mock.timers.enable({ apis: ['setTimeout'] })
/**
 * Loaded here and not among the imports at the top, because those run before any statement. The
 * page's modules need the bridge in place and the timers replaced as they load.
 */
const { mainRpc } = await import('../../src/window/main-rpc.ts')
const { appState } = await import('../../src/window/app-state.ts')
mock.timers.reset()

// The page stays, and each test gives it another main process.
beforeEach(() => {
  // The bus to the page is left alone: its modules subscribed once, at loading, and would hear
  // nothing more.
  for (const bus of [toMain, events]) bus.removeAllListeners()
})

/** Serves these functions to the page, which can then call them. */
function serve(functions: object) {
  const channel = createWindowChannel(window, functions as Record<string, () => unknown>)
  return { channel, main: mainRpc as object as Record<string, (...args: unknown[]) => Promise<unknown>> }
}

test('calls go both ways at once, and each gets its own answer', async () => {
  const slow = Promise.withResolvers<string>()
  const { channel, main } = serve({
    slow: () => slow.promise,
    add: (a: number, b: number) => a + b,
    nothing: () => undefined,
  })
  // This call stays open while others are answered, so answers have to be matched to calls and not
  // taken in order of arrival.
  const first = main.slow()
  equal(await main.add(2, 3), 5)
  equal(await main.nothing(), undefined)
  // Null, a letter outside ASCII, a line separator, a quote and a backslash all have to survive
  // being turned into text and back.
  const state = { rows: [1, null, 'é\u2028"\\'] }
  await channel.page.updateState(state as object as LlmState)
  deepEqual(appState.read(), state)
  slow.resolve('late')
  equal(await first, 'late')
})

test('a failure on one side is raised on the other with its name and message', async () => {
  const raise = (error: unknown) => () => {
    throw error
  }
  const { main } = serve({
    plain: raise(new Error('The ledger is read-only.')),
    named: raise(new RangeError('Too many.')),
    text: raise('only a text'),
    nothing: raise(undefined),
    blank: raise(new Error()),
    // JSON cannot hold a BigInt, so writing the answer fails. The caller has to hear of that at
    // once and not wait for its time limit.
    unwritable: () => 10n,
    // An error inside a result needs care too, as plain JSON would turn it into an empty object.
    inside: () => ({ failures: [new TypeError('one of many')] }),
  })
  await rejects(main.plain(), { name: 'Error', message: 'The ledger is read-only.' })
  await rejects(main.named(), { name: 'RangeError', message: 'Too many.' })
  await rejects(main.text(), { name: 'Error', message: 'only a text' })
  await rejects(main.nothing(), Error)
  // An error without a message gets a general one, so the person never sees an empty text.
  await rejects(main.blank(), { name: 'Error', message: 'Something went wrong.' })
  await rejects(main.unwritable(), { name: 'TypeError' })
  const { failures } = (await main.inside()) as { failures: Error[] }
  equal(String(failures[0]), 'TypeError: one of many')
})

test('the page gets errors in the words of the person, and in their language', async (t) => {
  const log = t.mock.method(console, 'error', () => {})
  t.after(() => setInterfaceLanguage('en'))
  const told = { en: 'No browser is there.', ja: 'ブラウザーがありません。' }
  // In order: an error that brings its own translations, one known by its system code, one with
  // plain words that pass unchanged, and one whose technical text is replaced by a general
  // sentence.
  const failures = [
    Object.assign(toldError(told), { name: 'NoFileDialog' }),
    Object.assign(new Error('ENOSPC: no space left on device, write'), { code: 'ENOSPC' }),
    new Error('A goal needs a name'),
    new TypeError('x is not a function'),
  ]
  const api = { prompt: () => Promise.reject(failures.shift()) }
  createWindowBridge(window, api as object as WindowApi)
  // Set after the bridge was made, so the language has to be read when an error is passed on.
  setInterfaceLanguage('ja')
  for (const [name, message] of [
    ['NoFileDialog', /^ブラウザーがありません。$/],
    ['Error', /^ディスクがいっぱい/],
    ['Error', /^A goal needs a name$/],
    ['TypeError', /^この操作を実行できませんでした。/],
  ] as const) {
    await rejects(mainRpc.prompt(''), { name, message })
  }
  // Four failures leave one line in the log.
  equal(log.mock.callCount(), 1)
})

test('only what is offered can be called', async () => {
  const { main } = serve({})
  // All but the first are found on any plain object through its prototype, even when nothing is
  // offered.
  for (const name of ['missing', 'constructor', '__proto__', 'toString']) {
    await rejects(main[name](), { message: `The function "${name}" was not found.` })
  }
})

test('texts that are no messages, and answers to no call, do nothing', async () => {
  const { main } = serve({ ping: () => 'pong' })
  // The last text is a well-formed answer whose id no call has. They are emitted directly, so an
  // error thrown by a listener would surface here and fail the test.
  for (const text of ['', '{', 'null', '[]', '{"kind":"response","id":"x","result":1}']) {
    toMain.emit(callChannel, text)
    toPage.emit(callChannel, {}, text)
  }
  equal(await main.ping(), 'pong')
})

test('the page gives up on each call after its own time, and the work goes on', async () => {
  // Replaced before the calls are made, because each call starts its timer at once.
  mock.timers.enable({ apis: ['setTimeout'] })
  const done: string[] = []
  const answers = { prompt: Promise.withResolvers<void>(), budget: Promise.withResolvers<void>() }
  const work = (name: keyof typeof answers) => () => answers[name].promise.then(() => done.push(name))
  const { main } = serve({ prompt: work('prompt'), budget: work('budget') })
  const calls = { prompt: watch(main.prompt()), budget: watch(main.budget()) }

  mock.timers.tick(59_999)
  equal(await calls.budget.state(), 'waiting')
  mock.timers.tick(1)
  equal(await calls.budget.state(), 'Error: [orvel:call] timeout on calling "budget"')
  // Together the steps come to 59,999 + 1 + 539,999 = 599,999 ms. One more reaches the ten minutes
  // that a prompt is given, where budget had one minute.
  mock.timers.tick(9 * 60_000 - 1)
  equal(await calls.prompt.state(), 'waiting')
  mock.timers.tick(1)
  equal(await calls.prompt.state(), 'Error: [orvel:call] timeout on calling "prompt"')

  // Both calls have been given up, but the functions behind them finish, and their late answers
  // disturb nothing.
  answers.budget.resolve()
  answers.prompt.resolve()
  await settled()
  deepEqual(done, ['budget', 'prompt'])
  mock.timers.reset()
})

test('what is asked of a page that cannot answer fails: after a minute, or as soon as it has gone', async () => {
  mock.timers.enable({ apis: ['setTimeout'] })
  // What is sent goes nowhere, so no call to the page can be answered.
  const channel = createWindowChannel({ ...window, send() {} }, {})
  const ask = () => watch(channel.page.updateState(llmState.read()))
  const unanswered = ask()
  mock.timers.tick(60_000)
  equal(await unanswered.state(), 'Error: [orvel:call] timeout on calling "updateState"')

  const beforeReload = ask()
  // A newly loaded page knows nothing of calls made to the one before it, so they fail at once
  // instead of after a minute.
  events.emit('loaded')
  equal(await beforeReload.state(), 'Error: The other end of the call has gone.')

  const beforeClose = ask()
  channel.close()
  equal(await beforeClose.state(), 'Error: The other end of the call has gone.')
  // Closing also takes the listener off the window; otherwise a closed channel would go on
  // receiving.
  equal(toMain.listenerCount(callChannel), 0)
  mock.timers.reset()
})

test('while the page still takes a state, no other is sent; then it gets the newest', async () => {
  const days: unknown[] = []
  let taken = Promise.withResolvers<void>()
  // A second page end, written here because the real one takes a state at once. This one answers
  // only when the test resolves the promise.
  const slowPage = createCallChannel(
    {
      updateState({ today }: LlmState) {
        days.push(today)
        return taken.promise
      },
    },
    (text) => toMain.emit(callChannel, text),
    () => 60_000,
  )
  const bridge = createWindowBridge(
    { ...window, send: (_channel, text) => queueMicrotask(() => slowPage.receive(text)) },
    {} as WindowApi,
  )
  const change = async (today: string) => {
    llmState.change({ today })
    bridge.sendCurrentLlmState()
    await settled()
  }
  // '1' is sent and not yet taken, so '2' and '3' wait. Only the newest is sent afterwards, and
  // '2' is never seen.
  for (const day of ['1', '2', '3']) await change(day)
  deepEqual(days, ['1'])
  taken.resolve()
  await settled()
  deepEqual(days, ['1', '3'])

  // A page that is loaded anew never answers what its predecessor was sent.
  taken = Promise.withResolvers()
  // '4' goes out at once, as nothing is pending, and '5' waits behind it. Loading frees the way,
  // although '4' is never answered.
  await change('4')
  await change('5')
  events.emit('loaded')
  await settled()
  deepEqual(days, ['1', '3', '4', '5'])

  // '5' is still unanswered, so '6' waits, and closing the bridge drops it: the count stays at
  // four.
  await change('6')
  bridge.close()
  await settled()
  equal(days.length, 4)
})

/**
 * Turns a call into a state that can be read at any moment without waiting for the call. It also
 * handles the rejection, which Node would otherwise report as unhandled and fail the test.
 */
function watch(call: Promise<unknown>) {
  let state = 'waiting'
  call.then(
    () => {
      state = 'done'
    },
    (error) => {
      state = String(error)
    },
  )
  return { state: () => settled().then(() => state) }
}

/**
 * setImmediate fires only after the queued microtasks have run, so texts on their way have arrived
 * by then. The tests replace setTimeout alone, so this works while time stands still.
 */
function settled() {
  return new Promise((resolve) => setImmediate(resolve))
}
