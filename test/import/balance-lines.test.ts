/*
 * Tries the preview's check of a running balance, in which the balance beside a row should follow
 * from its neighbour's by the amount of a row. Lines are joined under a header and given to
 * analyzeCsv, whose notes are cut down to one doubted line or null. The same June rows are first
 * spoiled in one place, then listed in ways that must raise no doubt.
 */
import { equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { analyzeCsv } from '../../src/import/preview.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'

openFreshLedger()
beforeEach(emptyLedger)

/** What the preview says of a running balance: the line that it doubts, or null. */
function doubtedLine(lines: readonly string[], header = 'Date,Description,Amount,Balance'): string | null {
  const note = analyzeCsv([header, ...lines].join('\n'), 'statement.csv').notes?.find((each) =>
    /^balance/.test(each),
  )
  // Behind the prefix the note is JSON, and its line is text, hence '4' and not 4 below.
  return note === undefined ? null : JSON.parse(note.replace(/^balanceLine\|/, '')).line
}

const june = [
  '2026-06-01,CAFE,-5.00,995.00',
  '2026-06-02,MARKET,-20.00,975.00',
  '2026-06-03,RENT,-400.00,575.00',
  '2026-06-04,ACME PAYROLL,1500.00,2075.00',
  '2026-06-04,SHELL,-50.00,2025.00',
  '2026-06-09,GYM,-25.00,2000.00',
  '2026-06-12,METRO,-10.00,1990.00',
]
const misprinted = june.with(2, '2026-06-03,RENT,-40.00,575.00')

test('a line whose balance does not go on by its amount is named, in either order', () => {
  equal(doubtedLine(misprinted), '4')
  equal(doubtedLine(misprinted.toReversed()), '6')
  equal(doubtedLine(june.toSpliced(2, 1)), '4')
})

test('balances that agree are not doubted, however the bank lists them', () => {
  const savings = [
    '2026-06-01,FEE,-1.00,99.00',
    '2026-06-04,INTEREST,2.00,101.00',
    '2026-06-08,FEE,-1.00,100.00',
  ]
  const named = (rows: readonly string[], account: string) => rows.map((row) => `${row},${account}`)
  // In the last case August starts at 1065.00 after June's 1990.00, a jump that its -5.00 does not
  // explain.
  for (const [what, lines, header] of [
    ['newest first', june.toReversed()],
    ['the payments of a day in another order', [...june.slice(0, 3), june[4], june[3], ...june.slice(5)]],
    ['pending ones among them', [...june.slice(0, 4), '2026-06-04,PENDING TAXI,-9.00,', ...june.slice(4)]],
    ['one balance for each day', june.with(3, '2026-06-04,ACME PAYROLL,1500.00,')],
    ['two accounts by turns', [...june, ...savings].sort()],
    [
      'two accounts, named',
      [...named(june, 'Current'), ...named(savings, 'Savings')],
      'Date,Description,Amount,Balance,Account',
    ],
    [
      'one balance for both',
      june.map((row, at) => `${row},${at % 3 ? 'Current' : 'Savings'}`),
      'Date,Description,Amount,Balance,Account',
    ],
    [
      'a month that was not exported',
      [
        ...june,
        ...june.map((row) =>
          row.replace('-06-', '-08-').replace(/\d+\.\d\d$/, (sum) => `${Number(sum) + 70}.00`),
        ),
      ],
    ],
  ] as const)
    equal(doubtedLine(lines, header), null, what)
})
