/*
 * Checks how questions about kinds of rows, such as fees, refunds and cash withdrawals, are
 * answered. The first test asks rulesAsked directly which counting rules a question touches; the
 * other two send whole questions through converse and compare only one end of the reply. The
 * expected figures come from the ledger that openHousehold sets up, so a change to its rows
 * changes the sums here.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { rulesAsked } from '../../../src/llm/worksheet/counting-question.ts'
import { planContext } from '../../../src/payloads/plan-context.ts'
import { openHousehold } from '../../budget/query/household.ts'
import { converse } from '../turn/conversation.ts'

openHousehold()

test('the rule for a kind of row answers how it is counted, and nothing else', () => {
  const cases: [question: string, ...rules: string[]][] = [
    ['are fees spending?', 'A fee'],
    ['is the $40 fee counted as spending', 'A fee'],
    ['do atm fees count as spending?', 'A fee'],
    ['are cash withdrawals counted?', 'Cash you take out'],
    ['does a refund count in the month of the purchase?', 'A refund counts in'],
    ['which month do refunds count in', 'A refund counts in'],
    ['when does a refund count?', 'A refund counts in'],
    ['What is a refund credit?', 'A refund credit'],
    ['How are pending rows counted?', 'A pending row'],
    ["why aren't transfers in my spending?", 'A move between'],
    ['are card payments counted twice?', 'Paying your own card'],
    ['what happens if I import the same file twice', 'A file imported twice'],
    ['how are rows in Other counted?', 'Other is a category'],
    ['are fees and tips spending?', 'A fee', 'A tip'],
    ['is a refund at Corner Books in April income?', 'A refund is not'],
    ['was the refund in April from Corner Books?'],
    ['if I import a file twice are charges doubled?', 'A file imported twice'],
    ['how do I avoid fees?'],
    ['how do I split a transaction'],
    ['did I pay any fees in March?'],
    ['did my fees go up'],
    ['has my deposit landed in my account'],
    ['what happens if I miss a loan payment'],
  ]
  const plan = planContext()
  // The whole table is compared in one go, and the question stays in each row, so that a
  // difference shows which question it belongs to.
  deepEqual(
    cases.map(([question, ...rules]) => {
      const asked = rulesAsked(question, plan)
      // A rule is cut to the length of the beginning expected at its place, so for 'A fee' five
      // characters count. A rule beyond the expected ones finds rules[at] undefined, is kept whole
      // and makes the rows differ; a missing rule leaves the row too short.
      return [question, ...asked.map(({ rule }, at) => rule.slice(0, rules[at]?.length))]
    }),
    cases,
  )
})

test('what is asked about a kind of row gets its figure and a verdict', async () => {
  // The figures hang together: the one fee in March is $12, so it is over $10 and not more than 1
  // fee. With the $3 of April it makes the $15 of the year, and $12 spread over January to March
  // gives the average of $4. Interest of $7 against $3 in fees gives the $4 difference.
  const cases: [question: string, end: string][] = [
    ['were my fees over $10 in March?', 'in March 2026. That is over $10.'],
    ['were my fees under a hundred dollars in March?', 'That is under $100.'],
    ['did I pay more than 1 fee in March?', '1 fee in March 2026. That is not more than 1.'],
    ['was the overdraft fee $12?', 'That is exactly $12.'],
    [
      'were my refunds at Corner Books bigger than the purchases in March?',
      'That is less than the purchases, $60.',
    ],
    ['did I pay more in fees than I earned in interest in April?', 'That is $4 more in interest earned.'],
    ['were my refunds mostly from Corner Books', 'is at Corner Books: all of it.'],
    ['was interest spending in April?', '$7 came in as interest during April 2026.'],
    [
      'was my biggest charge in March a fee?',
      'The biggest fee in March 2026 was First Bank, $12 on March 28, 2026.',
    ],
    [
      'was a fee my biggest charge in March?',
      'The biggest fee in March 2026 was First Bank, $12 on March 28, 2026.',
    ],
    ['were there fees in April, and are they spending?', 'You paid $3 in fees in April 2026.'],
    ['were my refunds mostly on my cards?', 'is on Visa.'],
    [
      'were my refunds mostly at Zorblax and Corner Books?',
      'called "Zorblax". Ask about a category, a merchant or an account by name.',
    ],
    ['which fee was the biggest?', 'First Bank, $12 on March 28, 2026.'],
    ['which month had the highest fees?', 'March 2026 had the most fees at $12.'],
    ['which month had the lowest fees?', 'April 2026 had the least fees at $3. 2 other months had none.'],
    [
      'fees by account this year',
      'You paid $15 in fees from January 2026 to May 2026, all of it on Checking.',
    ],
    ['refunds at Corner Books and Streamly this year', 'all of it from Corner Books.'],
    [
      'how much did I pay in fees at Green Bank?',
      'called "Green Bank". Ask about a category, a merchant or an account by name.',
    ],
    ['fees in April compared to my average month', '(January 2026 to March 2026), which was $4.'],
    ['show my hidden transactions', 'The Hidden view on Transactions lists them, with Restore.'],
  ]
  for (const [question, end] of cases) {
    const [answer] = await converse(question)
    // Only the tail of the text is compared, so the words before it may change freely. An expected
    // end must not be empty, since slice(-0) returns the whole text.
    deepEqual([question, answer.text.slice(-end.length)], [question, end])
  }
})

test('behind an answer a kind goes on from it, and its rows are listed where they are asked for', async () => {
  // The follow-up names only part of what it needs, and the rest must come from the first
  // question: March for 'Which fees were those?', Corner Books for 'how much did they return',
  // April for 'and the ATM fee?'.
  const cases: [question: string, followUp: string, begin: string][] = [
    ['fees in March', 'Which fees were those?', '1 fee in March 2026: First Bank, $12 on'],
    [
      'How much did I spend at Corner Books in March?',
      'how much did they return',
      '1 refund at Corner Books',
    ],
    ['Green Basket in April?', 'and the ATM fee?', 'You paid $3 in fees with "atm" in the name in April'],
  ]
  for (const [question, followUp, begin] of cases) {
    // The answer to the first question is skipped; it is there to give the follow-up something to
    // go on from.
    const [, answer] = await converse(question, followUp)
    deepEqual([followUp, answer.text.slice(0, begin.length)], [followUp, begin])
  }
})
