/*
 * Checks the marks, spacing and decimals with which a region writes money, and how a foreign
 * currency is shown inside a ledger. A foreign amount takes its grouping and decimal marks from
 * the ledger, but its number of decimals from its own currency.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { formatAmountIn } from '../../../src/budget/money/money-format.ts'
import { foreignMoneyStyle, moneyStyle } from '../../../src/budget/money/money-style.ts'
import { setCurrentRegion } from '../../../src/budget/money/regions.ts'

const nb = '\u00a0'

test('a region writes money in its own way', () => {
  for (const [code, ...expected] of [
    ['US', '$', true, '', '.', ',', 2],
    ['JP', '¥', true, '', '.', ',', 0],
    ['DE', '€', false, nb, ',', '.', 2],
    ['FR', '€', false, nb, ',', '\u202f', 2],
    ['IN', '₹', true, '', '.', ',', 2],
    // No cents, yet a decimal mark: a bank file's 150.000 dong must not be read as 150.
    ['VN', '₫', false, nb, ',', '.', 0],
    // The platform's data gives the forint no decimals.
    ['HU', 'Ft', false, nb, ',', ',', 2],
    ['KW', 'KWD', true, nb, '.', ',', 3],
  ]) {
    const { symbol, prefix, gap, decimal, group, decimals } = moneyStyle(String(code))
    deepEqual([symbol, prefix, gap, decimal, group, decimals], expected, String(code))
  }
  // An unknown region falls back to the style of the US.
  equal(moneyStyle('XX').region, 'US')
})

test('another currency keeps its symbol unless one beside it bears the same', () => {
  // The third entry lists the currencies shown beside the amount. USD keeps its $ in a euro ledger
  // until CAD, which bears the same sign, stands next to it; then the code takes over. In a yuan
  // ledger the yen clashes with the ledger's own ¥.
  for (const [ledger, currency, others, text] of [
    ['US', 'eur', [], '€1,234.50'],
    ['US', 'CAD', [], `CAD${nb}1,234.50`],
    ['DE', 'USD', [], '$1.234,50'],
    ['DE', 'USD', ['EUR', 'usd'], '$1.234,50'],
    ['DE', 'USD', ['cad'], `USD${nb}1.234,50`],
    ['CN', 'JPY', [], `JPY${nb}1,235`],
    ['US', 'XAU', [], `XAU${nb}1,234.50`],
    ['US', 'BHD', [], `BHD${nb}1,234.500`],
    ['US', 'no code', [], `NO CODE${nb}1,234.50`],
    ['VN', 'EUR', [], '€1.234,50'],
  ] as const) {
    setCurrentRegion(ledger)
    equal(formatAmountIn(1234.5, currency, others), text)
  }
})

test('a currency that no region uses goes by its code', () => {
  setCurrentRegion('US')
  const { region, flag, regionName, currencyName } = foreignMoneyStyle('xau')
  deepEqual(
    { region, flag, regionName, currencyName },
    { region: '', flag: '', regionName: 'XAU', currencyName: 'Gold' },
  )
  // Strict equality on objects compares identity, so the ledger's own region style has to be
  // returned itself and not as a copy.
  equal(foreignMoneyStyle('usd'), moneyStyle('US'))
})
