// Opens the ledger of a folder and prints how that went: run as a process of its own where a test narrows what it may do.
import { openLedgerFile } from '../../../src/budget/ledger/ledger-file.ts'

const [folder, appVersion] = process.argv.slice(2)
const { db, state } = openLedgerFile(folder, { appVersion, log: () => {} })
const rows = db.prepare('SELECT count(*) FROM transactions').pluck().get()
let writeError: string | null = null
try {
  db.exec('DELETE FROM transactions')
} catch (error) {
  writeError = (error as { code: string }).code
}
console.log(JSON.stringify({ state, rows, writeError }))
