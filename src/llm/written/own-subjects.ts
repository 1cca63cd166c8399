import { words } from '../reader/wording.ts'

/** What a figure of the person's own would need that no bank export carries; null where an export may do. */
export function whatExportLacks(subject: string): string | null {
  return exportLacks.find(([figure]) => figure.test(subject))?.[1] ?? null
}

const exportLacks: readonly [RegExp, string][] = [
  [
    words('cost basis'),
    'what you paid for each holding, which a brokerage statement carries and a bank export does not',
  ],
  [
    words('capital gains?'),
    'the sale price and the purchase price of each holding sold, from a brokerage statement',
  ],
  [
    words('annual percentage (yield|rate)|apy|apr|interest rate'),
    'the rate on the account or card, which the bank quotes and the transactions do not',
  ],
  [
    words('(discretionary|disposable) income'),
    'your tax and payroll deductions, which a bank export shows only as the net deposit',
  ],
  [words('(real|nominal) income'), 'an inflation series to adjust the deposits by'],
  [
    words('(marginal|effective) tax rate|tax (deductions?|credits?|withholdings?|brackets?)|withholding'),
    'your tax return or payslip, which a bank export does not carry',
  ],
  [
    words('(negative)? amorti[sz]ation|balloon payment|principal|escrow|debt service|minimum payment'),
    "the loan's balance, rate and term from the lender's statement",
  ],
  [
    words('(accrued|compound|simple) interest'),
    'the balance and the rate the interest is charged or earned on',
  ],
  [words('(sinking|emergency) fund'), 'a goal you set: Orvel can hold it as a target on the Spending screen'],
  [
    words('liquidity|solvency|insolvency'),
    'every asset and debt you hold, not only the accounts imported here',
  ],
  [
    words('statement credit|chargeback|reversal|authorization hold|settlement|(cleared|book) balance'),
    "the card issuer's statement, which shows these and a transaction export does not",
  ],
  [
    words('(cash basis|accrual) accounting|zero based budgeting|opportunity cost'),
    'a method, not a figure: it is a way of keeping books, not something a ledger holds',
  ],
]
