// Writes every figure that the window and the chat are given, a field a line, so that two states of the code can be
// compared: node bench/every-figure.ts FILE
import fs from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { categoryIdsByName } from '../src/budget/ledger/category-list.ts'
import { openLedger } from '../src/budget/ledger/ledger-file.ts'
import { ledgerMethods } from '../src/main/ledger-methods.ts'
import { chatFacts } from '../src/payloads/chat-facts.ts'
import { planContext } from '../src/payloads/plan-context.ts'
import { fillMadeUpLedger, madeUpToday } from './made-up-ledger.ts'

const [file] = process.argv.slice(2)
// Stops here before a folder or a ledger has been made.
if (!file) throw new Error('Say which file the figures go to.')

const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'orvel-figures-'))
// An exit handler can only finish synchronous work, hence rmSync. It also runs when an uncaught
// error ends the script.
process.on('exit', () => fs.rmSync(folder, { recursive: true, force: true }))
process.env.ORVEL_UI_LANG = 'en'
openLedger(folder)

const ledgers: Record<string, unknown> = {}
// The sample is put in anew for each region, with a today of its own; everyFigure empties the
// ledger in between.
for (const [region, today] of [
  ['US', '2026-09-20'],
  ['JP', '2026-09-01'],
  ['KW', '2026-08-31'],
  ['SE', '2026-11-05'],
] as const) {
  ledgers[`the sample in ${region}`] = everyFigure(region, today, () => ledgerMethods.importSample())
}
ledgers['10,000 made-up rows'] = everyFigure('US', madeUpToday, () => fillMadeUpLedger(10_000))

/**
 * JSON.stringify leaves out a property for which this gives undefined, so created_at is missing at
 * every depth and cannot make two outputs differ.
 */
const withoutTimes = (key: string, value: unknown) => (key === 'created_at' ? undefined : value)
fs.writeFileSync(file, `${JSON.stringify(ledgers, withoutTimes, 1)}\n`)

/**
 * The order matters: today, the emptied ledger and the region are set before `fill`, and the
 * figures are read after it. They must all be collected before the next call, which empties the
 * ledger again.
 */
function everyFigure(region: string, today: string, fill: () => void) {
  process.env.ORVEL_TODAY = today
  ledgerMethods.resetLedger()
  ledgerMethods.setRegion(region)
  fill()
  const status = ledgerMethods.status()
  // At most the first 24 of the listed months, turned round: with 30 listed, months[0] is the 24th
  // of them and the last entry is the first.
  const months = status.months.slice(0, 24).reverse()
  // Has to come before the overviews are read, or they would lack these targets and this income.
  planMonth(months[0])
  return {
    status,
    // The first look at a month can begin its plan.
    overviews: months.map((month) => [ledgerMethods.overview(month), ledgerMethods.overview(month)]),
    analyses: [6, 12, 24].map((count) => months.map((month) => ledgerMethods.analysis(month, count))),
    habits: ledgerMethods.habits(),
    accounts: ledgerMethods.accounts(),
    categories: ledgerMethods.categories(true),
    flatCategories: ledgerMethods.flatCategories(),
    rules: ledgerMethods.rules(),
    transactions: [
      {},
      { limit: 500, excludeInternal: true, includeDropped: true },
      { needsReview: true, order: 'merchant' as const },
      { month: status.lastViewedMonth, includeDeleted: true, includeSplitParents: true },
      { searchTerm: 'market', uncategorizedOnly: true },
    ].map((filter) => ledgerMethods.transactions(filter)),
    exportCsv: ledgerMethods.exportCsv().split('\n'),
    chatFacts: [null, ...months].map((month) => chatFacts(month)),
    planContext: planContext(),
  }
}

/** Targets whose unspent money goes on from month to month, of a group too. */
function planMonth(month: string): void {
  // The names below must be among the ledger's categories: the `!` only quiets the type check, and
  // a missing name would hand undefined to setPlanned.
  const ids = categoryIdsByName()
  for (const [name, plannedAmount] of [
    ['Groceries', 640],
    ['Coffee Shops', 80],
    ['Shopping', 300],
    ['Rent/Mortgage', 1500],
    ['Car Payment', 290],
  ] as const) {
    // Car Payment alone does not roll over, so the figures cover both kinds of target.
    ledgerMethods.setPlanned(month, ids.get(name)!, {
      plannedAmount,
      rolloverEnabled: name !== 'Car Payment',
    })
  }
  ledgerMethods.setIncome(month, 5000)
}
