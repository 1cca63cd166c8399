/*
 * Checks follow-ups that work on several earlier answers at once, such as a sum, a difference or a
 * yearly rate. The conversations run through converse against the opened household, and the text
 * of the last answer is matched. The wording is also tested alone, without any conversation, to
 * show which questions are taken as combining and which are left to others.
 */
import { deepEqual, match } from 'node:assert/strict'
import { test } from 'node:test'
import { asksForYear, readCombining } from '../../../src/llm/worksheet/combine-wording.ts'
import { openHousehold } from '../../budget/query/household.ts'
import { converse } from '../turn/conversation.ts'

// The amounts in the patterns come from this household, so changing its rows changes them.
openHousehold()

/** What the last question of each conversation is answered with. */
const conversations: [questions: string[], answer: RegExp][] = [
  // Alike but for the month.
  [
    ['groceries in March', 'groceries in April', "what's the difference?"],
    /April 2026\. \$1 more than March 2026, which was \$143/,
  ],
  [
    ['groceries in April', 'groceries in March', 'which month was higher'],
    /\$144 on Groceries in April 2026\. \$1 more than March/,
  ],
  [
    ['groceries in January', 'groceries in March', 'both together'],
    /\$284 on Groceries in January 2026 and March 2026/,
  ],
  [
    ['groceries in January', 'groceries in February', 'groceries in March', 'which month was the lowest'],
    /\$141 on Groceries in January.* \$1 less than February 2026, which was \$142\. March 2026 was \$143/,
  ],
  [
    ['groceries in March', 'rent in April', 'groceries in April', 'so how much more was April'],
    /\$144 on Groceries in April 2026\. \$1 more than March/,
  ],
  // Alike but for the name, and the next question goes on from it.
  [['groceries in April', 'rent in April', 'together'], /\$1,344 in Rent\/Mortgage and Groceries in April/],
  [
    ['groceries in April', 'rent in April', 'together', 'by how much do they differ'],
    /\$1,056 more than Groceries, which was \$144/,
  ],
  [
    [
      'How much did I spend at Green Basket in April?',
      'How much did I spend at Cafe Nero in April?',
      'which of the two do I go to more often',
    ],
    /2 transactions at Green Basket .* 1 more than Cafe Nero, which had 1/,
  ],
  [
    ['How much did I spend on groceries in April?', 'rent in April', 'total for both in March'],
    /\$1,343 in Rent\/Mortgage and Groceries in March/,
  ],
  // A thing named beside the last figure, and a year of it.
  [
    ['groceries in April', 'is rent higher than that?'],
    /\$1,200 on Rent.* \$1,056 more than Groceries, which was \$144/,
  ],
  [['groceries in April', 'how much is that a year?'], /^About \$1,728 a year at that rate: 12 × \$144\./],
  [['groceries in May', 'how much is that a year?'], /average month/],
  [['groceries in April', 'rent in April', 'So both together in one year?'], /^About \$16,128 a year/],
  // What was bought at Green Basket lies in groceries too.
  [
    ['groceries in April', 'How much did I spend at Green Basket in April?', 'together'],
    /^Together \$144 in April 2026\. .* lies within .* and is counted once\.$/,
  ],
  [
    [
      'How much came in from Acme Payroll in March?',
      'How much did I spend at Green Basket in March?',
      'so what did we clear?',
    ],
    /^\$2,857 more came in than went out during March 2026 at Green Basket and Acme Payroll: \$3,000 in, \$143 out\.$/,
  ],
  // No sum of these says anything.
  [['groceries in April', 'What is my checking balance?', 'together'], /do not go together/],
  [['What came in in April?', 'groceries in April', 'together'], /do not go together/],
  [['groceries in April', 'what is the difference?'], /not enough figures/],
  [['groceries in March', 'groceries in April', 'add all three'], /not enough figures/],
]

// The figures can be followed by hand: rent of $1,200 and groceries of $144 make $1,344 together,
// differ by $1,056, and come to $16,128 over 12 months. Answers that are alike but for one thing
// are found even with another between them, so April's groceries are set against March's and not
// against rent. Green Basket's $144 lies within groceries, so both together stay $144 and not
// $288.
test('a follow-up on several answers tells each of them, and what they come to', async () => {
  for (const [questions, answer] of conversations) {
    const answers = await converse(...questions)
    // Only the last answer is matched, as the earlier questions just lay down the figures it works
    // on.
    match(answers.at(-1)!.text, answer, questions.join(' | '))
  }
})

test('a question with any word of its own is left to others', () => {
  // Only the two fields that are set here exist, and the cast hides that from the type check. If
  // readCombining comes to need another field, it has to be added.
  const plan = { screenMonth: '2026-05', months: ['2026-05', '2026-04'] }
  // A wording that is not taken becomes null, as the table writes it, because a strict comparison
  // would tell undefined from null.
  const read = (text: string) => readCombining(text, plan as never)?.ask ?? null
  // Words that only point back, such as "the three days", do not stop a sum. Words that bring in
  // something new do: "usual", "rent", "the limit" and "per week" each need more than the earlier
  // figures. "How much in total" points back to nothing, so it is a question of its own.
  for (const [text, ask] of [
    ['so, by how much?', 'difference'],
    ['which one more', 'which'],
    ['How much is that for the three days?', 'sum'],
    ['is that more than usual?', null],
    ['was rent higher in May?', null],
    ['which one is closest to the limit', null],
    ['in which month did I spend the most', null],
    ['how much in total', null],
    ['how much more per week', null],
  ] as const) {
    deepEqual([text, read(text)], [text, ask])
  }
  // "A year" and "per year" ask for a rate, while "this year" names a period and must not multiply
  // anything.
  deepEqual(['a year?', 'and how much is that per year', 'how much this year'].map(asksForYear), [
    true,
    true,
    false,
  ])
})
