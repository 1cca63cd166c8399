/*
 * Checks the sentences with which questions about the ledger are answered, from a worksheet of
 * metric, scope, period and shape to the finished text. Most tests go through one helper, which
 * fills in a default question and has the figures of each answer checked against its claims before
 * the wording is compared. Errors are tested on the answering function directly, since the helper
 * throws on them. Some tests store further rows or categories first.
 */
import { deepEqual, equal, match } from 'node:assert/strict'
import { test } from 'node:test'
import { ledgerRows } from '../../../src/budget/figures/ledger-rows.ts'
import { setAccountsCurrency } from '../../../src/budget/ledger/account-currencies.ts'
import { accountNames } from '../../../src/budget/ledger/accounts.ts'
import { createCategory } from '../../../src/budget/ledger/category-changes.ts'
import { flatCategories } from '../../../src/budget/ledger/category-list.ts'
import { keptForLedger } from '../../../src/budget/ledger/kept-answers.ts'
import { setCurrentRegion } from '../../../src/budget/money/regions.ts'
import { answerQueryWithClaims } from '../../../src/budget/query/answer.ts'
import { checkAnswerFigures } from '../../../src/budget/query/figure-check.ts'
import type { Claim, QueryAnswer, Receipt } from '../../../src/budget/query/query-records.ts'
import type { Exclusion, Scope, Worksheet } from '../../../src/budget/query/worksheet.ts'
import { storeRow } from '../figures/stored-rows.ts'
import { openHousehold } from './household.ts'

openHousehold()

const all = { kind: 'all' } as const
const month = (month: string) => ({ kind: 'month', month }) as const
const at = (name: string): Scope => ({ kind: 'merchant', name })
const category = (name: string): Scope => ({ kind: 'category', name })
/**
 * With keyword set the name is a word to search for, so this scope stands for fees in general and
 * not for one merchant.
 */
const fees: Scope = { kind: 'merchant', name: 'fee', keyword: true }
const without = (name: string): Exclusion => ({ label: name, scope: at(name) })

/**
 * A function that is called at each check and not a fixed list, because tests below add rows and a
 * category whose names then belong to the ledger.
 */
const ledgerNames = keptForLedger(() => [
  ...[...accountNames(), ...flatCategories().map(({ name }) => name)],
  ...new Set(ledgerRows().map(({ display }) => display)),
])

/** Answers a question about April 2026. Whatever figure the answer states has a claim. */
function ask(query: Partial<Worksheet>): Exclude<QueryAnswer<Receipt>, { error: string }> {
  // The query is spread last, so whatever a test sets replaces the defaults: spending in April
  // 2026, ungrouped, uncompared.
  const worksheet: Worksheet = {
    ...{ metric: 'spend', scope: all, period: month('2026-04'), groupBy: 'none', compare: 'none' },
    ...{ sort: 'date', aggregate: 'total', limit: 8 },
    ...query,
  }
  const answer = answerQueryWithClaims(worksheet)
  if (answer.error !== undefined) throw new Error(answer.error)
  // A bound comes from the question and not from the rows, yet the text repeats it, as in 'exactly
  // $7.77'. Without a claim of its own that figure would count as unfounded.
  const bounds = [worksheet.minAmount, worksheet.maxAmount]
    .filter((value) => value !== undefined)
    .map((value): Claim => ({ value, unit: 'money', metric: 'bound', source: 'bound' }))
  const claims = [...answer.result.claims, ...bounds]
  // Every answer that a test asks for here passes this check, so a wrong figure fails even in
  // tests that look at one part of the text. The answer's text serves as the message.
  deepEqual(
    checkAnswerFigures(answer.text, answer.tables, claims, { names: ledgerNames() }),
    { ok: true },
    answer.text,
  )
  return answer
}

function tells(cases: [query: Partial<Worksheet>, text: string][]): void {
  for (const [query, text] of cases) equal(ask(query).text, text)
}

test('a figure is told with its time, its comparison and what explains it', () => {
  // The figures hang together: 1,866.99 less 1,409.99 is the $457 of the comparison, and 3,007
  // less 2,176.99 is the $830.01 of the net. Money out exceeds spending by 2,176.99 less 1,866.99,
  // which is the $310 car payment.
  tells([
    [
      { compare: 'previous' },
      'You spent $1,866.99 in April 2026. $457 more than March 2026, which was $1,409.99.',
    ],
    [
      { scope: at('Green Basket'), groupBy: 'transaction', period: month('2026-05') },
      '2 transactions at Green Basket in May 2026, $145 in total. May 2026 is still running, 20 of 31 days in.',
    ],
    [
      { metric: 'net' },
      '$830.01 more came in than went out during April 2026: $3,007 in, $2,176.99 out. Money out is $310 more than spending, which is loan and card payments.',
    ],
    [
      { metric: 'income', groupBy: 'month', aggregate: 'max', period: all },
      'April 2026 was the biggest month at $3,007 of money in.',
    ],
    [{ metric: 'count', groupBy: 'month', period: all }, '34 transactions across your whole history.'],
    [
      { metric: 'debit', scope: fees, groupBy: 'month', aggregate: 'max', period: all },
      'March 2026 had the most fees at $12.',
    ],
    [
      { metric: 'debit', scope: { ...fees, name: 'interest' } as Scope },
      'No interest charges in April 2026; $7 came in as interest there.',
    ],
    [
      { scope: category('Groceries'), reading: 'Read "food" as Groceries.' },
      'Read "food" as Groceries. You spent $144 on Groceries in April 2026.',
    ],
    [
      { groupBy: 'transaction', ranked: true, limit: 2, sort: 'amount' },
      'The 2 largest of 8 transactions in April 2026 add up to $1,620, out of $1,866.99 in all.',
    ],
  ])
})

test('months side by side say where more went out than came in', () => {
  const months = {
    metric: 'net',
    groupBy: 'month',
    period: { kind: 'months', from: '2026-03', to: '2026-05' },
  } as const
  // Without the pay, March and April turn negative. May is still running and might yet bring
  // income, so it is named apart and not judged.
  const withoutPay = { ...months, exclude: [without('Acme Payroll')] }
  for (const [query, ending] of [
    [months, 'In no whole month did more go out than come in.'],
    // Of May, which runs, nobody knows yet.
    [withoutPay, 'In March 2026 and April 2026 more went out than came in. May 2026 is still running.'],
  ] as const)
    equal(ask(query).text.endsWith(`. ${ending}`), true, ask(query).text)
})

test('a bound that no row meets is told as it was set', () => {
  // Equal bounds that both include their value mean 'exactly'. The sentence must say so instead of
  // naming a range.
  const exactly = { minAmount: 7.77, maxAmount: 7.77, minInclusive: true, maxInclusive: true } as const
  tells([[{ ...exactly, groupBy: 'transaction' }, 'No spending of exactly $7.77 in April 2026.']])
})

test('every shape of a question about every measure states only claimed figures, in any currency', () => {
  // The scopes below ask for this category, so it needs to exist and hold a row.
  createCategory({
    name: 'Subscriptions',
    parentId: flatCategories().find(({ name }) => name === 'Entertainment')!.id,
  })
  storeRow({
    date: '2026-04-06',
    merchant: 'Daily Post',
    amount: -9,
    type: 'expense',
    category: 'Subscriptions',
  })
  const scopes = [
    all,
    at('Green Basket'),
    at('Corner Books'),
    at('Oxbow Auto'),
    category('Subscriptions'),
    category('Income'),
    fees,
  ]
  // Seventeen shapes. Those with a period of their own replace the month given in the loop below,
  // because the shape is spread after it.
  const shapes: Partial<Worksheet>[] = [
    ...(['none', 'transaction', 'category', 'merchant', 'account', 'month'] as const).map((groupBy) => ({
      groupBy,
    })),
    ...(['max', 'min', 'average'] as const).flatMap((aggregate) => [
      { aggregate, groupBy: 'month' as const, period: all },
      { aggregate, groupBy: 'transaction' as const },
    ]),
    ...[
      { compare: 'previous' as const },
      { compare: 'average' as const },
      { exclude: [without('Green Basket')] },
    ],
    ...[
      { groupBy: 'month' as const, period: all },
      { latest: true as const, period: all },
    ],
  ]
  // Three regions, eight measures, seven scopes and seventeen shapes make 2,856 questions. No
  // wording is compared; the check of figures inside the helper is the test. SE and CH are there
  // because they write numbers and currencies in other ways than US.
  for (const region of ['US', 'SE', 'CH']) {
    setCurrentRegion(region)
    for (const metric of ['spend', 'count', 'income', 'outflow', 'net', 'credit', 'debit', 'any'] as const)
      for (const scope of scopes)
        for (const shape of shapes) ask({ metric, scope, period: month('2026-03'), ...shape })
  }
  setCurrentRegion('US')
})

test('money out that is no spending is answered as money out, whatever is asked of it', () => {
  // The question asks for spending, but loan payments are money out that is not spending. A bare
  // 'nothing' would mislead, so the answer changes the measure and says why.
  const loan = { scope: category('Car Payment'), period: all }
  const plain = ask(loan)
  equal(
    plain.text,
    '$1,550 went out to Car Payment across your whole history. None of it counts as spending: it is in Car Payment, which Orvel counts as money out but not as spending.',
  )
  // The returned query holds the measure that was really used, not the one asked for.
  equal(plain.query.metric, 'outflow')
  // Five payments of $310 make $1,550. As the months are equal, one sentence covers them.
  tells([
    [
      { ...loan, groupBy: 'month' },
      '$1,550 went out on Car Payment across your whole history. Each of the 5 months came to $310.',
    ],
    [
      { ...loan, metric: 'count' },
      '5 payments out in Car Payment across your whole history, $1,550 in total.',
    ],
    [
      { scope: at('Oxbow Auto'), latest: true, period: all },
      'The latest payment at Oxbow Auto was $310 on May 7, 2026. That is the most recent payment in your ledger, not a confirmation of what the next one will be.',
    ],
  ])
})

test('the latest charge, or what the merchant paid instead', () => {
  const latest = { latest: true, period: all } as const
  const charge = ask({ ...latest, scope: at('Green Basket') })
  match(charge.text, /^The latest charge at Green Basket was \$60 on May 12, 2026\. /)
  deepEqual(
    charge.result.rows.map(({ label }) => label),
    ['2026-05-12 Green Basket'],
  )
  // An employer has money in and no charges, so the latest deposit is told instead, and the query
  // returned says 'income'.
  const pay = ask({ ...latest, scope: at('Acme Payroll') })
  equal(
    pay.text,
    'Acme Payroll has no charges: it pays you. The latest money in from Acme Payroll was $3,000 on May 1, 2026.',
  )
  equal(pay.query.metric, 'income')
})

test('a merchant that the ledger lacks is no merchant without rows', () => {
  const missing = 'There is no merchant called Nobody in your ledger.'
  // Borrows the complete worksheet that an ordinary question returns and changes its scope. The
  // answering function is called directly because an unknown merchant is an error.
  const asked = { ...ask({}).query, period: all, scope: at('Nobody') }
  for (const changes of [{}, { latest: true }, { rows: 'refunds' }, { newMerchants: true }] as const)
    equal(answerQueryWithClaims({ ...asked, ...changes }).error, missing)
  // With one known name in the list the question can still be answered, so the unknown one becomes
  // a closing remark and not an error.
  const names = ['Green Basket', 'Nobody']
  const { text } = ask({ period: all, groupBy: 'merchant', among: { kind: 'merchant', names } })
  match(text, /all of it at Green Basket\. There is no merchant called Nobody in your ledger\.$/)
})

test('where nothing is of the kind asked for, the rows that are there are told', () => {
  // The one row here is a transfer. The answer describes it, so that nobody takes the missing
  // spending for an empty category.
  const savings = { scope: category('Account Transfer') }
  equal(
    ask(savings).text,
    'No spending in Account Transfer in April 2026: its one row, $500 on April 22, 2026, is a transfer, which no spending or cash-flow total counts.',
  )
  const listed = ask({ scope: at('Green Basket'), metric: 'income', groupBy: 'transaction' })
  equal(
    listed.text,
    '2 transactions at Green Basket in April 2026, no income among them: 2 charges totalling $144.',
  )
  // Marks that the rows listed are not of the kind asked for: charges, where income was wanted.
  equal(listed.result.otherKind, true)
  // A transfer at a merchant that also has charges must stay out of the total, but the answer has
  // to mention it.
  storeRow({
    date: '2026-04-27',
    merchant: 'Green Basket',
    amount: -90,
    type: 'transfer',
    category: 'Account Transfer',
  })
  match(
    ask({ scope: at('Green Basket'), groupBy: 'transaction' }).text,
    / 1 more row here is not counted: 1 transfer of \$90\.$/,
  )
})

test('what is left out without being there changes nothing', () => {
  // Leaving out a name that has no rows keeps the figure and says so. Leaving out the scope itself
  // would leave nothing, so the full $420 is told with a remark. March had no flights, which makes
  // the rise $420 as well.
  tells([
    [
      { exclude: [without('Nobody')], compare: 'previous', scope: at('Skyline Air') },
      'Nobody had nothing in either figure, so leaving it out changes nothing. You spent $420 at Skyline Air in April 2026. $420 more than March 2026, which was $0.',
    ],
    [
      { exclude: [without('Nobody')], aggregate: 'max', groupBy: 'transaction' },
      'The biggest single transaction leaving out Nobody (nothing there to leave out) in April 2026 was Hill Street Homes, $1,200 on April 1, 2026.',
    ],
    [
      { exclude: [without('Skyline Air')], scope: at('Skyline Air') },
      'Skyline Air is the whole of that figure, so leaving it out leaves nothing: $420 at Skyline Air in April 2026 was all of it.',
    ],
  ])
})

test('a pick past the end says how long the list is', () => {
  const list = { groupBy: 'transaction', scope: at('Green Basket') } as const
  equal(
    ask({ ...list, pick: { start: 5, count: 5 } }).text,
    'The list has 2 rows, so there is nothing after row 2.',
  )
  // Counted from the end, start 0 is the last row and start 1 is row 1, so start 2 has already
  // passed both rows.
  equal(
    ask({ ...list, pick: { start: 2, count: 1, fromEnd: true } }).text,
    'The list has 2 rows, so there is nothing before row 1.',
  )
})

test('the bank names behind a merchant are told once each', () => {
  // Two of the three members differ in capitals alone and count as one bank name.
  const members = ['Green Basket', 'GREEN BASKET', 'Basket Online']
  match(
    ask({ scope: { kind: 'merchant', name: 'Green Basket', members } }).text,
    / Green Basket covers 2 bank names in your ledger: Green Basket and Basket Online\.$/,
  )
})

test('a merchant of another currency is no merchant without rows', () => {
  const paris: Parameters<typeof storeRow>[0] = {
    merchant: 'Paris Cafe',
    type: 'expense',
    category: 'Coffee Shops',
  }
  storeRow({ ...paris, date: '2026-04-15', account: 'Euro Card' })
  // Rows take their currency from the account, so this moves the one Paris Cafe row out of the
  // ledger's own currency.
  setAccountsCurrency(['Euro Card'], 'EUR')
  const answer = () =>
    answerQueryWithClaims({ ...ask({}).query, scope: at('Paris Cafe'), category: 'Groceries' })
  match(
    answer().error ?? '',
    /^Paris Cafe is kept in Euro \(EUR\) on Euro Card: every row of it is in that currency\. /,
  )
  // Stored without naming the Euro account. Now not every row is in the other currency, and the
  // error goes away.
  storeRow({ ...paris, date: '2026-04-16' })
  equal(answer().error, undefined)
})

test('a list that is not shown in full counts and adds up all of it', () => {
  // Sixty deposits of $2 pass the 50 rows that a list shows. Count and total must still cover all
  // 60, which gives $120.
  for (let day = 0; day < 60; day++) {
    storeRow({ date: '2026-02-20', merchant: 'Tip Jar', amount: 2, type: 'income', category: 'Other Income' })
  }
  const tips = {
    metric: 'income',
    scope: at('Tip Jar'),
    groupBy: 'transaction',
    period: month('2026-02'),
  } as const
  const text = '60 deposits at Tip Jar in February 2026, $120 in total. The 50 newest are listed.'
  // Asked as a count or as a list, the question gets the same text. The limit of 8 in the default
  // worksheet does not shorten this list, as no ranking is asked for.
  tells([
    [tips, text],
    [{ ...tips, asCount: true }, text],
  ])
  // The remark about the exclusion comes last, after the total and the note on how many rows are
  // listed.
  match(
    ask({ ...tips, asCount: true, exclude: [without('Nobody')] }).text,
    / \$120 in total\. .* Nobody had nothing in that figure, so leaving it out changes nothing\.$/,
  )
})
