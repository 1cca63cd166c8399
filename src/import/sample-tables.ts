import fs from 'node:fs'
import path from 'node:path'

/** The name under which the sample is imported, and by which its import is known again. */
export const sampleFileName = 'transactions-sample.csv'

/** The accounts of the sample, their balances in dollars. Savings has no rows. */
export const sampleAccounts: readonly SampleAccount[] = [
  { name: 'Checking', localNames: { JP: '普通預金' }, kind: 'checking', balance: 4820.55 },
  { name: 'Savings', localNames: { JP: '貯蓄口座' }, kind: 'savings', balance: 11500 },
  { name: 'Visa 4421', kind: 'credit', balance: 1250.3, creditLimit: 8000 },
]

type SampleAccount = {
  name: string
  /** Where nobody calls it so, by the code of the region. */
  localNames?: Readonly<Record<string, string>>
  kind: string
  balance: number
  creditLimit?: number
}

/** What an account of the sample, given by its name there, is called in a country. */
export function localAccountName(name: string, regionCode: string): string {
  return sampleAccounts.find((account) => account.name === name)?.localNames?.[regionCode] ?? name
}

const sampleFolder = path.join(import.meta.dirname, '../../data/sample')

/** The sample as it ships: a statement in US dollars. */
export function sampleText(): string {
  return fs.readFileSync(path.join(sampleFolder, sampleFileName), 'utf8')
}

/**
 * The statement lines of the sample, each with the category it is filed under. The lines of the other countries stand
 * in the same order.
 */
export const sampleCategories: readonly (readonly [description: string, category: string])[] = [
  ['WHOLE FOODS MARKET', 'Groceries'],
  ['STARBUCKS 2291', 'Coffee Shops'],
  ['COSTCO WHSE #48', 'Groceries'],
  ['ACME LABS PAYROLL DIRECT DEP', 'Wages'],
  ['TST* SUSHI NAKAZAWA', 'Restaurants & Bars'],
  ['DOORDASH*CHIPOTLE', 'Restaurants & Bars'],
  ['UBER TRIP', 'Ride Share'],
  ['UBER EATS', 'Restaurants & Bars'],
  ['SAFEWAY 1122', 'Groceries'],
  ['VENMO PAYMENT', 'Other Transfer'],
  ['TST* THE FRENCH LAUNDRY', 'Restaurants & Bars'],
  ['TRANSFER TO SAVINGS', 'Other Transfer'],
  ['TARGET 00012', 'Other Shopping'],
  ['Spotify USA', 'Streaming'],
  ['SQ *BLUE BOTTLE COFFEE', 'Coffee Shops'],
  ['SHELL OIL 57442', 'Gas & Fuel'],
  ['PG&E ELECTRIC', 'Gas & Electric'],
  ['moonreel-streaming.com', 'Streaming'],
  ['LYFT RIDE', 'Ride Share'],
  ['HUDSON PROPERTY MGMT RENT', 'Rent/Mortgage'],
  ['EQUINOX GYM', 'Gym & Fitness'],
  ['CVS PHARMACY #9012', 'Pharmacy'],
  ['COMCAST XFINITY', 'Internet & Cable'],
  ['APPGROVE.COM/BILL', 'Other'],
  ["TRADER JOE'S #512", 'Groceries'],
  ['CHEVRON 0091', 'Gas & Fuel'],
  ['AMZN Mktp US*2K7HJ', 'Other Shopping'],
  ['TROVELANE.SHOP*9K2M', 'Other Shopping'],
  ['IKEA EMERYVILLE', 'Home Goods'],
  ['KAISER PERMANENTE COPAY', 'Doctor'],
  ['DELTA AIR LINES', 'Flights'],
]

/** The statement lines of the sample. */
export const sampleDescriptions: readonly string[] = sampleCategories.map(([description]) => description)

/** The lines of another country than the US, one for each of `sampleDescriptions`, by the code of its region. */
export function sampleMerchantsByCountry(code: string): readonly string[] {
  return fs
    .readFileSync(path.join(sampleFolder, 'merchants', `${code}.txt`), 'utf8')
    .trimEnd()
    .split('\n')
}

// So many units make a dollar's worth of daily life there: these are no exchange rates.
const currencyScaleLines = `
  USD 1     CAD 1.3   MXN 6     GBP 0.8   EUR 0.9   CHF 1.5
  SEK 9     NOK 10    DKK 7     ISK 130   PLN 2     CZK 12
  HUF 150   RON 2     BGN 0.9   UAH 12    RSD 40    TRY 15
  JPY 100   KRW 800   CNY 2.5   TWD 15    HKD 7     SGD 1.3
  INR 20    PKR 50    BDT 20    LKR 50    NPR 20    THB 12
  VND 6000  IDR 4000  MYR 2     PHP 15    AUD 1.4   NZD 1.5
  AED 3     SAR 3     QAR 3     KWD 0.3   ILS 3     JOD 0.5
  EGP 6     MAD 2.5   TND 0.7   DZD 30    NGN 100   KES 25
  KZT 200   CRC 250   GHS 2     ZAR 8     ETB 12    BRL 2
  ARS 400   CLP 400   COP 1500  PEN 1.5   UYU 20
`

/** What the sample's dollar amounts are multiplied by in each currency; one that is missing takes them as they are. */
export const sampleCurrencyScale: ReadonlyMap<string, number> = new Map(
  Array.from(currencyScaleLines.matchAll(/([A-Z]{3}) ([\d.]+)/g), ([, code, factor]) => [
    code,
    Number(factor),
  ]),
)

/** The currencies in which the sample has whole amounts, since nobody there pays less than one unit. */
export const wholeUnitCurrencies: ReadonlySet<string> = new Set(
  'JPY KRW VND IDR CLP COP HUF ISK UGX PYG'.split(' '),
)
