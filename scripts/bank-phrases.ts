import fs from 'node:fs'
import path from 'node:path'
import type { BankName } from '../src/llm/host/phrase-bank.ts'
import { helpEntries } from '../src/llm/written/help-entries.ts'
import { type NoteSet, noNote, notePhrases, notes } from '../src/llm/written/notes.ts'

/** A phrase as it stands in its bank, and what it leads to: a name, or the place of its text. */
type BankPhrase = [label: string | number, phrase: string]

/** What each bank is made of, in its order. */
export const bankPhrases: Record<BankName, () => BankPhrase[]> = {
  router: () => labelled(readLists('tools')),
  // "Clothing" is itself what a hoodie is near to.
  things: () =>
    Object.entries(readLists('things') as Record<string, string[]>).flatMap(([category, things]) =>
      [...(category.startsWith('Other ') ? [] : [category]), ...things].map(
        (each): BankPhrase => [category, each],
      ),
    ),
  help: () =>
    helpEntries.flatMap(({ examples = [] }, place) => examples.map((each): BankPhrase => [place, each])),
  concepts: () => phrasesOfNotes('concepts'),
  tradeoffs: () => [
    ...phrasesOfNotes('tradeoffs'),
    ...readLists('other-decisions').map((phrase: string): BankPhrase => [noNote, phrase]),
  ],
}

function readLists(name: string) {
  return JSON.parse(fs.readFileSync(path.join(import.meta.dirname, `../data/phrases/${name}.json`), 'utf8'))
}

function labelled(lists: Record<string, string[]>): BankPhrase[] {
  return Object.entries(lists).flatMap(([label, phrases]) =>
    phrases.map((phrase): BankPhrase => [label, phrase]),
  )
}

function phrasesOfNotes(set: NoteSet): BankPhrase[] {
  return notes(set).flatMap((note, place) =>
    notePhrases(set, note).map((phrase): BankPhrase => [place, phrase]),
  )
}
