import { setImmediate } from 'node:timers/promises'
import { readRowsAhead } from '../budget/figures/ledger-rows.ts'
import { firstSeenByMerchant } from '../budget/figures/new-merchants.ts'
import { ledgerMoment } from '../budget/ledger/kept-answers.ts'
import { ledgerDb, ledgerOpenState } from '../budget/ledger/ledger-file.ts'
import { readAnswersAhead } from '../llm/host/answering.ts'
import { briefing } from '../payloads/shown-briefing.ts'

/** Reads what somebody is about to ask for, the most wanted first. Between two steps the window's calls are answered. */
export async function* readings(): AsyncIterable<void> {
  yield* readRowsAhead()
  yield void firstSeenByMerchant()
  yield void briefing()
  yield void readAnswersAhead()
}

const quietMs = 1000

let timer: NodeJS.Timeout | undefined
let readMoment: string | null = null

/** Call it after the start, after a change and whenever the window asks: it is read once nobody has for a second. */
export function readAheadWhenQuiet(): void {
  clearTimeout(timer)
  timer = setTimeout(readAhead, quietMs).unref()
}

async function readAhead() {
  try {
    const moment = momentOfLedger()
    if (moment === null || moment === readMoment) return
    readMoment = moment
    for await (const _ of readings()) {
      await setImmediate()
      // After a change it begins anew.
      if (momentOfLedger() !== moment) return
    }
  } catch (error) {
    console.error('reading ahead failed', error)
  }
}

/** Null before the ledger is open, and once the application has ended: then there is nothing to read. */
function momentOfLedger(): string | null {
  return ledgerOpenState() && ledgerDb().open ? ledgerMoment() : null
}
