/*
 * Turns one described purchase into a JSON object with the keys that the user asked for. The
 * merchant comes from a quoted statement line or, failing that, from a place named beside an
 * amount; its category comes from the keyword list and not from ledger rows. Any key that cannot
 * be filled is written as null.
 */
import { moneyMentions } from '../../../budget/money/money-text.ts'
import { keywordLeaf } from '../../../categories/keywords.ts'
import { words } from '../../reader/wording.ts'
import { descriptorIn } from '../../written/explain-statement-line.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** "Give merchant and category of 'SQ *CORNER CAFE $4.50' as JSON with keys merchant, category." */
export const classified: Stage = {
  name: 'classified',
  when: (turn) => keysOf(turn).length > 0,
  steps: [classify],
}

function keysOf({ form }: Turn): readonly string[] {
  return form?.kind === 'json' ? form.keys : []
}

function lineIn(turn: Turn): string | null {
  const line = descriptorIn(turn.typed)
  // A quoted key name, as in "with the key 'merchant'", is part of the requested form and no
  // statement line.
  const isKey = keysOf(turn).some((key) => key.toLowerCase() === line?.toLowerCase())
  // Text with a space, a digit or no lower-case letter passes for a line: "NETFLIX" does,
  // "Netflix" does not.
  return line !== null && !isKey && (/[\s\d]/.test(line) || !/\p{Ll}/u.test(line)) ? line : null
}

const namedPlace = /\b(?:at|from|to) ((?:\p{Lu}[\p{L}\d'’&.*-]*\s?){1,4})/u

function classify(turn: Turn): Answer | null {
  const { typed, plan } = turn
  const keys = keysOf(turn)
  const line = lineIn(turn)
  const [amount] = moneyMentions(typed).filter(({ money }) => money)
  // "How much did I spend at Starbucks?" wants a figure of the ledger in that form.
  const told = amount && !/\?/.test(typed) ? (namedPlace.exec(typed)?.[1] ?? '') : ''
  // Everything from a store number on is cut, so "CORNER CAFE #12 SALEM" becomes "CORNER CAFE".
  const merchant = (line === null ? told : withoutAmount(line)).replace(/# ?\d.*$/, '').trim()
  if (merchant === '') return null
  const category = keywordLeaf(merchant, new Set(plan.categories), -1)
  const isKnown = category !== 'Other'
  const account = ownCard.exec(typed)?.[1] ?? null
  const known: Readonly<Record<string, string | number | null>> = {
    category,
    type: category,
    merchant,
    description: line ?? merchant,
    amount: amount?.value ?? null,
    accounttype: /\bdebit\b/i.test(typed) ? 'debit' : creditWord.test(typed) ? 'credit' : null,
    account,
    card: account,
    date: dateInLine.exec(line ?? '')?.[0] ?? null,
    reason: isKnown
      ? `the merchant name matches the ${category} keyword list`
      : 'the merchant name does not match a known category',
  }
  const values = keys.map((key) => [key, known[key.toLowerCase()] ?? null] as const)
  // At least half of the keys need a value: one of two is enough, one of three is not.
  if (values.filter(([, value]) => value !== null).length < keys.length / 2) return null
  const text = JSON.stringify(Object.fromEntries(values))
  return { path: 'classify', text, written: text, state: { noReferent: true } }
}

const creditWord = words('credit|card')
const ownCard = /\b(?:my|the) (\p{Lu}[\p{L}\d]*) (?:(?:credit|debit) )?card\b/u
const dateInLine = /\b\d{4}-\d\d-\d\d\b|\b\d\d\/\d\d(?:\/(?:\d{4}|\d\d))?\b/

/**
 * Amounts are cut from the last to the first, because each cut shifts all that follows it. In "A
 * $5 B $7" removing 7 to 9 first leaves the offsets 2 to 4 valid.
 */
function withoutAmount(line: string): string {
  return moneyMentions(line)
    .filter(({ money }) => money)
    .toReversed()
    .reduce((text, { start, end }) => text.slice(0, start) + text.slice(end), line)
}
