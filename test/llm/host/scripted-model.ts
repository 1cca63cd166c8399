import type { WritingModel, WritingOptions } from '../../../src/platform/model-runtime.ts'

/** A model that writes the given texts in turn, and the last one from then on. A token is a word with what follows it. */
export function scriptedModel(...outputs: string[]) {
  const asked: ({ prompt: string } & WritingOptions)[] = []
  const model: WritingModel = {
    name: 'made-up',
    countTokens: async (prompt) => wordsOf(prompt).length,
    async *write(prompt, options) {
      asked.push({ prompt, ...options })
      const output = outputs[Math.min(asked.length, outputs.length) - 1]
      for (const word of wordsOf(output).slice(0, options.maxTokens)) {
        if (options.signal?.aborted) return
        yield word
      }
    },
  }
  return { model, asked }
}

const wordsOf = (text: string) => text.match(/\S+\s*/g) ?? []
