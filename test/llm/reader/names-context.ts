/*
 * Builds one fixture ledger that tests hand to the question readers as their context. June 2026 is
 * the month on screen and the months run newest first. Category names are taken from the taxonomy,
 * so they follow it when it changes, while merchants and accounts are fixed. Each key of
 * accountKinds has to repeat an account name to the letter, or that account has no kind.
 */
import { taxonomy } from '../../../src/budget/names/taxonomy.ts'
import type { PlanContext } from '../../../src/payloads/plan-context.ts'

/** A ledger with names that are easily taken for something else. */
export const namesContext: PlanContext = {
  screenMonth: '2026-06',
  months: ['2026-06', '2026-05', '2026-04', '2026-03'],
  categories: taxonomy.map(({ name }) => name),
  merchants: [
    ...[
      'March & Co',
      'Target',
      'Next',
      'Dollar Tree',
      'Uber',
      'Uber Eats',
      'Costco',
      'Coffee Bean',
      'City Food Bank',
      'Starbucks',
    ],
    ...[
      "Trader Joe's",
      'Café Müller',
      'BAECKEREI SCHULZ',
      '寿司屋',
      'モバイルSuica',
      'dm',
      'H&M',
      'Best Buy',
    ],
    ...[
      'SQ *ORBIT CAFE',
      'Blue Finch Coffee #0412',
      'Blue Door',
      'Osteria Lina',
      'City Food Bank',
      'BLFNCH 0423',
    ],
    ...['Harlow Medical Group', 'Travel Visa Payment', 'Northside Auto Repair'],
  ],
  accounts: [
    'Everyday Checking',
    'Rainy Day Savings',
    'Travel Visa',
    'Cash Back Mastercard',
    'Auto Loan',
    'Savings',
  ],
  accountKinds: {
    'Everyday Checking': 'checking',
    'Rainy Day Savings': 'savings',
    'Travel Visa': 'credit',
    'Cash Back Mastercard': 'credit',
    'Auto Loan': 'loan',
    Savings: 'savings',
  },
  merchantOfBankWord: (word) =>
    word === 'kindergeld' ? { merchant: 'Harlow Medical Group', isInAllRows: true } : null,
}
