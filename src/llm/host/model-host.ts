import { chatContextSize, chatModel, embeddingModel } from '../../bridge/build-settings.ts'
import { type Told, toldBy } from '../../bridge/told-error.ts'
import type { Desktop } from '../../platform/desktop.ts'
import type { ModelFile } from '../../platform/model-download.ts'
import type { ModelRuntime } from '../../platform/model-runtime.ts'
import { llmState } from '../../state/llm-state.ts'
import { createDownloads, type FetchChoice } from './downloads.ts'
import { embeddingStatus, setEmbeddingRuntime } from './embedding.ts'
import { loadedModels } from './loaded-models.ts'

export type ModelHost = ReturnType<typeof createModelHost>

/** A process that ends again and again is not started without end. */
const mostFailedStarts = 4
/** Mostly the system has ended the process, to have its memory back. */
const endedWhileLoading: Told = {
  en: 'The language models ended while they were loading. Is there enough free memory?',
  ja: '言語モデルが、読み込みの途中で終了しました。メモリの空きは足りていますか？',
}
/** Between two tries to fetch what could not be fetched. */
const retryAfterMs = 60_000

type ModelHostOptions = {
  modelsFolder: string
  /** A chat model to use in place of the one that is fetched. */
  ownModel?: string
}

/** Fetches the models once, and brings them up beside the application: no question waits for them. */
export function createModelHost(
  { startModelRuntime, fetchModel }: Pick<Desktop, 'startModelRuntime' | 'fetchModel'>,
  { modelsFolder, ownModel }: ModelHostOptions,
) {
  const wanted = ownModel ? [embeddingModel] : [embeddingModel, chatModel]
  const downloads = createDownloads(fetchModel, modelsFolder, wanted)
  let runtime: ModelRuntime | null = null
  let running: Promise<void> | null = null
  let lastStart = 0
  let failedStarts = 0
  let isQuitting = false

  function startedRuntime(): ModelRuntime {
    if (runtime) return runtime
    const started = startModelRuntime()
    started.onExit(() => {
      runtime = null
      failedStarts++
      forgetModels()
      // The next question finds them again.
      if (!isQuitting) (running ?? Promise.resolve()).then(start)
    })
    runtime = started
    return started
  }

  /** Has a model loaded; false while its file is missing and nothing is to be fetched. */
  async function bringUp(
    model: ModelFile,
    load: (file: string) => Promise<unknown>,
    options?: FetchChoice,
  ): Promise<boolean> {
    const file = await downloads.fetch(model, options)
    if (file === null || isQuitting) return false
    await load(file).catch(async (error) => {
      // A failing disk changes files. One that is as it was will not load the second time either.
      const whole = await downloads.fetch(model, { recheck: true })
      if (whole === null || isQuitting) throw error
      await load(whole)
    })
    return true
  }

  async function bringUpEmbedding(options?: FetchChoice) {
    setEmbeddingRuntime(null, 'loading')
    // A damaged one still loads, and takes texts for others. What the large one writes is held against the ledger.
    const wholeOnly = { recheck: true, ...options }
    try {
      if (!(await bringUp(embeddingModel, loadEmbedding, wholeOnly))) setEmbeddingRuntime(null, 'missing')
    } catch (error) {
      setEmbeddingRuntime(null, 'failed')
      throw error
    }
  }

  async function loadEmbedding(file: string) {
    const started = startedRuntime()
    await started.loadEmbeddingModel(file)
    setEmbeddingRuntime(started)
  }

  async function loadWriter(file: string) {
    llmState.change({ model: { loaded: false } })
    const model = await startedRuntime().loadWritingModel(file, chatContextSize)
    loadedModels.model = model
    llmState.change({ model: { loaded: true, name: model.name } })
    failedStarts = 0
  }

  /** The small one first: with it notes are found, long before the large one is there. */
  async function bringUpAll() {
    const endedBefore = failedStarts
    const hasEnded = () => failedStarts > endedBefore
    let failure: unknown
    const keep = (error: unknown) => {
      failure = error
    }
    if (llmState.read().model.error) llmState.change({ model: { loaded: false } })
    if (embeddingStatus() !== 'loaded') await bringUpEmbedding().catch(keep)
    if (!loadedModels.model && !isQuitting && !hasEnded()) {
      // Without the small one, a large one that is there answers all the same.
      const options = failure ? { mayAsk: false } : {}
      await (ownModel ? loadWriter(ownModel) : bringUp(chatModel, loadWriter, options)).catch(keep)
    }
    if (!failure || isQuitting) return
    console.error('[models] they could not be brought up', failure)
    if (loadedModels.model) return
    llmState.change({ model: { loaded: false, error: toldBy(failure) ?? endedWhileLoading } })
  }

  function run(work: () => Promise<void>): Promise<void> {
    lastStart = Date.now()
    const newest = (running ? running.then(work) : work()).finally(() => {
      if (running === newest) running = null
    })
    running = newest
    return newest
  }

  const isUp = () => embeddingStatus() === 'loaded' && loadedModels.model !== undefined

  /** Brings up what is not up. One run at a time: whoever asks meanwhile waits for it. */
  function start(): Promise<void> {
    if (running) return running
    return isQuitting || isUp() || failedStarts >= mostFailedStarts ? Promise.resolve() : run(bringUpAll)
  }

  return {
    start,
    /** For each moment at which a connection may be back. */
    retry() {
      // The clock can have been set back meanwhile.
      if (Math.abs(Date.now() - lastStart) >= retryAfterMs) start()
    },
    /** The person wants the models after all. */
    startAnyway(): Promise<void> {
      downloads.allow()
      failedStarts = 0
      // One that was just stopped is still ending.
      return run(bringUpAll)
    },
    stopDownload: downloads.stop,
    /** Looks the embedding model's file through, and fetches it where it is missing or damaged. */
    redownloadEmbedding: (): Promise<void> =>
      run(() =>
        bringUpEmbedding({ mayAsk: true }).catch((error) => {
          console.error('[models] the notes model could not be fetched again', error)
        }),
      ),
    /** Ends everything for good. */
    end() {
      isQuitting = true
      downloads.abort()
      runtime?.end()
    },
  }
}

function forgetModels() {
  delete loadedModels.model
  setEmbeddingRuntime(null, 'failed')
  llmState.change({ model: { loaded: false } })
}
