import { deepEqual, equal } from 'node:assert/strict'
import { EventEmitter } from 'node:events'
import { test } from 'node:test'
import { createCallChannel } from '../../src/bridge/call-channel.ts'
import type { WindowApi } from '../../src/main/window-api.ts'
import { createWindowBridge } from '../../src/main/window-bridge.ts'
import { llmState } from '../../src/state/llm-state.ts'

const later = () => new Promise((resolve) => setImmediate(resolve))

test('while the page still takes a state, no other is sent; then it gets the newest', async () => {
  const events = new EventEmitter()
  const days: unknown[] = []
  let taken = Promise.withResolvers<void>()
  const page = createCallChannel(
    {
      updateState({ today }: { today?: string }) {
        days.push(today)
        return taken.promise
      },
    },
    (text) => events.emit('to main', text),
  )
  const bridge = createWindowBridge(
    {
      send: (_channel, text) => void queueMicrotask(() => page.receive(text)),
      listen(_channel, listener) {
        events.on('to main', listener)
        return () => void events.off('to main', listener)
      },
      on: (event: string, listener: (...args: never[]) => void) =>
        void events.on(event, listener as () => void),
    },
    {} as WindowApi,
  )
  const change = async (today: string) => {
    llmState.change({ today })
    bridge.sendCurrentLlmState()
    await later()
  }
  for (const day of ['1', '2', '3']) await change(day)
  deepEqual(days, ['1'])
  taken.resolve()
  await later()
  deepEqual(days, ['1', '3'])

  // A page that is loaded anew never answers what its predecessor was sent.
  taken = Promise.withResolvers()
  await change('4')
  await change('5')
  events.emit('loaded')
  await later()
  deepEqual(days, ['1', '3', '4', '5'])

  await change('6')
  bridge.close()
  await later()
  equal(days.length, 4)
})
