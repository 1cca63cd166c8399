import { useSyncExternalStore } from 'react'
import { keepUnchanged } from './keep-unchanged.ts'

type Store<Value> = ReturnType<typeof createStore<Value>>

/** Holds one value for as long as the page lives. A new value keeps those parts of the old one that equal its own. */
export function createStore<Value>(first: Value) {
  let current = first
  const listeners = new Set<(value: Value) => void>()
  return {
    read: () => current,
    replace(next: Value) {
      current = keepUnchanged(current, next)
      for (const listener of listeners) listener(current)
    },
    /** Gives the operation that ends it. */
    onChange(listener: (value: Value) => void, callNow = false): () => void {
      listeners.add(listener)
      if (callNow) listener(current)
      return () => void listeners.delete(listener)
    },
  }
}

/** What `pick` takes out of a store's value. The view draws again only when that changes. */
export function useStore<Value, Part>(store: Store<Value>, pick: (value: Value) => Part): Part {
  return useSyncExternalStore(store.onChange, () => pick(store.read()))
}
