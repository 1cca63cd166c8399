/*
 * Sets up one of the training households for gather.ts: a temporary ledger filled from the files
 * in its folder, then the embedding model. The ledger, the date variable and the runtime belong to
 * the whole process, and gather.ts opens one household in each process it forks. Accounts and
 * categories must exist before balances and targets refer to them, so the steps keep their order.
 */
import fs from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { ledgerDb, openLedger } from '../src/budget/ledger/ledger-file.ts'
import { setEmbeddingRuntime } from '../src/llm/host/embedding.ts'
import { ledgerMethods } from '../src/main/ledger-methods.ts'
import { startModelRuntime } from '../src/platform/model-runtime.ts'

/**
 * The shape of balances-and-plan.json, which is parsed without a check. Targets map a category's
 * name to its planned amount.
 */
type Household = {
  region: string
  today: string
  accounts: { name: string; kind: 'checking'; balance: number; limit?: number }[]
  plan: { month: string; income: number; targets: Record<string, number> }[]
}

/**
 * Each name needs a folder in households/ and, for gather.ts, a file of conversations in people/.
 */
export const households = ['america', 'germany', 'japan'] as const

/** Opens a fresh ledger with the rows, balances and plan of a household, and loads the notes model. */
export async function openHousehold(name: string): Promise<void> {
  const read = (file: string) =>
    fs.readFileSync(path.join(import.meta.dirname, 'households', name, file), 'utf8')
  const { region, today, accounts, plan }: Household = JSON.parse(read('balances-and-plan.json'))
  process.env.ORVEL_TODAY = today
  const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'household-'))
  // Exit handlers cannot wait for anything, so the removal is synchronous.
  process.on('exit', () => fs.rmSync(folder, { recursive: true, force: true }))
  openLedger(folder)
  ledgerMethods.setRegion(region)
  // All rows go to the first account, so the list must not be empty.
  ledgerMethods.importCsv('ledger.csv', read('ledger.csv'), accounts[0].name)
  for (const { name, kind, balance, limit } of accounts) ledgerMethods.setAccount(name, kind, balance, limit)
  // raw() gives rows as arrays, here name and id, which is just what Map takes.
  const idOf = new Map(
    ledgerDb().prepare('SELECT name, id FROM categories').raw().all() as [string, number][],
  )
  for (const { month, income, targets } of plan) {
    ledgerMethods.setIncome(month, income)
    for (const [category, plannedAmount] of Object.entries(targets)) {
      // A target must use the exact name of a category in the ledger, since the lookup has no
      // fallback.
      ledgerMethods.setPlanned(month, idOf.get(category)!, { plannedAmount })
    }
  }
  const runtime = startModelRuntime()
  await runtime.loadEmbeddingModel(
    path.join(import.meta.dirname, '../models/hf_CompendiumLabs_bge-small-en-v1.5-q8_0.gguf'),
  )
  setEmbeddingRuntime(runtime)
  process.on('exit', () => runtime.end())
}
