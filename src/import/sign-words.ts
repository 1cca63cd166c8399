import { wordsForWages } from '../categories/shop-words.ts'
import { wordPattern } from './table/word-pattern.ts'

// The patterns for rows are sought in their cells as written, so words with marks stand here in both spellings.

/** Finds in a row that it is wages. */
export const wageWords: RegExp = wordPattern(wordsForWages)

const cardPayments = [
  'thank you',
  'thankyou',
  'autopay',
  'automatic payment',
  'payment received',
  'payment - thank',
]

/** Finds in a row that it brings money in, or most likely does. */
export const moneyInWords: RegExp = wordPattern(
  [
    ...[...wordsForWages, ...cardPayments],
    ...['deposit', 'interest', 'dividend', 'payout', 'refund', 'return', 'reversal'],
    ...['cashback', 'cash back', 'transfer from', 'transfer in', 'transfer received', 'incoming transfer'],
    ...['received transfer', 'incoming', 'gutschrift', 'zinsen', 'eingang', 'virement recu', 'virement reçu'],
    ...['remboursement', 'interets', 'intérêts', 'abono', 'intereses', 'accredito', 'interessi', 'rente'],
    ...['storting', 'bijschrijving', 'lon', 'insattning', 'insättning', 'ranta', 'ränta', 'odsetki'],
    ...['zwrot'],
  ],
  [
    ...['відсотки', 'кешбек', 'кешбэк', 'поповнення', 'проценты', '利息', '振込入金'],
    ...['入金', '返金', 'キャッシュバック'],
  ],
)

/** Finds in a row that it surely brings money in, so that a single one is proof enough. */
export const sureMoneyInWords: RegExp = wordPattern([...wordsForWages, ...cardPayments, 'dividend'])

/** Finds in a row that it is income or a transfer received: beside a minus, the signs stand the other way round. */
export const incomeTransferWords: RegExp = wordPattern(
  [
    ...[
      ...wordsForWages,
      'payment received',
      'incoming transfer',
      'incoming payment',
      'credit transfer received',
    ],
    ...['virement recu', 'virement reçu', 'bijschrijving', 'accredito', 'abono'],
  ],
  ['gutschr'],
)

const inOutPairs = [
  ...['in/out', 'ein/aus', 'eingang/ausgang', 'einnahmen/ausgaben', 'soll/haben', 'debit/credit'],
  ...['deposit/withdrawal', 'deposits/withdrawals', 'entree/sortie', 'entrees/sorties', 'ingresos/gastos'],
  ...['cargo/abono', 'cargos/abonos', 'debe/haber', 'debito/credito', 'entrate/uscite', 'dare/avere'],
  ...['entradas/saidas', 'bij/af', 'inn/ut', 'in/ut', 'ind/ud', 'uznania/obciazenia', 'bevetel/kiadas'],
  ...['приход/расход', 'надходження/витрати', 'alacak/borc', '收入/支出'],
]

/** Finds in the header of an amount column that it holds both money in and money out. */
export const inOutHeaderWords: RegExp = new RegExp(
  `入出|(?<![\\p{L}\\p{N}])(?:${inOutPairs.flatMap(eitherOrder).join('|')})(?![\\p{L}\\p{N}])`,
  'iu',
)

function eitherOrder(pair: string): string[] {
  const [one, other] = pair.split('/')
  return [`${one}\\s*/\\s*${other}`, `${other}\\s*/\\s*${one}`]
}
