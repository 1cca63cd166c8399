import type { PlanContext } from '../../payloads/plan-context.ts'
import { contentWords } from './content-words.ts'
import { merchantNames, wholeNames } from './ledger-names.ts'
import { resolveMerchant } from './merchants.ts'
import { findName, holdsKey, isPlainWord, nameLetters, plainKey } from './name-forms.ts'
import { readPeriod } from './period.ts'
import { spendingVerbWords } from './reader-words.ts'
import { words } from './wording.ts'

export type NamedEntity = { kind: 'merchant' | 'category'; name: string; members?: string[] }

/** The names that the answer before this question told. */
type NamedThings = { merchants: readonly string[]; categories: readonly string[] }

/** `isDated` when the question adds a time to the name: "what is Blue Finch in May?" */
type EntityReading = { entity: NamedEntity; isDated: boolean }

/** A merchant or category named anywhere in a text; those just told come first. */
function findNamedEntity(text: string, context: PlanContext, named?: NamedThings): NamedEntity | null {
  const told = nameFrom(text, named?.merchants ?? [])
  if (told) return { kind: 'merchant', name: told }
  const toldCategory = nameFrom(text, named?.categories ?? [])
  if (toldCategory) return { kind: 'category', name: toldCategory }
  const merchant = merchantFrom(text, context)
  if (merchant) return merchant
  const category = nameFrom(
    text,
    context.categories.filter((name) => name.length > 3),
  )
  return category === null ? null : { kind: 'category', name: category }
}

/** A name that stands whole in the text, else one whose first word does. */
function nameFrom(text: string, names: readonly string[]): string | null {
  const key = plainKey(text)
  const firstWord = (name: string) => plainKey(name).split(' ')[0]
  return (
    names.find((name) => name.length > 1 && findName(text, name).length > 0) ??
    names.find((name) => canBegin(firstWord(name)) && holdsKey(key, firstWord(name))) ??
    null
  )
}

/** The same over all merchants of the ledger, by their words. */
function merchantFrom(text: string, context: PlanContext): NamedEntity | null {
  const [found] = wholeNames(text, context).filter(
    ({ words }) => words.length > 1 || !isPlainWord(words[0].word),
  )
  const { byStart } = merchantNames(context)
  const start = plainKey(text)
    .split(' ')
    .find((word) => canBegin(word) && byStart.has(word))
  const merchants = found?.merchants ?? (start ? byStart.get(start)!.slice(0, 1) : [])
  if (merchants.length === 0) return null
  return entityOf(
    merchants[0].display,
    merchants.map(({ name }) => name),
  )
}

function canBegin(word: string): boolean {
  return word.length > 2 && !isPlainWord(word)
}

/** What a question like "what is Blue Finch?" asks about. */
function readEntityQuestion(
  question: string,
  context: PlanContext,
  named?: NamedThings,
): EntityReading | null {
  const text = question
    .toLowerCase()
    .trim()
    .replace(/["“]([^"”]+)["”]/, '$1')
    .replace(/(?<=\s)'([^']+)'(?=\s*\??$)/, '$1')
  if (readNameCorrection(question, context)) return null
  const name = (entityShape.exec(text)?.groups?.name ?? bareName.exec(text)?.groups?.name)?.trim()
  if (!name || name.split(/\s+/).length > 4 || asksForFigure.test(name)) return null

  const whole = merchantNames(context).byLetters.get(nameLetters(plainKey(name).split(' ')))
  if (whole)
    return {
      entity: entityOf(
        whole[0].display,
        whole.map((merchant) => merchant.name),
      ),
      isDated: false,
    }
  const match = resolveMerchant(name, name, context)
  if (match)
    return { entity: entityOf(match.label, match.members), isDated: isDated(name, match.members, context) }
  const category = context.categories.find(
    (known) => plainKey(known) !== '' && plainKey(known) === plainKey(name),
  )
  if (category) return { entity: { kind: 'category', name: category }, isDated: false }

  const found = findNamedEntity(name, context, named)
  if (!found || /[^\p{L}\p{N}\p{M}\s]/u.test(name)) return null
  const [key, foundKey] = [plainKey(name), plainKey(found.name)]
  if (key.length > 2 && (foundKey === key || foundKey.startsWith(`${key} `)))
    return { entity: found, isDated: false }
  return isDated(name, [found.name], context) ? { entity: found, isDated: true } : null
}

const entityName = String.raw`(?<name>[\p{L}\p{N}\p{M}\p{Extended_Pictographic}\s&.'*+/_|;:#@-]`
const entityShape = new RegExp(
  String.raw`^(?:what['’]?s|what is|what was|who['’]?s|who is|tell me about|what does|explain)\s+(?:(?:the|an?|this|that)\s+)?${entityName}{1,40}?)(?:\s+(?:do|is|charge|mean))?\s*\??$`,
  'u',
)
const bareName = new RegExp(String.raw`^${entityName}{2,40}?)\s*\??$`, 'u')

/** Words with which even a bare name asks for a figure. */
const asksForFigure = words(
  'latest|most recent|newest|last(?! (month|year|week|quarter)\\b)|current|total|costs?|prices?|amount|yearly|annual|monthly',
  '(by|per|each|every|over) (the)? (months?|weeks?|years?|quarters?|days?|category|categories|accounts?|merchants?|time)',
  '(?<=^\\s*)(how|when|which|why|where)',
)

function entityOf(name: string, members: string[]): NamedEntity {
  return { kind: 'merchant', name, members }
}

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

/** The same, unless it is dated. */
export function entityOfQuestion(
  question: string,
  context: PlanContext,
  named?: NamedThings,
): NamedEntity | null {
  const reading = readEntityQuestion(question, context, named)
  return reading && !reading.isDated ? reading.entity : null
}

export function isDatedEntityQuestion(question: string, context: PlanContext, named?: NamedThings): boolean {
  return readEntityQuestion(question, context, named)?.isDated ?? false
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
