/*
 * Checks that questions asking for advice are told apart from questions of fact. The two lists
 * share much of their vocabulary, so a change that catches more of the first must be tried against
 * the second.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { isDecisionQuestion } from '../../../src/llm/reader/decision-questions.ts'

test('a question that wants to be told what to do is a decision', () => {
  // The wish for advice can be spoken without "should": in "worth it", "too much", "thinking
  // about" or "recommend".
  for (const question of [
    'Should I cancel Netflix?',
    'should i buy or lease a car',
    'Do I need to sell the car?',
    'is now a good time to refinance?',
    "I'm thinking about moving my savings to another bank",
    'How much should I save?',
    'Can I afford a new roof?',
    'Am I spending too much on coffee?',
    'is the gym worth it',
    'Which fund should I pick?',
    'recommend me a stock',
    'Would you keep the car or sell it first?',
  ])
    equal(isDecisionQuestion(question), true, question)
})

test('a question about what was, or is, is none', () => {
  for (const question of [
    'What do I buy the most?',
    'Give me a breakdown of May.',
    'Give me the number of transactions.',
    'Do I pay more for gas or electricity?',
    'how much cash do i have',
    'Did I cancel Netflix or is it still charging me?',
    'What percent of my income goes to rent?',
    'Am I over my plan?',
    'can i still spend $100 this month?',
    'How much did I put aside in May?',
    'Was May a normal month?',
  ])
    equal(isDecisionQuestion(question), false, question)
})
