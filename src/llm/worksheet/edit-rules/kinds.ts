import { addMonths } from '../../../bridge/days.ts'
import { currentMonth } from '../../../budget/money/today.ts'
import { isMoneyIn, isPlan } from '../../../budget/query/worksheet.ts'
import { nameOfFee } from '../../reader/fee-names.ts'
import { nameKey } from '../../reader/name-forms.ts'
import { blank } from '../../reader/text-spans.ts'
import { whole, words } from '../../reader/wording.ts'
import { askedKindsIn, type KindInText } from '../asked-kinds.ts'
import type { WorksheetEdit } from '../edits.ts'
import type { FollowUp, PartReading } from '../follow-up.ts'
import { meantKinds } from '../kind-worksheet.ts'
import { namedBonus } from '../named-bonus.ts'
import { partsOfPay } from '../told-part.ts'

/** "And fees?", "what did I return". */
export function kindAsked(followUp: FollowUp): PartReading {
  const { text, typed, told, plan, edits } = followUp
  const [first, second] = askedKindsIn(text, plan)
  // "Salary and bonus last year"
  const areParts = second && partsOfPay.has(first.kind) && partsOfPay.has(second.kind)
  if (areParts && joins.test(text.slice(first.end, second.at)))
    return { edits: [{ op: 'kind', kind: 'pay' }], rest: blank(text, { at: first.at, end: second.end }) }
  const [meant, other] = first ? meantKinds([first.kind], typed, told.query, plan) : []
  // Of what came in "any interest?" is what was earned.
  const found = first && meant && { ...first, kind: (isMoneyIn(told.query) && other) || meant }
  // "And cash?" behind balances means the accounts that hold it.
  if (!found || (found.kind === 'cash' && !found.isVerb && told.query.metric === 'balance')) return null
  if (inCash.test(text)) {
    return {
      clarify: 'What was paid in cash is not in the ledger: it holds only the cash that you took out.',
    }
  }
  // "What were those fees?" behind a plan that is over its Fees & Charges.
  const said = text.slice(found.at, found.end)
  const line = isPlan(told.query) && told.entities?.categories?.find((name) => nameKey(name).includes(said))
  if (line && pointsAtThem.test(text)) {
    const scope = { kind: 'category', name: line } as const
    const ofLine: WorksheetEdit[] = [
      { op: 'metric', metric: 'spend' },
      { op: 'scope', scope, replace: true },
    ]
    return { edits: ofLine, rest: blank(text, found) }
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
  const whole = withOtherPay(found, followUp)
  if (whole) return 'clarify' in whole ? whole : { ...whole, rest: blank(text, found) }
  const named = edits.findLast((edit) => edit.op === 'period')
  const time = named ? { asked: named.period } : { told: told.query.period }
  const bonus = found.kind === 'bonus' ? namedBonus(said, time) : null
  if (bonus) {
    const which: WorksheetEdit = 'scope' in bonus ? { op: 'scope', ...bonus } : { op: 'period', ...bonus }
    return { edits: [{ op: 'kind', kind: 'bonus' }, which], rest: blank(text, found) }
  }
  const fee = found.kind === 'fees' ? nameOfFee(text.slice(0, found.at)) : null
  if (fee) {
    const scope = { kind: 'merchant', name: fee.name, keyword: true } as const
    return { edits: [...ofKind, { op: 'scope', scope }], rest: blank(text, { at: fee.at, end: found.end }) }
  }
  // "Any fees for that?" behind a number of rows asks how much they were.
  const money: WorksheetEdit[] = howMany.test(text) ? [] : [{ op: 'measure', metric: 'money' }]
  return { edits: [{ op: 'kind', kind: found.kind }, ...money], rest: blank(text, found) }
}

/** "And with the bonus?" behind the salary, or behind all that came in. */
function withOtherPay(
  { kind, at }: KindInText,
  { text, adds, told: { query } }: FollowUp,
): { edits: WorksheetEdit[]; lead?: string } | { clarify: string } | null {
  const isAdded = partsOfPay.has(kind) && isMoneyIn(query) && (adds || endsAdding.test(text.slice(0, at)))
  if (!isAdded) return null
  if (!query.rows) return { edits: [{ op: 'measure', metric: 'money' }], lead: 'All pay is in it. ' }
  if (!partsOfPay.has(query.rows)) return null
  // "Together with the winter bonus": a year holds each of them once.
  if (kind === 'bonus' && query.rows === 'bonus') {
    const period = { kind: 'months', from: addMonths(currentMonth(), -11), to: currentMonth() } as const
    return { edits: [{ op: 'period', period }] }
  }
  return query.pick
    ? { clarify: 'A bonus comes in its own month. Ask for a longer time, for example "my pay last year".' }
    : { edits: [{ op: 'kind', kind: 'pay' }] }
}

const joins = whole('(and|plus|with|&|\\+) (the|my|our)?')
const endsAdding = /\b(?:with|incl(?:uding|\.)?|plus|add|and also)(?: (?:the|my|our|that|all))*\s*$/
const forThat = words('(for|on|from|of|with) (that|it|those|them|these)')
const whichOnes = whole('(which|what) (of)? (my|the|our)?')
const inCash = words(
  '(in|with|by) cash',
  '(spend|spent|use|used|buy|bought)\\b[^?]* (that|the|this|my) cash',
  'cash (go|went|gone) (on|to|for)',
)
const howMany = words('how (many|often)|count|number of')
const pointsAtThem = words('those|these|the|that|this|they')
