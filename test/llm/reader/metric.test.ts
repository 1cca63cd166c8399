import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import {
  asksWhereToSave,
  metricRules,
  readMetric,
  saysAllTime,
  setsEarningAgainstSpending,
} from '../../../src/llm/reader/metric.ts'

test('a question asks for one figure, and the rule that finds it is the one meant for it', () => {
  for (const [question, metric, rule] of [
    ['how much did my employer pay me in march', 'income', 'whatSomeonePaidMe'],
    ['how much did i get paid', 'income', 'whatSomeonePaidMe'],
    ['did i get paid back', 'spend', 'whatWasSpent'],
    ['has my rent been paid', 'spend', 'whatWasSpent'],
    ['how much was paid out of my checking', 'spend', 'whatWasSpent'],
    ['did i pay comcast last month', 'spend', 'whatIPay'],
    ['how much did i have to pay them', 'spend', 'whatIPay'],
    ['how often do we eat at chipotle', 'count', 'howOftenWent'],
    ['how often does netflix charge me', 'recurring', 'howOftenItRepeats'],
    ['what are my subscriptions', 'recurring', 'whatRepeats'],
    ['how much is my phone bill', 'spend', 'whatWasSpent'],
    ['my phone plan cost', 'spend', 'whatWasSpent'],
    ["what's my mortgage balance", 'balance', 'whatIsInAccounts'],
    ['how much debt do i have', 'balance', 'whatIsInAccounts'],
    ['how much money do i have', 'balance', 'whatIsInAccounts'],
    ['how much money do i spend at target', 'spend', 'whatWasSpent'],
    ['how many months was i over budget', 'remaining', 'whatIsLeftToSpend'],
    ['how much do i have left in my grocery budget', 'remaining', 'whatIsLeftToSpend'],
    ['how much can i still spend on groceries', 'remaining', 'whatIsLeftToSpend'],
    ['did i stick to my budget', 'remaining', 'whatIsLeftToSpend'],
    ["what's my grocery budget", 'planned', 'whatWasPlanned'],
    ['groceries budget june', 'planned', 'whatWasPlanned'],
    ['did we come out ahead', 'net', 'endedAhead'],
    ['did i save money last month', 'net', 'whatWasSaved'],
    ['how can i save more', 'spend', 'whatTookTheMost'],
    ['did i make more in may', 'income', 'whatCameIn'],
    ['how much did we take in during 2025', 'income', 'whatSomeonePaidMe'],
    ['how much did i make after expenses', 'net', 'whatWasSaved'],
    ['which budgets did i blow', 'remaining', 'howThePlanGoes'],
    ['was may more expensive', 'spend', 'whatWasSpent'],
    ['how much went out in may', 'outflow', 'whatWentOut'],
    ['did my rent go out', 'spend', 'whatWasSpent'],
    ['what credits did i get', 'credit', 'creditRows'],
    ['is my credit card paid', 'spend', 'whatWasSpent'],
    ['what are my recent transactions', 'any', 'anyRows'],
  ]) {
    equal(readMetric(question), metric, question)
    equal(
      metricRules.find((each) => each(question.replace('phone plan', 'phone service')))?.name,
      rule,
      question,
    )
  }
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
  equal(setsEarningAgainstSpending('did i spend more than in march'), false)
})

test('"so far" means everything only where no time is named', () => {
  deepEqual(
    ['so far', 'since we started', 'how much has netflix charged me', 'how much have i ever spent'].map(
      saysAllTime,
    ),
    [true, true, true, true],
  )
  deepEqual(
    ['so far this month', 'how much has netflix charged me this year', 'since the start of may'].map(
      saysAllTime,
    ),
    [false, false, false],
  )
})

test('spending less in one month than in another is no wish to save', () => {
  equal(asksWhereToSave('where could i cut back'), true)
  equal(asksWhereToSave('did i spend less in march'), false)
})
