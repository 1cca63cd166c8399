import { equal, match } from 'node:assert/strict'
import { test } from 'node:test'
import { storeRow } from '../../budget/figures/stored-rows.ts'
import { emptyLedger, openFreshLedger } from '../../budget/fresh-ledger.ts'
import { converse } from './conversation.ts'

process.env.ORVEL_TODAY = '2026-05-20'
openFreshLedger()

function payEachMonth(amounts: readonly number[]): void {
  emptyLedger()
  for (const [at, amount] of amounts.entries()) {
    const row = { merchant: 'Acme Payroll', name: 'ACME PAYROLL', category: 'Wages', type: 'income' } as const
    storeRow({ ...row, date: `2026-0${at + 1}-15`, amount })
  }
}

async function ask(question: string): Promise<string> {
  return (await converse(question))[0].text
}

test('a raise is read off the paychecks, and not off the running month', async () => {
  payEachMonth([3000, 3000, 3100, 3100, 3100])
  const raise =
    'Your salary from Acme Payroll went up on March 15, 2026, from $3,000 to $3,100: $100 more each time.'
  for (const question of [
    'Did I get a raise this year?',
    'did my salary go up',
    'when was my last pay rise?',
  ])
    equal(await ask(question), raise, question)
  equal(await ask('did I get a raise in April'), `Not in that time. ${raise}`)

  payEachMonth([3000, 3000, 3000, 3000, 3000])
  match(
    await ask('did I get a raise?'),
    /^Your salary from Acme Payroll has not changed: .*\$3,000 since January 15/,
  )
})
