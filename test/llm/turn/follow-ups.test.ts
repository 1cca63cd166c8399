import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { openHousehold } from '../../budget/query/household.ts'
import { converse } from './conversation.ts'

openHousehold()

/** Each message with its answer. */
const conversations: [message: string, answer: string][][] = [
  [
    ['How much did I spend on groceries in April?', 'You spent $144 on Groceries in April 2026.'],
    ['and in March?', 'You spent $143 on Groceries in March 2026.'],
    [
      'without the Visa',
      'Leaving out Visa, you spent $83 on Groceries in March 2026: $143 in all, $60 less.',
    ],
    ['put it back', 'You spent $143 on Groceries in March 2026.'],
    ['how often was I there', '2 transactions in Groceries in March 2026.'],
    [
      'the biggest one',
      'The biggest single transaction in Groceries in March 2026 was Green Basket, $83 on 2026-03-03.',
    ],
    [
      'and the second',
      'The second biggest single transaction in Groceries in March 2026 was Green Basket, $60 on 2026-03-12.',
    ],
    ['list them all', '2 transactions in Groceries in March 2026, $143 in total.'],
  ],
  [
    ['groceries in April', 'You spent $144 on Groceries in April 2026.'],
    [
      'is that more than March?',
      'You spent $144 on Groceries in April 2026. $1 more than March 2026, which was $143.',
    ],
    ['what about coffee', 'You spent $4.50 on Coffee Shops in April 2026.'],
    ['omg that is a lot. and rent?', 'You spent $1,200 on Rent/Mortgage in April 2026.'],
    ['and in march, no wait, february', 'You spent $1,200 on Rent/Mortgage in February 2026.'],
  ],
  [
    ['groceries in April', 'You spent $144 on Groceries in April 2026.'],
    [
      'add coffee',
      'You spent $148.50 in Groceries and Coffee Shops in April 2026. Groceries was the largest of 2 categories at $144.',
    ],
    [
      'which one was higher',
      'You spent $144 in Groceries in April 2026. $139.50 more than Coffee Shops, which was $4.50.',
    ],
    ['in percent?', 'Groceries was $144, Coffee Shops $4.50: 3,100% more.'],
  ],
  // Fees have no category, and a purchase is no fee.
  [
    ['groceries in April', 'You spent $144 on Groceries in April 2026.'],
    ['any refunds?', 'No refunds in Groceries in April 2026.'],
    ['and fees?', 'You paid $3 in fees in April 2026.'],
    ['purchases over $50', '5 transactions over $50 in April 2026, $1,844 in total.'],
    ['only under $100', '6 transactions under $100 in April 2026, $246.99 in total.'],
  ],
  [
    ['How much did I earn in April?', '$3,007 came in during April 2026.'],
    [
      'who paid me',
      '$3,007 came in during April 2026. Acme Payroll was the largest of 2 merchants at $3,000.',
    ],
    ['and March', '$3,000 came in during March 2026, all of it from Acme Payroll.'],
  ],
  [
    [
      'Corner Books by month',
      'You spent $275 at Corner Books across your whole history. May 2026 was the largest of 5 months at $100.',
    ],
    ['which month was the highest', 'May 2026 was the biggest month at Corner Books, $100.'],
    [
      'what did I buy then',
      '1 transaction at Corner Books in May 2026: $100 on 2026-05-15. May 2026 is still running, 20 of 31 days in.',
    ],
  ],
  // A name that is not there is asked about, and the reply completes the follow-up.
  [
    ['Flights in April', 'You spent $420 on Flights in April 2026.'],
    [
      'and Corner Bocks?',
      'Orvel has no category, merchant or account called "Corner Bocks". Did you mean Corner Books?',
    ],
    ['yes', 'You spent $80 at Corner Books in April 2026.'],
    [
      'and Zorblax?',
      'Orvel has no category, merchant or account called "Zorblax". Ask about a category, a merchant or an account by name.',
    ],
    ['coffee', 'You spent $4.50 on Coffee Shops in April 2026.'],
  ],
  // The month behind a thing is that of the thing where the answer holds more months, else that of the question.
  [
    ['How much did I spend this year?', 'You spent $7,524.95 from January 2026 to May 2026.'],
    [
      'without Green Basket in March',
      'Leaving out Green Basket (March 2026), you spent $7,381.95 from January 2026 to May 2026: $7,524.95 in all, $143 less.',
    ],
    [
      'and in April',
      'Green Basket (March 2026) had nothing in that figure, so leaving it out changes nothing: $1,866.99 in April 2026.',
    ],
    [
      'without Green Basket in March',
      'Leaving out Green Basket, you spent $1,266.99 in March 2026: $1,409.99 in all, $143 less.',
    ],
  ],
  // Balances and repeating charges are lists, and a sum is none.
  [
    ['balance of my accounts', 'Net worth $600 across 2 accounts.'],
    ['the biggest', 'Checking: $900. The largest of 2, by amount.'],
    ['next', 'Visa: $300 owed. Number 2 of 2 by amount, after the largest.'],
    ['the first one', 'Checking: $900. Number 1 of 2 by amount.'],
  ],
  [
    ['What repeats?', '3 recurring charges, about $1,525 a month.'],
    ['how many?', '3 recurring charges, about $1,525 a month.'],
    ['groceries in April', 'You spent $144 on Groceries in April 2026.'],
    [
      'next',
      'My last answer was not a ranking, so there is no next one. Ask for the biggest first, for example "the biggest one".',
    ],
  ],
  [
    ['groceries this year', 'You spent $715 on Groceries from January 2026 to May 2026.'],
    ['average', 'Average per transaction, or average per month? per transaction · per month'],
    [
      'per month',
      '$142.50 a month on average on Groceries across 4 months, from January 2026 to April 2026. May 2026 is still running and is left out of the average.',
    ],
  ],
  // What is asked about the row that was told leaves its place in the ranking.
  [
    [
      'What was my biggest purchase in April?',
      'The biggest single transaction in April 2026 was Hill Street Homes, $1,200 on 2026-04-01.',
    ],
    [
      'which card was that?',
      'You spent $1,200 at Hill Street Homes on April 1, 2026, all of it on Checking.',
    ],
    [
      'the next biggest',
      'The second biggest single transaction in April 2026 was Skyline Air, $420 on 2026-04-10.',
    ],
    ['what was it for?', 'You spent $420 at Skyline Air on April 10, 2026, all of it in Travel.'],
    [
      'the one below that',
      'The third biggest single transaction in April 2026 was Green Basket, $84 on 2026-04-03.',
    ],
  ],
  // "Those" are what was told, and no more.
  [
    [
      'Top 2 merchants in April',
      'Hill Street Homes was the largest of 7 merchants in April 2026 at $1,200. The 2 largest add up to $1,620, out of $1,866.99 in all.',
    ],
    [
      'show those transactions',
      '2 transactions at Hill Street Homes and Skyline Air in April 2026, $1,620 in total.',
    ],
  ],
  [
    ['Which month had the highest spending?', 'April 2026 was the biggest month at $1,866.99.'],
    [
      'what did I spend it on?',
      'You spent $1,866.99 in April 2026. Housing was the largest of 6 categories at $1,200.',
    ],
    [
      'are you sure?',
      'Here is how it was worked out, so you can check each part. Spending is what you bought minus what was refunded, category by category, with transfers between your own accounts, income and card or loan payments left out. 8 transactions in April 2026, $1,866.99 in total.',
    ],
  ],
  // A loan that repeats is paid, and no spending.
  [
    ['What are my subscriptions?', '3 recurring charges, about $1,525 a month.'],
    [
      'by category',
      '$7,627.45 went out at Hill Street Homes, Oxbow Auto and Streamly across your whole history. Housing was the largest of 3 categories at $6,000.',
    ],
  ],
  [
    ['How much did I spend in April?', 'You spent $1,866.99 in April 2026.'],
    [
      'use March as the comparison',
      'You spent $1,866.99 in April 2026. $457 more than March 2026, which was $1,409.99.',
    ],
    [
      'with February',
      'You spent $1,866.99 in April 2026. $465 more than February 2026, which was $1,401.99.',
    ],
    ['compared to April', 'Comparing April 2026 with itself. You spent $1,866.99 in April 2026.'],
  ],
  [
    ['Green Basket in April', 'You spent $144 at Green Basket in April 2026.'],
    ['and Corner Books', 'You spent $80 at Corner Books in April 2026.'],
    [
      'and the rest',
      'Leaving out Corner Books and Green Basket, you spent $1,642.99 in April 2026: $1,866.99 in all, $224 less.',
    ],
    [
      'bring back Corner Books',
      'Leaving out Green Basket, you spent $1,722.99 in April 2026: $1,866.99 in all, $144 less.',
    ],
  ],
  [
    ['How much did I spend on the Visa in April?', 'You spent $159.99 on Visa in April 2026.'],
    [
      'the other card',
      'There is only one card account in your ledger, Visa, and the last answer already showed it. Your accounts are Checking, Visa.',
    ],
  ],
  [
    ['Streamly in April', 'You spent $15.49 at Streamly in April 2026.'],
    [
      'what does it cost now?',
      'The newest of 5 transactions at Streamly across your whole history was $15.49 on 2026-05-05.',
    ],
  ],
  [
    ['How often was I at Green Basket in April?', '2 transactions at Green Basket in April 2026.'],
    ['how many trips was that?', '2 transactions at Green Basket in April 2026.'],
    ['the total for those', 'You spent $144 at Green Basket in April 2026.'],
  ],
  [
    ['How much did I spend in April?', 'You spent $1,866.99 in April 2026.'],
    [
      'Nowhere by category',
      'Orvel has no category, merchant or account called "Nowhere". Ask about a category, a merchant or an account by name.',
    ],
  ],
  // What says more than a change is no remark to be passed over.
  [
    ['groceries in April', 'You spent $144 on Groceries in April 2026.'],
    [
      'my sister paid half. so what did I really pay',
      'I did not understand that. Please ask it as a whole question, with what it is about and when: "Largest purchases in May 2026", for example.',
    ],
    ['and coffee?', 'You spent $4.50 on Coffee Shops in April 2026.'],
  ],
]

test('a short follow-up changes the last answer, and nothing that it does not name', async () => {
  for (const told of conversations) {
    const answers = await converse(...told.map(([message]) => message))
    deepEqual(
      told.map(([message], at) => [message, answers[at].text]),
      told,
    )
  }
})
