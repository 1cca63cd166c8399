import { amountText, type Decimals, takeAmount } from './pdf-amounts.ts'
import { type MoneyLines, moneyLines } from './pdf-candidates.ts'
import { balanceWarnings, unsignedMessage } from './pdf-checks.ts'
import { resolveRowDate, statementTime, takeLeadingDates } from './pdf-dates.ts'
import { type Line, layoutFacts } from './pdf-layout-facts.ts'
import { parseRowTail } from './pdf-row-tail.ts'
import { assignSigns } from './pdf-signs.ts'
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
 * Reads the transactions off the lines of a statement, as a person would. `amountLines` are those with an amount where
 * the transactions have theirs.
 */
export function parsePdfStatementText(text: string, amountLines?: ReadonlySet<number>): PdfStatementParse {
  const texts = joinDateAndAmountLines(statementLines(text))
  const time = statementTime(texts)
  const decimals = decimalsOf(texts)
  const { lines, columns, bookingDateFirst } = layoutFacts(texts, time.style.shortYears, decimals)
  const money = moneyLines(lines, columns, time, amountLines)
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
  const unsigned = writeRows(transactions, dateOf, parse) + leaveOut(money, parse)
  parse.warnings.push(...balanceWarnings(transactions, card, money))
  if (unsigned) parse.warnings.push(unsignedMessage(unsigned))
  parse.currency = currencyOf(above, lines, transactions)
  return parse
}

function statementLines(text: string): string[] {
  const lines = text.split(/\r\n|[\r\n]/).map((line) =>
    line
      // biome-ignore lint/suspicious/noControlCharactersInRegex: such characters stand in the texts of some files.
      .replace(/[\0-\x08\x0b-\x1f]/g, '')
      .replace(/\s{4,}/g, '   ')
      .replace(/[‐‑‒–—−﹣－](?=\s?[\d.,€$£¥(])/g, '-')
      .trimEnd(),
  )
  // What stands above a rule at the top is a note about the text, and no statement.
  const rule = lines.slice(0, 8).findIndex((line) => /^-{8,}$/.test(line.trim()))
  return lines.fill('', 0, rule + 1)
}

/** A long description can push the amount of its row onto a line of its own. */
function joinDateAndAmountLines(lines: readonly string[]): string[] {
  const joined = [...lines]
  const endsInAmount = (line: string) => takeAmount(line, 2) !== null
  joined.forEach((line, index) => {
    const { dates, rest } = takeLeadingDates(line, false)
    if (!dates.length || !/\p{L}/u.test(rest) || endsInAmount(line)) return
    for (let next = index + 1; next <= index + 3 && next < joined.length; next++) {
      const below = joined[next]
      if (!below || takeLeadingDates(below, false).dates.length) return
      if (!endsInAmount(below)) continue
      if (parseRowTail(below, { balance: true, valueDate: false, decimals: 2 })?.text === '') {
        joined[index] = `${line}   ${below.trim()}`
        joined[next] = ''
      }
      return
    }
  })
  return joined
}

/** Yen and forints come without decimals, dinars with three. */
function decimalsOf(lines: readonly string[]): Decimals {
  const ending = (pattern: RegExp) => lines.filter((line) => pattern.test(line.slice(-40))).length
  const withTwo = ending(/\d[.,]\d\d\D{0,6}$/)
  if (lines.some((line) => /(?<![\p{L}\d])(?:KWD|BHD|OMR|JOD|TND|LYD|IQD)(?![\p{L}\d])/u.test(line))) {
    return ending(/\d[.,]\d{3}\D{0,6}$/) > withTwo ? 3 : 2
  }
  return withTwo === 0 && ending(/(?:\s{3}|[¥₩￥])\s?[+-]?\d{1,3}(?:[., ]?\d{3})*\D{0,6}$/) > 1 ? 0 : 2
}

function isCardStatement(above: string, transactions: readonly PdfTransaction[]): boolean {
  // The running balance of an account stands beside its rows.
  if (transactions.some(({ balance }) => balance)) return false
  if (words.cardStatementWords.test(above)) return true
  return words.cardWords.test(above) && !words.accountStatementWords.test(above)
}

function isInvestmentStatement(texts: readonly string[], transactions: readonly PdfTransaction[]): boolean {
  const naming = transactions.filter(({ first, more }) => investmentWordCount([first, ...more].join(' ')) > 0)
  if (transactions.length && naming.length * 2 >= transactions.length) return true
  return transactions.length < 3 && investmentWordCount(texts.join('\n')) >= 2
}

function investmentWordCount(text: string): number {
  const found = text.match(words.investmentWords) ?? []
  const distinct = new Set(found.map((word) => word.toLowerCase().replace(/\s+/g, ' ')))
  return distinct.size + (/(?<![\p{L}\d])[A-Z]{2}[A-Z\d]{9}\d(?![\p{L}\d])/u.test(text) ? 1 : 0)
}

/** Writes the rows and gives the number of transactions that nothing gave a direction. */
function writeRows(
  transactions: readonly PdfTransaction[],
  dateOf: (transaction: PdfTransaction) => string | null,
  { rows, skipped }: PdfStatementParse,
): number {
  let unsigned = 0
  for (const each of transactions) {
    const { line, amount, sign, first, more, ref } = each
    const date = dateOf(each)
    if (!date) skipped.push({ line: line + 1, reason: 'no date could be read' })
    else if (amount.value === 0) continue
    else if (!sign) {
      unsigned++
      skipped.push({ line: line + 1, reason: unsignedReason(amount.value) })
    } else {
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
  return unsigned
}

function leaveOut({ left }: MoneyLines, { skipped }: PdfStatementParse): number {
  for (const { line, tail } of left)
    skipped.push({ line: line + 1, reason: unsignedReason(tail.amount.value) })
  skipped.sort((a, b) => a.line - b.line)
  return left.length
}

function unsignedReason(value: number): string {
  return `whether ${amountText(value)} is money in or out could not be read`
}

const currencySigns = new Map([
  ['€', 'EUR'],
  ['£', 'GBP'],
  ['₦', 'NGN'],
  ['₹', 'INR'],
  ['¥', 'JPY'],
  ['円', 'JPY'],
  ['₽', 'RUB'],
  ['zł', 'PLN'],
])
const currencyPattern =
  /(?<![\p{L}\d])(?:EUR|CHF|USD|GBP|SEK|NOK|DKK|PLN|CZK|HUF|CAD|AUD|NZD|JPY|RON|BRL|MXN|NGN|INR|ZAR|KES|RUB|KWD|BHD|OMR|JOD|TND)(?![\p{L}\d])|[€£₦₹¥円₽]|zł/gu

/** The currency that is written most often, the first of equals. */
function currencyOf(
  above: string,
  lines: readonly Line[],
  transactions: readonly PdfTransaction[],
): string | null {
  const headings = lines.filter(({ isHeading }) => isHeading).map(({ text }) => text)
  const texts = [above, ...headings, ...transactions.map(({ amount }) => amount.text)]
  const counts = new Map<string, number>()
  for (const [written] of texts.join('\n').matchAll(currencyPattern)) {
    const code = currencySigns.get(written) ?? written
    counts.set(code, (counts.get(code) ?? 0) + 1)
  }
  let best: string | null = null
  for (const [code, count] of counts) if (best === null || count > counts.get(best)!) best = code
  return best
}
