import * as words from './pdf-sign-words.ts'
import type { PdfTransaction } from './pdf-transactions.ts'

/**
 * Gives each transaction its direction, from the strongest evidence to the weakest. One that nothing tells stays
 * without.
 */
export function assignSigns(
  transactions: readonly PdfTransaction[],
  isCard: boolean,
  balances: ReadonlyMap<number, number>,
) {
  signsAsWritten(transactions, isCard)
  if (!isCard) {
    signsFromBalances(transactions, balances)
    signsFromSections(transactions)
    signsFromHabit(transactions)
  }
  signsFromWords(transactions, isCard)
}

function signsAsWritten(transactions: readonly PdfTransaction[], isCard: boolean) {
  const writesPlus = transactions.some(({ amount }) => amount.text.includes('+'))
  const marked = transactions.filter(({ amount }) => amount.leadingMinus)
  const plain = transactions.filter(({ amount }) => !amount.leadingMinus)
  // A card that writes its purchases plain marks the payments with a minus.
  const minusIsPayment =
    isCard &&
    !writesPlus &&
    (marked.length <= plain.length || (marked.some(namesPayment) && !plain.some(namesPayment)))
  for (const each of transactions) {
    const { sign, leadingMinus } = each.amount
    if (sign) setSign(each, leadingMinus && minusIsPayment ? 1 : sign, 'written')
  }
}

/** Whether it is called a payment to the card, or money back on it. */
export function namesPayment({ first }: PdfTransaction): boolean {
  const text = first.slice(0, 300)
  return words.cardPaymentWords.test(text) || words.cardPaymentStart.test(text)
}

/** Some banks list deposits and withdrawals apart and print no sign in either list. */
function signsFromSections(transactions: readonly PdfTransaction[]) {
  for (const each of transactions) {
    if (!each.sign && each.section === 'in') setSign(each, 1, 'section')
    else if (!each.sign && each.section === 'out') setSign(each, -1, 'section')
  }
}

function signsFromHabit(transactions: readonly PdfTransaction[]) {
  const written = transactions.filter(({ why }) => why === 'written')
  const marksOnlyOut =
    written.some(({ sign }) => sign === -1) &&
    // What stands in one of two columns tells nothing about an amount that stands in neither.
    !written.some(({ amount }) => /\+|\s(?:CR|DR|H)$/i.test(amount.text))
  if (marksOnlyOut) for (const each of transactions) if (!each.sign) setSign(each, 1, 'habit')
}

function signsFromWords(transactions: readonly PdfTransaction[], isCard: boolean) {
  const holdsPayments = ({ section }: PdfTransaction) => section === 'pay' || section === 'in'
  const marksPayments = transactions.some((each) => holdsPayments(each) && each.amount.leadingMinus)
  for (const each of transactions) {
    if (each.sign) continue
    const text = each.first.slice(0, 300)
    const isPayment = namesPayment(each)
    if (!isCard) {
      if (words.pdfMoneyInWords.test(text)) setSign(each, 1, 'words')
      else if (words.pdfMoneyOutWords.test(text)) setSign(each, -1, 'words')
    } else if (holdsPayments(each) && (isPayment || !marksPayments)) setSign(each, 1, 'section')
    else setSign(each, isPayment ? 1 : -1, 'card')
  }
}

function setSign(transaction: PdfTransaction, sign: 1 | -1, why: PdfTransaction['why']) {
  transaction.sign = sign
  transaction.why = why
}

const maxUnsigned = 14

/** Finds the signs that alone lead from one balance to the next, whichever end of the statement is the older. */
export function signsFromBalances(
  transactions: readonly PdfTransaction[],
  balances: ReadonlyMap<number, number>,
) {
  const found = [false, true].map((newestFirst) => provenSigns(transactions, balances, newestFirst))
  const [oldestFirst, newestFirst] = found
  const best = newestFirst.size > oldestFirst.size ? newestFirst : oldestFirst
  for (const [transaction, sign] of best) setSign(transaction, sign, 'balance')
}

function provenSigns(
  transactions: readonly PdfTransaction[],
  balances: ReadonlyMap<number, number>,
  newestFirst: boolean,
): Map<PdfTransaction, 1 | -1> {
  const signs = new Map<PdfTransaction, 1 | -1>()
  const sorted = [...balances].sort(([a], [b]) => a - b)
  let next = 0
  for (let index = 1; index < sorted.length; index++) {
    const [[upperLine, upper], [lowerLine, lower]] = [sorted[index - 1], sorted[index]]
    const isPast = (line: number) => (newestFirst ? line >= lowerLine : line > lowerLine)
    const isBefore = (line: number) => (newestFirst ? line < upperLine : line <= upperLine)
    while (next < transactions.length && isBefore(transactions[next].line)) next++
    let target = newestFirst ? upper - lower : lower - upper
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
