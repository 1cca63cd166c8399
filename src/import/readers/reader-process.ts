import { spawn } from 'node:child_process'
import { fileURLToPath } from 'node:url'

/** A function of a module, and what it is given. */
export type ProcessWork = { module: string; name: string; given: unknown[] }

/**
 * No core file, two minutes of the processor's time, 2 GB of memory. The system holds the process to them, also when the
 * application has ended first. The largest workbook takes half a minute, and far longer on an old machine.
 */
const limits = 'ulimit -c 0; ulimit -t 120; ulimit -d 2097152; exec "$0" "$@"'
/** For a process that neither works nor answers. */
const longestWait = 300_000

/**
 * What a function of another module answers, worked out in a process of its own: a file made to be slow or to fill the
 * memory ends that process, not the application. Raises when it does, and when the function does.
 */
export async function inProcess<Answer>(module: URL, name: string, ...given: unknown[]): Promise<Answer> {
  const script = fileURLToPath(new URL('./process-work.ts', import.meta.url))
  const worker = spawn('/bin/sh', ['-c', limits, process.execPath, '--max-old-space-size=1024', script], {
    serialization: 'advanced',
    stdio: ['ignore', 'ignore', 'ignore', 'ipc'],
    timeout: longestWait,
    killSignal: 'SIGKILL',
  })
  const { promise, resolve, reject } = Promise.withResolvers<Answer>()
  worker.once('message', (answer) => resolve(answer as Answer))
  worker.on('error', reject)
  worker.once('exit', () => reject(new Error('The reading ended without an answer.')))
  const work: ProcessWork = { module: module.href, name, given }
  // A process that could not be started has no channel.
  worker.once('spawn', () => worker.send(work, (error) => error && reject(error)))
  try {
    return await promise
  } finally {
    worker.kill('SIGKILL')
  }
}
