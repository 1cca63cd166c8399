import type { PlanContext } from '../../payloads/plan-context.ts'
import { cardNetworks, isOtherName, readAccountNamed } from './account-names.ts'
import { isDateWordsOnly } from './month-words.ts'
import { holdsKey, plainKey } from './name-forms.ts'
import { shopNouns, wordSet } from './reader-words.ts'
import { titleCase } from './spellings.ts'
import { whole } from './wording.ts'

/** A phrase like "Sapphire Card" that names no account of the ledger. */
export function readUnknownAccount(question: string, context: PlanContext): string | null {
  if (readAccountNamed(question, context) !== null) return null
  const phrases = accountPhrases.flatMap((pattern) =>
    Array.from(question.matchAll(pattern), ({ 1: phrase }) => phrase),
  )
  const unknown = phrases.find((phrase) => isNameOfAccount(phrase.toLowerCase(), context))
  return unknown === undefined ? null : titleCase(unknown.replace(/\s+/g, ' '))
}

const accountNoun = '(?:card|account|loan|mortgage|checking|savings)'
/** A phrase never runs across a word of place, or one that leaves something out. */
const placeWords = 'on|in|from|at|with|of|for|and|or|to|by|using|via|than|versus|vs'
const leavingWords =
  'excluding|excludes?|excepting|except|without|minus|leaving|leave|not|but|ignoring|ignore|apart|aside|other|besides|sans|barring|omitting|skipping|dropping|removing|discounting|outside|save'
const nameBefore = (stops: string) => `(?:(?!(?:${stops})\\b)[\\p{L}\\p{N}&'.-]+\\s+){1,4}?`
const accountPhrases = [
  new RegExp(
    `\\b(?:on|from|in|with|of|for)\\s+(?:(?:my|our|the)\\s+)?(${nameBefore(`${placeWords}|${leavingWords}`)}${accountNoun})\\b(?!\\s+(?:${shopNouns})\\b)`,
    'giu',
  ),
  new RegExp(
    `\\b(?:is|what['’]?s)\\s+(?:my|our|the)\\s+(${nameBefore(placeWords)}${accountNoun})\\s+balance\\b`,
    'giu',
  ),
  // "With my Amex" needs no word for a card.
  new RegExp(`\\b(?:on|with|using|via)\\s+(?:(?:my|our|the)\\s+)?(${cardNetworks.join('|')})\\b`, 'giu'),
]

function isNameOfAccount(phrase: string, context: PlanContext): boolean {
  const phraseWords = phrase.split(/\s+/)
  if (genericAccount.test(phrase) || pointingWords.has(phraseWords[0])) return false
  if (phraseWords.slice(0, -1).some((word) => isDateWordsOnly(word))) return false
  // Of two Visa cards neither is unknown.
  if (context.accounts.some((account) => holdsKey(plainKey(account), phrase))) return false
  return !isOtherName(plainKey(phrase), context)
}

const genericAccount = whole(
  '(the|my|our|an?)? (total|combined|overall|current|whole)? (credit|debit|bank|checking|savings|current|gift)? (card|account|loan|mortgage|checking|savings)',
)
const pointingWords = wordSet(
  'that this these those same top biggest largest which each every another other any your its their one',
)
