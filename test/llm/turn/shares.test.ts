/*
 * Asks for shares, the dearest day, what-if changes and percentages, and matches the sentences
 * that come back from one household ledger. Each inner list is a conversation of its own, in which
 * a later question leans on the earlier ones, so the order within it matters. Many patterns hold
 * only the start of an answer or its decisive figure, which leaves the rest of the wording free.
 */
import { test } from 'node:test'
import { openHousehold } from '../../budget/query/household.ts'
import { checkAnswers } from './conversation.ts'

openHousehold()

/** Each conversation is a list of questions with what their answers begin with or hold. */
// April 2026, the last whole month: 1,200 of rent, 144 of groceries, 4.50 of coffee, 1,866.99 in all; 3,007 came in.
test('a share of what came in or was spent, of the last whole month unless a time is named', async () => {
  // Without a named month April counts, so the rent is 1,200 of 3,007 that came in, or 39.9%. A
  // follow-up changes one part and keeps the rest: "and in May?" after the groceries is 145 of
  // 1,464.99, or 9.9%. Leaving out the rent shrinks the whole as well: 1,464.99 less 1,200 is
  // 264.99, and 145 of that is 54.7%. A name that the ledger does not know is told back and not
  // answered with 0%.
  await checkAnswers([
    [
      [
        'What percent of my spending goes to rent?',
        /^Rent\/Mortgage took \$1,200 of the \$1,866\.99 you spent in April 2026: 64\.3%/,
      ],
      ['and groceries?', /^Groceries took \$144 of the \$1,866\.99 you spent in April 2026: 7\.7%/],
      ['and in May?', /^Groceries took \$145 of the \$1,464\.99 you spent in May 2026: 9\.9%/],
      ['and the month before?', /^Groceries took \$144 .* in April 2026/],
      ['and in May?', / in May 2026: 9\.9%/],
    ],
    [
      [
        'rent as a share of income in march',
        /^Rent\/Mortgage took \$1,200 of the \$3,000 that came in in March 2026: 40%/,
      ],
    ],
    [['how much of my pay goes to rent, in percent', /: 39\.9%/]],
    [['what share of my spending goes to subscriptions', /no sum that was paid in one\. \d+ subscriptions?/]],
    [['is rent more than 30% of my income?', /^Yes\. Rent\/Mortgage took \$1,200/]],
    [
      [
        'what percent of my income did I spend in march',
        /^You spent \$\S+ of the \$3,000 that came in in March 2026/,
      ],
    ],
    [['what percent of my income is my salary', /\$3,000 was Wages: 99\.8%/]],
    [['what percent of my income was Acme Payroll', /\$3,000 was Acme Payroll: 99\.8%/]],
    [
      [
        'what share of my spending without rent went to groceries in May',
        /of the \$264\.99 you spent in May 2026, leaving out Rent\/Mortgage: 54\.7%/,
      ],
    ],
    [
      ['How much did I spend in April?', /\$1,866\.99/],
      ['how much of that was fees?', /^Fees took \$3 of the \$1,866\.99 you spent in April 2026: 0\.2%/],
    ],
    [['how much of my groceries was on my visa', /^\$60 of the \$144 /]],
    // What "that" stood for gives way to the next thing.
    [
      ['How much did I spend on groceries in April?', /\$144/],
      ['what percent of my spending is that', /^Groceries took \$144 of the \$1,866\.99/],
      ['Corner Books?', /^Corner Books took \$80 of the \$1,866\.99/],
      ['last Green Basket order', /\$\S+ on \w+ \d+/],
    ],
    [['what is ten percent of my income in March', /10% of \$3,000 is \$300\./]],
    [
      [
        'what percent of my spending goes to unicorns',
        /^Orvel has no category, merchant or account called "unicorns"/,
      ],
    ],
  ])
})

test('the day on which most was spent', async () => {
  // The second pattern only rules out an answer that begins with "You spent": the day on which
  // rent is due is another question than the day on which most was spent.
  await checkAnswers([
    [
      [
        'which day did I spend the most in May',
        /^You spent \$1,200 on May 1, 2026\. That is the most of any day in May 2026\.$/,
      ],
    ],
    [['which day is the rent due', /^(?!You spent)/]],
  ])
})

test('what a change would come to', async () => {
  // Changes start from April, the last whole month: 25% off 144 is 108, which saves 36. "And by
  // half?" keeps the groceries, and "and coffee?" then keeps the half. For the rent, 5% on 1,200
  // is 60 more a month and 720 over twelve months. Where "it" has nothing to refer to, the chat
  // says so instead of taking the whole spending.
  await checkAnswers([
    [
      [
        'If I cut groceries by 25% how much would I save?',
        /^Groceries was \$144 in April 2026\. 25% less is \$108, \$36 less a month/,
      ],
      ['and by half?', /50% less is \$72/],
      ['and coffee?', /^Coffee Shops was \$4\.50 in April 2026\. 50% less/],
    ],
    [
      [
        'if rent went up 5% what would that cost me a year',
        /5% more is \$1,260, \$60 more a month at that level\. Over a year that comes to \$720/,
      ],
    ],
    // "That" is what was told, and never all that is spent.
    [
      ['groceries in April', /\$144/],
      ['what if I cut that by 25%?', /^Groceries was \$144 in April 2026\. 25% less is \$108/],
      ['and if I cut it by half?', /^Groceries was \$144 in April 2026\. 50% less is \$72/],
    ],
    [['what if I cut it by half?', /^I could not tell what would change/]],
    [['how much would I save without Streamly', /^Streamly was \$15\.49 .* \$15\.49 less/]],
    [['what did I spend in May if I leave out rent', /\$264\.99/]],
    // Two changes at once are no single one.
    [['how much would I save if I cut groceries by 20% and coffee by half', /^I did not understand/]],
  ])
})

test('a percentage of a figure', async () => {
  // The income is that of April, so 10% of 3,007 is 300.70. A third is shown as 33.3% but reckoned
  // exactly: 145 divided by 3 is 48.33, while 33.3% of it would give 48.29. After 12 * 14, "that"
  // means 168, so the pattern rejects $14.50, which would be 10% of the groceries asked about
  // before.
  await checkAnswers([
    [['What is 15% of my checking balance?', /15% of \$900 is \$135/]],
    [['what is 10% of my income', /10% of \$3,007 is \$300\.70/]],
    [['a third of what I spent on groceries in May', /33\.3% of \$145 is \$48\.33/]],
    [
      ['what is my checking balance?', /\$900/],
      ['half of that', /50% of \$900 is \$450/],
    ],
    [
      ['groceries in May', /\$145/],
      ['half of that', /50% of \$145 is \$72\.50/],
    ],
    // The sum between them is what "that" means, and no figure of the ledger.
    [
      ['groceries in May', /\$145/],
      ['12 * 14', /168/],
      ['10% of that', /^(?!.*\$14\.50)/],
    ],
    [['what is 20% of my unicorns', /^I could not find "unicorns" as one figure/]],
  ])
})
