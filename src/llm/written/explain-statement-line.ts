import { plainDayLabel } from '../../budget/money/day-labels.ts'
import { formatAmountExact } from '../../budget/money/money-format.ts'
import { usStateCodes } from '../../budget/names/merchant-key-words.ts'
import { nameInAnswer } from '../../budget/names/name-in-answer.ts'
import { words } from '../reader/wording.ts'
import { statementPrefixes } from './statement-prefixes.ts'

/** The rows of a line in the ledger, newest first. */
export type LineRow = { date: string; amount: number }

/** What a line of a statement means: `written` is the part that stands in our own texts. */
type LineExplanation = { text: string; written: string }

/** Explains a line of a bank statement from what is known of such lines, and tells how often the ledger has it. */
export function explainStatementLine(
  question: string,
  rows: readonly LineRow[] = [],
): LineExplanation | null {
  if (holdPattern.test(question)) return { text: holdText, written: holdText }
  const written = knownLine(question) ?? readParts(question)
  return written === null ? null : { text: written + ledgerSentence(rows), written }
}

const holdText =
  'That was a temporary authorization hold: the merchant checked that the card works by placing a small pending charge (often $1 or $0), then released it. It is not a real charge, and it drops off within a few days.'

// A rent of $1,250 is no dollar that vanishes.
const smallestAmount = String.raw`\$[01](?:\.00)?(?![\d\p{L}]|[.,]\d)|\b1 dollar\b`
const gone =
  "disappear|vanish|went away|removed|dropped off|pending|reversed|gone|no longer (?:there|shows|appears)|not there any ?more|never posted|did not post|didn't post"

/** A question about a small charge that came and went. */
export const holdPattern = new RegExp(
  [
    String.raw`(?:${smallestAmount})[^?]*\b(?:${gone})`,
    String.raw`\b(?:pending|temporary|temp)\b[^?]*\b(?:hold|authorization|auth)\b`,
    String.raw`\b(?:temporary|pending|authorization|auth)\b.*\bhold\b`,
    String.raw`\bhold\b.*\b(?:disappear|removed)`,
  ].join('|'),
  'iu',
)

function knownLine(question: string): string | null {
  const known = statementPrefixes.find(({ re }) => re.test(question))
  if (!known) return null
  const descriptor = descriptorIn(question)?.replace(/[.,;]$/, '')
  const start = descriptor ? `"${nameInAnswer(descriptor)}" is` : 'That is'
  return `${start} ${known.what}.${known.tip ? ` ${known.tip}.` : ''}`
}

// An apostrophe inside a word quotes nothing.
const quoted = /(?<=^|[\s:(])'([^']{3,80})'(?=$|[\s.,;:!?)])|"([^"]{3,80})"/
const behindColon = /:\s*([\p{L}\d](?:[^?'"]|(?<=\p{L})'(?=\p{L})){3,80}?)(?=\s+for\s+\$|\s*\?|$)/u

/** The line that a question quotes, or puts behind a colon. */
export function descriptorIn(question: string): string | null {
  const [, single, double] = quoted.exec(question) ?? []
  return (single ?? double ?? behindColon.exec(question)?.[1])?.trim() ?? null
}

const asksAboutLine = words(
  'what|why|who|explain|mean|recognize|recognise|unknown|legit|fraud|scam|is this',
  "(do not|don't|dont) know",
)
const store = /# ?(\d{2,6})(?![\p{L}\d])/u
const phone = /(?<!\d)\d{3}[-. ]\d{3}[-. ]\d{4}(?!\d)/
const website = /[\p{L}\d.-]+\.(?:com|net|org|co|io)\b/iu
const place = /\b([A-Z][A-Z ]{2,20})\s+([A-Z]{2})\s*$/

/** Names the parts of a line whose sender nobody knows. */
function readParts(question: string): string | null {
  const descriptor = descriptorIn(question)
  // "What does "review" mean?" quotes a word of the window.
  if (descriptor === null || !/[\p{Lu}\d]/u.test(descriptor) || !asksAboutLine.test(question)) return null
  const [, town, state] = place.exec(descriptor) ?? []
  const isState = state !== undefined && usStateCodes.has(state.toLowerCase()) && state !== 'DC'
  const parts = [
    descriptor.replace(store, '').length < descriptor.length &&
      `#${store.exec(descriptor)![1]} is the store or location number`,
    phone.test(descriptor) &&
      `${phone.exec(descriptor)![0]} is the merchant's phone number, printed so you can call about the charge`,
    website.test(descriptor) && `${website.exec(descriptor)![0]} is the merchant's website`,
    isState && `${town.trim()} ${state} is where the merchant is registered`,
  ].filter((part) => part !== false)
  const merchant = descriptor
    .replace(/# ?\d.*$/, '')
    .replace(phone, '')
    .replace(website, '')
    .replace(isState ? /\s[A-Z]{2}\s*$/ : /(?!)/, '')
    .replace(/\s{2,}/g, ' ')
    .trim()
  const name = merchant === '' ? 'that merchant' : nameInAnswer(merchant)
  const about = parts.length > 0 ? ` ${parts.join('; ')}.` : ''
  return `"${nameInAnswer(descriptor)}" is the descriptor your bank printed for a card purchase at ${name}.${about} If the name is unfamiliar, the amount and date usually match a receipt or an online order; the descriptor can differ from the shop's sign.`
}

function ledgerSentence(rows: readonly LineRow[]): string {
  if (rows.length === 0) return ''
  const [{ date, amount }] = rows
  const count = rows.length === 1 ? 'once' : `${rows.length} times`
  return ` In your ledger it appears ${count}, most recently ${formatAmountExact(Math.abs(amount))} on ${plainDayLabel(date)}.`
}
