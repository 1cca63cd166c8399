/*
 * Sends a list of texts through the guard and back; each must gain the quotes shown beside it and
 * lose them again.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { addFormulaGuard, stripFormulaGuard } from '../../src/import/formula-guard.ts'

test('no spreadsheet runs a text of an export, and the text comes back as it was', () => {
  // A mark that was already there gets a second one, so stripping returns the first.
  for (const [text, guarded] of [
    ['=1+41', "'=1+41"],
    ['Shop;=1+41;x', "Shop;'=1+41;x"],
    ['Note\n@SUM(A1)', "Note\n'@SUM(A1)"],
    ["'=already marked", "''=already marked"],
    ['\t\r-5', "'\t'\r'-5"],
    ["Joe's; a - b", "Joe's; a - b"],
    ["'t Hoekje", "'t Hoekje"],
  ]) {
    equal(addFormulaGuard(text), guarded)
    equal(stripFormulaGuard(guarded), text)
  }
})
