import { flushSync } from 'react-dom'
import { createStore } from '../store.ts'

/** The chat beside the page: open, or folded into a strip at the window's edge. */
type Rail = {
  isOpen: boolean
  /** Whether the ledger held rows when that was last told; null before the first time. */
  hasRows: boolean | null
  /** Whether it was open when Help was opened, and is to be so again; null while Help is closed. */
  beforeHelp: boolean | null
  /** How the person last had it beside Help. */
  besideHelp: boolean
  /** Whether the window is too small for both, so that the open chat covers the page. */
  isNarrow: boolean
}

/** What can happen to the rail. */
export type RailEvent =
  { hasRows: boolean } | { isHelpOpen: boolean } | { isNarrow: boolean } | 'toggle' | 'open'

export const firstRail: Rail = {
  isOpen: false,
  hasRows: null,
  beforeHelp: null,
  besideHelp: false,
  isNarrow: false,
}

export function nextRail(rail: Rail, event: RailEvent): Rail {
  const { beforeHelp } = rail
  if (event === 'toggle') {
    const isOpen = !rail.isOpen
    return { ...rail, isOpen, besideHelp: beforeHelp === null ? rail.besideHelp : isOpen }
  }
  if (typeof event === 'object' && 'isHelpOpen' in event) {
    if (event.isHelpOpen === (beforeHelp !== null)) return rail
    if (beforeHelp !== null) return { ...rail, isOpen: beforeHelp, beforeHelp: null }
    return { ...rail, isOpen: rail.besideHelp, beforeHelp: rail.isOpen }
  }
  // Beside Help, what is asked for or has become too narrow holds for the time after it too.
  const becomes = (isOpen: boolean) => ({ ...rail, isOpen, beforeHelp: beforeHelp === null ? null : isOpen })
  if (event === 'open') return becomes(true)
  if ('isNarrow' in event) return { ...(event.isNarrow ? becomes(false) : rail), isNarrow: event.isNarrow }
  // Only when the first rows come or the last ones go. Otherwise it stays as the person left it.
  const { hasRows } = event
  return hasRows === rail.hasRows ? rail : { ...becomes(hasRows && !rail.isNarrow), hasRows }
}

export const railStore = createStore(firstRail)

export function changeRail(event: RailEvent): void {
  railStore.replace(nextRail(railStore.read(), event))
}

type QuestionBoxHandle = {
  focus(): void
  setText(text: string): void
  /** Puts a question back, unless something else has been typed since. Gives whether it did. */
  restore(text: string): boolean
}

/** The box that questions are typed into, while the rail is open. */
export const questionBox: { current: QuestionBoxHandle | null } = { current: null }

/** Has the chat drawn at once, so that the question box is there. */
export function openRail(): void {
  flushSync(() => changeRail('open'))
}

/** Opens the folded chat, or folds the open one. */
export function toggleRail(): void {
  flushSync(() => changeRail('toggle'))
}

/** Opens the chat for a question. A text given is put into the box, and the person sends it. */
export function askChat(text?: string): void {
  openRail()
  if (text === undefined) questionBox.current?.focus()
  else questionBox.current?.setText(text)
}
