/*
 * Checks what "why?" answers after different kinds of questions. Each case plays a question and
 * then "why?", matches the text of the second answer, and compares the first rows of its table.
 * The kind of question decides the parts: categories for all spending, transactions for a
 * category, shop or best month, changes for a comparison, and accounts for balances.
 */
import { deepEqual, match } from 'node:assert/strict'
import { test } from 'node:test'
import { openHousehold } from '../../budget/query/household.ts'
import { converse } from '../turn/conversation.ts'

openHousehold()

// The rows can be checked against the text: $84 and $60 make the $144 on groceries, and $1,200 and
// $420 make the $1,620 of the top two shops. In the comparison the last column is April minus
// March, so fees of $3 after $12 give -$9.
test('"why?" tells what a figure is made of, in parts that add up to it', async () => {
  for (const [question, text, ...rows] of [
    [
      'How much did I spend in April?',
      /^Spending is what you bought minus .*\. You spent \$1,866\.99 in April 2026\./,
      ...['Housing | $1,200', 'Travel | $420'],
    ],
    [
      'How much did I spend on groceries in April?',
      /2 transactions in Groceries in April 2026, \$144 in total\.$/,
      ...['Apr 3 | Green Basket | $84', 'Apr 12 | Green Basket | $60'],
    ],
    [
      'Which month did I spend the most in?',
      /^8 transactions in April 2026, \$1,866\.99 in total\.$/,
      ...['Apr 1 | Hill Street Homes | $1,200', 'Apr 10 | Skyline Air | $420'],
    ],
    [
      'Top 2 shops in April',
      /2 transactions at Hill Street Homes and Skyline Air in April 2026, \$1,620 in total\.$/,
      ...['Apr 1 | Hill Street Homes | $1,200', 'Apr 10 | Skyline Air | $420'],
    ],
    [
      'How much did I spend in April compared with March?',
      /\$1,866\.99 in April 2026\. .* This is what changed:$/,
      ...['Travel | $420 | $0 | +$420', 'Shopping | $80 | $35 | +$45', 'Fees & Charges | $3 | $12 | -$9'],
    ],
    ['What are my balances?', /^A balance is made of the accounts/, 'Checking | $900', 'Visa | $300 owed'],
    ['What came in in April?', /^Money in is every deposit/, 'Acme Payroll | $3,000'],
  ] as [string, RegExp, ...string[]][]) {
    // The first answer is skipped, as it only gives "why?" something to explain.
    const [, why] = await converse(question, 'why?')
    match(why.text, text, question)
    // The first two lines of the table are its header and the rule below it, and trimming first
    // keeps a leading blank line from shifting them. Only as many rows as the case lists are
    // compared, so the table may go on after them.
    deepEqual(
      why.tables
        .trim()
        .split('\n')
        .slice(2, 2 + rows.length),
      rows.map((row) => `| ${row} |`),
      question,
    )
  }
})
