import { type BankMeaning, type BankWord, bankWordsIn } from './bank-words.ts'
import { columnAround, namesNobody } from './name-pieces.ts'

/**
 * Whether a word for moved money stands beside a name that nobody knows, as in "Savings Mart", and no other word of
 * the bank in that text bears it out. What is paid there is spent.
 */
export function isBesideName(
  { meaning, words, letters, from, to }: BankWord,
  text: string,
  found: readonly BankWord[],
  texts: readonly string[],
): boolean {
  if (!moved.has(meaning) || /[:*#/]/.test(text[to - 1])) return false
  const others = texts.filter((other) => other !== text)
  const isSaidBeside = (way: BankMeaning, pattern = /./) =>
    others.some((other) => pattern.test(other) && bankWordsIn(other).some((word) => word.meaning === way))
  const isBought =
    isSaidBeside('purchase') || found.some((other) => other.meaning === 'purchase' && other.from < from)
  // One also buys in "Smart Saver Drugs".
  if (words > 1)
    return meaning === 'savings' && isBought && ![text.slice(0, from), text.slice(to)].every(namesNobody)
  const isAlone = others.every(namesNobody)
  // What is that long is no everyday word: "Bargeldauszahlung". But people save for something in any language.
  const isSavedFor = meaning === 'savings' && (!isAlone || isSaidBeside('purchase'))
  if (letters > 11 && !isSavedFor) return false
  const isAlso = (way: BankMeaning) => found.some((other) => other.from === from && other.meaning === way)
  // "Cash" alone beside a name is how one paid there, unless it is a bank's. Whoever owns machines sells nothing else.
  if (meaning === 'cash' && isAlso('purchase') && !isAlone && !isSaidBeside('bank')) return true
  if (meaning === 'cash' && isAlso('bank')) return false
  // Behind "ATM" and "fee" a place or a reason follows, unless one bought there, or sent somebody "cash for tickets".
  const isOpening = opening.has(meaning) && namesNobody(text.slice(text.lastIndexOf('/', from) + 1, from))
  const isForSomebody = meaning === 'cash' && !isAlone && isSaidBeside('transfer')
  if (isOpening && !isForSomebody && !isBought) return false
  // Beside who got a transfer, or the account, it says what for. Where nobody did, the account is called so.
  const isNote =
    isSaidBeside('transfer', /\d{6}/) ||
    others.some((other) => accountNumber.test(other)) ||
    // No shop is paid by standing order, or by one of a bank's codes as "SO".
    (meaning === 'savings' && (isSaidBeside('debit-order') || isSaidBeside('payment', /^[A-Z]{2,3}$/))) ||
    (letters > 8 && isAlone && isSaidBeside('transfer'))
  if (!opening.has(meaning) && isNote && [text.slice(0, from), text.slice(to)].some(namesNobody)) return false
  // In "UPI/JANE DOE/savings club dinner" the bank's own words stand in other columns. Brokers are known by name.
  const column = meaning === 'investment' ? { from: 0, to: text.length } : columnAround(text, from, to)
  const isBorneOut = found.some(
    (other) =>
      (other.from >= to || other.to <= from) &&
      other.from >= column.from &&
      other.to <= column.to &&
      // Machines stand in shops.
      (!besideNames.has(other.meaning) || (other.meaning === 'shop' && meaning === 'cash')),
  )
  // "Savings for a present" and "cash for tickets" beside who got it name nobody either.
  const saysWhatFor = (isSavedFor || isForSomebody) && found.some((other) => other.meaning === 'paid-for')
  return !isBorneOut && (saysWhatFor || !namesNobody(text.slice(column.from, column.to)))
}

/** An IBAN, or what one country has, as "19-2000145399/0800" and "1234.56.78901". */
const accountNumber =
  /^(?:[A-Z]{2}\d\d[ \dA-Z]{11,}|\d{26}|(?=.*\d{5})(?=(?:\d[ ./-]?){10})\d+(?:[ ./-]\d+)+)$/

const moved: ReadonlySet<BankMeaning> = new Set([
  ...([
    'savings',
    'own-account',
    'investment',
    'top-up',
    'cash',
    'fee',
    'interest-out',
    'card-bill',
  ] as const),
])
const opening: ReadonlySet<BankMeaning> = new Set([
  ...(['cash', 'fee', 'interest-out', 'investment', 'own-account'] as const),
])
/** They stand in lines with and without a name. */
const besideNames: ReadonlySet<BankMeaning> = new Set([
  ...(['purchase', 'payment', 'before-payee', 'after-payee', 'card-network'] as const),
  ...(['legal-form', 'paid-for', 'shop'] as const),
])
