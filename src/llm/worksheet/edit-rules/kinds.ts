import { isMoneyIn, isPlan } from '../../../budget/query/worksheet.ts'
import { nameOfFee } from '../../reader/fee-names.ts'
import { nameKey } from '../../reader/name-forms.ts'
import { blank } from '../../reader/text-spans.ts'
import { whole, words } from '../../reader/wording.ts'
import { askedKindsIn } from '../asked-kinds.ts'
import type { WorksheetEdit } from '../edits.ts'
import type { FollowUp, PartReading } from '../follow-up.ts'
import { meantKinds } from '../kind-worksheet.ts'
import { salaryAndBonus, whichBonus, withOtherPay } from './pay.ts'

/** What cash was spent on stands in no row. */
export const notFromCash =
  'What was paid in cash is not in the ledger: it holds only the cash that you took out.'

/** "And fees?", "what did I return". */
export function kindAsked(followUp: FollowUp): PartReading {
  const { text, typed, told, plan } = followUp
  const kinds = askedKindsIn(text, plan)
  const [first] = kinds
  const allPay = salaryAndBonus(kinds, text)
  if (allPay) return { edits: [{ op: 'kind', kind: 'pay' }], rest: blank(text, allPay) }
  const [meant, other] = first ? meantKinds([first.kind], typed, told.query, plan) : []
  // Of what came in "any interest?" is what was earned.
  const found = first && meant && { ...first, kind: (isMoneyIn(told.query) && other) || meant }
  // "And cash?" behind balances means the accounts that hold it.
  if (!found || (found.kind === 'cash' && !found.isVerb && told.query.metric === 'balance')) return null
  if (inCash.test(text)) {
    return { clarify: notFromCash }
  }
  // "What were those fees?" behind a plan that is over its Fees & Charges.
  const said = text.slice(found.at, found.end)
  const line = isPlan(told.query) && told.entities?.categories?.find((name) => nameKey(name).includes(said))
  if (line && pointsAtThem.test(text)) {
    const scope = { kind: 'category', name: line } as const
    const edits: WorksheetEdit[] = [
      { op: 'metric', metric: 'spend' },
      { op: 'scope', scope, replace: true },
    ]
    return { edits, rest: blank(text, found) }
  }
  const { rows } = told.query
  const isOther = rows !== found.kind && !(rows === 'pay' && found.kind === 'salary')
  // Which fees belong to the cash that was taken out, no row says either.
  if (rows !== undefined && isOther && found.kind !== 'bonus' && forThat.test(text)) {
    return {
      clarify:
        'No row says which of these belong to that. Ask about all of them, for example "fees this year".',
    }
  }
  const ofKind: WorksheetEdit[] = isOther ? [{ op: 'kind', kind: found.kind }] : []
  // "Which fees were those?" behind their sum.
  if (whichOnes.test(text.slice(0, found.at)))
    return { edits: [...ofKind, { op: 'rows' }], rest: blank(text, found) }
  const ofPay = withOtherPay(found, followUp) ?? whichBonus(found, followUp)
  if (ofPay) return 'clarify' in ofPay ? ofPay : { ...ofPay, rest: blank(text, found) }
  const fee = found.kind === 'fees' ? nameOfFee(text.slice(0, found.at)) : null
  if (fee) {
    const scope = { kind: 'merchant', name: fee.name, keyword: true } as const
    return { edits: [...ofKind, { op: 'scope', scope }], rest: blank(text, { at: fee.at, end: found.end }) }
  }
  // "Any fees for that?" behind a number of rows asks how much they were.
  const money: WorksheetEdit[] = howMany.test(text) ? [] : [{ op: 'measure', metric: 'money' }]
  return { edits: [{ op: 'kind', kind: found.kind }, ...money], rest: blank(text, found) }
}

/** "And paid?" behind the interest that was earned, "and earned?" behind the other. */
export function otherInterest({ text, told }: FollowUp): PartReading {
  if (told.query.rows !== 'interest') return null
  const kind = paidAlone.test(text) ? 'interest' : earnedAlone.test(text) ? 'interest earned' : null
  return kind && { edits: [{ op: 'kind', kind }], rest: '' }
}

const paidAlone = whole('(and|but|or|what about)? (i|we)? (pay|paid|charged)')
const earnedAlone = whole('(and|but|or|what about)? (i|we)? (earn|earned|get|got|receive|received)')

const forThat = words('(for|on|from|of|with) (that|it|those|them|these)')
const whichOnes = whole('(which|what) (of)? (my|the|our)?')
const inCash = words(
  '(in|with|by) cash',
  '(spend|spent|use|used|buy|bought)\\b[^?]* (that|the|this|my) cash',
  'cash (go|went|gone) (on|to|for)',
)
const howMany = words('how (many|often)|count|number of')
const pointsAtThem = words('those|these|the|that|this|they')
