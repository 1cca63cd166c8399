/*
 * Checks which settings text notesModelText picks for each pairing of status and fault, comparing
 * with the English table itself, so a rewording there breaks nothing here.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import type { NotesModelState } from '../../../src/llm/host/notes-model.ts'
import { notesModelText } from '../../../src/window/settings/notes-model-text.ts'
import { englishTexts } from '../../../src/window/texts/text-tables.ts'

test('Settings says of the notes model what can be done about it', () => {
  const texts = englishTexts.settings.version
  // The fault can change the text under one status: a failed download reads as a missing model,
  // any other failure as failed.
  for (const [status, fault, text] of [
    ['loading', null, texts.notesLoading],
    ['loaded', null, texts.notesLoaded],
    ['loaded', 'unwritable', texts.notesUnwritable],
    ['missing', null, texts.notesMissing],
    ['failed', 'download', texts.notesMissing],
    ['failed', null, texts.notesFailed],
  ] satisfies [NotesModelState['status'], NotesModelState['fault'], string][]) {
    equal(notesModelText({ status, fault }), text)
  }
  // No state at all reads like loading.
  equal(notesModelText(null), texts.notesLoading)
})
