// Runs in a thread of its own, started by reader-thread.ts.
import { parentPort, workerData } from 'node:worker_threads'
import type { ThreadWork } from './reader-thread.ts'

const { module, name, given }: ThreadWork = workerData
const functions = await import(module)
parentPort?.postMessage(await functions[name](...given))
