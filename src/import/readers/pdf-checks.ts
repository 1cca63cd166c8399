import { type AmountMatch, amountText, signedValue } from './pdf-amounts.ts'
import type { MoneyLines, StatedBalances } from './pdf-money-lines.ts'
import type { PdfTransaction } from './pdf-transactions.ts'

/** When a statement prints nothing that its rows can be held against. */
const noBalanceCheckMessage =
  'This statement prints no running balance, and no opening and closing balance, that Orvel could check its rows against. Check every row in the preview.'

const unbalancedMessage =
  "One statement's balances do not add up (opening balance plus the transactions is not the closing balance), so a transaction may be missing from the file. The rows are imported as written."

/** Holds the transactions against every balance and total of their statement, and says what does not agree. */
export function balanceWarnings(
  transactions: readonly PdfTransaction[],
  isCard: boolean,
  { stated, totals }: MoneyLines,
): string[] {
  if (!transactions.length) return []
  const warnings: string[] = []
  const off = isCard ? null : rowsOffBalance(transactions, stated)
  if (off) warnings.push(offBalanceMessage(off))
  const addsUp = statedBalancesAddUp(transactions, isCard, stated)
  if (addsUp === false) warnings.push(unbalancedMessage)
  if (off === null && addsUp === null && !matchesTotal(transactions, [...totals.values()]))
    warnings.push(noBalanceCheckMessage)
  return warnings
}

function offBalanceMessage(count: number): string {
  return count === 1
    ? '1 row does not agree with the running balance printed beside it, so a figure may be misread. Check it in the preview against the PDF.'
    : `${count} rows do not agree with the running balance printed beside them, so a figure may be misread. Check them in the preview against the PDF.`
}

const signed = ({ sign, amount }: PdfTransaction) => (sign ?? 0) * amount.value

/** How many rows disagree with the balance beside them; null when no two neighbours have one. */
function rowsOffBalance(transactions: readonly PdfTransaction[], stated: StatedBalances): number | null {
  const lines = [...stated.keys()]
  let passed = 0
  let pairs = 0
  let oldestFirst = 0
  let newestFirst = 0
  for (let index = 1; index < transactions.length; index++) {
    const [upper, lower] = [transactions[index - 1], transactions[index]]
    while (lines[passed] < lower.line) passed++
    // Another account or another month begins between them.
    if (passed > 0 && lines[passed - 1] > upper.line) continue
    if (!upper.balance || !lower.balance || !upper.sign || !lower.sign) continue
    pairs++
    const change = signedValue(lower.balance) - signedValue(upper.balance)
    if (change !== signed(lower)) oldestFirst++
    if (-change !== signed(upper)) newestFirst++
  }
  return pairs ? Math.min(oldestFirst, newestFirst) : null
}

/**
 * Whether the first and the last balance agree with what lies between, or, in a file with several accounts, each balance
 * with the next one; null when nothing can be told from them.
 */
function statedBalancesAddUp(
  transactions: readonly PdfTransaction[],
  isCard: boolean,
  stated: StatedBalances,
): boolean | null {
  const lines = [...stated.keys()]
  if (lines.length < 2) return null
  const agree = (first: number, last: number, rows: readonly PdfTransaction[]) =>
    agreement(stated.get(first)!, rows, stated.get(last)!, isCard)
  const between = (first: number, last: number) =>
    transactions.filter(({ line }) => line > first && line < last)
  const [first, last] = [lines[0], lines.at(-1)!]
  const whole = agree(first, last, between(first, last))
  // A summary on the first page names both. It may hold other balances as well, so that only a yes counts.
  if (whole === null && agree(first, last, transactions)) return true
  // Each pair looks through all transactions, so that a page of nothing but balances stays cheap.
  if (whole !== false || lines.length > 100) return whole
  const parts = lines
    .slice(1)
    .flatMap((line, index) => agree(lines[index], line, between(lines[index], line)) ?? [])
  return parts.length > 1 && parts.every(Boolean)
}

type Balance = Pick<AmountMatch, 'value' | 'sign'>

function agreement(
  opening: Balance,
  between: readonly PdfTransaction[],
  closing: Balance,
  isCard: boolean,
): boolean | null {
  const sum = between.reduce((total, each) => total + signed(each), 0)
  if (!between.some(signed) || opening.value === closing.value) return null
  const values = ({ value, sign }: Balance) => (sign ? [value * sign] : [value, -value])
  return values(opening).some((a) =>
    values(closing).some(
      (b) => a + sum === b || b + sum === a || (isCard && (a - sum === b || b - sum === a)),
    ),
  )
}

function matchesTotal(transactions: readonly PdfTransaction[], totals: readonly number[]): boolean {
  let moneyIn = 0
  let moneyOut = 0
  for (const each of transactions) {
    if (each.sign === 1) moneyIn += each.amount.value
    else if (each.sign === -1) moneyOut += each.amount.value
  }
  const sums = [moneyIn, moneyOut, Math.abs(moneyIn - moneyOut), moneyIn + moneyOut]
  return totals.some((total) => total > 0 && sums.includes(total))
}

/** A transaction without a day, or one that nothing gave a direction. Lines are counted from 0. */
export type LeftOutLine = { line: number; amount: AmountMatch; isDated: boolean }

/** Why a line gave no row. */
export function leftOutReason({ amount, isDated }: LeftOutLine): string {
  return isDated
    ? `whether ${amountText(amount.value)} is money in or out could not be read`
    : 'no date could be read'
}

/** Tells the person how many lines gave no row. */
export function pdfLeftOutWarnings(lines: readonly LeftOutLine[]): string[] {
  const unsigned = lines.filter(({ isDated }) => isDated).length
  const undated = lines.length - unsigned
  return [...(unsigned ? [unsignedMessage(unsigned)] : []), ...(undated ? [undatedMessage(undated)] : [])]
}

function unsignedMessage(count: number): string {
  return count === 1
    ? '1 line of the statement is left out because the PDF does not show whether it is money in or money out.'
    : `${count} lines of the statement are left out because the PDF does not show whether they are money in or money out.`
}

function undatedMessage(count: number): string {
  return count === 1
    ? '1 PDF line was left out because its date could not be read.'
    : `${count} PDF lines were left out because their dates could not be read.`
}
