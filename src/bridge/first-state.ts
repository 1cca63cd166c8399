import type { LlmState } from '../state/llm-state.ts'

/** The application's state before anything has begun: what the main process starts with, and the page too. */
export const firstState: Omit<LlmState, 'appVersion' | 'appMachine'> = {
  connected: false,
  model: { loaded: false },
  rewriter: { enabled: true, status: 'off' },
  chatSession: {
    loaded: false,
    generatingResult: false,
    simplifiedChat: [],
    olderItems: 0,
    continuing: null,
    draftPrompt: '',
  },
}
