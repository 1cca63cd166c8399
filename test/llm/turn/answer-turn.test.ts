/*
 * Checks what surrounds an answer: money in other currencies, overlong input, and names that hold
 * markup. The first test calls the refusal directly with made-up names, while the others converse
 * with one household ledger that is opened once. Rows, accounts and currencies added by a test
 * stay there for those after it.
 */
import { deepEqual, equal, match } from 'node:assert/strict'
import { test } from 'node:test'
import { setAccountsCurrency } from '../../../src/budget/ledger/account-currencies.ts'
import { setAccount } from '../../../src/budget/ledger/accounts.ts'
import { otherCurrencyRefusal } from '../../../src/llm/turn/other-currency-refusal.ts'
import { storeRow } from '../../budget/figures/stored-rows.ts'
import { openHousehold } from '../../budget/query/household.ts'
import { converse } from './conversation.ts'

openHousehold()

test('a question about money in another currency is turned away by its whole name', () => {
  const currencies = [
    { currency: 'EUR', name: 'euros', accounts: ['Savings', 'EU'], merchants: ['Savings Bank Ulm', 'Rent'] },
    { currency: 'GBP', name: 'pounds', accounts: [], merchants: ['Next'] },
  ]
  // These names belong to the ledger's own currency. "Joint Savings" must win over the shorter
  // "Savings" inside it, or a question about it would be turned away.
  const names = { accounts: ['Joint Savings'], merchants: ['Corner Books'], categories: ['Groceries'] }
  // Whole names count, not parts of words: "parents" contains "rent" but names no merchant. Common
  // words such as "savings" or "next" count as names only where the wording points to one.
  for (const [question, name] of [
    ['What is in my Savings?', 'Savings'],
    ['How much did I put into savings?', undefined],
    ['How much did I spend at savings bank ulm?', 'Savings Bank Ulm'],
    ['What is in my Joint Savings?', undefined],
    ['What did my parents get?', undefined],
    ['How much did I spend in the EU?', undefined],
    ['What did I spend at next?', 'Next'],
    ['What is due next month?', undefined],
  ] as const) {
    // The refusal begins with the name, so the part before " is kept in " is what was recognised.
    // No refusal stays undefined.
    equal(otherCurrencyRefusal(question, currencies, names)?.split(' is kept in ')[0], name, question)
  }
})

test('a figure tells which currencies it leaves out, and other answers do not', async () => {
  setAccount('Konto', 'checking', 10)
  storeRow({
    date: '2026-04-02',
    merchant: 'Bakery Ulm',
    amount: -3,
    account: 'Konto',
    category: 'Groceries',
  })
  setAccountsCurrency(['Konto'], 'EUR')
  const answers = await converse('How much was rent in April?', 'hi', 'How much did I spend at Bakery Ulm?')
  // The path and the currencies left out are joined into one list, so a lone path means that no
  // currency was left out.
  deepEqual(
    answers.map(({ path, leftOut }) => [path, ...leftOut]),
    [['query', 'EUR'], ['smalltalk'], ['decline']],
  )
})

test('a pasted text is not searched for names, and is told what to do', async () => {
  // The repeated question comes to 22,000 characters. The one after it must still be answered,
  // with the long text in its history.
  const [long, next] = await converse('How much did I spend? '.repeat(1000), 'How much was rent in April?')
  match(long.text, /^That is too long for me to read\. Ask one thing at a time/)
  match(next.text, /^You spent \$1,200 on Rent/)
})

test('a long line of marks behind an answer has its reply at once', async () => {
  const line = '-'.repeat(990)
  // Where a pattern tries every way to share it out, this takes longer than anybody waits.
  equal((await converse('What did I spend in April?', line, line)).length, 3)
})

test('a name cannot put a link or a bold word into a question back', async () => {
  storeRow({ date: '2026-04-03', merchant: '[Prize](http://evil.example) **Plumbing**', amount: -9 })
  const [{ text, followUps }] = await converse('How much did I spend at Plumbng?')
  // Markdown makes a link of "](" only when the two marks touch, so the blank between them keeps
  // the name plain text. The follow-up still carries the name as it was stored.
  match(text, /Did you mean \[Prize\] \(/)
  deepEqual(followUps, ['[Prize](http://evil.example) **Plumbing**'])
})
