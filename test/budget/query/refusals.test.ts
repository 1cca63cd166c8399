/*
 * Checks which worksheets queryProblem turns down, and with what words, before a query is run. The
 * cases move from an empty ledger, through one that holds only hand-entered figures, to one with
 * expenses in March and May but none in April. Each table pairs some worksheet fields with a
 * pattern for the refusal, or with null where the question must be let through.
 */
import { equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { setPlanned } from '../../../src/budget/figures/plan-lines.ts'
import { setAccount } from '../../../src/budget/ledger/accounts.ts'
import { queryProblem } from '../../../src/budget/query/refusals.ts'
import type { Period, Worksheet } from '../../../src/budget/query/worksheet.ts'
import { idOf, storeRow } from '../figures/stored-rows.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { worksheetOf } from './worksheets.ts'

process.env.ORVEL_TODAY = '2026-06-10'
openFreshLedger()
beforeEach(emptyLedger)

function check(cases: [Partial<Worksheet>, RegExp | null][]) {
  for (const [fields, expected] of cases) {
    const problem = queryProblem(worksheetOf(fields))
    // A missing problem is tested as an empty string, which none of the patterns match, so a
    // worksheet that is wrongly let through fails here too.
    equal(
      expected ? expected.test(problem ?? '') : problem === null,
      true,
      `${JSON.stringify(fields)}: ${problem}`,
    )
  }
}

const month = (month: string): Period => ({ kind: 'month', month })
const shop = { kind: 'merchant', name: 'Costco' } as const

test('what no ledger could answer is refused before anything is imported', () => {
  // The ledger is empty for this whole table, yet the first four cases must get their own message.
  // Contradictions in the worksheet therefore have to be looked for before the check for imported
  // data.
  check([
    [{ minAmount: 80, maxAmount: 20 }, /^A minimum of \$80 is above the maximum of \$20,/],
    [{ metric: 'net', minAmount: 80 }, /^An amount threshold only applies to transactions/],
    [{ metric: 'planned', groupBy: 'month' }, /has no transactions of its own/],
    [{ metric: 'remaining', scope: shop }, /no plan for Costco. Ask how much you spent at Costco instead\.$/],
    [{ metric: 'income', minAmount: 80 }, /^Nothing is imported yet/],
    [{ metric: 'balance' }, /^Nothing is imported yet/],
  ])
  // What was entered by hand is there all the same.
  setAccount('Checking', 'checking', 100)
  setPlanned('2026-06', idOf('Groceries'), { plannedAmount: 300 })
  check([
    [{ metric: 'balance' }, null],
    [{ metric: 'remaining' }, null],
  ])
})

test('what this ledger does not hold is refused', () => {
  // April lies between the two dates but has no row, so it is refused although the ledger covers
  // March to May.
  for (const date of ['2026-03-20', '2026-05-03']) storeRow({ date, type: 'expense' })
  check([
    [{}, /^Nothing is imported for June 2026\. The ledger covers March 2026 to May 2026\.$/],
    [{ period: month('2026-04') }, /^Nothing is imported for April 2026/],
    [{ period: month('2026-05') }, null],
    [{ metric: 'recurring' }, null],
    [{ metric: 'balance' }, /^No account balances are entered/],
    [{ period: { kind: 'months', from: '2026-05', to: '2026-04' } }, /runs backwards/],
    [
      { period: { kind: 'all' }, scope: { kind: 'category', name: 'Zebras' } },
      /^There is no Zebras category/,
    ],
    [{ period: { kind: 'all' }, category: 'Zebras' }, /^There is no Zebras category/],
    [{ period: { kind: 'all' }, metric: 'planned' }, /^A plan is set per month/],
  ])
})

test('in the first month of the ledger everybody looks new', () => {
  // March is the first month, so nothing earlier can show who is new. May has March before it and
  // passes, and so does March once the question names a single merchant.
  for (const date of ['2026-03-20', '2026-05-03']) storeRow({ date, type: 'expense' })
  check([
    [
      { newMerchants: true, period: { kind: 'all' } },
      /every merchant in it would look new.* Ask about April 2026 or a/,
    ],
    [{ newMerchants: true, period: month('2026-03') }, /every merchant in March 2026 would/],
    [{ newMerchants: true, period: month('2026-03'), scope: shop }, null],
    [{ newMerchants: true, period: month('2026-05') }, null],
  ])
})
