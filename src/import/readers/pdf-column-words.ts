import { pdfWordPattern } from './pdf-word-pattern.ts'

// What banks print above the columns of a statement. These words serve for the columns and for telling their line.
const dates = `
  fecha, data, bokför*, dato, дата, 日付*, 取引日*, 年月日*, 交易日*, 记账日*, 日期*, 거래일*, tarih*, dátum*, datum,
  ημερομηνία*, ngày*, tanggal*, tarikh*, วันที่*, תאריך, التاريخ, pvm, kirjauspäivä, kuupäev, datums`
const amounts = `
  importe, importo, belopp, beløb, beløp, kwota, valor, сумма*, сума, 金額*, 金额*, 交易金*, 거래금액*, tutar*,
  [iİ]şlem tutar*, částka*, suma, összeg*, ποσό*, iznos*, znesek*, monto, số tiền*, jumlah*, จำนวนเงิน*,
  סכום, المبلغ, määrä, summa`
const debits = `
  cargo*, uttag*, дебет*, расход*, списан*, uscite*, debe, débito*, retiros*, egresos*, salidas*, saídas*,
  ut av konto, ud af konto, obciążeni*, wydatki*, wypłat*, výdaje*, terhelés*, χρέωση*, χρεώσεις*, borç*,
  дебит*, видат*, isplat*, duguje*, breme*, 出金*, お引出*, お引き出*, お支払*, 支払金額*, 払出*, 支出*, 转出*, 借方*, 提款*, 출금*,
  찾으신*, ghi nợ*, nợ, ถอน*, חובה, مدين`
const credits = `
  avere*, accredit*, abono*, insättning*, кредит*, приход*, поступлен*, зачислен*, entrate*, haber*,
  depósito*, crédito*, ingresos*, entradas*, inn på konto, ind på konto, uznani*, wpływ*, wpłat*, příjmy*,
  jóváírás*, πίστωση*, πιστώσεις*, alacak*, надходж*, uplat*, potražuje*, dobro*, 入金*, お預り*, お預入*, お預け入*,
  預入*, 収入*, 收入*, 存入*, 转入*, 贷方*, 存款*, 입금*, 맡기신*, ghi có*, có, ฝาก*, זכות, دائن`
const balances = `
  *saldo, *balance, *kontostand, *solde, *остаток, *баланс, *залишок, *残高*, *余额*, *餘額*, *잔액*, *잔고*,
  bakiye*, υπόλοιπο*, *egyenleg*, *zůstatek, *zostatok, sold, *stanje, số dư*, คงเหลือ*, יתרה, الرصيد,
  *behållning, staða`

/** How banks head the column of money that went out. A longer heading, such as "Debit amount", matches too. */
export const pdfDebitHeadings = pdfWordPattern(
  String.raw`belastung*, soll*, lastschrift*, ausgang*, ausgänge*, zahlungsausg*, abgang*, abgänge*, debit*, debet*, deebet*, withdraw*,
  paid\s*out*, money\s*out*, payments? out*, subtraction*, af, bedrag af, afschrijving*, débit*, dare*, addebit*, ${debits}`,
  'start',
)

/** How banks head the column of money that came in. */
export const pdfCreditHeadings = pdfWordPattern(
  String.raw`gutschrift*, haben*, eingang*, eingänge*, zahlungseing*, zugang*, zugänge*, credit*, deposit*, paid\s*in*,
  money\s*in*, payments? in*, addition*, bij, bedrag bij, bijschrijving*, crédit*, kredit*, kreedit*, lodgement*, ${credits}`,
  'start',
)

/** The end of a word that names a balance, above a column or beside the figure. */
export const balanceWord = pdfWordPattern(balances)

/** How banks head a column that holds both directions. */
export const pdfAmountHeadings = pdfWordPattern(
  String.raw`betrag, amount, montant, bedrag, \$ amount, ${amounts}`,
  'start',
)

/** How banks head a column of dates. */
export const pdfDateHeadings = pdfWordPattern(`date, trans*, posting*, buchung*, bu-?tag, ${dates}`, 'start')

/** "Credit limit" and "Debit card" are facts about the account. */
export const noColumnWords = pdfWordPattern(
  'limit, card, karte, rate, score, line, union, zins*, interest, kort, carte',
)

/** All words above the columns. Two of them make a line a heading. */
export const columnHeadingWords = pdfWordPattern(
  String.raw`date, buchung*, bu\.?tag, wert*, valuta*, value, text, beschreibung, description, details?, betrag, amount,
  belastung*, gutschrift*, soll, haben, debit, credit, umsatz, buchungstext, transaktion, transaction, montant, libellé,
  libelle, omschrijving, bedrag, descrizione, zahlungseing*, zahlungsausg*, withdrawals?, deposits?, paid in, paid out,
  money in, money out, verwendungszweck, débit, crédit, dare, avere, ${dates}, ${amounts}, ${debits}, ${credits}, ${balances},
  concepto, causale, descrição, beskrivning, tekst, opis, popis, tytuł, описание, операци*, 摘要*, 적요*, açıklama*, megnevezés*,
  αιτιολογία*, ご利用*, รายการ*, keterangan*, diễn giải*, תיאור, البيان`,
  'anywhere',
  'giu',
)

/** A heading that names the day from which interest runs. */
export const valueDateColumnWord = pdfWordPattern(
  `valuta*, wert*, value date, valeur, valutadatum, data valuta, fecha valor, data waluty`,
)

/** Headings of the two dates of a card's transactions, whose order differs from bank to bank. */
export const bookingDateWord = pdfWordPattern('*buchung*, *booking*, *posting*, *posted*, *verbucht*')
export const purchaseDateWord = pdfWordPattern(
  '*transaktion*, *transaction*, *einkauf*, *beleg*, *purchase*, *kaufdatum*',
)
