/*
 * Builds the Reading that a test would otherwise need the reader model for. From the chosen words
 * and their sureness it works out raw scores that agree with them.
 */
import { type Ask, heads, type Reading } from '../../src/llm/host/message-reader.ts'

/** What the reader model makes of a plain sentence; `carries` is what a follow-up leaves unsaid. */
export function readingOf(
  ask: Ask,
  sure: number,
  { carries = [], spans = [] }: Partial<Pick<Reading, 'carries' | 'spans'>> = {},
): Reading {
  const none = { is: '-', sure: 1 } as const
  const change = { is: carries.length > 0 ? 'swap' : 'new', sure: 1 } as const
  // Scores carry no labels, so the order of these keys fixes which ones belong to which head.
  const read = { ask: { is: ask, sure }, by: none, pick: none, against: none, change }
  const scores = Object.entries(read).flatMap(([head, { is, sure }]) => {
    const words: readonly string[] = heads[head as keyof typeof heads]
    // A sureness of 1 would divide by zero below, so the scores stop at 0.98 while the returned
    // reading keeps the 1.
    const share = Math.min(sure, 0.98)
    // Chosen so that a softmax over the head gives the share back. With five words and a share of
    // 0.8, the odds of 4 times the 4 other words make 16, and 16 / (16 + 4) is 0.8 again.
    const own = Math.log((share / (1 - share)) * (words.length - 1)) - 2
    return words.map((word) => (word === is ? own : -2))
  })
  // These three follow the scores of the heads, in this fixed order, and each is a yes or no of
  // its own.
  const carried = (['thing', 'time', 'ask'] as const).map((kind) => (carries.includes(kind) ? 5 : -5))
  return { ...read, otherAsks: [], carries, spans, scores: [...scores, ...carried] }
}
