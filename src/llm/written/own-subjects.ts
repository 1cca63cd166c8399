import type { PlanContext } from '../../payloads/plan-context.ts'
import { withoutTimes } from '../reader/time-names.ts'
import { words } from '../reader/wording.ts'

/** What a figure of the person's own would need that no bank export carries; null where an export may do. */
export function whatExportLacks(subject: string): string | null {
  return exportLacks.find(([figure]) => figure.test(subject))?.[1] ?? null
}

/** A subject without the shop, the account and the time beside it: "cost basis on Vanguard this year" is "cost basis". */
export function bareSubject(subject: string, plan: PlanContext): string {
  const lower = subject.toLowerCase()
  const bare = [...plan.accounts, ...plan.merchants]
    .filter((name) => name.trim().length > 2 && lower.includes(name.toLowerCase()))
    .sort((one, other) => other.length - one.length)
    .reduce((text, name) => text.replace(besideSubject(name), ' '), subject)
  const timeless = withoutTimes(bare.toLowerCase(), plan)
  const rest = Array.from(bare, (letter, at) => (timeless[at] === ' ' ? ' ' : letter)).join('')
  return rest.replace(/\s+/g, ' ').replace(leftBehind, '').trim() || subject
}

function besideSubject(name: string): RegExp {
  const named = `(?:(?:my|the|our) )?${RegExp.escape(name)}(?: account| card)?`
  return new RegExp(
    `(?<![\\p{L}\\p{N}])(?:(?:on|from|in|at|with|for|of|under|via|using) ${named}(?![\\p{L}\\p{N}])|${named}['’]s )`,
    'giu',
  )
}

/** What stood before a time or between two. */
const leftBehind =
  /(?: (?:from|in|on|at|for|to|since|during|over|until|through|and|right now|now|so far))+ *$/i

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
