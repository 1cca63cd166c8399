import { rowsOutByBalance } from './balance-signs.ts'
import { bookedCurrency } from './booked-currency.ts'
import {
  accountColumnNamesCard,
  eachRowHasCard,
  isCardHeading,
  isCardName,
  isNameOfOtherAccount,
} from './card-names.ts'
import { cardSignReason, listsCardPurchases } from './card-signs.ts'
import { hasTurnedSigns, rowsOutByCategory } from './category-signs.ts'
import { parseAmount } from './cell-amounts.ts'
import { cellAt, countWhere, moneyColumns } from './column-cells.ts'
import { accountCurrencyFromHeaders } from './currency-cells.ts'
import { currenciesByCount, findCurrencySplit } from './currency-columns.ts'
import { dateOrder } from './date-order.ts'
import { feeOnTop } from './fee-column.ts'
import { fundingColumns } from './funding-columns.ts'
import { movedRows } from './moved-rows.ts'
import { isOwnTable } from './own-tables.ts'
import { partyColumns } from './party-columns.ts'
import { settledColumns } from './settled-columns.ts'
import { flagColumn, flagDirection } from './sign-flags.ts'
import { namingColumn, pointsColumn, spareNameColumns, textColumns } from './spare-columns.ts'
import { namesMaturity } from './summary-lines.ts'
import { likelyDecimalMark, provedDecimalMark } from './table-decimals.ts'
import type {
  ColumnMapping,
  CurrencyColumn,
  CurrencySplit,
  MoneyTable,
  SignFlag,
  SignReason,
  TableAnalysis,
  TableOptions,
} from './table-records.ts'

/**
 * All that is needed to read the rows of a table, of which the first is the header. `heading` is what stands above the
 * table, `account` the name that the person gave its account.
 */
export function analyseTable(
  headers: readonly string[],
  rows: readonly string[][],
  options: TableOptions = {},
  headerless = false,
  heading = '',
  account = '',
): TableAnalysis {
  const fixed = options.mapping ?? {}
  const { mapping, format, currencyCols } = settledColumns({ headers, rows, headerless, heading, fixed })
  const isOwnExport = format === 'orvel'
  const mapped = { headers, rows, mapping }
  const undecided = { ...mapped, decimal: null }
  const currency = bookedCurrency(undecided) ?? accountCurrencyFromHeaders(undecided)
  const proved = isOwnTable(headers.join(',')) ? '.' : provedDecimalMark(mapped)
  const decimal = proved ?? likelyDecimalMark(mapped, currency)
  const dates = dateOrder({ ...mapped, decimal: proved, headerless, heading, currency }, options.lastDayFirst)

  const table: MoneyTable = { ...mapped, decimal }
  const flag = signFlag(table)
  const moved: TableAnalysis['movedRows'] = isOwnExport ? new Set() : movedRows(table, flag)
  if (flag.col >= 0 && flag.col === mapping.type) mapping.type = -1
  const cardNamed =
    isCardName(options.fileTitle ?? '') ||
    isCardName(account) ||
    isCardHeading(heading) ||
    (isCardName(heading) && !isNameOfOtherAccount(heading) && eachRowHasCard(headers, rows)) ||
    accountColumnNamesCard(rows, mapping)
  const isPurchaseList = headerless && listsCardPurchases(table)
  const signReason = options.cardSigned === undefined ? whyTurned() : null
  const cardSigned = options.cardSigned ?? signReason !== null

  const texts = textColumns(table).filter((col) => col !== flag.col)
  const parties = isOwnExport || fixed.merchant !== undefined ? null : partyColumns(headers, rows)
  const nameCol = !lacksName(mapping, fixed)
    ? -1
    : (parties?.payee ?? namingColumn(rows, texts.length > 0 ? texts : textColumns(table, true)))
  if (nameCol >= 0) mapping.description = nameCol
  // Some wallets tell no more of a payment than its kind, which then names it.
  else if (lacksName(mapping, fixed)) [mapping.description, mapping.type] = [mapping.type, -1]

  const analysis: TableAnalysis = {
    mapping,
    format,
    dateOrder: dates.order,
    dayFirst: options.dayFirst ?? dates.dayFirst,
    decimal,
    cardSigned,
    signReason,
    textCols: isOwnExport ? [] : texts.filter((col) => col !== nameCol),
    nameCols: isOwnExport || fixed.merchant !== undefined ? [] : spareNameColumns(table),
    parties,
    funding: isOwnExport ? null : fundingColumns(headers),
    nameFromValues: nameCol >= 0,
    flag,
    movedRows: moved,
    headerless,
    currencyCols,
    loneSigned: isPurchaseList && cardSigned ? 'negate' : loneSigns(table),
    sideSigns: {
      debit: usualSign(table, mapping.debit),
      credit: usualSign(table, mapping.credit),
    },
    outRows: null,
    fee: null,
    cardNamed,
    currencySplit:
      // The accounts of our own export are the ledger's, each in its currency.
      isOwnExport || options.splitCurrencies === false ? null : currencySplit(table, currencyCols),
    pointsCol: pointsColumn(table),
    deposit: namesMaturity(headers),
    onlyTransactions: isOwnExport,
  }
  if (isOwnExport) return analysis
  // The person can say that the signs are right as they are.
  const isSettled = cardSigned || flag.col >= 0 || options.cardSigned !== undefined
  const outRows = rowsOutByBalance({ ...table, ...analysis }) ?? (isSettled ? null : rowsOutByCategory(table))
  const signed = { ...analysis, outRows }
  return { ...signed, fee: feeOnTop({ ...table, ...signed }) }

  function whyTurned(): SignReason | null {
    // The signs of our own export are the ledger's.
    if (isOwnExport) return null
    const { lastCardSigned: last, lastSignsChosen: isChosen } = options
    const byKind = isPurchaseList ? 'card' : format === 'copilot' ? 'categories' : null
    if (byKind !== null) return isChosen && !last ? null : byKind
    if (flag.col >= 0) return flag.overridesSign && areTurned(countFlags(table, flag)) ? 'flags' : null
    if (hasTurnedSigns(table)) return isChosen && !last ? null : 'categories'
    return cardSignReason({ ...table, cardNamed, last, isChosen })
  }
}

function signFlag(table: MoneyTable): SignFlag {
  const flag = flagColumn(table)
  if (flag.col < 0 || table.mapping.amount < 0) return { ...flag, overridesSign: false }
  const counts = countFlags(table, flag)
  // "Credit" beside nothing but amounts with a minus is a kind of card, or the signs are turned: other things must tell.
  const isDenied =
    flag.unmarked === null && counts.out === 0 && counts.in > 0 && counts.negativeIn === counts.in
  if (isDenied) return { col: -1, unmarked: null, overridesSign: false }
  // A minus that stands before money in as well says nothing. A column that always says the same proves no such thing.
  const isNoSign = counts.in > 0 && counts.out > 0 && counts.negativeIn > counts.negativeOut
  return { ...flag, overridesSign: isNoSign }
}

/** How many rows a flag marks as money in and out, and how many of these have a minus. */
function countFlags({ rows, mapping, decimal }: MoneyTable, flag: Pick<SignFlag, 'col'>) {
  const counts = { in: 0, out: 0, negativeIn: 0, negativeOut: 0 }
  for (const row of rows.slice(1)) {
    const direction = flagDirection(cellAt(row, flag.col))
    if (direction === null) continue
    counts[direction]++
    const isNegative = (parseAmount(cellAt(row, mapping.amount), decimal) ?? 0) < 0
    if (isNegative) counts[direction === 'in' ? 'negativeIn' : 'negativeOut']++
  }
  return counts
}

/** Whether money in has the minus, and money out has none. That goes for the rows that are not marked, too. */
function areTurned(counts: ReturnType<typeof countFlags>): boolean {
  return counts.negativeIn === counts.in && counts.negativeOut === 0
}

/** Whether a table with a date and money has no column that names its transactions, and the person left that open. */
function lacksName(mapping: ColumnMapping, fixed: Partial<ColumnMapping>): boolean {
  if (fixed.description !== undefined || fixed.merchant !== undefined) return false
  const isReadable = mapping.date >= 0 && moneyColumns(mapping).length > 0
  return isReadable && mapping.description < 0 && mapping.merchant < 0
}

function currencySplit(table: MoneyTable, currencyCols: readonly CurrencyColumn[]): CurrencySplit | null {
  if (currencyCols.length === 0) return findCurrencySplit(table)
  const currencyOf = (row: readonly string[]) =>
    currencyCols.find(({ col }) => cellAt(row, col) !== '')?.currency ?? null
  const list = currenciesByCount(table.rows.slice(1).map(currencyOf))
  return list.length < 2 ? null : { col: -1, list }
}

/** How the signs count in a file that has only a debit or only a credit column, where some are negative. */
function loneSigns(table: MoneyTable): TableAnalysis['loneSigned'] {
  const { amount, debit, credit } = table.mapping
  if (amount >= 0 || debit >= 0 === credit >= 0) return null
  const amounts = amountsIn(table, Math.max(debit, credit))
  const negatives = countWhere(amounts, (value) => value < 0)
  if (negatives === 0) return null
  // A debit column with a few negative amounts writes money out positive and what was paid back negative.
  return credit >= 0 || negatives > amounts.length / 2 ? 'asWritten' : 'negate'
}

/** The sign that most amounts of a column have: some banks write all that goes out, or comes in, with a minus. */
function usualSign(table: MoneyTable, col: number): 1 | -1 {
  if (col < 0) return 1
  const amounts = amountsIn(table, col)
  return countWhere(amounts, (value) => value < 0) > amounts.length / 2 ? -1 : 1
}

/** The amounts of a column that move something. */
function amountsIn({ rows, decimal }: MoneyTable, col: number): number[] {
  return rows.slice(1).flatMap((row) => parseAmount(cellAt(row, col), decimal) || [])
}
