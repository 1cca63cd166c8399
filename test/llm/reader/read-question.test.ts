/*
 * Runs whole questions through readQuestionQuery and checks the worksheet that comes out, or null
 * where the question is not to be answered from one. A worksheet has many fields, so short()
 * writes it as one line that leaves out the defaults, and the tables compare such lines. Today is
 * fixed to June 18, 2026 and the ledger reaches back to November 2024, and the expected periods
 * follow from both. A few tests swap the merchants to see how names compete with ordinary words.
 */
import { deepEqual, equal, ok } from 'node:assert/strict'
import { test } from 'node:test'
import { monthsFromTo } from '../../../src/bridge/days.ts'
import { taxonomy } from '../../../src/budget/names/taxonomy.ts'
import type { Worksheet } from '../../../src/budget/query/worksheet.ts'
import { readQuestionQuery } from '../../../src/llm/reader/read-question.ts'
import { namesContext } from './names-context.ts'
import { periodText } from './period-text.ts'

// Set after the imports have been evaluated, which works only as long as today is looked up during
// a call.
process.env.ORVEL_TODAY = '2026-06-18'
/**
 * Takes the place of the fixture's four months, too few for rows such as the average at a shop,
 * which starts in 2024-11.
 */
const context = { ...namesContext, months: monthsFromTo('2024-11', '2026-06').reverse() }

/** What a worksheet says beyond a plain total, in a line. */
function short(worksheet: Worksheet | null): string {
  // A refused question becomes the text 'null', so refusals can stand in the same tables as
  // worksheets.
  if (!worksheet) return 'null'
  // Fields without a name here land in rest and are printed by name. A field that the reader
  // starts to set therefore shows up in the lines and fails their rows, instead of going
  // unnoticed.
  const { metric, scope, period, groupBy, aggregate, compare, compareWith, sort, limit, ...rest } = worksheet
  const parts = [
    metric,
    scope.kind !== 'all' && scope.name,
    periodText(period),
    groupBy !== 'none' && `by ${groupBy}`,
    aggregate !== 'total' && aggregate,
    compare !== 'none' && `against ${compareWith ? periodText(compareWith) : compare}`,
    sort !== 'amount' && `sorted by ${sort}`,
    limit !== 8 && limit,
    ...Object.entries(rest).map(([field, value]) => `${field} ${JSON.stringify(value)}`),
  ]
  // Drops the false parts, which stand for defaults.
  return parts.filter(Boolean).join(', ')
}

const read = (question: string) => short(readQuestionQuery(question, context))

/**
 * Rows are checked in order and the first mismatch ends the test, with its question as the
 * message.
 */
function expectAll(cases: readonly (readonly [question: string, worksheet: string])[]) {
  for (const [question, worksheet] of cases) equal(read(question), worksheet, question)
}

// Goes through the whole taxonomy, so a category added later is tried in all five wordings. It
// guards against the worst misreading, in which the name is overlooked and the user gets the sum
// of all spending.
test('no category that a question names is lost in a sum of everything', () => {
  for (const name of taxonomy.map((category) => category.name.toLowerCase())) {
    for (const question of [
      `how much did i spend on ${name} in may`,
      `${name} from march to may`,
      `may ${name}`,
      `compare ${name} in may and april`,
      `how much on coffee, ${name} and rent in may`,
    ]) {
      const worksheet = readQuestionQuery(question, context)
      // Fails only for spending with the scope of everything and no among list. A null worksheet
      // passes, because its metric is undefined here: not reading the question is acceptable,
      // answering it too broadly is not.
      ok(worksheet?.metric !== 'spend' || worksheet.scope.kind !== 'all' || worksheet.among, question)
    }
  }
})

// A merchant that has K as a word of its own is found and listed in members. One that merely
// begins with the letter is not, and the scope then holds the bare name with exact set, so that it
// cannot widen to other shops.
test('a single letter is a word of a shop, and no beginning of many', () => {
  const atK = (merchants: string[]) =>
    readQuestionQuery('How much did I spend at K in May?', { ...context, merchants })?.scope
  deepEqual(atK(['Kettle & Bean', 'Circle K']), { kind: 'merchant', name: 'K', members: ['Circle K'] })
  deepEqual(atK(['Kettle & Bean']), { kind: 'merchant', name: 'K', exact: true })
})

// Without a time, 'groceries' takes the month on screen, while spending at a shop takes the whole
// ledger. 'Worst' depends on the measure: the worst month for income is the min, for spending the
// max. Questions about one of several accounts get an among list, such as the two cards for 'Which
// card'. A threshold in a yes or no question, as in 'more than $500 in April', sets no filter; the
// plain sum answers it.
test('a question names its thing, its time and its figure', () => {
  expectAll([
    ['How much did I spend on groceries in May?', 'spend, Groceries, 2026-05'],
    ['groceries', 'spend, Groceries, 2026-06'],
    ['List my groceries in May', 'spend, Groceries, 2026-05, by transaction'],
    ['Shopping from January to March', 'spend, Shopping, 2026-01..2026-03'],
    ['How much do I spend at Costco?', 'spend, Costco, all'],
    ['How much has Costco charged me in Q1?', 'spend, Costco, 2026-01..2026-03'],
    ['What did I spend on my Travel Visa in April?', 'spend, Travel Visa, 2026-04'],
    ["what's in my savings", 'balance, 2026-06, accountKind "savings"'],
    ["What's my vehicle balance?", 'balance, Auto Loan, 2026-06'],
    ["What's remaining on the auto loan?", 'balance, Auto Loan, 2026-06'],
    ['The last six months of spending', 'spend, 2026-01..2026-06'],
    ['Wages in March', 'income, Wages, 2026-03'],
    ['How many deposits in May?', 'income, 2026-05, asCount true'],
    ['What was the cheapest coffee in May?', 'spend, Coffee Shops, 2026-05, by transaction, min'],
    ['Am I on track with groceries?', 'remaining, Groceries, 2026-06, by category'],
    ['What did I plan for groceries?', 'planned, Groceries, 2026-06, by category'],
    ["What's my plan for groceries?", 'planned, Groceries, 2026-06, by category'],
    [
      'Which of my balances is the largest?',
      'balance, 2026-06, 1, ranked true, among {"kind":"account","names":["Everyday Checking","Rainy Day Savings","Savings"]}',
    ],
    [
      'Which card did I use most in May?',
      'count, 2026-05, by account, max, among {"kind":"account","names":["Travel Visa","Cash Back Mastercard"]}',
    ],
    ['What was my best month for income?', 'income, all, by month, max'],
    ['Which month was the worst for income?', 'income, all, by month, min, sorted by name'],
    ['Biggest income month', 'income, all, by month, max'],
    ['Worst month for spending', 'spend, all, by month, max'],
    ['Which categories did I go over on in May?', 'remaining, 2026-05, by category, onlyOver true'],
    ['Income vs expenses in March', 'net, 2026-03'],
    ['Did I spend more than $500 in April?', 'spend, 2026-04'],
    ['Count my purchases in May', 'count, 2026-05'],
    ['Income minus spending since March 1st', 'net, 2026-03..2026-06'],
    ['What did Costco cost me from April until now?', 'spend, Costco, 2026-04..2026-06'],
    ['How much have we gone through at Costco in May?', 'spend, Costco, 2026-05'],
    ['Which shop took most of my money in this year?', 'spend, 2026-01..2026-06, by merchant, max'],
    ['Money in this year', 'income, 2026-01..2026-06'],
    ['Did I ever shop at Costco?', 'spend, Costco, all'],
    [
      'Bills and utilities and charity in May',
      'spend, 2026-05, by category, among {"kind":"category","names":["Bills & Utilities","Donations"]}',
    ],
  ])
})

// Places are counted in two ways. For purchases, rank starts at 1, so the second biggest is rank
// 2. In pick, start is counted from 0, so the third most expensive subscription has start 2 and
// count 1.
test('rows are listed by size or by day, as many as were asked for', () => {
  // For the smallest purchases the limit goes up to 100000 and pick makes the cut, to 3 rows as
  // asked or to 8 when no number is given. An amount filters purchases through minAmount, but not
  // months: 'Which months were over $5,000?' lists every month, up to 25, and the reading tells
  // the user so.
  expectAll([
    ["What's my second biggest purchase?", 'spend, 2026-06, by transaction, max, rank 2'],
    [
      "What's my second biggest debt?",
      'balance, 2026-06, pick {"start":1,"count":1,"byRank":true}, accountKind "debt"',
    ],
    [
      'My third most expensive subscription',
      'recurring, 2026-06, pick {"start":2,"count":1,"byRank":true}, withoutBills true',
    ],
    [
      'My second cheapest subscription',
      'recurring, 2026-06, sortAsc true, pick {"start":1,"count":1}, withoutBills true',
    ],
    ['The 11th biggest purchase in May', 'spend, 2026-05, by transaction, max, rank 11'],
    ['My 3 biggest expenses in October', 'spend, 2025-10, by transaction, 3, ranked true'],
    [
      'My 3 cheapest purchases in May',
      'spend, 2026-05, by transaction, 100000, sortAsc true, pick {"start":0,"count":3}',
    ],
    [
      'Smallest purchases in May',
      'spend, 2026-05, by transaction, 100000, sortAsc true, pick {"start":0,"count":8}',
    ],
    ['Top 5 merchants last month', 'spend, 2026-05, by merchant, 5, ranked true'],
    ['My last 5 transactions', 'any, all, by transaction, sorted by date, 5, pick {"start":0,"count":5}'],
    ['When did I last go to the dentist?', 'spend, Dental, all, by transaction, sorted by date, latest true'],
    ['Purchases over 100 dollars in April', 'spend, 2026-04, by transaction, minAmount 100'],
    [
      'My first purchase of 2026',
      'spend, 2026-01..2026-06, by transaction, sorted by date, sortAsc true, pick {"start":0,"count":1}',
    ],
    ['April purchases, smallest first', 'spend, 2026-04, by transaction, sortAsc true'],
    ['Which shop do I go to the most?', 'count, 2026-06, by merchant, max'],
    ['Top coffee shops in May', 'spend, Coffee Shops, 2026-05, by merchant'],
    [
      'Which month did I spend more than in March?',
      'spend, all, by month, 25, reading "This lists every month, the largest first.", framing "which"',
    ],
    [
      'Which months were over $5,000?',
      'spend, all, by month, 25, reading "This lists every month, the largest first."',
    ],
    ['What did I buy yesterday?', 'spend, 2026-06-17..2026-06-17, by transaction'],
    ['Transactions on May 16', 'spend, 2026-05-16..2026-05-16, by transaction'],
    [
      'Spending by month over $4,000',
      'spend, all, by month, 25, reading "This lists every month, the largest first."',
    ],
    ['Purchases over $50 by category in May', 'spend, 2026-05, by category, minAmount 50'],
    ['When was my biggest purchase this year?', 'spend, 2026-01..2026-06, by transaction, max'],
    ['When did I spend the most on groceries?', 'spend, Groceries, all, by month, max'],
  ])
})

// An average by month leaves out June, which is still running: the last twelve months are
// 2025-06..2026-05. One named month is too little for it, so 'Average spending in March' takes the
// six months that end in March. An average per purchase has no such need and keeps the time as
// asked.
test('an average needs whole months, and months without a time are all of them', () => {
  expectAll([
    ['Average spending in March', 'spend, 2025-10..2026-03, by month, average, sorted by name'],
    ['Average expenses in March', 'spend, 2025-10..2026-03, by month, average, sorted by name'],
    ['Average spending per purchase in March', 'spend, 2026-03, by transaction, average'],
    [
      'Average spending over the last twelve months',
      'spend, 2025-06..2026-05, by month, average, sorted by name',
    ],
    ['Average purchase in the last two months', 'spend, 2026-05..2026-06, by transaction, average'],
    [
      'How much do I spend at Costco a month?',
      'spend, Costco, 2024-11..2026-05, by month, average, sorted by name',
    ],
    ['Spending in October on groceries in 2025', 'spend, Groceries, 2025-10'],
    ['How much do we spend on groceries a year?', 'spend, Groceries, 2025-06..2026-05'],
    ['My lowest grocery month', 'spend, Groceries, all, by month, min, sorted by name'],
    ['My most expensive month', 'spend, all, by month, max'],
    ['Groceries by month', 'spend, Groceries, all, by month, sorted by name'],
    [
      'Groceries in January and March',
      'spend, Groceries, 2026-01..2026-03, by month, sorted by name, among {"kind":"month","names":["2026-01","2026-03"]}',
    ],
  ])
})

// A year that is still running is set against the same stretch of the year before, so
// 2026-01..2026-06 meets 2025-01-01..2025-06-18 and not all of 2025. A month is set against that
// month a year earlier. Where no second time is named, compare says 'previous' or 'average' and
// there is no compareWith. Earning against spending is the metric net, with no comparison at all.
test('times are set against each other, earnings and spending are not times', () => {
  expectAll([
    ['Did I spend more in May than in April?', 'spend, 2026-05, against 2026-04'],
    ['Compare March to February', 'spend, 2026-03, against 2026-02'],
    ['How does 2026 compare with 2025?', 'spend, 2026-01..2026-06, against 2025-01-01..2025-06-18'],
    ['Did my groceries drop in May?', 'spend, Groceries, 2026-05, against previous'],
    [
      'Has rent gone up since last year?',
      'spend, Rent/Mortgage, 2026-01..2026-06, against 2025-01-01..2025-06-18',
    ],
    ['Is May higher than last year?', 'spend, 2026-05, against 2025-05'],
    ['Rent vs last year', 'spend, Rent/Mortgage, 2026-01..2026-06, against 2025-01-01..2025-06-18'],
    ['Did I spend more than usual in March?', 'spend, 2026-03, against average'],
    ['Compare March to my usual month', 'spend, 2026-03, against average'],
    ['Did I spend more than I earned in March?', 'net, 2026-03'],
    ['Did I spend more than I earned in any month?', 'net, all, by month, sorted by name'],
    ['Was there a month when I spent more than I made?', 'net, all, by month, sorted by name'],
    ['Money in minus money out in May', 'net, 2026-05'],
  ])
})

// Asking what a merchant costs per month or year reads its recurring charge, with yearly set for
// the year. Naming a start, as in 'since January', turns the question back into a sum over that
// time.
test('a price for each month is a repeating charge, the newest charge is one row', () => {
  expectAll([
    ['How much does Uber cost me per month?', 'recurring, Uber, 2026-06'],
    ['What does Uber cost a year?', 'recurring, Uber, 2026-06, yearly true'],
    ['Did Uber get more expensive?', 'recurring, Uber, 2026-06'],
    ["What's my latest Uber charge?", 'spend, Uber, all, by transaction, latest true'],
    ['How much has Uber cost me since January?', 'spend, Uber, 2026-01..2026-06'],
  ])
})

// The same flag serves two shapes. With no shop named, the rows are grouped by merchant within the
// time asked for. With one named, there is no grouping and the period is the whole ledger, because
// a first payment can lie anywhere in it.
test('new merchants are listed, and one of them has its first day', () => {
  expectAll([
    ['Did we pay any new stores in May?', 'spend, 2026-05, by merchant, newMerchants true'],
    ['Which shops were new in May?', 'spend, 2026-05, by merchant, newMerchants true'],
    ['Which shops did I pay for the first time in May?', 'spend, 2026-05, by merchant, newMerchants true'],
    ['When did I first pay Costco?', 'spend, Costco, all, newMerchants true'],
    [
      "How much did I spend at places I'd never been before in May?",
      'spend, 2026-05, by merchant, newMerchants true',
    ],
  ])
})

// Each of these has a part that no worksheet field would carry, such as an unknown word, a stray
// number or an exclusion, or it asks for advice or an action. The expected result is null for the
// whole question, since a figure that quietly ignores a part would look like a full answer.
test('a question that would lose something, or asks for no figure, is not read', () => {
  for (const question of [
    ...['What is a budget?', 'How do I import a file?', 'Pay my Visa bill', 'If I cut coffee by half'],
    ...['How much did I spend on pottery?', 'What is $40 at the grocer?', 'Spending in Smarch 2026'],
    ...['Any late fees in 2025?', 'Refunds in May', 'How much cash in April?', "What's my take-home pay?"],
    ...['What was my balance on March 2?', 'What did those two merchants cost?', 'When did they charge me?'],
    ...['How much on my home in May?', 'Work expenses in May', 'How much did I spend at the market?'],
    ...['Groceries 42 in May', 'What did the trip in May cost?', 'What percent of my spending is rent?'],
    ...['Spent on rent and at Costco in May', 'How much pay did I get?', 'My checking account since May'],
    ...['Doctors in May, including the pharmacy', 'Groceries excluding Costco'],
  ]) {
    equal(read(question), 'null', question)
  }
})

test('spending is meant where no measure is named, unless nothing may be assumed', () => {
  equal(read('groceries in May'), 'spend, Groceries, 2026-05')
  // The same question as above, now with the default measure forbidden. It names a category and a
  // month but nothing to measure, so nothing is left to read.
  equal(readQuestionQuery('groceries in May', context, { allowDefault: false }), null)
})

// These names open with a month, a measure and a kind of account, and they have to be recognised
// before such words are read for their meaning. The other side is tested too: 'Three in May'
// matches no merchant and must give null, not all spending in May.
test('a name asks for nothing by its words, and a plain word without a shop for no sum of everything', () => {
  const merchants = [
    'APRIL CORNELL 22',
    'AVERAGE JOES GYM',
    'SAVINGS MART 22',
    'SHELL HAYES 4410',
    'GAP 8812 LONDON',
  ]
  // Only the merchants are replaced. The account named 'Savings' is still there and competes with
  // the shop that has the same first word.
  const shops = { ...context, merchants }
  // Calls the reader directly, because read() is bound to the context at the top of the file.
  for (const [question, worksheet] of [
    ['April Cornell this year', 'spend, April Cornell 22, 2026-01..2026-06'],
    ['Average Joes in May', 'spend, Average Joes Gym, 2026-05'],
    ['Savings Mart in May', 'spend, Savings Mart 22, 2026-05'],
    ['Petrol at Shell in May', 'spend, Shell Hayes, 2026-05, category "Gas & Fuel"'],
    ['Three in May', 'null'],
    ['Gap and groceries in May', 'null'],
  ])
    equal(short(readQuestionQuery(question, shops)), worksheet, question)
})
