import type { Language } from '../../state/language.ts'
import { appState } from '../app-state.ts'
import { createStore, useStore } from '../store.ts'
import { englishTexts, japaneseTexts, type UiTextTable } from './text-tables.ts'

const tables: Record<Language, UiTextTable> = { en: englishTexts, ja: japaneseTexts }

/** Every word of the window in the language in force. Read at each draw, never kept. */
export let uiTexts: UiTextTable = englishTexts

const language = createStore<Language>('en')

/**
 * Changes the language of the window. To be called when the language arrives, not in a draw: it makes other views
 * draw again.
 */
export function setUiLanguage(next: Language): void {
  if (next === language.read()) return
  uiTexts = tables[next]
  // The page's fonts go by it. Where texts are used alone, there is no page.
  const { document } = globalThis as { document?: { documentElement: { lang: string } } }
  if (document) document.documentElement.lang = next
  language.replace(next)
}

export function currentUiLanguage(): Language {
  return language.read()
}

// Heard before any view is, so that what a new state draws is in its language already.
appState.onChange(({ uiLanguage }) => {
  if (uiLanguage) setUiLanguage(uiLanguage)
})

/** The language in force. A view that is memoised, or the root of others, draws again with it. */
export function useUiLanguage(): Language {
  return useStore(language, (current) => current)
}
