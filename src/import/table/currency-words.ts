/** Codes that also count in small letters, where a rarer one is more likely a word. */
export const commonCurrencyCodes = new Set(
  (
    'EUR USD GBP CHF SEK NOK DKK PLN CZK HUF JPY CAD AUD NZD INR SGD HKD ZAR BRL MXN RON BGN ISK KRW CNY UAH KZT ' +
    'ILS THB IDR MYR AED SAR CRC NGN KES TND PHP'
  ).split(' '),
)

/** What banks write in place of a code, in small letters. "Ft" is missing: in other letters it stands for other things. */
export const currencyNames: readonly (readonly [currency: string, words: readonly string[]])[] = [
  ['EUR', ['€', 'euro', 'euros', 'euroa', 'eur']],
  ['GBP', ['£', 'pound', 'pounds', 'pound sterling', 'pounds sterling', 'sterling', 'gbp']],
  ['INR', ['₹', 'rupee', 'rupees']],
  ['KRW', ['₩', '원']],
  ['TRY', ['₺']],
  ['ILS', ['₪']],
  ['VND', ['₫']],
  ['THB', ['฿']],
  ['NGN', ['₦']],
  ['PHP', ['₱']],
  ['UAH', ['₴', 'грн', 'грн.']],
  ['KZT', ['₸']],
  ['PLN', ['zł', 'złoty', 'zloty', 'pln']],
  ['CZK', ['kč']],
  ['JPY', ['yen', '円']],
  ['SEK', ['kronor']],
  ['CHF', ['franken', 'swiss franc', 'swiss francs']],
  ['HUF', ['forint']],
]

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

/** The three-letter codes of the countries with a dollar or peso. */
export const threeLetterCountries: ReadonlyMap<string, string> = new Map(
  Object.entries({
    CAN: 'CA',
    AUS: 'AU',
    NZL: 'NZ',
    USA: 'US',
    SGP: 'SG',
    HKG: 'HK',
    TWN: 'TW',
    MEX: 'MX',
    JAM: 'JM',
    TTO: 'TT',
    BHS: 'BS',
    BRB: 'BB',
    FJI: 'FJ',
    NAM: 'NA',
  }),
)

/** What stands for reward points in a currency cell, in small letters. */
export const pointsUnits = new Set([
  ...['pts', 'pt', 'point', 'points', 'punkte', 'points de fidelite', 'puntos', 'punti', 'ポイント', '积分'],
  ...['curve cash', 'reward points', 'reward', 'rewards'],
])
