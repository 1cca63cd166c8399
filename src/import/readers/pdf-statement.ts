import { amountText } from './pdf-amounts.ts'
import { balanceWarnings, type LeftOutLine, leftOutReason, pdfLeftOutWarnings } from './pdf-checks.ts'
import { mostWrittenCurrency } from './pdf-currencies.ts'
import { moneyLines } from './pdf-money-lines.ts'
import type { LinePlace } from './pdf-page-text.ts'
import type { Columns } from './pdf-row-tail.ts'
import { assignSigns } from './pdf-signs.ts'
import { isCardStatement, isInvestmentStatement, textAbove } from './pdf-statement-kind.ts'
import { statementLayout } from './pdf-statement-layout.ts'
import { pdfStatementLines } from './pdf-statement-lines.ts'
import { resolveRowDate, statementTime } from './pdf-statement-time.ts'
import { gatherTransactions, type PdfTransaction } from './pdf-transactions.ts'
import { pendingWarnings } from './reader-warnings.ts'
import type { StatementRow } from './statement-csv.ts'

export type PdfStatementParse = {
  rows: StatementRow[]
  /** A statement of securities; it has no rows. */
  investment: boolean
  /** The statement of a credit card. */
  card: boolean
  currency: string | null
  warnings: string[]
  /** The transactions that were left out; lines are counted from 1. */
  skipped: { line: number; reason: string }[]
}

/**
 * Reads the transactions off the lines of a statement, as a person would. The lay-out of the pages can tell more of each
 * line; `monthFirst` is what the person's country writes.
 */
export function parsePdfStatementText(
  text: string,
  places: readonly LinePlace[] = [],
  monthFirst = false,
): PdfStatementParse {
  const { texts, decimals } = pdfStatementLines(text, places.length > 0)
  const time = statementTime(texts, decimals, monthFirst)
  const { lines, columns } = statementLayout(texts, { places, decimals, shortYears: time.style.shortYears })
  const money = moneyLines(lines, columns, time)
  const transactions = gatherTransactions(lines, money)

  const card = isCardStatement(texts, transactions)
  if (isInvestmentStatement(texts, transactions))
    return { rows: [], investment: true, card, currency: null, warnings: [], skipped: [] }

  assignSigns(transactions, card, money.stated)
  const rows: StatementRow[] = []
  const leftOut: LeftOutLine[] = money.left.map(({ line, dates, tail }) => {
    return { line, amount: tail.amount, isDated: dates.length > 0 }
  })
  for (const each of transactions) {
    const { line, amount, sign } = each
    if (amount.value === 0) continue
    const written = writtenDate(each, card, columns)
    const date = written && resolveRowDate(written, time)
    if (date && sign) rows.push(rowOf(each, date, sign))
    else leftOut.push({ line, amount, isDated: date !== null })
  }
  leftOut.sort((a, b) => a.line - b.line)

  const headings = lines.filter(({ isHeading }) => isHeading).map((line) => line.text)
  const currency = mostWrittenCurrency(
    [textAbove(texts, transactions), ...headings, ...transactions.map(({ amount }) => amount.text)].join(
      '\n',
    ),
  )
  return {
    ...{ rows, investment: false, card, currency },
    warnings: [
      ...balanceWarnings(transactions, card, money),
      ...pdfLeftOutWarnings(leftOut),
      ...pendingWarnings(money.pending),
    ],
    skipped: leftOut.map((each) => ({ line: each.line + 1, reason: leftOutReason(each) })),
  }
}

/** The date that counts where a transaction has several: the value date, on a card that of the purchase. */
function writtenDate(
  { leading, trailingDate, labelledDate }: PdfTransaction,
  isCard: boolean,
  { valueDate, bookingDateFirst }: Columns,
): string | null {
  const isFirst = isCard && !valueDate && !bookingDateFirst
  return trailingDate ?? labelledDate ?? (isFirst ? null : leading[1]) ?? leading[0] ?? null
}

function rowOf({ first, more, amount, ref }: PdfTransaction, date: string, sign: 1 | -1): StatementRow {
  return {
    date,
    description: [first, ...more].join(' ').replace(/\s+/g, ' ').trim(),
    merchant: '',
    amount: amountText(sign * amount.value),
    account: '',
    sourceRef: ref,
  }
}
