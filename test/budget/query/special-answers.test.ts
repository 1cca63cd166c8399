/*
 * Checks the sentences that answerQueryWithClaims and merchantSummary write for questions beyond a
 * plain total: shares, plans, refunds, comparisons, transfers, new merchants. Each test stores a
 * few rows in an emptied ledger and asks through tell, which lays its changes over a default
 * worksheet for June 2026. Before it returns the answer, tell has checkFigures hold the text and
 * tables against the claims that came with them, so a test fails on an unbacked figure even where
 * its own pattern would match. The day is set to June 20, so answers about June may end with a
 * note that the month is still running.
 */
import { equal, match, ok } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { ledgerRows } from '../../../src/budget/figures/ledger-rows.ts'
import { setPlanned } from '../../../src/budget/figures/plan-lines.ts'
import { accountNames } from '../../../src/budget/ledger/accounts.ts'
import { flatCategories } from '../../../src/budget/ledger/category-list.ts'
import { answerQueryWithClaims } from '../../../src/budget/query/answer.ts'
import { checkAnswerFigures } from '../../../src/budget/query/figure-check.ts'
import { merchantSummary } from '../../../src/budget/query/merchant-summary.ts'
import type { Claim, QueryAnswer, Receipt } from '../../../src/budget/query/query-records.ts'
import { readingChips } from '../../../src/budget/query/reading-chips.ts'
import type { Worksheet } from '../../../src/budget/query/worksheet.ts'
import { idOf, storeRow } from '../figures/stored-rows.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'

process.env.ORVEL_TODAY = '2026-06-20'
openFreshLedger()
beforeEach(emptyLedger)

const june = { kind: 'month', month: '2026-06' } as const

/**
 * The changes are spread last, so they override the defaults. What a test leaves out means total
 * spending in June 2026, with no grouping and no comparison.
 */
function asked(changes: Partial<Worksheet>): Worksheet {
  return {
    ...{ metric: 'spend', scope: { kind: 'all' }, period: june, groupBy: 'none', compare: 'none' },
    ...{ sort: 'amount', aggregate: 'total', limit: 8, ...changes },
  }
}

/** The answer, once every figure of it is found to be backed. */
function tell(changes: Partial<Worksheet>): Exclude<QueryAnswer<Receipt>, { error: string }> {
  const answer = answerQueryWithClaims(asked(changes))
  // Stops at an answer that is an error and shows its message. It also narrows the type, so text,
  // tables and result can be read below.
  ok(answer.error === undefined, answer.error)
  // A sentence such as "purchases over $35" repeats a limit taken from the question. The limits
  // are therefore added as claims of their own, beside those of the result.
  const bounds = [changes.minAmount, changes.maxAmount].filter((bound) => bound !== undefined)
  checkFigures(answer.text, answer.tables, [
    ...answer.result.claims,
    ...bounds.map((value): Claim => ({ value, unit: 'money', metric: 'bound', source: 'bound' })),
  ])
  return answer
}

function checkFigures(text: string, tables: string, claims: Claim[]): void {
  // Read anew on each call, because the merchants and accounts depend on what the running test has
  // stored.
  const names = [
    ...flatCategories().map(({ name }) => name),
    ...ledgerRows().map(({ display }) => display),
    ...accountNames(),
  ]
  const check = checkAnswerFigures(text, tables, claims, { names })
  // The message is built even when the check passes, and the reasons exist only on a failed one,
  // hence the test of check.ok inside it.
  ok(check.ok, `${text}${tables}\n${check.ok || check.reasons.join('\n')}`)
}

/**
 * Takes a positive price and stores it as a negative amount, the sign of money going out.
 */
function buy(merchant: string, amount: number, date = '2026-06-05', category = 'Groceries'): void {
  storeRow({ name: merchant, amount: -amount, date, category })
}

/**
 * Stores the amount as it is given, so it counts as money coming back. The default category is
 * Clothing, while buy has Groceries: a test that wants both in one category has to name it.
 */
function refund(merchant: string, amount: number, date = '2026-06-08', category = 'Clothing'): void {
  storeRow({ name: merchant, amount, date, category })
}

test('a merchant is told with what it is and what the ledger holds of it', () => {
  for (const date of ['2026-01-03', '2026-02-03', '2026-03-03']) buy('SPOTIFY', 9.99, date, 'Streaming')
  // No date is given here, and the text expected below shows that such a row lands on June 5,
  // 2026.
  storeRow({ name: 'ACME PAYROLL', amount: 2000, type: 'income', category: 'Wages' })
  storeRow({ name: 'To Savings', amount: -50, type: 'transfer' })
  buy('TARGET 0412', 20)
  refund('Target', 5)
  buy('Targetsmart', 7)

  const spotify = merchantSummary('spotify')!
  match(
    spotify.text,
    /^Spotify is a streaming .* billed monthly\. In your ledger it sits in Streaming: 3 charges, \$9\.99 each time, \$29\.97 in total, between January 3, 2026 and March 3, 2026, in 3 months on Checking\.$/,
  )
  // The summary carries a worksheet of its own, which must run without an error.
  equal(answerQueryWithClaims(spotify.query).error, undefined)

  const payroll = merchantSummary('Acme Payroll')!
  match(
    payroll.text,
    /^Acme Payroll pays into your ledger in Wages: 1 deposit, \$2,000 in total, on June 5, 2026/,
  )
  // For a merchant that pays in, that worksheet asks for income, as its spending would be nothing.
  equal(payroll.query.metric, 'income')
  match(merchantSummary('To Savings')!.text, /so no spending or cash-flow total counts them\.$/)

  // The bank's two ways to write one shop are one, and another shop is none of it.
  const target = merchantSummary('Target')!
  match(target.text, /: 1 charge of \$20 and 1 refund of \$5, between /)
  // With a list of names the first argument is just a heading: no row is called Shops, and the two
  // listed names are counted together.
  match(
    merchantSummary('Shops', ['Target', 'Targetsmart'])!.text,
    /That counts 2 bank names: Target and Targetsmart\./,
  )
  // A name without rows gives null, which is why the calls above assert that they got a summary.
  equal(merchantSummary('Corner Bakery'), null)
  for (const { text, receipt } of [spotify, payroll, target]) checkFigures(text, '', receipt.claims)
})

test('a share tells how much of the whole lies in its parts', () => {
  buy('Costco', 40)
  buy('Aldi', 30)
  buy('Netflix', 30, '2026-06-06', 'Streaming')
  // Dated in May, so June stays at 40 + 30 + 30 = $100. Lidl is known to the ledger and still has
  // no part in the month.
  buy('Lidl', 10, '2026-05-05')
  const at = (name: string) => ({ scope: { kind: 'merchant', name } as const })
  // Costco's 40 of 100 is "not most", and with Aldi it is 70 of 100, "most of it". Groceries in
  // June are the same two shops, so joining Costco to Groceries gives $70 and not $110.
  for (const [share, end] of [
    [{ parts: [at('Costco')] }, '$40 of the $100 of spending in June 2026 is at Costco: 40%.'],
    [{ parts: [at('Costco')], asks: 'most' }, 'is at Costco: not most of it.'],
    [
      { parts: [at('Costco'), at('Aldi')], asks: 'most' },
      '$70 of the $100 of spending in June 2026 is at Costco and Aldi: most of it.',
    ],
    // Costco lies in both parts and counts once.
    [
      { parts: [at('Costco'), { category: 'Groceries' }] },
      '$70 of the $100 of spending in June 2026 is at Costco and in Groceries: 70%.',
    ],
    [
      { parts: [{ category: 'Groceries' }, { category: 'Streaming' }] },
      'is in Groceries and Streaming: all of it.',
    ],
    [{ parts: [at('Lidl')] }, 'None of the $100 of spending in June 2026 is at Lidl.'],
  ] as const) {
    // The parts are copied because the constant table above makes them readonly.
    const { text } = tell({ share: { ...share, parts: [...share.parts] } })
    // Compares just the end of the text, as some of the expected strings leave out how the
    // sentence begins.
    equal(text.slice(-end.length), end)
  }

  // With what came back from elsewhere, the part would be more than the whole.
  refund('Aldi', 90, '2026-06-09', 'Groceries')
  // After the $90 refund the net spending of June is 100 - 90 = $10, less than Costco's $40. The
  // share is then taken of the $100 of purchases, and the sentence changes its word from spending
  // to purchases.
  equal(
    tell({ share: { parts: [at('Costco')] } }).text,
    '$40 of the $100 of purchases in June 2026 is at Costco: 40%.',
  )
  equal(
    tell({ metric: 'outflow', share: { parts: [at('Costco')] } }).text,
    '$40 of the $100 of money out before refunds in June 2026 is at Costco: 40%.',
  )

  // Of the purchases only Costco's $40 is over $35, so part and whole are the same.
  equal(
    tell({ minAmount: 35, share: { parts: [at('Costco')] } }).text,
    '$40 of the $40 of purchases over $35 in June 2026 is at Costco: all of it.',
  )
  // What an employer took back is no second payment.
  storeRow({ name: 'ACME', amount: 300, type: 'income', category: 'Wages' })
  storeRow({ name: 'ACME', amount: -50, type: 'income', category: 'Wages' })
  storeRow({ name: 'BANK', amount: 100, type: 'income', category: 'Other Income' })
  // 300 of 300 + 100 is 75%. Had the $50 taken back been subtracted, it would be 250 of 350.
  equal(
    tell({ metric: 'income', share: { parts: [at('Acme')] } }).text,
    '$300 of the $400 of deposits in June 2026 is from Acme: 75%.',
  )

  // The rates of a loan are no spending, and the figures are told and claimed as money out.
  buy('Oxbow Auto', 300, '2026-06-01', 'Car Payment')
  match(
    tell({ scope: { kind: 'category', name: 'Car Payment' }, share: { parts: [{ account: 'Checking' }] } })
      .text,
    /^\$300 of the \$300 of money out in Car Payment in June 2026 is on Checking/,
  )
})

test('the category with the least left of its plan may be past it', () => {
  setPlanned('2026-06', idOf('Groceries'), { plannedAmount: 100 })
  setPlanned('2026-06', idOf('Clothing'), { plannedAmount: 50 })
  buy('Costco', 125)
  // Groceries stand at 100 - 125 = -25 and Clothing at 50, so the minimum is negative and is
  // worded as "$25 over" rather than as an amount left.
  equal(
    tell({ metric: 'remaining', aggregate: 'min' }).text,
    'Groceries had the least left of its plan in June 2026, $25 over.',
  )
})

test('a group within its targets is not past them', () => {
  setPlanned('2026-06', idOf('Groceries'), { plannedAmount: 100 })
  setPlanned('2026-06', idOf('Fast Food'), { plannedAmount: 50 })
  buy('Costco', 25)
  // The group has 100 + 50 planned and 25 spent, so $125 is left. The question is for what is
  // over, yet the answer must state what remains and not call it an overrun.
  const { text } = tell({
    metric: 'remaining',
    onlyOver: true,
    scope: { kind: 'category', name: 'Food & Dining' },
  })
  equal(text, '$125 is left on Food & Dining in June 2026.')
})

test('an average number of nothing is told as a number', () => {
  // Puts June into the ledger without any income, so the average is taken over a month that holds
  // zero deposits. With asCount the result must read "0 deposits" and not a sum of money.
  buy('Costco', 40)
  const { text } = tell({ metric: 'income', groupBy: 'month', aggregate: 'average', asCount: true })
  match(text, /^0 deposits in June 2026\./)
})

test('what a worksheet averages is named as its answer names it', () => {
  // The chips are read from the worksheet alone, so no rows are stored. The first chip names the
  // metric and what it is averaged over.
  const measure = (changes: Partial<Worksheet>) =>
    readingChips(asked({ aggregate: 'average', ...changes }))[0].label
  equal(measure({ groupBy: 'transaction' }), 'Spending, average per transaction')
  equal(measure({ groupBy: 'merchant' }), 'Spending, average per merchant')
  // No grouping is given here, and a plan is then averaged over categories.
  equal(measure({ metric: 'planned' }), 'Planned, average per category')
})

test('single refunds are listed, counted, averaged and ranked', () => {
  buy('Zara', 100, '2026-06-02', 'Clothing')
  refund('Zara', 30)
  refund('Gap', 30, '2026-06-09')
  refund('Gap', 12, '2026-06-10')
  // A purchase outside June: it makes Lidl a known merchant, so the answer can be that it has no
  // refunds.
  buy('Lidl', 10, '2026-05-05')
  // The three refunds come to 30 + 30 + 12 = $72, or $24 on average, and Zara's purchase has no
  // part in that. At the tie of $30 the earlier one, Zara on June 8, is named first. Rank 4 of 3
  // rows gets a sentence instead of a figure. The note about the running month is cut off before
  // comparing, so the table can hold the bare sentences.
  for (const [changes, text] of [
    [{ groupBy: 'transaction', sort: 'date' }, '3 refunds in June 2026, $72 in total.'],
    [{ minAmount: 20 }, '2 refunds over $20 in June 2026, $60 in total.'],
    [{ metric: 'count' }, '3 refunds in June 2026.'],
    [{ aggregate: 'average' }, '$24 per refund on average in June 2026: $72 across 3 refunds.'],
    [{ aggregate: 'max' }, 'The biggest refund in June 2026 was Zara, $30 on June 8, 2026, tied with Gap.'],
    [{ aggregate: 'min' }, 'The smallest refund in June 2026 was Gap, $12 on June 10, 2026.'],
    [{ aggregate: 'max', rank: 4 }, 'Only 3 refunds in June 2026.'],
    [{ scope: { kind: 'merchant', name: 'Lidl' } }, 'No refunds at Lidl in June 2026.'],
    [
      { exclude: [{ label: 'refunds', refunds: true }] },
      'Refunds are the whole of that figure, so leaving them out leaves nothing: $72 in June 2026 was all of it.',
    ],
  ] as const satisfies [Partial<Worksheet>, string][])
    equal(tell({ rows: 'refunds', ...changes }).text.replace(/ June 2026 is still running.*/, ''), text)

  // The newest two are Gap's $12 of June 10 and $30 of June 9, together $42.
  const newest = tell({ rows: 'refunds', groupBy: 'transaction', sort: 'date', pick: { start: 0, count: 2 } })
  equal(newest.result.rows.length, 2)
  match(newest.text, /^The 2 newest of 3 refunds in June 2026 add up to \$42, out of \$72 in all\./)
})

test('refunds, credits and debits are set against another time', () => {
  buy('Zara', 100, '2026-05-02', 'Clothing')
  refund('Zara', 30, '2026-05-08')
  refund('Zara', 20)
  const previous = { compare: 'previous' } as const
  equal(
    tell({ rows: 'refunds', ...previous }).text,
    '1 refund in June 2026: Zara, $20 on June 8, 2026. $10 less than May 2026, which was $30. June 2026 is still running, 20 of 30 days in.',
  )
  equal(
    tell({ rows: 'refunds', metric: 'count', ...previous }).text,
    '1 refund in June 2026. The same as May 2026, 1 each. June 2026 is still running, 20 of 30 days in.',
  )
  match(
    tell({ metric: 'credit', ...previous }).text,
    / \$10 less than May 2026, which was \$30\. A credit is/,
  )
  // June has no debit at all, so the difference is the whole $100 of May.
  match(
    tell({ metric: 'debit', ...previous }).text,
    / \$100 less than May 2026, which was \$100\.(?: A debit is| June 2026 is)/,
  )
  // The first row is from May, so for May itself there is no earlier month to set it against. That
  // has to be said, not shown as a rise from zero.
  match(
    tell({ rows: 'refunds', ...previous, period: { kind: 'month', month: '2026-05' } }).text,
    / April 2026 is outside the ledger, .* nothing to compare it with\.$/,
  )
})

test('the biggest, the smallest and the average are set against another time like a total', () => {
  buy('Aldi', 20, '2026-05-02')
  buy('Zara', 30, '2026-05-03', 'Clothing')
  buy('Aldi', 40, '2026-06-02')
  buy('Aldi', 10, '2026-06-03')
  // May holds 20 and 30, June 40 and 10, so both average $25 and the texts call them about the
  // same. Within Groceries Zara drops out, and it is 25 against 20, $5 more. A maximum or minimum
  // names the other month's own row instead of a difference.
  for (const [changes, text] of [
    [
      { aggregate: 'max', groupBy: 'transaction' },
      / was Aldi, \$40 on June 2, 2026\. In May 2026 it was Zara, \$30\.$/,
    ],
    // Without a grouping it is one of the rows, too.
    [{ aggregate: 'min' }, / was Aldi, \$10 on June 3, 2026\. In May 2026 it was Aldi, \$20\.$/],
    [{ aggregate: 'average' }, /^\$25 per transaction .* About the same as May 2026\.$/],
    [
      { aggregate: 'average', scope: { kind: 'category', name: 'Groceries' } },
      / \$5 more than May 2026, when it was \$20\.$/,
    ],
  ] as const satisfies [Partial<Worksheet>, RegExp][])
    match(tell({ compare: 'previous', ...changes }).text, text)
})

test('what has no category is told beside the spending that leaves it out', () => {
  buy('Aldi', 20)
  // Stored without a category: the $7 stays out of the $20 spent and is reported in a sentence
  // after it.
  storeRow({ name: 'Aldi', amount: -7, date: '2026-06-06' })
  match(
    tell({ scope: { kind: 'merchant', name: 'Aldi' } }).text,
    /^You spent \$20 at Aldi .* 1 charge of \$7 there has no category yet, so no spending counts it\.$/,
  )
})

test('the latest charge may wait for its category', () => {
  const latest = (name: string) =>
    tell({ latest: true, period: { kind: 'all' }, scope: { kind: 'merchant', name } }).text
  buy('Aldi', 20)
  storeRow({ name: 'Aldi', amount: -7, date: '2026-06-06', type: 'expense' })
  // The charge of June 6 has no category and is still the latest, ahead of the categorized one of
  // June 5.
  match(latest('Aldi'), /^The latest charge at Aldi was \$7 on June 6, 2026\./)
  storeRow({ name: 'Uncle Bob', amount: -70, type: 'transfer', category: 'Account Transfer' })
  // With no charge at all, the answer says what the one row is.
  match(latest('Uncle Bob'), / its one row, \$70 on June 5, 2026, is a transfer/)
})

test('what came back stands in a list, and is never its largest row', () => {
  refund('Zara', 90)
  buy('Zara', 40, '2026-06-02', 'Clothing')
  buy('Gap', 60, '2026-06-03', 'Clothing')
  const few = (changes: Partial<Worksheet>) => tell({ groupBy: 'transaction', ...changes }).text
  // In a plain listing by amount the refund of $90 comes first and keeps its minus.
  match(few({ pick: { start: 0, count: 1 } }), /^The first of 3 transactions .* was Zara, -\$90 on/)
  // Ranked, the refund is passed over: the two largest are 60 + 40 = $100, though 3 transactions
  // are still counted.
  match(few({ ranked: true, limit: 2 }), /^The 2 largest of 3 transactions in June 2026 add up to \$100\./)
})

test('a difference is that of what was asked about', () => {
  buy('Zara', 40)
  buy('Aldi', 10)
  const net = { metric: 'net', scope: { kind: 'account', name: 'Checking' } } as const
  // With Aldi out the gap is $40, and the figure with nothing left out, $50, follows it. Both are
  // worded as money going out, since nothing came in.
  match(
    tell({ ...net, exclude: [{ label: 'Aldi', scope: { kind: 'merchant', name: 'Aldi' } }] }).text,
    /^Leaving out Aldi, \$40 more went out than came in on Checking during June 2026: \$50 more/,
  )
  // A rate would divide by the income, which is zero here, so the answer says there is none.
  match(tell({ ...net, asRate: true }).text, /^Nothing came in on Checking during June 2026, so there is no/)
})

test('a move between two accounts is told once', () => {
  // Both rows share one group id, and that ties them together as the two sides of a single move.
  const move = {
    date: '2026-06-05',
    type: 'transfer',
    category: 'Account Transfer',
    transfer_group_id: '1_2',
  } as const
  storeRow({ ...move, name: 'To Savings', amount: -70, is_internal: 1 })
  storeRow({ ...move, name: 'From Checking', amount: 70, is_internal: 1, account: 'Savings' })
  // The rows are -70 on Checking and +70 on Savings, and they must be told as one row of $70, not
  // as two or as zero.
  match(
    tell({ scope: { kind: 'category', name: 'Account Transfer' } }).text,
    /: its one row, \$70 on June 5, 2026, is a transfer/,
  )
})

test('merchants are new where the ledger first saw them in the period', () => {
  buy('Aldi', 10, '2026-05-02')
  buy('Aldi', 10)
  // Aldi bought in June as well, but its first charge is from May, so it is not new.
  equal(
    tell({ newMerchants: true }).text,
    'No new merchants in June 2026: every merchant you paid then had a charge in your ledger before it. June 2026 is still running, 20 of 30 days in.',
  )
  buy('Bakery', 30)
  buy('Cafe', 20)
  // A refund is no first charge, so the Dentist is not counted: 2 new merchants with 30 + 20 =
  // $50.
  refund('Dentist', 5, '2026-06-04', 'Doctor')
  match(
    tell({ newMerchants: true }).text,
    /^2 new merchants in June 2026, first seen in your ledger then: \$50 in all\./,
  )
  for (const [name, text] of [
    ['Bakery', 'Yes, Bakery is new in June 2026: its first charge in your ledger was $30 on June 5, 2026.'],
    [
      'Aldi',
      'No, Aldi is not new in June 2026: it first appears in your ledger on May 2, 2026, before June 2026.',
    ],
  ] as const)
    equal(tell({ newMerchants: true, scope: { kind: 'merchant', name } }).text, text)
  // Aldi's first charge falls in the month the ledger starts, so the answer adds that an earlier
  // one would not show.
  equal(
    tell({ newMerchants: true, scope: { kind: 'merchant', name: 'Aldi' }, period: { kind: 'all' } }).text,
    'Aldi first appears in your ledger on May 2, 2026: $10. May 2026 is the month your ledger starts, so an earlier charge would not show.',
  )
})
