/*
 * Checks which figure a question asks for, such as income, spending, a balance or what is left of
 * a budget. Many wordings share their main word, so the table sets close neighbours side by side
 * with different answers. Two smaller checks cover questions that weigh earnings against spending
 * and questions about where to save.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { asksWhereToSave, readMetric, setsEarningAgainstSpending } from '../../../src/llm/reader/metric.ts'

test('a question asks for one figure', () => {
  // "Get paid" is income, but "get paid back" and "has my rent been paid" are spending. A budget
  // is "planned" when its size is asked for and "remaining" with words like "left", "stick to" or
  // "over". "How often" gives a count for visits and "recurring" for charges. "Did i save money"
  // asks for the net, while "how can i save more" looks at spending.
  for (const [question, metric] of [
    ['how much did my employer pay me in march', 'income'],
    ['how much did i get paid', 'income'],
    ['did i get paid back', 'spend'],
    ['has my rent been paid', 'spend'],
    ['how much was paid out of my checking', 'spend'],
    ['did i pay comcast last month', 'spend'],
    ['how much did i have to pay them', 'spend'],
    ['how often do we eat at chipotle', 'count'],
    ['how often does netflix charge me', 'recurring'],
    ['how often am I charged by netflix', 'recurring'],
    ['how often am I at chipotle', 'count'],
    ['what are my subscriptions', 'recurring'],
    ['how much is my phone bill', 'spend'],
    ['my phone plan cost', 'spend'],
    ["what's my mortgage balance", 'balance'],
    ['how much debt do i have', 'balance'],
    ['how much money do i have', 'balance'],
    ['how much money do i spend at target', 'spend'],
    ['how many months was i over budget', 'remaining'],
    ['how much do i have left in my grocery budget', 'remaining'],
    ['how much can i still spend on groceries', 'remaining'],
    ['did i stick to my budget', 'remaining'],
    ["what's my grocery budget", 'planned'],
    ['groceries budget june', 'planned'],
    ['my budget', 'planned'],
    ['budget for may', 'planned'],
    ['did we come out ahead', 'net'],
    ['did i save money last month', 'net'],
    ['how can i save more', 'spend'],
    ['did i make more in may', 'income'],
    ['how much did we take in during 2025', 'income'],
    ['how much did i make after expenses', 'net'],
    ['which budgets did i blow', 'remaining'],
    ['was may more expensive', 'spend'],
    ['how much went out in may', 'outflow'],
    ['did my rent go out', 'spend'],
    ['what credit transactions did i have', 'credit'],
    ['my transactions', 'any'],
    ['number of trips to this year', 'count'],
    ['which month had the most purchases', 'count'],
    ['which shop had the most expensive purchases', 'spend'],
    ['which month did i spend the most on trips', 'spend'],
    ['are we actually saving money', 'net'],
    ['did we go past our grocery budget', 'remaining'],
    ['shortfall in june', 'net'],
    ['what credits did i get', 'credit'],
    ['is my credit card paid', 'spend'],
    ['what are my recent transactions', 'any'],
  ]) {
    // The question is passed as the message, since a bare mismatch of two metrics would not tell
    // which row failed.
    equal(readMetric(question), metric, question)
  }
  // Null means that no figure could be read. "Did parking take in may" only looks like "take in":
  // here "in" belongs to the month, unlike "how much did we take in during 2025" above, which is
  // income.
  for (const question of [
    'how can i clear my debt',
    'how much did i put into savings',
    'how much did parking take in may',
    'hello',
  ]) {
    equal(readMetric(question), null, question)
  }
})

test('what came in is set against what went out in any order', () => {
  for (const question of [
    'income vs expenses in march',
    'did i spend more than i earned',
    'in and out in may',
  ]) {
    equal(setsEarningAgainstSpending(question), true, question)
  }
  // What follows "than" decides: "i earned" names the other figure, but "in march" names another
  // time for the same one.
  equal(setsEarningAgainstSpending('did i spend more than in march'), false)
})

test('spending less in one month than in another is no wish to save', () => {
  // The wish must be about the future or what is possible; "spend less" in a question about a past
  // month asks for a fact.
  equal(asksWhereToSave('where could i cut back'), true)
  equal(asksWhereToSave('did i spend less in march'), false)
})
