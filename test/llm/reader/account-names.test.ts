/*
 * Checks how questions are matched with the accounts of a ledger: which account is named, which
 * one is named but unknown, and which kind of account a balance is about. The readers share a
 * context of known names, and some cases swap its accounts to make a name ambiguous. Where two
 * accounts fit equally well the answer is null and not a guess.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { cutNameFromText, readAccountNamed, readScopeAccount } from '../../../src/llm/reader/account-names.ts'
import { refineBalanceScope } from '../../../src/llm/reader/balance-scope.ts'
import { readLoanAccount } from '../../../src/llm/reader/loan-names.ts'
import { readUnknownAccount } from '../../../src/llm/reader/unknown-accounts.ts'
import { namesContext } from './names-context.ts'

/**
 * Replaces the accounts and keeps the other names of the shared context.
 */
const ofAccounts = (...accounts: string[]) => ({ ...namesContext, accounts })

test('an account is named whole, by a word of its own or by what it owes', () => {
  // One word is enough when a single account has it, as visa does here. In the second question the
  // account's name is part of a payee, so it names no account.
  for (const [question, account] of [
    ['what do i still owe on the car loan', 'Auto Loan'],
    ['how much did i pay to travel visa payment in may', null],
    ['what is my visa balance', 'Travel Visa'],
    ['what is on the travel card', 'Travel Visa'],
    ['how much on visa', 'Travel Visa'],
    ['i paid with cash', null],
  ] as const)
    equal(readAccountNamed(question, namesContext), account, question)
  // Both cards share the word visa, so it decides nothing; rewards belongs to one of them and
  // does.
  const cards = ofAccounts('Visa Signature', 'Visa Rewards')
  equal(readAccountNamed('what is my visa balance', cards), null)
  equal(readAccountNamed('what is my visa rewards balance', cards), 'Visa Rewards')
  const german = ofAccounts('Girokonto', 'Tagesgeldkonto')
  equal(readAccountNamed('and on the Tagesgeld?', german), 'Tagesgeldkonto')
  equal(readAccountNamed('how much goes to rainy day', namesContext), 'Rainy Day Savings')
  // The first part of the compound was enough above. A second account that begins the same way
  // makes it ambiguous.
  equal(readAccountNamed('and on the Tagesgeld?', ofAccounts(...german.accounts, 'Tagesgeldkonto ING')), null)
})

test('an account called like a measure or a shop counts only where an account must stand', () => {
  const context = ofAccounts('Savings', 'Amex')
  // The same word is an account after "went to", but a measure in "savings rate".
  equal(readScopeAccount('how much went to savings', context), 'Savings')
  equal(readScopeAccount('what is my savings rate', context), null)
  equal(readScopeAccount('how much at amex travel', context), null)
})

test('an account called like the file of its bank is meant only where it is called an account', () => {
  for (const name of ['Transactions', 'Account statement']) {
    const context = ofAccounts(name, 'Amex')
    for (const question of [
      'how many transactions in may',
      'find all my transactions',
      'my account statement',
    ])
      equal(readAccountNamed(question, context), null, question)
    // The very names that were ignored above are found once the word account follows them.
    equal(readAccountNamed(`how much on my ${name.toLowerCase()} account`, context), name)
  }
})

test('names are cut without moving the rest', () => {
  // The name is found although the question writes "and" for "&". Its 15 characters become 15
  // spaces, so positions in the rest of the text stay valid.
  equal(cutNameFromText('food and dining in march', 'Food & Dining'), `${' '.repeat(15)} in march`)
  const context = { ...namesContext, merchants: ['Amazon', 'Amazon Prime'] }
  // The first amazon belongs to the longer name Amazon Prime and is left alone.
  equal(cutNameFromText('amazon prime and amazon', 'Amazon', context), `amazon prime and ${' '.repeat(6)}`)
})

test('questions about a balance find the account, and say which one is missing', () => {
  equal(readLoanAccount("What's my car loan balance?", namesContext), 'Auto Loan')
  // Two loans are named, so neither is chosen.
  equal(readLoanAccount('My car and student loan balance', namesContext), null)
  // A card counts as missing when a name of its own stands before it and no account has that name.
  // Visa is known from Travel Visa. General words, a gift card, an excluded card and a card shop
  // name no account.
  for (const [question, account] of [
    ['how much did I spend on my sapphire card', 'Sapphire Card'],
    ['how much at Costco with my amex', 'Amex'],
    ['how much at Costco with my visa', null],
    ['how much did I spend on my credit card', null],
    ['how much did I spend on that card', null],
    ['how much did I spend on a gift card', null],
    ['spent on dining except the chase card', null],
    ['spent on toner for my little card shop', null],
  ] as const)
    equal(readUnknownAccount(question, namesContext), account, question)
})

test('kinds of accounts make the scope of a balance', () => {
  const balance = {
    ...({ metric: 'balance', scope: { kind: 'all' }, period: { kind: 'all' }, groupBy: 'none' } as const),
    ...({ compare: 'none', aggregate: 'total', sort: 'amount', limit: 8 } as const),
  }
  const kindOf = (text: string) => {
    const { scope, accountKind } = refineBalanceScope({ ...balance }, text, namesContext)
    // The kind comes first if there is one; otherwise the scope tells whether it is still
    // everything or one name.
    return accountKind ?? (scope.kind === 'all' ? 'all' : scope.name)
  }
  equal(kindOf('savings and checking together'), 'cash')
  equal(kindOf('how much is in the bank'), 'cash')
  equal(kindOf('what do i owe'), 'debt')
  // The word loan narrows the debts to loans.
  equal(kindOf('what do i owe on my loan'), 'loan')
  // Net worth covers all accounts, so naming the cards in addition does not narrow it.
  equal(kindOf('my net worth including the cards'), 'all')
})
