/*
 * Stores paychecks and bonuses as rows and checks what the chat says about a raise, a bonus or a
 * year of pay. The tests share one ledger and empty it before each set of rows, so that earlier
 * pay cannot shift the figures. With today fixed at May 20, 2026, May is the running month and
 * April the last whole one.
 */
import { equal, match } from 'node:assert/strict'
import { test } from 'node:test'
import { storeRow } from '../../budget/figures/stored-rows.ts'
import { emptyLedger, openFreshLedger } from '../../budget/fresh-ledger.ts'
import { checkAnswers, converse } from './conversation.ts'

process.env.ORVEL_TODAY = '2026-05-20'
openFreshLedger()

/**
 * The position of an amount gives its month: the first falls on 2026-01-15. The zero in the date
 * is fixed, so at most nine amounts fit.
 */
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
  // The third amount is the first of 3,100, hence March. 100 on 3,000 is 3.3%, and twelve times
  // 100 is 1,200 a year.
  const raise =
    'Your salary from Acme Payroll went up on March 15, 2026, from $3,000 to $3,100: $100 more each time (3.3%), $1,200 a year.'
  for (const question of [
    'Did I get a raise this year?',
    'did my salary go up',
    'when was my last pay rise?',
  ])
    equal(await ask(question), raise, question)
  equal(await ask('did I get a raise in April'), `Not in that time. ${raise}`)

  equal(await ask('did the money from Acme Payroll go up?'), raise.replace('Your salary', 'The money'))

  payEachMonth([3000, 3000, 3000, 3000, 3000])
  match(
    await ask('did I get a raise?'),
    /^Your salary from Acme Payroll has not changed: .*\$3,000 since January 15/,
  )
})

test('what follows a paycheck or a bonus is about it, and a bonus by its name is no other one', async () => {
  emptyLedger()
  const row = { merchant: 'Acme Payroll', category: 'Wages', type: 'income' } as const
  // Months count from zero, so 5 is June 2025. Date.UTC carries numbers above 11 into the next
  // year, and the last one, 16, is May 2026.
  const months = Array.from({ length: 12 }, (_, at) => new Date(Date.UTC(2025, 5 + at, 15)))
  for (const [at, day] of months.entries()) {
    // Positions 0 to 8 are June to February at 3,000; from March on it is 3,100.
    storeRow({
      ...row,
      name: 'ACME PAYROLL',
      date: day.toISOString().slice(0, 10),
      amount: at < 9 ? 3000 : 3100,
    })
  }
  storeRow({ ...row, name: 'ACME BONUS', date: '2025-07-10', amount: 500 })
  storeRow({ ...row, name: 'ACME WEIHNACHTSGELD', date: '2025-12-10', amount: 800 })
  storeRow({ merchant: 'Hill Street Homes', category: 'Rent/Mortgage', date: '2026-04-01', amount: -1000 })
  // The $33,200 runs up to April: nine times 3,000 and two times 3,100. For 2025 there are seven
  // paychecks, 21,000, and the two bonuses of 500 and 800 make it 22,300.
  await checkAnswers([
    [['what is left after rent?', /^\$2,100 is left\. \$3,100 came in as salary during April 2026/]],
    [
      ["what's my paycheck", /\$3,100 on May 15, 2026/],
      ['is that more than in December?', /\$100 more than December 2025, which was \$3,000/],
      ['by how many percent?', /3\.3% more/],
      ['how much is that a year?', /^\$33,200 came in as salary/],
    ],
    [
      ['salary in 2025', /\$21,000 came in as salary/],
      ['in total with the bonus', /\$22,300 came in as pay/],
      ['how much of that was the Weihnachtsgeld?', /^\$800 /],
      ['and in 2026?', /^No pay .* is called Weihnachtsgeld\.$/],
      ['and Urlaubsgeld?', /^No pay .* is called Urlaubsgeld/],
    ],
    [
      ['summer bonus', /\$500 on July 10, 2025/],
      ['is it more than the winter one?', /\$300 less than/],
    ],
    [
      ['was the summer bonus higher than the winter bonus?', /\$300 more in winter bonus/],
      ['my gross salary', /before taxes is not in your ledger/],
    ],
  ])
})
