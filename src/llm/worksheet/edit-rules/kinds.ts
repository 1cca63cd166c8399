import { isMoneyIn } from '../../../budget/query/worksheet.ts'
import { nameOfFee } from '../../reader/fee-names.ts'
import { blank } from '../../reader/text-spans.ts'
import { whole, words } from '../../reader/wording.ts'
import { type AskedKind, askedKindsIn, type KindInText } from '../asked-kinds.ts'
import type { WorksheetEdit } from '../edits.ts'
import { onlyFillerWords } from '../filler-words.ts'
import type { FollowUp, PartReading } from '../follow-up.ts'
import { meantKinds } from '../kind-worksheet.ts'
import { takesFromSavings } from '../told.ts'
import { salaryAndBonus, whichBonus, withOtherPay } from './pay.ts'

/** What cash was spent on stands in no row. */
export const notFromCash =
  'What was paid in cash is not in the ledger: it holds only the cash that you took out.'

/** "And fees?", "what did I return". */
export function kindAsked(followUp: FollowUp): PartReading {
  const { text, told, plan } = followUp
  const kinds = askedKindsIn(text, plan)
  const allPay = salaryAndBonus(kinds, text)
  if (allPay) return { edits: [{ op: 'kind', kind: 'pay' }], rest: blank(text, allPay) }
  const found = kinds[0] && wayMeant(kinds[0], followUp)
  // "And cash?" behind balances means the accounts that hold it.
  if (!found || (found.kind === 'cash' && !found.isVerb && told.query.metric === 'balance')) return null
  if (inCash.test(text)) return { clarify: notFromCash }
  const rest = blank(text, found)
  const { rows } = told.query
  const isOther = rows !== found.kind && !(rows === 'pay' && found.kind === 'salary')
  // Which fees belong to the cash that was taken out, no row says either.
  if (rows !== undefined && isOther && !ofTold.has(found.kind) && forThat.test(text)) {
    return {
      clarify:
        'No row says which of these belong to that. Ask about all of them, for example "fees this year".',
    }
  }
  const ofKind: WorksheetEdit[] = isOther ? [{ op: 'kind', kind: found.kind }] : []
  // "Which fees were those?" behind their sum.
  if (whichOnes.test(text.slice(0, found.at))) return { edits: [...ofKind, { op: 'rows' }], rest }
  const ofPay = withOtherPay(found, followUp) ?? whichBonus(found, followUp)
  if (ofPay) return 'clarify' in ofPay ? ofPay : { ...ofPay, rest }
  const fee = found.kind === 'fees' ? nameOfFee(text.slice(0, found.at)) : null
  if (fee) {
    const scope = { kind: 'merchant', name: fee.name, keyword: true } as const
    return { edits: [...ofKind, { op: 'scope', scope }], rest: blank(text, { at: fee.at, end: found.end }) }
  }
  // "Any fees for that?" behind a number of rows asks how much they were.
  return {
    edits: [
      { op: 'kind', kind: found.kind },
      { op: 'measure', metric: 'money' },
    ],
    rest,
  }
}

/** Of what came in "any interest?" is what was earned. */
function wayMeant(found: KindInText, { text, typed, told: { query }, plan }: FollowUp): KindInText {
  if (found.kind === 'cash' && takesFromSavings(text.slice(found.at, found.end), query, plan))
    return { ...found, kind: 'taken from savings' }
  const [meant, other] = meantKinds([found.kind], typed, query, plan)
  return { ...found, kind: (isMoneyIn(query) && other) || meant }
}

/** Interest is the one kind that goes both ways: "and paid?", "how much did I pay?" behind what it earned. */
export function otherInterest({ text, told: { query } }: FollowUp): PartReading {
  if (query.rows !== 'interest') return null
  for (const [kind, verb] of waysOfInterest) {
    const said = verb.exec(text)?.[0]
    if (said === undefined || !onlyFillerWords(text.replace(said, ' '))) continue
    // Behind what was paid "how much did I pay?" asks for its sum.
    const isOther = isMoneyIn(query) === (kind === 'interest')
    return isOther || said === text ? { edits: [{ op: 'kind', kind }], rest: '' } : null
  }
  return null
}

const waysOfInterest = [
  [
    'interest',
    words(
      '^(pay|paid|charged)$',
      '(?<=\\b(i|we) )(ever|usually|normally|typically|really|actually)? (pay|paid)(?! (back|off|with)\\b)',
    ),
  ],
  ['interest earned', words('(?<=^|\\b(i|we) )(earn|earned|get|got|receive|received)')],
] as const

const ofTold: ReadonlySet<AskedKind> = new Set(['bonus', 'taken from savings'])
const forThat = words('(for|on|from|of|with|refund|refunded|return) (that|it|those|them|these)')
const whichOnes = whole('(which|what) (of)? (my|the|our)?')
const inCash = words(
  '(in|with|by) cash',
  '(spend|spent|use|used|buy|bought)\\b[^?]* (that|the|this|my) cash',
  'cash (go|went|gone) (on|to|for)',
)
