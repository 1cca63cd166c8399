import { addDays } from '../bridge/days.ts'
import { nameAsGiven, readGivenNames } from '../budget/ledger/given-names.ts'
import { keyOfRows, numberInKey } from './account-keys.ts'
import type { BankTable } from './bank-table.ts'
import { dateRangeOf } from './date-range.ts'
import { findFeedOverlap } from './feed-overlap.ts'
import type { FileAccount, FilePart } from './file-accounts.ts'
import { accountsWithRows, findAccount } from './find-account.ts'
import type { FeedOverlap, ImportOptions, ImportRow } from './import-records.ts'
import { rowsOfSameAccount } from './known-accounts.ts'
import { accountsByBalance, fileBalances } from './known-balances.ts'
import { placesOfLastFiles } from './last-files.ts'
import { meetAccounts, mostFees } from './met-accounts.ts'
import { newAccountNames } from './new-account-names.ts'
import { daysMoved, findRedatedRows, type RedatedRow } from './redated-rows.ts'
import { isNameless, splitAccountCurrency } from './split-accounts.ts'
import { nameAsStored, type RowFromFile, rowsFromFiles } from './stored-rows.ts'
import type { CurrencySplit } from './table/table-records.ts'
import { nameAccount, type TableRows } from './table-rows.ts'

/** Where the rows of a file go, and which of them are there. */
export type PlacedRows = {
  parts: readonly PlacedPart[]
  /** The account for rows that name none, and how many of them it has. */
  account: string
  held: number
  /** Where rows are as they stand, and where in other words. */
  holders: ReadonlyMap<ImportRow, string>
  inOtherWords: ReadonlyMap<ImportRow, string>
  /** The rows that bank sync holds. */
  synced: ReadonlySet<ImportRow>
  /** What the person is asked about. */
  overlap: FeedOverlap | null
  /** The ids of rows of the ledger that are none of the file's, however equal. */
  ofOthers: ReadonlySet<number>
  /** Rows of the ledger that the file has on other days. */
  moved: readonly RedatedRow[]
}

type PlacedPart = NamedPart &
  Pick<PlacedRows, 'account' | 'held' | 'holders' | 'inOtherWords'> & {
    /** Where the rows are of which the person is asked. */
    asked: ReadonlyMap<ImportRow, string>
    /** The rows of the ledger that can be of this account. */
    stored: readonly RowFromFile[]
  }

type NamedPart = FilePart & {
  /** What the rows call their account; empty where they name none. */
  name: string
}

/** Where the rows go that name no account. `isOffered`: the preview proposed it. */
type Chosen = { account: string; isOffered: boolean }

/** Gives the rows of a file their accounts. The preview and the import both do it here. */
export function placeRows(
  bankTable: BankTable,
  tableRows: TableRows,
  file: FileAccount & Pick<FilePart, 'currency'>,
  options: ImportOptions,
  chosen?: Chosen,
): PlacedRows {
  const { analysis } = bankTable
  const { fromFiles, moved } = rowsOfLedger(bankTable, tableRows)
  if (analysis.format !== 'orvel') nameAsStored(tableRows.usable, fromFiles)
  const rows = tableRows.usable.map(({ row }) => row)
  const place = (part: Omit<NamedPart, 'newNames'>) => {
    const newNames = () => newAccountNames(part, bankTable, options)
    return placePart({ ...part, newNames }, fromFiles, analysis.currencySplit, options, chosen)
  }
  const ofNoName = rows.filter(({ account }) => isNameless(account))
  const balances =
    ofNoName.length === rows.length ? fileBalances({ ...bankTable, rows: tableRows.usable }) : null
  const nameless = place({ ...file, name: '', rows: ofNoName, balances })
  const named = namedParts(bankTable, rows, options).map(place)
  const { account, held } = nameless
  nameAccounts(tableRows, named)
  nameAccount(tableRows, account)

  const parts = nameless.rows.length > 0 ? [nameless, ...named] : named
  const own = new Set(parts.flatMap(({ stored }) => stored))
  const ofOthers = parts.length === 0 ? [] : fromFiles.filter((row) => !own.has(row))
  const takesAll = options.skipFeedOverlap === false
  const synced = takesAll ? null : findFeedOverlap(rows, [file.names[0], options.offeredAccount ?? account])
  return {
    parts,
    account,
    held,
    // A file with several currencies keeps its accounts.
    holders: new Map(analysis.currencySplit ? [] : parts.flatMap(({ holders }) => [...holders])),
    inOtherWords: new Map(takesAll ? [] : parts.flatMap(({ inOtherWords }) => [...inOtherWords])),
    synced: synced?.matched ?? new Set(),
    overlap: synced?.overlap ?? overlapOf(parts),
    ofOthers: new Set(ofOthers.map(({ id }) => id)),
    moved,
  }
}

/** What earlier files brought on the days of this one, those rows among them that it puts on another day. */
function rowsOfLedger(
  bankTable: BankTable,
  { usable }: TableRows,
): { fromFiles: RowFromFile[]; moved: RedatedRow[] } {
  const days = dateRangeOf(usable.map(({ row }) => row.date))
  if (days === null) return { fromFiles: [], moved: [] }
  const reach = daysMoved(bankTable.analysis)
  const around = rowsFromFiles({ first: addDays(days.first, -reach), last: addDays(days.last, reach) })
  const moved = findRedatedRows(usable, around, bankTable)
  const places = new Map(moved.map((row) => [row.id, row]))
  const fromFiles = around.map((row) => places.get(row.id) ?? row)
  return { fromFiles: fromFiles.filter(({ date }) => days.first <= date && date <= days.last), moved }
}

// Each is held against the ledger by itself. More names than a person has accounts are those of payees.
const mostAccounts = 20

/** The rows by the accounts that they name. Our own export has the names of the ledger. */
function namedParts(
  { headers, analysis }: BankTable,
  rows: readonly ImportRow[],
  options: ImportOptions,
): Omit<NamedPart, 'newNames'>[] {
  const named = Map.groupBy(rows, ({ account }) => account)
  for (const account of [...named.keys()].filter(isNameless)) named.delete(account)
  if (analysis.format === 'orvel' || named.size > mostAccounts) return []
  const stated = new Map(options.accountCurrencies)
  return Array.from(named, ([name, ofAccount]) => {
    const ofName = analysis.currencySplit ? splitAccountCurrency(name) : null
    const currency = stated.get(name) ?? ofName ?? options.statedCurrency ?? null
    return {
      key: keyOfRows(name, headers),
      names: [name],
      isSure: true,
      currency,
      name,
      rows: ofAccount,
      balances: null,
    }
  })
}

function nameAccounts({ usable, summaryLines }: TableRows, named: readonly PlacedPart[]): void {
  const accounts = new Map(named.map(({ name, account }) => [name, account]))
  const given = readGivenNames()
  for (const each of [...usable.map(({ row }) => row), ...summaryLines]) {
    if (isNameless(each.account)) continue
    each.account = accounts.get(each.account) ?? nameAsGiven(each.account, given)
  }
}

function placePart(
  part: NamedPart,
  fromFiles: readonly RowFromFile[],
  currencies: CurrencySplit | null,
  { skipFeedOverlap }: ImportOptions,
  chosen?: Chosen,
): PlacedPart {
  // Without its rows, a file can only say what the account is called.
  const called = part.name === '' ? null : findAccount(part, new Map(), new Map())
  const wanted = called === null ? chosen?.account : skipFeedOverlap === false ? called : undefined
  // Whoever types another name, or wants all rows, says that they are of no other account.
  const isFixed = wanted !== undefined && !(called === null && chosen?.isOffered)
  const stored = rowsOfSameAccount(part, fromFiles)
  const places = part.isSure ? placesOfLastFiles(part).accounts : []
  const met = meetAccounts(part.rows, stored, places, currencies)
  const byBalance = accountsByBalance(numberInKey(part.key) === null ? part.balances : null)
  for (const [account, { shared }] of met) {
    if (isFixed ? account !== wanted : byBalance.others.has(account) && shared <= mostFees)
      met.delete(account)
  }
  const same = accountsWithRows(part, met)
  const account = wanted ?? findAccount(part, met, same, byBalance)

  const holders = new Map<ImportRow, string>()
  const inOtherWords = new Map<ImportRow, string>()
  for (const [holder, meeting] of [...same].reverse()) {
    for (const row of meeting.held) holders.set(row, holder)
    for (const row of meeting.inOtherWords) inOtherWords.set(row, holder)
  }
  const own = met.get(account)
  for (const row of own?.held ?? []) holders.set(row, account)
  const held = own ? own.held.length + own.inOtherWords.length : 0
  const elsewhere = [...holders].filter(([, holder]) => called !== null && holder !== called)
  const asked = new Map([...inOtherWords, ...elsewhere])
  return { ...part, account, held, holders, inOtherWords, asked, stored }
}

function overlapOf(parts: readonly PlacedPart[]): FeedOverlap | null {
  const asked = new Map(parts.flatMap((part) => [...part.asked]))
  const days = dateRangeOf(Array.from(asked.keys(), ({ date }) => date))
  if (days === null) return null
  const account = [...new Set(asked.values())].join(', ')
  return { matched: asked.size, account, from: days.first, to: days.last, isOfFile: true }
}

/** What the file calls credit cards, under the names of the ledger. */
export function landingCards(options: ImportOptions, { parts }: PlacedRows): ImportOptions {
  if (!options.cardAccounts) return options
  const accounts = new Map(parts.map(({ name, account }) => [name, account]))
  return { ...options, cardAccounts: options.cardAccounts.map((card) => accounts.get(card) ?? card) }
}
