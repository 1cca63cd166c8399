import { answersByText } from './answers-by-text.ts'
import { type BankMeaning, bankWordsIn, holdsWord } from './bank-words.ts'

const cards: ReadonlySet<BankMeaning> = new Set(['credit-card', 'card-network'])
const cardsAndBills = cards.union(new Set<BankMeaning>(['card-bill', 'card-maker']))

/** Whether a text says nothing but the name of a card. */
export const namesOnlyCard = answersByText((text) => {
  const words = bankWordsIn(text, 'anywhere')
  return words.length > 0 && words.every(({ meaning }) => cards.has(meaning))
})

/** What the first of these texts that does calls a card, or its bill; empty where none does. */
export function cardNamedIn(texts: readonly string[]): string {
  for (const text of texts) {
    const word = bankWordsIn(text, 'anywhere').find(({ meaning }) => cardsAndBills.has(meaning))
    if (word) return text.slice(word.from, word.to).toLowerCase()
  }
  return ''
}

/** Whether a text names who has cards that are billed. */
export function namesCardMaker(text: string): boolean {
  return holdsWord(text, 'bank', 'card-maker')
}
