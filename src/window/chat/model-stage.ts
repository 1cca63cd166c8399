import type { PageState } from '../app-state.ts'

/** How the models are doing, as the window tells it. Most questions are answered whatever they do. */
export type ModelStage = 'ready' | 'halted' | 'downloading' | 'loading'

export function modelStage(state: PageState): ModelStage {
  const { modelDownload } = state
  if (stages(state).every(({ loaded }) => loaded)) return 'ready'
  if (modelDownload?.paused || modelError(state) !== undefined) return 'halted'
  return modelDownload && !modelDownload.done ? 'downloading' : 'loading'
}

/** Why they are not up, where something failed. */
export function modelError(state: PageState): string | undefined {
  return stages(state).find(({ error }) => error)?.error
}

function stages({ llama, model, context, contextSequence }: PageState) {
  return [llama, model, context, contextSequence]
}
