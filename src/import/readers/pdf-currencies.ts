import { regionTable } from '../../budget/money/regions.ts'

const codes = [...new Set(regionTable.map(({ currency }) => currency)), 'RUB', 'BHD', 'OMR', 'LYD', 'IQD']

/** The signs that name one currency. */
const signs = new Map(
  '€ EUR,£ GBP,₦ NGN,₹ INR,円 JPY,₽ RUB,руб RUB,zł PLN,₩ KRW,원 KRW,₺ TRY,TL TRY,₴ UAH,грн UAH,₸ KZT,₪ ILS,฿ THB,₫ VND,₱ PHP,Kč CZK,Ft HUF,лв BGN,RM MYR,Rp IDR,R$ BRL,元 CNY,人民币 CNY'
    .split(',')
    .map((pair) => pair.split(' ') as [sign: string, code: string]),
)
const escaped = (sign: string) => sign.replace('$', '\\$')

/** The currency signs and codes that stand beside amounts. */
export const pdfCurrencyMarks = `(?:${[...signs.keys(), '$', '¥', 'Euro', 'kr', 'Rs', 'lei'].map(escaped).join('|')}|${codes.join('|')})\\.?`

const names = new RegExp(
  `(?<![\\p{L}\\d])(?:${codes.join('|')})(?![\\p{L}\\d])|(?<!\\p{L})(?:${[...signs.keys()].map(escaped).join('|')})(?!\\p{L})`,
  'gu',
)

/** The currency that is written most often, the first of equals. */
export function mostWrittenCurrency(text: string): string | null {
  const counts = new Map<string, number>()
  for (const [mark] of text.matchAll(names)) {
    const code = signs.get(mark) ?? mark
    counts.set(code, (counts.get(code) ?? 0) + 1)
  }
  let best: string | null = null
  for (const [code, count] of counts) if (best === null || count > counts.get(best)!) best = code
  return best
}
