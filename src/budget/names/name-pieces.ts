import { currentRegion } from '../money/regions.ts'
import { answersByLine, answersByText } from './answers-by-text.ts'
import {
  type BankMeaning,
  type BankWord,
  bankWordsIn,
  longestBankText,
  type Token,
  tokensOf,
} from './bank-words.ts'
import { genericWords } from './merchant-key-words.ts'
import { isWeekday, monthNamed } from './month-names.ts'

/** A run of words in a line that are not the bank's own. */
export type NamePiece = {
  text: string
  /** The shop of the ledger's country that it names, as it is written. */
  shop: string | null
  isCompany: boolean
  /** What the bank calls it, where that says whether it is who was paid. */
  label: PayeeLabel | null
}

type PayeeLabel = 'before-payee' | 'after-payee'

/** All that a line may name, in its order. `isMove` says that savings and the like are names here. */
export function namePieces(line: string, isMove = false): NamePiece[] {
  const known = spansOf(isMove ? 'move' : 'payment', currentRegion().code)
  return known(line.slice(0, longestBankText)).map(({ from, to, shop, isCompany, label }) => ({
    text: line.slice(from, to),
    shop: shop && line.slice(shop.from, shop.to),
    isCompany,
    label,
  }))
}

type Span = { from: number; to: number }
type Name = Span & { isCompany: boolean }
type PieceSpan = Name & { shop: Span | null; label: PayeeLabel | null }

function spansOf(kind: 'move' | 'payment', region: string) {
  return spanFinder(`${kind} ${region}`)
}

const spanFinder = answersByText((kindAndRegion) => {
  const named = kindAndRegion.startsWith('move') ? new Set([...partsOfNames, ...ownMoves]) : partsOfNames
  return answersByLine((line) => readPieces(line, named), 20_000)
}, 4)

const ownMoves: readonly BankMeaning[] = ['savings', 'own-account', 'top-up']

/** They stand in names too, or say what was bought there. */
const partsOfNames: ReadonlySet<BankMeaning> = new Set<BankMeaning>([
  ...([
    'shop',
    'bank',
    'card-maker',
    'state',
    'credit-card',
    'card-network',
    'settlement',
    'legal-form',
  ] as const),
  ...(['payment', 'loan', 'tax', 'investment', 'rent', 'paid-for', 'balance-line', 'pending'] as const),
])

type Cut = Span & { label: PayeeLabel | null }

function readPieces(line: string, named: ReadonlySet<BankMeaning>): readonly PieceSpan[] {
  const words = bankWordsIn(line)
  const tokens = tokensOf(line)
  const pieces: PieceSpan[] = []
  let [at, label]: [number, PayeeLabel | null] = [0, null]
  for (const cut of [...cutsOf(line, words, named), { from: line.length, to: line.length, label: null }]) {
    if (cut.from > at && !isLabel(line, cut)) {
      const piece = trimmed(line, { from: at, to: cut.from }, words, tokens)
      const shop = piece && words.find((word) => word.meaning === 'shop' && isWithin(word, piece))
      if (piece) pieces.push({ ...piece, shop: shop ?? null, label })
      label = null
    }
    label = cut.label ?? label
    at = Math.max(at, cut.to)
  }
  return pieces
}

function isWithin(one: Span, other: Span): boolean {
  return one.from >= other.from && one.to <= other.to
}

/** Numbers of cards, days, times, amounts and references: no name has them. */
const codes = new RegExp(
  [
    String.raw`\(?(?:\.{2,}|X)\d{3,4}(?![\p{L}\d])\)?`,
    String.raw`[\dXx*•]*[*•X]{3,}[\dXx*•]*(?!\p{L})`,
    String.raw`\d{4}[.-]\d\d[.-]\d\d`,
    String.raw`\d{1,2}[./-]\d{1,2}(?:[./-](?:20)?\d\d)?(?![\p{L}\d])`,
    String.raw`\d{1,2}:\d\d(?::\d\d)?`,
    String.raw`-?\d+[.,]\d\d(?!\d)(?: [A-Z]{3}(?!\p{L}))?`,
    // The number of a bank stands before that of an account.
    String.raw`(?:[A-Z]{6}[A-Z\d]{2}(?:[A-Z\d]{3})?\s+)?[A-Z]{2}\d\d[A-Z\d]{11,}`,
    String.raw`[\p{L}\d.-]*\d{5,}[\p{L}\d.-]*`,
  ].join('|'),
  'gu',
)
const separators = /[;\\|/"“”„«»\n]|, | - |: |\s{3,}/g

/** Where a line holds no name, in its order. */
function cutsOf(line: string, words: readonly BankWord[], named: ReadonlySet<BankMeaning>): Cut[] {
  const cuts: Cut[] = []
  const add = ({ index, 0: { length } }: RegExpExecArray) =>
    cuts.push({ from: index, to: index + length, label: null })
  if (/\d|[*•X.]{2}/.test(line)) {
    for (const code of line.matchAll(codes)) if (!/[\p{L}\d]/u.test(line[code.index - 1] ?? '')) add(code)
  }
  for (const sign of line.matchAll(separators)) add(sign)
  for (const word of words.toSorted((one, other) => one.from - other.from || other.to - one.to)) {
    const { meaning, from, to } = word
    if (named.has(meaning) || !isBanksOwn(word, line, cuts)) continue
    cuts.push({ from, to, label: meaning === 'before-payee' || meaning === 'after-payee' ? meaning : null })
  }
  return cuts.sort((one, other) => one.from - other.from)
}

/** "de", "to" and "card" are parts of names too: single words count only beside others of the bank. */
function isBanksOwn(
  { meaning, from, to, letters, words }: BankWord,
  line: string,
  cuts: readonly Cut[],
): boolean {
  if (words > 1 || /[:*#/]/.test(line[to - 1])) return true
  if (letters > (meaning === 'after-payee' ? 4 : 5) && meaning !== 'before-payee') return true
  const isBehind = cuts.some((cut) => cut.from < from && line.slice(cut.to, from).trim() === '')
  return isBehind || (from === 0 && !meaning.endsWith('-payee'))
}

/** "Ref: " is a label, unless nothing follows. */
function isLabel(line: string, { from }: Cut): boolean {
  return /^\s*:\s/.test(line.slice(from, from + 5)) && /\p{L}{2}/u.test(line.slice(from))
}

/** A piece without a company's form and, at its end, what was paid for or led on to the next; null for no name. */
function trimmed(
  line: string,
  piece: Span,
  words: readonly BankWord[],
  tokens: readonly Token[],
): Name | null {
  const within = words.filter((word) => isWithin(word, piece))
  const forms = within.filter(({ meaning }) => meaning === 'legal-form')
  let name = tokens.filter((token) => isWithin(token, piece))
  const opening = forms.find(
    (form) => form.from === name[0]?.from && (form.words > 1 || !/[a-z]/i.test(line[form.from])),
  )
  if (opening) name = name.filter(({ from }) => from >= opening.to)
  // Behind the form of a company stands at most its address.
  const ending = forms.find(({ from }) => from > (name[0]?.from ?? line.length))
  if (ending) name = name.filter(({ from }) => from < ending.from)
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
  if (!namesSomebody(name)) return null
  return { from: name[0].from, to: name.at(-1)!.to, isCompany: forms.length > 0 }
}

const endings: ReadonlySet<BankMeaning> = new Set(['paid-for', 'rent', 'before-payee', 'after-payee'])

/** Numbers, months and the single letters beside numbers are no name. */
function namesSomebody(name: readonly Token[]): boolean {
  const hasNumber = name.some(({ text }) => /^\d/.test(text))
  return name.some(
    ({ text }) => (hasNumber ? /\p{L}{2}|\p{Lo}/u : /\p{L}/u).test(text) && !isNumberOrMonth(text),
  )
}

const isNumberOrMonth = answersByText(
  (token) =>
    /^\p{N}+$/u.test(token) || (token.length > 2 && (monthNamed(token) !== null || isWeekday(token))),
)

/** Whether a text names nobody: all its words are the bank's, or numbers and months. */
export const namesNobody = answersByText((text: string): boolean => {
  const words = bankWordsIn(text).filter(({ meaning }) => meaning !== 'shop')
  // Letters that stand alone are codes among the words of a bank, and else a name, as in "H&M".
  const isCode = (token: string) => words.length > 0 && !/\p{L}{2}|\p{Lo}/u.test(token)
  return tokensOf(text.slice(0, longestBankText)).every(
    (token) =>
      words.some((word) => isWithin(token, word)) ||
      genericWords.has(token.text) ||
      isCode(token.text) ||
      isNumberOrMonth(token.text),
  )
})
