import { monthEnd, monthOf } from '../bridge/days.ts'
import { refusal } from '../bridge/told-error.ts'
import { accountCalled } from '../budget/ledger/accounts.ts'
import { inLedgerTransaction, ledgerDb } from '../budget/ledger/ledger-file.ts'
import { pairChangedRows } from '../budget/ledger/transfers.ts'
import { isWaiting } from '../budget/ledger/waiting-rows.ts'
import { currentMonth, todayIso } from '../budget/money/today.ts'
import { type BankTable, missingColumns, readBankTable } from './bank-table.ts'
import { findCardAccounts } from './card-accounts.ts'
import { dateRangeOf } from './date-range.ts'
import { withExportedCurrencies } from './exported-currencies.ts'
import { type FileAccount, fileAccount } from './file-accounts.ts'
import type { ImportOptions, ImportResult, ImportRow } from './import-records.ts'
import { rememberBalance } from './known-balances.ts'
import { knownTable } from './known-table.ts'
import {
  accountRedirect,
  holdOlderRows,
  recordAccounts,
  setChosenCurrency,
  setSplitCurrencies,
} from './landing-accounts.ts'
import { rememberFile } from './last-files.ts'
import { noneReadableMessage } from './left-out-lines.ts'
import { hideDroppedPurchases } from './pending-purchases.ts'
import { landingCards, type PlacedRows, placeRows } from './place-rows.ts'
import { previewCurrency, statedFileCurrency } from './preview-currency.ts'
import { redateRows } from './redated-rows.ts'
import { createRowWriter } from './row-writer.ts'
import { holdsOnlySample, removeSample } from './sample-removal.ts'
import { sampleFileName } from './sample-tables.ts'
import { holdsRows } from './stored-rows.ts'
import { mappingCollides } from './table/column-mapping.ts'
import type { TableAnalysis } from './table/table-records.ts'
import { readTableRows } from './table-rows.ts'

/**
 * Writes the rows of a bank's table into the ledger, all of them or none. What the ledger holds already is not written
 * again. `accountName` is for the rows that name none.
 */
export function importCsv(
  fileName: string,
  text: string,
  accountName: string,
  options: ImportOptions = {},
): ImportResult {
  const isSync = options.source === 'plaid'
  const isOwnFile = !isSync && !options.isSample
  const account = isOwnFile ? accountCalled(accountName) : accountName
  const bankTable = knownTable(text, options) ?? readBankTable(text, account, options)
  refuseUnreadColumns(bankTable)
  const { table, analysis } = bankTable
  const file = isOwnFile ? fileAccount(table, fileName, options) : null
  const tableRows = readTableRows(table, analysis, isOwnFile ? '' : account, file)
  const nothing = isSync ? null : noneReadableMessage(tableRows)
  if (nothing !== null) throw new Error(nothing)
  const usable = tableRows.usable.map(({ row }) => row)
  const placed = file ? placeFile(file) : null
  const currencyOptions = withExportedCurrencies(options, bankTable, tableRows.usable)

  return inLedgerTransaction(() => {
    // The ledger's own export, with the sample in it, would make that the person's own.
    const sampleRemoved = isOwnFile && holdsOnlySample() && !holdsRows(usable, analysis.format, account)
    if (sampleRemoved) removeSample()
    redateRows(placed?.moved ?? [])
    const unsynced = usable.filter((row) => !placed?.synced.has(row))
    const fresh = unsynced.filter((row) => !placed?.inOtherWords.has(row))
    const redirect = accountRedirect(options.accountCurrency)
    const cardOptions = placed ? landingCards(options, placed) : options
    const cardAccounts = new Set([...findCardAccounts(bankTable, usable, account, cardOptions)].map(redirect))
    for (const row of fresh) row.account = redirect(placed?.holders.get(row) ?? row.account)
    for (const part of placed?.parts ?? []) {
      // Then nothing new tells whether it is the account that has them.
      if (part.asked.size === part.rows.length) continue
      rememberFile(part, redirect(part.account), {
        // The signs and days of others cannot be told apart.
        ...((part.name === '' || placed?.parts.length === 1) && {
          cardSigned: cardSignsOf(usable, analysis, options),
          signsChosen: options.signsChosen,
          dayFirst: ['iso', 'none'].includes(analysis.dateOrder) ? undefined : analysis.dayFirst,
        }),
        currency: part.currency,
        days: dateRangeOf(part.rows.map(({ date }) => date)),
      })
      if (part.balances) rememberBalance(redirect(part.account), part.balances)
    }

    const ofOthers = placed?.ofOthers ?? new Set()
    const writer = createRowWriter(usable, analysis.format, account, cardAccounts, ofOthers, options)
    for (const row of fresh.toSorted((one, other) => writingRank(one) - writingRank(other))) writer.write(row)

    const dropped =
      isOwnFile && analysis.format !== 'orvel'
        ? hideDroppedPurchases(fresh, ofOthers, writer.written.ids[0])
        : 0

    const { ids, dates, accounts: landed, heldIn, ...counts } = writer.written
    for (const row of unsynced) {
      const holder = placed?.inOtherWords.get(row)
      if (holder !== undefined) heldIn.add(holder)
    }
    ledgerDb()
      .prepare('INSERT INTO imports (file, rows, inserted, imported_at) VALUES (?, ?, ?, ?)')
      .run(recordedName(fileName, isOwnFile), table.rows.length - 1, ids.length, todayIso())
    const accounts = [...landed].sort()
    recordAccounts(accounts, cardAccounts)
    setSplitCurrencies(accounts, analysis, currencyOptions)
    const choice = options.accountCurrency
    const chosen = choice && setChosenCurrency(accounts, choice, redirect)
    const currencySet = chosen && {
      currency: choice.currency,
      accounts: chosen,
      heldRows: holdOlderRows(chosen, ids[0]),
    }
    pairChangedRows()
    return {
      file: fileName,
      inserted: ids.length,
      duplicates: unsynced.length - ids.length,
      heldIn: [...heldIn].sort(),
      skipped: tableRows.skipped,
      rejected: tableRows.rejected,
      ...counts,
      ...countWaitingAndInternal(ids),
      accounts,
      dateRange: dateRangeOf(dates),
      month: newestMonthOf(dates),
      ...(placed?.synced.size && { alreadySynced: placed.synced.size }),
      ...(currencySet && { currencySet }),
      ...(dropped > 0 && { dropped }),
      ...(sampleRemoved && { sampleRemoved }),
    }
  })

  function placeFile(file: FileAccount): PlacedRows {
    const found = previewCurrency(bankTable, tableRows, options)
    const currency = statedFileCurrency(bankTable, found, options)
    return placeRows(bankTable, tableRows, { ...file, currency }, options, {
      account,
      isOffered: account === options.offeredAccount,
    })
  }
}

/**
 * A part names its parent, which has to be there before it. Of equal rows of a day the booked ones are numbered first:
 * the next file can have them alone.
 */
function writingRank({ split, pending }: ImportRow): number {
  return split?.role === 'part' ? 2 : Number(pending)
}

/** By its name the sample is known, which makes room for other files. A file of the person's can be called so, too. */
function recordedName(fileName: string, isOwnFile: boolean): string {
  return isOwnFile && fileName === sampleFileName ? `own ${fileName}` : fileName
}

function refuseUnreadColumns({ headers, analysis: { mapping } }: BankTable): void {
  if (missingColumns(mapping).length > 0) {
    const names = headers.join(', ').slice(0, 500)
    throw refusal(
      `Could not find date, description and amount columns in: ${names}`,
      `日付・内容・金額の列が見つかりません（見出し：${names}）。`,
    )
  }
  if (mappingCollides(mapping)) {
    throw refusal(
      'The columns could not be told apart, so nothing was imported. The file is not separated the way its header suggests.',
      '列を見分けられなかったため、何も取り込みませんでした。ファイルの区切り方が、見出しと合っていません。',
    )
  }
}

/** Whether a file writes purchases positive; undefined where neither its amounts nor the person told. */
function cardSignsOf(
  rows: readonly ImportRow[],
  { mapping, cardSigned }: TableAnalysis,
  { signsChosen }: ImportOptions,
): boolean | undefined {
  const hasBothSigns = rows.some(({ amount }) => amount < 0) && rows.some(({ amount }) => amount > 0)
  // A month of nothing but purchases told by its shops, which a few days may not.
  return (cardSigned || hasBothSigns || signsChosen) && mapping.amount >= 0 ? cardSigned : undefined
}

/** The newest month of some days. One that is still to come counts only when there is no other. */
function newestMonthOf(dates: readonly string[]): string | null {
  const lastDay = monthEnd(currentMonth())
  const range = dateRangeOf(dates.filter((date) => date <= lastDay)) ?? dateRangeOf(dates)
  return range && monthOf(range.last)
}

/** How many new rows wait for review, and how many are one's own transfers. Each has a higher id than those before. */
function countWaitingAndInternal([firstId]: readonly number[]): Pick<
  ImportResult,
  'needsReview' | 'internal'
> {
  if (firstId === undefined) return { needsReview: 0, internal: 0 }
  return ledgerDb()
    .prepare<[number], Pick<ImportResult, 'needsReview' | 'internal'>>(
      `SELECT count(*) FILTER (WHERE is_deleted = 0 AND is_split_parent = 0 AND ${isWaiting}) AS needsReview,
              count(*) FILTER (WHERE is_internal = 1) AS internal
       FROM transactions WHERE id >= ?`,
    )
    .get(firstId)!
}
