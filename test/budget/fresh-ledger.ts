import fs from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { ledgerDb, openLedger } from '../../src/budget/ledger/ledger-file.ts'
import { wipeLedger } from '../../src/budget/ledger/start-fresh.ts'
import { setCurrentRegion } from '../../src/budget/money/regions.ts'

/** Opens this process's ledger in a folder of its own, which goes when the process ends. */
export function openFreshLedger() {
  const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'orvel-'))
  process.on('exit', () => fs.rmSync(folder, { recursive: true, force: true }))
  openLedger(folder)
  return ledgerDb()
}

/** Empties the open ledger between two tests; it is kept in US dollars again. */
export function emptyLedger() {
  wipeLedger()
  setCurrentRegion('US')
}
