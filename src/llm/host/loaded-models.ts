import type { WritingModel } from '../../platform/model-runtime.ts'
import type { ReadAnswers } from './answer-reader.ts'
import type { ReadMessage } from './message-reader.ts'

/** The models that are up now. Each turn takes those that are there when it begins. */
export const loadedModels: {
  model?: WritingModel
  /** Null where another thread would have it, and has not yet. */
  readMessage?: ReadMessage | null
  readAnswers?: ReadAnswers
} = {}
