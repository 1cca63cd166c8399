/*
 * Checks how an edit changes the worksheet of the last answer, without any wording being read.
 * Short builders make the periods, scopes and edits, and changesOf applies edits to an answer
 * about April 2026 and returns just the fields that differ. The tables of cases compare that
 * difference, so a field that changes unexpectedly fails a case as surely as one that stays. Where
 * an edit makes no sense for an answer, applyEdit returns a clarification, and its text is matched
 * instead.
 */
import { deepEqual, match } from 'node:assert/strict'
import { before, test } from 'node:test'
import type { Period, Scope, Worksheet } from '../../../src/budget/query/worksheet.ts'
import { changedFields } from '../../../src/budget/query/worksheet-fields.ts'
import { applyEdit } from '../../../src/llm/worksheet/apply-edit.ts'
import type { Position, WorksheetEdit } from '../../../src/llm/worksheet/edits.ts'
import { planContext } from '../../../src/payloads/plan-context.ts'
import { openHousehold } from '../../budget/query/household.ts'
import { worksheetOf } from '../../budget/query/worksheets.ts'

// The edits are applied with a plan context, so the household is opened before the first test
// runs.
before(() => openHousehold())

/**
 * Takes the month as two digits, so '04' gives 2026-04.
 */
const month = (name: string): Period => ({ kind: 'month', month: `2026-${name}` })
const category = (name: string): Scope => ({ kind: 'category', name })
/**
 * The shop is its own single member, so a case can compare the whole scope by name.
 */
const shop = (name: string): Scope => ({ kind: 'merchant', name, members: [name] })
const account = (name: string): Scope => ({ kind: 'account', name })
const all: Scope = { kind: 'all' }
const ever: Period = { kind: 'all' }
/**
 * The given fields are spread last, so a case may replace April with a period of its own, as those
 * with the whole history do.
 */
const inApril = (fields: Partial<Worksheet>) => worksheetOf({ period: month('04'), ...fields })

const to = (name: string): WorksheetEdit => ({ op: 'period', period: month(name) })
/**
 * The start counts from zero, so "number 4" is pick('nth', 1, 3). For next, previous, last and
 * largest it stays 0, because applyEdit works out the place from the kind and the rows that were
 * shown.
 */
const pick = (kind: Position['kind'], count: number, start = 0): WorksheetEdit => ({
  op: 'pick',
  position: { kind, start, count },
})
/**
 * With replace the new scope takes the place of the old one, so groceries after Costco means all
 * groceries.
 */
const and = (scope: Scope): WorksheetEdit => ({ op: 'scope', scope, replace: true })
/**
 * Without replace the scope narrows what is there, so groceries after Costco means groceries at
 * Costco.
 */
const only = (scope: Scope): WorksheetEdit => ({ op: 'scope', scope })

/** What an edit changes of an answer about April; what it takes away is undefined. */
function changesOf(last: Partial<Worksheet>, ...edits: WorksheetEdit[]): Partial<Worksheet> | string {
  // Several edits build on each other, as each one gets the worksheet that the one before it left.
  let worksheet = inApril(last)
  for (const edit of edits) {
    const edited = applyEdit(worksheet, edit, planContext())
    // A clarification ends the run, because there is no worksheet to which a further edit could be
    // applied.
    if ('clarify' in edited) return edited.clarify
    worksheet = edited
  }
  // The start is built anew for the comparison, so the result covers all edits together. A field
  // that was taken away stays in it with the value undefined.
  return Object.fromEntries(changedFields(inApril(last), worksheet).map((field) => [field, worksheet[field]]))
}

/**
 * The wording only names the case when it fails, and nothing parses it. The changes must list
 * removed fields as undefined, because a strict comparison tells a missing key from an undefined
 * one.
 */
type Case = [said: string, last: Partial<Worksheet>, edit: WorksheetEdit, changes: Partial<Worksheet>]

function check(cases: Case[]): void {
  for (const [said, last, edit, changes] of cases) deepEqual(changesOf(last, edit), changes, said)
}

// A replacing scope also clears what belonged to the old question: after the second biggest
// purchase, "and groceries" asks for a total again, while "only groceries" keeps the ranking. An
// account moves from the scope to its own field, so groceries after Visa are still those on Visa.
// "Latest" survives a change of shop, a shop that was left out loses its exclusion when asked for,
// and in a share the part changes and not the scope.
test('a new thing takes the place of the old one, and an account stands beside it', () => {
  const biggest = { groupBy: 'transaction', aggregate: 'max', rank: 2 } as const
  check([
    [
      'and groceries?',
      { scope: shop('Costco') },
      and(category('Groceries')),
      { scope: category('Groceries') },
    ],
    ['only groceries', { scope: shop('Costco') }, only(category('Groceries')), { category: 'Groceries' }],
    [
      'no, Costco',
      { scope: shop('Aldi'), category: 'Groceries' },
      and(shop('Costco')),
      { scope: shop('Costco'), category: undefined },
    ],
    [
      'and groceries, after the second biggest',
      { ...biggest, compare: 'previous' },
      and(category('Groceries')),
      { scope: category('Groceries'), groupBy: 'none', compare: 'none', aggregate: 'total', rank: undefined },
    ],
    ['only groceries, after it', biggest, only(category('Groceries')), { scope: category('Groceries') }],
    [
      'and groceries, after a card',
      { scope: account('Visa') },
      and(category('Groceries')),
      { scope: category('Groceries'), account: 'Visa' },
    ],
    [
      'and the other card?',
      { scope: account('Visa') },
      { op: 'scope', account: 'Amex' },
      { scope: account('Amex') },
    ],
    [
      'and Target, after the last visit',
      { scope: shop('Aldi'), latest: true, groupBy: 'transaction' },
      and(shop('Target')),
      { scope: shop('Target') },
    ],
    [
      'money in, and groceries',
      { metric: 'income' },
      and(category('Groceries')),
      { metric: 'spend', scope: category('Groceries') },
    ],
    [
      'at Amazon, after it was left out',
      { exclude: [{ scope: shop('Amazon'), label: 'Amazon' }] },
      and(shop('Amazon')),
      { scope: shop('Amazon'), exclude: undefined },
    ],
    [
      'a share: and of groceries?',
      { share: { parts: [{ scope: category('Rent/Mortgage') }] } },
      and(category('Groceries')),
      { share: { parts: [{ scope: category('Groceries') }] } },
    ],
  ])
})

// A comparison keeps its distance: April against March becomes May against April. Moving to March
// would compare the month with itself, and a quarter has no such partner, so both drop the
// comparison. An average by month becomes a plain total, since one month has nothing to average.
// The other way round, grouping by month widens April to the whole history. An exclusion tied to
// April loses its period, or it would leave out nothing in March.
test('another time keeps the question, unless one month cannot answer it', () => {
  // This period replaces the April that inApril would give.
  const byMonth = { groupBy: 'month', period: ever } as const
  const withMarch = { compare: 'previous', compareWith: month('03') } as const
  const quarter: Period = { kind: 'months', from: '2026-01', to: '2026-03' }
  check([
    ['a ranking', { groupBy: 'merchant', ranked: true, limit: 3 }, to('03'), { period: month('03') }],
    [
      'an average by month',
      { ...byMonth, aggregate: 'average' },
      to('03'),
      { period: month('03'), groupBy: 'none', aggregate: 'total' },
    ],
    ['against a month before', withMarch, to('05'), { period: month('05'), compareWith: month('04') }],
    [
      'the other side alone',
      withMarch,
      to('03'),
      { period: month('03'), compare: 'none', compareWith: undefined },
    ],
    [
      'a longer time',
      withMarch,
      { op: 'period', period: quarter },
      { period: quarter, compare: 'none', compareWith: undefined },
    ],
    [
      'without rent in April',
      { exclude: [{ category: 'Rent/Mortgage', label: 'Rent/Mortgage', period: month('04') }] },
      to('03'),
      { period: month('03'), exclude: [{ category: 'Rent/Mortgage', label: 'Rent/Mortgage' }] },
    ],
    [
      'a subscription',
      { metric: 'recurring', scope: shop('Streamly') },
      to('03'),
      { metric: 'spend', period: month('03') },
    ],
    [
      'by month of one month',
      {},
      { op: 'group', groupBy: 'month' },
      { groupBy: 'month', sort: 'name', period: ever },
    ],
    [
      'a whole history, than usual?',
      { period: ever },
      { op: 'compare', compare: 'average' },
      { period: month('05'), compare: 'average' },
    ],
  ])
})

// Places count on from what was shown. After the biggest purchase, "the next two" starts at 1 and
// takes the second and third. Before the last two, the start is 2, counted from the end. "Row 2"
// after rows 4 to 6 is different: it means the second row of the list, so its start is 1 and not
// 4. The flag byRank tells a place in a ranking from a place in the list as it was shown. Asking
// what the shown rows cost changes nothing.
test('the next rows go on from those that were shown', () => {
  const list = { groupBy: 'transaction', limit: 100_000 } as const
  const biggest = { groupBy: 'transaction', aggregate: 'max' } as const
  const latest = { groupBy: 'transaction', latest: true } as const
  const newest = { groupBy: 'transaction', sort: 'date' } as const
  check([
    ['next', biggest, { op: 'next' }, { rank: 2 }],
    [
      'the next two',
      biggest,
      pick('next', 2),
      { aggregate: 'total', pick: { start: 1, count: 2, byRank: true } },
    ],
    ['top 3', biggest, pick('largest', 3), { aggregate: 'total', ranked: true, limit: 3 }],
    [
      'number 4',
      { ...list, ranked: true, limit: 3 },
      pick('nth', 1, 3),
      { ranked: undefined, pick: { start: 3, count: 1, byRank: true } },
    ],
    [
      'row 2, after rows 4 to 6',
      { ...list, pick: { start: 3, count: 3 } },
      pick('row', 1, 1),
      { pick: { start: 1, count: 1 } },
    ],
    ['the one before', latest, pick('previous', 1), { rank: 2 }],
    ['next, after the latest', latest, { op: 'next' }, { rank: 2 }],
    ['the last one', list, pick('last', 1), { pick: { start: 0, count: 1, fromEnd: true } }],
    [
      'the two before the last two',
      { ...list, pick: { start: 0, count: 2, fromEnd: true } },
      pick('previous', 2),
      { pick: { start: 2, count: 2, fromEnd: true } },
    ],
    [
      'the third biggest account',
      { metric: 'balance' },
      { op: 'aggregate', aggregate: 'max', rank: 3 },
      { pick: { start: 2, count: 1, byRank: true } },
    ],
    ['the other way round', list, { op: 'sort', sort: null, dir: 'reverse' }, { sortAsc: true }],
    [
      'how much are those?',
      { ...newest, pick: { start: 0, count: 3 } },
      { op: 'measure', metric: 'money' },
      {},
    ],
  ])
  // The plain April total has no rows in order, so there is no next one. A worksheet returned here
  // by mistake would become "[object Object]" and fail the match.
  match(String(changesOf({}, { op: 'next' })), /not a ranking/)
  // The five newest by amount are not the five biggest.
  match(
    String(changesOf({ ...newest, pick: { start: 0, count: 5 } }, { op: 'sort', sort: 'amount', dir: null })),
    /a part of its list/,
  )
})

// Counting spending changes the metric, but counting deposits keeps income and sets asCount, or
// the count would lose its direction. Asking for the biggest turns a count back into spending, as
// a count has no largest purchase. Income and fees drop the category Groceries, while refunds keep
// the shop. A threshold lists single transactions, and a new upper bound of 20 removes a lower
// bound of 100.
test('another measure is one that the thing has', () => {
  const byShop = { groupBy: 'merchant' } as const
  check([
    ['how many?', {}, { op: 'measure', metric: 'count' }, { metric: 'count' }],
    ['how many deposits?', { metric: 'income' }, { op: 'measure', metric: 'count' }, { asCount: true }],
    [
      'the biggest of a count',
      { metric: 'count' },
      { op: 'aggregate', aggregate: 'max' },
      { metric: 'spend', groupBy: 'transaction', aggregate: 'max' },
    ],
    [
      'per month',
      { metric: 'count' },
      { op: 'aggregate', aggregate: 'average', grain: 'month' },
      { groupBy: 'month', aggregate: 'average', period: ever },
    ],
    [
      'income?',
      { scope: category('Groceries') },
      { op: 'metric', metric: 'income' },
      { metric: 'income', scope: all },
    ],
    // A shop of many small purchases has none over $50.
    [
      'over $50',
      byShop,
      { op: 'threshold', bound: 'min', amount: 50, inclusive: false },
      { minAmount: 50, groupBy: 'transaction', limit: 100_000 },
    ],
    [
      'over $50 of a difference',
      { metric: 'net' },
      { op: 'threshold', bound: 'min', amount: 50, inclusive: false },
      { metric: 'any', minAmount: 50, groupBy: 'transaction', limit: 100_000 },
    ],
    // No row is over $100 and under $20.
    [
      'and under $20?',
      { groupBy: 'transaction', minAmount: 100 },
      { op: 'threshold', bound: 'max', amount: 20, inclusive: false },
      { minAmount: undefined, maxAmount: 20 },
    ],
    [
      'any fees?',
      { scope: category('Groceries') },
      { op: 'kind', kind: 'fees' },
      { metric: 'debit', scope: all, rows: 'fees' },
    ],
    ['any refunds?', { scope: shop('Aldi') }, { op: 'kind', kind: 'refunds' }, { rows: 'refunds' }],
    [
      'show them, of a share',
      { share: { parts: [{ scope: category('Groceries') }] } },
      { op: 'rows' },
      { scope: category('Groceries'), share: undefined, groupBy: 'transaction', limit: 100_000 },
    ],
  ])
})

// A balance can be narrowed to an account or a kind of account, and naming Visa clears the kind. A
// shop has neither a balance nor a plan, so the metric becomes spend. Coming from a balance the
// period moves to May, but coming from a plan April is kept. A category does have a plan, so "and
// groceries?" stays with the planned amount.
test('balances and plans answer for themselves, and shops ask for spending', () => {
  const balance = { metric: 'balance' } as const
  check([
    ['cards', balance, { op: 'scope', account: 'cards' }, { accountKind: 'credit' }],
    [
      'Visa',
      { ...balance, accountKind: 'debt' },
      { op: 'scope', account: 'Visa' },
      { accountKind: undefined, scope: account('Visa') },
    ],
    [
      'and at Aldi?',
      balance,
      and(shop('Aldi')),
      { metric: 'spend', scope: shop('Aldi'), period: month('05') },
    ],
    [
      'a plan, and at Aldi?',
      { metric: 'remaining', groupBy: 'category' },
      and(shop('Aldi')),
      { metric: 'spend', scope: shop('Aldi'), groupBy: 'none' },
    ],
    [
      'a plan, and groceries?',
      { metric: 'planned' },
      and(category('Groceries')),
      { scope: category('Groceries') },
    ],
  ])
  // Another month and a comparison with the average both need past balances, so they get the same
  // refusal.
  for (const edit of [to('03'), { op: 'compare', compare: 'average' }] as const) {
    match(String(changesOf(balance, edit)), /^Orvel keeps no history of balances/)
  }
  match(String(changesOf(balance, { op: 'group', groupBy: 'month' })), /^Balances are per account/)
})

// The note on how a name was read belongs to the answer that gave it. Left in the worksheet, it
// would be repeated under each follow-up.
test('the last reading is not told again', () => {
  deepEqual(changesOf({ reading: 'Gas is read as Gas & Fuel.' }, to('03')), {
    period: month('03'),
    reading: undefined,
  })
})
