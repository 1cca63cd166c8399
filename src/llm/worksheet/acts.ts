import fs from 'node:fs'
import path from 'node:path'
import { embedText, plainPhrase } from '../host/embedding.ts'
import { phraseBank, similarities } from '../host/phrase-bank.ts'

/** What a short message asks about the last answer; the last two go on from it, or leave it behind. */
export type Act = 'origin' | 'verify' | 'count' | 'average' | 'grain' | 'delta' | 'new'

type ActReading = {
  act: Act
  score: number
  runnerUp: Act | null
  runnerScore: number
  /** Whether it is clear enough to go by. */
  sure: boolean
}

/** A reading below it is never sure. */
export const actSureScore = 0.8
const actSureMargin = 0.02

/** Names the act of a follow-up by the phrase that is nearest in meaning; null without a vector for it. */
export async function classifyAct(followUp: string): Promise<ActReading | null> {
  const bank = phraseBank('act')
  const vector = bank && (await embedText(followUp))
  if (!vector) return null
  const best = new Map<Act, number>()
  for (const [place, score] of similarities(bank, vector).entries()) {
    const act = bank.labels[place] as Act
    if (score > (best.get(act) ?? -1)) best.set(act, score)
  }
  const [[act, score], next] = [...best].sort(([, one], [, other]) => other - one)
  const [runnerUp, runnerScore] = next ?? [null, 0]
  // Doubt is met by showing how the figure came about, so either will do.
  const isPair = [act, runnerUp].every((each) => each === 'origin' || each === 'verify')
  const isClear = runnerUp === null || isPair || score - runnerScore >= actSureMargin
  return { act, score, runnerUp, runnerScore, sure: score >= actSureScore && isClear }
}

type ActPhrases = Record<Act, { phrases: string[]; words?: string[] }>
const file = path.join(import.meta.dirname, '../../../data/phrases/acts.json')
let known: ActPhrases | undefined

/** The words that a follow-up of this act may consist of: one more, and it asks for something else. */
export function actVocabulary(act: Act): ReadonlySet<string> {
  known ??= JSON.parse(fs.readFileSync(file, 'utf8')) as ActPhrases
  const { phrases, words = [] } = known[act]
  const said = phrases.flatMap((phrase) => plainPhrase(phrase).split(/[^a-z']+/))
  return new Set([
    ...words,
    ...said.flatMap((word) => [word, word.replace(/'s$/, ''), word.replace(/s$/, '')]),
  ])
}
