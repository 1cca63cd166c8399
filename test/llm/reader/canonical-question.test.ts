/*
 * Checks three rewriters that bring a question into plainer wording before it is answered. Two of
 * them also take the names of the ledger, because the same words mean a balance for an account and
 * spending for a shop or category. Each table pairs a question with its exact result, and a pair
 * of equal strings demands that the text stays untouched.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { withBothBalances } from '../../../src/llm/reader/balance-questions.ts'
import { canonicalQuestion } from '../../../src/llm/reader/canonical-question.ts'
import { stripNewMerchantWording } from '../../../src/llm/reader/new-merchant-wording.ts'
import { namesContext } from './names-context.ts'

// Static imports are evaluated before this line, so the date reaches only code that reads the
// variable when it is called.
process.env.ORVEL_TODAY = '2026-06-18'

test('balances and totals are asked for in one wording, all else stays', () => {
  // The kind of name decides the wording: "what is in" gives a balance for Rainy Day Savings,
  // "spend at" for Osteria Lina and "spend in" for food. Near neighbours mark the limits: a
  // parking fee becomes parking costs while ATM fees stay, and a cash balance is reworded while
  // "how much cash in April" is not.
  for (const [question, canonical] of [
    ["What's in my rainy day savings?", 'What is my Rainy Day Savings balance?'],
    ['how much is in my emergency fund', 'What is my emergency fund balance?'],
    ['How much is in Osteria Lina?', 'How much did I spend at Osteria Lina?'],
    ['what is in food', 'How much did I spend in food?'],
    // What one has at a shop is no spending, and its balance is told to be none.
    ['how much do I have with Osteria Lina', 'What is my Osteria Lina balance?'],
    ['what is my cash balance', 'How much cash do I have?'],
    ['how much cash in April', 'how much cash in April'],
    ['how did the grocery budget do last month', 'How much is left in grocery last month?'],
    ["What's in my savings?", "What's in my savings?"],
    ['how much money do I have in total', 'how much money do I have in total'],
    ['What is my Travel Visa balance?', 'What is my Travel Visa balance?'],
    ['how much is my mortgage', 'how much is my mortgage'],
    ['parking fee in May', 'parking costs in May'],
    ['ATM fees in May', 'ATM fees in May'],
    ['How much did I spend in May?', 'How much did I spend in May?'],
    ['how much money left my accounts in May', 'how much money went out in May'],
    ['how much is left in my accounts', 'how much is left in my accounts'],
    // Only times are set against each other: two things are told one by one.
    ['more on groceries than on restaurants in May', 'more on groceries or restaurants in May'],
    ['more on groceries in May than in April', 'more on groceries in May than in April'],
    ['compare groceries with restaurants in May', 'How much was spent on groceries or restaurants in May'],
    ['compare groceries with last month', 'compare groceries with last month'],
    ['did I spend more than my salary in May?', 'did I spend more than I earned in May?'],
  ]) {
    equal(canonicalQuestion(question, namesContext), canonical)
  }
})

test('more in one account than in another asks for both balances', () => {
  // Both sides must be accounts. Two months in the same sentence pattern leave the question as it
  // was, since that is a comparison of times.
  for (const [question, plain] of [
    ['do I have more in savings than in checking?', 'What are my savings and checking balances?'],
    ['do I have more in May than in April', 'do I have more in May than in April'],
  ]) {
    equal(withBothBalances(question, namesContext), plain)
  }
})

test('a question about new merchants becomes one about spending', () => {
  // Only the wording about newness goes; names and periods have to survive it. The rest need not
  // be good English, as "Is Blue Finch this month?" shows. In the last pair "new" belongs to a
  // car, so nothing is cut.
  for (const [question, plain] of [
    ['Did we pay any new stores in May?', 'Did we pay any stores in May?'],
    ['When did we first go to Blue Finch?', 'how much did we spend at Blue Finch?'],
    ["Who's new in June?", 'which merchants in June?'],
    ['Is Blue Finch new this month?', 'Is Blue Finch this month?'],
    ['Is there a new car in this?', 'Is there a new car in this?'],
  ]) {
    equal(stripNewMerchantWording(question), plain)
  }
})
