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

/** Headers of the amount in the currency of the purchase. */
export const foreignAmountHeaders = [
  ...['currency amount', 'original amount', 'foreign amount', 'amount in original currency'],
  ...[
    'original currency amount',
    'betrag in fremdwahrung',
    'fremdwahrung',
    'orig amount',
    'montant en devise',
  ],
  ...['importe en divisa', 'importo in valuta', 'importo valuta', 'importo originale', 'importo in divisa'],
  ...['originalbetrag', 'ursprungsbetrag', 'bedrag in valuta', 'oorspronkelijk bedrag', 'valor original'],
  ...['montant original', 'montant d origine', 'kwota oryginalna', 'belopp i valuta'],
  ...['orig amt', 'purchase amount', 'montant initial', 'moeda estrangeira'],
  ...['transaktionswahrung', 'fremdwahrungsbetrag', 'utlandskt belopp', 'utenlandsk belop'],
  ...['walucie transakcji', 'doviz tutari', '外貨金額', '現地通貨額', '外幣金額', '外币金额', '해외이용금액'],
]

/** Headers of the same money before its fee or after it. */
export const feeSideHeaders = ['net', 'gross', 'fee', 'netto', 'brutto', 'brut', 'neto', 'bruto']

export const rateHeaders = ['rate', 'kurs', 'exchange', 'wechselkurs', 'taux', 'cambio']

/** How words begin in the headers of what was paid abroad, not booked. */
export const foreignHeaderWords = [
  ...['orig', 'foreign', 'fremd', 'transaction', 'tranzakci', 'operation', 'operaci', 'exchange', 'fee'],
  'devise d',
]

/** How words begin in the headers of what was booked to the account. */
export const bookingHeaderWords = [
  ...['account', 'konto', 'compte', 'rekening', 'cuenta', 'conto', 'szamla', 'buchung', 'booking', 'billing'],
  ...['settlement', 'card', 'karte', 'carte', 'kaart'],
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

/** Headers of columns whose texts name an account or a card, and with it often a currency. */
export const accountProductHeaders = [
  ...['account type', 'account name', 'account', 'product', 'product name', 'card name', 'card type', 'card'],
  ...['konto', 'kontoart', 'compte', 'type de compte', 'cuenta', 'conto', 'rekening', 'tipo de cuenta'],
]

/** The regions that count in dollars or pesos and write the month first. */
export const dollarDateRegions = ['US', 'CA', 'PH']

export const countryHeaders = ['country', 'pays', 'land', 'pais', 'paese']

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
