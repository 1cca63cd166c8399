// Lives with the application: its banks, the network and the person change everything, and it is killed again and again.
// `SEEDS=100 LIVES=100 node long-run.test.ts` looks longer, at four ledgers at a time.
import { deepEqual } from 'node:assert/strict'
import { type ChildProcess, spawn } from 'node:child_process'
import fs from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { test } from 'node:test'
import { setTimeout as delay } from 'node:timers/promises'
import { addDays } from '../../src/bridge/days.ts'
import { madeUpBanks } from '../sync-server/banks.ts'
import type { Fault } from '../sync-server/faults.ts'
import { startSyncServer } from '../sync-server.ts'
import { temporaryFolder } from '../temporary-folder.ts'
import { seededRandom } from './bank-model.ts'
import type { Plan } from './long-run/application.ts'
import { differences } from './long-run/compare.ts'
import { liveOn, openAccount } from './long-run/world.ts'

/**
 * A failure names its seed and life, so FIRST_SEED can start a run at that seed again.
 */
const seeds = Number(process.env.SEEDS ?? 1)
const firstSeed = Number(process.env.FIRST_SEED ?? 5)
const lives = Number(process.env.LIVES ?? 6)
const cacheFolder = temporaryFolder()
let hasFailed = false
const counts: Record<string, number> = { lives: 0, killed: 0, requests: 0, failed: 0, compared: 0, rows: 0 }

test('whatever fails, and whenever it is killed, the ledger ends with exactly what the banks and the person say', async (t) => {
  let seed = firstSeed
  const liveOnAndOn = async () => {
    // The four loops share this counter. It is raised before the first await inside liveThrough,
    // so no two take the same seed, and a failure in one keeps the others from starting another.
    while (seed < firstSeed + seeds && !hasFailed) await liveThrough(seed++)
  }
  await Promise.all(Array.from({ length: 4 }, liveOnAndOn))
  t.diagnostic(JSON.stringify(counts))
})

const faults: Fault['how'][] = ['cut', 'half', 'web page', 401, 429, 500, 'silence']

async function liveThrough(seed: number) {
  // Plans and requests draw from one sequence. The seed fixes its numbers, but the timing of the
  // requests decides what each number is used for.
  const random = seededRandom(seed)
  const oneOf = <T>(list: readonly T[]): T => list[Math.floor(random() * list.length)]
  const some = (chance: number) => random() < chance
  const folder = temporaryFolder()
  const banks = madeUpBanks({ pageSize: 1 + Math.floor(random() * 9) }).filter(({ refusal }) => !refusal)
  const names = banks.map(({ name }) => name)
  // The name then stands twice in the plan, which makes the application link that bank a second
  // time.
  const joint = some(0.5) ? banks[1].name : null
  if (joint) names.push(joint)
  // The clock of the rows is the machine's, which can be ahead of the day or behind it.
  let today = some(0.5) ? '2001-03-01' : '2090-03-01'
  let isQuiet = false
  let leave: string | undefined
  let application: ChildProcess | undefined

  const server = await startSyncServer({
    banks,
    // Longer at times than the application waits.
    exchangeWork: () => delay(!isQuiet && some(0.3) ? 130 : 0),
    onCall({ path }) {
      counts.requests++
      // Drops what an earlier call of this path left behind, and does so before the quiet check,
      // so that an old fault cannot stay set through a quiet life.
      server.faults.delete(path)
      if (isQuiet) return
      // Half of the requests bring no change at the banks, a quarter bring one, an eighth two, and
      // so on.
      while (some(0.5)) {
        const bank = oneOf(banks)
        liveOn(bank, today, bank.name === leave, random)
        if (some(0.003) && ![joint, leave].includes(bank.name)) openAccount(bank, random)
      }
      const connection = oneOf(server.connections)
      if (some(0.02) && connection?.status === 'active') connection.status = 'needs_update'
      if (some(0.01)) application?.kill('SIGKILL')
      if (some(0.2)) {
        const how = oneOf(faults)
        // A server that says what went wrong has not done its work.
        server.faults.set(path, { how, afterwards: typeof how === 'string' && some(0.5) })
        counts.failed++
      }
    },
  })

  // Runs one process to its end. Exit code 0 and SIGKILL both count as a proper end, and anything
  // else rejects with what it wrote to stderr. With LOG set, stderr goes to the terminal and is
  // not collected.
  async function live(plan: Plan) {
    counts.lives++
    const words = [path.join(import.meta.dirname, 'long-run/application.ts'), folder, JSON.stringify(plan)]
    application = spawn(process.execPath, words, {
      stdio: ['ignore', process.env.LOG ? 'inherit' : 'ignore', process.env.LOG ? 'inherit' : 'pipe'],
      env: {
        ...process.env,
        ...{ ORVEL_LOCAL_API: server.address, TZ: 'America/New_York', NODE_COMPILE_CACHE: cacheFolder },
      },
    })
    let said = ''
    application.stderr?.on('data', (text) => {
      said += text
    })
    await new Promise<void>((resolve, reject) =>
      application!.on('close', (code, signal) => {
        if (signal === 'SIGKILL') counts.killed++
        if (code === 0 || signal === 'SIGKILL') resolve()
        else reject(new Error(`The application ended with ${code ?? signal}: ${said}`))
      }),
    )
  }

  try {
    for (let life = 1; life <= lives && !hasFailed; life++) {
      // Every third life is quiet, so six lives give two comparisons, after lives 3 and 6.
      isQuiet = life % 3 === 0
      // Gives each life a seed of its own, as 5000002 for life 2 of seed 5.
      const plan = { seed: seed * 1e6 + life, days: [today], banks: names }
      if (!isQuiet) {
        // The cube favours early writes: a draw of 0.5 gives write 187, not 750. The application
        // counts from 1, so a 0 kills at no write.
        const killAtWrite = some(0.8) ? Math.floor(random() ** 3 * 1500) : undefined
        await live({ ...plan, steps: 4 + Math.floor(random() * 40), killAtWrite, leave })
        if (some(0.3)) today = addDays(today, 1 + Math.floor(random() * 3))
        continue
      }
      // Charges that the bank has forgotten are asked about when they are old, and once a day.
      const days = [0, 6, 8].map((later) => addDays(today, later))
      // Later lives go on from the last of these days, so the ledger's calendar does not run
      // backwards.
      today = days[2]
      await live({ ...plan, days, isQuiet })
      const found = differences(folder, server.connections)
      counts.compared++
      if (found.length > 0) {
        hasFailed = true
        // The ledger is copied before deepEqual, which throws here because the list is not empty.
        const kept = fs.mkdtempSync(path.join(os.tmpdir(), 'long-run-'))
        fs.cpSync(folder, kept, { recursive: true })
        deepEqual(found, [], `seed ${seed}, life ${life}; the ledger is in ${kept}`)
      }
      // The choice holds for the lives up to the next comparison, and the quiet life is not told
      // of it.
      leave = some(0.4) ? oneOf(banks).name : undefined
      if (leave && some(0.4)) {
        const gone = server.connections.filter(
          ({ bank, status }) => bank.name === leave && status === 'active',
        )
        // Only the first active connection ends, so the other holder of a joint bank keeps theirs.
        Object.assign(gone[0], { status: oneOf(['disconnected', 'pending_removal']), isListed: some(0.5) })
      }
    }
    counts.rows += banks.reduce((sum, { feed }) => sum + feed.transactions.size, 0)
  } finally {
    // Runs also when a life rejects or a comparison throws, so the server does not outlive its
    // seed.
    server.close()
  }
}
