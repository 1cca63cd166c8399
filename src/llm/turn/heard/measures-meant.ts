import type { AccountKind } from '../../../bridge/all-account-kinds.ts'
import { namesTax } from '../../../budget/names/tax-words.ts'
import { isMoneyIn, plainTotal, type Worksheet } from '../../../budget/query/worksheet.ts'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import type { Ask } from '../../host/message-reader.ts'
import { accountsThatAre } from '../../reader/account-kinds.ts'
import { words } from '../../reader/wording.ts'
import { type AskedKind, askedKindsIn, worksheetOfKind } from '../../worksheet/asked-kinds.ts'
import { hasExclusion } from '../../worksheet/left-out.ts'
import { withoutPlace } from './plain-words.ts'
import { amountsIn, aYear } from './sums-meant.ts'
import { thingCalled } from './things-meant.ts'
import type { Meant } from './what-is-meant.ts'

/** What is added up, counted or listed. */
export function measuresMeant(
  { reading, said, pointedTo, things, kindBefore }: Meant,
  last: Worksheet | undefined,
  plan: PlanContext,
) {
  const { ask, otherAsks, against, carries, change } = reading
  const shape = ofOne.has(ask.is) ? newest : ask.is === 'list' && ({ groupBy: 'transaction' } as const)
  const ofKind = (kind: AskedKind): Partial<Worksheet> => {
    const { metric, rows } = worksheetOfKind(kind, plainTotal('spend', { kind: 'all' }, { kind: 'all' }))
    return { metric, ...(rows && { rows }), ...shape }
  }
  const moves = movesOf(things, plan).flatMap((move) =>
    move === 'savings' && takenOut.test(said) ? (['taken from savings', move] as const) : move,
  )
  // "I hope they paid interest on my savings. How much was it?"
  const [own, beside] = [said, pointedTo].map((text) => askedKindsIn(text, plan).map(({ kind }) => kind))
  const isOnSavings = moves.includes('savings')
  const newestBefore = isEarlier.test(said)
    ? moves.map((kind) => ({ ...ofKind(kind), ...newest, rank: 2 }))
    : []
  const kinds = (own.length > 0 ? own : beside).map((kind) => (isOnSavings && onSavings[kind]) || kind)
  const isSentBack = ask.is === 'refunds' || (ask.is === 'income' && sentBack.test(said))
  const isOfTax = isSentBack && namesTax([said, ...things.map(withoutPlace)].join(' '))
  const isEarned = ask.is === 'interest' && (isOnSavings || earned.test(said))
  // "How many times have they done that to me?" behind a fee counts fees.
  const isOfTold = own.length === 0 && reading.spans.every(({ kind }) => kind !== 'thing')
  const told = kindBefore ?? (last?.rows ? { metric: last.metric, rows: last.rows } : null)
  const ofTold = isOfTold && told ? [ask, ...otherAsks].flatMap(({ is }) => shapes[is] ?? []) : []
  const named: Partial<Worksheet>[] = [
    ...ofTold.map((shape) => ({ ...told, ...shape })),
    // What the tax office sends back was never bought.
    ...(isOfTax ? [{ ...ofKind('tax refunds'), ...newest }] : []),
    ...kinds.map(ofKind),
    // "What did I receive from the hospital?" asks for no bill where one works there.
    ...(kinds.length === 0 && receivedFrom.test(said) ? [ofKind('pay')] : []),
    ...(isEarned ? [ofKind('interest earned')] : []),
    ...[ask, ...otherAsks].flatMap(({ is }) => {
      return is === 'moved' && moves.length > 0 ? moves.map(ofKind) : (measures[is] ?? [])
    }),
    // "How much do I have?" may mean what is there, with no debt taken off, and so may "a sofa for 900, is it there?"
    ...(ask.is === 'balance' || inBank.test(said) || (ask.is === 'decision' && amountsIn(said).length > 0)
      ? [inAccounts]
      : []),
    // Pay may be what comes beside the salary: "and the christmas money?"
    ...(ask.is === 'pay' ? [{ ...ofKind('bonus'), ...newest }] : []),
    ...(against.is === 'plan' ? [measures.left!] : []),
    // "What did I pay them in the end, minus the return?"
    ...((change.is === 'out' || hasExclusion(said) || own.includes('refunds')) && things.length > 0
      ? [measures.kept!]
      : []),
    ...(aYear.test(said) && things.length > 0 ? [{ metric: 'recurring', yearly: true } as const] : []),
    // "What is the payment again?" is told by the last one.
    ...moves.flatMap((kind) => [ofKind(kind), { ...ofKind(kind), ...newest }]),
    ...newestBefore,
  ]
  // Small talk asks for no figure.
  if (named.length === 0 && things.length === 0) return []
  // "Which invoices did they pay?", "when did the last one land?" and "how many was that?" are about what came in.
  const earnedBy = [...named, ...(last ? [last] : [])].find(({ metric = 'spend' }) => isMoneyIn({ metric }))
  const received = earnedBy
    ? [newest, { groupBy: 'transaction' as const }, { asCount: true as const }].map((shape) => {
        return { metric: earnedBy.metric, ...(earnedBy.rows && { rows: earnedBy.rows }), ...shape }
      })
    : []
  // What is asked of a thing is easily taken for its newest charge, or for a list.
  const asked: Partial<Worksheet>[] = [...named, newest, purchases, ...received]
  if (!last) return asked
  const { metric, rows, rank = 1, groupBy, latest, sort, aggregate, yearly } = last
  if (isEarlier.test(said)) asked.unshift({ ...(rows && { metric, rows }), ...newest, rank: rank + 1 })
  const again = { metric, groupBy, sort, aggregate, yearly, ...(rows && { rows }), ...(latest && { latest }) }
  return carries.includes('ask') && !isEarned ? [again, ...asked] : [...asked, again]
}

/** "How much goes there every month?" is about what an account is for: one saves on it, or pays it off. */
function movesOf(things: readonly string[], plan: PlanContext): AskedKind[] {
  const named = things.flatMap((name) => {
    const { scope, accountKind } = thingCalled(withoutPlace(name), plan) ?? {}
    return scope?.kind === 'account' ? [scope.name] : accountKind ? accountsThatAre(accountKind, plan) : []
  })
  return Object.entries(accountMoves).flatMap(([kind, move]) =>
    move && named.some((name) => plan.accountKinds[name] === kind) ? [move] : [],
  )
}

const accountMoves: Readonly<Record<AccountKind, AskedKind | null>> = {
  savings: 'savings',
  credit: 'card payments',
  loan: 'loan payments',
  checking: null,
  investment: null,
  unknown: null,
}

export const newest = { groupBy: 'transaction', sort: 'date', latest: true } as const

/** What is asked of the rows of a kind that was told. */
const shapes: Partial<Record<Ask, Partial<Worksheet>>> = {
  ...{ count: { asCount: true }, list: { groupBy: 'transaction' }, spend: {} },
  ...{ when: newest, latest: newest },
}

/** "How many percent of my salary is that?" means one paycheck. */
const ofOne: ReadonlySet<Ask> = new Set(['latest', 'when', 'share'])
const onSavings: Partial<Record<AskedKind, AskedKind>> = {
  interest: 'interest earned',
  cash: 'taken from savings',
}
const takenOut = words('out|t(ake|aken|ook)|withdr\\w+|from')
const sentBack = /\b(?:back|from|return\w*|refund\w*)\b/i
const receivedFrom = /\b(?:receiv|earn)\w*\b.*\b(?:from|at)\b|\bpa(?:id|ys?) (?:me|us)\b/i
const inBank = words('(in|on|at) ((the|my|our) )?(bank|(bank )?accounts?)')
export const inAccounts: Partial<Worksheet> = { metric: 'balance', accountKind: 'cash' }
const earned = /\b(?:earn\w*|get|got|receiv\w*|made|make|savings?)\b/i
/** "The visit before that one" is the next newest, and so is "the other time". */
export const isEarlier = words(
  'before (that|this|it)( one)?|(one|time|visit|charge|purchase) before|other time',
)
export const purchases = { metric: 'spend', groupBy: 'transaction' } as const
export const ofOneVisit = {
  measure: purchases,
  shape: { aggregate: 'average' },
  time: { kind: 'all' },
} as const

const measures: Partial<Record<Ask, Partial<Worksheet>>> = {
  spend: { metric: 'spend' },
  count: { metric: 'count' },
  list: purchases,
  when: newest,
  latest: newest,
  income: { metric: 'income' },
  pay: { metric: 'credit', rows: 'pay' },
  out: { metric: 'outflow' },
  kept: { metric: 'net' },
  rate: { metric: 'net', asRate: true },
  balance: { metric: 'balance' },
  debt: { metric: 'balance', accountKind: 'debt' },
  plan: { metric: 'planned', groupBy: 'category' },
  left: { metric: 'remaining', groupBy: 'category' },
  over: { metric: 'remaining', groupBy: 'category' },
  refunds: { metric: 'spend', rows: 'refunds' },
  fees: { metric: 'debit', rows: 'fees' },
  interest: { metric: 'debit', rows: 'interest' },
  cash: { metric: 'debit', rows: 'cash' },
  moved: { metric: 'credit', rows: 'savings' },
}
