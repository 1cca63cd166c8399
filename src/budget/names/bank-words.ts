import { foldSpecialLetters, plainKana } from '../../bridge/plain-letters.ts'
import { currentRegion, regionByCode, regionTable } from '../money/regions.ts'
import { answersByLine, answersByText, withPlainNumbers } from './answers-by-text.ts'
import { isMonthOrWeekday } from './month-names.ts'
import { wordFile, wordFilesIn } from './word-files.ts'

/** What the words of a bank stand for, as the lists in `data/bank-words` have it; its README tells them apart. */
export type BankMeaning =
  | 'refund'
  | 'own-account'
  | 'savings'
  | 'investment'
  | 'wages'
  | 'pension'
  | 'benefit'
  | 'interest-in'
  | 'interest-out'
  | 'dividend'
  | 'fee'
  | 'cash'
  | 'cash-in'
  | 'card-bill'
  | 'card-thanks'
  | 'top-up'
  | 'loan'
  | 'tax'
  | 'payment'
  | 'rent'
  | 'purchase'
  | 'debit-order'
  | 'transfer'
  | 'credit-card'
  | 'card-network'
  | 'settlement'
  | 'paid-for'
  | 'legal-form'
  | 'before-payee'
  | 'after-payee'
  | 'balance-line'
  | 'pending'
  | 'shop'
  // Who is no shop.
  | 'bank'
  | 'card-maker'
  | 'state'

/** A phrase of a bank, and where it stands in a text. */
export type BankWord = { meaning: BankMeaning; from: number; to: number; words: number; letters: number }

/** What is longer is no statement line, and a hostile one must not hold the import. */
export const longestBankText = 500

/**
 * Every phrase of banks that stands in a text, in the order of their places, none within a longer one. They are those of
 * the ledger's country and of English; `anywhere` takes those of all languages, for a file from abroad.
 */
export function bankWordsIn(text: string, reach: 'here' | 'anywhere' = 'here'): readonly BankWord[] {
  return finderOf(`${currentRegion().code} ${reach}`)(text.slice(0, longestBankText))
}

/** Whether a phrase for one of these stands in a text, in the languages of the ledger's country. */
export function holdsWord(text: string, ...meanings: readonly BankMeaning[]): boolean {
  return bankWordsIn(text).some(({ meaning }) => meanings.includes(meaning))
}

/** Whether one of these texts says one of these, in whatever language. */
export function saysOneOf(texts: readonly string[], meanings: readonly BankMeaning[]): boolean {
  return texts.some((text) => {
    const start = text.search(/[\p{L}\p{N}]/u)
    return bankWordsIn(text, 'anywhere').some(
      ({ meaning, from, words, letters }) =>
        // Nearly any three letters are a bank's word somewhere: such a one must begin the text.
        meanings.includes(meaning) && (words > 1 || letters > 3 || from === start),
    )
  })
}

/** The words that stand for something in any language, as they are written. */
export const bankPhrases = answersByText((meaning: string): readonly string[] =>
  wordFilesIn('bank-words').flatMap((file) => wordFile(file).get(meaning) ?? []),
)

/** Where phrases of one line of the lists stand in a text, be it headers, as `h-account`. They are those of all languages. */
export function phrasesOfLine(line: string, text: string): readonly Pick<BankWord, 'from' | 'to'>[] {
  return phrasesIn(text.slice(0, longestBankText), [treeOfLine(line)])
}

/** A word of a text with its place; each letter of the scripts that put no blank between two. */
export type Token = { text: string; from: number; to: number }

/** The words of a text in the form in which they are compared. */
export function tokensOf(text: string): Token[] {
  const tokens: Token[] = []
  for (const { 0: word, index } of text.matchAll(tokenPattern)) {
    // Some statements leave out the mark of a long vowel, or write another sign.
    const bare = word.replace(longVowels, '')
    if (bare !== '') tokens.push({ text: foldToken(bare), from: index, to: index + word.length })
  }
  return tokens
}

const unspaced = String.raw`\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Hangul}\p{Script=Thai}`
const tokenPattern = new RegExp(
  String.raw`[${unspaced}][\uff9e\uff9f\u3099\u309a]?[ーｰ－]*|(?:(?![${unspaced}])[\p{L}\p{M}\u200c\u200d])+|\p{N}+`,
  'gu',
)
const longVowels = /[ーｰ－]+$/

/**
 * Without accents and capitals; the marks that are vowels in other scripts stay. What people leave out or mix up in Arabic
 * goes with the accents, and so do the signs that only join letters.
 */
export const foldToken = answersByText((word: string): string => {
  if (/^[a-z\d]*$/.test(word)) return word
  const bare = plainKana(word)
    .normalize('NFKD')
    .replace(/[\u0300-\u036f\u0640\u064b-\u0655\u200c\u200d]/g, '')
    .toLowerCase()
    .replace(/[ςىة]/g, (letter) => otherForms[letter])
  return foldSpecialLetters(bare).normalize('NFC')
}, 20_000)

const otherForms: Readonly<Record<string, string>> = { ς: 'σ', ى: 'ي', ة: 'ه' }

/** Whether a word of a text says only how many or when, in the languages of the ledger's country and English. */
export function isNumberOrMonth(token: string): boolean {
  return /^\p{N}+$/u.test(token) || (token.length > 2 && timesIn(currentRegion().code)(token))
}

const timesIn = answersByText((code) => {
  const languages = ['en', ...regionByCode(code)!.languages]
  return answersByText((token) => isMonthOrWeekday(token, languages))
}, 3)

/** A word behind which others can follow, and the phrases that end with it. */
type Node = { next: Map<string, Node>; ends: { meaning: BankMeaning; sign: string }[] }

// A ledger is in one country, whose list and that of all countries are asked.
const finderOf = answersByText((codeAndReach) => {
  const [code, reach] = codeAndReach.split(' ')
  const languages = reach === 'here' ? ['en', ...regionByCode(code)!.languages].join(' ') : ''
  const trees = [wordsOfBanks(languages), namesIn(code)]
  return answersByLine((text) => phrasesIn(text, trees), 20_000)
}, 3)

function phrasesIn(text: string, trees: readonly Node[]): readonly BankWord[] {
  const tokens = tokensOf(text)
  const found: BankWord[] = []
  for (const [start, { from }] of tokens.entries()) {
    if (isWithinCode(text, from)) continue
    for (const tree of trees) {
      let node = tree.next.get(tokens[start].text)
      let letters = 0
      for (let at = start; node; node = tokens[++at] && node.next.get(tokens[at].text)) {
        const { text: word } = tokens[at]
        letters += word.length
        for (const { meaning, sign } of node.ends) {
          const end = endOfPhrase(text, tokens, start, at, sign)
          if (end > 0) found.push({ meaning, from, to: end, words: at - start + 1, letters })
        }
      }
    }
  }
  return found.filter((one) => !found.some((other) => isWithin(one, other)))
}

/** Where a phrase ends whose last word is this one; 0 where its sign does not follow, or others stand beside "=". */
function endOfPhrase(
  text: string,
  tokens: readonly Token[],
  start: number,
  at: number,
  sign: string,
): number {
  const { to } = tokens[at]
  if (sign === '') return to
  if (sign !== '=') return endOfSign(text, to, sign)
  const isAlone = tokens.every(
    ({ text: word }, place) => (place >= start && place <= at) || isNumberOrMonth(word),
  )
  return isAlone ? to : 0
}

/** Whether letters and digits stand before this place without a blank: no word begins in "GENODEF1LVB". */
function isWithinCode(text: string, from: number): boolean {
  return /\d/.test(text[from - 1] ?? '') && /\p{L}\d+$/u.test(text.slice(Math.max(0, from - 20), from))
}

/** Where a sign ends that follows at once; 0 where another does. */
function endOfSign(text: string, from: number, sign: string): number {
  const at = from + /^ */.exec(text.slice(from, from + 3))![0].length
  return text.startsWith(sign, at) ? at + sign.length : 0
}

/** Who takes taxes can pay benefits too. */
const names: ReadonlySet<BankMeaning> = new Set(['shop', 'state'])

/** A label says only where a name stands, and leaves the words in it their meaning, as a broker's name does. */
function isWithin(one: BankWord, other: BankWord): boolean {
  return (
    (other.letters > one.letters || (other.meaning === 'shop' && !names.has(one.meaning))) &&
    other.from <= one.from &&
    other.to >= one.to &&
    !other.meaning.endsWith('-payee') &&
    !(other.meaning === 'bank' && one.meaning === 'investment')
  )
}

/** The lines of the lists of shops that name none. */
const noShops: Readonly<Record<string, BankMeaning | null>> = {
  ...{ bank: 'bank', broker: 'investment', state: 'state', card: null, Other: null },
  ...{
    'Bank Fees': 'fee',
    'Other Fees': 'fee',
    'Rent/Mortgage': 'rent',
    Wages: 'wages',
    'Other Income': 'benefit',
  },
  ...{ 'Interest & Dividends': 'dividend', 'Account Transfer': null, 'Other Transfer': null },
}

/** What the banks of these languages print, or of all. */
const wordsOfBanks = answersByText((languages) => {
  const tree = emptyTree()
  const wanted = new Set(languages.split(' '))
  for (const file of wordFilesIn('bank-words')) {
    const list = wordFile(file)
    const ofFile = list.get('languages')![0].split(' ')
    if (languages !== '' && wanted.isDisjointFrom(new Set(ofFile))) continue
    for (const [line, phrases] of list) {
      // Headers of columns and whole cells of one are everyday words, and mean nothing elsewhere in a row.
      if (line === 'languages' || /^(?:h|t|money|status|sign)-/.test(line)) continue
      addAll(tree, line.startsWith('balance-') ? 'balance-line' : (line as BankMeaning), phrases)
    }
  }
  return tree
}, 3)

/** The shops, banks and offices that people of a country meet. */
const namesIn = answersByText((country) => {
  const tree = emptyTree()
  for (const { code } of regionTable) {
    // People pay the card of an airline at home and of a shop abroad.
    addAll(tree, 'card-maker', wordFile(`shops/${code}`).get('card'))
  }
  for (const list of [country, 'worldwide']) {
    for (const [line, names] of wordFile(`shops/${list}`)) {
      const meaning = line in noShops ? noShops[line] : line.startsWith('kind: ') ? null : 'shop'
      if (meaning) addAll(tree, meaning, meaning === 'shop' ? names.flatMap(shopSpellings) : names)
    }
  }
  return tree
}, 2)

function emptyTree(): Node {
  return { next: new Map(), ends: [] }
}

const treeOfLine = answersByText((line: string): Node => {
  const tree = emptyTree()
  addAll(tree, line as BankMeaning, bankPhrases(line))
  return tree
})

function addAll(tree: Node, meaning: BankMeaning, phrases: readonly string[] = []): void {
  for (const phrase of phrases.flatMap(spellings)) {
    // Any number stands for any other, so that "500+" alone would be every amount.
    if (!/\p{L}/u.test(phrase)) continue
    let node = tree
    for (const { text } of tokensOf(withPlainNumbers(phrase))) {
      if (!node.next.has(text)) node.next.set(text, { next: new Map(), ends: [] })
      node = node.next.get(text)!
    }
    const sign = /[:*#/=]$/.exec(phrase)?.[0] ?? ''
    const isNew = !node.ends.some((end) => end.meaning === meaning && end.sign === sign)
    if (node !== tree && isNew) node.ends.push({ meaning, sign })
  }
}

const umlauts: Readonly<Record<string, string>> = { ä: 'ae', ö: 'oe', ü: 'ue' }

/** A phrase as banks write it: "Überweisung" as "UEBERWEISUNG" too. */
function spellings(phrase: string): readonly string[] {
  const plain = phrase.replace(/[äöü]/g, (letter) => umlauts[letter])
  return plain === phrase ? [phrase] : [phrase, plain]
}

/** The name of a shop as statements write it: "m and s" as "M&S" too, and "wendys" as "Wendy's". */
function shopSpellings(name: string): readonly string[] {
  const forms = [name, name.replaceAll(' and ', ' & ')]
  return forms.flatMap((form) => [
    form,
    form.replace(/(?<=\p{L}{3})[' ]s(?!\p{L})/gu, 's'),
    form.replace(/(?<=\p{L}{3})s(?!\p{L})/gu, ' s'),
  ])
}
