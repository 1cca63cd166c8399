/*
 * Checks that bills still to come are taken into account when someone asks what is left or what
 * they can afford. A charge on the 27th of January to April, with none yet in May, makes North
 * Mutual the bill that is expected after May 20. The first test works with the plan, the second
 * with the balance; the second then removes both, so its last question has to stay at the end.
 */
import { test } from 'node:test'
import { setPlanned } from '../../../src/budget/figures/plan-lines.ts'
import { removeAccount } from '../../../src/budget/ledger/accounts.ts'
import { flatCategories } from '../../../src/budget/ledger/category-list.ts'
import { storeRow } from '../../budget/figures/stored-rows.ts'
import { openHousehold } from '../../budget/query/household.ts'
import { checkAnswers } from './conversation.ts'

openHousehold()
// It is May 20, and the insurance of this month still comes.
for (const month of ['01', '02', '03', '04'])
  storeRow({
    date: `2026-${month}-27`,
    name: 'NORTH MUTUAL',
    merchant: 'North Mutual',
    amount: -150,
    category: 'Insurance',
  })
for (const [name, plannedAmount] of [
  ['Groceries', 300],
  ['Insurance', 150],
] as const)
  setPlanned('2026-05', flatCategories().find((category) => category.name === name)!.id, { plannedAmount })

test('what is left of a plan names the charges that still come out of it', async () => {
  // The plan is 300 and 150, and 145 went on groceries, so 305 is left. Less the 150 still due,
  // 155 is free, which is 14.09 for each of the 11 days after May 20. Hence 100 fits, 200 fits
  // only without the bill, and 400 is more than the 305.
  const due =
    /so \$305 is left\. That leaves \$14\.09 a day .* Still due by May 31, 2026: \$150 for North Mutual, which leaves \$155 free\.$/
  await checkAnswers([
    [['how much is left this month', due]],
    [['can I still spend $100 this month', /^Yes, the plan has room for that\./]],
    [['can I still spend $200 this month', /^Not beside what is still due\./]],
    [['did I save money this month', / \$150 of bills is still due by May 31, 2026\./]],
    [['can I still spend $400 this month', /^No, that is more than the plan has left\./]],
    // A month that is over has nothing to come.
    [['how much was left in April', /^(?!.*Still due)/s]],
  ])
})

test('who asks whether something is affordable is told what still comes before the next pay', async () => {
  // These are strings for RegExp, so each backslash is doubled. Without a price about 681 would be
  // left; 500 less makes 181, and 900 turns it into 219 missing.
  const due = 'Still due by May 31, 2026: \\$150 for North Mutual, and about \\$\\d+ more '
  const planned = '\\$155 of the plan for May 2026 is free, with what is still due taken off\\.$'
  await checkAnswers([
    [
      [
        'Can I afford a $500 TV?',
        new RegExp(`About \\$181 would be left .* ${due}.*\\$500 is taken off.* ${planned}`),
      ],
    ],
    [['can we afford a sofa for 900?', new RegExp(`About \\$219 would be missing .* ${due}`)]],
    [['can we afford it?', new RegExp(`About \\$681 would be left .* ${due}`)]],
    [
      [
        'do I have enough for a $500 TV',
        /^Yes, as long as the cards are not paid: about \$181 would be left/,
      ],
    ],
  ])
  // Nobody has to enter a balance to be told.
  removeAccount('Checking')
  // With both plan lines at 0 as well, the answer has to start from the $3,000 that came in.
  for (const name of ['Groceries', 'Insurance'])
    setPlanned('2026-05', flatCategories().find((category) => category.name === name)!.id, {
      plannedAmount: 0,
    })
  await checkAnswers([
    [
      [
        'what can I still spend',
        new RegExp(`^About \\$1,006 would be left on May 31, 2026.* \\$3,000 came in .* ${due}`),
      ],
    ],
  ])
})
