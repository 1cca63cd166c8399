import { localDay } from '../bridge/days.ts'
import { firstState } from '../bridge/first-state.ts'
import type { LlmState } from '../state/llm-state.ts'
import { createStore, useStore } from './store.ts'

/** The application's state as the page knows it: until the first one arrives, not even the version. */
export type PageState = Omit<LlmState, 'appVersion' | 'appMachine'> &
  Partial<Pick<LlmState, 'appVersion' | 'appMachine'>>

/** The last state that the main process sent. It replaces this whole each time. */
export const appState = createStore<PageState>(firstState)

/**
 * The application's state, or the part of it that `pick` takes out. A streamed answer replaces the state many times
 * a second, so a view asks for what it shows and no more.
 */
export function useAppState(): PageState
export function useAppState<Part>(pick: (state: PageState) => Part): Part
export function useAppState(pick: (state: PageState) => unknown = (state) => state): unknown {
  return useStore(appState, pick)
}

/** The day that the ledger lives on, or the machine's until the first state arrives. */
export function today(): string {
  return appState.read().today ?? localDay(new Date())
}
