import { currentRegion } from '../money/regions.ts'
import { answersByLine, answersByText } from './answers-by-text.ts'
import { type BankMeaning, type BankWord, bankWordsIn, isNumberOrMonth, tokensOf } from './bank-words.ts'
import { isBesideName } from './beside-names.ts'
import { isInName, namesNobody } from './name-pieces.ts'

/** What a row of an account is. */
export type RowMeaning = (typeof meanings)[number]

// What only money that came in can be.
const onlyIn = [
  'refund',
  'wages',
  'pension',
  'benefit',
  'interest-in',
  'dividend',
  'cash-in',
  'card-thanks',
] as const

const meanings = [
  ...onlyIn,
  ...([
    'own-account',
    'savings',
    'investment',
    'top-up',
    'transfer',
    'purchase',
    'debit-order',
    'payment',
  ] as const),
  ...(['rent', 'cash', 'fee', 'interest-out', 'card-bill', 'loan', 'tax'] as const),
] satisfies BankMeaning[]

/** What words can mean for money that came in or went out, on an account and on a credit card. */
const possible: Readonly<Record<Side, ReadonlySet<BankMeaning>>> = {
  in: new Set([
    ...onlyIn,
    ...(['top-up', 'own-account', 'savings', 'investment', 'transfer', 'purchase', 'state'] as const),
  ]),
  out: new Set([
    ...([
      'rent',
      'cash',
      'fee',
      'interest-out',
      'card-bill',
      'own-account',
      'savings',
      'investment',
    ] as const),
    ...(['loan', 'tax', 'purchase', 'debit-order', 'transfer', 'card-maker', 'credit-card'] as const),
  ]),
  'card in': new Set([
    ...(['refund', 'payment', 'card-thanks', 'card-bill', 'debit-order', 'own-account', 'purchase'] as const),
    ...(['transfer', 'top-up', 'loan', 'settlement'] as const),
  ]),
  'card out': new Set(['cash', 'fee', 'interest-out', 'purchase']),
}

type Side = 'in' | 'out' | 'card in' | 'card out'

/** What the words of banks in the texts of a row, the telling ones first, and the way of its money say that it is. */
export function rowMeaning(texts: readonly string[], amount: number, isOnCard = false): RowMeaning | null {
  const side: Side = `${isOnCard ? 'card ' : ''}${amount > 0 ? 'in' : 'out'}`
  return meaningFinder(`${side} ${currentRegion().code}`)(
    texts.map((text) => text.replaceAll('\n', ' ')).join('\n'),
  )
}

const meaningFinder = answersByText((sideAndRegion) => {
  const side = sideAndRegion.slice(0, -3) as Side
  return answersByLine((joined) => {
    const texts = [...new Set(joined.split('\n'))].filter((text) => text !== '')
    // People also have files in the language of another country.
    return meaningOf(texts, side, 'here') ?? meaningOf(texts, side, 'anywhere')
  }, 20_000)
}, 4)

/** They only say how money moved. Any other word says more. */
const ways: ReadonlySet<BankMeaning> = new Set(['transfer', 'purchase', 'debit-order', 'tax', 'loan'])
const paying: ReadonlySet<BankMeaning> = new Set(['payment', 'debit-order', 'transfer'])
const cards: ReadonlySet<BankMeaning> = new Set(['card-maker', 'credit-card', 'card-bill'])
/** What one also pays to the maker of a card. */
const otherDebts: ReadonlySet<BankMeaning> = new Set(['fee', 'loan', 'interest-out', 'savings'])

function meaningOf(texts: readonly string[], side: Side, reach: 'here' | 'anywhere'): RowMeaning | null {
  const said = new Set<BankMeaning>()
  let [best, most]: [BankMeaning | null, number] = [null, Number.NEGATIVE_INFINITY]
  let buysWithCard = false
  for (const text of texts) {
    const found = wordsWithMoney(text, reach)
    if (found.length === 0) continue
    const all = tokensOf(text).filter(
      (token) => !/\d/.test(token.text) && !isNumberOrMonth(token.text),
    ).length
    for (const word of found) {
      if (side === 'out' && isInName(word, text, found)) continue
      if (!side.startsWith('card') && isBesideName(word, text, found, texts)) continue
      if (reach === 'anywhere' && isChance(word, all)) continue
      // A shop behind the words for a card is paid with it; before them, it makes the card.
      buysWithCard ||= word.meaning === 'shop' && (said.has('card-bill') || said.has('credit-card'))
      said.add(word.meaning)
      const weight = weightOf(word, all)
      if (possible[side].has(word.meaning) && weight > most) [best, most] = [word.meaning, weight]
    }
  }
  const says = (some: ReadonlySet<BankMeaning>) => !said.isDisjointFrom(some)
  const isWay = best === null || ways.has(best)
  if (side === 'out' && says(cards) && (isWay || cards.has(best!))) {
    const owed = saidAnywhere(texts, otherDebts)
    if (owed.size > 0) return owed.has('fee') ? 'fee' : owed.has('savings') ? 'savings' : 'loan'
    const isPurchase = best !== 'card-bill' && said.has('purchase') && !said.has('debit-order')
    // "Credit card" beside a name is how somebody was paid, unless a bank was, or the money went to the card.
    const isHowPaid =
      best === 'credit-card' &&
      said.isDisjointFrom(billers) &&
      !texts.some(namesCardAndTransfer) &&
      !texts.every(namesNobody)
    if (buysWithCard || isPurchase || isHowPaid) return 'purchase'
    // Whoever makes cards is paid for nothing else.
    if ((best && cards.has(best)) || says(paying)) return 'card-bill'
  }
  const isBare = () => isWay && texts.every(namesNobody)
  const namesCard = said.has('card-network') && !said.has('purchase')
  if (side === 'out' && namesCard && (said.has('settlement') || isBare())) return 'card-bill'
  // One tops up a phone in a shop, and a wallet for oneself.
  if (side === 'out' && isWay && said.has('top-up') && said.has('bank')) return 'top-up'
  // Many banks only print "interest", whoever pays it.
  if (best === null && side.endsWith('out') && said.has('interest-in') && !said.has('tax'))
    return 'interest-out'
  // What comes in at a machine was paid into it, and a company tops up nobody's wallet: it pays.
  if (side === 'in' && best === null && said.has('cash') && !said.has('fee') && !said.has('purchase'))
    return 'cash-in'
  if (side === 'in' && best === 'top-up' && said.has('legal-form') && !said.has('bank')) return 'transfer'
  // Some cards call the payment of their bill a transfer.
  if (side === 'card in' && best === null && said.has('transfer') && texts.every(namesNobody))
    return 'card-thanks'
  if (best === null) return null
  // Nobody earns money on a credit card.
  if (side === 'card in') {
    if (said.has('refund') || best === 'purchase') return 'refund'
    // Money put on a card pays it off, however the bank calls that; beside a name it may come from a shop.
    return putOnCard.has(best) && !texts.every(namesNobody) ? null : 'card-thanks'
  }
  if (cards.has(best)) return null
  if (best === 'cash' && saidAnywhere(texts, fee).size > 0) return 'fee'
  if (side === 'in' && (best === 'purchase' || (best === 'card-thanks' && said.has('refund'))))
    return 'refund'
  if (best === 'card-thanks' && texts.some(isFriends)) return 'transfer'
  return best === 'state' ? 'benefit' : (best as RowMeaning)
}

const putOnCard: ReadonlySet<BankMeaning> = new Set(['transfer', 'top-up', 'loan', 'settlement'])

/** Beside them a credit card is what was paid. */
const billers: ReadonlySet<BankMeaning> = new Set(['bank', 'card-maker', 'card-bill', 'settlement'])

function namesCardAndTransfer(text: string): boolean {
  const meanings = new Set(bankWordsIn(text, 'anywhere').map(({ meaning }) => meaning))
  return meanings.has('credit-card') && meanings.has('transfer')
}

const fee: ReadonlySet<BankMeaning> = new Set(['fee'])

/** Which of these the texts say in any language: some banks write two in one line. */
function saidAnywhere(texts: readonly string[], wanted: ReadonlySet<BankMeaning>): ReadonlySet<BankMeaning> {
  const words = texts.flatMap((text) => {
    const found = bankWordsIn(text)
    return wordsWithMoney(text, 'anywhere').filter(
      (word) => !isInName(word, text, found) && !isBesideName(word, text, found, texts),
    )
  })
  return new Set(words.map(({ meaning }) => meaning)).intersection(wanted)
}

/** The words of banks in a text, but for those of a fee that there was none of. */
function wordsWithMoney(text: string, reach: 'here' | 'anywhere'): BankWord[] {
  return bankWordsIn(text, reach).filter(({ to }) => !noMoney.test(text.slice(to, to + 30)))
}

/** Some banks print each fee, also where there was none. */
const noMoney = /^(?:\p{L}|[^\w;]){0,20}0[.,]00(?!\d)/u

/** A friend gives thanks too, and then a name stands before them or in another text. */
function isFriends(text: string): boolean {
  const thanks = bankWordsIn(text, 'anywhere').find(({ meaning }) => meaning === 'card-thanks')
  return !namesNobody(text.slice(0, thanks?.from))
}

/** "Otto", "Kira" and "Spar" are money to a bank somewhere. A word from abroad must be long, or all that a text says. */
function isChance({ words, letters }: BankWord, all: number): boolean {
  return words === 1 && letters < (all > 1 ? 9 : 5)
}

/**
 * A cell that is wholly the bank's own says more than a word within a longer one, which can be part of a name. An office
 * pays this and that, and wages can be called a deposit, or a payment received: any other word says more.
 */
function weightOf({ meaning, letters, words }: BankWord, all: number): number {
  const little = ways.has(meaning) ? 400 : saysLittle.has(meaning) ? 200 : 0
  return letters + (words >= all ? 100 : 0) - little
}

const saysLittle: ReadonlySet<BankMeaning> = new Set(['state', 'cash-in', 'card-thanks'])

/** Whether a transfer goes to others though it names nobody: it says what one owes them, or a phone or an address. */
export function paysOthers(text: string): boolean {
  return phoneOrAddress.test(text) || bankWordsIn(text).some(({ meaning }) => owed.has(meaning))
}

// Numbers of accounts seldom begin so.
const phoneOrAddress = /\w@\w|(?<![\d*])(?:0\d|\+\d\d)[\d*]{7,9}(?![\d*])/
const owed: ReadonlySet<BankMeaning> = new Set(['tax', 'state', 'loan', 'wages', 'rent', 'paid-for'])
