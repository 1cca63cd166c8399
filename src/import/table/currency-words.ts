/** Codes that also count in small letters, where a rarer one is more likely a word. */
export const commonCurrencyCodes = new Set(
  (
    'EUR USD GBP CHF SEK NOK DKK PLN CZK HUF JPY CAD AUD NZD INR SGD HKD ZAR BRL MXN RON BGN ISK KRW CNY UAH KZT ' +
    'ILS THB IDR MYR AED SAR CRC NGN KES TND PHP'
  ).split(' '),
)

/** The currencies whose sign is a rupee. */
export const rupeeCurrencies = ['INR', 'PKR', 'LKR', 'NPR', 'MUR']

/** Scripts, and single letters, that one country writes. */
export const scriptCurrencies: readonly (readonly [currency: string, letters: RegExp])[] = [
  ['JPY', /[\u3040-\u30ff\uff66-\uff9f込畑峠枠匂搾]/],
  ['KRW', /[\uac00-\ud7af]/],
  ['THB', /[\u0e00-\u0e7f]/],
  ['ILS', /[\u0590-\u05ff]/],
  ['EUR', /[\u0370-\u03ff]/],
  ['UAH', /[ґєї]/i],
  ['KZT', /[ғқұ]/i],
]

/** The regions that count in dollars or pesos and write the month first. */
export const dollarDateRegions = ['US', 'CA', 'PH']
