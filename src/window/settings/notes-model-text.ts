import type { NotesModelState } from '../../llm/host/notes-model.ts'
import { uiTexts } from '../texts/ui-language.ts'

/** How the notes model is doing, in words; null before that is known. */
export function notesModelText(state: NotesModelState | null): string {
  const texts = uiTexts.settings.version
  if (!state || state.status === 'loading') return texts.notesLoading
  if (state.fault === 'unwritable') return texts.notesUnwritable
  if (state.status === 'loaded') return texts.notesLoaded
  return state.status === 'missing' || state.fault === 'download' ? texts.notesMissing : texts.notesFailed
}
