/*
 * Checks the built-in tree of categories, which has groups and, under them, leaves. First the data
 * itself is tested for gaps and repeated names, then the lookups that lead a name to its group or
 * leaf, and last the two questions of whether a category counts as spending and as cash flow.
 */
import { deepEqual, equal } from 'node:assert/strict'
import test from 'node:test'
import {
  cashflowExcludedName,
  isTaxonomyParent,
  otherLeafNames,
  resolveCategory,
  spendExcludedName,
  taxonomy,
  taxonomyParentOf,
} from '../../../src/budget/names/taxonomy.ts'

test('every leaf stands under a group, and every group with leaves has one for the rest', () => {
  const groups = taxonomy.filter((entry) => entry.group === null).map((entry) => entry.name)
  const groupsInUse = new Set(taxonomy.flatMap((entry) => entry.group ?? []))
  // Equality in both directions matters: a group without leaves would fail, and so would a leaf
  // whose group is not defined. 'Other' is the one group that stands without leaves.
  deepEqual(groups.filter((name) => name !== 'Other').sort(), Array.from(groupsInUse).sort())
  for (const group of groupsInUse) equal(taxonomyParentOf(otherLeafNames.get(group)!), group)
  equal(new Set(taxonomy.map((entry) => entry.name)).size, taxonomy.length)
})

test('a name leads to its group and to the leaf that takes its rows', () => {
  // An unknown name comes back unchanged. 'constructor' is among the cases because a plain object
  // would find it on its prototype and return a function.
  for (const [name, group, leaf] of [
    ['Gifts & Donations', 'Gifts & Donations', 'Gifts'],
    ['Groceries', 'Food & Dining', 'Groceries'],
    ['Other', 'Other', 'Other'],
    ['Pets', 'Pets', 'Pets'],
    ['constructor', 'constructor', 'constructor'],
  ] as const) {
    equal(taxonomyParentOf(name), group)
    equal(resolveCategory(name), leaf)
    equal(isTaxonomyParent(name), name === 'Gifts & Donations' || name === 'Other')
  }
})

test('income, transfers and debts are no spending; debts do leave the account', () => {
  // A car payment is no spending but does leave the account, so it stays in cash flow. A missing
  // category is excluded from neither.
  for (const [name, outsideSpend, outsideCashflow] of [
    ['Wages', true, true],
    ['Transfers', true, true],
    ['Deposit', true, true],
    ['Credit Card Payment', true, true],
    ['Car Payment', true, false],
    ['Groceries', false, false],
    ['', false, false],
    [null, false, false],
  ] as const) {
    equal(spendExcludedName(name), outsideSpend, `${name}`)
    equal(cashflowExcludedName(name), outsideCashflow, `${name}`)
  }
})
