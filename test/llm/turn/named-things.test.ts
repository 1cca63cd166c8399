/*
 * Tests that a name, an account or a time in a question ends up in the answer, and that a new
 * question takes over no more than it should from the one before. The conversations run on the
 * sample household, and follow-ups lean on earlier answers.
 */
import { test } from 'node:test'
import { openHousehold } from '../../budget/query/household.ts'
import { checkAnswers } from './conversation.ts'

openHousehold()

test('spending behind another kind of answer is what was spent, in the same time', async () => {
  // The month is carried over, but not what was measured. After $3,007 of income, "spending by
  // category" must give the $1,866.99 that was spent in April. All fees together are $15: $3 in
  // April and the $12 overdraft fee of March 28.
  await checkAnswers([
    [
      ['What did I earn in April?', /^\$3,007 came in/],
      ['spending by category', /^You spent \$1,866\.99 in April 2026\. Housing/],
    ],
    [
      ['show my transactions in April', /^\d+ transactions in April 2026/],
      ['what was the biggest expense?', /Hill Street Homes, \$1,200/],
    ],
    // Whoever wants all of them means no month.
    [['list all fees', /^2 fees across your whole history, \$15 in total/]],
    [
      ['fees in April', /^You paid \$3 in fees/],
      ['spending on the Visa', /^You spent .* on Visa in April 2026/],
    ],
    [
      ['fees in April', /^You paid \$3 in fees/],
      ['and the spending?', /^You spent \$1,866\.99 in April 2026/],
    ],
  ])
})

test('an account, a thing or a time that was named is used, or asked about', async () => {
  // What cannot be found is named back, as with "costumes", and not dropped in silence. An exact
  // amount such as $80 picks out a single row. After a question about Acme Payroll, "the last
  // payment" is the $3,000 that came in, and not something paid out. Groceries and coffee together
  // are 144 + 4.50 = 148.50.
  await checkAnswers([
    [
      [
        'How much did I spend from checking and on my Visa in April?',
        /^You spent \$1,866\.99 on Checking and Visa in April 2026/,
      ],
    ],
    [['How much did I pay for costumes in April?', /called "costumes"/]],
    [['How much did I spend at Green Bank?', /^There is no merchant called Green Bank/]],
    [
      [
        'How much did I spend on groceries at Green Basket and Corner Books in April?',
        /^You spent \$144 in Gr/,
      ],
    ],
    [
      [
        'how much did we spend on groceries in April you think',
        /^You spent \$144 on Groceries in April 2026/,
      ],
    ],
    [
      ['What came in in April?', /^\$3,007 came in/],
      ['Of that amount, how much was salary?', /April 2026/],
    ],
    // The newest fee is another one.
    [
      [
        'I got an overdraft fee I think. When was that?',
        /^1 fee with "overdraft" in the name .* \$12 on March 28, 2026/,
      ],
    ],
    // One amount is one row, wherever it stands in the question.
    [['what is this charge on my card for $80?', /^1 transaction on Visa of exactly \$80 .* Corner Books/]],
    [['$80 on my Visa in April', /^1 transaction on Visa of exactly \$80 in April 2026: Corner Books/]],
    [
      ['the three biggest merchants in April', /Hill Street Homes was the largest/],
      ['how much did I spend on them in March?', /^You spent \S+ at Hill Street Homes, .* in March 2026/],
    ],
    [
      ['how much came in from Acme Payroll this year?', /^\$/],
      ['when was the last payment?', /^The newest of .* \$3,000 on May 1, 2026/],
      ['and all of April?', /^\$3,000 came in from Acme Payroll during April 2026/],
    ],
    [['when did Acme Payroll last pay me', /\$3,000 on May 1, 2026/]],
    [['how much went towards my card in April', /^(?!.*car loan)/is]],
    [
      [
        'How did groceries and coffee compare in April?',
        /^You spent \$148\.50 in Groceries and Coffee Shops in April 2026/,
      ],
    ],
  ])
})
