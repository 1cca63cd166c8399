import { nameInAnswer } from '../../budget/names/name-in-answer.ts'
import { otherLettersNote } from '../../budget/names/other-letters.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { isDateWordsOnly } from '../reader/month-words.ts'
import { isPlainWord, nameWords } from '../reader/name-forms.ts'
import { constraintsInText } from './constraints.ts'
import { resolveThing } from './things.ts'

/** A name with a capital behind "on" or "in" that the ledger lacks. Behind "at" and "from" it is taken for a shop. */
export function unknownName(text: string, plan: PlanContext): string | null {
  for (const { 1: run } of text.matchAll(capitalisedRun)) {
    const name = run.replace(/[.,]+$/, '')
    if (isPossibleName(name) && !isKnown(name, plan)) return name
  }
  return null
}

/** Tells that a name is none of the ledger's. */
export function notInLedger(name: string): string {
  return `Orvel has no category, merchant or account called "${nameInAnswer(name)}".`
}

/** The same where no name is near it, with how to find the right one. */
export function askForOtherName(name: string, { merchants }: PlanContext): string {
  const way = otherLettersNote(name, merchants) || 'Ask about a category, a merchant or an account by name.'
  return `${notInLedger(name)} ${way}`
}

const word = "\\p{Lu}[\\p{L}\\p{M}\\p{N}'’&.$!*+/-]*"
const capitalisedRun = new RegExp(
  `(?<![\\p{L}\\p{N}])(?:on|in)\\s+(?:my\\s+|the\\s+)?(${word}(?:\\s+(?:${word}|\\d[\\p{N}\\p{L}'’.,/-]*|&))*)`,
  'gu',
)

const placeOfShopping = /(?<![\p{L}\p{N}])(?:store|shop|market|caf[eé]|bar|restaurant)(?![\p{L}\p{N}])/iu

/** "In Q1", "on Friday" and "on The" are no names, and a shout is not one either. */
function isPossibleName(name: string): boolean {
  return (
    !isDateWordsOnly(name) &&
    !nameWords(name).every(({ word }) => isPlainWord(word)) &&
    !placeOfShopping.test(name)
  )
}

function isKnown(name: string, plan: PlanContext): boolean {
  return resolveThing(name, plan) !== null || constraintsInText(`spending in ${name}`, plan) !== null
}
