import { Worker } from 'node:worker_threads'

/** A function of a module, and what it is given. */
export type ThreadWork = { module: string; name: string; given: unknown[] }

/** Of the processor's time: on a busy machine a harmless file can take far longer by the clock. */
const longestWork = 30_000
const mostMemory = 1024

/**
 * What a function of another module answers, worked out in a thread of its own: a file made to be slow or to fill the
 * memory ends that thread, not the application. Raises when the function does, or when it takes too long.
 */
export async function inThread<Answer>(module: URL, name: string, ...given: unknown[]): Promise<Answer> {
  const worker = new Worker(new URL('./thread-work.ts', import.meta.url), {
    workerData: { module: module.href, name, given } satisfies ThreadWork,
    resourceLimits: { maxOldGenerationSizeMb: mostMemory },
  })
  const { promise, resolve, reject } = Promise.withResolvers<Answer>()
  worker.once('message', resolve)
  worker.once('error', reject)
  worker.once('exit', () => reject(new Error('The reading ended without an answer.')))
  const watch = setInterval(async () => {
    // A thread that has just ended has no usage to tell.
    const { user, system } = await worker.cpuUsage().catch(() => ({ user: 0, system: 0 }))
    if ((user + system) / 1000 > longestWork) reject(new Error('The reading took too long.'))
  }, 1000)
  try {
    return await promise
  } finally {
    clearInterval(watch)
    await worker.terminate()
  }
}
