/*
 * Checks the region table and the lookups on it by code, currency and locale, together with the
 * one current region that the module remembers. Setting that region changes later answers, such as
 * which country a shared currency leads to, so it is put back to US before each test.
 */
import { equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import {
  currentRegion,
  englishCurrencyName,
  englishRegionName,
  guessRegion,
  isUsRegion,
  regionByCode,
  regionFlag,
  regionOfCurrency,
  regionTable,
  setCurrentRegion,
} from '../../../src/budget/money/regions.ts'

beforeEach(() => {
  setCurrentRegion('US')
})

test('the table has every region once', () => {
  // There are fewer currencies than codes, 59 against 79, because countries share some. That is
  // why a currency alone cannot name its region.
  equal(new Set(regionTable.map((region) => region.code)).size, 79)
  equal(new Set(regionTable.map((region) => region.currency)).size, 59)
  equal(regionByCode('gb')?.locale, 'en-GB-u-nu-latn')
  equal(regionByCode('XX'), null)
  equal(regionByCode(undefined), null)
})

test('only a known code changes the current region', () => {
  equal(setCurrentRegion('XX'), false)
  equal(currentRegion().code, 'US')
  equal(isUsRegion(), true)
  equal(setCurrentRegion('de'), true)
  equal(currentRegion().code, 'DE')
  equal(isUsRegion(), false)
})

test('a shared currency belongs to the current region, else to the first in the table', () => {
  equal(regionOfCurrency('eur')?.code, 'IE')
  equal(regionOfCurrency('CHF')?.code, 'CH')
  equal(regionOfCurrency('XYZ'), null)
  setCurrentRegion('DE')
  equal(regionOfCurrency('eur')?.code, 'DE')
})

test('the region is guessed from the locale of the machine', () => {
  // '419' is an area and no country, and AQ has the right form but no row in the table, so both
  // come out as US.
  for (const [locale, code] of [
    ['en-GB', 'GB'],
    ['zh-Hant-TW', 'TW'],
    ['fr_CA', 'CA'],
    ['de-CH-u-nu-latn', 'CH'],
    ['en', 'US'],
    ['es-419', 'US'],
    ['en-AQ', 'US'],
  ]) {
    equal(guessRegion(locale), code, locale)
  }
})

test('names and flags fall back on what they were given', () => {
  equal(englishRegionName('US'), 'United States')
  equal(englishCurrencyName('USD'), 'US Dollar')
  // 'QQ' is well formed but unknown, while '' and 'no code' are malformed, which Intl.DisplayNames
  // answers with a RangeError. The caller gets its own text back in either case.
  for (const code of ['QQ', '', 'no code']) equal(englishRegionName(code), code)
  for (const code of ['QQQ', '', 'no code']) equal(englishCurrencyName(code), code)
  equal(regionFlag('us'), '\u{1f1fa}\u{1f1f8}')
  equal(regionFlag('USA'), '')
})
