/*
 * Checks that amounts of money are found in running text and read by the marks of the current
 * region, which each test sets first. moneyInText() keeps the sign and needs a currency mark,
 * while moneyMentions() gives sizes without a sign and can report bare numbers too. The last test
 * guards the running time on long, awkward texts.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { formatAmountExact } from '../../../src/budget/money/money-format.ts'
import {
  currencySymbolPattern,
  currencyWordsPattern,
  moneyInText,
  moneyMentions,
} from '../../../src/budget/money/money-text.ts'
import { numbersInText } from '../../../src/budget/money/number-text.ts'
import { regionTable, setCurrentRegion } from '../../../src/budget/money/regions.ts'
import { keepsPace } from '../../keeps-pace.ts'

test('every region reads the money it writes', () => {
  for (const { code } of regionTable) {
    setCurrentRegion(code)
    // Built by the program's own formatter, so a new region is covered as soon as it is in
    // regionTable.
    const text = `You spent ${formatAmountExact(1234567)} there, and ${formatAmountExact(-89)} here.`
    deepEqual(
      moneyInText(text).map(({ value }) => value),
      [1234567, -89],
      text,
    )
    deepEqual(
      moneyMentions(text).map(({ value }) => value),
      [1234567, 89],
      text,
    )
  }
})

test('money is found in the style of the ledger', () => {
  // The cases show where a match stops. 'EURO' is not the code EUR, an ordinary space does not
  // group digits in French, so only 234,56 € is read, and yen take no decimals, so '.56' is left
  // behind.
  for (const [region, text, ...found] of [
    ['US', 'You spent $1,234.56, and -$12, more $,', ['$1,234.56', 1234.56], ['-$12', -12]],
    ['DE', '1.234,56 € 5', ['1.234,56 €', 1234.56]],
    ['DE', 'EUR 1.234,56', ['EUR 1.234,56', 1234.56]],
    ['DE', '1.234,56 EUR', ['1.234,56 EUR', 1234.56]],
    ['DE', '1.234,56 EURO'],
    ['FR', '1\u202f234,56 €', ['1\u202f234,56 €', 1234.56]],
    ['FR', '1\u00a0234,56 €', ['1\u00a0234,56 €', 1234.56]],
    ['FR', '1 234,56 €', ['234,56 €', 234.56]],
    ['CH', "CHF 1'234.50", ["CHF 1'234.50", 1234.5]],
    ['CH', 'CHF 1’234.50', ['CHF 1’234.50', 1234.5]],
    ['JP', '¥1,234.56', ['¥1,234', 1234]],
    ['VN', '150.000 ₫', ['150.000 ₫', 150000]],
    ['SE', '5 kr, 6 krafter', ['5 kr', 5]],
    ['ZA', 'R500 FOR 2026', ['R500', 500]],
  ] as const) {
    setCurrentRegion(region)
    deepEqual(
      moneyInText(text).map((money) => [money.text, money.value]),
      found,
      `${region} ${text}`,
    )
  }
  setCurrentRegion('US')
  // The end is exclusive: '$5' fills positions 5 and 6, and the full stop at 7 stays out.
  deepEqual(moneyInText('Yes, $5.'), [{ text: '$5', value: 5, start: 5, end: 7 }])
})

test('a currency mark tells money from a bare number', () => {
  // The last value of each find tells whether a currency mark stood with it. Bare numbers such as
  // 3, 10 and 2025 are passed over, while 1,200 and 3,5 count through their grouping or decimal
  // mark.
  for (const [region, text, ...found] of [
    ['US', 'split 1,200 three ways in 2025 and add $15', ['1,200', 1200, false], ['$15', 15, true]],
    ['GB', '3 £20 tickets', ['£20', 20, true]],
    ['FR', '5€20', ['5€', 5, true]],
    ['DE', '3,5 mal 1.200 € oder 80 EUR', ['3,5', 3.5, false], ['1.200 €', 1200, true], ['80 EUR', 80, true]],
    ['SE', '1 200 kr i 12 kranar', ['1 200 kr', 1200, true]],
    ['ZA', 'top 10 Restaurants over R 50', ['R 50', 50, true]],
  ] as const) {
    setCurrentRegion(region)
    deepEqual(
      moneyMentions(text, { bare: true }).map((mention) => [mention.text, mention.value, mention.money]),
      found,
      text,
    )
  }
  setCurrentRegion('US')
  equal(moneyMentions('split 1,200 and add $15').length, 1)
})

test('the marks and words of a currency follow the ledger', () => {
  for (const [region, words, marks] of [
    ['US', 'dollar bucks quid yen', '$ € £ ¥ USD'],
    ['CH', 'franc francs euros', '$ CHF'],
    ['SE', 'krona dollars', 'kr SEK'],
    ['BR', 'real', 'R$ BRL'],
  ]) {
    setCurrentRegion(region)
    for (const word of words.split(' '))
      equal(new RegExp(`^${currencyWordsPattern()}$`).test(word), true, word)
    for (const mark of marks.split(' '))
      equal(new RegExp(`^${currencySymbolPattern()}$`).test(mark), true, mark)
  }
  setCurrentRegion('US')
  // Not anchored, so a match anywhere would count: USD must not be found inside USDT, and kr and
  // CHF are no marks in a US ledger.
  equal(new RegExp(currencySymbolPattern()).test('kr CHF USDT'), false)
  equal(new RegExp(currencyWordsPattern()).test('franc'), false)
})

test('a hostile text is read in time that grows with its length', async () => {
  // The first text is the plain one that the others are measured against. Each part is repeated to
  // about 200,000 characters, and repeat() cuts a fractional count down.
  const [plain, ...texts] = [
    '9 and 8 ',
    '1',
    '1,',
    '1.',
    "1'",
    '1\u00a0',
    '1\u00a0\u00a0',
    '123 ',
    '$ ',
    '€ 1.1,',
    '\u200f',
    '1 k',
  ].map((part) => part.repeat(200_000 / part.length))
  texts.push(`${'1'.repeat(100_000)}${' '.repeat(100_000)}`)
  for (const region of ['US', 'DE', 'FR', 'SE']) {
    setCurrentRegion(region)
    // The x at the end breaks off the long run, so a pattern that first takes it all and then
    // backs up would show its cost here.
    const read = (text: string) => [
      moneyInText(`${text}x`),
      moneyMentions(`${text}x`, { bare: true }),
      numbersInText(`${text}x`),
    ]
    await keepsPace(read, plain, texts)
  }
})
