/*
 * Holds the sentences of a rule preview to their exact wording, from plain counts and conflict
 * records, with neither a window nor a ledger.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import type { RuleConflict } from '../../../../src/categories/rule-conflicts.ts'
import { conflictText, matchText } from '../../../../src/window/screens/rules/preview-texts.ts'

test('a preview says how much a rule matches, and what of it is filed elsewhere', () => {
  // A zero for the second count drops the second sentence, one takes the singular, and 1200 is
  // written with its separator.
  for (const [matches, other, text] of [
    [0, 0, 'No past transaction matches yet.'],
    [1, 0, 'Matches 1 past transaction.'],
    [1200, 1, 'Matches 1,200 past transactions. 1 of them is now in another category.'],
  ] as const) {
    equal(matchText({ matches, other }), text)
  }
})

test('a preview says what other rules do with the same merchants', () => {
  const files: RuleConflict = {
    id: 1,
    label: 'Uber Eats',
    source: 'manual',
    stage: 'categorise',
    categoryId: 5,
    renameTo: null,
    same: false,
  }
  const renames: RuleConflict = {
    ...files,
    label: 'UBER',
    stage: 'rename',
    categoryId: null,
    renameTo: 'Uber',
  }
  // With neither a category nor a new name there is nothing to quote, so even one conflict gets
  // the counted sentence, as two conflicts do.
  const hides: RuleConflict = { ...files, categoryId: null }
  const categories = [{ id: 5, name: 'Fast Food' }]
  for (const [conflicts, text] of [
    [[files], 'Another rule already puts Uber Eats in Fast Food.'],
    [[renames], 'Another rule already shows UBER as Uber.'],
    [[hides], '1 other rule already does something else with Uber Eats.'],
    [[files, renames], '2 other rules already do something else with Uber Eats, UBER.'],
  ] as const) {
    equal(conflictText(conflicts, categories), text)
  }
})
