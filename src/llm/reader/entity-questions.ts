import type { PlanContext } from '../../payloads/plan-context.ts'
import { contentWords } from './content-words.ts'
import { type MerchantName, merchantNames, wholeNames } from './ledger-names.ts'
import { resolveMerchant } from './merchants.ts'
import { findName, holdsKey, isPlainWord, nameLetters, plainKey } from './name-forms.ts'
import { readPeriod } from './period.ts'
import { spendingVerbWords } from './reader-words.ts'

export type NamedEntity = { kind: 'merchant' | 'category'; name: string; members?: string[] }

/** What a question like "what is Blue Finch?" asks about; null for "what is Blue Finch in May?", which wants a figure. */
export function entityOfQuestion(question: string, context: PlanContext): NamedEntity | null {
  const name = entityShape.exec(question.toLowerCase())?.[1].trim()
  if (!name || name.split(/\s+/).length > 4) return null

  const key = plainKey(name)
  const whole = merchantNames(context).byLetters.get(nameLetters(key.split(' ')))
  if (whole) return entityOf(whole)
  const match = resolveMerchant(name, name, context)
  if (match) {
    const { label, members } = match
    return isDated(name, members, context) ? null : { kind: 'merchant', name: label, members }
  }
  const category = context.categories.find((known) => key !== '' && plainKey(known) === key)
  if (category) return { kind: 'category', name: category }
  if (key.length < 3 || /[^\p{L}\p{N}\p{M}\s]/u.test(name)) return null
  const found = merchantFrom(name, context) ?? categoryFrom(name, context)
  return found && `${plainKey(found.name)} `.startsWith(`${key} `) ? found : null
}

const entityShape =
  /^what is\s+(?:(?:the|an?|this|that)\s+)?([\p{L}\p{N}\p{M}\p{Extended_Pictographic}\s&.'*+/_|;:#@-]{1,40}?)\s*\?$/u

/** Whether the words beside the names tell a time that is no part of them. */
function isDated(text: string, names: readonly string[], context: PlanContext): boolean {
  const isExplicit = (part: string) => readPeriod(part.toLowerCase(), context).explicit
  const known = new Set(names.flatMap((name) => plainKey(name).split(' ')))
  return (
    isExplicit(text) &&
    !names.some(isExplicit) &&
    contentWords(text).every((word) => known.has(plainKey(word)) || spendingVerbWords.has(word))
  )
}

/** The merchant whose whole name stands in a text, else one whose first word does. */
function merchantFrom(text: string, context: PlanContext): NamedEntity | null {
  const found = wholeNames(text, context).find(({ words }) => words.length > 1 || !isPlainWord(words[0].word))
  const { byStart } = merchantNames(context)
  const start = plainKey(text)
    .split(' ')
    .find((word) => canBegin(word) && byStart.has(word))
  const merchants = found?.merchants ?? (start ? byStart.get(start)!.slice(0, 1) : [])
  return merchants.length > 0 ? entityOf(merchants) : null
}

function categoryFrom(text: string, context: PlanContext): NamedEntity | null {
  const names = context.categories.filter((name) => name.length > 3)
  const key = plainKey(text)
  const firstWord = (name: string) => plainKey(name).split(' ')[0]
  const name =
    names.find((name) => findName(text, name).length > 0) ??
    names.find((name) => canBegin(firstWord(name)) && holdsKey(key, firstWord(name)))
  return name === undefined ? null : { kind: 'category', name }
}

function canBegin(word: string): boolean {
  return word.length > 2 && !isPlainWord(word)
}

function entityOf(merchants: readonly MerchantName[]): NamedEntity {
  return { kind: 'merchant', name: merchants[0].display, members: merchants.map(({ name }) => name) }
}

type NameCorrection = { kind: 'category' | 'account' | 'merchant'; name: string }

/** Reads "no, Orbit is a merchant". */
export function readNameCorrection(question: string, context: PlanContext): NameCorrection | null {
  const [, typed, noun] = correctionShape.exec(question.toLowerCase()) ?? []
  if (typed === undefined) return null
  const kind = noun === 'account' ? noun : categoryNouns.has(noun) ? 'category' : 'merchant'
  const names = {
    category: context.categories,
    account: context.accounts,
    merchant: merchantNames(context).all.map(({ display }) => display),
  }[kind]
  const key = plainKey(typed.replace(/^(?:the|my)\s+/, ''))
  if (key === '') return null
  const name =
    names.find((known) => plainKey(known) === key) ??
    names.find(
      (known) => plainKey(known).startsWith(key) || (plainKey(known) && key.startsWith(plainKey(known))),
    )
  return name === undefined ? null : { kind, name }
}

const correctionShape =
  /^\s*(?:no[, ]+|but |actually[, ]+|i think )?(\S.{1,39}?)\s+is\s+(?:an?|the|my)\s+(category|subcategory|group|merchant|vendor|store|account)[.!\s]*$/
const categoryNouns = new Set(['category', 'subcategory', 'group'])
