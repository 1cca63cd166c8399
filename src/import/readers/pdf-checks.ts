import { type AmountMatch, amountText, signedValue } from './pdf-amounts.ts'
import type { MoneyLines, StatedBalances } from './pdf-money-lines.ts'
import type { PdfTransaction } from './pdf-transactions.ts'
import { countedWarnings, unbalancedWarnings, uncheckedWarning } from './reader-warnings.ts'

/** Holds the transactions against every balance and total of their statement, and says what does not agree. */
export function balanceWarnings(
  transactions: readonly PdfTransaction[],
  isCard: boolean,
  { stated, totals }: MoneyLines,
): string[] {
  if (!transactions.length) return []
  const off = isCard ? null : rowsOffBalance(transactions, stated)
  const addsUp = statedBalancesAddUp(transactions, isCard, stated)
  const isUnchecked = off === null && addsUp === null && !matchesTotal(transactions, [...totals.values()])
  return [
    ...countedWarnings(
      off ?? 0,
      '1 row does not agree with the running balance printed beside it, so a figure may be misread. Check it in the preview against the PDF.',
      'rows do not agree with the running balance printed beside them, so a figure may be misread. Check them in the preview against the PDF.',
    ),
    ...unbalancedWarnings(addsUp === false ? 1 : 0, 'missing'),
    ...(isUnchecked ? [uncheckedWarning] : []),
  ]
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
  return [
    ...countedWarnings(
      unsigned,
      '1 line of the statement is left out because the PDF does not show whether it is money in or money out.',
      'lines of the statement are left out because the PDF does not show whether they are money in or money out.',
    ),
    ...countedWarnings(
      lines.length - unsigned,
      '1 PDF line was left out because its date could not be read.',
      'PDF lines were left out because their dates could not be read.',
    ),
  ]
}
