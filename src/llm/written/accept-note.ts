import { everywhere } from '../reader/wording.ts'
import type { NoteMatch } from './notes.ts'

const certainScore = 0.93

/** Whether a note that was found by meaning is on this very term: near ones are on others. */
export function acceptNote(term: string, { score, phrasings }: NoteMatch): boolean {
  if (score >= certainScore) return true
  const asked = normalizeNoteQuestion(term)
  if (asked === '') return false
  return phrasings.some((phrasing) => isClose(normalizeNoteQuestion(phrasing), asked))
}

/** The same words at either end: "escrow account" is in "escrow", and "roth ira" behind "traditional or". */
function isClose(phrase: string, asked: string): boolean {
  return (
    phrase !== '' &&
    (phrase === asked ||
      phrase.startsWith(`${asked} `) ||
      phrase.endsWith(` ${asked}`) ||
      asked.startsWith(`${phrase} `))
  )
}

const fillers = everywhere(
  'what is|what are|whats|define|explain|the|a|an|my|your|does|do|how|work|works|mean|means|descriptively',
)

/** A question without the words that all such questions have, and its nouns in the singular. */
function normalizeNoteQuestion(text: string): string {
  return (
    text
      .toLowerCase()
      // "W-2" is w2, and "401(k)" 401k.
      .replace(/(?<=[a-z0-9])[-()]+(?=[a-z0-9]\b)|(?<=\d)[-()]+(?=[a-z]\b)/g, '')
      .replace(/[^a-z0-9 ]+/g, ' ')
      .replace(fillers, ' ')
      .trim()
      .split(/\s+/)
      .map((word) => (word.length > 3 ? word.replace(/(?<!s)s$/, '') : word))
      .join(' ')
  )
}
