/*
 * Checks when a question about a merchant is ambiguous enough to be asked back, and when its
 * wording already settles which figure is meant. The household ledger is opened first, and three
 * rows are added to it before the tests query it.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { answerQueryWithClaims } from '../../../src/budget/query/answer.ts'
import type { Worksheet } from '../../../src/budget/query/worksheet.ts'
import { askWhichFigure } from '../../../src/llm/worksheet/which-figure.ts'
import { planContext } from '../../../src/payloads/plan-context.ts'
import { storeRow } from '../../budget/figures/stored-rows.ts'
import { openHousehold } from '../../budget/query/household.ts'
import { worksheetOf } from '../../budget/query/worksheets.ts'

openHousehold()
storeRow({
  date: '2026-04-03',
  merchant: 'Venmo',
  name: 'VENMO',
  amount: -30,
  category: 'Gifts',
  type: 'expense',
})
// Together with the payment of 30 above, this gives Venmo money in both directions within April.
storeRow({
  date: '2026-04-04',
  merchant: 'Venmo',
  name: 'VENMO',
  amount: 55,
  category: 'Other Income',
  type: 'income',
})
// Under the bare name Acme this row is an expense, which is what makes the income question below
// need a wider scope.
storeRow({
  date: '2026-04-05',
  merchant: 'Acme',
  name: 'ACME',
  amount: -9,
  category: 'Gifts',
  type: 'expense',
})

const april = { kind: 'month', month: '2026-04' } as const

/**
 * The period is all time unless fields, spread last, replaces it. The result has three shapes:
 * null when nothing needs settling, the adjusted worksheet, or a list of the question followed by
 * its option labels.
 */
function ask(question: string, merchant: string, fields: Partial<Worksheet> = {}) {
  const scope = { kind: 'merchant', name: merchant, members: [merchant] } as const
  const worksheet = worksheetOf({
    scope: { ...scope, members: [merchant] },
    period: { kind: 'all' },
    ...fields,
  })
  const answer = askWhichFigure(question, worksheet, planContext(), answerQueryWithClaims)
  if (!answer) return null
  return 'use' in answer ? answer.use : [answer.question, ...answer.options.map(({ label }) => label)]
}

test('money that went both ways is asked about, unless the question says which way', () => {
  deepEqual(ask('Venmo in April?', 'Venmo', { period: april }), [
    'Money went both ways with Venmo in that period. Which do you mean?',
    'Paid to Venmo',
    'Received from Venmo',
  ])
  // "Spend" already says which way the money went, so the same merchant and month need no
  // question.
  equal(ask('How much did I spend at Venmo in April?', 'Venmo', { period: april }), null)
  equal(ask('Corner Books in April?', 'Corner Books', { period: april }), null)
})

test('what something costs is its price where it repeats, and else asked about', () => {
  const price = ask('What does Streamly cost?', 'Streamly')
  equal(price && 'metric' in price && price.metric, 'recurring')
  deepEqual(ask('What did Streamly cost?', 'Streamly'), [
    'For Streamly, do you mean:',
    'Latest payment',
    'Total paid',
    'Estimated yearly cost',
  ])
  const total = ask('How much have I paid Streamly?', 'Streamly')
  equal(total && 'metric' in total && total.metric, 'spend')
  const newest = ask('How much was my last Streamly bill?', 'Streamly')
  equal(newest && 'latest' in newest && newest.latest, true)
  equal(ask('What did Skyline Air cost?', 'Skyline Air'), null)
  equal(ask('What did Streamly cost in April?', 'Streamly', { period: april }), null)
})

// The scope goes in with Acme as its one member and comes back with Acme Payroll added, while its
// name stays Acme.
test('money in is looked for at those of the same name who paid', () => {
  const answer = ask('How much has Acme paid me?', 'Acme', { metric: 'income' })
  deepEqual(answer && 'scope' in answer && answer.scope, {
    kind: 'merchant',
    name: 'Acme',
    members: ['Acme', 'Acme Payroll'],
  })
})
