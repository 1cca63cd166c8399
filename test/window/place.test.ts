/*
 * Folds a list of ways through nextPlace, starting from firstPlace, and checks the place that
 * comes out at the end.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { firstPlace, nextPlace, type Way } from '../../src/window/place.ts'

const go = (...ways: Way[]) => ways.reduce(nextPlace, firstPlace)

test('a category stays in focus only for as long as its rows are on screen', () => {
  const groceries = { categoryId: 7, name: 'Groceries' }
  deepEqual(go(groceries, 'transactions').focusCategory, { id: 7, name: 'Groceries' })
  for (const ways of [['analysis', 'transactions'], ['review']] as Way[][]) {
    equal(go(groceries, ...ways).focusCategory, null)
  }
})

test('each press of “need review” asks anew, and a category opened later shows all of its rows', () => {
  // The request is a count, so a second press gives 2 where the first gave 1. It falls back to 0
  // once a category is opened, even with another screen in between.
  deepEqual([go('review').reviewRequest, go('review', 'review').reviewRequest], [1, 2])
  equal(go('review', 'spending', { categoryId: 7, name: 'Groceries' }).reviewRequest, 0)
})

test('Help stands over a screen until any is chosen, and then that is as it was left', () => {
  const groceries = { categoryId: 7, name: 'Groceries' }
  deepEqual(go(groceries, 'help'), { ...go(groceries), isHelpOpen: true })
  // Choosing a screen under Help gives back the same place as before Help was opened, the focused
  // category included.
  deepEqual(go(groceries, 'help', 'transactions'), go(groceries))
  for (const way of ['analysis', 'review', 'allRows', groceries] as const)
    equal(go('help', way).isHelpOpen, false)
})
