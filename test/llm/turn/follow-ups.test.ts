/*
 * Holds whole conversations against the exact wording of their answers, to pin down what a short
 * follow-up keeps from the answer before it and what it changes. The messages of a conversation go
 * to converse together, and the answers come back in the same order, each with its prose in text
 * and its rows in tables. The large table of conversations is compared by prose, and a separate
 * test looks at the rows to check sorting. All tests share one ledger, and the last test adds rows
 * to it, so it has to stay behind the others.
 */
import { deepEqual, equal, match } from 'node:assert/strict'
import { test } from 'node:test'
import { storeRow } from '../../budget/figures/stored-rows.ts'
import { openHousehold } from '../../budget/query/household.ts'
import { converse } from './conversation.ts'

// Opened at module load, before a test can ask anything. The expected amounts depend on one
// another, so changing one ledger row shifts many answers. April 2026 is the month used most, and
// its $1,866.99 is made up of Hill Street Homes $1,200, Skyline Air $420, Green Basket $144,
// Corner Books $80, Streamly $15.49, Cafe Nero $4.50 and First Bank $3. The same total splits into
// $159.99 on Visa and $1,707 on Checking. The $310 of loan and card payments is money out but not
// spending, which is how $2,176.99 went out in that month.
openHousehold()

/** Each message with its answer. */
const conversations: [message: string, answer: string][][] = [
  [
    ['How much did I spend on groceries in April?', 'You spent $144 on Groceries in April 2026.'],
    ['and in March?', 'You spent $143 on Groceries in March 2026.'],
    ['April instead of March', 'You spent $144 on Groceries in April 2026.'],
    ['instead of April, March', 'You spent $143 on Groceries in March 2026.'],
    [
      'without the Visa',
      'Leaving out Visa, you spent $83 on Groceries in March 2026: $143 in all, $60 less.',
    ],
    ['put it back', 'You spent $143 on Groceries in March 2026.'],
    ['how often was I there', '2 transactions in Groceries in March 2026.'],
    [
      'the biggest one',
      'The biggest single transaction in Groceries in March 2026 was Green Basket, $83 on March 3, 2026.',
    ],
    [
      'and the second',
      'The second biggest single transaction in Groceries in March 2026 was Green Basket, $60 on March 12, 2026.',
    ],
    ['list them all', '2 transactions in Groceries in March 2026, $143 in total.'],
  ],
  // What came in and what went out have no sum.
  [
    ['show my transactions in April', '11 transactions in April 2026: $2,176.99 out, $3,007 in.'],
    ['by category', 'You spent $1,866.99 in April 2026. Housing was the largest of 6 categories at $1,200.'],
    ['average', '$233.37 per transaction on average in April 2026: $1,866.99 across 8 transactions.'],
  ],
  [
    ['What came in in April?', '$3,007 came in during April 2026.'],
    ['average per deposit', '$1,503.50 per deposit on average in April 2026: $3,007 across 2 deposits.'],
  ],
  [
    ['How much did I spend in April?', 'You spent $1,866.99 in April 2026.'],
    ['and in total?', 'You spent $7,524.95 across your whole history.'],
  ],
  // A habit is none of the day that was told, and no month is made of one charge.
  [
    ['groceries on May 12', 'You spent $60 on Groceries on May 12, 2026.'],
    [
      'where do I buy most of my groceries?',
      'Green Basket was the biggest merchant in Groceries in May 2026 at $145 in 2 charges.',
    ],
  ],
  [
    [
      'What was the $60 charge at Green Basket?',
      '5 transactions at Green Basket of exactly $60 across your whole history: $300 out, $0 in.',
    ],
    [
      'how much do I spend there in a normal month?',
      '$142.50 a month on average at Green Basket across 4 months, from January 2026 to April 2026. May 2026 is still running and is left out of the average.',
    ],
  ],
  [
    [
      'groceries this month',
      'You spent $145 on Groceries in May 2026. May 2026 is still running, 20 of 31 days in.',
    ],
    ['and the month past', 'You spent $144 on Groceries in April 2026.'],
    [
      'So the net for the month?',
      '$830.01 more came in than went out during April 2026: $3,007 in, $2,176.99 out. Money out is $310 more than spending, which is loan and card payments.',
    ],
  ],
  [
    ['groceries in April', 'You spent $144 on Groceries in April 2026.'],
    [
      'is that more than March?',
      'You spent $144 on Groceries in April 2026. $1 more than March 2026, which was $143.',
    ],
    // What is asked of one thing is asked of the next.
    ['what about coffee', 'You spent $4.50 on Coffee Shops in April 2026. About the same as March 2026.'],
    [
      'omg that is a lot. and rent?',
      'You spent $1,200 on Rent/Mortgage in April 2026. About the same as March 2026.',
    ],
    [
      'and in march, no wait, february',
      'You spent $1,200 on Rent/Mortgage in February 2026. About the same as January 2026.',
    ],
  ],
  [
    ['groceries in April', 'You spent $144 on Groceries in April 2026.'],
    [
      'how does that compare with the month preceding it?',
      'You spent $144 on Groceries in April 2026. $1 more than March 2026, which was $143.',
    ],
  ],
  [
    ['groceries in April', 'You spent $144 on Groceries in April 2026.'],
    [
      'and the April before that?',
      'Nothing is imported for April 2025. The ledger covers January 2026 to May 2026.',
    ],
  ],
  [
    ['groceries on May 2', 'No Groceries spending on May 2, 2026.'],
    [
      'what do I normally pay there?',
      '$71.50 per transaction on average on Groceries across your whole history: $715 across 10 transactions.',
    ],
  ],
  [
    ['groceries in April', 'You spent $144 on Groceries in April 2026.'],
    [
      'how much of the budget is left now?',
      'No targets are set for May 2026, so there is nothing to be over or under. You spent $1,464.99.',
    ],
  ],
  [
    ['groceries in April', 'You spent $144 on Groceries in April 2026.'],
    [
      'add coffee',
      'You spent $148.50 in Groceries and Coffee Shops in April 2026. Groceries was the largest of 2 categories at $144.',
    ],
    [
      'which one was higher',
      'You spent $144 on Groceries in April 2026. $139.50 more than Coffee Shops, which was $4.50.',
    ],
    ['in percent?', 'Groceries was $144, Coffee Shops $4.50: 3,100% more.'],
  ],
  // "Them" is who paid, and a question of its own is about no card that was told.
  [
    [
      'What did Acme Payroll pay me this year?',
      '$15,000 came in from Acme Payroll from January 2026 to May 2026.',
    ],
    ['how much did I make from them in April', '$3,000 came in from Acme Payroll during April 2026.'],
    [
      'what was my biggest purchase on my Visa in May',
      'The biggest single transaction on Visa in May 2026 was Corner Books, $100 on May 15, 2026.',
    ],
    ['Groceries, how much in April?', 'You spent $144 on Groceries in April 2026.'],
  ],
  // What comes to a figure is added to it, and what it has in it already is told as a part.
  [
    ['groceries in April', 'You spent $144 on Groceries in April 2026.'],
    [
      'plus Hill Street Homes',
      'Together $1,344 in April 2026: $1,200 (Hill Street Homes) and $144 (Groceries).',
    ],
    [
      'add coffee to that',
      'Together $1,348.50 in April 2026: $4.50 (Coffee Shops), $1,200 (Hill Street Homes) and $144 (Groceries).',
    ],
    ['what did I spend in April', 'You spent $1,866.99 in April 2026.'],
    ['and with the rent?', '$1,200 of the $1,866.99 of spending in April 2026 is in Rent/Mortgage: 64.3%.'],
    ['and in March?', 'You spent $1,409.99 in March 2026.'],
  ],
  // What is not counted is no correction.
  [
    ['How much did I spend in April?', 'You spent $1,866.99 in April 2026.'],
    [
      'the biggest purchase, not counting rent',
      'The biggest single transaction leaving out Rent/Mortgage in April 2026 was Skyline Air, $420 on April 10, 2026.',
    ],
  ],
  // What is asked of the dearest shop is no question about all of them.
  [
    [
      'Which shop did I spend the most at in April?',
      'Hill Street Homes was the biggest merchant in April 2026 at $1,200.',
    ],
    ['how many times?', '1 transaction at Hill Street Homes in April 2026.'],
  ],
  // What came back is neither a purchase nor the last visit, and coffee is no refund.
  [
    [
      'When was I last at Corner Books in March?',
      'The latest charge at Corner Books in March 2026 was $60 on March 15, 2026.',
    ],
    ['did I return anything there?', '1 refund at Corner Books in March 2026: $25 on March 20, 2026.'],
    [
      'what was the most I ever spent there?',
      'The biggest single transaction at Corner Books across your whole history was $100 on May 15, 2026.',
    ],
  ],
  [
    ['refunds in March', '1 refund in March 2026: Corner Books, $25 on March 20, 2026.'],
    [
      'is that more than coffee?',
      '1 refund in March 2026: Corner Books, $25 on March 20, 2026. $20.50 more than Spending · Coffee Shops, which was $4.50.',
    ],
  ],
  // An amount a day stays one, for another thing and another month.
  [
    [
      'How much did I spend a day in April?',
      '$62.23 a day on average, over 30 days. You spent $1,866.99 in April 2026.',
    ],
    [
      'and only on groceries',
      '$4.80 a day on average, over 30 days. You spent $144 on Groceries in April 2026.',
    ],
    ['and in March', '$4.61 a day on average, over 31 days. You spent $143 on Groceries in March 2026.'],
    ['how many times?', '2 transactions in Groceries in March 2026.'],
  ],
  [
    ['How much did I earn in April?', '$3,007 came in during April 2026.'],
    [
      'what did I spend it on?',
      'You spent $1,866.99 in April 2026. Housing was the largest of 6 categories at $1,200.',
    ],
    ['what was the biggest part of that?', 'Housing was the biggest category in April 2026 at $1,200.'],
    [
      'Green Basket vs Corner Books',
      'You spent $224 at Green Basket and Corner Books in April 2026. Green Basket was the largest of 2 merchants at $144.',
    ],
    [
      'where did I go the most?',
      'Green Basket had the most transactions at Green Basket and Corner Books in April 2026 at 2.',
    ],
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
      '1 transaction at Corner Books in May 2026: $100 on May 15, 2026. May 2026 is still running, 20 of 31 days in.',
    ],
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
  // A category is none of its own parts, and a list by month stays one.
  [
    ['groceries in April', 'You spent $144 on Groceries in April 2026.'],
    ['top category that month', 'Housing was the biggest category in April 2026 at $1,200.'],
  ],
  [
    [
      'money out by month this year',
      '$9,074.95 went out from January 2026 to May 2026. April 2026 was the largest of 5 months at $2,176.99.',
    ],
    [
      'and the same for what came in',
      '$15,007 came in from January 2026 to May 2026. April 2026 was the largest of 5 months at $3,007.',
    ],
  ],
  // Rent is not bought.
  [
    [
      'What was the most expensive thing I bought in April?',
      'The biggest single transaction leaving out Rent/Mortgage in April 2026 was Skyline Air, $420 on April 10, 2026.',
    ],
    ['which card was that?', 'You spent $420 at Skyline Air on April 10, 2026, all of it on Checking.'],
  ],
  // What is asked about the row that was told leaves its place in the ranking.
  [
    [
      'What was my biggest purchase in April?',
      'The biggest single transaction in April 2026 was Hill Street Homes, $1,200 on April 1, 2026.',
    ],
    [
      'which card was that?',
      'You spent $1,200 at Hill Street Homes on April 1, 2026, all of it on Checking.',
    ],
    [
      'the next biggest',
      'The second biggest single transaction in April 2026 was Skyline Air, $420 on April 10, 2026.',
    ],
    ['what was it for?', 'You spent $420 at Skyline Air on April 10, 2026, all of it in Travel.'],
    [
      'the one below that',
      'The third biggest single transaction in April 2026 was Green Basket, $84 on April 3, 2026.',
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
    [
      'run it again',
      'Here is how it was worked out, so you can check each part. Spending is what you bought minus what was refunded, category by category, with transfers between your own accounts, income and card or loan payments left out. 8 transactions in April 2026, $1,866.99 in total.',
    ],
  ],
  // A loan that repeats is paid, and no spending.
  [
    ['What are my recurring charges?', '3 recurring charges, about $1,525 a month.'],
    [
      'by category',
      '$7,627.45 went out at Hill Street Homes, Oxbow Auto and Streamly across your whole history. Housing was the largest of 3 categories at $6,000.',
    ],
  ],
  [
    ['How much did I spend in April?', 'You spent $1,866.99 in April 2026.'],
    [
      'compared to March',
      'You spent $1,866.99 in April 2026. $457 more than March 2026, which was $1,409.99.',
    ],
    [
      'with February',
      'You spent $1,866.99 in April 2026. $465 more than February 2026, which was $1,401.99.',
    ],
    ['without the comparison', 'You spent $1,866.99 in April 2026.'],
  ],
  [
    ['How much did I spend on groceries in April?', 'You spent $144 on Groceries in April 2026.'],
    ['and for everything?', 'You spent $1,866.99 in April 2026.'],
  ],
  [
    ['Green Basket in April', 'You spent $144 at Green Basket in April 2026.'],
    ["ok and what's in checking", 'Checking: $900.'],
  ],
  // One shop ranks among the others.
  [
    ['Green Basket in April', 'You spent $144 at Green Basket in April 2026.'],
    [
      'which shop got the most money from me?',
      'Hill Street Homes was the biggest merchant in April 2026 at $1,200.',
    ],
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
    ['How often was I at Green Basket in April?', '2 transactions at Green Basket in April 2026.'],
    ['how many trips was that?', '2 transactions at Green Basket in April 2026.'],
  ],
  // What says more than a change is no remark to be passed over.
  [
    ['groceries in April', 'You spent $144 on Groceries in April 2026.'],
    [
      'my sister paid half. so what did I really pay',
      'I did not understand that. Please ask it as a whole question, with what it is about and when: "Largest purchases in May 2026", for example.',
    ],
  ],
  // "Why less?" sets the two months that were told against each other, whatever lies between them.
  [
    ['groceries in April', 'You spent $144 on Groceries in April 2026.'],
    ['and in February', 'You spent $142 on Groceries in February 2026.'],
    [
      'why less?',
      'You spent $142 on Groceries in February 2026. $2 less than April 2026, which was $144. This is what changed:',
    ],
  ],
  [
    ['Green Basket in March', 'You spent $143 at Green Basket in March 2026.'],
    ['and in April', 'You spent $144 at Green Basket in April 2026.'],
    [
      'did it go up',
      'You spent $144 at Green Basket in April 2026. $1 more than March 2026, which was $143.',
    ],
  ],
  // What is left of the shops of a category lies within it, counted as they were.
  [
    ['food in April', 'You spent $148.50 on Food & Dining in April 2026.'],
    ['how many were Green Basket', '2 transactions at Green Basket in April 2026.'],
    [
      'and the others',
      '1 transaction in Food & Dining leaving out Green Basket in April 2026. 3 in all, 2 left out.',
    ],
  ],
  // The same two, though others were bigger in that month.
  [
    [
      'top 2 merchants in March',
      'Hill Street Homes was the largest of 6 merchants in March 2026 at $1,200. The 2 largest add up to $1,343, out of $1,409.99 in all.',
    ],
    [
      'those two merchants in April',
      'You spent $1,344 at Hill Street Homes and Green Basket in April 2026. Hill Street Homes was the largest of 2 merchants at $1,200.',
    ],
  ],
  // The dearest month, and not the whole list that it was picked from.
  [
    ['which month was the most expensive this year', 'April 2026 was the biggest month at $1,866.99.'],
    ['on what', 'You spent $1,866.99 in April 2026. Housing was the largest of 6 categories at $1,200.'],
  ],
  [
    ['which month was the most expensive this year', 'April 2026 was the biggest month at $1,866.99.'],
    ['what did I spend at Green Basket then', 'You spent $144 at Green Basket in April 2026.'],
  ],
  // Whoever asks for the months wants no list of purchases.
  [
    ['Green Basket in March', 'You spent $143 at Green Basket in March 2026.'],
    [
      'how did you get that by month',
      'You spent $715 at Green Basket across your whole history. May 2026 was the largest of 5 months at $145.',
    ],
  ],
  // "Both" is no single one.
  [
    [
      'Corner Books this year',
      'You spent $275 at Corner Books from January 2026 to May 2026. Purchases came to $300; $25 came back as refunds.',
    ],
    [
      'both since January',
      'There are not enough figures before this to work with. Ask for one against the other, for example "restaurants in April against March".',
    ],
  ],
  [
    ['spending this month', 'You spent $1,464.99 in May 2026. May 2026 is still running, 20 of 31 days in.'],
    [
      'compared to the same time last month',
      'You spent $1,464.99 in May 2026. $399 less than April 1 to 20, 2026, which was $1,863.99. May 2026 is still running, 20 of 31 days in.',
    ],
  ],
  // Who only pays has paid, whatever was asked before.
  [
    ['Acme Payroll in April', '$3,000 came in from Acme Payroll during April 2026.'],
    ['and Green Basket?', 'You spent $144 at Green Basket in April 2026.'],
    [
      'is Acme Payroll more than that?',
      '$3,000 came in from Acme Payroll during April 2026. $2,856 more than Spending · Green Basket, which was $144.',
    ],
  ],
  // What is left of the pay is neither the pay nor the plan.
  [
    [
      'In March, what was left after rent?',
      '$1,800 is left. $3,000 came in as salary during March 2026. You spent $1,200 on Rent/Mortgage in March 2026.',
    ],
  ],
  [
    ['How much did I earn in April?', '$3,007 came in during April 2026.'],
    [
      'what is left after rent?',
      '$1,807 is left. $3,007 came in during April 2026. You spent $1,200 on Rent/Mortgage in April 2026.',
    ],
    ['and coffee', 'You spent $4.50 on Coffee Shops in April 2026.'],
  ],
  [
    ['How much did I earn in April?', '$3,007 came in during April 2026.'],
    [
      'and how much was left then?',
      '$830.01 more came in than went out during April 2026: $3,007 in, $2,176.99 out. Money out is $310 more than spending, which is loan and card payments.',
    ],
  ],
  // Behind one paycheck "spend" is no single purchase.
  [
    [
      'Did my paycheck come in?',
      'The newest of 5 paychecks across your whole history was Acme Payroll, $3,000 on May 1, 2026.',
    ],
    [
      'how much did I spend since then?',
      'You spent $1,464.99 in May 2026. May 2026 is still running, 20 of 31 days in.',
    ],
  ],
  [
    ['How much did I spend on the Visa in April?', 'You spent $159.99 on Visa in April 2026.'],
    ['I mean how much do I have in checking now', 'Checking: $900.'],
  ],
  [
    ['Green Basket in April', 'You spent $144 at Green Basket in April 2026.'],
    ['and Cafe Nero', 'You spent $4.50 at Cafe Nero in April 2026.'],
    [
      'where did I pay less per time',
      '$4.50 per transaction on average at Cafe Nero in April 2026: $4.50 across 1 transaction. $67.50 less than Green Basket, which was $72.',
    ],
    ['rent', 'You spent $1,200 on Rent/Mortgage in April 2026, all of it at Hill Street Homes.'],
    [
      'is it always the same?',
      'Hill Street Homes has not changed: it has been $1,200 a month since January 1, 2026, its first charge in your ledger.',
    ],
    [
      'when is it due',
      'Hill Street Homes is due around June 1, 2026: $1,200 a month, last charged on May 1, 2026.',
    ],
  ],
  [
    ['Green Basket this year', 'You spent $715 at Green Basket from January 2026 to May 2026.'],
    [
      'only over $70',
      '5 transactions at Green Basket over $70 from January 2026 to May 2026, $415 in total.',
    ],
    [
      'total',
      'You spent $415 at Green Basket from January 2026 to May 2026, counting only amounts over $70.',
    ],
    [
      'without the biggest',
      'Leaving out Green Basket (May 3, 2026), you spent $330 at Green Basket from January 2026 to May 2026, counting only amounts over $70: $415 in all, $85 less.',
    ],
  ],
  [
    [
      'Acme Payroll per month',
      '$3,000 a month of money in on average at Acme Payroll across 4 months, from January 2026 to April 2026. May 2026 is still running and is left out of the average.',
    ],
  ],
  // Another thing on a day of its own asks anew, whatever year was told.
  [
    [
      'groceries in 2025',
      'No Groceries spending from January 2025 to December 2025. The ledger covers January 2026 to May 2026.',
    ],
    ['and what were the flights on April 10', 'You spent $420 on Flights on April 10, 2026.'],
    [
      'what was the 420 dollar charge',
      '1 transaction of exactly $420 across your whole history: Skyline Air, -$420 on April 10, 2026.',
    ],
  ],
  // What cost most is not what was bought most often, and a part of the dearest category is not its dearest part.
  [
    ['how many purchases in April', '8 transactions in April 2026.'],
    ['by merchant', '8 transactions in April 2026, at 7 merchants.'],
    ['the most expensive', 'Hill Street Homes was the biggest merchant in April 2026 at $1,200.'],
  ],
  [
    ['which category cost the most in April', 'Housing was the biggest category in April 2026 at $1,200.'],
    ['how much of it was rent', 'You spent $1,200 on Rent/Mortgage in April 2026.'],
  ],
  // Before the last purchase came another one, and not what was brought back since.
  [
    [
      'When was I last at Corner Books?',
      'The latest charge at Corner Books was $100 on May 15, 2026. That is the most recent charge in your ledger, not a confirmation of what the next one will be.',
    ],
    ['and the time before?', 'The second latest charge at Corner Books was $80 on April 15, 2026.'],
    ['and before that', 'The third latest charge at Corner Books was $60 on March 15, 2026.'],
    ['before that?', 'The fourth latest charge at Corner Books was $40 on February 15, 2026.'],
    [
      'show them all',
      '6 transactions at Corner Books across your whole history, $275 in total. Purchases came to $300; $25 came back as refunds.',
    ],
  ],
  // "By how much" goes on from the two times, "together" from the two things.
  [
    [
      'Did I spend more on groceries in April than in March?',
      'You spent $144 on Groceries in April 2026. $1 more than March 2026, which was $143.',
    ],
    [
      'and at Corner Books?',
      'You spent $80 at Corner Books in April 2026. $45 more than March 2026, which was $35.',
    ],
    ['by how much?', 'You spent $80 at Corner Books in April 2026. $45 more than March 2026, which was $35.'],
  ],
  // The salary is a part of what came in, and not the newest paycheck.
  [
    ['How much did I earn in April?', '$3,007 came in during April 2026.'],
    ['how much was salary', '$3,000 came in as salary during April 2026.'],
  ],
  [
    [
      'what was my second biggest category this year',
      'Food & Dining was the second biggest category from January 2026 to May 2026 at $737.50 in 15 charges. The largest category inside it was Groceries, $715.',
    ],
    [
      'how much is that a month',
      '$147 a month on average on Food & Dining across 4 months, from January 2026 to April 2026. May 2026 is still running and is left out of the average.',
    ],
  ],
  [
    [
      'groceries and coffee in April',
      'You spent $148.50 in Groceries and Coffee Shops in April 2026. Groceries was the largest of 2 categories at $144.',
    ],
    [
      'what percent of my income is that',
      'Groceries and Coffee Shops took $148.50 of the $3,007 that came in in April 2026: 4.9%.',
    ],
  ],
  // What is left out first must not become what the question is about.
  [
    [
      'if I ignore rent, what did I spend in April?',
      'Leaving out Rent/Mortgage, you spent $666.99 in April 2026: $1,866.99 in all, $1,200 less.',
    ],
  ],
  [
    [
      'did I spend more on groceries than on coffee in April?',
      'You spent $148.50 in Groceries and Coffee Shops in April 2026. Groceries was the largest of 2 categories at $144.',
    ],
    [
      'spending on my Visa vs Checking in April',
      'You spent $1,866.99 on Visa and Checking in April 2026. Checking was the largest of 2 accounts at $1,707.',
    ],
  ],
  [
    [
      'Corner Books in March',
      'You spent $35 at Corner Books in March 2026. Purchases came to $60; $25 came back as refunds.',
    ],
    [
      'without refunds',
      'Leaving out refunds, you spent $60 at Corner Books in March 2026: $35 with them, $25 more, because those rows are refunds.',
    ],
    ['only the refunds', '1 refund at Corner Books in March 2026: $25 on March 20, 2026.'],
  ],
  // The average of the biggest is not that of all, and no worksheet tells it.
  [
    [
      'my 3 biggest purchases in April',
      'The 3 largest of 8 transactions in April 2026 add up to $1,704, out of $1,866.99 in all.',
    ],
    [
      'the average',
      'My last answer showed a part of its list, and I can only order, rank or average the whole of it. Ask for the whole list first, for example "show all purchases in September 2026".',
    ],
  ],
  // Both kinds that were told are asked of the other month.
  [
    [
      'fees and refunds in March',
      'You paid $12 in fees in March 2026. 1 refund in March 2026: Corner Books, $25 on March 20, 2026.',
    ],
    ['and in April?', 'You paid $3 in fees in April 2026. No refunds in April 2026.'],
  ],
  [
    [
      'How many fees did I pay this year, and how much in total?',
      '2 fees from January 2026 to May 2026. You paid $15 in fees from January 2026 to May 2026.',
    ],
  ],
  [
    ['What do I owe on the Visa?', 'Visa: $300 owed.'],
    ['when did I last pay it', 'No card payments on Visa across your whole history.'],
  ],
  // Only a month is set against an average month.
  [
    ['spending from February to March', 'You spent $2,811.98 from February 2026 to March 2026.'],
    [
      'is that more than usual?',
      '$1,405.99 a month on average across 2 months, from February 2026 to March 2026. $25 more than January 2026, the only earlier month, when it was $1,380.99.',
    ],
  ],
  [
    ['spending last week', 'You spent $160 from May 11 to 17, 2026.'],
    [
      'is that more than usual?',
      'You spent $160 from May 11 to 17, 2026. Your average is that of a month, and May 11 to 17, 2026 is not one, so I do not set them against each other.',
    ],
  ],
  [
    ['what did I get paid in April?', '$3,000 came in as pay during April 2026.'],
    ['how much of it went to groceries?', 'You spent $144 on Groceries in April 2026.'],
  ],
  [
    ['income in April', '$3,007 came in during April 2026.'],
    [
      'less rent',
      '$1,807 is left. $3,007 came in during April 2026. You spent $1,200 on Rent/Mortgage in April 2026.',
    ],
  ],
  [
    ['Green Basket in April', 'You spent $144 at Green Basket in April 2026.'],
    ['how often was I there?', '2 transactions at Green Basket in April 2026.'],
    [
      'how much each?',
      '$72 per transaction on average at Green Basket in April 2026: $144 across 2 transactions.',
    ],
  ],
  [
    [
      'why was groceries over in March?',
      'You spent $143 on Groceries in March 2026, all of it at Green Basket.',
    ],
  ],
  [
    [
      'Average purchase at Green Basket vs Corner Books in May',
      '$100 per transaction on average at Corner Books in May 2026: $100 across 1 transaction. $27.50 more than Green Basket, which was $72.50.',
    ],
    [
      'and in April?',
      '$80 per transaction on average at Corner Books in April 2026: $80 across 1 transaction. $8 more than Green Basket, which was $72.',
    ],
  ],
  // Behind a list of shops "that" is the first one, and no single payment there.
  [
    [
      'top 3 shops in April',
      'Hill Street Homes was the largest of 7 merchants in April 2026 at $1,200. The 3 largest add up to $1,764, out of $1,866.99 in all.',
    ],
    [
      'without that',
      'Skyline Air was the largest of 6 merchants leaving out Hill Street Homes in April 2026 at $420. The 3 largest add up to $644, out of $666.99 in all.',
    ],
    [
      'and without the second one',
      'Skyline Air was the largest of 5 merchants leaving out Hill Street Homes and Green Basket in April 2026 at $420. The 3 largest add up to $515.49, out of $522.99 in all.',
    ],
  ],
  // Behind months an amount is set to months, and to no single purchases.
  [
    [
      'groceries by month',
      'You spent $715 on Groceries across your whole history. May 2026 was the largest of 5 months at $145.',
    ],
    [
      'only those over $142',
      'You spent $432 on Groceries in March 2026, April 2026 and May 2026. May 2026 was the largest of 3 months at $145.',
    ],
  ],
  // "That" is the shop of the purchase, and the third shop of April in any month.
  [
    [
      'the biggest purchase in April',
      'The biggest single transaction in April 2026 was Hill Street Homes, $1,200 on April 1, 2026.',
    ],
    ['how often do I pay that?', '5 transactions at Hill Street Homes across your whole history.'],
  ],
  [
    [
      'what did I spend by merchant in April',
      'You spent $1,866.99 in April 2026. Hill Street Homes was the largest of 7 merchants at $1,200.',
    ],
    [
      'the third one',
      'Green Basket came to $144 in April 2026, out of $1,866.99 in all. Row 3 of 7, in the order listed (by amount, largest first).',
    ],
    ['what was that in March?', 'You spent $143 at Green Basket in March 2026.'],
  ],
  [
    ['groceries in March', 'You spent $143 on Groceries in March 2026.'],
    ['and in April', 'You spent $144 on Groceries in April 2026.'],
    [
      'the average of both',
      '$143.50 a month on average on Groceries across 2 months, from March 2026 to April 2026.',
    ],
  ],
  [
    [
      'did my paycheck come in',
      'The newest of 5 paychecks across your whole history was Acme Payroll, $3,000 on May 1, 2026.',
    ],
    [
      'and the one before',
      '1 of 5 paychecks across your whole history was Acme Payroll, $3,000 on April 1, 2026. Row 2 of 5, in the order listed (by date, newest first).',
    ],
  ],
  [
    ['loan payments this year', 'You paid $1,550 in loan payments from January 2026 to May 2026.'],
    ['and groceries?', 'You spent $715 on Groceries from January 2026 to May 2026.'],
  ],
  [
    ['how much did I put on my Visa in April', 'You spent $159.99 on Visa in April 2026.'],
    [
      "what's the limit on it",
      'No limit is entered for Visa, so there is no telling how much is left to spend: $300 is owed on Visa. You can add the limit on the Habits screen.',
    ],
  ],
  [
    ['groceries in April', 'You spent $144 on Groceries in April 2026.'],
    [
      'how much more than coffee',
      'You spent $144 on Groceries in April 2026. $139.50 more than Coffee Shops, which was $4.50.',
    ],
    [
      'and compared to rent',
      'You spent $144 on Groceries in April 2026. $1,056 less than Rent/Mortgage, which was $1,200.',
    ],
  ],
  // Of the few that were listed, the cheapest is one of them.
  [
    [
      'my last 3 purchases',
      'The 3 newest of 34 transactions across your whole history add up to $164.50, out of $7,524.95 in all.',
    ],
    [
      'which was the cheapest',
      '1 of 34 transactions across your whole history was Cafe Nero, $4.50 on May 9, 2026. Row 3 of 34, in the order listed (by date, newest first).',
    ],
  ],
  [
    ['Groceries on May 3', 'You spent $85 on Groceries on May 3, 2026.'],
    [
      'When was Corner Books?',
      'No transactions from Corner Books on May 3, 2026. 6 transactions at Corner Books across your whole history, $275 in total. Purchases came to $300; $25 came back as refunds.',
    ],
    [
      'How much was it?',
      'You spent $275 at Corner Books across your whole history. Purchases came to $300; $25 came back as refunds.',
    ],
  ],
  [
    [
      'What was my salary in May?',
      '$3,000 came in as salary during May 2026. May 2026 is still running, 20 of 31 days in.',
    ],
    ['Which was the most expensive month this year?', 'April 2026 was the biggest month at $1,866.99.'],
  ],
  [
    [
      'what did i save each month this year',
      '$5,932.05 more came in than went out from January 2026 to May 2026. In no whole month did more go out than come in.',
    ],
    ['which month was the best', 'January 2026 was the biggest month at $1,309.01 net.'],
    [
      'and the worst',
      'April 2026 was the smallest month at $830.01 net. May 2026 is still running and is left out.',
    ],
  ],
  [
    [
      'what subscriptions do i have',
      '1 subscription, Streamly, about $15 a month. Not counted: 2 bills like rent, loans, insurance and utilities, about $1,510 a month.',
    ],
    ['and what are my bills', '3 recurring charges, about $1,525 a month.'],
    ['how much is that a month', '3 recurring charges, about $1,525 a month.'],
    [
      'which one is the most expensive',
      '1 recurring charge, Hill Street Homes, about $1,200 a month. The largest of 3, by amount.',
    ],
    [
      'how much do they cost a year',
      '3 recurring charges, about $1,525 a month. That is about $18,306 a year at that rate.',
    ],
  ],
  [
    [
      'how much did i spend vs how much i made in april',
      '$830.01 more came in than went out during April 2026: $3,007 in, $2,176.99 out. Money out is $310 more than spending, which is loan and card payments.',
    ],
    [
      'on average',
      '$1,176.76 a month net on average across 4 months, from January 2026 to April 2026. May 2026 is still running and is left out of the average.',
    ],
  ],
  [
    ['how much did i spend on my visa in april', 'You spent $159.99 on Visa in April 2026.'],
    ['how much interest did that card cost me', 'No interest charges on Visa in April 2026.'],
  ],
  [
    ['groceries in April', 'You spent $144 on Groceries in April 2026.'],
    [
      'what is it normally',
      '$142.50 a month on average on Groceries across 4 months, from January 2026 to April 2026. May 2026 is still running and is left out of the average.',
    ],
  ],
  [
    ['what was my most expensive month', 'April 2026 was the biggest month at $1,866.99.'],
    [
      'and the cheapest one',
      'January 2026 was the smallest month at $1,380.99. May 2026 is still running and is left out.',
    ],
    [
      'whats the difference',
      'You spent $1,380.99 in January 2026. $486 less than April 2026, which was $1,866.99.',
    ],
  ],
  [
    ['coffee in April', 'You spent $4.50 on Coffee Shops in April 2026.'],
    ['and in March', 'You spent $4.50 on Coffee Shops in March 2026.'],
    [
      'whats the average of those',
      '$4.50 a month on average on Coffee Shops across 2 months, from March 2026 to April 2026.',
    ],
  ],
  [
    [
      'what was my biggest purchase in April',
      'The biggest single transaction in April 2026 was Hill Street Homes, $1,200 on April 1, 2026.',
    ],
    [
      'how much of my income is that',
      'Hill Street Homes took $1,200 of the $3,007 that came in in April 2026: 39.9%.',
    ],
  ],
  [
    ['what was my most expensive month', 'April 2026 was the biggest month at $1,866.99.'],
    [
      'what if i cut it in half',
      'Your spending was $1,866.99 in April 2026. 50% less is $933.49, $933.50 less a month at that level. Arithmetic on your figure, not a recommendation.',
    ],
  ],
  [
    [
      'did i get my paycheck yet',
      'The newest of 5 paychecks across your whole history was Acme Payroll, $3,000 on May 1, 2026.',
    ],
  ],
  [
    ['what did i spend this week', 'Nothing recorded from May 18 to 20, 2026.'],
    [
      'did i pay the rent',
      'You spent $1,200 on Rent/Mortgage in May 2026. May 2026 is still running, 20 of 31 days in.',
    ],
  ],
  [
    ['what are my cards at', 'Visa: $300 owed.'],
    ['did i pay any interest on it this year', 'No interest charges on Visa from January 2026 to May 2026.'],
  ],
  [
    [
      'which month did we earn the least this year',
      'January 2026 was the smallest month at $3,000 of money in. The same as February 2026 and March 2026. May 2026 is still running and is left out.',
    ],
    ['and what did we spend in that month', 'You spent $1,380.99 in January 2026.'],
  ],
  [
    ['How much at Green Basket in April?', 'You spent $144 at Green Basket in April 2026.'],
    ['how many times in total?', '2 transactions at Green Basket in April 2026.'],
  ],
  [
    [
      'How much at Green Basket and Corner Books in April?',
      'You spent $224 at Green Basket and Corner Books in April 2026. Green Basket was the largest of 2 merchants at $144.',
    ],
    [
      'and without them?',
      'Leaving out Green Basket and Corner Books, you spent $1,642.99 in April 2026: $1,866.99 in all, $224 less.',
    ],
  ],
  [
    [
      'How many times was I at Corner Books this year?',
      '6 transactions at Corner Books from January 2026 to May 2026.',
    ],
    ['And at Green Basket?', '10 transactions at Green Basket from January 2026 to May 2026.'],
    [
      'how much on both',
      'You spent $990 at Green Basket and Corner Books from January 2026 to May 2026. Green Basket was the largest of 2 merchants at $715.',
    ],
  ],
  [
    [
      'top 3 categories in May',
      'Housing was the largest of 4 categories in May 2026 at $1,200. The 3 largest add up to $1,449.50, out of $1,464.99 in all. May 2026 is still running, 20 of 31 days in.',
    ],
  ],
  [
    [
      'what was the biggest purchase in May',
      'The biggest single transaction in May 2026 was Hill Street Homes, $1,200 on May 1, 2026.',
    ],
    [
      'how much of it was groceries',
      'You spent $145 on Groceries in May 2026. May 2026 is still running, 20 of 31 days in.',
    ],
    [
      'is that up from April',
      'You spent $145 on Groceries in May 2026. $1 more than April 2026, which was $144. May 2026 is still running, 20 of 31 days in.',
    ],
    [
      'what percent of my income goes there',
      'Groceries took $145 of the $3,000 that came in in May 2026: 4.8%.',
    ],
  ],
  [
    [
      'which shop was the biggest this year',
      'Hill Street Homes was the biggest merchant from January 2026 to May 2026 at $6,000 in 5 charges.',
    ],
    [
      'which category grew the most in May',
      'By May 20, 2026 you had spent $399 less than by April 20, 2026: $1,464.99 against $1,863.99. What went up: Other Shopping up $20 to $100; Groceries up $1 to $145.',
    ],
  ],
  [
    [
      'How much did I spend on groceries in May?',
      'You spent $145 on Groceries in May 2026. May 2026 is still running, 20 of 31 days in.',
    ],
    ['oh dear. and in april?', 'You spent $144 on Groceries in April 2026.'],
    [
      'was may worse',
      'You spent $145 on Groceries in May 2026. $1 more than April 2026, which was $144. May 2026 is still running, 20 of 31 days in.',
    ],
  ],
  [
    [
      'how much did I spend on my car loan',
      'There is no account called "Car Loan" in your ledger. Your accounts are Checking, Visa. Which one did you mean?',
    ],
  ],
  // What is named anew brings both of its times.
  [
    [
      'groceries in 2025',
      'No Groceries spending from January 2025 to December 2025. The ledger covers January 2026 to May 2026.',
    ],
    [
      'coffee in April vs March',
      'You spent $4.50 on Coffee Shops in April 2026. About the same as March 2026.',
    ],
  ],
  [
    ['groceries in April', 'You spent $144 on Groceries in April 2026.'],
    [
      'why did I spend more in April than in March?',
      'You spent $144 on Groceries in April 2026. $1 more than March 2026, which was $143. This is what changed:',
    ],
    // The month itself is asked about, and no longer groceries.
    [
      'why was April higher than March?',
      'April 2026 was $457 more than March 2026: $1,866.99 against $1,409.99. What went up: Flights up $420 from nothing; Other Shopping up $45 to $80; Groceries up $1 to $144.',
    ],
  ],
  [
    [
      'spending by merchant in April',
      'You spent $1,866.99 in April 2026. Hill Street Homes was the largest of 7 merchants at $1,200.',
    ],
    [
      'rows 2 to 3',
      'Skyline Air and Green Basket came to $564 in April 2026, out of $1,866.99 in all. Rows 2 to 3 of 7, in the order listed (by amount, largest first).',
    ],
    [
      'row 1',
      'Hill Street Homes came to $1,200 in April 2026, out of $1,866.99 in all. The first row of 7, in the order listed (by amount, largest first).',
    ],
  ],
  // All that is imported was not asked for.
  [
    ['groceries in April', 'You spent $144 on Groceries in April 2026.'],
    ['how many transactions were there?', '2 transactions in Groceries in April 2026.'],
  ],
  // Whoever leaves our question open still goes on from the figure before it.
  [
    [
      'How much did I spend on groceries this year?',
      'You spent $715 on Groceries from January 2026 to May 2026.',
    ],
    ['average', 'Average per transaction, or average per month? per transaction · per month'],
    ['and coffee?', 'You spent $22.50 on Coffee Shops from January 2026 to May 2026.'],
  ],
  // A place in a ranking is no shop.
  [
    ['What was my biggest category in April?', 'Housing was the biggest category in April 2026 at $1,200.'],
    ['second place', 'Travel was the second biggest category in April 2026 at $420.'],
  ],
  // What comes on top is no top of a list.
  [
    ["What's my Checking balance?", 'Checking: $900.'],
    ['the other account', 'Visa: $300 owed.'],
    ['on top of that Checking', '$600 in 2 accounts together, what is owed counted against the rest.'],
  ],
  [
    ["What's my Visa balance?", 'Visa: $300 owed.'],
    ["and what's the balance on my other account?", 'Checking: $900.'],
  ],
  // Whoever looks up something anew names no shop by it.
  [
    ['groceries in April', 'You spent $144 on Groceries in April 2026.'],
    [
      'check again',
      'Here is how it was worked out, so you can check each part. Spending is what you bought minus what was refunded, category by category, with transfers between your own accounts, income and card or loan payments left out. 2 transactions in Groceries in April 2026, $144 in total.',
    ],
    ['check March', 'You spent $143 on Groceries in March 2026.'],
    [
      'how did you work that out?',
      'Spending is what you bought minus what was refunded, category by category, with transfers between your own accounts, income and card or loan payments left out. 2 transactions in Groceries in March 2026, $143 in total.',
    ],
    ['how many dollars is that?', 'You spent $143 on Groceries in March 2026.'],
  ],
  // "Them" is the list that was told, and "else" is what comes after it.
  [
    [
      'Top 2 merchants in April',
      'Hill Street Homes was the largest of 7 merchants in April 2026 at $1,200. The 2 largest add up to $1,620, out of $1,866.99 in all.',
    ],
    [
      'anything else?',
      'Green Basket, Corner Books, Streamly, Cafe Nero and First Bank came to $246.99 in April 2026, out of $1,866.99 in all. Numbers 3 to 7 of 7 by amount, after the 2 largest.',
    ],
  ],
  [
    ['balance of my accounts', 'Net worth $600 across 2 accounts.'],
    ['which of them is the biggest?', 'Checking: $900. The largest of 2, by amount.'],
    ['anything else?', 'Visa: $300 owed. Number 2 of 2 by amount, after the largest.'],
  ],
  // A month is the dearest for one thing, and another for the next.
  [
    [
      'Which month did I spend the most on groceries?',
      'May 2026 was the biggest month in Groceries at $145.',
    ],
    ['and on travel?', 'April 2026 was the biggest month in Travel at $420.'],
  ],
]

// Sorting shows only in the rows, since the prose of a list tells a count and a sum that no order
// changes. This test therefore reads the table and not the text, and it is enough to look at the
// top row: each phrase asks for an order that puts a recognisable purchase of April first. Some
// phrases name a column and a direction, some only a column, and some only a direction such as
// "largest to smallest", where the column has to be worked out from the words.
test('a list is sorted by what was named, and in the order that was named', async () => {
  // Runs a two-message conversation for one sort phrase and gives back the top data row of the
  // second answer. Asking for the list again each time keeps the phrases apart: every phrase is
  // applied to a list fresh from "list my purchases in April", and not to one that an earlier
  // phrase had already put in order. The result is undefined when no line of the table looks like
  // a dated row, and the caller has to deal with that.
  const first = async (sorted: string) => {
    // The first answer is skipped on purpose. It is there only so that the sort phrase has a list
    // to work on, because a phrase such as "largest to smallest" names neither purchases nor a
    // month. Both of those must be carried over from the first message for the second answer to
    // have April rows at all.
    const [, { tables }] = await converse('list my purchases in April', sorted)
    // A data row is recognised by its first cell, which starts with a short month name and a day,
    // as in "| Apr 1". A heading cell such as "| Date" fails because a fourth letter follows where
    // the pattern wants a space, and a separator line of dashes fails at the capital letter. Since
    // find stops at the first hit, the result is the top row in the order shown. If the date were
    // moved out of the first column, no line would match and each of the phrases below would fail.
    return tables.split('\n').find((line) => /^\| [A-Z][a-z]{2} \d/.test(line))
  }
  // Each pattern names what must be on top. The space after "Apr 1" keeps out April 10 and April
  // 15, and the space after "$3" keeps out longer amounts that begin with the same digit. The $3
  // fee is the smallest purchase, ahead of the $4.50 at Cafe Nero, and the rent of $1,200 is the
  // largest. Two names are allowed where the fee row matters, since under "ATM Fee" it sorts
  // before Cafe Nero and under "First Bank" after it. An absent row becomes an empty string, which
  // none of the patterns accept, and the phrase is passed as the failure message to tell which of
  // them broke.
  for (const [sorted, row] of [
    ['newest to oldest', /ATM Fee|First Bank/],
    ['sort by date ascending', /Apr 1 /],
    ['sort by amount from low to high', /\$3 /],
    ['largest to smallest', /Hill Street Homes/],
    ['sort alphabetically', /Cafe Nero|ATM Fee/],
    ['sort by merchant', /Cafe Nero|ATM Fee/],
  ] as const)
    match((await first(sorted)) ?? '', row, sorted)
})

test('a short follow-up changes the last answer, and nothing that it does not name', async () => {
  // Conversations run one after another, and the first that differs ends the test, so later ones
  // are not reported until it is mended. Many answers hold derived numbers that must agree across
  // conversations. A monthly average leaves out May 2026, which is still running: groceries come
  // to $715 over five months, less $145 for May is $570, and over 4 months that gives $142.50. An
  // average per day divides by the days of the month that was asked for, so $144 over 30 days is
  // $4.80 in April, while $143 over 31 days is $4.61 in March.
  for (const told of conversations) {
    // The messages have to go in as one call and in their written order, because the meaning of
    // most of them rests on what was answered before. "the next biggest" is an example: after the
    // $1,200 at Hill Street Homes and a question about the card it was paid with, it must still
    // find place two of the ranking, Skyline Air at $420, and "the one below that" then finds
    // Green Basket at $84. Asked alone, or after an answer that was no ranking, "next" has no
    // place to count from and gets a reply that says so.
    const answers = await converse(...told.map(([message]) => message))
    // Pairs every message with the answer it really got, in the same shape as the table, so that a
    // failure shows the whole conversation and the message at which it went off course. Later
    // turns often differ only because an earlier one did, so the first difference is the one to
    // look at. The comparison is exact, down to punctuation and rounding: halving $1,866.99 must
    // give $933.49 with $933.50 less, two parts that still add up to the whole. Only the prose is
    // compared, so an answer ending in "This is what changed:" has its rows left unchecked here.
    deepEqual(
      told.map(([message], at) => [message, answers[at].text]),
      told,
    )
  }
})

// Writes two more April rows into the ledger that the other tests read, and does not take them out
// again. It must therefore stay last: tests at the top level of a file run one after another by
// default, so the conversations above have finished by then. Run earlier, these rows would break
// several of their expected answers, among them $1,866.99 spent in April, $3 in fees for that
// month and no interest charges on Visa.
test('what is left out behind fees and interest is left out of their sum', async () => {
  // What both rows have in common, including the category. Since interest and fee are both stored
  // under "Other Fees", the category cannot tell them apart, and the answer can separate them only
  // by what differs between the rows, which is the merchant, the name and the amount. The date
  // lies in April so that the question below covers both. The const assertion keeps the fixed
  // words as literal types and does not widen them to plain strings.
  const card = { account: 'Visa', category: 'Other Fees', type: 'expense', date: '2026-04-25' } as const
  // Amounts are negative because money going out is stored that way, as in the -$420 told for
  // Skyline Air. The sizes differ enough to show what was counted: with the $3 fee already in
  // April, fees come to $98 and interest to $9, which makes $107 before anything is left out.
  for (const [merchant, amount] of [
    ['Interest Charge', -9],
    ['Annual Fee', -95],
  ] as const)
    storeRow({ ...card, merchant, name: merchant.toUpperCase(), amount })
  // The first answer is not checked and only gives the second message something to take away from.
  // That answer has two parts, interest and fees, and the follow-up names a merchant that belongs
  // to just one of them. The message is in small letters and the stored merchant is not, so the
  // match must not depend on case.
  const [, { text }] = await converse('fees and interest in April', 'and without the annual fee?')
  // Of the $107, the $95 annual fee has to go from the fees and from the sum alike: $98 less $95
  // leaves $3, and with $9 of interest the total is $12. A total still at $107 beside a fee part
  // of $3 would mean that the exclusion had reached the part but not the sum. The label names the
  // exclusion on the fees alone, because the interest never held that row.
  equal(text, 'Together $12 in April 2026: $9 (Interest) and $3 (Fees · leaves out Annual Fee).')
})
