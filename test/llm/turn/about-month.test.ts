/*
 * Runs whole conversations about how a month went, what looks odd, which charges are coming and
 * which got dearer, and holds each answer against a pattern. The rows stored at the top are shaped
 * for those questions: a steady price that rises once, a bill that differs each month and a charge
 * that comes twice. The later tests move today's date and add a row, and both changes last, so the
 * order of the tests matters.
 */
import { test } from 'node:test'
import { storeRow } from '../../budget/figures/stored-rows.ts'
import { openHousehold } from '../../budget/query/household.ts'
import { checkAnswers } from './conversation.ts'

// The answers count the rows of this household along with those stored below. Streamly and Hill
// Street Homes, for example, come from here.
openHousehold()
/**
 * Amounts are given as positive numbers and stored as negative ones, since money spent lowers the
 * balance. The upper-case name stands in for the bank's own wording.
 */
const charge = (date: string, merchant: string, amount: number, category: string) =>
  storeRow({ date, merchant, name: merchant.toUpperCase(), amount: -amount, category, type: 'expense' })
for (const [at, month] of ['01', '02', '03', '04', '05'].entries()) {
  // The index is 0 for January, so the first three months cost $12 and April is the first at $14.
  // That is the rise of $2 on April 8, and 2 / 12 is the 16.7% that an answer gives.
  charge(`2026-${month}-08`, 'Lantern TV', at < 3 ? 12 : 14, 'Streaming')
  // The list needs one amount for each month above, or the sum to store would be no number. As no
  // two neighbours are equal, this bill must be told as another amount each time and not as a
  // price rise: May's $49.50 is $5.50 less than April's $55.
  charge(`2026-${month}-19`, 'Bright Power', [61, 48, 70.2, 55, 49.5][at], 'Gas & Electric')
}
// Same shop, same amount, one day apart: close enough to count as doubled, which takes place
// within three days. Both fall in April, so the same question about May must find nothing.
charge('2026-04-09', 'Blue Harbor Grill', 46.8, 'Restaurants & Bars')
charge('2026-04-10', 'Blue Harbor Grill', 46.8, 'Restaurants & Bars')

/** Conversations with what each answer begins with or holds, today being May 20, 2026. */
const conversations: readonly (readonly [question: string, answer: RegExp])[][] = [
  // The month that was told is meant until another is named, but "how am I doing?" is about now.
  [
    ['How much did I spend in April?', / in April 2026/],
    ['anything odd?', / in April 2026/],
    ['what happened then?', /^You spent .* in April 2026/],
    ['how am I doing?', /^By May 20, 2026 /],
  ],
  [
    ['Which month was the most expensive?', /^April 2026 /],
    ['what happened there?', /^You spent .* in April 2026/],
  ],

  [
    [
      'Which subscriptions went up?',
      /^One of your 4 .* Lantern TV went up on April 8, 2026, from \$12 to \$14 a month\. Bright Power is another amount each time/,
    ],
    [
      'since when?',
      /^Lantern TV went up by \$2 on April 8, 2026, from \$12 to \$14 a month\. That is 16\.7% more\.$/,
    ],
    ['how much were they before?', /^Lantern TV went up .* from \$12/],
    ['and Streamly?', /^Streamly has not changed: it has been \$15\.49 a month/],
  ],
  [['previous price of Lantern TV', /^Lantern TV went up .* from \$12/]],
  [['what did Lantern TV cost before?', /^Lantern TV went up .* from \$12/]],
  [
    ['what are my recurring charges', /recurring charges/],
    ['did any of them go up?', /Lantern TV went up/],
  ],
  [
    [
      'has my electric bill gone up',
      /^Bright Power is another amount each time. The last was \$49\.50 on May 19, 2026, \$5\.50 less than the \$55 /,
    ],
  ],
  [['did oxbow auto get more expensive', /^Oxbow Auto has not gone up/]],

  [
    [
      'Was I charged twice for anything lately?',
      /^One charge looks doubled .*: Blue Harbor Grill took \$46\.80 on April 9, 2026 and again on April 10, 2026\./,
    ],
    ['when?', /^2 transactions at Blue Harbor Grill/],
  ],
  [
    ['any double charges in april', /Blue Harbor Grill/],
    ['and in may?', /^No merchant charged the same amount twice within three days in May 2026\.$/],
  ],

  // Rent paid on May 1st is due once more before July, and not on the 31st.
  [
    [
      'what is due in June',
      /^5 repeating charges are due from June 1, 2026 to June 30, 2026, \$1,588\.99 in all/,
    ],
  ],
  [
    [
      'what do I still have to pay this month',
      /^None of the charges .* by May 31, 2026\. The next one is Hill Street Homes, \$1,200 a month, around June 1, 2026\./,
    ],
  ],
  [
    ['what is due in June', /^5 repeating charges .* \$1,588\.99 in all/],
    ['which is the biggest?', /^Hill Street Homes is due/],
  ],
  // "The price" and "the next payment" are those of the charge that was told.
  [
    ['how much is Lantern TV', /^Lantern TV charges \$14 a month/],
    ['did the price go up?', /^Lantern TV went up by \$2/],
    ['when is the next payment', /^Lantern TV is due around June 8, 2026/],
  ],
  [
    ['what are my recurring charges', /^5 recurring charges/],
    ['only those over $20', /^3 recurring charges over \$20/],
    ['how much is Streamly', /^Streamly charges \$15\.49/],
  ],
  [
    ['what are my recurring charges', /^5 recurring charges/],
    ['how much is Streamly', /^Streamly charges/],
    ['and all of them together?', /^Together \$1,588\.99 a month\. .* counted once/],
  ],
  // An everyday word for a category is no unknown name.
  [['how much is my tv subscription', /^(?!No repeating charge)/]],
  [['how much is my electricity bill a month', /^Bright Power|\$/]],
  // "Which one" is one of those told, and "before" is the price, or the time before where each bill differs.
  [
    ['what are my recurring charges', /recurring charges/],
    ['which one got more expensive', /Lantern TV went up on April 8, 2026/],
  ],
  [
    ['how much is Lantern TV', /^Lantern TV charges \$14 a month/],
    ['since when is it so much', /^Lantern TV went up by \$2 on April 8, 2026/],
  ],
  [
    ['Bright Power in April', /\$55 at Bright Power/],
    ['how much was it before', /\$70\.20 at Bright Power in March 2026/],
  ],
  [
    ['what is due in the first week of June', /^3 repeating charges are due/],
    ['and the week after', /from June 8, 2026 to June 14, 2026/],
  ],
  [['when is the rent due', /^Hill Street Homes is due around June 1, 2026: \$1,200 a month/]],
  // The first word of a name is enough.
  [['when is my car insurance due', /^Nothing that comes back in your ledger is called "car insurance"/]],
  [['when is lantern due next', /^Lantern TV is due around June 8, 2026/]],
  [['bills in march', /^(?!.*\bdue\b)/]],

  [
    ['Anything odd in April?', /stand out in April 2026\. .*Blue Harbor Grill/],
    ['and in february?', /in February 2026/],
  ],
  [
    ['How am I doing?', /^By May 20, 2026 you had spent \$1,528\.49, /],
    ['how was april', /^You spent \$2,029\.59 in April 2026, /],
  ],
  [['where is this month headed?', /^May 2026 is likely to end around \$/]],
  [
    [
      'where is April headed?',
      /^April 2026 is over: it finished at \$2,029\.59, so there is nothing left to project\.$/,
    ],
  ],
  [['predict my spending in December', /^Nothing is imported for December 2026/]],
  [['where could I cut back', /^What repeats comes to about \$1,589 a month: Hill Street Homes \$1,200/]],
  [['where should I spend less?', /^What repeats comes to/]],
  [['what could I stop paying for?', /^What repeats comes to/]],
  [['what should I know?', /stands? out in May 2026/]],
  [["how'm I doing?", /^By May 20, 2026 /]],
  // What is owed next is a bill, and not the debts.
  [['what do I owe next?', /^5 repeating charges are due by/]],
  [['why did the rent jump?', /^Hill Street Homes has not gone up/]],

  // Not by the whole of April: May still runs.
  [
    [
      'why are groceries up?',
      /^You spent \$145 on Groceries from May 1 to 20, 2026\. \$1 more than April 1 to 20, 2026/,
    ],
  ],
  [
    [
      'why were groceries higher in march than in january',
      /^You spent \$143 on Groceries in March 2026\. \$2 more than January 2026/,
    ],
  ],

  // A sum, a comparison or a follow-up, however much it sounds like these.
  [
    ['groceries in April', /\$144/],
    ['is rent higher than that?', /\$1,056 more than Groceries/],
    ['and how was march', /^You spent \$/],
  ],
  [['what went up in April?', /What went up: Flights/]],
]

// This test needs today to be May 20, 2026, so it has to run before those that move the date.
// Top-level tests run one after another in the order they are written.
test('how a month goes, what is odd, what is coming and what got dearer', async () => {
  // Several expected figures follow from one another. Rent of $1,200 less April's groceries of
  // $144 is the "$1,056 more", and of the 5 recurring charges Lantern TV at $14 and Streamly at
  // $15.49 fall away over $20, which leaves 3. Groceries in the running month are compared with
  // April 1 to 20, because the whole of April would make May look low.
  await checkAnswers(conversations)
})

// By the calendar May is over on June 12, but the stored rows end before the month does. A lower
// total may then only mean that charges have yet to arrive, so the answer has to say so before
// anyone takes it for a saving.
test('a month whose last days no file has brought yet is not called a thrifty one', async () => {
  process.env.ORVEL_TODAY = '2026-06-12'
  // The patterns leave the last imported day open, and the total of May as well, so they check the
  // warning and not the figures of the household.
  await checkAnswers([
    [['How was May?', /^You spent \$[\d,.]+ in May 2026; not all after May \d+, 2026 is imported yet\./]],
    [['Why is May lower than April?', /^Not all after May \d+, 2026 is imported yet\. May 2026 was /]],
  ])
})

test('nor is one of which only the cash is there', async () => {
  process.env.ORVEL_TODAY = '2026-06-12'
  // Stored only now because it stays in the ledger and would change the answers about June for
  // tests that ran after it. The row names no amount; the $10 in the answers is what storeRow
  // fills in.
  storeRow({ date: '2026-06-10', source: 'manual', category: 'Other' })
  // A row entered by hand is spending, but it does not show that the bank's file has come. The $10
  // is therefore told together with the warning, and the imported days still end in May.
  await checkAnswers([
    [['How is June going?', /^By June 12, 2026 you had spent \$10; not all after May \d+, 2026 is imported/]],
    [
      [
        'How much did I spend in June?',
        /\$10 .*Your bank's transactions for June 2026 are not imported yet\./,
      ],
    ],
  ])
})
