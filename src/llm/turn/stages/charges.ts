import { moneyClaim } from '../../../budget/query/claims.ts'
import { words } from '../../reader/wording.ts'
import { descriptorIn, explainStatementLine, holdPattern } from '../../written/statement-lines.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** "What is this charge: WL *VALVE?" Lines of a statement that the ledger's own names do not explain. */
export const charges: Stage = {
  name: 'charges',
  when: ({ typed }) => chargeQuestionPattern.test(typed) || holdPattern.test(typed) || quotesLine(typed),
  steps: [explained],
}

const rowWords = '(charge|payment|transaction|line|debit|deduction|fee|entry|item|hold)s?'
const chargeQuestionPattern = words(
  `(what('s| is| was)|whats|explain|who is) (this|that|the|a)? (\\S+ ){0,4}${rowWords}`,
  `((do|did) not|don't|dont|didn't|cannot|can't|cant) recogni[sz]e|unknown ${rowWords}|is (\\S+ ){1,5}(a)? (scam|fraud|legit|legitimate)`,
  'on my (statement|card|bill)|what does (\\S+ ){1,6}mean',
  `${rowWords} [^?]{0,60}(disappear|vanish|went away|dropped off|pending|reversed)`,
)
const aboutLine = words(`${rowWords}|statement|shows|says|showing`)
const asksForList = /^\s*(?:please )?(?:show|list|find|give|tell)(?: me)?(?: my| all| the| every)?\b/i

function quotesLine(question: string): boolean {
  return aboutLine.test(question) && !asksForList.test(question) && descriptorIn(question) !== null
}

function explained({ typed, context }: Turn): Answer | null {
  const rows = searchTexts(typed)
    .map((text) => context.searchLedger(text, Number.POSITIVE_INFINITY))
    .find((found) => found.length > 0)
  const told = explainStatementLine(typed, rows)
  if (!told) return null
  const sum = (rows ?? []).reduce((total, { amount }) => total + Math.abs(amount), 0)
  const figures = [...(rows ?? []).map(({ amount }) => Math.abs(amount)), sum]
  return {
    path: 'merchant',
    ...told,
    claims: figures.map((figure) => moneyClaim(figure, 'rows', { label: 'charge' })),
    state: { noReferent: true },
  }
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
