import { firstState } from '../bridge/first-state.ts'
import type { Told } from '../bridge/told-error.ts'
import type { LedgerSummary } from '../budget/figures/ledger-summary.ts'
import type { ChatItem } from './chat-items.ts'
import type { Language } from './language.ts'
import { packageRecord } from './package-record.ts'
import type { UpdateRecord } from './update-record.ts'

/**
 * All that the window shows of the application as a whole. Never changed in place: whoever keeps a record, or a
 * part of one, keeps it as it was. A field that may be missing is missing until its first writer has run.
 */
export type LlmState = {
  appVersion: string
  /** The operating system and the processor, for a feedback mail. */
  appMachine: string
  /** Whether banks are linked through the sync server. */
  connected: boolean
  /** The model that writes what no rule could answer. */
  model: ModelState
  chatSession: ChatSessionState
  /** `paused` while nothing is fetched: the person stopped it, or the server refused. */
  modelDownload?: { downloadedMB: number; totalMB: number; done: boolean; paused?: boolean }
  /** The model that reads messages beside the rules. */
  rewriter: ReaderStatus
  update?: UpdateRecord
  uiLanguage?: Language
  ledger?: LedgerSummary
  /** Counts the changes that reached the ledger without a call from the window. */
  ledgerRevision?: number
  /** The local day, YYYY-MM-DD. */
  today?: string
}

type ModelState = {
  loaded: boolean
  /** Why it is not up, where something failed. */
  error?: Told
  /** The file's name, once loaded. */
  name?: string
}

export type ChatSessionState = {
  loaded: boolean
  generatingResult: boolean
  /** The newest of the chat as it is shown, oldest first. */
  simplifiedChat: ChatItem[]
  /** How many items stand before those. */
  olderItems: number
  /** What the next question continues from, in words. */
  continuing: string | null
  /** What is typed and not sent yet. */
  draftPrompt: string
}

export type ReaderStatus = {
  /** Whether the person wants it. */
  enabled: boolean
  /** `damaged` where a file that ships with the application is not as it was. */
  status: 'off' | 'loading' | 'ready' | 'error' | 'damaged'
}

/** The one record of this process. */
export const llmState = createStateStore<LlmState>({
  appVersion: packageRecord.version,
  appMachine: machineLine(),
  ...firstState,
})

/** Holds one record. Changes made in one step reach the listeners as one call, with the record as it then stands. */
export function createStateStore<State extends object>(first: State) {
  let current = first
  let isTelling = false
  const listeners = new Set<(state: State) => void>()

  function replace(next: State) {
    current = next
    if (isTelling) return
    isTelling = true
    queueMicrotask(() => {
      isTelling = false
      for (const listener of listeners) listener(current)
    })
  }

  return {
    read: () => current,
    replace,
    /** Replaces the record by a copy in which only these fields are new. */
    change: (fields: Partial<State>) => replace({ ...current, ...fields }),
    /** Gives the operation that ends it. */
    onChange(listener: (state: State) => void): () => void {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
  }
}

/** The operating system's own name and the processor's architecture. */
export function machineLine(
  platform: string = process.platform,
  architecture: string = process.arch,
): string {
  const names: Record<string, string> = { darwin: 'macOS', win32: 'Windows', linux: 'Linux' }
  return `${Object.hasOwn(names, platform) ? names[platform] : platform} ${architecture}`
}
