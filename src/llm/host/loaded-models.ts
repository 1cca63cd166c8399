import type { CheckingModel, WritingModel } from '../../platform/model-runtime.ts'

/** The models that are up now. Each turn takes those that are there when it begins. */
export const loadedModels: {
  model?: WritingModel
  /** The size of its file. */
  modelBytes?: number
  checker?: CheckingModel
} = {}
