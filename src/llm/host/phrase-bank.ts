import fs from 'node:fs'
import path from 'node:path'

/** Phrases with their vectors, made by `npm run banks`. */
export type PhraseBank<Label = string> = {
  phrases: readonly string[]
  /** What each stands for: a name, or the place of its text in the list that the bank belongs to. */
  labels: readonly Label[]
  /** One phrase after the other, each of unit length. */
  vectors: Float32Array
}

/** A bank as it lies on the disk: `labels` and `phrases` where phrases stand for names, else `entries`. */
export type BankFile = {
  dims: number
  labels?: string[]
  phrases?: string[]
  entries?: { i: number; q: string }[]
  /** Base64 of single-precision numbers, the lowest byte first. */
  vectors: string
}

export const vectorLength = 384

type NamedBank = 'router' | 'things'
/** Banks whose phrases lead to written texts. */
type TextBank = 'concepts' | 'tradeoffs' | 'help'
export type BankName = NamedBank | TextBank
export const bankNames: readonly BankName[] = ['router', 'things', 'help', 'tradeoffs', 'concepts']

const kept = new Map<BankName, PhraseBank<string | number> | null>()

/** One of the shipped banks, read at its first use; null when it is missing or damaged. */
export function phraseBank(name: TextBank): PhraseBank<number> | null
export function phraseBank(name: NamedBank): PhraseBank | null
export function phraseBank(name: BankName): PhraseBank<string | number> | null
export function phraseBank(name: BankName): PhraseBank<string | number> | null {
  if (!kept.has(name)) kept.set(name, readBank(name))
  return kept.get(name)!
}

function readBank(name: BankName): PhraseBank<string | number> | null {
  try {
    const file: BankFile = JSON.parse(fs.readFileSync(bankPath(name), 'utf8'))
    const phrases = file.phrases ?? file.entries!.map(({ q }) => q)
    const labels = file.labels ?? file.entries!.map(({ i }) => i)
    const vectors = toVectors(file.vectors)
    if (vectors.length !== phrases.length * vectorLength || labels.length !== phrases.length) {
      throw new Error('It holds another number of vectors than of phrases.')
    }
    if (!phrases.every((_, place) => isOfUnitLength(vectors, place * vectorLength))) {
      throw new Error('One of its vectors is damaged.')
    }
    return { phrases, labels, vectors }
  } catch (error) {
    console.error(`[models] the phrases of "${name}" could not be read`, error)
    return null
  }
}

/** A single changed number can be so large that its phrase would be the nearest to every question. */
function isOfUnitLength(vectors: Float32Array, at: number): boolean {
  let sum = 0
  for (let place = at; place < at + vectorLength; place++) sum += vectors[place] ** 2
  return Math.abs(sum - 1) < 0.001
}

export function bankPath(name: BankName): string {
  return path.join(import.meta.dirname, `../../../data/banks/${name}-bank.json`)
}

/** Reads vectors from base64. */
export function toVectors(text: string): Float32Array {
  // Copied, since the bytes of a small text may begin where no number can.
  return new Float32Array(new Uint8Array(Buffer.from(text, 'base64')).buffer)
}

/** How near the vector of a text is to each phrase of a bank, from -1 to 1. */
function similarities({ phrases, vectors }: PhraseBank<unknown>, vector: Float32Array): Float32Array {
  return Float32Array.from(phrases, (_, phrase) => {
    let sum = 0
    for (let place = 0, at = phrase * vectorLength; place < vectorLength; place++, at++) {
      sum += vector[place] * vectors[at]
    }
    return sum
  })
}

type Neighbour<Label> = { label: Label; score: number; phrase: string }

/** The phrases nearest to a vector, the nearest first; of equal ones the first in the bank. */
export function nearestPhrases<Label>(
  bank: PhraseBank<Label>,
  vector: Float32Array,
  count: number,
): Neighbour<Label>[] {
  const scores = similarities(bank, vector)
  const places = [...scores.keys()].sort((a, b) => scores[b] - scores[a] || a - b).slice(0, count)
  return places.map((place) => ({
    label: bank.labels[place],
    phrase: bank.phrases[place],
    score: scores[place],
  }))
}
