import { signedValue } from './pdf-amounts.ts'
import type { StatedBalances } from './pdf-money-lines.ts'
import { paysCard, signInWords } from './pdf-sign-words.ts'
import type { PdfTransaction } from './pdf-transactions.ts'

/**
 * Gives each transaction its direction, from the strongest evidence to the weakest. One that nothing tells stays
 * without.
 */
export function assignSigns(
  transactions: readonly PdfTransaction[],
  isCard: boolean,
  stated: StatedBalances,
) {
  signsAsWritten(transactions, isCard)
  if (isCard) {
    signsOnCard(transactions)
    return
  }
  signsFromBalances(transactions, allBalances(transactions, stated))
  signsFromSections(transactions)
  signsFromHabit(transactions)
  signsFromWords(transactions)
}

function signsAsWritten(transactions: readonly PdfTransaction[], isCard: boolean) {
  const minusIsPayment = isCard && marksPayments(transactions)
  for (const each of transactions) {
    const { sign, isMinus } = each.amount
    if (sign) setSign(each, isMinus && minusIsPayment ? 1 : sign, 'written')
  }
}

/** Whether a card writes its purchases plain and the payments to it with a minus. */
function marksPayments(transactions: readonly PdfTransaction[]): boolean {
  if (transactions.some(({ amount }) => amount.text.includes('+'))) return false
  const marked = transactions.filter(({ amount }) => amount.isMinus)
  if (marked.some(holdsPayments)) return true
  const plain = transactions.filter(({ amount }) => !amount.isMinus)
  const [isMarkedNamed, isPlainNamed] = [marked.some(namesPayment), plain.some(namesPayment)]
  if (isMarkedNamed && !isPlainNamed) return true
  // There are more purchases than payments. Where there are as many, their names decide.
  return marked.length < plain.length || (marked.length === plain.length && isMarkedNamed === isPlainNamed)
}

/** Whether it is called a payment to the card, or money back on it. */
export function namesPayment({ first }: PdfTransaction): boolean {
  return paysCard(first.slice(0, 300))
}

function holdsPayments({ section }: PdfTransaction): boolean {
  return section === 'pay' || section === 'in'
}

/**
 * What a card statement leaves unmarked is a purchase, unless its section or its words tell of a payment. Where the
 * purchases have a minus and nothing has a plus, it is a payment.
 */
function signsOnCard(transactions: readonly PdfTransaction[]) {
  const someAreMarked = transactions.some((each) => holdsPayments(each) && each.amount.isMinus)
  const marksPurchases =
    transactions.some(({ sign, amount }) => sign === -1 && amount.isMinus) &&
    !transactions.some(({ why, sign }) => why === 'written' && sign === 1)
  for (const each of transactions) {
    if (each.sign) continue
    const isPayment = namesPayment(each)
    if (marksPurchases) setSign(each, 1, 'habit')
    else if (holdsPayments(each) && (isPayment || !someAreMarked)) setSign(each, 1, 'section')
    else setSign(each, isPayment ? 1 : -1, 'card')
  }
}

/** Some banks list deposits and withdrawals apart, without a sign in either list. */
function signsFromSections(transactions: readonly PdfTransaction[]) {
  for (const each of transactions) {
    if (!each.sign && each.section === 'in') setSign(each, 1, 'section')
    else if (!each.sign && each.section === 'out') setSign(each, -1, 'section')
  }
}

/** A statement that marks nothing but money out needs no mark for money in. */
function signsFromHabit(transactions: readonly PdfTransaction[]) {
  const written = transactions.filter(({ why }) => why === 'written')
  const marksOnlyOut =
    written.some(({ sign }) => sign === -1) &&
    // What stands in one of two columns tells nothing about an amount that stands in neither.
    !written.some(({ amount }) => /\+|\s(?:CR|DR|H)$/i.test(amount.text))
  if (marksOnlyOut) for (const each of transactions) if (!each.sign) setSign(each, 1, 'habit')
}

function signsFromWords(transactions: readonly PdfTransaction[]) {
  for (const each of transactions) {
    if (each.sign) continue
    const sign = signInWords(each.first.slice(0, 300))
    if (sign) setSign(each, sign, 'words')
  }
}

function setSign(transaction: PdfTransaction, sign: 1 | -1, why: PdfTransaction['why']) {
  transaction.sign = sign
  transaction.why = why
}

type Balance = { line: number; value: number }

/** The balances beside the transactions and on lines of their own, from top to bottom. */
function allBalances(transactions: readonly PdfTransaction[], stated: StatedBalances): Balance[] {
  const beside = transactions.flatMap(({ line, balance }) =>
    balance ? { line, value: signedValue(balance) } : [],
  )
  const apart = Array.from(stated, ([line, balance]) => ({ line, value: signedValue(balance) }))
  return [...beside, ...apart].sort((a, b) => a.line - b.line)
}

const maxUnsigned = 14

/** Finds the signs that alone lead from one balance to the next, whichever end of the statement is the older. */
function signsFromBalances(transactions: readonly PdfTransaction[], balances: readonly Balance[]) {
  const oldestFirst = provenSigns(transactions, balances, false)
  const newestFirst = provenSigns(transactions, balances, true)
  const best = newestFirst.size > oldestFirst.size ? newestFirst : oldestFirst
  for (const [transaction, sign] of best) setSign(transaction, sign, 'balance')
}

function provenSigns(
  transactions: readonly PdfTransaction[],
  balances: readonly Balance[],
  newestFirst: boolean,
): Map<PdfTransaction, 1 | -1> {
  const signs = new Map<PdfTransaction, 1 | -1>()
  let next = 0
  for (let index = 1; index < balances.length; index++) {
    const [upper, lower] = [balances[index - 1], balances[index]]
    // A balance holds with the transaction beside it.
    const isBefore = (line: number) => (newestFirst ? line < upper.line : line <= upper.line)
    const isPast = (line: number) => (newestFirst ? line >= lower.line : line > lower.line)
    while (next < transactions.length && isBefore(transactions[next].line)) next++
    let target = newestFirst ? upper.value - lower.value : lower.value - upper.value
    const unsigned: PdfTransaction[] = []
    for (; next < transactions.length && !isPast(transactions[next].line); next++) {
      const each = transactions[next]
      if (each.sign) target -= each.sign * each.amount.value
      else unsigned.push(each)
    }
    if (!unsigned.length || unsigned.length > maxUnsigned) continue
    const choice = onlyChoice(
      unsigned.map(({ amount }) => amount.value),
      target,
    )
    choice?.forEach((sign, place) => {
      signs.set(unsigned[place], sign)
    })
  }
  return signs
}

/** The one way to add or take off these values that gives the target; null when there is none or more than one. */
function onlyChoice(values: readonly number[], target: number): (1 | -1)[] | null {
  let only = -1
  for (let choice = 0; choice < 1 << values.length; choice++) {
    let sum = 0
    for (let place = 0; place < values.length; place++)
      sum += choice & (1 << place) ? values[place] : -values[place]
    if (sum !== target) continue
    if (only >= 0) return null
    only = choice
  }
  return only < 0 ? null : values.map((_, place) => (only & (1 << place) ? 1 : -1))
}
