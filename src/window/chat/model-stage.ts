import type { PageState } from '../app-state.ts'

/** How the models are doing, as the window tells it. Most questions are answered whatever they do. */
type ModelStage = 'ready' | 'halted' | 'downloading' | 'loading'

export function modelStage({ model, modelDownload }: PageState): ModelStage {
  if (model.loaded) return 'ready'
  if (modelDownload?.paused || model.error !== undefined) return 'halted'
  return modelDownload && !modelDownload.done ? 'downloading' : 'loading'
}
