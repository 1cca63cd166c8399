import type { DecimalMark } from '../../budget/money/number-text.ts'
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
  const currency =
    bookedCurrency(headers, rows, mapping, null) ?? accountCurrencyFromHeaders(headers, rows, mapping, null)
  const proved = isOwnTable(headers.join(',')) ? '.' : provedDecimalMark(headers, rows, mapping)
  const decimal = proved ?? likelyDecimalMark(rows, mapping, currency)
  const dates = dateOrder(
    headers,
    rows,
    mapping.date,
    headerless,
    heading,
    proved,
    currency,
    options.lastDayFirst,
  )

  const flag = signFlag(headers, rows, mapping, decimal)
  const moved = movedRows(headers, isOwnExport ? [] : rows, mapping, flag)
  if (flag.col >= 0 && flag.col === mapping.type) mapping.type = -1
  const cardNamed =
    isCardName(options.fileTitle ?? '') ||
    isCardName(account) ||
    isCardHeading(heading) ||
    (isCardName(heading) && !isNameOfOtherAccount(heading) && eachRowHasCard(headers, rows)) ||
    accountColumnNamesCard(rows, mapping)
  const isPurchaseList = headerless && listsCardPurchases(rows, mapping, decimal)
  const signReason = options.cardSigned === undefined ? whyTurned() : null
  const cardSigned = options.cardSigned ?? signReason !== null

  const texts = textColumns(headers, rows, mapping).filter((col) => col !== flag.col)
  const parties = isOwnExport || fixed.merchant !== undefined ? null : partyColumns(headers, rows)
  const nameCol = !lacksName(mapping, fixed)
    ? -1
    : (parties?.payee ??
      namingColumn(rows, texts.length > 0 ? texts : textColumns(headers, rows, mapping, true)))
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
    nameCols: isOwnExport || fixed.merchant !== undefined ? [] : spareNameColumns(headers, rows, mapping),
    parties,
    funding: isOwnExport ? null : fundingColumns(headers),
    nameFromValues: nameCol >= 0,
    flag,
    movedRows: moved,
    headerless,
    currencyCols,
    loneSigned: isPurchaseList && cardSigned ? 'negate' : loneSigns(rows, mapping, decimal),
    sideSigns: {
      debit: usualSign(rows, mapping.debit, decimal),
      credit: usualSign(rows, mapping.credit, decimal),
    },
    outRows: null,
    fee: null,
    cardNamed,
    currencySplit:
      // The accounts of our own export are the ledger's, each in its currency.
      isOwnExport || options.splitCurrencies === false
        ? null
        : currencySplit(headers, rows, mapping, decimal, currencyCols),
    pointsCol: pointsColumn(headers, rows, mapping),
    deposit: namesMaturity(headers),
    onlyTransactions: isOwnExport,
  }
  if (isOwnExport) return analysis
  // The person can say that the signs are right as they are.
  const isSettled = cardSigned || flag.col >= 0 || options.cardSigned !== undefined
  const outRows =
    rowsOutByBalance(headers, rows, analysis) ?? (isSettled ? null : rowsOutByCategory(rows, mapping))
  const signed = { ...analysis, outRows }
  return { ...signed, fee: feeOnTop(headers, rows, signed) }

  function whyTurned(): SignReason | null {
    // The signs of our own export are the ledger's.
    if (isOwnExport) return null
    const { lastCardSigned: last, lastSignsChosen: isChosen } = options
    const byKind = isPurchaseList ? 'card' : format === 'copilot' ? 'categories' : null
    if (byKind !== null) return isChosen && !last ? null : byKind
    if (flag.col >= 0)
      return flag.overridesSign && areTurned(countFlags(rows, mapping, flag, decimal)) ? 'flags' : null
    if (hasTurnedSigns(rows, mapping, decimal)) return isChosen && !last ? null : 'categories'
    return cardSignReason({ headers, rows, mapping, decimal, cardNamed, last, isChosen })
  }
}

function signFlag(
  headers: readonly string[],
  rows: readonly string[][],
  mapping: ColumnMapping,
  decimal: DecimalMark | null,
): SignFlag {
  const flag = flagColumn(headers, rows, mapping)
  if (flag.col < 0 || mapping.amount < 0) return { ...flag, overridesSign: false }
  const counts = countFlags(rows, mapping, flag, decimal)
  // "Credit" beside nothing but amounts with a minus is a kind of card, or the signs are turned: other things must tell.
  const isDenied =
    flag.unmarked === null && counts.out === 0 && counts.in > 0 && counts.negativeIn === counts.in
  if (isDenied) return { col: -1, unmarked: null, overridesSign: false }
  // A minus that stands before money in as well says nothing. A column that always says the same proves no such thing.
  const isNoSign = counts.in > 0 && counts.out > 0 && counts.negativeIn > counts.negativeOut
  return { ...flag, overridesSign: isNoSign }
}

/** How many rows a flag marks as money in and out, and how many of these have a minus. */
function countFlags(
  rows: readonly string[][],
  mapping: ColumnMapping,
  flag: Pick<SignFlag, 'col'>,
  decimal: DecimalMark | null,
) {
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

function currencySplit(
  headers: readonly string[],
  rows: readonly string[][],
  mapping: ColumnMapping,
  decimal: DecimalMark | null,
  currencyCols: readonly CurrencyColumn[],
): CurrencySplit | null {
  if (currencyCols.length === 0) return findCurrencySplit(headers, rows, mapping, decimal)
  const currencyOf = (row: readonly string[]) =>
    currencyCols.find(({ col }) => cellAt(row, col) !== '')?.currency ?? null
  const list = currenciesByCount(rows.slice(1).map(currencyOf))
  return list.length < 2 ? null : { col: -1, list }
}

/** How the signs count in a file that has only a debit or only a credit column, where some are negative. */
function loneSigns(
  rows: readonly string[][],
  { amount, debit, credit }: ColumnMapping,
  decimal: DecimalMark | null,
): TableAnalysis['loneSigned'] {
  if (amount >= 0 || debit >= 0 === credit >= 0) return null
  const amounts = amountsIn(rows, Math.max(debit, credit), decimal)
  const negatives = countWhere(amounts, (value) => value < 0)
  if (negatives === 0) return null
  // A debit column with a few negative amounts writes money out positive and what was paid back negative.
  return credit >= 0 || negatives > amounts.length / 2 ? 'asWritten' : 'negate'
}

/** The sign that most amounts of a column have: some banks write all that goes out, or comes in, with a minus. */
function usualSign(rows: readonly string[][], col: number, decimal: DecimalMark | null): 1 | -1 {
  if (col < 0) return 1
  const amounts = amountsIn(rows, col, decimal)
  return countWhere(amounts, (value) => value < 0) > amounts.length / 2 ? -1 : 1
}

/** The amounts of a column that move something. */
function amountsIn(rows: readonly string[][], col: number, decimal: DecimalMark | null): number[] {
  return rows.slice(1).flatMap((row) => parseAmount(cellAt(row, col), decimal) || [])
}
