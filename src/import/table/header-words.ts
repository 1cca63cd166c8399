import type { ImportField } from './table-records.ts'
import { worldHeaderWords } from './world-header-words.ts'

/** The words of one field, the surest first: the place of a word is its rank. New words go to the end. */
type HeaderWords = { readonly field: ImportField; readonly words: readonly string[] }

/** The days from which an amount counts for interest. Beside any other date they come last. */
export const valueDateWords: readonly string[] = [
  // English, Dutch, French, German
  ...['value date', 'value dt', 'value dat', 'val date', 'valutadatum', 'rentedatum', 'date valeur'],
  ...['date de valeur', 'valeur', 'wertstellung', 'wertstellungsdatum', 'wertstellungstag', 'valuta'],
  // Spanish, Portuguese, Italian, Romanian
  ...['fecha valor', 'fecha valuta', 'f. valor', 'data valor', 'data valuta', 'data valutei'],
  // Polish, Czech, Slovak, Croatian and Serbian, Slovenian, Hungarian, Bulgarian, Ukrainian
  ...['data waluty', 'datum valuty', 'datum valute', 'erteknap', 'вальор', 'дата валютування'],
  ...['датум валуте'],
  // Vietnamese, Turkish, Greek, Nordic, Hebrew, Arabic, Japanese, Chinese
  ...['ngay hieu luc', 'valor tarihi', 'ημερομηνια αξιας', 'valutadag', 'rentedato', 'rentedag'],
  ...['vaxtadagur', 'vaxtadags', 'arvopaiva', 'תאריך ערך', 'יום ערך', 'تاريخ الحق', '起算日', '起息日'],
]

const dateWords = [
  ...['date', 'date (utc)', 'transaction date', 'posted date', 'posting date', 'trans date', 'timestamp'],
  ...['booking date', 'execution date', 'datum'],
  // Dutch, French, German
  ...['transactiedatum', 'boekingsdatum', 'boekdatum', 'uitvoeringsdatum', 'date operation'],
  ...["date de l'operation", "date d'operation", 'date de transaction', 'date de comptabilisation'],
  ...['date comptable', 'buchungstag', 'belegdatum', 'buchungsdatum'],
  // Spanish, Italian, Portuguese
  ...['fecha', 'fecha operacion', 'f. operacion', 'f. operativa', 'fecha contable', 'data'],
  ...['data operazione', 'data contabile', 'data registrazione', 'data operacao', 'data movimento'],
  ...['data mov.', 'data lancamento'],
  // Japanese
  ...['日付', '利用日', '取引日'],
  // When a payment was made, in exports of wallets and apps
  ...['created', 'created at', 'date created', 'transaction time', 'booking', 'posted', 'trans. time'],
  ...['completion time', 'booked at', 'time'],
  // Japanese, Finnish, Swedish, Danish, Chinese, German
  ...['年月日', '取り引き日', '取扱日', '勘定日', '操作日', 'kirjauspaiva', 'maksupaiva', 'pvm', 'bokford'],
  ...['paivamaara', 'dato', 'bogfort', '记账日', '入账日期', '交易时间', 'buchung'],
  // Estonian, Latvian, Korean, Hungarian
  ...['kuupaev', 'datums', '거래일시', '거래일', 'konyveles napja', 'konyveles datuma'],
  ...worldHeaderWords.date,
  ...['処理日', '計上日'],
  ...valueDateWords,
]

const descriptionWords = [
  ...['description', 'transaction details', 'transaction description', 'name', 'payee', 'memo', 'details'],
  ...['narrative', 'particulars', 'bank description', 'original statement', 'statement', 'transaction'],
  // Dutch, French, German
  ...['omschrijving', 'transactie', 'mededelingen', 'mededeling', 'vrije mededeling', 'libelle'],
  ...["libelle de l'operation", 'libelle operation', 'libelle complet', 'operation', 'communication'],
  ...['communications', 'verwendungszweck', 'buchungstext', 'beschreibung', 'transaktionsbeschreibung'],
  ...['buchungs-details', 'avisierungstext', 'zahlungsreferenz', 'label'],
  // Spanish, Italian, Portuguese
  ...['concepto', 'descripcion', 'movimiento', 'detalle', 'descrizione', 'descrizione operazione', 'causale'],
  ...['dettagli', 'operazione', 'descricao', 'descritivo'],
  // Japanese
  ...['摘要', '内容', '取引内容', '利用店名'],
  // Short forms, Czech, English
  ...['desc', 'descr', 'systemovy popis', 'popis operace', 'items', 'item', 'subject', 'title'],
  // Japanese, Swedish, Finnish, Danish
  ...['摘要内容', '入出金内容', '取り扱い内容', '利用店名・商品名', '利用内容', '詳細', 'beskrivning'],
  ...['text', 'meddelande', 'selite', 'viesti', 'selitys', 'otsikko', 'tekst', 'beskrivelse'],
  ...['booking details', 'transaktion', 'reason', 'narration', 'transaction remarks', 'remarks', 'reference'],
  ...['referens'],
  ...worldHeaderWords.description,
  ...['particular', 'λεπτομερειες', 'specifikation', 'detalles', 'detalhes', 'intitule', 'zahlungsgrund'],
  ...['apraksts'],
  // Beside "摘要" on Japanese card statements, which is blank there
  ...['利用先', '利用場所', '利用店', '利用箇所', '品目'],
]

const debitWords = [
  ...['debit', 'withdrawal', 'withdrawals', 'money out', 'outflow', 'debet', 'uitgaven', 'soll', 'ausgang'],
  ...['paid out', 'lastschrift', 'belastung'],
  // Japanese, Ukrainian and Russian
  ...['出金', '出金金額', '出金額', '引出金額', '引出し', '支払い金額', '支払金額', '払出金額', '引き出し'],
  ...['お引き出し', 'видаток', 'витрати', 'списання', 'расход', 'списание', 'сумма по дебету'],
  // Swedish, Norwegian, Danish, Polish
  ...['uttag', 'ut', 'ut fra konto', 'haevet', 'udbetaling', 'obciazenia', 'obciazenie', 'wydatki'],
  // Chinese, Czech, Hungarian
  ...['支出', '转出', '支取', '借方', '支出金额', '支出金額', '提款', '提出', '轉出', 'vydaje', 'vydej'],
  ...['terheles', 'kiadas'],
  // Spanish, Italian, French, Dutch, Lithuanian
  ...['cargo', 'cargos', 'debe', 'debito', 'debitos', 'retiro', 'retiros', 'addebito', 'addebiti', 'uscite'],
  ...['depenses', 'sorties', 'afschrijving', 'debetas', 'islaidos'],
  // Indian, Korean, Russian, Italian, Portuguese, Thai, Vietnamese
  ...['dr', '출금', '출금금액', '출금액', '찾으신금액', 'дебет', 'dare', 'saida', 'funds out', 'ถอน'],
  ...['ghi no'],
  // German, Portuguese, Vietnamese, Thai, Greek, Turkish, Hebrew, Arabic
  ...['ausgaben', 'saidas', 'so tien ghi no', 'phat sinh no', 'no tktt', 'ถอนเงิน', 'χρεωση', 'χρεωσεις'],
  ...['borc', 'חובה', 'בחובה', 'مدين', 'سحب'],
  // Singular and short forms
  ...['withdrawn', 'withdraw', 'ausgabe', 'af', 'egreso', 'egresos', 'gasto', 'gastos', 'retrait'],
  ...['retraits', 'charges', 'spent', 'auszahlung', 'auszahlungen'],
  // Croatian and Serbian, Slovenian, Bulgarian, Latvian, Estonian, Finnish
  ...['isplata', 'isplate', 'duguje', 'исплата', 'дугује', 'breme', 'дебит', 'debets', 'deebet', 'otot'],
  // In the tables that people keep themselves
  ...['expense', 'expenses', 'outgoing', 'outgoings', 'purchases', 'subtractions', 'abgang'],
  ...['depense', 'sortie', 'decaissement', 'spese', 'despesa', 'despesas', 'uitgave', 'utgift', 'utgifter'],
  ...['udgift', 'udgifter', 'wydatek', 'cheltuieli', 'menot', 'otto', 'gider', 'εξοδα', 'расходы'],
  ...['izdevumi', 'kulud', 'troskovi', 'rashodi', 'odhodki', 'chi', 'pengeluaran', 'keluar'],
  ...['הוצאות', 'المصروفات', 'รายจ่าย', '지출', '引出'],
  // German, Dutch, Danish, Italian, Romanian, Polish, Czech, Croatian and Slovenian, Turkish, Greek
  ...['abbuchung', 'abbuchungen', 'uitgaand', 'ud', 'uscita', 'iesiri', 'wyplata', 'wyplaty', 'vyber'],
  ...['vybery', 'na vrub', 'odchozi', 'odljev', 'odliv', 'cikan', 'cekilen', 'αναληψη', 'αναληψεις'],
]

const creditWords = [
  ...['credit', 'deposit', 'deposits', 'money in', 'inflow', 'inkomsten', 'haben', 'eingang', 'paid in'],
  ...['gutschrift'],
  // Japanese, Ukrainian and Russian
  ...['入金', '入金金額', '入金額', '預入金額', '預入れ', '預かり金額', '受入金額', '預け入れ', '預り'],
  ...['надходження', 'зарахування', 'приход', 'поступление', 'зачисление', 'сумма по кредиту'],
  // Swedish, Norwegian, Danish, Polish
  ...['insattning', 'inn', 'inn pa konto', 'indsat', 'indbetaling', 'uznania', 'uznanie', 'wplywy'],
  // Chinese, Czech, Hungarian
  ...['存入', '收入', '转入', '贷方', '收入金额', '收入金額', '存款', '轉入', 'prijmy', 'prijem', 'jovairas'],
  ...['bevetel'],
  // Spanish, Italian, French, Dutch, Lithuanian
  ...['abono', 'abonos', 'haber', 'credito', 'creditos', 'deposito', 'depositos', 'accredito', 'accrediti'],
  ...['entrate', 'recettes', 'entrees', 'bijschrijving', 'kreditas', 'pajamos'],
  // Indian, Korean, Russian, Italian, Portuguese, Thai, Vietnamese
  ...['cr', '입금', '입금금액', '입금액', '맡기신금액', 'кредит', 'avere', 'entrada', 'funds in', 'ฝาก'],
  ...['ghi co'],
  // German, Portuguese, Vietnamese, Thai, Greek, Turkish, Hebrew, Arabic
  ...['einnahmen', 'entradas', 'so tien ghi co', 'phat sinh co', 'co tktt', 'ฝากเงิน', 'πιστωση', 'πιστωσεις'],
  ...['alacak', 'זכות', 'בזכות', 'دائن', 'إيداع'],
  // Croatian and Serbian, Slovenian, Latvian, Estonian, Finnish; "kredit" in a dozen languages
  ...['uplata', 'uplate', 'potrazuje', 'уплата', 'потражује', 'dobro', 'kredits', 'kreedit', 'panot'],
  ...['kredit'],
  // Singular and short forms
  ...['einnahme', 'bij', 'ingreso', 'ingresos', 'depot', 'depots', 'versement', 'receipts'],
  ...['einzahlung', 'einzahlungen', '預り金額', '収入'],
  // In the tables that people keep themselves
  ...['income', 'incoming', 'incomings', 'received', 'receipt', 'additions', 'zugang', 'revenu', 'revenus'],
  ...['entree', 'encaissement', 'ricavi', 'receita', 'receitas', 'inkomst', 'inkomster', 'inntekt'],
  ...[
    'inntekter',
    'indtaegt',
    'indtaegter',
    'wplyw',
    'venituri',
    'tulot',
    'pano',
    'gelir',
    'εσοδα',
    'доходы',
  ],
  ...['ienemumi', 'tulud', 'prihodi', 'prihodki', 'thu', 'pemasukan', 'masuk'],
  ...['הכנסות', 'الإيرادات', 'รายรับ', '수입', '預入'],
  // French, Dutch, Danish, Italian, Romanian, Polish, Czech, Croatian and Slovenian, Turkish, Greek
  ...['recette', 'inkomend', 'ind', 'entrata', 'incasari', 'wplata', 'wplaty', 'vklad', 'vklady'],
  ...['ve prospech', 'prichozi', 'priljev', 'priliv', 'giren', 'yatan', 'καταθεση', 'καταθεσεις'],
]

const amountWords = [
  // Beside the amount in the currency of the shop
  ...['billing amount', 'billed amount', 'amount billed', 'settlement amount', 'settled amount'],
  ...['booked amount', 'posted amount', 'charged amount', 'amount charged', 'converted amount'],
  ...['abrechnungsbetrag', 'montant debite', 'kwota rozliczenia', 'kwota w walucie rachunku'],
  ...['terhelt osszeg', 'сумма платежа', 'сума в валюті картки', 'tl tutari'],
  ...['记账金额', '入账金额', '臺幣金額', '円換算額', '국내이용금액'],
  ...['amount', 'transaction amount', 'bedrag', 'bedrag v/d verrichting', 'transactiebedrag', 'montant'],
  ...["montant de l'operation", 'betrag', 'umsatz', 'betrag (eur)', 'importe', 'importo', 'valor', '金額'],
  ...['利用金額', 'zauctovana castka', 'buchungsbetrag', '入出金', 'belob', 'maara', 'maara euroa', 'net'],
  ...['gross', 'value', 'objem', 'total', 'summa', 'netto', 'brutto'],
  ...worldHeaderWords.amount,
  ...['入出金額', '入出金金額'],
]

const merchantWords = [
  ...['merchant', 'merchant name', 'name of the counterparty', 'counterparty name', 'payee'],
  ...['naam tegenpartij', 'naam van de tegenpartij', 'nom contrepartie', 'nom de la contrepartie'],
  ...['beneficiaire', 'begunstigde', 'nom du beneficiaire', 'naam begunstigde'],
  ...['begunstigter/zahlungspflichtiger', 'zahlungsempfanger', 'empfanger', 'auftraggeber', 'counterparty'],
  ...['tegenpartij', 'contrepartie', 'partner neve', 'partner name', 'handelaar', 'merchant description'],
  ...['nazev protiuctu', 'partner', 'counter party', 'mottagare/betalare', 'namn', 'navn', 'nimi'],
  ...['saaja/maksaja', 'maksunsaaja', 'partner nev'],
  // German, Dutch, English
  ...['begunstigter / auftraggeber', 'auftraggeber/empfanger', 'partnername', 'name zahlungsbeteiligter'],
  ...['naam', 'beneficiary', 'beneficiary name', 'recipient', 'recipient name', 'payee name', 'vendor'],
  ...['supplier'],
  // Spanish, Italian, Portuguese, French
  ...['beneficiario', 'comercio', 'establecimiento', 'destinatario', 'esercente', 'controparte'],
  ...['commercant'],
  // Polish, Slovak, Hungarian, Romanian
  ...['nazwa odbiorcy', 'odbiorca/zleceniodawca', 'nadawca/odbiorca', 'nadawca / odbiorca', 'odbiorca'],
  ...['dane kontrahenta', 'nazwa kontrahenta', 'kontrahent', 'nazov protiuctu', 'nazev protistrany'],
  ...['partner elnevezese', 'beneficiar', 'nume beneficiar'],
  // Croatian and Serbian, Slovenian, Bulgarian and Russian, Ukrainian
  ...['primatelj', 'primalac', 'prejemnik', 'udelezenec', 'контрагент', 'получатель', 'отримувач'],
  // Lithuanian, Latvian, Estonian, Danish and Norwegian, Vietnamese
  ...['gavejas', 'sanemejs/maksatajs', 'saaja/maksja', 'modtager', 'mottaker', 'doi tac'],
  // Chinese, Korean, Japanese
  ...['对方户名', '交易对方', '对方账户名称', '對方戶名', '商户名称', '보낸분/받는분', '가맹점명', '가맹점'],
  // Beside "摘要", which tells the kind of transaction
  ...['振込先', '取引先', '摘要内容'],
  // Dutch, Slovak, Portuguese
  ...['tegenrekeninghouder', 'nazov protistrany', 'favorecido'],
]

const categoryWords = [
  // Beside a column of categories, the finer one tells more.
  ...['subcategory', 'sub category', 'unterkategorie', 'sous categorie', 'subcategoria'],
  ...[
    'category',
    'gl code',
    'categorie',
    'kategorie',
    'category name',
    'categoria',
    'カテゴリ',
    'カテゴリー',
    '分類',
  ],
  ...['費目', '中項目'],
  ...worldHeaderWords.category,
]

const categoryGroupWords = [
  ...['category group', 'group', 'parent category', 'hauptkategorie', 'oberkategorie', 'kategoriegruppe'],
  ...['groupe', 'categorie parente', 'grupo', 'categoria principal', 'gruppo', 'groep', '大分類', '大項目'],
  ...['category', 'categorie', 'kategorie', 'categoria'],
]

const accountWords = [
  // The number first: a bank can give all accounts of a person one name, which is the person's
  ...['source account', 'account number', 'account name', 'account', 'card', 'iban', 'rekening'],
  // Before "kontonummer": where a file has both, the second is the other side's
  ...['rekeningnummer', 'eigen rekening', 'compte', 'numero de compte', 'auftragskonto', 'konto'],
  ...['kontonummer', 'szamlaszam', 'szamla', 'cislo uctu', 'ucet', 'numer rachunku', 'rachunek'],
  ...[
    'numer rachunku/karty',
    'iban/bban',
    '口座番号',
    '記号番号',
    'livret',
    'carte',
    'cuenta',
    '保有金融機関',
  ],
]

const statusWords = [
  'status',
  'statut',
  'state',
  'estado',
  'stato',
  'статус',
  '交易状态',
  '当前状态',
  '거래상태',
  '상태',
]

/** The words above the columns of bank tables. The fields of the first group choose their columns first. */
export const headerWordGroups: readonly (readonly HeaderWords[])[] = [
  [
    { field: 'date', words: dateWords },
    { field: 'description', words: descriptionWords },
    { field: 'debit', words: debitWords },
    { field: 'credit', words: creditWords },
    { field: 'amount', words: amountWords },
  ],
  [
    { field: 'merchant', words: merchantWords },
    { field: 'category', words: categoryWords },
    { field: 'categoryGroup', words: categoryGroupWords },
    { field: 'account', words: accountWords },
    { field: 'status', words: statusWords },
    { field: 'notes', words: ['note', 'notes'] },
    { field: 'pending', words: ['pending'] },
    { field: 'split', words: ['split'] },
    { field: 'type', words: ['type', 'transaction type'] },
    { field: 'review', words: ['review', 'needs review'] },
    { field: 'hidden', words: ['hidden', 'excluded'] },
    { field: 'sourceRef', words: ['source ref', 'source_ref', 'plaid id'] },
    { field: 'pfc', words: ['plaid category', 'personal finance category', 'pfc'] },
    { field: 'pfcDetail', words: ['plaid detail', 'personal finance category detailed', 'pfc detailed'] },
    { field: 'entity', words: ['plaid entity'] },
  ],
]

/** All fields that a column can hold. */
export const importFields: readonly ImportField[] = headerWordGroups.flat().map(({ field }) => field)

/** Whole words that say whose column it is: an account beside one of them is the other side's, never our own. */
export const counterpartyWords: readonly string[] = [
  ...['counterparty', 'counter party', 'tegenpartij', 'contrepartie', 'partie adverse', 'tegenrekening'],
  ...['beneficiaire', 'begunstigde', 'gegenkonto', 'empfanger', 'auftraggeber', 'payee', 'partner'],
  ...['protiuctu', 'protiucet', 'kontrahenta', 'odbiorcy', 'nadawcy'],
  // English, German, Dutch
  ...['beneficiary', 'recipient', 'sender', 'payer', 'remitter', 'to account', 'from account'],
  ...['zahlungsbeteiligter', 'zahlungsempfanger', 'begunstigter', 'begunstigten', 'empfangers'],
  ...['auftraggebers', 'gegenpartei', 'ontvanger', 'betaler'],
  // French, Spanish, Italian, Portuguese, Romanian
  ...['destinataire', 'donneur', 'emetteur', 'beneficiario', 'ordenante', 'destinatario', 'contraparte'],
  ...['ordinante', 'controparte', 'ordonator', 'beneficiar'],
  // Polish, Czech, Slovak, Croatian, Serbian, Slovenian
  ...['odbiorca', 'nadawca', 'kontrahent', 'na konto', 'z konta', 'protistrany', 'protistrana', 'prijemce'],
  ...['platce', 'prijemcu', 'primatelja', 'primaoca', 'platitelja', 'prejemnika', 'placnika'],
  // Swedish, Norwegian, Danish, Estonian, Latvian
  ...['mottagare', 'avsandare', 'motpart', 'mottaker', 'avsender', 'modtager', 'afsender', 'til konto'],
  ...[
    'fra konto',
    'til kontonummer',
    'fra kontonummer',
    'till konto',
    'fran konto',
    'saaja',
    'maksja',
    'sanemeja',
    'maksataja',
  ],
]

/** Whole words for the person whose account it is. All accounts of one person would be one. */
const holderWords: readonly string[] = [
  ...[
    'holder',
    'owner',
    'member',
    'cardholder',
    'accountholder',
    'kontoinhaber',
    'karteninhaber',
    'titulaire',
  ],
  ...['titular', 'intestatario', 'rekeninghouder', 'kontohavare', 'kontohaver', 'szamlatulajdonos'],
  ...['posiadacz', 'wlasciciel', 'majitel'],
]

/** Whole words beside which a header means something else than the field that it names. */
export const otherMeanings: Partial<Record<ImportField, readonly string[]>> = {
  account: [...counterpartyWords, ...holderWords],
  amount: ['fee amount'],
  description: ['id'],
  merchant: ['id'],
  // "City/State"
  status: ['city'],
}

/** What a bracket at the end of a header says when the column holds money in: "Amount (in)". */
export const inflowWords: readonly string[] = [
  ...['收入', '存入', '转入', '入账', '入', 'in', 'inflow', 'credit', 'cr', 'haben', '贷', '贷方', '入金'],
]

/** The same for money out. */
export const outflowWords: readonly string[] = [
  ...['支出', '取出', '转出', '出账', '出', 'out', 'outflow', 'debit', 'dr', 'soll', '借', '借方', '出金'],
]
