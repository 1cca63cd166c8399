/*
 * Checks how the model host fetches, loads, restarts and gives up its models. Some tests use real
 * processes with tiny model files written on the spot, others a runtime made of a few functions;
 * in all but the last, a function of the test takes the place of the download. Results are read
 * from llmState, loadedModels and embeddingStatus, which are shared by the whole process. That is
 * why tests set a data folder of their own and take down what would outlast them.
 */
import { deepEqual, equal, notEqual, rejects } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { test } from 'node:test'
import { embeddingModel as notesModel } from '../../../src/bridge/build-settings.ts'
import { toldError } from '../../../src/bridge/told-error.ts'
import { embeddingStatus, embedText } from '../../../src/llm/host/embedding.ts'
import { loadedModels } from '../../../src/llm/host/loaded-models.ts'
import { createModelHost } from '../../../src/llm/host/model-host.ts'
import {
  type FetchOptions,
  fetchModel,
  type ModelFile,
  modelFileName,
} from '../../../src/platform/model-download.ts'
import type { ModelRuntime } from '../../../src/platform/model-runtime.ts'
import { setDataFolder } from '../../../src/state/data-folder.ts'
import { llmState } from '../../../src/state/llm-state.ts'
import { pauseModels } from '../../../src/state/model-pause.ts'
import { patience, until } from '../../patience.ts'
import { temporaryFolder } from '../../temporary-folder.ts'
import { chatModel, embeddingModel } from '../../tiny-models.mjs'
import { startEagerRuntime } from './eager-runtime.ts'
import { scriptedModel } from './scripted-model.ts'

/** What a model writes to a question. */
async function written(question: string): Promise<string> {
  const prompt = `<|im_start|>user\n${question}<|im_end|>\n<|im_start|>assistant\n`
  // The model is looked up at each call, so after a restart the question reaches the newly loaded
  // one.
  const pieces = await Array.fromAsync(loadedModels.model!.write(prompt, { maxTokens: 50 }))
  return pieces.join('')
}

/** A question does not wait long for its vector; a busy machine may need a second try. */
async function vectorOf(text: string): Promise<Float32Array | null> {
  // Null means no vector in time. The attempts go on until patience runs out, and then null is
  // returned for the test to fail on.
  const end = Date.now() + patience
  let vector = await embedText(text)
  while (vector === null && Date.now() < end) vector = await embedText(text)
  return vector
}

test('both models are fetched once and answer, and come back after their process was killed', async (t) => {
  t.mock.method(console, 'error', () => {})
  const folder = temporaryFolder()
  setDataFolder(folder)
  const runtimes: ModelRuntime[] = []
  const fetched: number[] = []
  const host = createModelHost(
    {
      startModelRuntime() {
        // Every started process is kept, so the test can end the first one itself and count how
        // many there were.
        runtimes.push(startEagerRuntime())
        return runtimes.at(-1)!
      },
      async fetchModel({ reference, bytes }: ModelFile, _: string, { onProgress }: FetchOptions) {
        const isEmbedding = reference.includes('bge')
        const file = path.join(folder, isEmbedding ? 'tiny-bge.gguf' : 'tiny-qwen3.gguf')
        // Half of the file is reported before the state is read, so the recorded figure is one
        // from the middle of a download.
        onProgress?.(bytes / 2)
        fetched.push(llmState.read().modelDownload!.downloadedMB)
        fs.writeFileSync(file, isEmbedding ? embeddingModel() : chatModel({ answer: 'お茶は 5.00 でした。' }))
        return file
      },
    },
    { modelsFolder: folder },
  )
  // A process that is left behind would keep the tests from ending.
  t.after(host.end)
  // Before the start there is no model, and the answer is null and not an error.
  equal(await embedText('xylophone lessons'), null)
  await host.start()
  // The first figure is half the notes model. The second is all of it, 37, plus half the chat
  // model, 320, so progress adds up over both files and the notes model comes first.
  deepEqual(fetched, [18, 37 + 320])
  const { modelDownload, model } = llmState.read()
  deepEqual(
    [modelDownload, model],
    [
      { downloadedMB: 676, totalMB: 676, done: true },
      { loaded: true, name: 'tiny-qwen3.gguf' },
    ],
  )
  // Kept for the comparison by identity below: the same array has to come back, which shows that
  // the vector was remembered and not computed again.
  const vector = (await vectorOf('xylophone lessons'))!
  // The vector has length 1 within a small rounding error.
  equal(Math.abs(Math.hypot(...vector) - 1) < 1e-5, true)
  // One vector for a question with its marks and without.
  equal(await embedText('Xylophone  lessons?'), vector)
  // Longer than the model can read.
  notEqual(await vectorOf('a pasted paragraph '.repeat(300)), null)
  // The characters take several bytes each, so the joined pieces also show that none was broken on
  // the way.
  equal(await written('What was the tea?'), 'お茶は 5.00 でした。')

  // Ends the process behind the host's back; the host has to notice the exit and start another.
  runtimes[0].end()
  // Both conditions are needed: the model alone could still be the one of the ended process.
  await until(() => runtimes.length === 2 && loadedModels.model !== undefined)
  notEqual(await vectorOf('tuba lessons'), null)
  equal(await written('And now?'), 'お茶は 5.00 でした。')
  host.end()
  await until(() => embeddingStatus() !== 'loaded')
  // After the host was ended, a start creates no third process.
  await host.start()
  equal(runtimes.length, 2)
})

test('a text can be stopped while it is written, and the next one comes whole', async (t) => {
  const runtime = startEagerRuntime()
  t.after(runtime.end)
  const file = path.join(temporaryFolder(), 'endless.gguf')
  fs.writeFileSync(file, chatModel({ answer: 'On and on it goes. ', endless: true }))
  const model = await runtime.loadWritingModel(file, 2048)
  const stop = new AbortController()
  let pieces = 0
  // An abort ends this loop quietly; it does not throw.
  for await (const _ of model.write('Go on.', { maxTokens: 1900, signal: stop.signal })) {
    if (++pieces === 10) stop.abort()
  }
  equal(pieces < 1900, true)
  // The text begins at its first word again, so nothing left over from the stopped one gets into
  // it.
  const next = await Array.fromAsync(model.write('Go on.', { maxTokens: 5 }))
  equal(next.join(''), 'On and on it goes. ')
  runtime.end()
  // Waits until the process is really gone, so the call after it has no one to answer and must be
  // rejected instead of hanging.
  await new Promise<void>((resolve) => runtime.onExit(resolve))
  await rejects(runtime.embed('nobody is there any more'))
})

test('a file that is no model is told of in words', async (t) => {
  const runtime = startEagerRuntime()
  t.after(runtime.end)
  const file = path.join(temporaryFolder(), 'broken.gguf')
  // Overwrites the start of a valid model with zeros, so the file exists and has its full size but
  // cannot be read as a model.
  fs.writeFileSync(file, chatModel().fill(0, 0, 100))
  await rejects(runtime.loadWritingModel(file, 2048), { message: /^“broken\.gguf” is damaged, or / })
})

test('a download that the person stopped is not begun again by itself', async () => {
  setDataFolder(temporaryFolder())
  const allowed: boolean[] = []
  const host = createModelHost(
    {
      startModelRuntime: startEagerRuntime,
      async fetchModel(_: ModelFile, __: string, { mayAsk, signal }: FetchOptions) {
        allowed.push(mayAsk)
        // Without leave to ask, only what is already on the disk could be given, and that is
        // nothing.
        if (!mayAsk) return null
        // This download never finishes; only the abort signal ends it.
        return new Promise<never>((_, reject) => {
          signal.addEventListener('abort', () => reject(signal.reason))
        })
      },
    },
    { modelsFolder: '' },
  )
  // Not awaited, because the start can end only after the download is stopped on the next line.
  const started = host.start()
  host.stopDownload()
  await started
  // Stopping counts as a pause and leaves no error for the person to read.
  deepEqual([llmState.read().modelDownload?.paused, llmState.read().model.error], [true, undefined])
  await host.start()
  const timesAsked = () => allowed.filter(Boolean).length
  // The second start did call fetchModel, but without leave to ask, so the count stays at 1.
  equal(timesAsked(), 1)
  equal(embeddingStatus(), 'missing')
  // An explicit wish overrides the pause, and the download is asked for a second time.
  const again = host.startAnyway()
  host.stopDownload()
  await again
  equal(timesAsked(), 2)
})

test('a chat model that is there answers, also while the notes model cannot be fetched', async (t) => {
  t.mock.method(console, 'error', () => {})
  // The scripted model sits in a shared object, so it is removed before other tests can find it.
  t.after(() => delete loadedModels.model)
  const folder = temporaryFolder()
  setDataFolder(folder)
  const file = path.join(folder, 'qwen.gguf')
  // An empty file is enough, since the loading below does not read it.
  fs.writeFileSync(file, '')
  const host = createModelHost(
    {
      startModelRuntime: () =>
        ({
          onExit() {},
          loadWritingModel: async () => scriptedModel().model,
        }) as Partial<ModelRuntime> as ModelRuntime,
      async fetchModel({ reference }: ModelFile) {
        if (reference.includes('bge')) throw new Error('The model server could not be reached.')
        return file
      },
    },
    { modelsFolder: folder },
  )
  // The second time only the notes model is tried again.
  for (const _ of ['first', 'second']) {
    await host.start()
    // The failure of the notes model shows in its own status only; the chat model's state has no
    // error in it.
    deepEqual([llmState.read().model, embeddingStatus()], [{ loaded: true, name: 'made-up' }, 'failed'])
  }
})

test('a server that refuses is left alone for days, one that cannot be reached is asked again', async (t) => {
  t.mock.method(console, 'error', () => {})
  const told = { en: 'No.', ja: 'いいえ。' }
  // The name of the error alone decides whether a later start may ask again.
  for (const [name, mayAskAgain] of [
    ['RefusedRequest', false],
    ['Error', true],
  ] as const) {
    setDataFolder(temporaryFolder())
    const allowed: boolean[] = []
    const host = createModelHost(
      {
        startModelRuntime: startEagerRuntime,
        async fetchModel({ bytes }: ModelFile, _: string, { mayAsk, onProgress }: FetchOptions) {
          allowed.push(mayAsk)
          if (!mayAsk) return null
          onProgress?.(bytes)
          throw Object.assign(toldError(told), { name })
        },
      },
      { modelsFolder: '' },
    )
    await host.start()
    // Compared by identity: the message in both languages reaches the state as the very object
    // that was thrown with the error.
    equal(llmState.read().model.error, told)
    // Whatever had come was deleted.
    equal(llmState.read().modelDownload?.downloadedMB, 0)
    await host.start()
    // Two starts lead to two requests after an unreachable server, but to one after a refusal.
    equal(allowed.filter(Boolean).length, mayAskAgain ? 2 : 1)
  }
})

test('models that end their process again and again are left alone, and the person reads why', async (t) => {
  t.mock.method(console, 'error', () => {})
  setDataFolder(temporaryFolder())
  let starts = 0
  const host = createModelHost(
    {
      // Each of these processes reports its exit as soon as a model is to be loaded, and the load
      // fails with it.
      startModelRuntime() {
        starts++
        let tellExit = () => {}
        const loadEmbeddingModel = () => {
          tellExit()
          return Promise.reject(new Error('The other end of the call has gone.'))
        }
        const onExit = (listener: () => void) => {
          tellExit = listener
        }
        return { loadEmbeddingModel, onExit } as Partial<ModelRuntime> as ModelRuntime
      },
      fetchModel: async () => 'model.gguf',
    },
    { modelsFolder: '' },
  )
  await host.start()
  // One start and three further attempts by the host itself. The start after this must not add a
  // fifth.
  await until(() => starts === 4)
  await host.start()
  deepEqual(
    [starts, llmState.read().model.error?.en],
    [4, 'The language models ended while they were loading. Is there enough free memory?'],
  )
})

test('a notes model that has changed on the disk is not asked for the meaning of anything', async () => {
  const folder = temporaryFolder()
  setDataFolder(folder)
  // The real fetchModel is used here, so the pause keeps it from beginning a download.
  pauseModels()
  const file = path.join(folder, modelFileName(notesModel))
  fs.writeFileSync(file, '')
  // Stretches the empty file to the expected size, so a check of the size alone would accept it.
  fs.truncateSync(file, notesModel.bytes)
  // Loading would succeed with this runtime, so the status 'missing' shows that the file was
  // turned down before that.
  const loaded = { onExit() {}, loadEmbeddingModel: async () => {} } as Partial<ModelRuntime> as ModelRuntime
  await createModelHost({ startModelRuntime: () => loaded, fetchModel }, { modelsFolder: folder }).start()
  // The file that did not match has also been deleted.
  deepEqual([embeddingStatus(), fs.existsSync(file)], ['missing', false])
})
