import { joinWithAnd } from '../../../budget/names/joined-names.ts'
import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { moneyClaim } from '../../../budget/query/claims.ts'
import { words } from '../../reader/wording.ts'
import {
  descriptorIn,
  explainStatementLine,
  holdPattern,
  type LineRow,
} from '../../written/explain-statement-line.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** "What is this charge: JOES CAFE 0423?" To the readers of the ledger a line of a statement is a name that it lacks. */
export const statementLines: Stage = {
  name: 'statementLines',
  // "When does the hold disappear?" would be told how a transaction is hidden.
  when: ({ typed }) => asksAboutLine(typed) || holdPattern.test(typed),
  steps: [explained],
}

/** Charges that the ledger's own names do not explain, in any words. */
export const charges: Stage = {
  name: 'charges',
  when: ({ typed }) => chargeQuestionPattern.test(typed) || paidThrough.test(typed),
  steps: [explained],
}

const rowWords = '(charge|payment|transaction|line|debit|deduction|fee|entry|item|hold)s?'
const unknown = `((do|did) not|don't|dont|didn't|cannot|can't|cant) (know|recogni[sz]e)|unknown ${rowWords}`
const chargeQuestionPattern = words(
  `(what('s| is| was)|whats|explain|who is) (this|that|the|a)? (\\S+\\s+){0,4}${rowWords}`,
  `${unknown}|is (\\S+\\s+){1,5}(a)? (scam|fraud|legit|legitimate)`,
  'on my (statement|card|bill)|what does (\\S+\\s+){1,6}mean',
  `${rowWords} [^?]{0,60}(disappear|vanish|went away|dropped off|pending|reversed)`,
)
/** "SQ *CORNER CAFE" */
const paidThrough = /\b[A-Z]{2,10} ?\*/
const aboutLine = words(`${rowWords}|statement|shows|says|showing`)
const asksWhatItIs = words("what('s| is| was| does)|whats|who is|explain|mean|is (this|that|it)", unknown)
const doesNotKnow = words(unknown)

/** Banks write lines in capitals. "What is an ATM?" has some, too, and asks for no line. */
function asksAboutLine(question: string): boolean {
  const quoted = descriptorIn(question)
  const line = quoted ?? inCapitals.exec(question)?.[0]
  if (line === undefined || !/^[^\p{Ll}]*\p{Lu}{2}[^\p{Ll}]*$/u.test(line)) return false
  const isLine = quoted !== null || (doesNotKnow.test(question) && aboutLine.test(question))
  return isLine && asksWhatItIs.test(question)
}

function explained({ typed, context }: Turn): Answer | null {
  const rows = searchTexts(typed)
    .map((text) => context.searchLedger(text, Number.POSITIVE_INFINITY))
    .find((found) => found.length > 0)
  const told = explainStatementLine(typed, rows)
  if (!told) return null
  const names = new Set(rows?.map(({ display }) => display))
  const summary = names.size === 1 ? context.merchantSummary([...names][0]) : null
  return {
    path: 'merchant',
    text: told.text + (summary ? whereItIs(summary.categories) : ''),
    written: told.written,
    claims: claimsOf(rows ?? []),
    // What is asked next, "by month", is about this merchant.
    ...(summary
      ? { state: { query: summary.query, entities: summary.entities }, results: [summary.receipt] }
      : { state: { noReferent: true } }),
  }
}

function whereItIs(categories: readonly string[]): string {
  if (categories.length === 0) return ''
  const rows = categories.length === 1 ? 'its rows' : 'them'
  return ` Your ledger records ${rows} under ${joinWithAnd(categories.map(nameInAnswer))}; that is how the rows are categorised, not a check of the business itself.`
}

function claimsOf(rows: readonly LineRow[]) {
  const sizes = rows.map(({ amount }) => Math.abs(amount))
  const sum = sizes.reduce((total, size) => total + size, 0)
  return [...sizes, sum].map((figure) => moneyClaim(figure, 'rows', { label: 'charge' }))
}

const processor = /^(?:SQ|TST|PAYPAL|PP|DD|WL|SP|GOOGLE|MSFT) ?\* ?/i

/** By what a line may be found in the ledger: as it stands, without the payment company, and by its first words. */
function searchTexts(question: string): string[] {
  const line = descriptorIn(question) ?? inCapitals.exec(question)?.[0]
  if (line === undefined) return []
  const bare = line.replace(processor, '').trim()
  const start = bare
    .split(/[\s*#/]+/)
    .slice(0, 2)
    .join(' ')
  return [...new Set([line.trim(), bare, start])].filter((text) => text.length > 2)
}

// Banks write in capitals, people do not.
const inCapitals = /\b[A-Z][A-Z\d*#&./'-]{2,}(?: [A-Z\d*#&./'-]+)*/
