import { embeddingModel } from '../../bridge/build-settings.ts'
import { errorMessage } from '../../bridge/error-message.ts'
import type { Desktop } from '../../platform/desktop.ts'
import type { ModelRuntime } from '../../platform/model-runtime.ts'
import { llmState } from '../../state/llm-state.ts'
import { createDownloads } from './downloads.ts'
import { setEmbeddingRuntime } from './embedding.ts'

export type ModelHost = ReturnType<typeof createModelHost>

/** A process that ends again and again is not started without end. */
const mostFailedStarts = 4
/** Between two tries to fetch what could not be fetched. */
const retryAfterMs = 60_000

/** Fetches the models once, and brings them up beside the application: no question waits for them. */
export function createModelHost(
  { startModelRuntime, fetchModel }: Pick<Desktop, 'startModelRuntime' | 'fetchModel'>,
  modelsFolder: string,
) {
  const downloads = createDownloads(fetchModel, modelsFolder, [embeddingModel])
  let runtime: ModelRuntime | null = null
  let running: Promise<void> | null = null
  let lastStart = 0
  let failedStarts = 0
  let isQuitting = false

  async function bringUp() {
    llmState.change({ model: { loaded: false } })
    try {
      const file = await downloads.fetch(embeddingModel)
      if (file === null) setEmbeddingRuntime(null, 'missing')
      else if (!isQuitting) await load(file)
    } catch (error) {
      if (isQuitting) return
      console.error('[models] they could not be brought up', error)
      setEmbeddingRuntime(null, 'failed')
      llmState.change({ model: { loaded: false, error: errorMessage(error) } })
    }
  }

  async function load(file: string) {
    const started = startModelRuntime()
    runtime = started
    started.onExit(() => {
      runtime = null
      failedStarts++
      llmState.change({ llama: { loaded: false } })
      setEmbeddingRuntime(null, 'failed')
    })
    try {
      await started.loadEmbeddingModel(file).catch(async (error) => {
        // A failing disk changes files. One that is as it was will not load the second time either.
        const whole = await downloads.fetch(embeddingModel, { recheck: true })
        if (whole === null) throw error
        await started.loadEmbeddingModel(whole)
      })
    } catch (error) {
      started.end()
      throw error
    }
    failedStarts = 0
    llmState.change({ llama: { loaded: true } })
    setEmbeddingRuntime(started)
  }

  /** Brings up what is not up. One run at a time: whoever asks meanwhile waits for it. */
  function start(): Promise<void> {
    if (!running && !runtime && !isQuitting && failedStarts < mostFailedStarts) {
      lastStart = Date.now()
      running = bringUp().finally(() => {
        running = null
      })
    }
    return running ?? Promise.resolve()
  }

  return {
    start,
    /** For each moment at which a connection may be back. */
    retry() {
      if (Date.now() - lastStart >= retryAfterMs) start()
    },
    stopDownload: downloads.stop,
    /** Ends everything for good. */
    end() {
      isQuitting = true
      downloads.abort()
      runtime?.end()
    },
  }
}
