import { readRowsAhead } from '../budget/figures/ledger-rows.ts'
import { ledgerMoment } from '../budget/ledger/kept-answers.ts'
import { ledgerDb, ledgerOpenState } from '../budget/ledger/ledger-file.ts'

/** What is read before anybody asks for it, the most wanted first. Each lets the window's calls go in between. */
const readings: (() => Promise<void>)[] = [readRowsAhead]

const quietMs = 1000

let timer: NodeJS.Timeout | undefined
let readMoment: string | null = null

/** Call it after the start, after a change and whenever the window asks: it is read once nobody has for a second. */
export function readAheadWhenQuiet(): void {
  clearTimeout(timer)
  timer = setTimeout(readAhead, quietMs).unref()
}

async function readAhead() {
  // Once the application has ended there is nothing to read, nor before its ledger is open.
  if (!ledgerOpenState() || !ledgerDb().open) return
  try {
    const moment = ledgerMoment()
    if (moment === readMoment) return
    readMoment = moment
    for (const read of readings) await read()
  } catch (error) {
    console.error('reading ahead failed', error)
  }
}
