import { answersByText } from './answers-by-text.ts'
import { type BankMeaning, type BankWord, bankWordsIn, phrasesOfLine, tokensOf } from './bank-words.ts'

/** Whether a label says nothing but how money moved, or only its direction. */
export const saysOnlyWays = answersByText((label) => {
  if (isMadeOf(label, phrasesOfLine('t-way', label))) return true
  const said = bankWordsIn(label, 'anywhere').filter(({ meaning }) => ways.has(meaning))
  return isMadeOf(label, [...said, ...sidesIn(label)])
})

const ways: ReadonlySet<BankMeaning> = new Set([
  ...(['purchase', 'debit-order', 'transfer', 'payment', 'card-network', 'credit-card'] as const),
])

/** Whether a text is what heads the columns of money out and in. Some banks write it beside each row. */
export function isSideOfTable(text: string): boolean {
  return isMadeOf(text, sidesIn(text))
}

function sidesIn(text: string) {
  return ['h-debit', 'h-credit'].flatMap((line) => phrasesOfLine(line, text))
}

/** Whether a text holds nothing but these words and numbers. */
function isMadeOf(text: string, words: readonly Pick<BankWord, 'from' | 'to'>[]): boolean {
  return tokensOf(text).every(
    (token) => /^\d+$/.test(token.text) || words.some(({ from, to }) => from <= token.from && to >= token.to),
  )
}
