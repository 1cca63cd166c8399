import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { bareSubject } from '../../../src/llm/written/own-subjects.ts'
import { namesContext } from '../reader/names-context.ts'

const plan = {
  ...namesContext,
  accounts: ['Chase Sapphire', 'Joint Checking'],
  merchants: ['Vanguard', 'AT&T', 'BP'],
}

test('a subject is told without the shop, the account and the time beside it', () => {
  for (const [said, subject] of [
    ['cost basis on Vanguard', 'cost basis'],
    ["Chase Sapphire card's interest rate", 'interest rate'],
    ['interest rate on the Joint Checking account right now', 'interest rate'],
    ['discretionary income from January to March', 'discretionary income'],
    ['marginal tax rate for 2025 so far', 'marginal tax rate'],
    // Nothing but its name tells what it is.
    ['AT&T bill', 'AT&T bill'],
    ['Vanguard', 'Vanguard'],
  ] as const)
    equal(bareSubject(said, plan), subject)
})
