import type { Period, Scope } from '../../budget/query/worksheet.ts'
import type { PendingChoice, TurnState } from '../turn/turn-records.ts'

type Fields = Record<string, unknown>
type Test = (value: unknown) => boolean

/** What a saved chat says of a turn, less what does not hold: it comes from a disk, and perhaps from an older release. */
export function savedState(saved: unknown, depth = 0): TurnState | null {
  if (!isFields(saved)) return null
  const state: Fields = {}
  for (const [field, holds] of Object.entries(stateFields)) {
    if (saved[field] != null && holds(saved[field])) state[field] = saved[field]
  }
  if (saved.query != null && !state.query) {
    delete state.entities
    state.noReferent = true
  }
  const pending = state.pending as PendingChoice | undefined
  if (pending) {
    const kept = depth > deepestContext ? null : savedPending(pending, depth)
    if (kept) state.pending = kept
    else delete state.pending
  }
  return state
}

/** An open question keeps what was answered before it, which may hold an open question itself. */
const deepestContext = 2

function savedPending(pending: PendingChoice, depth: number): PendingChoice | null {
  if (!pending.context) return pending
  const state = savedState(pending.context.state, depth + 1)
  return state && { ...pending, context: { ...pending.context, state } }
}

const isText: Test = (value) => typeof value === 'string'
const isFlag: Test = (value) => typeof value === 'boolean'
const isNumber: Test = (value) => typeof value === 'number'
const isTexts: Test = (value) => isListOf(value, isText)
const maybe =
  (test: Test): Test =>
  (value) =>
    value == null || test(value)

/** Whether an object has these fields, each as its test wants it. Others are not looked at. */
function hasFields(tests: Record<string, Test>): Test {
  return (value) => isFields(value) && Object.entries(tests).every(([field, holds]) => holds(value[field]))
}

function oneOf(...values: string[]): Test {
  return (value) => isText(value) && values.includes(value as string)
}

const isMonth: Test = (value) => isText(value) && /^\d{4}-\d\d$/.test(value as string)
const isDayText: Test = (value) => isText(value) && /^\d{4}-\d\d-\d\d$/.test(value as string)

const isPeriod = byKind<Period['kind']>({
  all: {},
  month: { month: isMonth },
  months: { from: isMonth, to: isMonth },
  range: { from: isDayText, to: isDayText },
})

const isScope = byKind<Scope['kind']>({
  all: {},
  category: { name: isText },
  account: { name: isText },
  merchant: { name: isText, members: maybe(isTexts) },
})

function byKind<Kind extends string>(kinds: Record<Kind, Record<string, Test>>): Test {
  return (value) =>
    isFields(value) &&
    typeof value.kind === 'string' &&
    Object.hasOwn(kinds, value.kind) &&
    hasFields(kinds[value.kind as Kind])(value)
}

const isQuery = hasFields({
  metric: oneOf(
    ...['spend', 'credit', 'debit', 'any', 'income', 'outflow', 'net', 'count', 'planned', 'remaining'],
    ...['balance', 'recurring'],
  ),
  scope: isScope,
  period: isPeriod,
  groupBy: oneOf('none', 'category', 'merchant', 'month', 'account', 'transaction'),
  compare: oneOf('none', 'previous', 'plan', 'average'),
  sort: oneOf('amount', 'date', 'name'),
  aggregate: oneOf('total', 'average', 'max', 'min'),
  compareWith: maybe(isPeriod),
  compareMonths: maybe(isTexts),
  minAmount: maybe(isNumber),
  maxAmount: maybe(isNumber),
  rank: maybe(isNumber),
  among: maybe(hasFields({ kind: oneOf('merchant', 'category', 'account', 'month'), names: isTexts })),
  exclude: maybe((value) => isListOf(value, hasFields({ label: isText }))),
  share: maybe(hasFields({ parts: (value) => isListOf(value, isFields) })),
})

const isOption = hasFields({ label: isText, query: isQuery })

const isPending: Test = (value) =>
  hasFields({
    question: isText,
    token: isText,
    kind: maybe(oneOf('month', 'account', 'choice')),
    stale: maybe(isFlag),
    options: maybe((options) => isListOf(options, isOption)),
    context: maybe(hasFields({ asked: isText, answer: isText, state: isFields })),
  })(value) &&
  // Nothing could be picked.
  !((value as PendingChoice).kind === 'choice' && !(value as PendingChoice).options?.length)

const stateFields: Record<keyof TurnState, Test> = {
  query: isQuery,
  entities: isFields,
  combined: (value) => isListOf(value, isQuery),
  pending: isPending,
  unchecked: isFlag,
  noReferent: isFlag,
  declined: isFlag,
  facts: isFlag,
  reckoned: hasFields({ question: isText, thing: isText }),
  told: hasFields({ about: isText, names: isTexts }),
  working: isText,
  workedFrom: isText,
}

export function isFields(value: unknown): value is Fields {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}

export function isListOf(value: unknown, test: Test): boolean {
  return Array.isArray(value) && value.every(test)
}
