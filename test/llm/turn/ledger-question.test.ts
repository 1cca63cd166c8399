/*
 * Asks questions of the household's ledger in everyday wording and matches the answers against
 * patterns. In the lists for checkAnswers an inner list is one conversation, so a later question
 * may lean on an earlier one. Most sums can be checked against one another: rent is $1,200 a month
 * and groceries in April are $144. The running month is May 2026, which decides what a question
 * without a time means.
 */
import { match } from 'node:assert/strict'
import { test } from 'node:test'
import { openHousehold } from '../../budget/query/household.ts'
import { checkAnswers, converse } from './conversation.ts'

openHousehold()

test('what is asked in other words is answered all the same', async () => {
  for (const [question, answer] of [
    ['Which payments recur each month?', /^\d+ recurring charges/],
    ['Are there any charges that come back every month?', /^\d+ recurring charges/],
    ['What was the next biggest charge after rent in April?', /leaving out Rent\/Mortgage in April 2026/],
  ] as const) {
    const [{ text }] = await converse(question)
    match(text, answer, question)
  }
})

test('a thing without rows in the running month is told with another time', async () => {
  // The three differ in how the time is given. Without one, May is found empty and the $420 of
  // another time is added. With "this month" May was asked for by name, so the last pattern
  // forbids a dollar sign after the first sentence.
  for (const [question, answer] of [
    ['Flights?', /^No Flights spending in May 2026\..* You spent \$420 on Flights across your whole history/],
    ['How much is my flight?', / You spent \$420 on Flights in April 2026\.$/],
    ['Flights this month?', /^No Flights spending in May 2026\.(?!.*\$)/],
  ] as const) {
    const [{ text }] = await converse(question)
    match(text, answer, question)
  }
})

test('a figure that is wider than what was asked for says so', async () => {
  // The ledger knows shops and categories but not goods, so toys at Green Basket can only be told
  // as the whole $144 with a sentence that says so. Coffee at Cafe Nero needs no such sentence to
  // pass. The comparison is 1,200 - 144 = 1,056. The pattern for Bäckerei Schulz carries the s
  // flag, so that a dollar amount is refused on later lines too.
  await checkAnswers([
    [
      [
        'How much at Green Basket on toys in April?',
        /^Your ledger tells where you paid, and not what for, so this is all that you paid there\. You spent \$144/,
      ],
    ],
    [
      [
        'How much at Green Basket with Revolut in April?',
        /called "Revolut", so this is all that you paid there\. You spent \$144/,
      ],
    ],
    [['What was the Green Basket charge for?', /^Your ledger does not tell what a payment was for\./]],
    [['How much at Cafe Nero on coffee in April?', /You spent \$4\.50 at Cafe Nero/]],
    [['car insurance in April', /"car insurance"/]],
    // A shop's name holds the word of a category.
    [['Bäckerei Schulz in April', /^(?!.*\$\d)/s]],
    [['How much did I spend on Green Basket excluding Cafe Nero in April?', /^(?!Your ledger)/]],
    [['what do I have in the bank with Zorblax?', /^I could not use "zorblax"/]],
    [
      [
        'how much more did I spend on rent than on groceries in April',
        /\$1,056 more than Groceries, which was \$144\.$/,
      ],
    ],
  ])
})

test('a shop that the ledger lacks is never told as nothing spent there', async () => {
  // The second message has neither a verb nor a month, and takes both from the first: $145 and
  // $4.50 in May make $149.50.
  const [missing, shops] = await converse('How much at Zorblax in May?', 'Green Basket and Cafe Nero')
  match(missing.text, /^There is no merchant called Zorblax in your ledger\.$/)
  match(shops.text, /^You spent \$149\.50 at Green Basket and Cafe Nero in May 2026\./)
  // An unknown shop stays the subject when the month changes, so April is refused as well. A new
  // question by category is then free of the shop and covers all of May.
  await checkAnswers([
    [
      ['How much at Zorblax in May?', /^There is no merchant called Zorblax/],
      // A month is changed there, and groups are of all that was spent.
      ['and in April?', /^There is no merchant called Zorblax/],
      ['spending by category', /^You spent \$1,464\.99 in May 2026\./],
    ],
    [
      ['How much on groceries in April?', /^You spent \$144/],
      ['and at Zorblax?', /called "Zorblax"/],
    ],
  ])
})

test('the other side of a comparison is counted from the time that was named', async () => {
  // "Last month" is counted from the April that was named. Counted from the running May it would
  // be April itself, and the ten days would be compared with themselves.
  await checkAnswers([
    [['groceries in March vs the month before', /^You spent \$143 .* February 2026, which was \$142\./]],
    [
      [
        'groceries from April 1 to 10 vs the same days last month',
        /^You spent \$84 .* than March 1 to 10, 2026, which was \$83\./,
      ],
    ],
  ])
})

test('a place in a ranking is told alone', async () => {
  // A place in the ranking may come from a number or from what is left out: "after the rent"
  // removes rent, and Travel is then first. May loses the comparison of months with $1,464.99
  // against $1,866.99.
  await checkAnswers([
    [
      [
        'second biggest expense in April?',
        /^The second biggest single transaction in April 2026 was Skyline Air/,
      ],
    ],
    [
      [
        'Which category comes first after the rent in April?',
        /^Travel was the biggest category leaving out Rent/,
      ],
    ],
    [
      [
        'Was May my most expensive month this year?',
        /^No\. April 2026 was the biggest month at \$1,866\.99\./,
      ],
    ],
    [['Was April my most expensive month this year?', /^Yes\. April 2026 /]],
    // A dinner is no rent, and a fee no purchase.
    [['what was my most expensive dinner in April', /^No Restaurants & Bars spending in April 2026/]],
    [['the smallest thing I bought in March', /was Cafe Nero, \$4\.50/]],
  ])
})

test('what stands before a question is passed over only where the question has a thing of its own', async () => {
  // The cat is passed over because the question itself names Green Basket. The second question
  // names nothing but May, so Zorblax may be what is meant, and a sum for all of May would
  // mislead.
  await checkAnswers([
    [['the cat threw up again, what did I pay at Green Basket in May', /^You spent \$145 at Green Basket/]],
    [['Zorblax was pricey, how much did I spend in May', /^(?!.*\$)/]],
  ])
})

test('the order of its words changes nothing about what a question measures', async () => {
  // Leaving out the rent is a plain subtraction: 1,866.99 - 1,200 = 666.99 for April, and 1,464.99
  // - 1,200 = 264.99 for May.
  await checkAnswers([
    [['how much do I make a month on average this year', /^\$3,001\.75 a month of money in/]],
    [['What would April be without rent?', /^Leaving out Rent\/Mortgage, you spent \$666\.99 in April 2026/]],
    [['how much have groceries cost since we moved in March', /from March 2026 to May 2026/]],
    // "May be" is a month here.
    [['What would May be without rent?', /^Leaving out Rent\/Mortgage, you spent \$264\.99 in May 2026/]],
  ])
})
