import { test } from 'node:test'
import { setPlanned } from '../../../src/budget/figures/plan-lines.ts'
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
  const due =
    /so \$305 is left\..* Still due by May 31, 2026: \$150 for North Mutual, which leaves \$155 free, \$14\.09 a day\.$/
  await checkAnswers([
    [['how much is left this month', due]],
    [['can I still spend $100 this month', /^Yes, the plan has room for that\./]],
    [['can I still spend $200 this month', /^Not beside what is still due\./]],
    [['can I still spend $400 this month', /^No, that is more than the plan has left\./]],
    // A month that is over has nothing to come.
    [['how much was left in April', /^(?!.*Still due)/s]],
  ])
})
