import { answersByLine, answersByText } from '../budget/names/answers-by-text.ts'
import { bankPhrases, phrasesOfLine } from '../budget/names/bank-words.ts'
import { headerSays } from '../budget/names/header-meanings.ts'
import { foldText } from './table/fold-text.ts'
import { wordPattern } from './table/word-pattern.ts'

/** What a cell says of its row: not booked yet, booked, or never paid. */
export type BookingStatus = 'pending' | 'booked' | 'failed'

/** What a whole status cell says; null for an unknown one. */
export const statusOf = answersByText((cell): BookingStatus | null => {
  const status = foldText(cell)
  for (const known of ['pending', 'booked', 'failed'] as const) {
    const [phrase] = phrasesOfLine(`status-${known}`, status)
    const rest = phrase?.from === 0 ? status.slice(phrase.to) : null
    // What is pending can say more of it.
    if (rest === '' || (known === 'pending' && rest?.startsWith(' '))) return known
  }
  return saysPending(cell) ? 'pending' : null
})

// "Ej bokförda", "nicht gebuchte": of several words, the last one can have another ending.
const pendingPhrase = wordPattern(
  bankPhrases('pending').map((phrase) =>
    /\p{L} \p{L}+$/u.test(phrase) ? `${foldText(phrase)}*` : foldText(phrase),
  ),
)

/** Whether a text says that its row is not booked yet. */
export const saysPending = answersByLine((text) => pendingPhrase.test(foldText(text)), 20_000)

/** Whether the title of a list says that its rows are not booked yet. */
export function titlesPendingList(title: string): boolean {
  const words = foldText(title)
    .replace(/\P{L}+/gu, ' ')
    .trim()
  const isOfRows = !headerSays(words, 'balance', 'amount', 'total') && !otherThanPending.test(words)
  return isOfRows && saysPending(words)
}

/** Lists without the pending rows, and what is still available. */
const otherThanPending = wordPattern([
  ...['limit', 'limite', 'available', 'total', 'exclu*', 'without', 'not', 'no', 'non', 'nicht', 'ohne'],
  ...['kein*', 'sans', 'sin', 'senza', 'sem', 'zonder', 'utan', 'bez'],
])

const renewal = wordPattern(bankPhrases('status-renewed').map(foldText))

/** Whether the cells of a row say that a deposit only rolled over. */
export function saysRenewed(row: string): boolean {
  return renewal.test(foldText(row).replaceAll('-', ' '))
}
