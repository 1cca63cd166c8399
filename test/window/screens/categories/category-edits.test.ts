/*
 * Checks how typed edits are laid over the fields that the ledger holds, and which of them count
 * as saved, along with the test for names already taken.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import {
  heldFields,
  openEdits,
  savedEdits,
} from '../../../../src/window/screens/categories/category-edits.ts'
import { takenName } from '../../../../src/window/screens/categories/taken-name.ts'

const category = { name: 'Pets', color: '#0d9488', parentId: 3 }

test('a field follows the ledger until it is edited', () => {
  const before = heldFields(category, null)
  const edits = { name: 'Cats', target: 100 }
  deepEqual(openEdits(edits, before), edits)
  // The month has come: it had that target already, and a carry box that nobody has touched.
  const after = heldFields(category, { base: 100, carried: 0, rolloverEnabled: true, spent: 0 })
  // The edited name wins over the stored one, while the carry box, which has no edit, takes its
  // true from the month.
  deepEqual(
    { ...after, ...openEdits(edits, after) },
    { ...category, name: 'Cats', target: 100, carries: true },
  )
})

test('what was saved leaves no edit behind that the ledger does not hold', () => {
  const held = heldFields(category, { base: 50, carried: 0, rolloverEnabled: false, spent: 0 })
  // Blanks around a name go. A target of -5 is saved as 0, and with no target left the carry box
  // has nothing to apply to, so its edit is dropped too.
  for (const [edits, saved] of [
    [{ name: ' Cats ' }, { name: 'Cats' }],
    [{ carries: true }, { carries: true }],
    [{ target: -5, carries: true }, { target: 0 }],
  ]) {
    deepEqual(savedEdits(edits, held), saved)
  }
})

test('a name is taken whatever its case and its blanks', () => {
  const names = ['Food & Dining', 'Pets']
  equal(takenName('  food &  DINING ', names), 'Food & Dining')
  // Part of a name is not a match. A match gives the name as the list writes it.
  equal(takenName('Food', names), null)
})
