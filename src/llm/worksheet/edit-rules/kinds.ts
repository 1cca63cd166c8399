import { nameOfFee } from '../../reader/fee-names.ts'
import { blank } from '../../reader/text-spans.ts'
import { words } from '../../reader/wording.ts'
import { askedKindsIn, isPartOfPay } from '../asked-kinds.ts'
import type { WorksheetEdit } from '../edits.ts'
import type { FollowUp, PartReading } from '../follow-up.ts'
import { meantKinds } from '../kind-worksheet.ts'
import { namedBonus } from '../named-bonus.ts'
import { namesTime } from '../named-time.ts'
import { takesFromSavings } from '../told.ts'
import { asWholeSum } from '../whole-list.ts'

/** "And fees?", "what did I return". */
export function kindAsked({ text, typed, told: { query }, plan }: FollowUp): PartReading {
  const [found, ...others] = askedKindsIn(text, plan)
  // "And cash?" behind balances means the accounts that hold it.
  if (!found || (found.kind === 'cash' && !found.isVerb && query.metric === 'balance')) return null
  if (inCash.test(text))
    return {
      clarify: 'What was paid in cash is not in the ledger: it holds only the cash that you took out.',
    }
  const [before, said] = [text.slice(0, found.at), text.slice(found.at, found.end)]
  const isFromSavings = found.kind === 'cash' && takesFromSavings(said, query, plan)
  const [kind] = isFromSavings
    ? (['taken from savings'] as const)
    : meantKinds([found.kind], typed, query, plan)
  // "And with the bonus?" behind the salary
  const isAdded = isPartOfPay(kind) && isPartOfPay(query.rows) && adding.test(before)
  if (isAdded) return { edits: [{ op: 'kind', kind: 'pay' }], rest: blank(text, found) }
  // "Late fees", "the summer bonus"
  const fee = kind === 'fees' ? nameOfFee(before) : null
  const scope = fee && ({ kind: 'merchant', name: fee.name, keyword: true } as const)
  const named = scope ? { scope } : kind === 'bonus' ? namedBonus(said, { told: query.period }) : null
  // "How much cash did I take out in 2026?" behind the last time asks for all of it.
  const isSum = query.latest && /\bhow much\b/.test(before) && namesTime(typed, plan)
  const edits: WorksheetEdit[] = [
    ...(isSum ? [{ op: 'delta', query: asWholeSum(query) } as const] : []),
    { op: 'kind', kind },
  ]
  if (named) edits.push('scope' in named ? { op: 'scope', ...named } : { op: 'period', ...named })
  // "Any other refunds?" are those of all shops, and none of the category Other.
  const [other] = /\bother\s*$/.exec(before) ?? []
  if (other && !named) edits.push({ op: 'scope', scope: { kind: 'all' } })
  // "Which fees were those?" lists them; behind a number of rows "any fees for that?" asks how much they were.
  edits.push(/^\s*(?:which|what)\s*$/.test(before) ? { op: 'rows' } : { op: 'measure', metric: 'money' })
  // "How much cash have I taken out?" says it twice.
  const rest = others.filter((again) => again.kind === found.kind).reduce(blank, text)
  // "Average per deposit" goes on to say that it is of each of them.
  if (each.test(before)) return { edits, rest: `${rest.slice(0, found.at)}row${rest.slice(found.end)}` }
  return { edits, rest: blank(rest, { at: fee?.at ?? found.at - (other?.length ?? 0), end: found.end }) }
}

const inCash = words('(in|with|by) cash')
const each = /\bper\s*$/
const adding = /\b(?:with|incl(?:uding|\.)?|plus|add)(?: (?:the|my|our))?\s*$/
