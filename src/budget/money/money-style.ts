import {
  currentRegion,
  englishCurrencyName,
  englishRegionName,
  type Region,
  regionByCode,
  regionFlag,
  regionOfCurrency,
} from './regions.ts'

/** How money is written in a region. The window writes every amount by it, too. */
export type CurrencyStyle = Readonly<{
  /** Nothing for a currency that no region uses. */
  region: string
  flag: string
  regionName: string
  currency: string
  currencyName: string
  /** Whose digits, grouping and decimal mark the number takes. */
  locale: string
  symbol: string
  /** Whether the symbol stands before the number. */
  prefix: boolean
  decimal: string
  /** Only to be shown: where a locale leaves four digits ungrouped, this is a comma whatever it groups with. */
  group: string
  /** What stands between the symbol and the number. */
  gap: string
  decimals: number
}>

const noBreakSpace = '\u00a0'

const stylesByRegion = new Map<string, CurrencyStyle>()

/** The money style of a region, by default the ledger's; that of the United States for an unknown code. */
export function moneyStyle(code: string = currentRegion().code): CurrencyStyle {
  const region = regionByCode(code) ?? regionByCode('US')!
  const style = stylesByRegion.get(region.code) ?? styleOfRegion(region)
  stylesByRegion.set(region.code, style)
  return style
}

function styleOfRegion(region: Region): CurrencyStyle {
  // One fraction digit is asked for whatever the currency has. A country without cents still has a decimal
  // mark, and the readers of its bank files must know it: 150.000 dong are not 150.
  const parts = new Intl.NumberFormat(region.locale, {
    style: 'currency',
    currency: region.currency,
    currencyDisplay: 'narrowSymbol',
    minimumFractionDigits: 1,
    maximumFractionDigits: 1,
  }).formatToParts(1234.5)
  const symbolAt = parts.findIndex((part) => part.type === 'currency')
  const numberAt = parts.findIndex((part) => part.type === 'integer')
  const prefix = symbolAt < numberAt
  const between = prefix ? parts.slice(symbolAt, numberAt) : parts.slice(numberAt, symbolAt)
  return {
    region: region.code,
    flag: regionFlag(region.code),
    regionName: englishRegionName(region.code),
    currency: region.currency,
    currencyName: englishCurrencyName(region.currency),
    locale: region.locale,
    symbol: narrowYen(parts[symbolAt].value),
    prefix,
    decimal: parts.find((part) => part.type === 'decimal')?.value ?? '.',
    group: parts.find((part) => part.type === 'group')?.value ?? ',',
    gap: between.map((part) => (part.type === 'literal' ? part.value : '')).join(''),
    decimals: decimalsOf(region.currency),
  }
}

/** Japanese writes its yen sign full width; here it is as wide as any other sign. */
function narrowYen(text: string): string {
  return text.replace('\uffe5', '\u00a5')
}

// Stated here, since the platform's data changes and leaves out decimals that bank files hold: it gives none
// to the forint, the rupiah, the Pakistani rupee and the Colombian peso.
const currenciesWithoutCents = ['JPY', 'KRW', 'ISK', 'VND', 'CLP', 'RSD']
const currenciesInThousandths = ['KWD', 'JOD', 'TND']

function decimalsOf(currency: string): number {
  if (currenciesWithoutCents.includes(currency)) return 0
  return currenciesInThousandths.includes(currency) ? 3 : 2
}

const foreignStyles = new Map<string, CurrencyStyle>()

/**
 * The style of another currency beside the ledger's, with the ledger's way of writing numbers. Its own symbol
 * gives way to its code where the ledger's currency or one of the `others` bears the same.
 */
export function foreignMoneyStyle(currency: string, others: readonly string[] = []): CurrencyStyle {
  const ledger = moneyStyle()
  const code = currency.toUpperCase()
  if (code === ledger.currency) return ledger
  const beside = new Set([ledger.currency, ...others.map((other) => other.toUpperCase())])
  beside.delete(code)
  const key = [ledger.region, code, ...[...beside].sort()].join(' ')
  const style = foreignStyles.get(key) ?? styleBeside(ledger, code, [...beside])
  foreignStyles.set(key, style)
  return style
}

function styleBeside(ledger: CurrencyStyle, code: string, others: string[]): CurrencyStyle {
  const home = homeStyle(code)
  const unmistakable = home !== null && others.every((other) => homeMark(other) !== home.symbol)
  return {
    region: home?.region ?? '',
    flag: home?.flag ?? '',
    regionName: home?.regionName ?? code,
    currency: code,
    currencyName: englishCurrencyName(code),
    locale: ledger.locale,
    symbol: unmistakable ? home.symbol : code,
    prefix: unmistakable ? home.prefix : true,
    decimal: ledger.decimal,
    group: ledger.group,
    gap: unmistakable ? home.gap : noBreakSpace,
    decimals: home?.decimals ?? platformDecimals(code),
  }
}

function homeStyle(currency: string): CurrencyStyle | null {
  const region = regionOfCurrency(currency)
  return region && moneyStyle(region.code)
}

function homeMark(currency: string): string {
  return homeStyle(currency)?.symbol ?? currency
}

function platformDecimals(currency: string): number {
  try {
    const options = new Intl.NumberFormat('en', { style: 'currency', currency }).resolvedOptions()
    return Math.min(options.maximumFractionDigits ?? 2, 3)
  } catch {
    // Text that cannot be a currency code is refused with an error.
    return 2
  }
}

/** How many decimals the ledger's currency has. */
export function currencyDecimals(): number {
  return moneyStyle().decimals
}
