/*
 * Checks that an account can be asked for by name from its rows alone, whether or not a balance is
 * kept for it, and that an account with an everyday name does not narrow other questions.
 */
import { test } from 'node:test'
import { removeAccount, setAccount } from '../../../src/budget/ledger/accounts.ts'
import { storeRow } from '../../budget/figures/stored-rows.ts'
import { openHousehold } from '../../budget/query/household.ts'
import { checkAnswers } from './conversation.ts'

openHousehold()
const stall = { name: 'STALL', merchant: 'Stall', category: 'Groceries', type: 'expense' } as const
storeRow({ ...stall, date: '2026-05-04', amount: -12, account: 'Cash' })
storeRow({ ...stall, date: '2026-05-06', amount: -30, account: 'Transactions' })
// The rows on Visa remain when the account goes, so its $179.99 must still be found.
removeAccount('Visa')
// From here "Transactions" is a real account with a balance, yet "all my Streamly transactions"
// must still find 5 rows and not look inside that account.
setAccount('Transactions', 'checking', 50)

test('an account is asked for by name before it has a balance, and one called "Transactions" takes no other rows away', () =>
  checkAnswers([
    [['How much did I spend in cash in May?', /^You spent \$12 on Cash in May 2026/]],
    [['How much did I spend on my visa in May?', /^You spent \$179\.99 on Visa in May 2026/]],
    [['Find all my Streamly transactions', /^5 transactions at Streamly/]],
    [['How much did I spend on my transactions account in May?', /^You spent \$30 on Transactions/]],
  ]))
