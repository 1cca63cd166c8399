import { currentRegion, regionTable } from '../money/regions.ts'
import { answersByLine, answersByText } from './answers-by-text.ts'
import {
  type BankMeaning,
  type BankWord,
  bankWordsIn,
  isNumberOrMonth,
  longestBankText,
  type Token,
  tokensOf,
} from './bank-words.ts'
import { genericWords } from './merchant-key-words.ts'

/** A run of words in a line that are not the bank's own. */
export type NamePiece = {
  text: string
  /** The shop of the ledger's country that it names, as it is written. */
  shop: string | null
  isCompany: boolean
  /** Whether it begins with the name of a bank. */
  isBank: boolean
  /** What the bank calls it, where that says whether it is who was paid. */
  label: PayeeLabel | null
}

type PayeeLabel = 'before-payee' | 'after-payee'

/** All that a line may name, in its order. `isMove` says that savings and the like are names here. */
export function namePieces(line: string, isMove = false): NamePiece[] {
  const known = spanFinder(`${isMove ? 'move' : 'payment'} ${currentRegion().code}`)
  return known(line.slice(0, longestBankText)).map(({ from, to, shop, ...piece }) => ({
    ...piece,
    text: line.slice(from, to),
    shop: shop && line.slice(shop.from, shop.to),
  }))
}

type Span = { from: number; to: number }
type PieceSpan = Span & Omit<NamePiece, 'text' | 'shop'> & { shop: Span | null }
type Cut = Span & { label: PayeeLabel | null }

const spanFinder = answersByText((kindAndRegion) => {
  const named = kindAndRegion.startsWith('move') ? partsOfNames.union(ownMoves) : partsOfNames
  return answersByLine((line) => readPieces(line, named), 20_000)
}, 4)

const ownMoves: ReadonlySet<BankMeaning> = new Set(['savings', 'own-account', 'top-up'])

/** They stand in names too, or say what was bought there. */
const partsOfNames: ReadonlySet<BankMeaning> = new Set([
  ...(['shop', 'bank', 'card-maker', 'state', 'credit-card', 'card-network', 'settlement'] as const),
  ...(['legal-form', 'payment', 'loan', 'tax', 'investment', 'rent', 'paid-for'] as const),
  ...(['balance-line', 'pending'] as const),
])

function readPieces(line: string, named: ReadonlySet<BankMeaning>): readonly PieceSpan[] {
  const words = bankWordsIn(line)
  const tokens = tokensOf(line)
  const pieces: PieceSpan[] = []
  let [at, label]: [number, PayeeLabel | null] = [0, null]
  for (const cut of [...cutsOf(line, words, named), { from: line.length, to: line.length, label: null }]) {
    const namesNext = isLabel(line, cut)
    // "To: Jane Doe Ref: "
    const lastWord =
      namesNext && label === 'before-payee' ? tokens.findLast(({ to }) => to <= cut.from) : null
    const between = { from: at, to: lastWord?.from ?? cut.from }
    // 'UAB "Ignitis"'
    if (/["“„«]/.test(line[cut.from] ?? '') && isLegalForm(between, words, tokens)) label = 'before-payee'
    else if (between.to > at && (lastWord || !namesNext)) {
      const piece = trimmed(line, between, words, tokens)
      if (piece) {
        const shop = words.find((word) => word.meaning === 'shop' && isWithin(word, piece)) ?? null
        const isBank = words.some(({ meaning, from }) => meaning === 'bank' && from === piece.from)
        pieces.push({ ...piece, shop, isBank, label })
        label = null
      }
    }
    label = cut.label ?? label
    at = Math.max(at, cut.to)
  }
  return pieces
}

function isLegalForm(span: Span, words: readonly BankWord[], tokens: readonly Token[]): boolean {
  const form = words.find((word) => word.meaning === 'legal-form' && isWithin(word, span))
  return form !== undefined && tokens.every((token) => !isWithin(token, span) || isWithin(token, form))
}

function isWithin(one: Span, other: Span): boolean {
  return one.from >= other.from && one.to <= other.to
}

const currency = `(?:${[...new Set(regionTable.map((region) => region.currency))].join('|')})`

/** Addresses, days, times, amounts, and the numbers of cards, accounts and payments: no name has them. */
const codes = new RegExp(
  [
    String.raw`[\w.+-]+@[\w.-]+`,
    String.raw`\(?(?:\.{2,}|[Xx]+)[ -]?\d{3,4}(?![\p{L}\d])\)?`,
    // Only from where the run begins: at each of its letters anew it took seconds.
    String.raw`(?<![\dXx*•])(?=[\dXx*•]*?[*•X]{3})[\dXx*•]+(?!\p{L})`,
    String.raw`\d*\*+\d{4}\*?(?![\p{L}\d])`,
    String.raw`(?:[\dXx*]{4}[ -]){3}[\dXx*]{4}(?![\p{L}\d])`,
    String.raw`\d{4}[.-]\d\d[.-]\d\d`,
    // Of people and companies in Latin America.
    String.raw`\d{1,3}(?:\.\d{3}){2}(?:[-/][\dKk]+){0,2}`,
    String.raw`\d{1,2}[./-]\d{1,2}(?:[./-](?:\d\d){1,2})?(?![\p{L}\d])`,
    String.raw`\d{1,2}:\d\d(?::\d\d)?`,
    String.raw`(?:${currency} ?)?-?\d+[.,]\d\d(?!\d)(?: ?${currency}(?!\p{L}))?`,
    // The number of a bank stands before that of an account.
    String.raw`(?:[A-Z]{6}[A-Z\d]{2}(?:[A-Z\d]{3})?\s+)?[A-Z]{2}\d\d[A-Z\d]{11,}`,
    // Indian banks write the name right behind the payment's number.
    String.raw`\p{L}*\d{12}(?=\p{Lu}{3,}(?:\s|$))`,
    String.raw`[\p{L}\d.-]*\d{5,}(?:[\p{L}\d.]|\*(?!\p{L}{3}))*(?:-(?=[\p{L}.]*\d)[\p{L}\d.]+)*`,
    // The kind of a payment and its number: "VB/000001237".
    String.raw`(?<![\p{L}\d])\p{Lu}{2}/\d{6,}`,
    // The number of a shop: "T-1889".
    String.raw`(?<=\s)\p{Lu}-\d{3,}(?![\p{L}\d])`,
    // Letters that change with digits twice, as in "4dosh4mfk".
    String.raw`(?=[A-Za-z\d]{8})[A-Za-z]*\d+[A-Za-z]+\d[A-Za-z\d]*`,
  ].join('|'),
  'gu',
)
const separators = new RegExp(
  [
    String.raw`[;\\|/"“”„«»\n]| - | \*(?= )|: |\s{3,}`,
    // "Doe, Jane" is one name where nothing else is said.
    String.raw`(?<!^\p{L}+), |, (?!\p{L}+$)`,
    // Japanese and Korean banks shorten the form of a company to one letter.
    String.raw`[(（][カｶユﾕ株有주유](?:[)）]|$)|(?<!\p{L})[カｶユﾕ株有][)）]`,
  ].join('|'),
  'gu',
)

/** Where a line holds no name, in its order. */
function cutsOf(line: string, words: readonly BankWord[], named: ReadonlySet<BankMeaning>): Cut[] {
  const cuts: Cut[] = []
  const add = ({ index, 0: { length } }: RegExpExecArray) =>
    cuts.push({ from: index, to: index + length, label: null })
  const columns = withColumns(line, words)
  if (/[\d@]|[*•X.]{2}/.test(columns)) for (const code of columns.matchAll(codes)) if (isCode(code)) add(code)
  // "A/S"
  const forms = words.filter(({ meaning }) => meaning === 'legal-form')
  for (const sign of columns.matchAll(separators)) {
    if (!forms.some(({ from, to }) => from < sign.index && sign.index < to)) add(sign)
  }
  for (const word of words.toSorted((one, other) => one.from - other.from || other.to - one.to)) {
    const { meaning, from, to } = word
    // "ID EMETTEUR" names nobody, whatever "EMETTEUR" does alone.
    if (named.has(meaning) || cuts.some((cut) => isWithin(word, cut))) continue
    // "CAF" is what one gets, and the office that pays it.
    if (words.some((other) => other.meaning === 'state' && isWithin(word, other))) continue
    if (!isBanksOwn(word, line, cuts) || isInName(word, line, words)) continue
    cuts.push({ from, to, label: meaning === 'before-payee' || meaning === 'after-payee' ? meaning : null })
  }
  return cuts.sort((one, other) => one.from - other.from)
}

/** Some banks write all columns as one, with the same sign between them from their own first word on: "UPI-NAME-1234". */
function withColumns(line: string, words: readonly BankWord[]): string {
  return partedBy(line, line[words.find(({ from }) => from === 0)?.to ?? -1])
}

function partedBy(line: string, sign: string | undefined): string {
  if (sign !== '-' && sign !== '/') return line
  return line.split(sign).length > 3 ? line.replaceAll(sign, '|') : line
}

/** The column around a place in such a line, before which a name may stand. */
export function columnAround(line: string, from: number, to: number): Span {
  const signs = bankWordsIn(line).map((word) => line[word.to])
  const columns = partedBy(
    line,
    signs.find((sign) => sign === '-' || sign === '/'),
  ).replaceAll('/', '|')
  const end = columns.indexOf('|', to)
  return { from: columns.lastIndexOf('|', from) + 1, to: end < 0 ? line.length : end }
}

/** A code begins within no word; but where a name is too long, the day ends it at once. */
function isCode({ index, 0: code, input }: RegExpExecArray): boolean {
  const endsInDay = /^\d\d\/\d\d$/.test(code) && index + code.length === input.length
  return endsInDay || code.startsWith('*') || !/[\p{L}\d]/u.test(input[index - 1] ?? '')
}

/** "de", "to" and "card" are parts of names too: single words count only beside others of the bank, or its numbers. */
function isBanksOwn(
  { meaning, from, to, letters, words }: BankWord,
  line: string,
  cuts: readonly Cut[],
): boolean {
  if (words > 1 || /[:*#/]/.test(line[to - 1])) return true
  if (letters > (meaning === 'after-payee' ? 4 : 5) && meaning !== 'before-payee') return true
  const isBefore = cuts.some(
    (cut) =>
      cut.from > to && /^[.#:\s]*$/.test(line.slice(to, cut.from)) && /[\p{L}\d]/u.test(line[cut.from]),
  )
  if (isBefore) return true
  const isBehind = cuts.some((cut) => cut.from < from && line.slice(cut.to, from).trim() === '')
  return isBehind || (!/[\p{L}\d]/u.test(line.slice(0, from)) && !meaning.endsWith('-payee'))
}

/**
 * Whether a single word of a bank is part of a name: behind "purchase" or "to" where more of the name follows, and behind
 * the whole name of a shop. Behind that of a person it says what for.
 */
export function isInName(
  { meaning, words, from, to }: BankWord,
  line: string,
  found: readonly BankWord[],
): boolean {
  if (words > 1 || besideNames.has(meaning) || /[:*#/]/.test(line[to - 1])) return false
  const before = found.findLast((word) => beforeNames.has(word.meaning) && word.to < from)
  if (!before) return false
  if (!namesNobody(line.slice(before.to, from))) return before.meaning === 'purchase'
  // One pays the rent to somebody, and buys in "La Renta Bar".
  const isOther = bought.has(meaning) || (meaning === 'rent' && before.meaning !== 'purchase')
  return !isOther && !namesNobody(line.slice(to))
}

const beforeNames: ReadonlySet<BankMeaning> = new Set(['purchase', 'before-payee'])
const besideNames: ReadonlySet<BankMeaning> = new Set([
  ...(['refund', 'purchase', 'debit-order', 'transfer', 'before-payee', 'after-payee'] as const),
  // "To: Entercard Norge"
  'card-maker',
])
const bought: ReadonlySet<BankMeaning> = new Set(['cash', 'investment'])

/** "Ref: " is a label, unless nothing follows. */
function isLabel(line: string, { from }: Cut): boolean {
  return /^\s*:\s/.test(line.slice(from, from + 5)) && /\p{L}{2}/u.test(line.slice(from))
}

/**
 * A piece without a company's form, numbers and days before it and, at its end, what was paid for or led on to the next;
 * null for no name.
 */
function trimmed(
  line: string,
  piece: Span,
  words: readonly BankWord[],
  tokens: readonly Token[],
): (Span & { isCompany: boolean }) | null {
  const within = words.filter((word) => isWithin(word, piece))
  const forms = within.filter(({ meaning }) => meaning === 'legal-form')
  let name = tokens.filter((token) => isWithin(token, piece))
  const opening = forms.find(
    (form) => form.from === name[0]?.from && (form.words > 1 || !/[a-z]/i.test(line[form.from])),
  )
  if (opening) name = name.filter(({ from }) => from >= opening.to)
  // Behind the form of a company stands at most its address, or its shop that people know.
  const ending = forms.find(({ from }) => from > (name[0]?.from ?? line.length))
  const shop = ending && within.find(({ meaning, from }) => meaning === 'shop' && from >= ending.to)
  if (ending) name = name.filter(({ from }) => (shop ? from >= shop.from : from < ending.from))
  name = name.slice(openingWords(name, within))
  const others = within.filter(({ meaning }) => endings.has(meaning))
  let end = name.length
  while (end > 1) {
    const last = name[end - 1]
    const other = others.find(({ from, to }) => to === last.to && from > name[0].from)
    if (other) {
      end = name.findIndex(({ from }) => from >= other.from)
      name = name.slice(0, end)
    } else if (isNumberOrMonth(last.text)) end--
    else break
  }
  const [first, last] = [name[0], name.at(-1)]
  if (!first || !last) return null
  // "Rent" alone is what was paid for, and "payment" how.
  const isNote = within.some(
    (word) => notes.has(word.meaning) && word.from <= first.from && word.to >= last.to,
  )
  const isShop = within.some(({ meaning }) => meaning === 'shop')
  if (isNote || !(isShop || namesSomebody(name))) return null
  const isInBrackets = line[last.to] === ')' && line.lastIndexOf('(', last.to) > first.from
  return { from: first.from, to: last.to + Number(isInBrackets), isCompany: forms.length > 0 }
}

const endings: ReadonlySet<BankMeaning> = new Set(['paid-for', 'rent', 'bank', 'before-payee', 'after-payee'])
const notes: ReadonlySet<BankMeaning> = new Set([
  'paid-for',
  'rent',
  'payment',
  'before-payee',
  'after-payee',
])

/** How many words before a name are long numbers, days, "payment" or the network of a card, and the "from" behind them. */
function openingWords(name: readonly Token[], words: readonly BankWord[]): number {
  let count = 0
  while (count < name.length - 1) {
    const [{ text, from, to }, next] = name.slice(count)
    const isDay = isNumberOrMonth(text) && isNumberOrMonth(next.text) && /\d/.test(text + next.text)
    // What is written in one with a number is a name, as in "1822direkt".
    if (isDay && (next.from > to || /^\d\d?$/.test(text))) count += 2
    else if (next.from > to && /^\d{4}/.test(text)) count++
    else {
      const word = words.find((one) => one.from === from && isOpening(one, count))
      const behind = word ? name.findIndex((token) => token.from >= word.to) : -1
      if (behind < 0) break
      count = behind
    }
  }
  return count
}

function isOpening({ meaning, letters }: BankWord, count: number): boolean {
  if (meaning === 'card-network') return true
  return (meaning === 'payment' && letters > 5) || (meaning === 'before-payee' && count > 0)
}

/** Numbers, months and single letters, alone or beside numbers, are no name. */
function namesSomebody(name: readonly Token[]): boolean {
  const hasNumber = name.some(({ text }) => /^\d/.test(text))
  const word = hasNumber || name.length === 1 ? /\p{L}{2}|\p{Lo}/u : /\p{L}/u
  return name.some(({ text }) => word.test(text) && !isNumberOrMonth(text))
}

/** Whether a text names nobody: all its words are the bank's, or numbers and months. */
export function namesNobody(text: string): boolean {
  return namesIn(text).length === 0
}

const accountNumber =
  /(?<![A-Z\d])[A-Z]{2}\d\d(?:[A-Z\d]{11,30}|(?: (?:\d{4}|[A-Z]{4}(?= \d{4}))){3,7}(?: \d{1,3}(?!\d))?)/g

/** The words of a text that are neither the bank's nor numbers and months. */
export function namesIn(text: string, reach: 'here' | 'anywhere' = 'here'): readonly string[] {
  return nameFinder(`${currentRegion().code} ${reach}`)(text)
}

const nameFinder = answersByText((codeAndReach) => {
  const reach = codeAndReach.endsWith(' here') ? 'here' : 'anywhere'
  return answersByText((line) => {
    // The country begins the number of an account, and is no name.
    const text = line.replace(accountNumber, (number) => '0'.repeat(number.length))
    return namesBeside(text, bankWordsIn(text, reach))
  })
}, 4)

function namesBeside(text: string, said: readonly BankWord[]): readonly string[] {
  const words = said.filter(({ meaning }) => meaning !== 'shop')
  // Letters that stand alone are codes among the words of a bank, and else a name, as "H&M" always is.
  const isLetter = ({ text: word, from, to }: Token) =>
    words.length > 0 && !/\p{L}{2}|\p{Lo}/u.test(word) && text[from - 1] !== '&' && text[to] !== '&'
  const names = tokensOf(text.slice(0, longestBankText)).filter(
    (token) =>
      !words.some((word) => isWithin(token, word)) &&
      !(token.text.length > 1 && genericWords.has(token.text)) &&
      !isNumberOrMonth(token.text),
  )
  return names.every(isLetter) ? [] : names.map((token) => token.text)
}
