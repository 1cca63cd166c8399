/*
 * Rebuilds the state of a chat turn from untyped data, copying a field only when its test holds,
 * so that a damaged one is left out and the rest can stay. The tests are small predicates joined
 * into larger ones, up to a table with one test for each field of the state. `savedState` walks
 * that table, then calls itself through `savedPending` for the state kept inside an open question.
 * Most tests are constants built while the module loads, so a test has to stand above those that
 * take it directly.
 */
import { isDay, isMonth } from '../../bridge/days.ts'
import { type Fields, isFields } from '../../bridge/fields.ts'
import type { QueryEntities } from '../../budget/query/query-records.ts'
import type {
  Among,
  AskedAccountKind,
  Exclusion,
  Grouping,
  Metric,
  Period,
  RowsOfKind,
  Scope,
  Worksheet,
} from '../../budget/query/worksheet.ts'
import type { PendingChoice, TurnState } from '../turn/turn-records.ts'

/**
 * Gives a plain boolean and narrows no type, so code that relies on a passed test still needs a
 * cast.
 */
type Test = (value: unknown) => boolean

/** What a saved chat says of a turn, less what does not hold: it comes from a disk, and perhaps from an older release. */
export function savedState(saved: unknown, depth = 0): TurnState | null {
  // Null is only for a value without fields; an object in which nothing holds gives an empty
  // state.
  if (!isFields(saved)) return null
  const state: Fields = {}
  // Walking the table and not the saved object leaves out top-level fields that the table does not
  // know.
  for (const [field, holds] of Object.entries(stateFields)) {
    if (saved[field] != null && holds(saved[field])) state[field] = saved[field]
  }
  // An older release kept what it had read and did not show: there, nobody saw anything to go on from.
  if (saved.query != null && (!state.query || saved.unchecked === true)) {
    // A query that failed its test ends here too: with `limit` saved as "5", `isNumber` refuses
    // it, so the entities go as well and `noReferent` is set, whatever was saved for it.
    delete state.query
    delete state.entities
    state.noReferent = true
  }
  const pending = state.pending as PendingChoice | undefined
  if (pending) {
    // The outermost state has depth 0, so questions at depths 0, 1 and 2 can stay. At depth 3 the
    // question is dropped, but the state around it is kept.
    const kept = depth > deepestContext ? null : savedPending(pending, depth)
    if (kept) state.pending = kept
    else delete state.pending
  }
  return state
}

/** An open question keeps what was answered before it, which may hold an open question itself. */
const deepestContext = 2

/**
 * `isPending` looks at the inner state only with `isFields`, so its fields are tested here. The
 * result is a copy; the saved object stays as it was.
 */
function savedPending(pending: PendingChoice, depth: number): PendingChoice | null {
  if (!pending.context) return pending
  const state = savedState(pending.context.state, depth + 1)
  return state && { ...pending, context: { ...pending.context, state } }
}

const isText: Test = (value) => typeof value === 'string'
const isFlag: Test = (value) => typeof value === 'boolean'
/**
 * `Number.isFinite` converts nothing: "5" fails, as do NaN and Infinity.
 */
const isNumber: Test = (value) => Number.isFinite(value)
const isTexts: Test = (value) => isListOf(value, isText)
const maybe =
  (test: Test): Test =>
  (value) =>
    value == null || test(value)

/** Whether an object has these fields, each as its test wants it. Others are not looked at. */
function hasFields(tests: Record<string, Test>): Test {
  // A missing field reaches its test as undefined, so it is required unless that test is wrapped
  // in `maybe`.
  return (value) => isFields(value) && Object.entries(tests).every(([field, holds]) => holds(value[field]))
}

/** One of the values of a type; the compiler asks for each of them. */
function oneOf<Value extends string>(values: Record<Value, true>): Test {
  // `Object.hasOwn` keeps inherited names such as "constructor" from passing as values.
  return (value) => typeof value === 'string' && Object.hasOwn(values, value)
}

const isPeriod = byKind<Period['kind']>({
  all: {},
  month: { month: isMonth },
  months: { from: isMonth, to: isMonth },
  range: { from: isDay, to: isDay },
})

const isScope = byKind<Scope['kind']>({
  all: {},
  category: { name: isText },
  account: { name: isText },
  merchant: { name: isText, members: maybe(isTexts), keyword: maybe(isFlag), exact: maybe(isFlag) },
})

/**
 * Picks the field tests by the `kind` of the value. The kind must be known before the lookup: for
 * an unknown one `hasFields` would get undefined and throw, where a plain false is wanted.
 */
function byKind<Kind extends string>(kinds: Record<Kind, Record<string, Test>>): Test {
  return (value) =>
    isFields(value) &&
    typeof value.kind === 'string' &&
    Object.hasOwn(kinds, value.kind) &&
    hasFields(kinds[value.kind as Kind])(value)
}

const isAccountKind = oneOf<AskedAccountKind>({
  ...{ savings: true, checking: true, cash: true, credit: true, loan: true, investment: true, debt: true },
})
/**
 * Shared by exclusions and the parts of a share. Each field may be absent, so these tests alone
 * let an empty object pass.
 */
const thing = {
  scope: maybe(isScope),
  category: maybe(isText),
  account: maybe(isText),
  period: maybe(isPeriod),
}

/** Every field of a worksheet: a wrong one would fail each follow-up, for as long as the chat is kept. */
const queryFields: Record<keyof Worksheet, Test> = {
  metric: oneOf<Metric>({
    ...{
      spend: true,
      credit: true,
      debit: true,
      any: true,
      income: true,
      outflow: true,
      net: true,
      count: true,
    },
    ...{ planned: true, remaining: true, balance: true, recurring: true },
  }),
  scope: isScope,
  period: isPeriod,
  groupBy: oneOf<Grouping>({
    ...{ none: true, category: true, merchant: true, month: true, account: true, transaction: true },
  }),
  compare: oneOf<Worksheet['compare']>({ none: true, previous: true, plan: true, average: true }),
  sort: oneOf<Worksheet['sort']>({ amount: true, date: true, name: true }),
  aggregate: oneOf<Worksheet['aggregate']>({ total: true, average: true, max: true, min: true }),
  limit: isNumber,
  compareWith: maybe(isPeriod),
  compareMonths: maybe((value) => isListOf(value, isMonth)),
  minAmount: maybe(isNumber),
  maxAmount: maybe(isNumber),
  minInclusive: maybe(isFlag),
  maxInclusive: maybe(isFlag),
  sortAsc: maybe(isFlag),
  rank: maybe(isNumber),
  among: maybe(
    hasFields({
      kind: oneOf<Among['kind']>({ merchant: true, category: true, account: true, month: true }),
      names: isTexts,
    }),
  ),
  account: maybe(isText),
  category: maybe(isText),
  accountKind: maybe(isAccountKind),
  exclude: maybe((value) =>
    isListOf(
      value,
      hasFields({
        ...thing,
        label: isText,
        refunds: maybe(isFlag),
        kind: maybe(
          oneOf<NonNullable<Exclusion['kind']>>({
            ...{ hidden: true, income: true, pending: true, bonus: true, 'side income': true },
          }),
        ),
        accountKind: maybe(isAccountKind),
      }),
    ),
  ),
  share: maybe(hasFields({ parts: (value) => isListOf(value, hasFields(thing)), asks: maybe(isText) })),
  rows: maybe(
    oneOf<RowsOfKind>({
      ...{
        refunds: true,
        'tax refunds': true,
        fees: true,
        interest: true,
        pay: true,
        salary: true,
        bonus: true,
        'side income': true,
      },
      ...{ cash: true, 'card payments': true, 'loan payments': true, savings: true },
    }),
  ),
  pick: maybe(hasFields({ start: isNumber, count: isNumber, fromEnd: maybe(isFlag), byRank: maybe(isFlag) })),
  reading: maybe(isText),
  framing: maybe(isText),
  asCount: maybe(isFlag),
  ranked: maybe(isFlag),
  onlyOver: maybe(isFlag),
  withoutBills: maybe(isFlag),
  yearly: maybe(isFlag),
  latest: maybe(isFlag),
  asRate: maybe(isFlag),
  newMerchants: maybe(isFlag),
}
/**
 * All or nothing: one wrong field refuses the whole query.
 */
const isQuery = hasFields(queryFields)

/**
 * An empty object passes, but one wrong field, such as `months: 7`, refuses the entities as a
 * whole while the query stays.
 */
const entitiesFields: Record<keyof QueryEntities, Test> = {
  merchants: maybe(isTexts),
  categories: maybe(isTexts),
  accounts: maybe(isTexts),
  months: maybe(isTexts),
  day: maybe(isText),
  top: maybe(hasFields({ kind: isText, name: isText })),
  set: maybe(hasFields({ kind: isText, names: isTexts })),
}

/**
 * A label alone is enough. A broken query refuses its option, and with it the whole open question.
 */
const isOption = hasFields({ label: isText, query: maybe(isQuery) })

/**
 * The field tests run first, since the casts below rely on them. A question of kind "choice" needs
 * at least one option; other kinds pass without.
 */
const isPending: Test = (value) =>
  hasFields({
    question: isText,
    token: isText,
    kind: maybe(oneOf<NonNullable<PendingChoice['kind']>>({ month: true, account: true, choice: true })),
    stale: maybe(isFlag),
    options: maybe((options) => isListOf(options, isOption)),
    context: maybe(hasFields({ asked: isText, answer: isText, state: isFields })),
  })(value) &&
  // Nothing could be picked.
  !((value as PendingChoice).kind === 'choice' && !(value as PendingChoice).options?.length)

/**
 * The key type makes the compiler ask for a test when the state gains a field. None needs `maybe`,
 * as `savedState` skips null and missing fields beforehand.
 */
const stateFields: Record<keyof TurnState, Test> = {
  query: isQuery,
  entities: hasFields(entitiesFields),
  // One wrong query drops the whole list.
  combined: (value) => isListOf(value, isQuery),
  pending: isPending,
  noReferent: isFlag,
  declined: isFlag,
  facts: isFlag,
  imported: isFlag,
  reckoned: hasFields({ question: isText, thing: isText }),
  each: oneOf<NonNullable<TurnState['each']>>({ day: true, week: true }),
  told: hasFields({ about: isText, names: isTexts }),
  working: isText,
  workedFrom: isText,
}

/**
 * An empty list passes.
 */
export function isListOf(value: unknown, test: Test): boolean {
  return Array.isArray(value) && value.every(test)
}
