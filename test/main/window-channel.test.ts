/*
 * Joins the main process's end of the channel and the page's end in one process and checks what
 * crosses: answers, failures, unknown names, stray texts, time limits and a page that goes away. A
 * call on `main` leaves through `orvel.send` and reaches the listener on `toMain`, and its answer
 * comes back through `window.send` and `toPage`; calls on `channel.page` take the opposite way.
 * The three emitters are shared, so they are emptied before each test, and `join` then builds a
 * fresh pair of ends.
 */
import { deepEqual, equal, rejects } from 'node:assert/strict'
import { EventEmitter } from 'node:events'
import { beforeEach, mock, test } from 'node:test'
import { createWindowChannel } from '../../src/main/window-channel.ts'
import type { DesktopWindow, PageBridge } from '../../src/platform/desktop.ts'

// Both ends of the channel in one process, with the two bridges between them joined in memory. Texts cross on
// a later turn, as they do between processes.
const toPage = new EventEmitter()
const toMain = new EventEmitter()
const events = new EventEmitter()
/**
 * `send` returns before the other end hears anything. Microtasks, and those they queue in turn,
 * all run before the `setImmediate` of `settled`, so one wait there covers a whole exchange.
 */
const cross = (bus: EventEmitter, ...message: [string, ...unknown[]]) =>
  queueMicrotask(() => bus.emit(...message))

const window: Pick<DesktopWindow, 'send' | 'listen' | 'on'> = {
  // Page listeners get an event object before the text, main listeners the text alone. Stray texts
  // emitted by hand below keep to the same shapes.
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
 * Imported here and not at the top, because static imports run before the module's own code: the
 * page's module would load without `globalThis.orvel` and with the real timer.
 */
const { callTimeouts, createMainRpc } = await import('../../src/window/main-rpc.ts')
mock.timers.reset()

// Each test uses the channel names 'out' and 'in' again, so the ends of an earlier `join` would
// otherwise hear and answer its calls too.
beforeEach(() => {
  for (const bus of [toPage, toMain, events]) bus.removeAllListeners()
})

type Remote = Record<string, (...args: unknown[]) => Promise<unknown>>

/**
 * 'out' carries texts to the page and 'in' carries them to the main process; both ends take the
 * two names in the same order.
 */
function join(mainFunctions: object, pageFunctions: object = {}) {
  const channel = createWindowChannel<Remote>('out', 'in', window, mainFunctions as Remote)
  const main = createMainRpc('out', 'in', pageFunctions as Remote, callTimeouts) as object as Remote
  return { channel, main }
}

test('calls go both ways at once, and each gets its own answer', async () => {
  const slow = Promise.withResolvers<string>()
  const { channel, main } = join(
    { slow: () => slow.promise, add: (a: number, b: number) => a + b, nothing: () => undefined },
    { updateState: (state: object) => ({ got: state }) },
  )
  // This call stays open while three later ones finish, so answers cannot be matched to calls by
  // their order.
  const first = main.slow()
  equal(await main.add(2, 3), 5)
  equal(await main.nothing(), undefined)
  deepEqual(await channel.page.updateState({ rows: [1, null, 'é\u2028"\\'] }), {
    got: { rows: [1, null, 'é\u2028"\\'] },
  })
  slow.resolve('late')
  equal(await first, 'late')
})

test('a failure on one side is raised on the other with its name and message', async () => {
  const raise = (error: unknown) => () => {
    throw error
  }
  const { main } = join({
    plain: raise(new Error('The ledger is read-only.')),
    named: raise(new RangeError('Too many.')),
    text: raise('only a text'),
    nothing: raise(undefined),
    blank: raise(new Error()),
    // A bigint cannot be written as JSON, so the function succeeds and only its answer fails. The
    // caller must still hear of it instead of waiting for its timeout.
    unwritable: () => 10n,
    // An error within an ordinary result has to arrive as an error too; plain JSON would turn it
    // into an empty object.
    inside: () => ({ failures: [new TypeError('one of many')] }),
  })
  await rejects(main.plain(), { name: 'Error', message: 'The ledger is read-only.' })
  await rejects(main.named(), { name: 'RangeError', message: 'Too many.' })
  await rejects(main.text(), { name: 'Error', message: 'only a text' })
  await rejects(main.nothing(), Error)
  await rejects(main.blank(), { name: 'Error', message: 'Something went wrong.' })
  await rejects(main.unwritable(), { name: 'TypeError' })
  const { failures } = (await main.inside()) as { failures: Error[] }
  equal(String(failures[0]), 'TypeError: one of many')
})

test('only what is offered can be called', async () => {
  const { main } = join({})
  // All but the first are found on any ordinary object through its prototype, so a bare lookup by
  // name would offer them.
  for (const name of ['missing', 'constructor', '__proto__', 'toString']) {
    await rejects(main[name](), { message: `The function "${name}" was not found.` })
  }
})

test('texts that are no messages, and answers to no call, do nothing', async () => {
  const { main } = join({ ping: () => 'pong' })
  // Both ends get each text. `emit` calls listeners directly, so one that threw would fail the
  // test here, and the `ping` afterwards shows that both still work.
  for (const text of ['', '{', 'null', '[]', '{"kind":"response","id":"x","result":1}']) {
    toMain.emit('in', text)
    toPage.emit('out', {}, text)
  }
  equal(await main.ping(), 'pong')
})

test('the page gives up on each call after its own time, and the work goes on', async () => {
  mock.timers.enable({ apis: ['setTimeout'] })
  const done: string[] = []
  const answers = { prompt: Promise.withResolvers<void>(), budget: Promise.withResolvers<void>() }
  const work = (name: keyof typeof answers) => () => answers[name].promise.then(() => done.push(name))
  const { main } = join({ prompt: work('prompt'), budget: work('budget') })
  const calls = { prompt: watch(main.prompt()), budget: watch(main.budget()) }

  // The clock stops one millisecond before each limit and then on it: 59,999 and 60,000 for
  // `budget`, 599,999 and 600,000 for `prompt`.
  mock.timers.tick(59_999)
  equal(await calls.budget.state(), 'waiting')
  mock.timers.tick(1)
  equal(await calls.budget.state(), 'Error: [orvel:call] timeout on calling "budget"')
  mock.timers.tick(9 * 60_000 - 1)
  equal(await calls.prompt.state(), 'waiting')
  mock.timers.tick(1)
  equal(await calls.prompt.state(), 'Error: [orvel:call] timeout on calling "prompt"')

  // Both callers have given up by now, yet the functions still run to their end, in the order in
  // which they are released.
  answers.budget.resolve()
  answers.prompt.resolve()
  await settled()
  deepEqual(done, ['budget', 'prompt'])
  mock.timers.reset()
})

test('what is asked of a page that cannot answer fails: after a minute, or as soon as it has gone', async () => {
  mock.timers.enable({ apis: ['setTimeout'] })
  const { channel } = join({}, { updateState: () => new Promise(() => {}) })
  const unanswered = watch(channel.page.updateState())
  mock.timers.tick(60_000)
  equal(await unanswered.state(), 'Error: [orvel:call] timeout on calling "updateState"')

  const beforeReload = watch(channel.page.updateState())
  // A page that has loaded anew knows nothing of calls made to the one before, so they fail at
  // once, without the clock moving.
  events.emit('loaded')
  equal(await beforeReload.state(), 'Error: The other end of the call has gone.')

  const beforeClose = watch(channel.page.updateState())
  channel.close()
  equal(await beforeClose.state(), 'Error: The other end of the call has gone.')
  equal(toMain.listenerCount('in'), 0)
  mock.timers.reset()
})

/**
 * Handles the rejection from the start, so a call that fails while the test is busy elsewhere is
 * not reported as unhandled. `state` lets pending deliveries finish before it reads.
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
 * Works while time stands still, as the tests mock `setTimeout` alone.
 */
function settled() {
  return new Promise((resolve) => setImmediate(resolve))
}
