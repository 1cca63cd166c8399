/*
 * Checks the test that an answer's figures must pass: amounts and percentages in its text or
 * tables have to be backed by claims, the records of what the ledger really said. The helpers
 * build claims by metric, month and source, and `isBacked` reduces a check to yes or no. Most
 * tests are tables of text, claims and expected verdict, with near misses next to the passing
 * cases. The region decides how money is written and is shared state, so it is set back after each
 * test.
 */
import { deepEqual, equal, ok } from 'node:assert/strict'
import { afterEach, test } from 'node:test'
import { setCurrentRegion } from '../../../src/budget/money/regions.ts'
import { checkAnswerFigures, type FigureCheckOptions } from '../../../src/budget/query/figure-check.ts'
import type { Claim, ClaimMetric } from '../../../src/budget/query/query-records.ts'
import { keepsPace } from '../../keeps-pace.ts'

afterEach(() => {
  setCurrentRegion('US')
})

/**
 * Builds a receipt claim labelled as a total. Without a month the claim has no `months` at all,
 * and `more` comes last so that it can replace source, label or role.
 */
function money(value: number, metric: ClaimMetric, months?: string | null, more: Partial<Claim> = {}): Claim {
  return {
    value,
    unit: 'money',
    metric,
    ...(months && { months: [months] }),
    source: 'receipt',
    label: 'total',
    ...more,
  }
}

const june = '2026-06'
const may = '2026-05'
/**
 * Pass null for a claim without a month. Undefined would fall back to June.
 */
const spent = (value: number, month: string | null = june) => money(value, 'spend', month)
/**
 * The label marks the claim as a single row of a list, which matters for sums and differences:
 * rows are treated differently from totals.
 */
const row = (value: number, at: number, metric: ClaimMetric = 'spend') =>
  money(value, metric, june, { label: `rows[${at}].amount` })
const asked = (value: number) => money(value, 'question', null, { source: 'question' })
const bound = (value: number) => money(value, 'bound', null, { source: 'bound' })

/**
 * Answers only whether the text passed. The reasons for a refusal are checked separately further
 * down.
 */
function isBacked(
  text: string,
  claims: Claim[],
  options: FigureCheckOptions & { tables?: string } = {},
): boolean {
  return checkAnswerFigures(text, options.tables ?? '', claims, options).ok
}

test('a figure needs a claim that is written like it and fits the words around it', () => {
  // A claim must match in three ways. Its rendering: 1234.56 may appear as $1,235 or $1,234.56 but
  // not as $1,234.6. Its month: a May claim cannot back June, though "may have" is no month. Its
  // meaning: "came back" does not fit spending. What follows "leaving out" describes missing rows,
  // so the word income there does not turn $420 into income.
  for (const [text, claims, backed] of [
    ['You spent $420 on groceries in June 2026.', [spent(420)], true],
    ['You spent $420 on groceries in June 2026.', [spent(420, may)], false],
    ['You spent $420 on groceries in June 2026.', [money(420, 'income', june)], false],
    ['You spent $420 on June 3, 2026.', [spent(420)], true],
    ['You may have spent $420 on groceries.', [spent(420)], true],
    // Whole units, cents, nothing between.
    ['You spent $1,235.', [spent(1234.56)], true],
    ['You spent $1,234.56.', [spent(1234.56)], true],
    ['You spent $1,234.6.', [spent(1234.56)], false],
    ['You spent $200.', [spent(-200)], false],
    ['$20 came back in June.', [spent(20)], false],
    ['$20 came back in June.', [money(20, 'rows', june)], true],
    [
      'You spent $150 more than came in during June 2026: $50 in, $200 out.',
      [money(150, 'net', june), money(50, 'income', june), money(200, 'outflow', june)],
      true,
    ],
    [
      'Net $150 in June 2026, money in (refund credits included) minus money out.',
      [money(150, 'net', june)],
      true,
    ],
    ['$90 in, $40 out.', [money(40, 'income'), money(90, 'outflow')], false],
    [
      'You spent $40 less than May 2026, which was $120.',
      [spent(80), { ...spent(120, may), role: 'against' }],
      true,
    ],
    ['$300 income and $200 spending.', [money(300, 'income'), spent(200)], true],
    ['Leaving out the credit cards, you spent $420 in June 2026.', [spent(420)], true],
    ['Leaving out the pending rows and refunds, you spent $420 in June 2026.', [spent(420)], true],
    ['Leaving out April 2026, May 2026 and refunds, you spent $420.', [spent(420)], true],
    ['12 debits leaving out the side income in June 2026, $420 in total.', [money(420, 'debit')], true],
    ['No figure at all.', [], true],
  ] as const)
    equal(isBacked(text, [...claims]), backed, text)
})

test('names of the ledger say nothing about a figure', () => {
  // These names contain what the check looks for elsewhere: months, metric words, a percentage,
  // digits and an "and" that could split a clause.
  const names = [
    'March Bakery',
    'Refund & Sons',
    'Savings 4.35%',
    'Bed and Bath',
    'Income',
    'İzmir Café',
    'May',
    'Target',
    'Visa 4421',
  ]
  // Names are found regardless of case, even with the Turkish capital İ. Ignoring a name must not
  // hide the words around it: "was spent" after Bed and Bath still applies to the $40 and refuses
  // an income claim. "In May" stays a month although May is also a name, so a June claim does not
  // back it.
  for (const [text, claims, backed] of [
    ['You spent $40 at March Bakery in June 2026.', [spent(40)], true],
    ['You spent $40 at Refund & Sons.', [spent(40)], true],
    ['$40 at Bed and Bath was spent.', [money(40, 'income')], false],
    ['You spent $40 at İZMIR café on Savings 4.35%.', [spent(40)], true],
    // A name that is also a word of answers is one only behind "at" or "on".
    ['You spent $40 at Income.', [spent(40)], true],
    ['Income was the biggest category at $40.', [spent(40)], true],
    ['Income was $40.', [spent(40)], false],
    ['In June 2026: Target $40.', [spent(40)], true],
    ['Your target is $40.', [spent(40)], false],
    ['You spent $40 in May.', [spent(40)], false],
    ['You saved 4.35%.', [], false],
  ] as const)
    equal(isBacked(text, [...claims], { names }), backed, text)
})

test('sums and differences of two claims pass', () => {
  // Two rows share the amount 300 on purpose, so that 600 is a sum of two different claims.
  const groups = [row(300, 0), row(200, 1), row(300, 2)]
  const against = money(380, 'spend', may, { label: 'against', role: 'against' })
  // Sums need the same metric: 300 spent and 200 of income do not make $500. A total and a whole
  // of equal size are likely one figure told twice, so they are not added to 600. A difference
  // needs a side that is more than a single row. 420 - 380 = 40 passes for May, the month of the
  // other claim, and not for April.
  for (const [text, claims, backed] of [
    ['Groceries $300, restaurants $200, $500 in all.', groups, true],
    // Two rows of the same amount are two.
    ['$600 in all.', groups, true],
    ['$600 in all.', [spent(300), money(300, 'spend', june, { label: 'wholeTotal' })], false],
    // What lies between two single rows says nothing.
    ['It was $100.', groups, false],
    ['It was $100.', [spent(300), row(200, 0)], true],
    ['$500 in all.', [spent(300), money(200, 'income', june)], false],
    ['You spent $420, $40 more than in May 2026.', [spent(420), against], true],
    ['You spent $420, $40 more than in April 2026.', [spent(420), against], false],
    ['You spent $420, $41 more.', [spent(420), against], false],
  ] as const)
    equal(isBacked(text, [...claims]), backed, text)
  // Among many rows, nearly every figure is the sum of two.
  const many = Array.from({ length: 200 }, (_, at) => row(at + 1, at))
  // Refused even though rows such as 50 and 200 add up to 250. With this many rows, allowing pairs
  // would let almost every number through.
  equal(isBacked('You spent $250.', many), false)
})

test('the figures of the question and the bounds pass as what they are', () => {
  // A limit such as "over $100" may repeat the figure from the question or the bound. The same
  // number as an amount spent is a statement about the ledger and needs a claim of its own.
  for (const [text, claims, backed] of [
    ['Nothing over $100 came out in March.', [asked(100)], true],
    ['Nothing over $100 came out in March.', [bound(100)], true],
    ['3 transactions of $100 or more.', [bound(100)], true],
    ['3 transactions of more than $100.', [bound(100)], true],
    ['You spent $100.', [asked(100)], false],
    ['You spent $100.', [bound(100)], false],
  ] as const)
    equal(isBacked(text, [...claims]), backed, text)
})

test('a percentage is one of the ledger, or compares two amounts of the text', () => {
  const rate: Claim = { value: 42, unit: 'percent', metric: 'rate', source: 'receipt' }
  const claims = [spent(420), spent(1000), rate]
  // A rate may be stored as 42 or as 0.42, and both back "42%". Without a rate claim the
  // percentage must follow from two amounts in the text: 420 / 1000 gives 42%, not 71%.
  for (const [text, given, backed] of [
    ['Your savings rate was 42%.', [rate], true],
    ['Your savings rate was 42%.', [{ ...rate, value: 0.42 }], true],
    ['Your savings rate was -42%.', [rate], false],
    ['You spent $420 of $1,000, 42 percent.', claims.slice(0, 2), true],
    ['You spent $420 of $1,000, 71%.', claims.slice(0, 2), false],
    ['It rose by 1,200%.', [], false],
  ] as const)
    equal(isBacked(text, [...given]), backed, text)
  equal(isBacked('Half of it is 50%.', [], { notePercentages: true }), true)
  // The option for percentages from notes covers the prose only. In a table cell the same 50%
  // still needs backing.
  equal(isBacked('', [], { notePercentages: true, tables: '| Rate |\n| --- |\n| 50% |' }), false)
})

test('each cell of a table fits its column and its row', () => {
  // Builds a table of two columns. The leading blank line keeps two tables apart when their
  // strings are joined, as in the last case.
  const table = (header: string, ...rows: string[]) =>
    `\n\n| ${header} |\n| --- | --- |\n| ${rows.join(' |\n| ')} |`
  // The column header supplies the metric and the first cell the month or subject, so $300 spent
  // fails under Income, in a May row and beside Refunds. In the last case the second table must be
  // read with its own header, or its Income column would pass as spending.
  for (const [tables, claims, backed] of [
    [table('Category | Amount', 'Groceries | $300'), [spent(300)], true],
    [table('Category | Income', 'Groceries | $300'), [spent(300)], false],
    [table('Month | Amount', 'May 2026 | $300'), [spent(300)], false],
    [table('Month | Amount', 'June 2026 | $300'), [spent(300)], true],
    [table('Item | Amount', 'Refunds | $300'), [spent(300)], false],
    // As the name of a category it says nothing.
    [table('Category | Amount', 'Income | $300'), [spent(300)], true],
    [table('Category | Amount', 'Groceries | $301'), [spent(300)], false],
    [table('Category | Amount', 'a | $300') + table('Category | Income', 'b | $300'), [spent(300)], false],
  ] as const)
    equal(isBacked('', [...claims], { tables, names: ['Income'] }), backed, tables)
})

test('money of other currencies needs a claim in that currency', () => {
  const euros = money(50, 'balance', null, { currency: 'EUR' })
  equal(isBacked('Savings holds €50.', [euros]), true)
  equal(isBacked('Savings holds €50.', [money(50, 'balance')]), false)
  equal(isBacked('Savings holds CAD 50.', [money(50, 'balance')]), false)

  // The region stays set until the test changes it again. Here euros become the home currency, so
  // a plain claim backs them and dollars now need a claim marked USD.
  setCurrentRegion('DE')
  equal(isBacked('You spent 1.234,50 € in June 2026.', [spent(1234.5)]), true)
  equal(isBacked('You spent 1.234,50 €.', [money(1234.5, 'income')]), false)
  equal(isBacked('You spent $50.', [spent(50)]), false)
  equal(isBacked('You hold $50.', [money(50, 'balance', null, { currency: 'USD' })]), true)

  // Averages have decimals that yen are not written with.
  setCurrentRegion('JP')
  const average = money(642.4, 'spend', null, { role: 'against' })
  // 2000 - 642.4 is 1357.6, which yen show as 1,358. The check has to round the difference before
  // comparing, and one yen more is refused below.
  equal(isBacked('¥1,358 more than average.', [spent(2000, null), average]), true)
  equal(isBacked('¥1,359 more than average.', [spent(2000, null), average]), false)

  // An account's number is no amount, even right before a currency.
  setCurrentRegion('CH')
  equal(isBacked('Visa 4421 CHF 20.', [money(20, 'balance')], { names: ['Visa 4421'] }), true)

  // The point of "kr." ends no clause, and the blank inside may be any.
  setCurrentRegion('DK')
  equal(isBacked('1.200 kr. came in.', [money(1200, 'income')]), true)
  equal(isBacked('1.200 kr. came in.', [spent(1200)]), false)
  // Here a new sentence does begin after "kr.", so the word Income must bind to the 5 and not to
  // the 1.200 before it.
  equal(isBacked('You spent 1.200 kr. Income was 5 kr.', [spent(1200), money(5, 'income')]), true)
})

test('each reason names a figure and what is wrong with it', () => {
  // One claim of 7 gives both kinds of failure: $5 and $9 match no claim at all, while $7 matches
  // in value but stands in a clause about money coming in.
  const check = checkAnswerFigures('You spent $5. $7 came in.', '| Amount |\n| --- |\n| $9 |', [spent(7)])
  // Node's `ok` is an assertion function, so TypeScript knows from here on that the check failed.
  ok(!check.ok)
  deepEqual(check.reasons, [
    'money $5 is not the rendering of any claim',
    'money $7 (spend) does not bind to its clause "$7 came in"',
    'table cell $9 is not the rendering of any claim',
  ])
})

test('a list of 3,000 rows is checked at once', async () => {
  // The single expected reason also shows that the 3,000 backed rows raise no objection.
  deepEqual(reasonsOf(3000), ['table cell $0.01 is not the rendering of any claim'])
  // The same number of rows, in short lists and in one.
  await keepsPace((lists) => lists.map(reasonsOf), Array(100).fill(30), [[3000]])
})

/** Checks a list of so many rows, and a sum that none of them backs. */
function reasonsOf(length: number): string[] {
  const names = Array.from({ length }, (_, at) => `Shop number ${at}`)
  // Every amount ends in .37, so a sum of two ends in .74 and a difference is whole. The $0.01
  // below can therefore never be backed by a pair, and the search has to run to its end.
  const claims = names.map((_, at) => row(at + 0.37, at))
  const rows = names.map((name, at) => `| 2026-06-03 | ${name} | $${(at + 0.37).toLocaleString('en-US')} |`)
  // One that fails is looked for among sums and differences as well.
  const tables = [
    '| Date | Merchant | Amount |',
    '| --- | --- | --- |',
    ...rows,
    '| Together | | $0.01 |',
  ].join('\n')
  const check = checkAnswerFigures(`${length} transactions.`, tables, claims, { names })
  return check.ok ? [] : check.reasons
}
