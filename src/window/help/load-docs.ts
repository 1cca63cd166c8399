import { appState } from '../app-state.ts'
import type { HelpDocs } from './help-docs.ts'
import { readPages } from './read-pages.ts'

const addresses = import.meta.glob<string>('./pages/*.md', { query: '?url', import: 'default', eager: true })

/** Reads the help pages, once. After a failure the next call tries again. */
export const loadHelpDocs = onceAsync<HelpDocs>(async () => {
  const files = await Promise.all(
    Object.entries(addresses).map(async ([file, address]) => {
      const answer = await fetch(address)
      if (!answer.ok) throw new Error(`The help page ${address} is missing.`)
      return [file.replace(/^.*\/|\.md$/g, ''), await answer.text()]
    }),
  )
  return readPages(Object.fromEntries(files), appState.read().appVersion ?? '')
})

/** Gives every caller the one call that is under way or done, and forgets it when it fails. */
function onceAsync<Value>(load: () => Promise<Value>): () => Promise<Value> {
  let loading: Promise<Value> | null = null
  return () => {
    loading ??= load().catch((error) => {
      loading = null
      throw error
    })
    return loading
  }
}
