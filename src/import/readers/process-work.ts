// Runs in a process of its own, started by reader-process.ts, which ends it with the answer. An error ends it as well.
import type { ProcessWork } from './reader-process.ts'

process.on('message', async ({ module, name, given }: ProcessWork) => {
  const functions = await import(module)
  process.send?.(await functions[name](...given))
})
