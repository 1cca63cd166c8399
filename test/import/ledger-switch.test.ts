/*
 * Changes the country of a ledger and checks the two places that hold it, the region in use and
 * the stored setting, which must agree even after a failed change.
 */
import { deepEqual, equal, throws } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { ensureLedgerRegion } from '../../src/budget/ledger/ledger-region.ts'
import { rowCounts } from '../../src/budget/ledger/row-operations.ts'
import { currentRegion, setCurrentRegion } from '../../src/budget/money/regions.ts'
import { setRegion } from '../../src/import/ledger-switch.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { addRow } from '../budget/ledger/add-row.ts'

const db = openFreshLedger()
beforeEach(emptyLedger)

/** The country that the next start finds. */
function storedRegion() {
  // Puts another region in use first, so that the answer can come from the stored setting alone.
  setCurrentRegion('US')
  ensureLedgerRegion()
  return currentRegion().code
}

test('another country holds from now on, and the rows stay', () => {
  addRow({ amount: -10 })
  const { style, reseeded } = setRegion('jp')
  deepEqual([style.currency, reseeded, currentRegion().currency], ['JPY', false, 'JPY'])
  equal(storedRegion(), 'JP')
  equal(rowCounts().transactions, 1)
})

test('a country that is unknown or cannot be stored changes nothing', () => {
  setRegion('SE')
  throws(() => setRegion('zz'), new Error('zz is not a country Orvel knows.'))
  // Aborts the update as a full disk would. It is dropped in the finally block, whatever the
  // assertion does, because it would go on blocking this connection.
  db.exec(`CREATE TEMP TRIGGER full_disk BEFORE UPDATE ON main.settings
           BEGIN SELECT raise(ABORT, 'the disk is full'); END`)
  try {
    throws(() => setRegion('JP'), /disk is full/)
  } finally {
    db.exec('DROP TRIGGER full_disk')
  }
  equal(currentRegion().code, 'SE')
  equal(storedRegion(), 'SE')
})
