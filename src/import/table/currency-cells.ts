import { currentRegion, englishCurrencyName } from '../../budget/money/regions.ts'
import { answersByText } from '../../budget/names/answers-by-text.ts'
import { bankPhrases } from '../../budget/names/bank-words.ts'
import { wordFile } from '../../budget/names/word-files.ts'
import { dollarPrefixes, isKnownCurrencyCode, knownCurrencyCodes, parseAmount } from './cell-amounts.ts'
import { isDateLike } from './cell-dates.ts'
import { allColumns, filledCells, moneyColumns, mostly, sampleRows } from './column-cells.ts'
import { commonCurrencyCodes, rupeeCurrencies } from './currency-words.ts'
import type { MoneyTable } from './table-records.ts'

const currenciesByName = new Map(
  [...wordFile('bank-codes/currencies')].flatMap(([currency, names]) =>
    names.map((name) => [name, currency] as const),
  ),
)

/** Signs that stand for one currency wherever they are. */
export const currencySigns: ReadonlyMap<string, string> = new Map(
  [...currenciesByName].filter(([name]) => /^\p{Sc}$/u.test(name)),
)

/** The currency that a whole cell names by a code, a sign or a word. */
export const currencyFromCell = answersByText((cell): string | null => {
  const text = cell.trim()
  return currencyOfWord(text) ?? (isMoneyCode(text) ? text : null)
})

/** The same for a word of a longer text, where rare codes such as ALL and TOP are words in capitals. */
export const currencyOfWord = answersByText((word): string | null => {
  if (isKnownCurrencyCode(word)) return word
  return commonCode(word, /^[a-z]{3}$/) ?? currencyOfName(word)
})

function currencyOfName(word: string): string | null {
  if (word === 'Ft') return 'HUF'
  return currenciesByName.get(word.toLowerCase()) ?? currencyByPrefix.get(word.toUpperCase()) ?? null
}

/** The currencies that a text names by words and signs. */
export function namedCurrencies(text: string): string[] {
  const words = text.split(/[\s,;:|/()（）[\]{}"'_.-]+/)
  return [...words, ...(text.match(/\p{Sc}/gu) ?? [])].flatMap((word) => currencyOfName(word) ?? [])
}

/** Whether a text is the code of any currency that is or was money somewhere, so not of gold or of reward points. */
function isMoneyCode(text: string): boolean {
  return /^(?:[A-WYZ][A-Z]{2}|XAF|XCD|XOF|XPF)$/.test(text) && englishCurrencyName(text) !== text
}

/** The common currency that a text of this shape names in letters that need not be capitals. */
export function commonCode(text: string, shape: RegExp = /^[a-z]{3}$/i): string | null {
  const code = text.toUpperCase()
  return shape.test(text) && commonCurrencyCodes.has(code) ? code : null
}

/** Whether a currency cell names reward points in place of money. */
export function isPointsUnit(cell: string): boolean {
  const text = cell.trim()
  return (
    bankPhrases('t-points').includes(text.toLowerCase()) ||
    (/^[A-Z]{3}$/.test(text) && currencyFromCell(text) === null)
  )
}

/** The currency that the first of these amounts with one names: a code, or the bare sign that stands there. */
export function currencyFromAmounts(texts: Iterable<string>): string | null {
  for (const text of texts) {
    // Most files write bare numbers, and all their rows come by here.
    if (/^[\d\s.,'’()+−-]*$/.test(text)) continue
    const currency = currencyInAmount(text)
    if (currency !== null) return currency
  }
  return null
}

const currencyInAmount = answersByText((text): string | null => {
  const prefixed = dollarPrefix.exec(text)
  if (prefixed) return currencyByPrefix.get(prefixed[0].toUpperCase()) ?? null
  const unit = unitAfterDigits.exec(text)
  if (unit) return /^ft$/i.test(unit[1]) ? 'HUF' : currencyOfName(unit[1])
  return signOrCode.exec(text)?.[0].toUpperCase() ?? null
})

const currencyByPrefix = new Map(dollarPrefixes)
const dollarPrefix = new RegExp(
  `(?<![a-z])(?:${dollarPrefixes.map(([prefix]) => RegExp.escape(prefix)).join('|')})`,
  'i',
)

// In a text, "ft" stands for other things.
const unitNames = [...currenciesByName.keys(), 'ft'].filter((name) => /^\p{L}/u.test(name)).map(RegExp.escape)
const unitAfterDigits = new RegExp(`\\d\\s?(${unitNames.join('|')})\\.?\\s*$`, 'i')

const signOrCode = new RegExp(
  `[$€£¥₹₩₽₺₪₫฿₦₱]|(?<![a-z])(?:${[...knownCurrencyCodes].join('|')})(?![a-z])`,
  'i',
)

/** The one currency that the headers of the money columns name, as in "Betrag (EUR)". */
export function accountCurrencyFromHeaders({ headers, rows, mapping, decimal }: MoneyTable): string | null {
  const sample = sampleRows(rows)
  const money = moneyColumns(mapping)
  const isAmount = (cell: string) => !isDateLike(cell) && parseAmount(cell, decimal) !== null
  const named = allColumns(headers, []).filter(
    (col) => money.includes(col) || mostly(filledCells(sample, col), 0.5, isAmount),
  )
  const currencyOf = (columns: readonly number[]) =>
    onlyOne(columns.flatMap((col) => currenciesOfHeader(headers[col] ?? '')))
  // The same amounts can stand beside them in another currency.
  return currencyOf(named) ?? currencyOf(money)
}

function currenciesOfHeader(header: string): string[] {
  const smallCodes = Array.from(header.matchAll(smallCode), ([code]) => commonCode(code) ?? [])
  const named = [...namedCurrencies(header), ...(/(?<!\p{L})rs(?!\p{L})/iu.test(header) ? ['INR'] : [])]
  return [...knownCodes(header), ...smallCodes.flat(), ...named.map(ledgersOwnRupee)]
}

/** The codes of currencies that stand in a text as words in capitals. */
export function knownCodes(text: string): string[] {
  return (text.match(/(?<![A-Za-z\d])[A-Z]{3}(?![A-Za-z\d])/g) ?? []).filter(isKnownCurrencyCode)
}

const smallCode = /(?<=[([（])[a-z]{3}(?=[)\]）])|(?<=(?<!\p{L})in )[a-z]{3}(?!\p{L})/gu

function ledgersOwnRupee(currency: string): string {
  const ledger = currentRegion().currency
  return currency === 'INR' && rupeeCurrencies.includes(ledger) ? ledger : currency
}

/** The item that a list holds, if it holds no other. */
export function onlyOne<Item>(items: Iterable<Item>): Item | null {
  const different = new Set(items)
  return different.size === 1 ? [...different][0] : null
}
