// The process in which the models run, started by `model-runtime.ts`.
import { getLlama, type LlamaEmbeddingContext, LlamaLogLevel } from 'node-llama-cpp'
import { createCallChannel } from '../bridge/call-channel.ts'

/** What this process offers. */
export type ModelProcess = {
  loadEmbeddingModel(file: string): Promise<void>
  embed(text: string): Promise<number[]>
}

/** An embedding takes at most 511 tokens, two of which frame the text; more would be an error. */
const longestText = 509

// With the defaults it would clone and build llama.cpp where its binary is missing.
const llama = getLlama({
  gpu: false,
  build: 'never',
  skipDownload: true,
  progressLogs: false,
  logLevel: LlamaLogLevel.error,
})
let embedding: LlamaEmbeddingContext | null = null

const served: ModelProcess = {
  async loadEmbeddingModel(file) {
    const model = await (await llama).loadModel({ modelPath: file })
    // More threads would wait for one another whenever the machine has other work.
    embedding = await model.createEmbeddingContext({ threads: 1 })
  },
  async embed(text) {
    const tokens = embedding!.model.tokenize(text).slice(0, longestText)
    return [...(await embedding!.getEmbeddingFor(tokens)).vector]
  },
}

const channel = createCallChannel(
  served,
  (text) => process.send!(text),
  () => 0,
)
process.on('message', (text: string) => channel.receive(text))
process.on('disconnect', () => process.exit())
