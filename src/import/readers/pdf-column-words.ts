import { wordPattern } from './pdf-patterns.ts'

/** How banks head the column of money that went out. A longer heading, such as "Debit amount", matches too. */
export const pdfDebitHeadings = wordPattern(
  `belastung*, soll*, lastschrift*, ausgang*, ausgänge*, zahlungsausg*, abgang*, abgänge*, debit*, debet*,
  withdrawal*, paid\\s*out*, money\\s*out*, payments? out*, af, afschrijving*, débit*, dare*, addebit*, cargo*, uttag*,
  дебет*, расход*, списан*,
  uscite*, debe, retiros*, salidas*, saídas*, ut av konto, ud af konto, obciążeni*, wydatki*, wypłat*, výdaje*,
  出金*, お引出*, お引き出*, お支払*, 支払金額*, 支出*, 払出*`,
  'start',
)

/** How banks head the column of money that came in. */
export const pdfCreditHeadings = wordPattern(
  `gutschrift*, haben*, eingang*, eingänge*, zahlungseing*, zugang*, zugänge*, credit*, deposit*, paid\\s*in*,
  money\\s*in*, payments? in*, bij, bijschrijving*, crédit*, avere*, accredit*, abono*, insättning*,
  кредит*, приход*, поступлен*, зачислен*,
  entrate*, haber*, depósito*, ingresos*, entradas*, inn på konto, ind på konto, uznani*, wpływ*, wpłat*, příjmy*,
  入金*, お預り*, お預入*, お預け入*, 預入*, 収入*`,
  'start',
)

/** How banks head the running balance. */
export const pdfBalanceHeadings = wordPattern(
  `saldo, balance, kontostand, solde, остаток, баланс, *残高*, 余额`,
  'start',
)
