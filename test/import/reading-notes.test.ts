/*
 * Feeds a few CSV lines to analyzeCsv and compares the notes about what is doubtful in them. The
 * notes also depend on the current region, which is shared state and has to be set before the
 * analysis.
 */
import { deepEqual } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { setCurrentRegion } from '../../src/budget/money/regions.ts'
import { analyzeCsv } from '../../src/import/preview.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'

openFreshLedger()
beforeEach(emptyLedger)

const notes = (...lines: string[]) => analyzeCsv(lines.join('\n'), 'Everyday').notes

test('positive amounts beside an empty column on their left are doubted, those of a card are not', () => {
  // The empty third column might be the one for money out. An extra Visa column lifts the doubt
  // about the sign; headerless stays in both.
  deepEqual(notes('12 Jul 26,Tesco,,35.10', '13 Jul 26,Boots,,5.00'), ['headerless', 'signUncertain'])
  deepEqual(notes('12 Jul 26,Tesco,Visa,,35.10', '13 Jul 26,Boots,Visa,,5.00'), ['headerless'])
})

test('whole amounts may be cents, but not where nobody pays in them', () => {
  // Without any decimals, -1290 could mean 12.90 in the US.
  const table = ['Date,Description,Amount', '2026-07-01,A,-1290', '2026-07-02,B,-3450', '2026-07-03,C,-5670']
  const isDoubted = (region: string) => {
    setCurrentRegion(region)
    return notes(...table)?.includes('amountsWhole')
  }
  deepEqual(['US', 'HU', 'JP'].map(isDoubted), [true, false, false])
})
