import { answersByText } from '../../budget/names/answers-by-text.ts'

let older = false

/** Whether tables are being read by the older rules alone, to see what the newer ones changed. */
export function olderReadingMode(): boolean {
  return older
}

/** Runs `work` by the older rules alone. It must run to its end without waiting: nothing else may be read meanwhile. */
export function readOlder<Result>(work: () => Result): Result {
  older = true
  try {
    return work()
  } finally {
    older = false
  }
}

/** `answersByText` for a function whose answer depends on the reading, too. */
export function answersByReading<Answer>(answer: (text: string) => Answer): (text: string) => Answer {
  const newerAnswer = answersByText(answer)
  const olderAnswer = answersByText(answer)
  return (text) => (older ? olderAnswer(text) : newerAnswer(text))
}

// The words that only the newer reading knows. They stand in `data/bank-words` as well.

export const newerDateAmountWords: ReadonlySet<string> = new Set([
  ...['记账日', '入账日期', '交易时间', '取り引き日', 'buchung', 'valuta', 'value', 'objem', 'total'],
  ...['ut', 'ut fra konto', 'obciazenia', '支出', '转出', '支取', '借方', '引き出し', 'お引き出し'],
  ...['inn', 'inn pa konto', 'uznania', '存入', '收入', '转入', '贷方', '預け入れ', '預り', 'state'],
])

export const newerRegionalHeaderWords: ReadonlySet<string> = new Set([
  ...['konyveles napja', 'konyveles datuma', 'summa', 'kuupaev', 'datums', 'dr', 'cr'],
  ...['거래일시', '거래일자', '거래일', '출금', '출금금액', '찾으신금액', '입금', '입금금액', '맡기신금액'],
])

export const newerDebitCreditHeaders: ReadonlySet<string> = new Set([
  ...['дебет', 'кредит', 'dare', 'avere', 'saida', 'entrada', 'funds out', 'funds in'],
  ...['ถอน', 'ฝาก', 'ghi no', 'ghi co'],
])

export const newerFlagWords: ReadonlySet<string> = new Set([
  ...['debito', 'cargo', 'addebito', '借', '借方', '支出'],
  ...['credito', 'abono', 'accredito', '贷', '贷方', '收入'],
])

export const newerGreekFlagWords: ReadonlySet<string> = new Set(['χ', 'χρεωση', 'π', 'πιστωση'])
