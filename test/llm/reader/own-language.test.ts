import { equal } from 'node:assert/strict'
import { after, test } from 'node:test'
import { regionTable, setCurrentRegion } from '../../../src/budget/money/regions.ts'
import { inEnglish } from '../../../src/llm/reader/own-language.ts'
import { namesContext } from './names-context.ts'

const context = {
  ...namesContext,
  merchants: ['セブン-イレブン', 'Juni Lindqvist', 'スターバックス', 'すき家', 'ほっともっと'],
}

after(() => setCurrentRegion('US'))

test('months may be named in the language of the country, and Japanese names have their particles', () => {
  for (const [country, question, english] of [
    ['DE', 'Rent in Mai and März 2025?', 'Rent in May and March 2025?'],
    ['DE', 'Maerz vs Februar', 'March vs February'],
    // The name of a shop, a person or a thing wins where no month must stand.
    ['DE', 'paid Juni in Juni', 'paid Juni in June'],
    ['ES', 'at Mayo Clinic in mayo', 'at Mayo Clinic in May'],
    ['MY', 'my Mac in Mac', 'my Mac in March'],
    ['PL', '5 maja', '5 May'],
    ['US', 'in Mai', 'in Mai'],
    ['JP', 'スターバックスは?', 'スターバックス?'],
    // Left as a number, it would say nothing, and all spending be told.
    ['JP', 'Seven this month?', 'セブン-イレブン this month?'],
    ['JP', 'the top Seven in May', 'the top Seven in May'],
    ['JP', 'Seven purchases in May', 'Seven purchases in May'],
    ['JP', 'すき家を', 'すき家'],
    ['JP', 'ほっともっと', 'ほっともっと'],
  ]) {
    setCurrentRegion(country)
    equal(inEnglish(question, context), english, question)
  }
})

test('no English question changes in any country', () => {
  const questions = [
    'How much did I spend at the mart on mayo, a Mars bar and my Mac in May?',
    'may I see what the set of art cost me in the second half of August?',
    'did Augusta, Julio or Maja pay me back since March 3?',
  ]
  for (const { code } of regionTable) {
    setCurrentRegion(code)
    for (const question of questions) equal(inEnglish(question, context), question, code)
  }
})
