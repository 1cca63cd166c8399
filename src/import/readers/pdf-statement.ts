import { amountText } from './pdf-amounts.ts'
import { balanceWarnings, undatedMessage, unsignedMessage } from './pdf-checks.ts'
import { mostWrittenCurrency } from './pdf-currencies.ts'
import { layoutFacts } from './pdf-layout-facts.ts'
import type { LineEnds } from './pdf-lines.ts'
import { moneyLines } from './pdf-money-lines.ts'
import { assignSigns, namesPayment } from './pdf-signs.ts'
import { statementLines } from './pdf-statement-lines.ts'
import { resolveRowDate, statementTime } from './pdf-statement-time.ts'
import { gatherTransactions, type PdfTransaction } from './pdf-transactions.ts'
import * as words from './pdf-words.ts'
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
 * Reads the transactions off the lines of a statement, as a person would. The lay-out of the pages can tell which lines
 * end where the amounts stand; `monthFirst` is what the person's country writes.
 */
export function parsePdfStatementText(
  text: string,
  ends: LineEnds = new Map(),
  monthFirst = false,
): PdfStatementParse {
  const { texts, decimals } = statementLines(text)
  const time = statementTime(texts, monthFirst)
  const { lines, columns, bookingDateFirst } = layoutFacts(texts, time.style.shortYears, decimals)
  const money = moneyLines(lines, columns, time, ends)
  const transactions = gatherTransactions(lines, money, decimals)
  const above = texts.slice(0, transactions[0]?.line ?? texts.length).join('\n')
  const card = isCardStatement(above, transactions)
  const parse: PdfStatementParse = {
    rows: [],
    investment: false,
    card,
    currency: null,
    warnings: [],
    skipped: [],
  }
  if (isInvestmentStatement(texts, transactions)) return { ...parse, investment: true }

  assignSigns(transactions, card, money.balances)
  const dateOf = (transaction: PdfTransaction) => {
    const { leading, trailingDate, labelledDate } = transaction
    const purchase = card && !columns.valueDate ? leading[bookingDateFirst ? 1 : 0] : leading[1]
    const written = trailingDate ?? labelledDate ?? purchase ?? leading[0]
    return written ? resolveRowDate(written, time) : null
  }
  writeRows(transactions, dateOf, parse)
  for (const { line, dates, tail } of money.left) {
    parse.skipped.push({
      line: line + 1,
      reason: dates.length ? unsignedReason(tail.amount.value) : undatedReason,
    })
  }
  parse.skipped.sort((a, b) => a.line - b.line)
  const undated = parse.skipped.filter(({ reason }) => reason === undatedReason).length
  const unsigned = parse.skipped.length - undated
  parse.warnings.push(...balanceWarnings(transactions, card, money))
  if (unsigned) parse.warnings.push(unsignedMessage(unsigned))
  if (undated) parse.warnings.push(undatedMessage(undated))
  const headings = lines.filter(({ isHeading }) => isHeading).map(({ text }) => text)
  parse.currency = mostWrittenCurrency(
    [above, ...headings, ...transactions.map(({ amount }) => amount.text)].join('\n'),
  )
  return parse
}

function isCardStatement(above: string, transactions: readonly PdfTransaction[]): boolean {
  // The running balance of an account stands beside its rows.
  if (transactions.some(({ balance }) => balance)) return false
  if (words.cardStatementWords.test(above)) return true
  if (words.accountStatementWords.test(above)) return false
  if (words.cardWords.test(above)) return true
  if (!words.cardBrands.test(above)) return false
  // What a card marks with a minus is a payment to it.
  const marked = transactions.filter(({ amount }) => amount.leadingMinus)
  return !marked.length || marked.some(namesPayment)
}

function isInvestmentStatement(texts: readonly string[], transactions: readonly PdfTransaction[]): boolean {
  const naming = transactions.filter(({ first, more }) => investmentWordCount([first, ...more].join(' ')) > 0)
  if (transactions.length && naming.length * 2 >= transactions.length) return true
  return transactions.length < 3 && investmentWordCount(texts.join('\n')) >= 2
}

function investmentWordCount(text: string): number {
  const found = text.match(words.investmentWords) ?? []
  const distinct = new Set(found.map((word) => word.toLowerCase().replace(/\s+/g, ' ')))
  const codes = text.match(/(?<![\p{L}\d])[A-Z]{2}[A-Z\d]{9}\d(?![\p{L}\d])/gu) ?? []
  return distinct.size + (codes.some(isIsin) ? 1 : 0)
}

/** Many banks number their transactions in the same form, but without the check digit. */
function isIsin(code: string): boolean {
  const digits = [...code].map((each) => Number.parseInt(each, 36)).join('')
  let sum = 0
  for (let place = 0; place < digits.length; place++) {
    const digit = Number(digits.at(-1 - place)) * (1 + (place % 2))
    sum += digit > 9 ? digit - 9 : digit
  }
  return sum % 10 === 0
}

/** Writes the rows, and names the transactions without a direction or a day. */
function writeRows(
  transactions: readonly PdfTransaction[],
  dateOf: (transaction: PdfTransaction) => string | null,
  { rows, skipped }: PdfStatementParse,
) {
  for (const each of transactions) {
    const { line, amount, sign, first, more, ref } = each
    const date = dateOf(each)
    if (amount.value === 0) continue
    if (!date || !sign) {
      skipped.push({ line: line + 1, reason: date ? unsignedReason(amount.value) : undatedReason })
      continue
    }
    const description = [first, ...more].join(' ').replace(/\s+/g, ' ').trim()
    rows.push({
      date,
      description,
      merchant: '',
      amount: amountText(sign * amount.value),
      account: '',
      sourceRef: ref,
    })
  }
}

const undatedReason = 'no date could be read'
function unsignedReason(value: number): string {
  return `whether ${amountText(value)} is money in or out could not be read`
}
