/*
 * Keeps one optional model in step with a switch that can change at any moment. `bringUp` fetches
 * the file, loads it through the runtime and puts the result in `loadedModels.checker`, telling
 * `llmState` each stage on the way. The switch is asked again after the fetch and after the load,
 * since either can take long. `unload` takes the model away, and `abort` ends just the download;
 * both go through the one shared abort controller.
 */
import type { checkerModel } from '../../bridge/build-settings.ts'
import { errorMessage } from '../../bridge/error-message.ts'
import type { Desktop } from '../../platform/desktop.ts'
import type { ModelRuntime } from '../../platform/model-runtime.ts'
import { isCheckerEnabled } from '../../state/checker-switch.ts'
import { type CheckerStatus, llmState } from '../../state/llm-state.ts'
import { isModelPause } from '../../state/model-pause.ts'
import { inMegabytes } from './downloads.ts'
import { loadedModels } from './loaded-models.ts'

export type CheckerModel = typeof checkerModel

/** Fetches and loads the model that reads each question a second time, while the person wants it. */
export function createCheckerLoader(
  fetchModel: Desktop['fetchModel'],
  modelsFolder: string,
  model: CheckerModel,
) {
  let control = new AbortController()

  const isWanted = () => model !== null && isCheckerEnabled()

  function show(status: Omit<CheckerStatus, 'enabled'>) {
    llmState.change({ rewriter: { enabled: isCheckerEnabled(), ...status } })
  }

  return {
    // A model that is not wanted counts as up: there is nothing to bring up.
    isUp: () => !isWanted() || loadedModels.checker !== undefined,

    async bringUp(startedRuntime: () => ModelRuntime) {
      if (!isWanted() || loadedModels.checker) return
      const { bytes, contextSize } = model!
      // An aborted controller stays aborted, so each run needs a new one.
      control = new AbortController()
      const { signal } = control
      const onProgress = (received: number) => {
        // Progress that comes in after an abort must not replace "off" with "downloading".
        if (!signal.aborted) show({ status: 'downloading', ...inMegabytes(received, bytes) })
      }
      try {
        const options = { signal, onProgress, mayAsk: !isModelPause() }
        const file = await fetchModel(model!, modelsFolder, options)
        if (file === null || !isWanted()) return show({ status: 'off' })
        show({ status: 'loading' })
        const checker = await startedRuntime().loadCheckingModel(file, contextSize)
        // It can have been switched off meanwhile.
        if (!isWanted()) return await this.unload(startedRuntime())
        loadedModels.checker = checker
        show({ status: 'ready' })
      } catch (error) {
        // Whatever fails after an abort is shown as switched off, not as an error.
        if (signal.aborted) return show({ status: 'off' })
        console.error('[models] the checking model could not be brought up', error)
        show({ status: 'error', error: errorMessage(error) })
      }
    },

    /** Ends its download. */
    abort: () => control.abort(),

    async unload(runtime: ModelRuntime | null) {
      control.abort()
      // Forgotten before the wait below, so that nobody picks up a model that is being unloaded.
      delete loadedModels.checker
      if (model) show({ status: 'off' })
      await runtime?.unloadCheckingModel()
    },
  }
}
