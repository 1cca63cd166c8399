import fs from 'node:fs'
import path from 'node:path'
import { nearestPhrases, type PhraseBank, phraseBank } from '../host/phrase-bank.ts'

/** A text written in advance, and the questions that it answers. */
type NoteEntry = {
  /** Shown behind "the nearest note is on". */
  topic: string
  questions: string[]
  answer: string
  /** For those who ask for a short answer. */
  short?: string
}

export type NoteMatch = NoteEntry & {
  /** How near the question is to the note's nearest phrase. */
  score: number
  /** All phrases that lead to the note. */
  phrasings: string[]
}

export const conceptThreshold = 0.82
/** Below it a purchase that no note is about would find one: a boat the note on buying a home. */
export const tradeoffThreshold = 0.8

export type NoteSet = 'concepts' | 'tradeoffs'

/** What phrases stand for that no note is about: a question near to them gets none. */
export const noNote = -1

const noteFolder = path.join(import.meta.dirname, '../../../data/notes')
const kept = new Map<NoteSet, readonly NoteEntry[]>()

/** The notes on terms, or those on decisions. */
export function notes(set: NoteSet): readonly NoteEntry[] {
  if (!kept.has(set)) kept.set(set, readAll(set))
  return kept.get(set)!
}

/** All or none: phrases know a note by its place. */
function readAll(set: NoteSet): NoteEntry[] {
  try {
    return noteFiles(set).flatMap(readNotes)
  } catch (error) {
    console.error(`[notes] the notes of "${set}" could not be read`, error)
    return []
  }
}

function noteFiles(set: NoteSet): string[] {
  if (set === 'tradeoffs') return ['tradeoffs.json']
  return fs
    .readdirSync(path.join(noteFolder, set))
    .sort()
    .map((file) => path.join(set, file))
}

function readNotes(file: string): NoteEntry[] {
  return JSON.parse(fs.readFileSync(path.join(noteFolder, file), 'utf8'))
}

/** The note on a term that is nearest to the vector of a question; null where none is near enough. */
export function matchConcept(
  vector: Float32Array | null,
  threshold: number = conceptThreshold,
): NoteMatch | null {
  return matchNote('concepts', vector, threshold)
}

/** The same for the notes on decisions. */
export function matchTradeoff(vector: Float32Array | null): NoteMatch | null {
  return matchNote('tradeoffs', vector, tradeoffThreshold)
}

function matchNote(set: NoteSet, vector: Float32Array | null, threshold: number): NoteMatch | null {
  const bank = vector && phraseBank(set)
  if (!bank) return null
  const [{ label, score }] = nearestPhrases(bank, vector, 1)
  const note = notes(set)[label]
  return score < threshold || !note ? null : { ...note, score, phrasings: phrasesOf(bank, label) }
}

function phrasesOf({ phrases, labels }: PhraseBank<number>, note: number): string[] {
  return phrases.filter((_, place) => labels[place] === note)
}

/** The phrases by which a note is found; with those that follow from its topic. */
export function notePhrases(set: NoteSet, { topic, questions }: NoteEntry): string[] {
  if (set === 'tradeoffs') return [...new Set([`Should I ${topic}?`, ...questions])]
  const [, one, other] = /^(.+?) vs (.+)$/.exec(topic) ?? []
  const compared = one
    ? [`What is the difference between ${one} and ${other}?`, `Compare ${one} and ${other}`]
    : []
  return [...new Set([topic, ...questions, ...compared])]
}
