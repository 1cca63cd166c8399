/*
 * Recognises a question about a figure that bank exports do not carry, and tells what that figure
 * would need. notInExport walks a fixed table of patterns and explanations and stops at the first
 * match, so the order of the rows decides where two could apply. A question that matches no row
 * gives null, and the caller goes on as usual.
 */
import { words } from '../reader/wording.ts'

/** The figure of a person's own that a question names and no bank export carries, and what it would need; else null. */
export function notInExport(asked: string): { figure: string; needs: string } | null {
  for (const [pattern, needs] of exportLacks) {
    // Without a match exec gives null, and the empty array leaves `figure` undefined. With one, it
    // is the wording found in the question, not a name from the table.
    const [figure] = pattern.exec(asked) ?? []
    if (figure) return { figure, needs }
  }
  return null
}

/**
 * Specific phrases and broad ones share this list: "compound interest rate" meets the "interest
 * rate" row before the one on compound interest. The explanations have no capital or full stop at
 * their edges, so they fit inside a sentence.
 */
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
  [
    words('debt.to.income|dti'),
    'your income before taxes, which stands on your payslip; a bank export has what reached your account',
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
  [
    words('(sinking|emergency) fund'),
    'a goal you set: Orvel can hold it under "Savings goals" on the Habits screen',
  ],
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
