/*
 * Checks how a question is reduced to a phrase that fits whatever month it is asked about: lower
 * case, no question mark, and its time taken out or made relative.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { timelessPhrase } from '../../../src/llm/reader/timeless-phrase.ts'
import { namesContext } from './names-context.ts'

test('a question without its time still reads as one', () => {
  // Two compared months turn into "this month" and "last month" by their place in the sentence and
  // not by the calendar: "january vs february" makes January "this month". A small word before the
  // time goes with it only if it belongs to it, so "in May" disappears but "came in last month"
  // keeps its "in".
  for (const [question, phrase] of [
    ['How much did I spend on groceries in May?', 'how much did i spend on groceries'],
    ['What did I pay Verizon in the first half of 2025?', 'what did i pay verizon'],
    ['How much did I spend between March 3 and March 9?', 'how much did i spend'],
    ['spending from April 10 to April 20 please', 'spending please'],
    ['what did we spend this month so far', 'what did we spend'],
    ["last month's rent", 'rent'],
    // The last word of these belongs to what is asked.
    ['how much money came in last month', 'how much money came in'],
    ['Which categories did I go over on in May?', 'which categories did i go over on'],
    ['Which subscriptions am I paying for?', 'which subscriptions am i paying for'],
    // What is asked about is a time.
    ['Why is May higher than April?', 'why is this month higher than last month'],
    ['Did I spend more on coffee in March than in February?', 'did i spend more on coffee than last month'],
    ['compare groceries this month to last month', 'compare groceries to last month'],
    ['january vs february', 'this month vs last month'],
    // Nothing else is said.
    ['In May?', 'in may'],
  ]) {
    equal(timelessPhrase(question, namesContext), phrase, question)
  }
})
