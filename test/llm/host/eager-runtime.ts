import os from 'node:os'
import { mock } from 'node:test'
import { type ModelRuntime, startModelRuntime } from '../../../src/platform/model-runtime.ts'

/**
 * Starts the process of the models. It makes way for everything else, and beside other work a test would wait for minutes:
 * here it does not.
 */
export function startEagerRuntime(): ModelRuntime {
  const { mock: priority } = mock.method(os, 'setPriority', () => {})
  try {
    return startModelRuntime()
  } finally {
    priority.restore()
  }
}
