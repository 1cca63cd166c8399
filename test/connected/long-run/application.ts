// The application as the long run starts it, and often kills it: `application.ts <folder> <plan as JSON>`.
import { setTimeout as delay } from 'node:timers/promises'
import { ledgerDb, openLedger } from '../../../src/budget/ledger/ledger-file.ts'
import { createSyncChecker } from '../../../src/connected/checks.ts'
import { connectionWithId, listItems } from '../../../src/connected/connections.ts'
import { createCredentials } from '../../../src/connected/credentials.ts'
import { pendingExchangeStore } from '../../../src/connected/exchange.ts'
import { createLink } from '../../../src/connected/link.ts'
import { createNewConnections } from '../../../src/connected/new-connections.ts'
import { hideGone, reconcile } from '../../../src/connected/pending-rows.ts'
import { createPulls } from '../../../src/connected/pull.ts'
import { createSightings, createStatusCache, readServerStatus } from '../../../src/connected/server-status.ts'
import { signInAgainFlow } from '../../../src/connected/sign-in-again.ts'
import { createSyncApi } from '../../../src/connected/sync-api.ts'
import { syncTimeouts } from '../../../src/connected/sync-http.ts'
import { createBankSync } from '../../../src/main/bank-sync.ts'
import { ledgerMethods } from '../../../src/main/ledger-methods.ts'
import { runStartupMaintenance } from '../../../src/main/start-up-repairs.ts'
import { createKeychain } from '../../../src/platform/keychain.ts'
import { setDataFolder } from '../../../src/state/data-folder.ts'
import { pressOnLinkPage } from '../../sync-server/link-page.ts'
import { seededRandom } from '../bank-model.ts'
import { doByHand } from './person.ts'

export type Plan = {
  seed: number
  /** The day it runs on. When it is quiet there can be several, and it checks its banks on each. */
  days: string[]
  /** Nothing goes wrong, and the person puts right what the application asks them to. */
  isQuiet?: boolean
  /** How much happens before it ends by itself. */
  steps?: number
  /** The write to the ledger at which it is killed. */
  killAtWrite?: number
  /** The banks that the person links sooner or later. One that stands twice is linked by both holders of its accounts. */
  banks?: string[]
  /** The bank that they give up, to link it anew. */
  leave?: string
}

const [folder, planText] = process.argv.slice(2)
const { seed, days, isQuiet = false, steps = 0, killAtWrite, banks = [], leave }: Plan = JSON.parse(planText)
const random = seededRandom(seed)
process.env.ORVEL_TODAY = days[0]

openLedger(folder)
setDataFolder(folder)
if (killAtWrite !== undefined) dieAtWrite(killAtWrite)
runStartupMaintenance()

const keychain = createKeychain({
  async read() {
    if (!isQuiet && random() < 0.02) throw new Error('The keychain is locked.')
    return Buffer.alloc(32, 7).toString('base64')
  },
  async write() {},
})
let button = ''
const desktop = {
  keychain,
  async openAddress(address: string) {
    deliverLinkCallback(await pressOnLinkPage(address, button))
  },
  onPower() {},
}
const api = createSyncApi(createCredentials(folder, keychain))
const sightings = createSightings()
const status = createStatusCache(() => readServerStatus(api, sightings))
const { pullItem, isFailing } = createPulls(api)
const { openLink, deliverLinkCallback } = createLink(desktop)
const changed = () => {}
const { connect, checkLostExchange } = createNewConnections({
  ...{ api, sightings, forgetStatus: status.forget, ledgerChanged: changed },
  sleep: () => delay(5),
})
const checker = createSyncChecker({
  listItems,
  hasAccount: api.hasAccount,
  status: () => status.read(0),
  pullItem,
  isFailing,
  reconcile: (connection) => reconcile(connection, api.pendingCheck),
  hideGone: (gone, others) => hideGone(gone, others).length,
})
const { disconnectBank } = createBankSync({ dataFolder: folder, desktop, window: () => null }).methods

async function check() {
  await checkLostExchange()
  await checker.check(changed)
}

/** Links a bank that is not linked yet, and tells whether there was one. */
async function linkBank(): Promise<boolean> {
  const linked = listItems().map(({ institution }) => institution)
  const missing = banks.find((name, index) => {
    const wanted = banks.slice(0, index + 1).filter((each) => each === name).length
    return linked.filter((each) => each === name).length < wanted
  })
  // One whose answer was lost comes by itself.
  if (!missing || pendingExchangeStore.read()) return false
  button = missing
  await api.ensureAccount()
  const answer = await openLink((await api.linkToken()).link_token)
  if ('publicToken' in answer) await pullItem(await connect(answer.publicToken))
  return true
}

const signInServices = {
  ...{ api, item: connectionWithId, openLink, pull: pullItem },
  ...{ phase: () => {}, forgetStatus: status.forget },
}

/** Signs in again where a bank asks for it, and gives up the banks that have ended. */
async function mendBanks() {
  const items = listItems()
  const { connections } = await status.read(0)
  for (const { connection_id: id, institution } of items) {
    const state = connections.find((each) => each.id === id)?.connection_status
    button = `Sign in again at ${institution}`
    if (state === 'needs_update') await signInAgainFlow(signInServices, id)
    else if (state !== 'active') await disconnectBank(id)
  }
}

async function startFresh() {
  ledgerMethods.resetLedger()
  await Promise.all(listItems().map((connection) => pullItem(connection).catch(() => {})))
}

const paths = [
  ...Object.keys(syncTimeouts),
  '/api/plaid/create-unified-link-token',
  ...['reauth', 'reauth-done', 'disconnect'].map((name) => `/api/plaid/local/${name}`),
]
if (isQuiet) {
  await check()
  await mendBanks()
  while (await linkBank());
  for (const day of days) {
    process.env.ORVEL_TODAY = day
    await check()
  }
} else {
  // Nobody waits for answers that do not come.
  for (const path of paths) Object.assign(syncTimeouts, { [path]: 100 })
  const [left] = listItems().filter(({ institution }) => institution === leave)
  if (left) await disconnectBank(left.connection_id).catch(() => {})
  for (let step = 0; step < steps; step++) {
    const chance = random()
    if (chance < 0.5) doByHand(random)
    else if (chance < 0.6) await linkBank().catch(() => {})
    else if (chance < 0.65) await mendBanks().catch(() => {})
    else if (chance < 0.66) await startFresh()
    else if (chance < 0.75) check()
    else await check()
    if (random() < 0.1) await delay(random() * 20)
  }
}
ledgerDb().close()
process.exit()

/** Ends this process at once, in the middle of whatever it is doing. */
function dieAtWrite(write: number) {
  let count = 0
  const statement = Object.getPrototypeOf(ledgerDb().prepare('SELECT 1'))
  const { run } = statement
  statement.run = function (...values: unknown[]) {
    if (++count === write) process.kill(process.pid, 'SIGKILL')
    return run.apply(this, values)
  }
}
