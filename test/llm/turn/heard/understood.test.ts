import { equal, ok } from 'node:assert/strict'
import { test } from 'node:test'
import { loadMessageReader } from '../../../../src/llm/host/message-reader.ts'
import { openHousehold } from '../../../budget/query/household.ts'
import { rulesContext } from '../../rules-context.ts'
import { converseIn } from '../conversation.ts'

openHousehold()

/** What is said, and what the last answer has to state, in whatever form: the figure, the thing and the time. */
const conversations: [messages: string[], stated: string[]][] = [
  [['How high is my Visa?'], ['Visa', '$300']],
  [['They have the good bread at Green Basket. What does that really come to?'], ['Green Basket', '$715']],
  [['how much money do I have at the moment?'], ['$600']],
  [['whens my next paycheck'], ['$3,000', 'June 1, 2026']],
  [['are we in the black this month?'], ['$1,225.01', 'May 2026']],
  [['how much do I spend on groceries in a month, roughly?'], ['Groceries', '$142.50 a month']],
  // All accounts together are no answer for one that is not there.
  [['chase balance'], ['There is no account called "chase"']],
  [['how much money do I have with Green Basket'], ['not an account']],
  // Nor is all that is eaten, for a shop.
  [['groceries at Whole Foods in April'], ['called "Whole Foods"']],
  [['what about rent, did that go out?'], ['$1,200', 'May']],
  [['long day at work. whats my rent'], ['Rent', '$1,200']],
  [['I saw my statement yesterday. How much did I spend on groceries?'], ['Groceries']],
  [['rent since I moved in March'], ['Rent', '$3,600', 'March 2026 to May 2026']],
  [['happy friday! did i get hit with any fees in March'], ['$12', 'March 2026']],
  [
    ['I just got back from vacation, how much did I spend on groceries in April?'],
    ['Groceries', '$144', 'April 2026'],
  ],
  [
    ['What did Streamly and Green Basket set me back in April?'],
    ['Streamly', 'Green Basket', '$159.49', 'April 2026'],
  ],
  [['Green Basket or Corner Books, which one more?'], ['Green Basket was the largest']],
  [['besides rent, what am I spending most on?'], ['Food & Dining was the biggest category']],
  [
    ['Streamly in 2025', 'Green Basket too, how much was the last one?'],
    ['Green Basket', 'May'],
  ],
  // "There" is the shop that was last named, though nothing could be told of it.
  [
    [
      'groceries in April',
      'is Corner Books open on saturday?',
      'how much do i spend there normally when i go',
    ],
    ['per transaction on average at Corner Books'],
  ],
  [
    ['Which shop got the most in April?', 'how much did I leave there in May'],
    ['Hill Street Homes', '$1,200', 'May 2026'],
  ],
  // Times that point back: to what was told, and to the sentence before.
  [
    ['groceries in April', 'and in March?', 'how much did I earn in these two months'],
    ['March 2026 to April 2026'],
  ],
  [['My son moved back in in March. What did the groceries come to since then?'], ['March 2026 to May 2026']],
  // Beside the question stands what it is about.
  [
    ['groceries in April', 'Streamly too please, that comes every month. What was the last bill?'],
    ['Streamly', '$15.49'],
  ],
  [['Ay dios. When was I at Corner Books last'], ['Corner Books', 'May 15, 2026']],
  // An amount beside what was told, and what was told once more.
  [['How high is my Visa?', 'if i pay 100 of it whats left'], ['$200']],
  [['groceries in April', 'half of that would be?'], ['$72']],
  [
    ['How much did I earn in April?', 'what percent of that did I save?'],
    ['April 2026', '%'],
  ],
  // Things of several kinds, named or told before.
  [['so rent, groceries and Corner Books in April, all together?'], ['April 2026', '$1,424']],
  [
    ['groceries in April', 'and Corner Books?', 'so what do the two make together'],
    ['$224', 'April 2026'],
  ],
  [['How much did I spend on groceries and Corner Books in April?', 'and without the groceries?'], ['$80']],
  [['What do rent and Streamly cost a month?'], ['$1,215.49 a month']],
  [
    ['what is my rent?', 'I think the salary was raised in spring. How much more is it than before?'],
    ['Acme Payroll', '$3,000'],
  ],
  [['rent?', 'the new place is 1500, how much more is that a year'], ['$3,600']],
  [
    ['Streamly in April', 'what does it cost now?'],
    ['Streamly', '$15.49', 'May 5, 2026'],
  ],
  [
    ['just dropped the kids at practice lol how much did i spend on groceries in april'],
    ['Groceries', '$144', 'April 2026'],
  ],
  [
    ['Should I cancel Streamly?', 'How much was it in April?'],
    ['Streamly', '$15.49', 'April 2026'],
  ],
  [['I think Corner Books is too pricey. How much last month?'], ['Corner Books', '$80', 'April 2026']],
  [['I got a bonus in April. How much did I spend in May?'], ['$1,464.99', 'May 2026']],
  [['i got paid today lol how much is in checking'], ['Checking', '$900']],
  [['how much on groceries in april, prices are nuts'], ['Groceries', '$144', 'April 2026']],
  [
    ['Should I shop less at Green Basket?', 'What did I spend there in April?'],
    ['Green Basket', '$144', 'April 2026'],
  ],
  [
    ['Flights in April', 'and Corner Bocks?', 'the first'],
    ['Corner Books', '$80', 'April 2026'],
  ],
  [
    ['How much did I spend on the Visa in April?', 'what do I owe on it?'],
    ['Visa', '$300'],
  ],
  [
    ['when was my last paycheck', 'how much is that a year?'],
    ['$12,000', 'salary'],
  ],
  // What an account is tells what may be asked of it.
  [['What remains on my Checking when the Visa is paid?'], ['$600 would be left']],
  [
    ['groceries in April', 'Which card was that?', 'whats the balance on it'],
    ['Visa', '$300 owed'],
  ],
  [['when did I last pay Streamly', 'how much do I owe on that card'], ['Visa: $300 owed']],
  [['what do I have in checking', 'and after subtracting all my debts?'], ['$600 in 2 accounts together']],
  // The sentence beside the question tells what "it" is.
  [['I think the bank took a fee from me. How much was it in March?'], ['fees', '$12', 'March 2026']],
  // What will be done in a month sets no time for the question.
  [['I will eat less in July. What did I spend on groceries?'], ['Groceries', 'May 2026']],
  // What is said of Orvel itself needs no figure, and no question back.
  [['Why is money out more than spending?'], ['money out is everything that left you']],
  [['How has my net worth changed over time?'], ["keeps today's balances"]],
  [
    ['groceries in April', 'use February as the comparison'],
    ['Groceries', '$144', '$2 more', 'February 2026'],
  ],
  [
    ['my wife says im spending too much at green basket. is she right', 'and in april'],
    ['Green Basket', '$144', 'April 2026'],
  ],
  // What lies before what was told, and how much of a month had gone by.
  [
    ['When was I at Green Basket last?', 'was there another one before that'],
    ['Green Basket', 'May 3'],
  ],
  [
    ['groceries this month', 'how was it last month by this time'],
    ['Groceries', 'April 1 to 20, 2026'],
  ],
  // What was paid at the same time, and what another sentence names.
  [
    ['When was I at Green Basket last?', 'how much were the groceries that day'],
    ['Groceries', '$60', 'May 12, 2026'],
  ],
  [
    ['Flights in April', 'total of this trip please'],
    ['Travel', '$420'],
  ],
  [
    ['groceries in April', 'Flights next. My wife booked them and I forget. Last one?'],
    ['Flights', '$420'],
  ],
  [
    ['When was my last paycheck?', 'since when do I get this much?'],
    ['Your salary', '$3,000 since'],
  ],
  [
    ['what was my rent in April?', 'I think my salary was raised. How much more is it than before?'],
    ['Your salary', '$3,000 since'],
  ],
  [['so how much is Streamly for a whole yr'], ['Streamly', '$185.88']],
  // The one of two that was not the answer, the visit before the last, and a shop written short.
  [
    ['Green Basket or Corner Books, which one more?', 'ha. when was I last at the other one?'],
    ['Corner Books', 'May 15'],
  ],
  [
    ['How much was it at Green Basket last week?', 'the other time there was when?'],
    ['Green Basket', 'May 3'],
  ],
  [['when did I last go to grn bskt'], ['Green Basket', 'May 12']],
  // What was told, less what is named, or less what was told before it.
  [['What does my rent cost?', 'What would remain of my salary after that?'], ['$1,800']],
  [
    [
      'How much did I spend at Green Basket this year?',
      'When was the last one?',
      'So this year without that one?',
    ],
    ['$655'],
  ],
  // A day that stands alone, a visit as it usually is, and a word for what was bought there.
  [
    ['What did I pay at Green Basket on May 12?', 'was I at Corner Books on my birthday? April 15'],
    ['Corner Books', '$80', 'April 15, 2026'],
  ],
  [
    ['Green Basket on May 12, what was it?', 'how does that compare to my usual Green Basket trip'],
    ['$71.50 per transaction on average at Green Basket'],
  ],
  [
    ['How much did I spend at Green Basket in April?', 'how many snacks is that'],
    ['2 transactions at Green Basket in April 2026'],
  ],
]

test('that there is none of a thing is told, and who a shop is, and neither is asked back', async () => {
  const context = { ...rulesContext(), readMessage: await loadMessageReader() }
  for (const [message, told] of [
    ['What did I spend at Corner Books on May 3?', 'No transactions from Corner Books on May 3, 2026.'],
    ['How much did I spend at Skyline Air in March?', 'No transactions from Skyline Air in March 2026.'],
    [
      'How much did I spend at Streamly on my Checking in May?',
      'No transactions from Streamly on Checking in May 2026. May 2026 is still running, 20 of 31 days in.',
    ],
    [
      'Who is Acme Payroll?',
      'Acme Payroll pays into your ledger in Wages: 5 deposits, $3,000 each time, $15,000 in total, between January 1, 2026 and May 1, 2026, in 5 months on Checking.',
    ],
  ]) {
    equal((await converseIn(context, [message])).at(-1)!.text, told, message)
  }
})

test('what no rule reads as it was typed is answered as the reader model hears it, or offered', async () => {
  const context = { ...rulesContext(), readMessage: await loadMessageReader() }
  for (const [messages, stated] of conversations) {
    const { path, text, tables, followUps } = (await converseIn(context, messages)).at(-1)!
    const told = [text + tables]
    for (const offer of path === 'clarify' ? followUps : []) {
      told.push((await converseIn(context, [...messages, offer])).at(-1)!.text)
    }
    const isStated = told.some((each) => stated.every((part) => each.includes(part)))
    ok(isStated, `${messages.at(-1)}: ${stated.join(', ')} is not in ${told.join(' | ')}`)
  }
})
