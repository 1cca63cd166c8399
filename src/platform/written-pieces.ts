import type { Remote } from '../bridge/call-channel.ts'
import type { WritingModel, WritingOptions } from './model-runtime.ts'

/** What the end of a call channel offers at which a model writes. */
export type Writer = {
  /** Hands each piece to `wrote` of the other end, and ends with the last one. */
  write(id: number, prompt: string, maxTokens: number): Promise<void>
  stopWriting(id: number): void
}

/** What that end asks for. */
export type WriterListener = { wrote(id: number, piece: string): void }

/** Reads what a model writes at the other end of a call channel. */
export function createPieceReader(remote: Pick<Remote<Writer>, keyof Writer>) {
  /** Who hears the pieces of a text that is being written. */
  const listeners = new Map<number, (piece: string) => void>()
  let lastId = 0

  async function* write(prompt: string, { maxTokens, signal }: WritingOptions) {
    const id = ++lastId
    const pieces: string[] = []
    let hear = Promise.withResolvers<void>()
    listeners.set(id, (piece) => {
      pieces.push(piece)
      hear.resolve()
    })
    const stop = () => remote.stopWriting(id).catch(() => {})
    signal?.addEventListener('abort', stop, { once: true })
    let hasEnded = false
    const ended = remote.write(id, prompt, maxTokens).finally(() => {
      hasEnded = true
      hear.resolve()
    })
    // Whoever reads the pieces meets the failure below.
    ended.catch(() => {})
    try {
      if (signal?.aborted) stop()
      while (pieces.length > 0 || !hasEnded) {
        if (pieces.length === 0) await hear.promise
        hear = Promise.withResolvers()
        yield* pieces.splice(0)
      }
      await ended
    } finally {
      // Nobody reads any more. A text begun before the model has stopped would be cut off with this one.
      if (!hasEnded) await Promise.allSettled([stop(), ended])
      listeners.delete(id)
      signal?.removeEventListener('abort', stop)
    }
  }

  return {
    write: write satisfies WritingModel['write'],
    wrote: (id, piece) => listeners.get(id)?.(piece),
  } satisfies WriterListener & Pick<WritingModel, 'write'>
}
