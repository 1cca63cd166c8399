import { foldForKey } from './merchant-key.ts'
import { wordsInLine } from './words-in-line.ts'

/** Whether a statement line speaks of interest, in any language that bank files come in. */
export function namesInterest(text: string): boolean {
  return interestWord(text) || germanInterest.test(foldForKey(text))
}

// The Dutch and Danish "rente" is a pension in German, so only words made with it count.
const interestWord = wordsInLine(
  `interest intrst interet interets interes intereses interessi interesse juro juros dobanda dobanzi debetrente creditrente
  rentekosten rentebijschrijving renter ränta räntor korko korot vextir odsetki úrok úroky kamat kamata kamate kamatok
  obresti palūkanos procenti intress faiz faizi faedah τόκος τόκοι лихва лихви проценты відсотки ריבית فائدة فوائد`,
  '利息 利子 リソク 이자 ดอกเบี้ย',
)

/** "Sollzinsen", "Zinsgutschrift"; the Swiss "Mietzins" is rent. */
const germanInterest = /(?<!miet|pacht)zins(?:en|gutschrift|belastung|abschluss|ertrag)?(?![\p{L}\p{N}])/u

/** Whether it speaks of a dividend, which is filed beside interest. */
export const namesDividend = wordsInLine(
  'μέρισμα μερίσματα',
  `dividen dywidend ausschüttung utdelning udbytte utbytte osinko osztalék temettü дивиденд дивіденд דיבידנד 配当 股息 股利
  分红 배당 เงินปันผล`,
)
