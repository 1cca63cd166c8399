// The process in which the models run, started by `model-runtime.ts`. Nothing else loads llama.cpp.
import path from 'node:path'
import {
  getLlama,
  type LlamaContextSequence,
  type LlamaEmbeddingContext,
  LlamaLogLevel,
  type LlamaModel,
  type Token,
} from 'node-llama-cpp'
import { createCallChannel } from '../bridge/call-channel.ts'
import type { Writer, WriterListener } from './written-pieces.ts'

/** What this process offers. */
export type ModelProcess = Writer & {
  loadEmbeddingModel(file: string): Promise<void>
  embed(text: string): Promise<number[]>
  /** Gives the model's name. One that is loaded already makes room. */
  loadWritingModel(file: string, contextSize: number): Promise<string>
  countTokens(prompt: string): Promise<number>
}

/** An embedding takes at most 511 tokens, two of which frame the text; more would be an error. */
const longestText = 509
/** A prompt is read in steps, for a running step cannot be stopped. */
const readingStep = 256

// With the defaults it would clone and build llama.cpp where its binary is missing.
const llama = getLlama({
  gpu: false,
  build: 'never',
  skipDownload: true,
  progressLogs: false,
  logLevel: LlamaLogLevel.error,
})
let embedding: LlamaEmbeddingContext | null = null
let writer: LlamaContextSequence | null = null
const stopped = new Set<number>()

/** Opens a model's file. What llama.cpp finds wrong with one helps its makers, not the person: they are told by the name. */
async function openModel(file: string): Promise<LlamaModel> {
  const runtime = await llama
  return runtime.loadModel({ modelPath: file }).catch((error) => {
    console.error(`[models] ${file} could not be loaded`, error)
    throw Object.assign(new Error('The file holds no model.'), { name: 'UnusableModel' })
  })
}

/** Loads a model with room for one conversation. All threads together would wait for one another. */
async function loadSequence(file: string, contextSize: number): Promise<LlamaContextSequence> {
  const runtime = await llama
  const model = await openModel(file)
  const threads = Math.max(1, Math.floor(runtime.cpuMathCores / 2))
  const context = await model.createContext({ contextSize, threads })
  return context.getSequence()
}

const served: ModelProcess = {
  async loadEmbeddingModel(file) {
    const before = embedding
    const model = await openModel(file)
    embedding = await model.createEmbeddingContext({ threads: 1 })
    await before?.model.dispose()
  },

  async embed(text) {
    const tokens = embedding!.model.tokenize(text).slice(0, longestText)
    return [...(await embedding!.getEmbeddingFor(tokens)).vector]
  },

  async loadWritingModel(file, contextSize) {
    const before = writer
    writer = null
    await before?.model.dispose()
    writer = await loadSequence(file, contextSize)
    return path.basename(file)
  },

  countTokens: async (prompt) => writer!.model.tokenize(prompt, true).length,

  async write(id, prompt, maxTokens) {
    const { model } = writer!
    const tokens = model.tokenize(prompt, true)
    // What the last prompt began with need not be read again.
    await writer!.adaptStateToTokens(tokens.slice(0, -1), false)
    let rest = tokens.slice(writer!.nextTokenIndex)
    while (rest.length > readingStep && !stopped.has(id)) {
      await writer!.evaluateWithoutGeneratingNewTokens(rest.slice(0, readingStep))
      rest = rest.slice(readingStep)
    }
    const [turnEnd] = model.tokenize('<|im_end|>', true)
    const before: Token[] = []
    let begun: Token[] = []
    let written = 0
    if (stopped.has(id)) return void stopped.delete(id)
    for await (const token of writer!.evaluate(rest, { temperature: 0 })) {
      if (token === turnEnd || stopped.has(id)) break
      begun.push(token)
      const text = model.detokenize(begun, true, before)
      // A character can take several tokens.
      const isWhole = !text.endsWith('\uFFFD')
      channel.remote.wrote(id, isWhole ? text : '').catch(() => {})
      if (isWhole) {
        before.push(...begun)
        begun = []
      }
      if (++written >= maxTokens) break
    }
    stopped.delete(id)
  },

  stopWriting: (id) => void stopped.add(id),
}

/** Nothing that it asks for takes time. */
const patienceMs = 60_000
const channel = createCallChannel<WriterListener>(
  served,
  (text) => process.send!(text),
  () => patienceMs,
)
process.on('message', (text: string) => channel.receive(text))
process.on('disconnect', () => process.exit())
