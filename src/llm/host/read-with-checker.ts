import type { CheckingModel, ReadingRequest } from '../../platform/model-runtime.ts'

let lastReading: Promise<unknown> = Promise.resolve()

/**
 * Has the checking model read a question; null when it fails, and as soon as the person stops the answer. One question at a
 * time: the model goes on with one that was stopped, and two at once would spoil each other.
 */
export async function readWithChecker(
  checker: CheckingModel,
  request: ReadingRequest,
  signal?: AbortSignal,
): Promise<string | null> {
  const reading = lastReading.then(() => (signal?.aborted ? null : checker.read(request)))
  lastReading = reading.catch(() => {})
  const stopped = new Promise<null>((resolve) => {
    signal?.addEventListener('abort', () => resolve(null), { once: true })
  })
  try {
    return await Promise.race([reading, stopped])
  } catch (error) {
    console.error('[models] the checking model could not read a question', error)
    return null
  }
}
