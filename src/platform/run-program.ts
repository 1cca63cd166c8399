import { spawn } from 'node:child_process'

export type ProgramResult = {
  /** Null when a signal ended the program. */
  code: number | null
  output: string
  errors: string
}

/**
 * Runs a program to its end with its arguments as they are, never through a shell. It does not outlive this
 * process. Raises when it cannot be started.
 */
export function runProgram(program: string, args: string[]): Promise<ProgramResult> {
  return new Promise((resolve, reject) => {
    const child = spawn(program, args, { stdio: ['ignore', 'pipe', 'pipe'] })
    const end = () => child.kill()
    process.once('exit', end)
    let output = ''
    let errors = ''
    child.stdout.setEncoding('utf8').on('data', (text) => {
      output += text
    })
    child.stderr.setEncoding('utf8').on('data', (text) => {
      errors += text
    })
    child.once('error', (error) => {
      process.off('exit', end)
      reject(error)
    })
    child.once('close', (code) => {
      process.off('exit', end)
      resolve({ code, output, errors })
    })
  })
}

/** Whether an error says that there is no such program. */
export function isMissingProgram(error: unknown): boolean {
  return error instanceof Error && 'code' in error && error.code === 'ENOENT'
}
