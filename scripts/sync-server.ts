// Starts a sync server with made-up banks, to try linked banks by hand.
import { todayIso } from '../src/budget/money/today.ts'
import { madeUpBanks } from '../test/sync-server/banks.ts'
import { fillWithHistory, passMoment } from '../test/sync-server/purchases.ts'
import { startSyncServer } from '../test/sync-server.ts'

const port = 4747
const momentMs = 60_000

const banks = madeUpBanks()
/**
 * Banks with a refusal still reach the server in `banks`, but get neither history nor new
 * transactions.
 */
const openBanks = banks.filter(({ refusal }) => !refusal)
for (const bank of openBanks) fillWithHistory(bank, todayIso())
try {
  const { address } = await startSyncServer({ port, banks })
  console.log(`The test server runs, with banks that do not exist. Start Orvel Local against it with

  ORVEL_LOCAL_API=${address} npm start

New transactions arrive every minute. What else can happen, failures too, is on ${address}/
It forgets its banks when it ends: disconnect them in Orvel Local then, and link them anew.`)
  setInterval(() => {
    // The day is asked for anew at each tick, so a server left running past midnight goes on with
    // the new date.
    for (const bank of openBanks) passMoment(bank, todayIso())
  }, momentMs)
} catch (error) {
  if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error
  console.error(`Port ${port} is taken. Does the test server run already?`)
  // A failed start never reaches `setInterval`, so no timer holds the process open and it can end
  // by itself with this code.
  process.exitCode = 1
}
