/*
 * Checks how a question is cut into a body and the clause that names what to leave out.
 * splitExclusionClause gets nothing but the text, so it goes by wording alone and does not know
 * whether a name exists. The first test holds wordings that do exclude something, the second holds
 * similar words that must not.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { splitExclusionClause } from '../../../src/llm/worksheet/left-out-clause.ts'

test('a question is parted from what it leaves out, wherever that stands', () => {
  // The body must still read as a question: the clause goes with its comma, but a closing question
  // mark stays. The clause keeps its articles and quotes, as in 'the rent' and '"Amazon"'. When
  // the whole text is an exclusion, as in 'drop the cards', the body is an empty string.
  for (const [question, body, clause] of [
    ['How much did I spend in May without Amazon?', 'How much did I spend in May?', 'Amazon'],
    ['spending in May without "Amazon"', 'spending in May', '"Amazon"'],
    ['Without Amazon, how much did I spend?', 'how much did I spend?', 'Amazon'],
    ['excluding rent, gas and fees how much did I spend', 'how much did I spend', 'rent, gas and fees'],
    ['spending without rent by month', 'spending by month', 'rent'],
    ['did I spend more without rent than in April', 'did I spend more than in April', 'rent'],
    ['show me everything but rent', 'show me everything', 'rent'],
    ['spending less the rent', 'spending', 'the rent'],
    ['leave the fees out of it', '', 'the fees'],
    ['Spending in May with the fees left out', 'Spending in May', 'the fees'],
    ['rent aside, what did I spend?', 'what did I spend?', 'rent'],
    ['leaving the rent out, what did I spend?', 'what did I spend?', 'the rent'],
    ['setting rent aside, how much did I spend?', 'how much did I spend?', 'rent'],
    ['forget the rent, what did I spend?', 'what did I spend?', 'the rent'],
    ['Spending in May Amazon excluded', 'Spending in May', 'Amazon'],
    ['spending in May, no rent or coffee', 'spending in May', 'rent or coffee'],
    ['drop the cards', '', 'the cards'],
  ]) {
    const parts = splitExclusionClause(question)
    equal(parts.body, body, question)
    equal(parts.clause, clause, question)
  }
})

test('words that also say other things leave nothing out', () => {
  // Many of these differ little from the cases above: 'spending less the rent' excludes, 'spent
  // less on food' compares; 'drop the cards' excludes, 'drop at Costco' does not. The clause must
  // be null here.
  for (const question of [
    'How much cash did I take out in May?',
    'Did my spending drop this month?',
    'Did I spend less overall?',
    'spent less on food',
    'drop at Costco',
    'drop after January',
    'how much did I set aside for taxes',
    'how much can I spend without going over budget',
    'income minus expenses',
    'Have groceries dropped?',
    'how much tax was deducted',
    'did I forget to pay the rent?',
    'I have no idea',
    'ok, no problem',
  ]) {
    equal(splitExclusionClause(question).clause, null, question)
  }
})
