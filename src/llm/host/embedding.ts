import type { ModelRuntime } from '../../platform/model-runtime.ts'
import { bankNames, phraseBank, vectorLength } from './phrase-bank.ts'

/** The model behind `embedText`: on its way, not there, broken, or up. */
export type EmbeddingStatus = 'loading' | 'missing' | 'failed' | 'loaded'

let runtime: Pick<ModelRuntime, 'embed'> | null = null
let status: EmbeddingStatus = 'loading'

export function embeddingStatus(): EmbeddingStatus {
  return status
}

/** From here on texts go to this runtime, which has the model loaded; null while there is none, and why. */
export function setEmbeddingRuntime(
  next: Pick<ModelRuntime, 'embed'> | null,
  why: EmbeddingStatus = 'loaded',
): void {
  runtime = next
  status = why
}

/** What the model itself makes of a text. Raises while there is none. */
export async function embedByModel(text: string): Promise<number[]> {
  if (!runtime) throw new Error('No model for this is loaded.')
  return runtime.embed(text)
}

/** A turn asks for the same texts many times. */
const remembered = new Map<string, Float32Array>()
const mostRemembered = 100

/**
 * The meaning of a text as a vector of unit length. A phrase of our own banks has one without any model; for others
 * it is null while the model is not up.
 */
export async function embedText(text: string): Promise<Float32Array | null> {
  const plain = plainPhrase(text)
  if (plain === '') return null
  const known = phraseVectors().get(inOneSpelling(plain)) ?? remembered.get(plain)
  if (known || !runtime) return known ?? null
  try {
    const vector = toUnitLength(await runtime.embed(plain))
    remembered.set(plain, vector)
    if (remembered.size > mostRemembered) remembered.delete(remembered.keys().next().value!)
    return vector
  } catch (error) {
    console.error('[models] a text could not be turned into a vector', error)
    return null
  }
}

/** A phrase without what changes nothing about its meaning: case, blanks and end marks. */
export function plainPhrase(text: string): string {
  return text
    .toLowerCase()
    .replace(/\s+/g, ' ')
    .replace(/[\s?!.]+$/, '')
    .trim()
}

/** "Amortisation" is amortization. */
function inOneSpelling(plain: string): string {
  return plain.replace(/is(?=(?:e[ds]?|ing|ations?)\b)/g, 'iz')
}

export function toUnitLength(numbers: readonly number[]): Float32Array {
  const length = Math.hypot(...numbers)
  return Float32Array.from(numbers, (number) => number / length)
}

let ownPhrases: Map<string, Float32Array> | undefined

function phraseVectors(): Map<string, Float32Array> {
  if (ownPhrases) return ownPhrases
  ownPhrases = new Map()
  for (const name of bankNames) {
    const bank = phraseBank(name)
    bank?.phrases.forEach((phrase, place) => {
      const at = place * vectorLength
      ownPhrases!.set(inOneSpelling(plainPhrase(phrase)), bank.vectors.subarray(at, at + vectorLength))
    })
  }
  return ownPhrases
}
