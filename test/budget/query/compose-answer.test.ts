/*
 * Checks the English sentences that `composeAnswer` makes from a worksheet and its result, word
 * for word. The results are written by hand, so no query runs and a case can hold just the fields
 * that its sentence depends on. `tell` fills in defaults for one case and `tells` runs a list of
 * them, while `rows` and `byMonth` build the groups. Totals and rows are not derived from one
 * another here, so a new case has to keep its own numbers consistent.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { composeAnswer } from '../../../src/budget/query/compose-answer.ts'
import type { QueryResult, ResultRow } from '../../../src/budget/query/query-records.ts'
import type { Exclusion, Scope, Worksheet } from '../../../src/budget/query/worksheet.ts'
import { openFreshLedger } from '../fresh-ledger.ts'

openFreshLedger()

const months = ['January', 'February', 'March', 'April', 'May']
/**
 * `tell` recognises this very object by identity. A copy with the same months would be labelled
 * March 2026.
 */
const year = { kind: 'months', from: '2026-01', to: '2026-05' } as const
const costco: Scope = { kind: 'merchant', name: 'Costco' }
const groceries: Scope = { kind: 'category', name: 'Groceries' }
const fees: Scope = { kind: 'merchant', name: 'fee', keyword: true }
const rent: Exclusion = { label: 'Rent', category: 'Rent' }

/** Tells a made-up result of March 2026, or of January to May. */
function tell(query: Partial<Worksheet>, result: Partial<QueryResult>): string {
  // Later spreads win: the query replaces defaults, and the result can replace even the period
  // label. A case that gives no total therefore has 0 and counts as not empty.
  return composeAnswer({
    query: {
      ...{ metric: 'spend', scope: { kind: 'all' }, period: { kind: 'month', month: '2026-03' } },
      ...{ groupBy: 'none', compare: 'none', sort: 'amount', aggregate: 'total', limit: 8 },
      ...query,
    },
    periodLabel: query.period === year ? 'January 2026 to May 2026' : 'March 2026',
    ...{ total: 0, rows: [], empty: false },
    ...result,
  })
}

/**
 * Turns short tuples into result rows. The count is 1 unless the third element overrides it, and
 * leaving that element out is fine because spreading undefined adds nothing.
 */
function rows(...amounts: [label: string, amount: number, more?: Partial<ResultRow>][]): ResultRow[] {
  return amounts.map(([label, amount, more]) => ({ label, amount, count: 1, ...more }))
}

/**
 * Labels amounts from January on and gives them matching keys, so `byMonth(20, 30)` yields January
 * 2026 with key 2026-01 and February 2026 with 2026-02. It takes five amounts at most, the length
 * of `months`.
 */
const byMonth = (...amounts: number[]) =>
  rows(
    ...amounts.map((amount, at): [string, number, Partial<ResultRow>] => [
      `${months[at]} 2026`,
      amount,
      { key: `2026-0${at + 1}` },
    ]),
  )

type Case = [query: Partial<Worksheet>, result: Partial<QueryResult>, text: string]

/**
 * Stops at the first sentence that differs, so later cases of the same list stay unchecked until
 * that one passes.
 */
function tells(cases: Case[]): void {
  for (const [query, result, text] of cases) equal(tell(query, result), text)
}

test('one figure says what it is, of what and when', () => {
  // The preposition follows the scope: at a merchant, on a category, from a payer, in fees. A
  // plain minimum reads "over", as it leaves out the amount itself. For the overspent plan, the
  // $320 spent is the 300 planned plus the 20 that the negative delta is short.
  tells([
    [{}, { total: 1234.5 }, 'You spent $1,234.50 in March 2026.'],
    [
      { scope: costco, period: year },
      { total: 50 },
      'You spent $50 at Costco from January 2026 to May 2026.',
    ],
    [
      { scope: groceries, minAmount: 100 },
      { total: 350 },
      'You spent $350 on Groceries in March 2026, counting only amounts over $100.',
    ],
    [
      { metric: 'income', scope: { kind: 'merchant', name: 'Acme' } },
      { total: 900 },
      '$900 came in from Acme during March 2026.',
    ],
    [{ metric: 'debit', scope: fees }, { total: 12 }, 'You paid $12 in fees in March 2026.'],
    // Only months that were named: nothing runs from one to the other.
    [
      { period: year, among: { kind: 'month', names: ['2026-01', '2026-05'] } },
      { total: 70, periodLabel: 'January 2026 and May 2026' },
      'You spent $70 in January 2026 and May 2026.',
    ],
    [{ metric: 'planned', scope: groceries }, {}, 'No target is set on Groceries for March 2026.'],
    [
      { metric: 'remaining', scope: groceries, groupBy: 'category' },
      { total: -20, rows: rows(['Groceries', -20, { planned: 300, delta: -20 }]) },
      '$20 over the $300 plan on Groceries in March 2026: $320 spent.',
    ],
  ])
})

test('a comparison says which side is larger, down to a cent where that was asked', () => {
  // The cents are chosen for the cases below: 60.4 is exactly $40 less, while 101 is only $0.60
  // more and falls under "about the same".
  const against = { label: 'February 2026', total: 100.4 }
  // A small gap is normally smoothed over, but the framing "which" asks for the larger side, so
  // the $0.60 has to be told. Counts are compared exactly: 3 against 3 is "the same", and 3
  // against 2.5 is 0.5 more. With `minInclusive` the bound reads "or more".
  tells([
    [
      { compare: 'previous' },
      { total: 60.4, against },
      'You spent $60.40 in March 2026. $40 less than February 2026, which was $100.40.',
    ],
    [
      { compare: 'previous' },
      { total: 101, against },
      'You spent $101 in March 2026. About the same as February 2026.',
    ],
    [
      { compare: 'previous', framing: 'which' },
      { total: 101, against },
      'You spent $101 in March 2026. $0.60 more than February 2026, which was $100.40.',
    ],
    [
      { metric: 'count', compare: 'previous' },
      { total: 3, against: { label: 'February 2026', total: 3 } },
      '3 transactions in March 2026. The same as February 2026, 3 each.',
    ],
    [
      { metric: 'count', compare: 'average' },
      { total: 3, against: { label: 'your average month', total: 2.5 } },
      '3 transactions in March 2026. 0.5 more than your average month, which had 2.5.',
    ],
    [
      { metric: 'count', scope: costco, minAmount: 50, minInclusive: true },
      { total: 1 },
      '1 transaction at Costco of $50 or more in March 2026.',
    ],
  ])
})

test('groups follow their whole, and the largest is named', () => {
  // Describes eight groups although the cases pass only two rows. The sentence must take its "of 8
  // categories" from `groups.count`, not from the rows shown.
  const eight = { groups: { sum: 900, count: 8 }, total: 900 }
  // Equal amounts, so neither group may be named alone as the largest.
  const two = rows(['Groceries', 400], ['Travel', 400])
  // Without `groups`, the rows themselves are the count. A ranked list says what its rows add up
  // to, 400 + 300 = 700, next to the whole of 900. A pick from rank 2 leaves out the top group, so
  // Lidl and Aldi are given as $50 out of $90 and neither is called the largest. A single merchant
  // needs no ranking and becomes "all of it at Costco".
  tells([
    [
      { groupBy: 'category' },
      { ...eight, rows: two },
      'You spent $900 in March 2026. Groceries and Travel were the largest of 8 categories at $400 each.',
    ],
    [
      { groupBy: 'category', ranked: true },
      { ...eight, total: 700, wholeTotal: 900, rows: rows(['Groceries', 400], ['Travel', 300]) },
      'Groceries was the largest of 8 categories in March 2026 at $400. The 2 largest add up to $700, out of $900 in all.',
    ],
    [
      { groupBy: 'merchant', metric: 'income' },
      { total: 800, rows: two },
      '$800 came in during March 2026. Each of the 2 merchants came to $400.',
    ],
    [
      { groupBy: 'merchant' },
      { total: 50, rows: rows(['Costco', 50]) },
      'You spent $50 in March 2026, all of it at Costco.',
    ],
    [
      { groupBy: 'month', scope: costco, period: year },
      { total: 50, rows: byMonth(20, 30) },
      'You spent $50 at Costco from January 2026 to May 2026. February 2026 was the largest of 2 months at $30.',
    ],
    [
      { groupBy: 'merchant', pick: { start: 2, count: 2 } },
      { total: 50, wholeTotal: 90, rows: rows(['Lidl', 30], ['Aldi', 20]), groups: { sum: 90, count: 5 } },
      'Lidl and Aldi came to $50 in March 2026, out of $90 in all.',
    ],
    [
      { groupBy: 'month', rows: 'refunds', period: year },
      { total: 50, rows: byMonth(20, 30) },
      '$50 came back as 2 refunds from January 2026 to May 2026. February 2026 was the largest of 2 months at $30.',
    ],
  ])
})

test('the biggest, the smallest and the third of two', () => {
  // The label of a transaction row joins the ISO date and the name. The answer has to split it, to
  // write the date in words and the name apart from it.
  const purchase = rows(['2026-03-04 Costco', 250])
  // With Costco as the scope, the sentence already names the merchant and does not repeat it.
  // Without a scope the same row brings its name along. A winning month is its own date, so the
  // period is dropped. `beyond` marks a rank that does not exist: rank 3 with 2 merchants gives
  // "Only 2 merchants", and 0 gives a plain "No fees".
  tells([
    [
      { aggregate: 'max', groupBy: 'transaction', scope: costco },
      { total: 250, rows: purchase },
      'The biggest single transaction at Costco in March 2026 was $250 on March 4, 2026.',
    ],
    [
      { aggregate: 'min', rank: 2, groupBy: 'transaction' },
      { total: 250, rows: purchase },
      'The second smallest single transaction in March 2026 was Costco, $250 on March 4, 2026.',
    ],
    [
      { aggregate: 'max', groupBy: 'month', metric: 'income', period: year },
      { total: 900, rows: byMonth(900) },
      'January 2026 was the biggest month at $900 of money in.',
    ],
    [
      { aggregate: 'max', groupBy: 'month', metric: 'debit', scope: fees, period: year },
      { total: 9, rows: byMonth(9) },
      'January 2026 had the most fees at $9.',
    ],
    [
      { aggregate: 'max', groupBy: 'month', metric: 'count', period: year },
      { total: 12, rows: byMonth(12) },
      'January 2026 had the most transactions at 12.',
    ],
    [
      { aggregate: 'max', groupBy: 'category' },
      { total: 400, rows: rows(['Food', 400, { count: 9, topLeaf: { label: 'Groceries', amount: 300 } }]) },
      'Food was the biggest category in March 2026 at $400 in 9 charges. The largest category inside it was Groceries, $300.',
    ],
    [{ aggregate: 'max', groupBy: 'merchant', rank: 3 }, { beyond: 2 }, 'Only 2 merchants in March 2026.'],
    [
      { aggregate: 'max', groupBy: 'transaction', metric: 'debit', scope: fees },
      { beyond: 0 },
      'No fees in March 2026.',
    ],
  ])
})

test('an average says over what it goes', () => {
  // Coverage is passed in ready-made and must come back unchanged as the last sentence, so input
  // and expectation share this text.
  const leftOut = 'May 2026 is still running and is left out of the average.'
  // The average over transactions shows its working from `averageOf`, 50 / 4 = 12.50. The average
  // over months names the range of the rows, January to February, and not the longer period that
  // was asked for. A single month gets its own wording, since there is no range to give.
  tells([
    [
      { aggregate: 'average', groupBy: 'transaction', scope: costco },
      { total: 12.5, averageOf: { sum: 50, n: 4 } },
      '$12.50 per transaction on average at Costco in March 2026: $50 across 4 transactions.',
    ],
    [
      { aggregate: 'average', groupBy: 'month', scope: groceries, period: year },
      { total: 25, rows: byMonth(20, 30), coverage: leftOut },
      `$25 a month on average on Groceries across 2 months, from January 2026 to February 2026. ${leftOut}`,
    ],
    [
      { aggregate: 'average', groupBy: 'month', period: year },
      { total: 20, rows: byMonth(20) },
      '$20 a month on average, over the one month counted, January 2026.',
    ],
    [
      { aggregate: 'average', groupBy: 'month', metric: 'count', period: year },
      { total: 4.5, rows: byMonth(4, 5) },
      '4.5 transactions a month on average across 2 months, from January 2026 to February 2026.',
    ],
  ])
})

test('money in against money out', () => {
  // The constant assertion keeps the metric a literal type, so the object can be spread into the
  // worksheets below.
  const net = { metric: 'net' } as const
  // The difference is told by its direction and not by a minus, and refund credits are named
  // because 600 - 500 alone would not give 120. The savings rate divides by money in: 50 / 400 is
  // 12.5% and -100 / 400 is -25%. With no money in there is nothing to divide by, so a sentence
  // takes the place of the rate.
  tells([
    [
      net,
      { total: -100, sides: { income: 400, outflow: 500 } },
      '$100 more went out than came in during March 2026: $400 in, $500 out.',
    ],
    [
      net,
      { total: 120, sides: { income: 600, outflow: 500, refundCredit: 20 } },
      '$120 more came in than went out during March 2026: $600 in plus $20 of refund credits, $500 out.',
    ],
    [
      net,
      { sides: { income: 0, outflow: 0, purchases: 80, refunds: 80 } },
      'Nothing moved net in March 2026: $80 of purchases, all refunded ($80 back), and nothing else came in or went out.',
    ],
    [
      { ...net, asRate: true },
      { total: 50, sides: { income: 400, outflow: 350 } },
      'Your savings rate in March 2026 was 12.5%: $400 came in and $50 of it was kept (money in minus money out, over money in).',
    ],
    [
      { ...net, asRate: true },
      { total: -100, sides: { income: 400, outflow: 500 } },
      'Your savings rate in March 2026 was -25%: $400 came in and $100 more went out than came in (money in minus money out, over money in).',
    ],
    [
      { ...net, asRate: true },
      { sides: { income: 0, outflow: 0 } },
      'Nothing came in during March 2026, so there is no savings rate to work out.',
    ],
    // The rate with what was left out goes over the money in with it.
    [
      { ...net, asRate: true, exclude: [{ label: 'Bonus' }] },
      { total: 100, sides: { income: 400, outflow: 300 }, excludedWhole: 700, excludedIncome: 1000 },
      'Leaving out Bonus, your savings rate in March 2026 was 25%: $400 came in and $100 of it was kept (money in minus money out, over money in). With it, the rate was 70%.',
    ],
  ])
})

test('leaving something out says what that did', () => {
  // In the cases below `total` is the figure without the excluded rows and `excludedWhole` the one
  // with them. Swapping the two would turn "less" into "more".
  const without = { exclude: [rent] }
  const isGone = 'Rent is the whole of that figure'
  // Equal figures mean the exclusion changed nothing. From 80 to 30 is $50 less. From 80 to 90 is
  // $10 more, which can only come from refunds among the rows left out, so the sentence gives that
  // reason. Excluding income from spending is answered with a definition, because spending never
  // contains it. For counts the difference is in transactions, 7 - 5 = 2.
  tells([
    [
      without,
      { total: 80, excludedWhole: 80 },
      'Rent had nothing in that figure, so leaving it out changes nothing: $80 in March 2026.',
    ],
    [
      { exclude: [{ label: 'income', kind: 'income' }] },
      { total: 80, excludedWhole: 80 },
      'Spending already leaves out income: transfers between your own accounts, income and loan and card payments are never in it. You spent $80 in March 2026.',
    ],
    [
      without,
      { total: 0, excludedWhole: 80, empty: true },
      `${isGone}, so leaving it out leaves nothing: $80 in March 2026 was all of it.`,
    ],
    [
      { ...without, scope: groceries },
      { total: 30, excludedWhole: 80 },
      'Leaving out Rent, you spent $30 on Groceries in March 2026: $80 in all, $50 less.',
    ],
    [
      without,
      { total: 90, excludedWhole: 80 },
      'Leaving out Rent, you spent $90 in March 2026: $80 with it, $10 more, because Rent nets to a refund.',
    ],
    [
      { exclude: [{ label: 'refunds', refunds: true }] },
      { total: 90, excludedWhole: 80 },
      'Leaving out refunds, you spent $90 in March 2026: $80 with them, $10 more, because those rows are refunds.',
    ],
    [
      { ...without, metric: 'count' },
      { total: 5, excludedWhole: 7 },
      '5 transactions leaving out Rent in March 2026. 7 in all, 2 left out.',
    ],
    [
      { ...without, metric: 'net' },
      { total: 50, excludedWhole: -30 },
      'Leaving out Rent, $50 more came in than went out during March 2026: $30 more went out than came in with it.',
    ],
  ])
})

test('nothing says what was looked for', () => {
  // The flag, not a total of 0, selects these sentences: net money of 0 in the test above is still
  // told as a figure.
  const empty = { empty: true }
  // The sentence names what was searched, be it merchant, category, minimum or refunds. Two
  // transactions in scope show that Costco is known, so the answer says why they do not count as
  // income. An empty month still gives the figure it is compared with, here $40.
  tells([
    [{}, empty, 'Nothing recorded in March 2026.'],
    [{ scope: costco, period: year }, empty, 'No transactions from Costco from January 2026 to May 2026.'],
    [
      { scope: costco, metric: 'income' },
      { ...empty, scopeRows: 2 },
      'Nothing came in from Costco in March 2026: its 2 transactions there are money out or refunds.',
    ],
    [{ scope: groceries, minAmount: 20 }, empty, 'No Groceries spending over $20 in March 2026.'],
    [
      { metric: 'planned' },
      empty,
      'No targets are set for March 2026, so there is nothing to be over or under. Spending that month is on the Spending screen, or ask "spending in March 2026".',
    ],
    [{ groupBy: 'month', rows: 'refunds' }, empty, 'No refunds in March 2026.'],
    [
      { compare: 'previous' },
      { ...empty, against: { label: 'February 2026', total: 40 } },
      'Nothing recorded in March 2026. February 2026 was $40.',
    ],
  ])
})

test('a repeating charge is told with its price, and with what became of it', () => {
  // Six monthly charges with the latest at 17.99. The cases override only what they are about.
  const stream = { cadence: 'Monthly', count: 6, date: '2026-03-05', charge: 17.99, usual: 17.99 }
  // Tells a single stream for Netflix. The first argument changes the row, the second the
  // worksheet.
  const one = (more: Partial<ResultRow>, query: Partial<Worksheet> = {}): string =>
    tell(
      { metric: 'recurring', scope: { kind: 'merchant', name: 'Netflix' }, ...query },
      { total: 17.99, rows: rows(['Netflix', 17.99, { ...stream, ...more }]) },
    )
  // With `fromCount` the history can be split: 4 of the 6 charges at the old price leave 2 at the
  // new one.
  equal(
    one({ from: 15.49, fromCount: 4 }),
    'Netflix charges $17.99 a month, last on March 5, 2026: 4 charges at $15.49, then 2 at $17.99.',
  )
  // Without `fromCount` the answer cannot say when the price changed, so it only says that it went
  // up.
  equal(
    one({ from: 15.49 }),
    'Netflix charges $17.99 a month, seen 6 times, last on March 5, 2026. It went up from $15.49.',
  )
  // An ended charge is told in the past tense, and the yearly estimate is withheld although it was
  // asked for.
  equal(
    one({ ended: true }, { yearly: true }),
    'Netflix charged $17.99 a month, seen 6 times, last on March 5, 2026. It has charged nothing since.',
  )
  // The yearly amount follows the cadence: four quarters at 17.99 make 71.96.
  equal(
    one({ cadence: 'Quarterly' }, { yearly: true }),
    'Netflix charges $17.99 a quarter, seen 6 times, last on March 5, 2026. At that amount and cadence that is about $71.96 a year. That is an estimate: it assumes the charge and its cadence stay the same.',
  )
  // No cadence means no factor for a year, so the answer gives a reason in place of an estimate.
  equal(
    one({ cadence: 'Irregular' }, { yearly: true }),
    'Netflix charges $17.99, seen 6 times, last on March 5, 2026, but its cadence is not regular enough to put a rate on it.',
  )
  const seven = rows(...'ABCDEFG'.split('').map((name): [string, number] => [name, 10]))
  // With several charges the names give way to a count and the monthly sum, 7 × 10 = 70.
  equal(tell({ metric: 'recurring' }, { total: 70, rows: seven }), '7 recurring charges, about $70 a month.')
})

test('balances keep the sign that no word gives', () => {
  const cards = rows(['Visa', 300, { owed: true }], ['Amex', -200, { owed: true }])
  // A bare balance has to print its minus, while "owed" already says it, so -500 becomes "$500
  // owed". The 300 owed on the Visa counts against the 900 in checking, which leaves 600. Once an
  // account is left out, that sum may no longer be called net worth.
  tells([
    [{ metric: 'balance' }, { total: -200, rows: rows(['Checking', -200]) }, 'Checking: -$200.'],
    [
      { metric: 'balance' },
      { total: 600, rows: rows(['Checking', 900], ['Visa', 300, { owed: true }]) },
      'Net worth $600 across 2 accounts.',
    ],
    [
      { metric: 'balance', exclude: [{ label: 'Car Loan', account: 'Car Loan' }] },
      { total: 600, rows: rows(['Checking', 900], ['Visa', 300, { owed: true }]) },
      '$600 in 2 accounts together, what is owed counted against the rest. That leaves out Car Loan.',
    ],
    [{ metric: 'balance', accountKind: 'credit' }, { total: -500, rows: cards }, '$500 owed on 2 accounts.'],
    [
      { metric: 'remaining', onlyOver: true, groupBy: 'category' },
      { rows: rows(['Travel', -40, { planned: 100, delta: -40 }], ['Pets', -5, { planned: 50, delta: -5 }]) },
      '2 categories are over their target in March 2026.',
    ],
  ])
})

test('a name from a bank file stays a name', () => {
  const row = rows(['2026-03-04 [Pay](http://evil.example) *now*', 5])
  // Blanks are put between the closing bracket and the parenthesis and before the closing star.
  // Markdown then sees neither a link nor emphasis, and the characters of the name stay readable.
  equal(
    tell({ aggregate: 'max', groupBy: 'transaction' }, { total: 5, rows: row }),
    'The biggest single transaction in March 2026 was [Pay] (http://evil.example) *now *, $5 on March 4, 2026.',
  )
})
