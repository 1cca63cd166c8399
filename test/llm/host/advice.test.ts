/*
 * Checks the filter that an answer passes before it is shown. It takes the question, the answer
 * and some options, drops sentences that advise or bring up a financial product, and puts a fixed
 * text in place when too little is left.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { filterAdvice, productFallbackText, productRefusalText } from '../../../src/llm/host/advice.ts'

// Dropping goes by sentence and by what leans on it: "Your gym costs" stands alone and stays, "It
// costs" points back to the advice and goes, which leaves only the fallback. A product may be
// named if the question named it, or if it is in the given data.
test('an answer tells no one what to do with money, and brings up no product', () => {
  for (const [question, answer, options, text] of [
    [
      'What do I pay for the gym?',
      'You should cancel the gym. Your gym costs $15.49 a month.',
      {},
      'Your gym costs $15.49 a month.',
    ],
    // What goes on from an advice goes with it.
    ['The gym?', 'You should cancel the gym. It costs $15.49 a month.', {}, productFallbackText],
    // A list stays a list.
    [
      'Where did it go?',
      'Most went to:\n- Rent\n- Food\n\nConsider selling the car.\n- Fuel',
      {},
      'Most went to:\n- Rent\n- Food\n\n- Fuel',
    ],
    [
      'Should I sell my shares?',
      'Sell them now. You spent $900 in May.',
      { isDecision: true },
      'Orvel does not make that call. You spent $900 in May.',
    ],
    ['How did May go?', 'You kept $500. A high-yield savings account pays more.', {}, productRefusalText],
    // Asked about, in whichever way it is written.
    ...[
      ['Is my high yield savings insured?', 'High-yield savings accounts are insured like others.'],
      ['How does a 401k work?', 'A 401(k) is filled from your pay.'],
      ['What is a certificate of deposit?', 'CDs are held for a fixed time.'],
    ].map(([asked, told]) => [asked, told, {}, told] as const),
    // Names that the ledger gave.
    [
      'Where was I on Sunday?',
      'You paid $12 at Spy Museum from Savings Account.',
      { given: '{"merchant":"Spy Museum","account":"Savings Account"}' },
      'You paid $12 at Spy Museum from Savings Account.',
    ],
  ] as const) {
    // The answer labels a failure, as questions can be alike.
    equal(filterAdvice(question, answer, options), text, answer)
  }
})
