import { flushSync } from 'react-dom'
import { createStore } from '../store.ts'

/** The chat beside the page: open, or folded into a strip at the window's edge. */
export type Rail = {
  isOpen: boolean
  /** Whether the ledger held rows when that was last told; null before the first time. */
  hasRows: boolean | null
}

/** What can happen to the rail; `narrow` is a window that has become too small for both. */
export type RailEvent = { hasRows: boolean } | 'toggle' | 'open' | 'narrow'

export function nextRail(rail: Rail, event: RailEvent): Rail {
  if (event === 'toggle') return { ...rail, isOpen: !rail.isOpen }
  if (typeof event === 'string') return { ...rail, isOpen: event === 'open' }
  // Only when the first rows come or the last ones go. Otherwise it stays as the person left it.
  return event.hasRows === rail.hasRows ? rail : { isOpen: event.hasRows, hasRows: event.hasRows }
}

export const railStore = createStore<Rail>({ isOpen: false, hasRows: null })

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

/** Opens the chat for a question. A text given is put into the box, and the person sends it. */
export function askChat(text?: string): void {
  openRail()
  if (text === undefined) questionBox.current?.focus()
  else questionBox.current?.setText(text)
}
