/*
 * Tests when a ready-made text must give way to the ledger. missesLedger gets a turn and an answer
 * and says whether that answer fails to meet a question about the person's own money. The first
 * test calls it directly on lists of questions, and the second runs whole conversations in which
 * advice is declined but the figures are still shown.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { turnContext } from '../../../src/llm/host/turn-context.ts'
import { missesLedger } from '../../../src/llm/turn/steps/misses-ledger.ts'
import { createTurn } from '../../../src/llm/turn/turn.ts'
import type { Answer } from '../../../src/llm/turn/turn-records.ts'
import { openHousehold } from '../../budget/query/household.ts'
import { checkAnswers } from './conversation.ts'

openHousehold()

/**
 * The two answers differ in their path, which stands for the kind of text. The lists below are
 * chosen for the one or the other.
 */
const note: Answer = { path: 'concept', text: 'A note.', written: 'A note.' }
const help: Answer = { path: 'explainer', text: 'Help.', written: 'Help.' }

/**
 * Gives back the questions for which the answer falls short, in their order. A result equal to the
 * input means all of them, and an empty one means none.
 */
function passedOver(answer: Answer, questions: readonly string[]): string[] {
  const anew = () => Promise.reject(new Error('Nothing is asked anew.'))
  return questions.filter((question) => missesLedger(createTurn(turnContext(), [], question, anew), answer))
}

test('a written text is no answer to who asks for a time, a thing of the ledger, how much, when or which', () => {
  const ofLedger = [
    'When was the last payment?',
    'Which three categories came first?',
    'How much money goes out in an average month?',
    'how much do I pay for groceries a year?',
    'the income in April',
    'spending by month',
    'Is my spending on groceries over the plan?',
  ]
  deepEqual(passedOver(note, ofLedger), ofLedger)
  // Words such as "how much", "when" or "this year" are not enough by themselves: these questions
  // ask for general knowledge or advice, and the note may stand.
  deepEqual(
    passedOver(note, [
      'What is APR?',
      'when is it officially a bear market',
      'how much do you need to put down on a house',
      'why did they charge me extra for groceries abroad?',
      'should I refinance this year?',
    ]),
    [],
  )
  deepEqual(passedOver(help, ['split groceries in April by merchant', 'sort by amount in March']).length, 2)
  deepEqual(
    passedOver(help, [
      'how do I hide a transaction in March',
      'does my car payment count as spending?',
      'can a rule match all names starting with Streamly',
    ]),
    [],
  )
  // What no ledger holds is told whatever the question names.
  deepEqual(passedOver({ ...note, path: 'capability' }, ['what was my cost basis in April?']), [])
})

test('what is to be decided stands beside the figures of the ledger that bear on it', async () => {
  // The text goes into a RegExp built from a string, so the backslash before a full stop is
  // doubled here.
  const lead = 'Orvel does not make that call\\. This is what your ledger has on it: '
  // A figure follows the lead, and in the ticket case the pattern forbids a Yes or No right after
  // it. The follow-up about April shows that Streamly remains the subject.
  await checkAnswers([
    [
      ['should I keep Streamly?', new RegExp(`^${lead}Streamly charges \\$15\\.49 a month`)],
      ['how much was it in April?', /^You spent \$15\.49 at Streamly in April 2026/],
    ],
    [['is my rent too high?', new RegExp(`^${lead}\\$1,200 a month on average`)]],
    [
      [
        'how much should I keep in checking?',
        new RegExp(`^${lead}Checking: \\$900\\. .* money out on average`),
      ],
    ],
    [
      [
        'can I afford a $250 ticket?',
        new RegExp(`^${lead}(?!Yes|No).* left on May 31, 2026.* \\$250 is taken off`),
      ],
    ],
  ])
})
