/*
 * Runs questions through `answerArithmetic` and compares the end of the working, or expects `null`
 * where the sum is not clear. How amounts are read and written depends on the current region,
 * which is state shared by the whole process, so the sums are grouped by region and the region is
 * set before each group. `changeSum` is tested through the same function: it returns a rewritten
 * question, and that question is then worked out like any other.
 */
import { equal, ok } from 'node:assert/strict'
import { afterEach, test } from 'node:test'
import { setCurrentRegion } from '../../../src/budget/money/regions.ts'
import { answerArithmetic, changeSum } from '../../../src/llm/written/word-problems.ts'

// The table of sums ends with Japan, so without this reset the later tests, which expect dollars,
// would run in yen.
afterEach(() => setCurrentRegion('US'))

/** Questions with what their working ends in, as the ledger's country writes it. */
const sums: Record<string, [question: string, result: string][]> = {
  US: [
    ['what is 12 times 44', '528.'],
    ['what is $864 divided by 5 months', '$864.00 ÷ 5 = $172.80.'],
    ['(45+38)*1.2', '= 99.6.'],
    ['7% of 6100 plus 200', '= 627.'],
    ['a quarter of $3,600', '= $900.00.'],
    ["What's a 20% tip on $85 split between 4 people?", '= $25.50 each.'],
    ['tip 20 percent on 85 dollars', '= $17.00 tip, $102.00 in all.'],
    ['30% off $129', 'leaves $90.30.'],
    ['I make $5,000 a month. 30% goes to tax, what is left', '$3,500.00 with it taken off.'],
    ['my rent went from $1850 to $1925, how many percent is that', 'a 4.1% increase.'],
    ['rent is $1,925 now, up from $1,850, how many percent', 'a 4.1% increase.'],
    ['I make $4,000 and rent is $1,500, what percent of my income is rent?', '= 37.5% of income.'],
    ['I earn $5,000 a month after tax and spend $3,800. My savings rate?', 'saved, $1,200.00 a month.'],
    ['$500 in checking, $2,000 in savings, what share is checking?', '= 20.0%.'],
    ['$500 in checking, $2,000 in savings, what share of the total is savings?', '= 80.0%.'],
    ['what does a 0.5% fee on $10,000 cost a year', '= $50.00 a year.'],
    ['$10,000 at 4.5% APY, interest per month?', 'which is $37.50 a month.'],
    ['I spent $90 on 6 meals, the average per meal?', '= $15.00 each.'],
    ['$240 last year across 4 subscriptions, average per service per month?', '= $5.00 a month each.'],
    ['My employer matches 50% up to 6% of my $80,000 salary', '= $2,400.00 a year.'],
    ['I owe $8,000 and have $20,000, what is my net worth', '= net worth $12,000.00.'],
    ['I bought 20 shares at $31 and they are now $44, my gain?', 'a gain of $260.00 (unrealized).'],
    ['paid $1,000, now worth $800, how much did I lose?', 'a loss of $200.00, 20.0% of what you paid.'],
    ['10 shares bought at $50 now at $40', 'a loss of $100.00 (unrealized).'],
    ['My house is worth $300,000 with a mortgage of $200,000. Net worth?', '= net worth $100,000.00.'],
    ['monthly expenses of $3,000 and $12,000 saved, how many months does it last?', '= 4 months.'],
    ['$500 in 2 weeks, how much a month', '÷ 2 weeks × 52 weeks ÷ 12 months = $1,083.33 a month.'],
    ['$50 plus 8% tax', '$54.00 with it added, $46.00 with it taken off.'],
    ['2000-500-300', '= 1,200.'],
    ['I have $12,400 at 4.1% APY. What do I earn in a year?', 'about $42.37 a month.'],
    ['$5,000 at 4% for 3 years', '= $5,624.32 after 3 years, $624.32 more.'],
    ['monthly payment on a $25,000 car loan at 7% for 5 years', '$4,701.80 in interest over the whole time.'],
    ['how long to pay off $5,000 at 20% interest paying $200 a month', '$1,522.10 of it interest.'],
    ['how long to pay off $5,000 at 20% interest paying $80 a month', 'a month never pays it off.'],
    ['I need $4,500 in 9 months and have $900 already, how much a month', '= $400.00 a month.'],
    ['when will I have $10,000 if I have $4,000 and save $500 a month', 'so 12 months.'],
    ['how long will $12,000 last if I spend $2,500 a month', '= 4.8 months.'],
    ['if I make $27 an hour, what is that a year', '× 40 hours × 52 weeks = $56,160.00 a year.'],
    ['$2,100 every two weeks, how much a year', '= $54,600.00 a year.'],
    ['3 coffees a week at $5 each how much a year', '= $780.00 a year.'],
    ['if I spend $50 less on food every month, what is that in a year', '× 12 months = $600.00.'],
    ['three friends and I split $96', '÷ 4 = $24.00 each.'],
    ['5 people, $62 each, total?', '= $310.00.'],
    ['30 gallons at $3.459', '30 × $3.459 = $103.77.'],
    ['15% of €80', '= €12.00.'],
  ],
  DE: [
    ['30% off 89,90 €', 'leaves 62,93 €.'],
    ['2.500 € at 4.5% interest for a year', '= 112,50 € in interest over one year, about 9,38 € a month.'],
    ['12,50 * 4', '= 50.'],
    ['7,5% of 200', '7,5% × 200 = 15.'],
    [
      '€1,200 at 3% for 2 years',
      '"1,200" can be 1,2 or 1.200 here. Ask again with it written one of these ways.',
    ],
  ],
  JP: [['split ¥18,400 by 4', '= ¥4,600.']],
}

// Some results show which reading was taken. "Three friends and I" are 4 people, so $96 gives $24
// each. $500 in 2 weeks goes through the year: 500 ÷ 2 × 52 ÷ 12 = 1,083.33 a month. $5,000 at 4%
// for 3 years is compounded yearly: 5,000 × 1.04³ = 5,624.32. At 20%, $5,000 costs about $83.33 in
// interest in the first month, so paying $80 never ends the debt.
test('a sum is worked out from the figures of its question', () => {
  for (const [region, asked] of Object.entries(sums)) {
    // The region decides what a comma means. For DE, "12,50 * 4" is 50, but "1,200" could be 1.2
    // or 1200, so the answer there asks for another spelling instead of working out a sum.
    setCurrentRegion(region)
    for (const [question, result] of asked) {
      // Non-breaking spaces in the text become plain ones, so the table can be typed with ordinary
      // spaces. A missing answer becomes an empty text, which fails the next check with the
      // question in its message.
      const text = answerArithmetic(question)?.text.replaceAll('\u00a0', ' ') ?? ''
      // Only the end is compared, so the start of the working may be reworded without touching the
      // table. An expected text that begins with "=" or "÷" also pins the last step.
      ok(text.endsWith(result), `${question}: ${text}`)
    }
  }
})

test('a payoff is told with its last payment', () => {
  // 6 × 200 = 1,200 leaves 50 for the seventh month. The question names no interest rate, which is
  // why the answer has to say that interest is left out.
  equal(
    answerArithmetic('How long to pay off $1,250 at $200 a month?')?.text,
    'At $200.00 a month, $1,250.00 takes 7 months to pay off: 6 payments of $200.00 and a last one of $50.00. That is before interest. Any interest charged is added to the balance, so it takes longer, and a bank export does not carry the rate.',
  )
})

test('what no sum uses up, or may mean another one, is not worked out', () => {
  for (const question of [
    // A number or a word is left that changes the result.
    '15% off $68, then halve it for 2',
    '$80 dinner plus 8% tax and 20% tip',
    'split $120 between me, my wife and our 2 kids',
    'split $100 3 ways and Tom pays the rest',
    '$200 a month extra on a $180,000 mortgage at 6%',
    'I earn $60,000 a year and spend $3,000 a month, what is my savings rate?',
    '$500 at 2% a month for a year',
    '$20 + €10',
    // Whose is the name, and what is it a share of?
    'savings $20,000 debt $5,000 net worth',
    'rent $1500 food $600 car $400, what percent is food',
    'I bought 10 shares for $500, now worth $600',
    'If I put 10% of my $5,000 a month in savings, how much in a year?',
    // The amount stands behind the percentage.
    'I make $60,000 after 22% tax',
    'what was the price before 20% off if I paid $80',
    'my salary went up 5% to $63,000, what was it before',
    '$107 including 7% tax, how much was the tax',
    'a $9,000 car at 6% for 5 years',
    // The ledger's, or no question at all.
    'purchases over $50 in May',
    'did I spend over $50 a month for the last 2 years',
    'how many purchases between $20 and $50',
    'is my rent more than 30% of my income',
    'which subscription is $15.49 a month',
    '06/03',
    '2026-06',
    '1-800-555-1234',
    'what is a 401k',
  ]) {
    // `null` is compared strictly, so an answer that asks back or explains itself would fail here
    // too.
    equal(answerArithmetic(question), null, question)
  }
})

test('a follow-up changes one figure of a sum', () => {
  const payoff = 'how long to pay off $2,118 at $300 a month'
  const tip = "what's a 20% tip on $85 split between 4 people?"
  // The follow-up replaces one figure and the others stay. The tip is 85 × 1.2 = 102, so 5 people
  // pay 20.40 and 6 pay 17. For the payoff, 2,118 ÷ 400 is a little over 5, so it takes 6 months.
  for (const [question, followUp, result] of [
    [payoff, 'what about 400?', 'At $400.00 a month, $2,118.00 takes 6 months'],
    [tip, 'and for 5 people?', '÷ 5 = $20.40 each.'],
    [tip, 'and for 6?', '÷ 6 = $17.00 each.'],
    ['three friends and I split $96', 'and for 6 people', '÷ 6 = $16.00 each.'],
    ['$5,000 at 4% for 3 years', 'what about 5 years', 'after 5 years'],
  ]) {
    // `changeSum` returns a question and not a result. The failure message prints that question,
    // which shows whether the rewriting or the arithmetic went wrong.
    const changed = changeSum(question, followUp) ?? ''
    ok(answerArithmetic(changed)?.text.includes(result), `${followUp}: ${changed}`)
  }
  // A follow-up without a figure, or one that is a question to the ledger, must not be pressed
  // into the sum before it.
  for (const followUp of ['and groceries?', 'purchases over $50', 'what about last month?']) {
    equal(changeSum(payoff, followUp), null, followUp)
  }
})
