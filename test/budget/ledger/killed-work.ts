// The work that the kill test breaks off. Run as `killed-work.ts <work> <folder>`; says "ready" before it begins.
import fs from 'node:fs'
import path from 'node:path'
import {
  inLedgerTransaction,
  ledgerDb,
  openLedger,
  openLedgerFile,
} from '../../../src/budget/ledger/ledger-file.ts'
import { setSetting } from '../../../src/budget/ledger/settings.ts'
import { finishStartFresh, wipeLedger } from '../../../src/budget/ledger/start-fresh.ts'

const tell = (line: string) => fs.writeSync(1, `${line}\n`)

const works: Record<string, (folder: string) => void> = {
  /** An update: a copy, the marker, and the migration where the file is old. */
  update(folder) {
    tell('ready')
    for (const appVersion of ['2', '3', '4', '5']) {
      openLedgerFile(folder, { appVersion, log: () => {} }).db.close()
    }
  },
  startFresh(folder) {
    openLedger(folder)
    tell('ready')
    wipeLedger(() => setSetting('ledger.region', 'JP'))
    finishStartFresh()
  },
  /** Each transaction writes a hundred rows and their count, and is told only when it is done. */
  write(folder) {
    openLedger(folder)
    const insert = ledgerDb().prepare(
      "INSERT INTO transactions (date, name, amount, account) VALUES ('2026-01-01', ?, -1, 'Batch')",
    )
    tell('ready')
    for (let batch = 1; batch <= 60; batch += 1) {
      inLedgerTransaction(() => {
        for (let row = 0; row < 100; row += 1) insert.run(`BATCH ${batch}, ROW ${row}`)
        setSetting('batches', String(batch))
      })
      tell(String(batch))
    }
  },
}

const [work, folder] = process.argv.slice(2)
works[work](path.resolve(folder))
tell('done')
