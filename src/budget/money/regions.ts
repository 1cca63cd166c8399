/** A country that a ledger can be kept in, with the currency and the number format that go with it. */
export type Region = {
  /** ISO 3166-1, two capital letters. */
  code: string
  /** ISO 4217. */
  currency: string
  /** The language and the country, always with Latin digits. */
  locale: string
  /** Those that its banks write, the commonest first. */
  languages: readonly string[]
}

// The order is that of every list shown to the person. It also settles which region stands for a currency
// that several use: the first one.
const regionLines = `
  US en USD es
  CA en CAD fr
  MX es MXN
  GB en GBP
  IE en EUR
  DE de EUR
  FR fr EUR
  ES es EUR
  IT it EUR
  NL nl EUR
  BE fr EUR nl de
  PT pt EUR
  AT de EUR
  FI fi EUR sv
  GR el EUR
  LU fr EUR de
  EE et EUR ru
  LV lv EUR ru
  LT lt EUR
  SK sk EUR
  SI sl EUR
  HR hr EUR
  MT en EUR it
  CY el EUR tr
  CH de CHF fr it
  SE sv SEK
  NO nb NOK
  DK da DKK
  IS is ISK
  PL pl PLN
  CZ cs CZK
  HU hu HUF
  RO ro RON
  BG bg BGN
  UA uk UAH ru
  RS sr RSD
  TR tr TRY
  LI de CHF
  KZ ru KZT
  JP ja JPY
  KR ko KRW
  CN zh CNY
  TW zh TWD
  HK en HKD zh
  SG en SGD zh
  IN en INR
  PK en PKR
  BD en BDT
  LK en LKR
  NP en NPR
  TH th THB
  VN vi VND
  ID id IDR
  MY ms MYR zh
  PH en PHP
  AU en AUD
  NZ en NZD
  AE en AED ar
  SA en SAR ar
  QA en QAR ar
  KW en KWD ar
  IL he ILS
  JO en JOD ar
  EG en EGP ar
  MA fr MAD ar
  TN fr TND ar
  DZ fr DZD ar
  NG en NGN
  KE en KES
  GH en GHS
  ZA en ZAR
  ET en ETB
  BR pt BRL
  CR es CRC
  AR es ARS
  CL es CLP
  CO es COP
  PE es PEN
  UY es UYU
`

/** Every region, in the order in which they are shown. */
export const regionTable: readonly Region[] = regionLines
  .trim()
  .split('\n')
  .map((line) => {
    const [code, language, currency, ...others] = line.trim().split(' ')
    return { code, currency, locale: `${language}-${code}-u-nu-latn`, languages: [language, ...others] }
  })

const regionsByCode = new Map(regionTable.map((region) => [region.code, region]))

let current = regionsByCode.get('US')!

/** The region with this code, in any case. */
export function regionByCode(code: string | null | undefined): Region | null {
  return regionsByCode.get(code?.toUpperCase() ?? '') ?? null
}

/** The region that stands for a currency, given in any case: the current one when it uses it. */
export function regionOfCurrency(currency: string): Region | null {
  const code = currency.toUpperCase()
  if (current.currency === code) return current
  return regionTable.find((region) => region.currency === code) ?? null
}

/** The flag emoji of a region code, or nothing for any other text. */
export function regionFlag(code: string): string {
  if (!/^[a-z]{2}$/i.test(code)) return ''
  const regionalIndicatorA = 0x1f1e6
  const letters = [...code.toUpperCase()]
  return String.fromCodePoint(...letters.map((letter) => regionalIndicatorA + letter.charCodeAt(0) - 65))
}

const regionNames = new Intl.DisplayNames('en', { type: 'region', fallback: 'none' })
const currencyNames = new Intl.DisplayNames('en', { type: 'currency', fallback: 'none' })

/** The English name of a region, or its code when it has none. */
export function englishRegionName(code: string): string {
  return nameOrCode(regionNames, code)
}

/** The English name of a currency, or its code when it has none. */
export function englishCurrencyName(currency: string): string {
  return nameOrCode(currencyNames, currency)
}

function nameOrCode(names: Intl.DisplayNames, code: string): string {
  try {
    return names.of(code) ?? code
  } catch {
    // Text that cannot be a code at all is refused with an error.
    return code
  }
}

/** The region of the ledger: every amount is rounded and written as it asks. */
export function currentRegion(): Region {
  return current
}

/** Makes a region current. False, and no change, for a code that is not in the table. Stores nothing. */
export function setCurrentRegion(code: string | null | undefined): boolean {
  const region = regionByCode(code)
  if (region !== null) current = region
  return region !== null
}

/** The code of the region that this machine is set up for, or US when the table does not have it. */
export function guessRegion(locale: string = new Intl.DateTimeFormat().resolvedOptions().locale): string {
  const code = /[-_]([a-z]{2})(?=[-_]|$)/i.exec(locale)?.[1]
  return regionByCode(code)?.code ?? 'US'
}

/** Whether a ledger is kept in the United States, the only country where banks can be linked. */
export function isUsRegion(code: string = current.code): boolean {
  return code === 'US'
}
