import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { answerQueryWithClaims } from '../../../src/budget/query/answer.ts'
import type { Scope } from '../../../src/budget/query/worksheet.ts'
import { nearNames } from '../../../src/llm/worksheet/near-names.ts'
import { nearKeepsNamed, worksheetHasFigures } from '../../../src/llm/worksheet/near-worksheets.ts'
import { openHousehold } from '../../budget/query/household.ts'
import { worksheetOf } from '../../budget/query/worksheets.ts'
import { namesContext as plan } from '../reader/names-context.ts'

openHousehold()
const all = { kind: 'all' } as const
const at = (name: string): Scope => ({ kind: 'merchant', name, members: [name] })
const keeps = (
  answered: Parameters<typeof worksheetOf>[0],
  near: Parameters<typeof worksheetOf>[0],
  name: string,
) =>
  nearKeepsNamed(
    worksheetOf({ period: all, ...answered }),
    worksheetOf({ period: all, ...near }),
    name,
    answerQueryWithClaims,
  )

test('a slip, a beginning or a part of a name is near it', () => {
  deepEqual(nearNames('grocreies', plan), ['Groceries'])
  deepEqual(nearNames('blue finch cafe', plan), [])
  deepEqual(nearNames('Harlow', plan), ['Harlow Medical Group'])
  deepEqual(nearNames('the', plan), [])
  deepEqual(nearNames('zorblax', plan), [])
  deepEqual(nearNames('uber', plan), ['Uber', 'Uber Eats'])
  const merchants = ['Bäckerei Müller', '小田急電鉄']
  deepEqual(nearNames('Baecker Mueller', { ...plan, merchants }), ['Bäckerei Müller'])
  deepEqual(nearNames('Odakyu', { ...plan, merchants }), ['小田急電鉄'])
})

test('an empty answer is not offered', () => {
  const category = (name: string) => worksheetOf({ scope: { kind: 'category', name }, period: all })
  equal(worksheetHasFigures(category('Groceries'), answerQueryWithClaims), true)
  equal(worksheetHasFigures(category('Childcare'), answerQueryWithClaims), false)
})

test('a near name stands only where all else that was named still holds', () => {
  const groceriesOnVisa = { scope: { kind: 'category', name: 'Groceries' }, account: 'Visa' } as const
  // All of it was groceries on the Visa, or none.
  equal(keeps({ account: 'Visa' }, { scope: at('Corner Books') }, 'Corner Books'), false)
  equal(keeps({ account: 'Visa' }, { scope: at('Cafe Nero') }, 'Cafe Nero'), true)
  equal(keeps(groceriesOnVisa, { scope: at('Hill Street Homes') }, 'Hill Street Homes'), false)
  equal(keeps({}, { scope: at('Hill Street Homes') }, 'Hill Street Homes'), true)
})
