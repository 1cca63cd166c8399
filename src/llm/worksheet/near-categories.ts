import { ledgerRows } from '../../budget/figures/ledger-rows.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { embedText } from '../host/embedding.ts'
import { nearestPhrases, phraseBank } from '../host/phrase-bank.ts'
import { isKnownShop } from '../reader/at-names.ts'
import { withEnglishThings } from '../reader/everyday-things.ts'
import { merchantNames } from '../reader/ledger-names.ts'
import { nearNames } from './near-names.ts'
import { anyShop } from './shops-by-meaning.ts'

/** Below it a word is as near to things that it has nothing to do with. */
export const nearCategoryScore = 0.75
/** Of two that are as near as this, either may be meant. */
const margin = 0.03
const mostCategories = 2
const mostNames = 3
const capitalInside = /(?<=.)\p{Lu}/u

/** The names of the ledger that one which it lacks may mean, by what it is and by how it is written. */
export async function namesMeant(name: string, plan: PlanContext): Promise<string[]> {
  if (isNameOfShop(name)) return nearNames(name, plan)
  return [...new Set([...(await nearCategories(name, plan)), ...nearNames(name, plan)])].slice(0, mostNames)
}

/** Who asks for Starbucks means no other coffee. */
export function isNameOfShop(name: string): boolean {
  return capitalInside.test(name) || isKnownShop(name)
}

/** The categories under which a thing is filed that none of them names: "veggies" are groceries. The nearest comes first. */
export async function nearCategories(
  thing: string,
  { categories }: Pick<PlanContext, 'categories'>,
  leastScore = nearCategoryScore,
): Promise<string[]> {
  const bank = phraseBank('things')
  const vector = bank && (await embedText(thing))
  if (!vector) return []
  const near = nearestPhrases(bank, vector, 10)
  const least = Math.max(leastScore, near[0].score - margin)
  const names = near.flatMap(({ label, score }) =>
    score >= least && categories.includes(label) ? [label] : [],
  )
  return [...new Set(names)].slice(0, mostCategories)
}

/** The shops that a thing may stand for, the nearest first: "the hotel" is Hotel Miramar and no Airbnb. */
export async function shopsMeant(thing: string, plan: PlanContext): Promise<string[]> {
  if (isNameOfShop(thing)) return []
  const categories = await nearCategories(thing, plan, 0.73)
  const rows = ledgerRows().filter(({ category }) => category && categories.includes(category.name))
  const shops = [...new Set(rows.toReversed().map(({ display }) => display))].slice(0, mostCompared)
  const said = await embedText(thing)
  const scores = new Map<string, number>()
  for (const shop of shops) {
    // "Blumen Kühn" sells flowers.
    const sold = await embedText(withEnglishThings(shop, { ...plan, merchants: [] }).text)
    scores.set(shop, sold?.reduce((sum, value, at) => sum + value * said![at], 0) ?? 0)
  }
  const near = shops.filter((shop) => scores.get(shop)! > 0.6)
  const nearest = near.toSorted((one, other) => scores.get(other)! - scores.get(one)!).slice(0, 2)
  // "Pizza" is in the name of the Pizzeria, whatever that is filed under.
  const words = longWords(thing).filter((word) => !anyShop.has(word))
  const names = merchantNames(plan).all.map(({ display }) => display)
  const alike = names.filter((name) =>
    longWords(name).some((own) => words.some((word) => beginsAlike(own, word))),
  )
  return [...new Set([...alike.slice(0, 2), ...nearest])]
}

const longWords = (text: string) => text.toLowerCase().match(/\p{L}{4,}/gu) ?? []

/** "Pizza" and "Pizzeria" do, "streaming" and "street" do not. */
function beginsAlike(one: string, other: string): boolean {
  const length = Math.max(4, Math.min(one.length, other.length) - 1)
  return one.slice(0, length) === other.slice(0, length)
}

/** Each takes the model some time. */
const mostCompared = 20
