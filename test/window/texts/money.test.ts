/*
 * Checks how amounts are written for the ledger's own currency and for others. The style in force
 * and the styles learned are state of the money module, shared by all tests here, so the order of
 * calls within a test matters. Each test starts from the style of the United States.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { foreignMoneyStyle, moneyStyle } from '../../../src/budget/money/money-style.ts'
import {
  formatMoney,
  formatMoneyList,
  formatNumber,
  learnCurrencyStyles,
  ledgerStyle,
  setLedgerStyle,
  styleForCurrency,
} from '../../../src/window/texts/money.ts'

// Compared at the start, before any test changes it.
const firstStyle = ledgerStyle()

beforeEach(() => setLedgerStyle(moneyStyle('US')))

test('until the ledger has told its country, money is written as in the United States', () => {
  deepEqual(firstStyle, { ...moneyStyle('US'), locale: 'en-US' })
})

test('an amount is written as the country writes it, its sign before everything else', () => {
  // Without cents a half rounds away from zero: -1234.5 becomes −$1,235. 0.3 - (0.1 + 0.2) is a
  // tiny negative number and must not show as minus zero. Yen has no decimals even when cents are
  // asked for.
  for (const [region, amount, options, text] of [
    ['US', -1234.5, {}, '−$1,235'],
    ['US', -1234.5, { cents: true }, '−$1,234.50'],
    ['US', 12, { sign: true }, '+$12'],
    ['US', -12, { sign: true }, '−$12'],
    ['US', null, { sign: true }, '-'],
    ['US', undefined, {}, '-'],
    ['US', Number.NaN, {}, '-'],
    ['US', -0.005, { cents: true }, '−$0.01'],
    ['US', 0.3 - (0.1 + 0.2), { cents: true }, '$0.00'],
    ['DE', -1234.5, { cents: true }, '−1.234,50\u00a0€'],
    ['JP', 1234.5, { cents: true }, '¥1,235'],
    ['IN', 1234567.5, { cents: true }, '₹12,34,567.50'],
  ] as const) {
    setLedgerStyle(moneyStyle(region))
    equal(formatMoney(amount, options), text, `${region} ${amount}`)
  }
  setLedgerStyle(moneyStyle('DE'))
  equal(formatNumber(1234567.25), '1.234.567,25')
})

test('an amount in another currency takes the style that came with the ledger, else one learned, else its code', () => {
  const euro = foreignMoneyStyle('EUR')
  equal(formatMoney(1000, { currency: 'SEK' }), 'SEK\u00a01,000')
  // An unknown code that is also the name of an inherited property must still be shown as a code.
  equal(formatMoney(1000, { currency: 'constructor' }), 'constructor\u00a01,000')

  // The entry for USD must have no effect while the dollar is the ledger's own currency.
  learnCurrencyStyles({ EUR: euro, USD: { ...ledgerStyle(), symbol: 'wrong' } })
  equal(formatMoney(12.5, { currency: 'EUR', cents: true }), '€12.50')
  equal(formatMoney(12, { currency: 'USD' }), '$12')
  // What was learned of the dollar while it was the ledger's own would come to light here.
  setLedgerStyle({ ...moneyStyle('US'), currency: 'CAD' })
  equal(formatMoney(12, { currency: 'USD' }), 'USD\u00a012')

  // A style handed over with the ledger goes before the learned one, so "E" replaces "€".
  setLedgerStyle(moneyStyle('US'), { EUR: { ...euro, symbol: 'E' } })
  equal(formatMoney(12, { currency: 'EUR' }), 'E12')
  setLedgerStyle(moneyStyle('JP'))
  equal(styleForCurrency('EUR').symbol, 'EUR', 'a style learned under another way of writing numbers')

  // Back under the first style, the euro learned earlier holds again and the "E" is gone.
  setLedgerStyle(moneyStyle('US'))
  // An amount whose currency is null is in the ledger's own.
  const items = [
    { amount: 3, currency: 'EUR' },
    { amount: -4, currency: null },
  ]
  equal(formatMoneyList(items, ' and ', { cents: true }), '€3.00 and −$4.00')
})
