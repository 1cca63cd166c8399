/*
 * Checks how a question about a kind of row, such as fees, pay or savings, becomes one or more
 * worksheets. Most of the work goes through kindWorksheet, which gives a list of kinds or null
 * when the question is not its to answer; askedKindIn is asked alone where only the presence of a
 * kind matters. The constants below are parts from which the expected worksheets are put together.
 * The last test runs a whole conversation to see what the user is told when a month has no such
 * rows.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import type { Worksheet } from '../../../src/budget/query/worksheet.ts'
import { askedKindIn } from '../../../src/llm/worksheet/asked-kinds.ts'
import { kindWorksheet } from '../../../src/llm/worksheet/kind-worksheet.ts'
import { planContext } from '../../../src/payloads/plan-context.ts'
import { openHousehold } from '../../budget/query/household.ts'
import { worksheetOf } from '../../budget/query/worksheets.ts'
import { converse } from '../turn/conversation.ts'

openHousehold()
/**
 * Read once, after the household is opened, and shared by the tests. A test that needs more names
 * spreads it into a copy, so that the others do not see them.
 */
const plan = planContext()

const april = { kind: 'month', month: '2026-04' } as const
const may = { kind: 'month', month: '2026-05' } as const
const all = { kind: 'all' } as const
const lastYear = { kind: 'months', from: '2025-01', to: '2025-12' } as const
/**
 * Christmas stands for two months, November and December 2025, so a bonus paid with the November
 * salary is found as well.
 */
const christmas = { kind: 'months', from: '2025-11', to: '2025-12' } as const
const weihnachtsgeld = { kind: 'merchant', name: 'Weihnachtsgeld', keyword: true } as const
/**
 * One single row: the rows of the whole history sorted by date, from which the pick takes one at
 * position 0. It serves questions that expect one amount, such as 'how much was the ATM fee'.
 */
const newest = { period: all, groupBy: 'transaction', sort: 'date', pick: { start: 0, count: 1 } } as const
/**
 * In these pairs rows names the kind and metric the direction of the money: debit for fees and
 * cash taken out, credit for pay, salary and bonus.
 */
const fees = { rows: 'fees', metric: 'debit' } as const
const pay = { rows: 'pay', metric: 'credit' } as const
const salary = { rows: 'salary', metric: 'credit' } as const
const bonus = { rows: 'bonus', metric: 'credit' } as const
const cash = { rows: 'cash', metric: 'debit' } as const

test('a kind is read with its time and its shape, as a category is', () => {
  // Several worksheets behind a question mean that it must be read in several ways or asks for
  // several kinds. 'fees and refunds in April' gives two, one for each kind, and both carry April
  // although the month is said once. Small words change the shape: 'total fees' lists the rows,
  // 'how many fees' sets asCount.
  const cases: [question: string, ...worksheets: Partial<Worksheet>[]][] = [
    ['any fees in April?', { ...fees, period: april }],
    ['how many fees in April', { ...fees, period: april, asCount: true }],
    ['total fees', { ...fees, period: all, groupBy: 'transaction' }],
    ['total salary', { ...salary, period: all }],
    ['what did I take home in April', { ...salary, period: april }],
    ['my largest fee', { ...fees, period: all, groupBy: 'transaction', aggregate: 'max' }],
    [
      'how much was the ATM fee',
      { ...fees, ...newest, scope: { kind: 'merchant', name: 'atm', keyword: true } },
    ],
    ['fees on my Visa in April', { ...fees, period: april, account: 'Visa' }],
    ["what's my normal salary?", { ...salary, ...newest }],
    ['how much was my bonus', { ...bonus, period: all, groupBy: 'transaction', sort: 'date' }],
    [
      'how much was my Christmas bonus',
      { ...bonus, period: christmas, groupBy: 'transaction', sort: 'date' },
    ],
    ['Christmas bonus last year', { ...bonus, period: christmas }],
    ['how much Weihnachtsgeld in April', { ...bonus, period: april, scope: weihnachtsgeld }],
    ['my salary last year with the bonus', { ...pay, period: lastYear }],
    ['when did I last get paid', { ...pay, period: all, groupBy: 'transaction', sort: 'date', latest: true }],
    ['how much did I get paid in April', { ...pay, period: april }],
    [
      'deposits over $900 in April',
      { metric: 'income', period: april, groupBy: 'transaction', minAmount: 900 },
    ],
    ['how much cash did we take out in April?', { ...cash, period: april }],
    ['how often did I withdraw cash in April', { ...cash, period: april, asCount: true }],
    [
      'what did I pay towards my Visa in April',
      { rows: 'card payments', metric: 'debit', period: april, account: 'Visa' },
    ],
    [
      'what payments did I make to my Visa in April',
      { rows: 'card payments', metric: 'debit', period: april, account: 'Visa', groupBy: 'transaction' },
    ],
    ['how much was deposited in April?', { metric: 'income', period: april }],
    ['my Visa payment in April', { rows: 'card payments', metric: 'debit', period: april, account: 'Visa' }],
    ['interest earned in April', { rows: 'interest', metric: 'credit', period: april }],
    ['what did the bank pay us in interest in April', { rows: 'interest', metric: 'credit', period: april }],
    // It may be either.
    [
      'interest in April',
      { rows: 'interest', metric: 'debit', period: april },
      { rows: 'interest', metric: 'credit', period: april },
    ],
    ['fees and refunds in April', { ...fees, period: april }, { rows: 'refunds', period: april }],
  ]
  for (const [question, ...worksheets] of cases) {
    const reading = kindWorksheet(question, plan)
    // A reading of null, or one without kinds, falls through the && chain as null or false. That
    // differs from the expected list, so the test fails with the question as its message and does
    // not throw.
    deepEqual(
      reading && 'kinds' in reading && reading.kinds.map(({ worksheet }) => worksheet),
      worksheets.map((fields) => worksheetOf({ period: may, ...fields })),
      question,
    )
  }
})

test('money put on a savings account is saved, whatever the account is called', () => {
  // Nothing in the name or in the questions says savings in English, so the kind can only come
  // from accountKinds. The name has to be in accounts as well.
  const named = {
    ...plan,
    accounts: [...plan.accounts, 'Tagesgeldkonto'],
    accountKinds: { ...plan.accountKinds, Tagesgeldkonto: 'savings' as const },
  }
  for (const question of [
    'how much did I put on the Tagesgeldkonto in April?',
    'how much money went to the Tagesgeldkonto in April?',
    'transfers to the Tagesgeldkonto in April',
  ]) {
    const reading = kindWorksheet(question, named)
    // Without a reading the list is empty and first is undefined, which the comparison below then
    // reports along with the question.
    const [first] = reading && 'kinds' in reading ? reading.kinds : []
    // Money put on the account is a credit there, so the metric is credit, although the question
    // speaks of money that leaves the user's hands.
    deepEqual(
      first?.worksheet,
      worksheetOf({ rows: 'savings', metric: 'credit', period: april, account: 'Tagesgeldkonto' }),
      question,
    )
  }
  // That is what was bought with it.
  equal(askedKindIn('how much did I put on my Visa in April?', named), null)
})

test('what asks for no rows of a kind is left to others', () => {
  // These must give null, not an empty list of kinds. 'flight fees in April' is close to 'any fees
  // in April?' above, yet the word before the fees takes it away from this reader.
  for (const question of [
    'how do I avoid ATM fees?',
    'how much cash do I have',
    'when will I get paid',
    'which bills got paid in April',
    'charges that come back every month',
    'flight fees in April',
  ]) {
    equal(kindWorksheet(question, plan), null, question)
  }
})

test('a name of the ledger that holds the word of a kind is no kind', () => {
  // Both names hold a word of a kind, but they end differently. 'Payday Lounge' is a place and
  // must not be taken for pay, while 'my late fee' stays a question about fees even though a
  // merchant is called 'Late Fee'.
  const named = { ...plan, merchants: [...plan.merchants, 'Payday Lounge', 'Late Fee'] }
  equal(askedKindIn('spent at Payday Lounge', named), null)
  equal(askedKindIn('my late fee', named)?.kind, 'fees')
})

test('a kind that the ledger lacks this month is told with its whole history, a missing name asked about', async () => {
  // Both questions are turns of one conversation. The first names no month and is told about May,
  // which has no fees, so the $15 of the whole history is added. The second names a merchant that
  // the ledger lacks and must ask back, not answer with zero.
  const [rare, unknown] = await converse('my fees', 'fees from Hogwarts in April')
  equal(rare.text, 'No fees in May 2026. You paid $15 in fees across your whole history.')
  equal(unknown.path, 'clarify')
})
