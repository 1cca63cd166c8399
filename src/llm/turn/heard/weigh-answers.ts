import { lastText } from '../../host/continuing.ts'
import type { Turn } from '../turn.ts'
import type { Found, Message } from './signs.ts'
import { speaksFor } from './trust.ts'

/** An answer with how likely it is what was asked for, from 0 to 1. */
export type Weighed = Found & { trust: number }

/** The likeliest by their signs are read: each takes some milliseconds. */
const mostRead = 6

/** Weighs answers by their signs, and by how they read beside the message. The likeliest comes first. */
export async function weighAnswers(
  { typed, history, context }: Turn,
  message: Message,
  found: readonly Found[],
): Promise<Weighed[]> {
  const likeliest = found
    .map((each) => ({ each, signs: speaksFor(message, each, found.length) }))
    .toSorted((one, other) => other.signs - one.signs)
  const texts = likeliest.slice(0, mostRead).map(({ each }) => each.answer.text)
  if (texts.length === 0) return []
  const before = [lastText(history, 'user'), lastText(history, 'assistant')].filter(
    (text) => text !== undefined,
  )
  const fits = await context.readAnswers([typed, ...before], texts)
  const least = Math.min(...fits)
  return likeliest
    .map(({ each, signs }, place) => ({ ...each, trust: chance((signs + (fits[place] ?? least)) / 2) }))
    .toSorted((one, other) => rankOf(other) - rankOf(one))
}

/** Of two that are about as likely, what was read stands before what was read otherwise. */
function rankOf({ ways, trust }: Weighed): number {
  return ways.every(({ how }) => how === 'otherwise') ? trust - 0.02 : trust
}

const chance = (sum: number) => 1 / (1 + Math.exp(-sum))
