/*
 * Checks how a wish for a certain form of answer is read from a question, cut out of it and then
 * applied to a text. Reading and cutting are tested together on the same question, since they have
 * to agree on which words are the form. The last test takes the whole way through the chat, where
 * a form can also give way to a plain sentence when one word would not answer truly.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import {
  type AnswerForm,
  applyAnswerForm,
  readAnswerForm,
  stripAnswerForm,
} from '../../../src/llm/turn/answer-form.ts'
import { openHousehold } from '../../budget/query/household.ts'
import { checkAnswers } from './conversation.ts'

const yesOrNo: AnswerForm = { kind: 'oneWord', options: ['yes', 'no'] }
const brief: AnswerForm = { kind: 'maxWords', n: 60 }

// A row without a third entry expects the question back unchanged. "Under fifty words" becomes 49
// because the limit itself is allowed, and bullets without a number become Infinity, so nothing is
// cut off. "Spend on 50 bullets" is about a purchase and has no form.
test('the form is read from a question, and the question keeps all else', () => {
  for (const [question, form, rest] of [
    ['In 3 bullets, what did I spend in June?', { kind: 'bullets', n: 3 }, 'what did I spend in June?'],
    ['List my bills as bullet points', { kind: 'bullets', n: Infinity }, 'List my bills'],
    ['How much did I spend on 50 bullets?', null],
    ['Answer yes or no: did I spend more in May?', yesOrNo, 'did I spend more in May?'],
    ['Did I pay rent (yes or no)?', yesOrNo, 'Did I pay rent?'],
    ['What is APR? Answer in under fifty words.', { kind: 'maxWords', n: 49 }, 'What is APR?'],
    ['Give me a 50-word summary of May', { kind: 'maxWords', n: 50 }, 'summary of May'],
    ['Explain APR in two sentences.', { kind: 'sentences', n: 2 }, 'Explain APR.'],
    ['Keep it short: how was May?', brief, 'how was May?'],
    ['Rent? Briefly.', brief, 'Rent?'],
    ['How much is in short-term savings?', null],
    [
      'Groceries in May, and return JSON with keys brand and amount',
      { kind: 'json', keys: ['brand', 'amount'] },
      'Groceries in May',
    ],
    ['Can I export my rows as JSON?', null],
    ['In one sentence, please', { kind: 'sentences', n: 1 }, ''],
  ] as const) {
    // Only a missing rest falls back to the question: the empty string of "In one sentence,
    // please" is kept by ??, and means that nothing but the form was typed.
    deepEqual([readAnswerForm(question), stripAnswerForm(question)], [form, rest ?? question])
  }
})

// The first two sentences have 6 and 5 words, so a limit of 11 takes both and leaves out the
// third. The full stop in "Dr." must not end a sentence. Text that cannot be cut at a sentence
// stays whole, and a JSON key without a value becomes null, even if the text holds no readable
// object.
test('a text takes the form as far as whole sentences allow', () => {
  const text = 'You paid $50 at Dr. Miller. That is less than usual. It was in May.'
  for (const [answer, form, told] of [
    [text, { kind: 'sentences', n: 1 }, 'You paid $50 at Dr. Miller.'],
    [text, { kind: 'maxWords', n: 11 }, 'You paid $50 at Dr. Miller. That is less than usual.'],
    // "$90 more came in" would be the opposite.
    ['$90 more came in than you had planned.', { kind: 'maxWords', n: 4 }, undefined],
    [text, { kind: 'bullets', n: 2 }, '- You paid $50 at Dr. Miller.\n- That is less than usual.'],
    ['These:\n1. Rent\n2. Food\n3. Fuel', { kind: 'bullets', n: 2 }, '- Rent\n- Food'],
    ['Here: {"brand":"Nero"}', { kind: 'json', keys: ['brand', 'amount'] }, '{"brand":"Nero","amount":null}'],
    ['Nero, {', { kind: 'json', keys: ['brand'] }, '{"brand":null}'],
  ] as const) {
    // A row with undefined expects the answer untouched.
    deepEqual(applyAnswerForm(answer, form as Parameters<typeof applyAnswerForm>[1]), told ?? answer)
  }
})

test('the chat answers in the form that was asked for', async () => {
  openHousehold()
  // Each inner list is a conversation of its own, so "was it less in January?" can lean on April
  // from the turn before, and "in 2 bullets please" gives a new form to the previous answer.
  await checkAnswers([
    [
      [
        'In 2 bullets, what did I spend in April?',
        /^You spent \$[\d,.]+ in April 2026\.\n\n- Housing: \$1,200\n- [^\n]+$/,
      ],
    ],
    [
      ['Answer yes or no: did I spend more in April than in March?', /^Yes$/],
      [
        'yes or no: was it less in January?',
        /^You spent \$1,866\.99 in April 2026, \$[\d.,]+ more than January 2026/,
      ],
    ],
    [['Yes or no: did I spend more than $5,000 in April?', /^No$/]],
    [['True or false: is my data sent anywhere?', /^False$/]],
    [['In one word, what did I spend the most on in April?', /^Housing$/]],
    // "No" alone would be said of all that is not filed under that name.
    [['Yes or no: did I pay for parking in April?', /^No Parking.* in April 2026\.$/]],
    // What is less so far may still become more, and a question back is no answer.
    [
      [
        'Yes or no: did I spend more on rent this month than in April?',
        /^You spent \$1,200 on Rent\/Mortgage in May 2026, about the same as April 2026\.$/,
      ],
    ],
    [['Yes or no: did I spend anything on pottery?', /pottery/]],
    // How a slip was read stands before the sentence that was asked for.
    [
      [
        'In one sentence: grocries in April vs March',
        /^Reading "grocries" as groceries\. You spent \$144 on Groceries in April 2026, \$1 more than March 2026, which was \$143\.$/,
      ],
    ],
    [
      ['What did I spend in April by category?', /^You spent/],
      ['in 2 bullets please', /\n\n- Housing: \$1,200\n- [^\n]+$/],
      ['and in March?', /in March 2026\./],
    ],
  ])
})
