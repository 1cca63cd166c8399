import { ledgerRows } from '../../budget/figures/ledger-rows.ts'
import { plannedMonths } from '../../budget/figures/plan-lines.ts'
import { sortAccountsByKind } from '../../budget/ledger/accounts.ts'
import { categoriesById } from '../../budget/ledger/category-list.ts'
import { keptForLedger } from '../../budget/ledger/kept-answers.ts'
import { todayIso } from '../../budget/money/today.ts'
import { displayMerchant } from '../../budget/names/display-name.ts'
import { planContext } from '../../payloads/plan-context.ts'
import { queryWriterPrompt } from './reader-prompt.ts'

/** What the checking model is told of the ledger. It can name nothing else. */
export type ReaderLists = {
  today: string
  /** The month on screen. */
  month: string
  /** Oldest first, as are those with a plan. */
  months: readonly string[]
  plannedMonths: readonly string[]
  categories: readonly string[]
  merchants: readonly string[]
  accounts: readonly { name: string; kind: string }[]
}

/** A longer prompt leaves no room for an answer: after some years there are a thousand merchants. */
const longestPrompt = 10_000

/** The lists for a question asked now, with the merchants of the newest rows, as many as there is room for. */
export function readReaderLists(): ReaderLists {
  return listsOfMonth(planContext().screenMonth)
}

const listsOfMonth = keptForLedger((month: string): ReaderLists => {
  const { months, accounts, accountKinds, merchants } = planContext()
  const lists: ReaderLists = {
    today: todayIso(),
    month,
    months: months.toReversed(),
    plannedMonths: plannedMonths(),
    categories: categoriesInUse(),
    merchants: [],
    accounts: sortAccountsByKind(accounts.map((name) => ({ name, kind: accountKinds[name] }))),
  }
  let room = longestPrompt - Buffer.byteLength(queryWriterPrompt(lists))
  const names = new Set(merchants.map((name) => displayMerchant(name) || name))
  const fitting = [...names].filter((name) => {
    room -= Buffer.byteLength(`${name}; `)
    return room >= 0
  })
  return { ...lists, merchants: fitting.sort() }
})

/** Those that hold rows, and their groups. */
function categoriesInUse(): string[] {
  const byId = categoriesById()
  const names = ledgerRows().flatMap(({ category }) => {
    const group = byId.get(category?.parentId ?? -1)
    return [category?.name, group?.name].filter((name) => name !== undefined)
  })
  return [...new Set(names)].sort()
}
