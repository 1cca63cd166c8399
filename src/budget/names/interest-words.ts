import { foldForKey } from './merchant-key.ts'

/** Whether a statement line speaks of interest, in any language that bank files come in. */
export function namesInterest(text: string): boolean {
  return interestPattern.test(foldForKey(text))
}

/** Whether it speaks of a dividend, which is filed beside interest. */
export function namesDividend(text: string): boolean {
  return dividendPattern.test(foldForKey(text))
}

// The Dutch and Danish "rente" is a pension in German, so only words made with it count.
const interestWords = `interest intrst interet interets interes intereses interessi interesse juro juros dobanda dobanzi
  debetrente creditrente rentekosten rentebijschrijving renter ränta räntor korko korot vextir odsetki úrok úroky kamat
  kamata kamate kamatok obresti palūkanos procenti intress faiz faizi faedah τόκος τόκοι лихва лихви проценты відсотки
  ריבית فائدة فوائد`
/** "Sollzinsen", "Zinsgutschrift"; the Swiss "Mietzins" is rent. */
const germanInterest = '(?<!miet|pacht)zins(?:en|gutschrift|belastung|abschluss|ertrag)?'

/** Scripts that put no blank between two words. */
const interestInside = '利息 利子 リソク 이자 ดอกเบี้ย'
const dividendInside = `dividen dywidend ausschüttung utdelning udbytte utbytte osinko osztalék temettü
  дивиденд дивіденд μέρισμα μερίσματα דיבידנד 配当 股息 股利 分红 배당 เงินปันผล`

const interestPattern = new RegExp(
  `(?:(?<![\\p{L}\\p{N}])(?:${anyOf(interestWords)})|${germanInterest})(?![\\p{L}\\p{N}])|${anyOf(interestInside)}`,
  'u',
)
const dividendPattern = new RegExp(anyOf(dividendInside), 'u')

function anyOf(words: string): string {
  return words.split(/\s+/).map(foldForKey).join('|')
}
