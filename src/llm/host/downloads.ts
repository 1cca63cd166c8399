import type { Desktop } from '../../platform/desktop.ts'
import { type FetchOptions, type ModelFile, receivedBytes } from '../../platform/model-download.ts'
import { llmState } from '../../state/llm-state.ts'
import { endModelPause, isModelPause, pauseModels } from '../../state/model-pause.ts'

/** How long nothing is asked again of a server that said no. */
const restDays = 7

/** How one file is fetched. */
export type FetchChoice = Partial<Pick<FetchOptions, 'recheck' | 'mayAsk'>>

/** Fetches these models into their folder, and shows in the application's state how much of them all is there. */
export function createDownloads(
  fetchModel: Desktop['fetchModel'],
  folder: string,
  models: readonly ModelFile[],
) {
  const received = new Map(models.map((model) => [model, receivedBytes(model, folder)]))
  let control = new AbortController()

  function show(isPaused = false) {
    const record = {
      ...inMegabytes(sum(received.values()), sum(models.map(({ bytes }) => bytes))),
      done: models.every((model) => received.get(model) === model.bytes),
      ...(isPaused && { paused: true }),
    }
    const { modelDownload } = llmState.read()
    // Each change goes to the window with the whole state.
    if (JSON.stringify(record) !== JSON.stringify(modelDownload)) llmState.change({ modelDownload: record })
  }

  return {
    /** The path of a model's file; null while it is missing and nothing is to be fetched. */
    async fetch(
      model: ModelFile,
      { recheck, mayAsk = !isModelPause() }: FetchChoice = {},
    ): Promise<string | null> {
      control = new AbortController()
      const { signal } = control
      // A server can take its time for the first byte.
      if (mayAsk) show()
      try {
        const file = await fetchModel(model, folder, {
          signal,
          recheck,
          mayAsk,
          onProgress(bytes) {
            received.set(model, bytes)
            // The last piece can come after the download was stopped.
            if (!signal.aborted) show()
          },
        })
        if (file !== null) received.set(model, model.bytes)
        show(file === null)
        return file
      } catch (error) {
        if (signal.aborted) return null
        // What was wrong has been deleted.
        received.set(model, receivedBytes(model, folder))
        const isRefused = error instanceof Error && error.name === 'RefusedRequest'
        if (isRefused) pauseModels(restDays)
        show(isRefused)
        throw error
      }
    },

    /** Ends the download that runs, for good: nothing is fetched by itself any more. */
    stop() {
      pauseModels()
      control.abort()
      show(true)
    },

    /** The person wants them after all. */
    allow: endModelPause,

    /** Ends the download that runs, which the next start of the application goes on with. */
    abort: () => control.abort(),
  }
}

function sum(numbers: Iterable<number>): number {
  return [...numbers].reduce((total, number) => total + number, 0)
}

function inMegabytes(received: number, total: number): { downloadedMB: number; totalMB: number } {
  return { downloadedMB: Math.round(received / 1_000_000), totalMB: Math.round(total / 1_000_000) }
}
