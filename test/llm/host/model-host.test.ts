import { deepEqual, equal, notEqual } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { test } from 'node:test'
import { embeddingStatus, embedText } from '../../../src/llm/host/embedding.ts'
import { createModelHost } from '../../../src/llm/host/model-host.ts'
import type { FetchOptions, ModelFile } from '../../../src/platform/model-download.ts'
import { type ModelRuntime, startModelRuntime } from '../../../src/platform/model-runtime.ts'
import { setDataFolder } from '../../../src/state/data-folder.ts'
import { llmState } from '../../../src/state/llm-state.ts'
import { until } from '../../patience.ts'
import { temporaryFolder } from '../../temporary-folder.ts'
import { embeddingModel } from '../../tiny-models.mjs'

test('the model is fetched once and gives vectors, and comes back after its process was killed', async (t) => {
  t.mock.method(console, 'error', () => {})
  const folder = temporaryFolder()
  setDataFolder(folder)
  const file = path.join(folder, 'tiny.gguf')
  const runtimes: ModelRuntime[] = []
  const host = createModelHost(
    {
      startModelRuntime() {
        runtimes.push(startModelRuntime())
        return runtimes.at(-1)!
      },
      async fetchModel(model: ModelFile, _: string, { onProgress }: FetchOptions) {
        onProgress?.(model.bytes / 2)
        fs.writeFileSync(file, embeddingModel())
        return file
      },
    },
    folder,
  )
  equal(await embedText('xylophone lessons'), null)
  await host.start()
  const { modelDownload, llama } = llmState.read()
  deepEqual([modelDownload?.done, llama.loaded, embeddingStatus()], [true, true, 'loaded'])
  const vector = (await embedText('xylophone lessons'))!
  equal(Math.abs(Math.hypot(...vector) - 1) < 1e-5, true)
  // One vector for a question with its marks and without.
  equal(await embedText('Xylophone  lessons?'), vector)
  // Longer than the model can read.
  notEqual(await embedText('a pasted paragraph '.repeat(300)), null)

  runtimes[0].end()
  await until(() => embeddingStatus() !== 'loaded')
  equal(await embedText('tuba lessons'), null)
  await host.start()
  notEqual(await embedText('tuba lessons'), null)
  host.end()
  await until(() => embeddingStatus() !== 'loaded')
  await host.start()
  equal(runtimes.length, 2)
})

test('a download that the person stopped is not begun again by itself', async () => {
  setDataFolder(temporaryFolder())
  const allowed: boolean[] = []
  const host = createModelHost(
    {
      startModelRuntime,
      async fetchModel(_: ModelFile, __: string, { mayAsk, signal }: FetchOptions) {
        allowed.push(mayAsk)
        if (!mayAsk) return null
        return new Promise<never>((_, reject) => {
          signal.addEventListener('abort', () => reject(signal.reason))
        })
      },
    },
    '',
  )
  const started = host.start()
  host.stopDownload()
  await started
  deepEqual([llmState.read().modelDownload?.paused, llmState.read().model.error], [true, undefined])
  await host.start()
  deepEqual(allowed, [true, false])
  equal(embeddingStatus(), 'missing')
})

test('a server that refuses is left alone for days, one that cannot be reached is asked again', async (t) => {
  t.mock.method(console, 'error', () => {})
  for (const [name, mayAskAgain] of [
    ['RefusedRequest', false],
    ['Error', true],
  ] as const) {
    setDataFolder(temporaryFolder())
    const allowed: boolean[] = []
    const host = createModelHost(
      {
        startModelRuntime,
        async fetchModel(_: ModelFile, __: string, { mayAsk }: FetchOptions) {
          allowed.push(mayAsk)
          if (!mayAsk) return null
          throw Object.assign(new Error('The model server answered 403.'), { name })
        },
      },
      '',
    )
    await host.start()
    equal(llmState.read().model.error, 'The model server answered 403.')
    await host.start()
    deepEqual(allowed, [true, mayAskAgain])
  }
})
