import { answersByText } from '../../budget/names/answers-by-text.ts'
import { bankPhrases, bankWordsIn, longestBankText, saysOneOf } from '../../budget/names/bank-words.ts'
import { namesIn } from '../../budget/names/name-pieces.ts'
import { takesOnlyRefunds, taxonomyParentOf } from '../../budget/names/taxonomy.ts'
import { classifyByKeywords } from '../../categories/keywords.ts'
import { foldText } from './fold-text.ts'
import { wordPattern } from './word-pattern.ts'

type Cells = readonly string[]

/** What only an account is paid: on a card, nothing is earned. */
const wages = ['wages', 'pension', 'benefit'] as const
const income = [...wages, 'dividend', 'interest-in', 'cash-in'] as const
const moves = ['transfer', 'own-account', 'savings', 'investment'] as const

/** Whether a row says that it is wages, or the like of the state. */
export function speaksOfWages(cells: Cells): boolean {
  return saysOneOf(cells, wages) && !isCalledRefund(cells)
}

/** Whether a row speaks of wages, interest or the like. */
export function speaksOfIncome(cells: Cells): boolean {
  return saysOneOf(cells, income) && !isCalledRefund(cells)
}

/** Whether a row can tell of money that somebody sent or earned, and not of what was bought. */
export function isCalledReceived(cells: Cells): boolean {
  return saysOneOf(cells, [...income, ...moves]) || saysItCameIn(cells)
}

/** Whether a row says that its money was received, or credited, whatever for. */
export function saysItCameIn(cells: Cells): boolean {
  return cells.some((cell) => receivedWord.test(foldedCell(cell)))
}

/** Whether a row says that its money was sent away or taken out. */
export function saysItWentOut(cells: Cells): boolean {
  return cells.some((cell) => sentWord.test(foldedCell(cell)))
}

const receivedWord = wordPattern(bankPhrases('t-received').map(foldText))
const sentWord = wordPattern(bankPhrases('t-sent').map(foldText))
const foldedCell = answersByText((cell) => foldText(cell.slice(0, longestBankText)))

/** Whether a row says that a shop, or the bank, gave money back. */
export function isCalledRefund(cells: Cells): boolean {
  return saysOneOf(cells, ['refund'])
}

/** Whether a row says that it pays off what is owed on a card, or takes some of it back. */
export function isPaidBack(cells: Cells): boolean {
  return saysOneOf(cells, ['refund', 'card-thanks', 'card-bill', 'payment'])
}

/** Whether a row says in the bank's words that something was bought, or what the bank took for it. */
export function isCalledPurchase(cells: Cells): boolean {
  // A bare word for interest can be either.
  const paysInterest = saysOneOf(cells, ['interest-out']) && !saysOneOf(cells, ['interest-in'])
  return (paysInterest || saysOneOf(cells, ['purchase', 'cash', 'fee'])) && !isCalledRefund(cells)
}

/** Whether a row names what people buy, or where, and does not speak of money that came in. */
export function isFromShop(cells: Cells): boolean {
  return cells.some(namesPurchase) && !isCalledReceived(cells) && !isCalledRefund(cells)
}

/** Whether a row says that something was bought, and not paid for or given back. */
export function isPurchaseRow(cells: Cells): boolean {
  return isFromShop(cells) && !isPaidBack(cells)
}

function namesPurchase(text: string): boolean {
  const name = classifyByKeywords(text, -1)
  return takesOnlyRefunds({ name, parentName: taxonomyParentOf(name) })
}

/** Whether a text is how a bank thanks for the payment of a card, and not how a friend does. */
export function isBanksThanks(text: string): boolean {
  const thanks = bankWordsIn(text, 'anywhere').findLast(({ meaning }) => meaning === 'card-thanks')
  if (!thanks || !namesOnlyBank(text.slice(0, thanks.to))) return false
  // Behind thanks stand the town of the bank or another language. A mere "payment made" can name who was paid.
  return thanksWord.test(foldedCell(text)) || namesOnlyBank(text)
}

const thanksWord = wordPattern(bankPhrases('t-thanks').map(foldText))

/** Whether a text tells that a payment was received, and from nobody else than the person. */
export function isPaymentReceived(text: string): boolean {
  return (
    isBanksThanks(text) || (saysItCameIn([text]) && saysOneOf([text], ['payment']) && namesOnlyBank(text))
  )
}

/** Whether a text names no person and no shop. A single word that is not the bank's own is its name. */
export function namesOnlyBank(text: string): boolean {
  return namesIn(text, 'anywhere').length < 2 && !saysOneOf([text], ['before-payee'])
}
