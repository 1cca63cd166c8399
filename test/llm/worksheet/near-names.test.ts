/*
 * Checks the two halves of offering a name in place of one that was not found. nearNames looks for
 * names of the plan that resemble what was typed, and worksheetHasFigures runs a worksheet against
 * the opened household to see whether it would show anything.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { answerQueryWithClaims } from '../../../src/budget/query/answer.ts'
import { nearNames } from '../../../src/llm/worksheet/near-names.ts'
import { worksheetHasFigures } from '../../../src/llm/worksheet/near-worksheets.ts'
import { openHousehold } from '../../budget/query/household.ts'
import { worksheetOf } from '../../budget/query/worksheets.ts'
import { namesContext as plan } from '../reader/names-context.ts'

openHousehold()

test('a slip, a beginning or a part of a name is near it', () => {
  // Swapped letters still find the name. An empty list means that nothing is near enough, as for
  // 'the', while 'uber' fits two names and gives both.
  deepEqual(nearNames('grocreies', plan), ['Groceries'])
  deepEqual(nearNames('blue finch cafe', plan), [])
  deepEqual(nearNames('Harlow', plan), ['Harlow Medical Group'])
  deepEqual(nearNames('the', plan), [])
  deepEqual(nearNames('zorblax', plan), [])
  deepEqual(nearNames('uber', plan), ['Uber', 'Uber Eats'])
  deepEqual(nearNames('Ubeer', plan), ['Uber'])
  deepEqual(nearNames('Trader Jos', plan), ["Trader Joe's"])
  // These replace the plan's merchants. Umlauts written as 'ae' and 'ue' must match, and so must a
  // name in Japanese script that is typed in Latin letters.
  const merchants = ['Bäckerei Müller', '小田急電鉄']
  deepEqual(nearNames('Baecker Mueller', { ...plan, merchants }), ['Bäckerei Müller'])
  deepEqual(nearNames('Odakyu', { ...plan, merchants }), ['小田急電鉄'])
})

test('an empty answer is not offered', () => {
  // The period is the whole history, so an empty result says that the category has no rows at all,
  // not just none this month.
  const category = (name: string) =>
    worksheetOf({ scope: { kind: 'category', name }, period: { kind: 'all' } })
  equal(worksheetHasFigures(category('Groceries'), answerQueryWithClaims), true)
  equal(worksheetHasFigures(category('Childcare'), answerQueryWithClaims), false)
})
