/*
 * Tests questions about what is in the accounts, what is owed and what will be left. The answers
 * rest on three balances: 900 in Checking, 300 owed on the Visa and 5,000 on the Car Loan. The
 * accounts are shared by all the tests and are changed on the way: the Visa loses its limit,
 * Checking falls to 50, and card payments are stored near the end. The tests run one after the
 * other, so moving one can change the numbers it meets. Follow-ups check that an account named
 * once is still meant later.
 */
import { test } from 'node:test'
import { setAccount } from '../../../src/budget/ledger/accounts.ts'
import { storeRow } from '../../budget/figures/stored-rows.ts'
import { openHousehold } from '../../budget/query/household.ts'
import { checkAnswers } from './conversation.ts'

// 900 in checking and 300 owed on the Visa, as of May 20.
openHousehold()
// A debt is entered as a positive number, and the kind of account makes it count against the rest:
// 900 - 300 - 5,000 = -4,400. The last number is the limit of the card.
setAccount('Visa', 'credit', 300, 1000)
setAccount('Car Loan', 'loan', 5000)

test('what is left on a card is no debt, and what is owed is not left', async () => {
  // 1,000 - 300 = 700 is left, and 300 of 1,000 is 30%. The pattern is shared by questions that
  // must all lead to this one sentence.
  const left = /^\$700 is left of the \$1,000 limit of Visa: \$300 is owed, 30% of it\.$/
  // The word "left" has two meanings here. On a card it is the room below the limit, but with "to
  // pay", or on a loan, it is the debt. A question about payments may come in between: $310 a
  // month, or $1,550 for five months, and "what's left on it" then returns to the balance of
  // $5,000.
  await checkAnswers([
    [
      ['What is left on my Visa?', left],
      ['how much can I still spend on it', left],
    ],
    [['how much is left to pay on my visa', /^Visa: \$300 owed\.$/]],
    [
      ['is any card over its limit', left],
      ['am I over the limit of my grocery budget', /^(?!Visa)/],
    ],
    [['how much is left on the car loan', /^Car Loan: \$5,000 owed\.$/]],
    // What is paid for it each month is no balance, nor a note on loans.
    [
      ['how much do I owe on the car loan', /^Car Loan: \$5,000 owed\.$/],
      ['how much do I pay a month for it', /^\$310 a month of loan payments on average/],
      ['and how much have I paid so far', /^You paid \$1,550 in loan payments .* whole history\.$/],
      ["what's left on it", /^Car Loan: \$5,000 owed\.$/],
    ],
    [
      ['what do I pay a month on my car loan', /^\$310 a month of loan payments on average/],
      ['what do I owe on the visa', /^Visa: \$300 owed\.$/],
      ['is that more than my checking', /^Visa: \$300 owed\. \$600 less than Checking, which was \$900\.$/],
    ],
    // Which of two accounts is higher asks for no spending.
    [['is my checking higher than my visa?', /^Checking: \$900\. \$600 more than Visa, which was \$300/]],
    // All that there is has no limit.
    [
      ['what are my balances?', /^Net worth -\$4,400/],
      ['how much can I still spend', /^About \$831 would be left on May 31, 2026/],
    ],
  ])
})

test('a debt is taken off once, and not left out', async () => {
  // Net worth already counts the card as owed, so taking it off again must leave -$4,400 and not
  // give -$4,700. Leaving the loan out is something else: 900 - 300 = 600. Starting from Checking
  // alone, the Visa has not been counted yet and is taken off.
  await checkAnswers([
    [
      ['how much money do I have in all accounts?', /^Net worth -\$4,400 across 3 accounts\.$/],
      ['and minus what I owe on the card', /^-\$4,400 in 3 accounts together, what is owed counted/],
      ['without the car loan', /^\$600 in 2 accounts together/],
    ],
    [
      ['how much is in checking', /^Checking: \$900\.$/],
      ['minus what I owe on the visa', /^\$600 in 2 accounts together/],
    ],
    [["what's in checking minus the visa", /^\$600 in 2 accounts together/]],
  ])
})

test('one of several balances is picked, and set against no other time', async () => {
  // What ranks an account depends on the question. The loan wins where debts are compared, by
  // 5,000 - 300 = 4,700. Where money is meant Checking is named for the most and for the least
  // alike, since debts do not compete.
  await checkAnswers([
    [['Which account do I owe the most on?', /^Car Loan: \$5,000 owed\./]],
    [['Which card has the higher balance?', /^Visa: \$300 owed\./]],
    // A loan is no account with much money.
    [['which account has the most money', /^Checking: \$900\./]],
    [
      ['what do I owe?', /^\$5,300 owed on 2 accounts/],
      ['which one has more', /^Car Loan: \$5,000 owed\. \$4,700 more than Visa/],
    ],
    [
      ['what accounts do I have', /^Net worth -\$4,400 across 3 accounts/],
      ['which one has the least money', /^Checking: \$900\./],
    ],
  ])
})

test('what was asked is answered whole: two accounts, two questions, or a choice between two sums', async () => {
  // Two accounts of debt are added up to $5,300, and two questions in one message both get their
  // answer. "Paid off" could mean loan payments or card payments, so a choice is offered. Picking
  // the loan must keep the time of the question, January to May.
  await checkAnswers([
    [['how much is on the Visa and the Car Loan', /^\$5,300 owed on 2 accounts/]],
    [['how much is in checking and when is the rent due', /^Checking: \$900\. Hill Street Homes is due /]],
    [
      ['what do I owe?', /^\$5,300 owed on 2 accounts/],
      ['how much have I paid off this year', /Loan payments · Card payments$/],
      ['the loan', /^You paid \$1,550 in loan payments from January 2026 to May 2026\.$/],
    ],
  ])
})

test('money that clears a debt is set against that debt, and a bill is none', async () => {
  // Checking is set against the debt that is named: 900 - 300 = 600 is left. Against all debts it
  // is 900 - 5,300, so $4,400 is missing. Rent is a bill and no debt, so that question must not
  // open with this kind of verdict.
  await checkAnswers([
    [
      [
        'do I have enough to pay off the visa?',
        /^Yes: \$600 would be left\. \$300 is owed on Visa, and \$900 is in Checking\.$/,
      ],
      ['and when is it paid off?', /^Orvel cannot tell you how long a payoff will take/],
    ],
    [['can I pay off all my debts', /^No: \$4,400 would be missing\./]],
    [['do I have enough to pay the rent', /^(?!Yes|No:)/]],
  ])
})

test('accounts of several kinds are told together, and what was paid on one leads to what is owed there', async () => {
  // Cards and the loan add up as debts, while Checking with the cards is netted to 900 - 300 =
  // 600. "How much is left" after a question about loan payments means the debt on that loan. The
  // card's due date is not known at this point, as its payments are stored in a later test.
  await checkAnswers([
    [
      ['what do I owe on my cards and the car loan', /^\$5,300 owed on 2 accounts/],
      ['how much is left on the car loan', /^Car Loan: \$5,000 owed\.$/],
    ],
    [['how much is in checking and on my cards', /^\$600 in 2 accounts together/]],
    [
      ['how much did I pay on my car loan this year', /^You paid \$1,550 in loan payments/],
      ['and how much is left', /^Car Loan: \$5,000 owed\.$/],
    ],
    [
      [
        'how much of my visa limit is used',
        /^\$700 is left of the \$1,000 limit of Visa: \$300 is owed, 30% of it\.$/,
      ],
      ['when is it due', /^When a card has to be paid, .* is not in your ledger/],
    ],
    [
      ['how much went out of checking in April', /went out on Checking in April 2026/],
      ['and came in', /came in on Checking during April 2026/],
    ],
  ])
})

test('what is in the accounts is set against the bills that are meant, and only against those', async () => {
  // The bills that count are those just told. For the rent it is 900 - 1,200, so $300 is missing.
  // June 2 to June 30 leaves out the rent of June 1 and keeps 310 + 15.49 = 325.49, which leaves
  // 574.51. A payoff is rounded up to whole months: 5,000 / 310 is a little over 16, so it takes
  // 17.
  await checkAnswers([
    [
      ['when is the rent due', /^Hill Street Homes is due around June 1, 2026/],
      [
        'will I have enough for it',
        /^Not with what is there now: \$300 would be missing\. \$900 is in Checking\./,
      ],
    ],
    [
      ['what is due from June 2 to June 30', /^2 repeating charges are due .* \$325\.49 in all/],
      [
        'what is left after those bills',
        /^\$574\.51 would be left\. \$900 is in Checking\. 2 repeating charges/,
      ],
    ],
    [
      ['when is my car payment due', /^Oxbow Auto is due/],
      ['how much do I owe on the car loan', /^Car Loan: \$5,000 owed\.$/],
      ['how long until it is paid off', /^At \$310 a month, \$5,000 .* takes 17 months to pay off/],
      ['how long to pay off my loan at $500 a month', /^At \$500 a month, \$5,000 \(.* your loans\)/],
      ['how long to pay off my mortgage at $900 a month', /^No balance is entered for your mortgage/],
    ],
    [
      ['how much is in checking', /^Checking: \$900\.$/],
      ['and after the rent, how much', /^\$300 would be missing\. \$900 is in Checking\./],
    ],
    // The loan is paid from another account, and is still one of the charges.
    [
      ['what are my recurring charges', /^3 recurring charges/],
      ['without the loan', /^2 recurring charges/],
    ],
    // The same sum, left to the person.
    [
      [
        'should I pay off the Visa from my checking?',
        /\$600 would be left\. \$300 is owed on Visa, and \$900/,
      ],
    ],
    // Nothing was told that could be paid.
    [['can I pay that', /^(?!Yes|No)/]],
  ])
})

test('balances of what is no account, and what follows a balance', async () => {
  // Without a limit.
  setAccount('Visa', 'credit', 300, 0)
  // A limit of 0 is told as no limit entered, so no room on the card is worked out. The chain from
  // Checking goes from 900 to 600 with the Visa and then to -4,400 with everything owed. The Visa
  // is counted once there, or the end would be -4,700.
  await checkAnswers([
    [['balance of groceries', /^"Groceries" is a category in your ledger, not an account/]],
    [['balance in March', /keeps no history of balances/]],
    [["what's my Sapphire balance?", /^There is no account called "Sapphire"/]],
    [['where do i type in my balances', /^(?!There is no account)/]],
    [
      ['how much is in checking', /\$900/],
      ['plus the visa', /^\$600 in 2 accounts together, what is owed counted against the rest/],
      ['after subtracting everything I owe', /^-\$4,400 in 3 accounts together/],
    ],
    [
      ['what do i owe on my visa', /\$300 owed/],
      ['how much can I still charge on it', /^No limit is entered for Visa/],
      ['what went on it in April', /^You spent \$\S+ on Visa in April 2026/],
    ],
    [
      ['what do i owe on my visa', /\$300 owed/],
      ['when was the last payment?', /card payment/],
    ],
  ])
})

// Until the end of May nothing repeats: the rent and the salary come on the first.
test('what is in the accounts is set against what is still to come', async () => {
  // The sum is 900 less about 69, which gives about 831. Rent and salary fall on June 1, after the
  // last day that is counted, so neither is in it. Paying off the Visa is no forecast and still
  // gives 900 - 300 = 600.
  await checkAnswers([
    [
      [
        'what will be left at end of month?',
        /^About \$831 would be left on May 31, 2026\. \$900 is in Checking, and about \$69 /,
      ],
    ],
    [
      [
        'is my money enough until the next salary?',
        /^Yes: about \$831 would be left on May 31, 2026\. .* June 1, 2026/,
      ],
    ],
    // What repeats is due on the first, as the salary is.
    [
      ['when is my next paycheck', / June 1, 2026/],
      ["what's due before then", / is due by May 31, 2026\./],
      ['how much do I have left til then', /^About \$831 would be left on May 31/],
    ],
    [['what do I still have to pay this month', /^(?!About)/]],
    [['how much can I spend until payday', /^About \$831 would be left on May 31/]],
    [['can I spend 900 before payday', /^(?!About)/]],
    [['can I pay off the visa', /^Yes: \$600 would be left\./]],
    [['when is my next salary?', /^Your next salary is likely around June 1, 2026: the last \$3,000 /]],
    [['what was left at the end of April?', /^(?!About)/]],
  ])
  // With 50 in place of 900 the same outlook turns negative: 50 - 69 = -19. The lower balance
  // stays for the test below, which asks about dates alone.
  setAccount('Checking', 'checking', 50)
  await checkAnswers([[['will my money last until payday?', /^No: about \$19 would be missing on May 31/]]])
})

test('when a card is taken from the bank next is told from the months before', async () => {
  // Payments on the 6th of March, April and May are the pattern from which June 6 is told.
  for (const month of ['03', '04', '05']) {
    const paid = { merchant: 'Payment Received', amount: 200, account: 'Visa', type: 'transfer' } as const
    // The rows are marked as internal transfers to the Visa, so they stand for paying off the card
    // and not for buying with it.
    storeRow({ ...paid, date: `2026-${month}-06`, category: 'Credit Card Payment', is_internal: 1 })
  }
  await checkAnswers([
    [['When is my Visa taken from my account?', /^The next payment of Visa is likely around June 6, 2026: /]],
    // What is paid with the card is not the card.
    [['When is Streamly taken from my Visa?', /^(?!The next payment of Visa)/]],
  ])
})
