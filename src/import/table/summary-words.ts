import type { SummaryKind } from './table-records.ts'
import { wordPattern } from './word-pattern.ts'

/**
 * What banks call the lines that only tell a balance or a total. Each stands for the whole line, once marks, days,
 * amounts and the last connective are gone. "Total" alone is missing: a filling station bears that name.
 */
export const summaryWords: Readonly<Record<SummaryKind, readonly string[]>> = {
  open: [
    ...['opening balance', 'opening', 'beginning balance', 'starting balance', 'start balance'],
    ...['open balance'],
    ...['initial balance', 'previous balance', 'balance brought forward', 'brought forward', 'balance b/f'],
    ...['b/f', 'balance forward', 'balance at start', 'balance at beginning', 'opening book balance'],
    ...['balance at start of period', 'opening ledger balance', 'opening available balance', 'last balance'],
    // German, French, Dutch
    ...['anfangssaldo', 'alter saldo', 'saldo alt', 'alter kontostand', 'saldovortrag', 'vortrag'],
    ...['startsaldo', 'anfangsbestand', 'eroffnungssaldo', 'kontostand alt', 'letzter kontostand'],
    ...['solde initial', 'ancien solde', 'solde precedent', 'solde anterieur', 'solde de depart'],
    ...['solde reporte', "solde d'ouverture", 'solde d’ouverture', 'solde debut de periode'],
    ...['solde en debut de periode', 'beginsaldo', 'vorig saldo', 'oud saldo', 'openingssaldo', 'beginstand'],
    // Spanish and Portuguese, Italian
    ...['saldo inicial', 'saldo anterior', 'saldo de apertura', 'saldo de abertura', 'saldo previo'],
    ...['saldo iniziale', 'saldo precedente', 'saldo di apertura', 'saldo contabile iniziale'],
    // Swedish, Norwegian, Danish, Finnish, Icelandic
    ...['ingaende saldo', 'ingaende balans', 'inngaende saldo', 'indgaende saldo', 'primosaldo'],
    ...['saldo primo', 'overfort saldo', 'alkusaldo', 'edellinen saldo', 'upphafsstada'],
    // Polish, Czech, Slovak, Hungarian, Romanian
    ...['saldo poczatkowe', 'saldo otwarcia', 'saldo poprzednie', 'pocatecni zustatek', 'predchozi zustatek'],
    ...['pociatocny zostatok', 'predchadzajuci zostatok', 'nyito egyenleg', 'nyitoegyenleg'],
    ...['elozo egyenleg', 'sold initial', 'sold precedent'],
    // Croatian and Serbian, Slovenian, Bulgarian, Ukrainian, Russian
    ...['pocetno stanje', 'prethodno stanje', 'pocetni saldo', 'почетно стање', 'претходно стање'],
    ...['zacetno stanje', 'prejsnje stanje', 'начално салдо', 'вхідний залишок'],
    ...['залишок на початок періоду', 'входящий остаток', 'начальный остаток', 'остаток на начало периода'],
    ...['остаток на начало'],
    // Lithuanian, Latvian, Estonian
    ...['pradinis likutis', 'likutis pradziai', 'likutis pradzioje', 'sakuma atlikums', 'sakuma bilance'],
    ...['algsaldo', 'algjaak'],
    // Turkish, Greek, Hebrew, Arabic
    ...['devir bakiye', 'acilis bakiyesi', 'devreden bakiye', 'onceki bakiye', 'donem basi bakiyesi'],
    ...['αρχικο υπολοιπο', 'προηγουμενο υπολοιπο', 'υπολοιπο εκ μεταφορας', 'יתרת פתיחה', 'יתרה קודמת'],
    ...['الرصيد الافتتاحي', 'رصيد افتتاحي', 'الرصيد السابق'],
    // Vietnamese, Thai, Indonesian, Malay, Chinese, Korean
    ...['so du dau ky', 'ยอดยกมา', 'ยอดคงเหลือยกมา', 'saldo awal', 'baki awal', 'baki permulaan', '期初余额'],
    ...['上期余额', '承前余额', '期初餘額', '上期餘額', '承前結餘', '承上結餘', '이월잔액', '전월이월'],
    ...['前回残高', '繰越残高', '前月繰越', '期首残高'],
  ],
  close: [
    ...['closing balance', 'closing', 'ending balance', 'end balance', 'final balance', 'new balance'],
    ...['balance carried forward', 'carried forward', 'balance c/f', 'c/f', 'balance at end'],
    ...['closing book balance', 'balance at end of period', 'closing ledger balance'],
    ...['closing available balance', 'close balance'],
    // German, French, Dutch
    ...['endsaldo', 'neuer saldo', 'saldo neu', 'neuer kontostand', 'schlusssaldo', 'schlussaldo'],
    ...['endbestand', 'kontostand neu', 'abschlusssaldo', 'solde final', 'nouveau solde', 'solde de cloture'],
    ...['solde fin de periode', 'solde en fin de periode', 'eindsaldo', 'nieuw saldo', 'eindstand'],
    ...['slotsaldo'],
    // Spanish and Portuguese, Italian
    ...['saldo final', 'nuevo saldo', 'novo saldo', 'saldo de cierre', 'saldo de fecho'],
    ...['saldo de fechamento', 'saldo finale', 'nuovo saldo', 'saldo di chiusura', 'saldo contabile finale'],
    // Swedish, Norwegian, Danish, Finnish, Icelandic
    ...['utgaende saldo', 'utgaende balans', 'udgaende saldo', 'ultimosaldo', 'saldo ultimo', 'ny saldo'],
    ...['nytt saldo', 'loppusaldo', 'uusi saldo', 'lokastada'],
    // Polish, Czech, Slovak, Hungarian, Romanian
    ...['saldo koncowe', 'saldo zamkniecia', 'nowe saldo', 'konecny zustatek', 'novy zustatek'],
    ...['konecny zostatok', 'novy zostatok', 'zaro egyenleg', 'zaroegyenleg', 'uj egyenleg', 'sold final'],
    // Croatian and Serbian, Slovenian, Bulgarian, Ukrainian, Russian
    ...['zavrsno stanje', 'novo stanje', 'zavrsni saldo', 'krajnje stanje', 'завршно стање', 'ново стање'],
    ...['koncno stanje', 'крайно салдо', 'вихідний залишок', 'залишок на кінець періоду'],
    ...['исходящий остаток', 'конечный остаток', 'остаток на конец периода', 'остаток на конец'],
    // Lithuanian, Latvian, Estonian
    ...['galutinis likutis', 'likutis pabaigai', 'likutis pabaigoje', 'beigu atlikums', 'beigu bilance'],
    ...['loppsaldo', 'loppjaak'],
    // Turkish, Greek, Hebrew, Arabic
    ...['kapanis bakiyesi', 'son bakiye', 'donem sonu bakiyesi', 'τελικο υπολοιπο', 'νεο υπολοιπο'],
    ...['יתרת סגירה', 'יתרה סופית', 'الرصيد الختامي', 'رصيد ختامي'],
    // Vietnamese, Thai, Indonesian, Malay, Chinese, Korean
    ...['so du cuoi ky', 'ยอดยกไป', 'ยอดคงเหลือยกไป', 'saldo akhir', 'baki akhir', 'baki penutup', '期末余额'],
    ...['本期余额', '期末餘額', '本期餘額', '轉下結餘', '기말잔액', '차월이월', '今回残高', '次月繰越'],
    ...['期末残高'],
  ],
  other: [
    ...['balance', 'available balance', 'current balance', 'ledger balance', 'account balance'],
    ...['book balance', 'turnover', 'totals', 'grand total', 'subtotal', 'sub total', 'total debits'],
    ...['total credits', 'total debit', 'total credit', 'total payments', 'total withdrawals'],
    ...['total deposits', 'total balance', 'total amount', 'statement balance', 'running balance'],
    ...['total money', 'total money out'],
    // German, French
    ...['saldo', 'kontostand', 'summe', 'summe soll', 'summe haben', 'umsatzsumme', 'summe der umsatze'],
    ...['zwischensumme', 'gesamtsumme', 'aktueller kontostand', 'verfugbarer betrag', 'solde', 'totaux'],
    ...['total des mouvements', 'total des operations', 'sous-total', 'solde crediteur', 'solde debiteur'],
    ...['solde disponible', 'solde du compte', 'solde comptable'],
    // Spanish, Portuguese, Italian, Dutch
    ...['totales', 'total cargos', 'total abonos', 'total debitos', 'total creditos', 'saldo actual'],
    ...['totais', 'saldo do dia', 'saldo total', 'totale', 'totale addebiti', 'totale accrediti'],
    ...['totale movimenti', 'totaal', 'totaal af', 'totaal bij', 'huidig saldo', 'beschikbaar saldo'],
    // Nordic, Polish, Czech, Hungarian, Baltic
    ...['summa', 'omsattning', 'tillgangligt belopp', 'disponibelt belopp', 'disponibel saldo', 'yhteensa'],
    ...['kaytettavissa', 'suma', 'obroty', 'suma obciazen', 'suma uznan', 'saldo dostepne', 'zustatek'],
    ...['zostatok', 'celkem', 'egyenleg', 'osszesen', 'apyvarta', 'likutis', 'apgrozijums', 'atlikums'],
    ...['kaive', 'i alt', 'razem', 'spolu', 'kokku', 'kopa', 'is viso'],
    // Romanian, Croatian, Serbian and Slovenian, Bulgarian, Ukrainian, Russian
    ...['sold contabil', 'sold disponibil', 'rulaj', 'total rulaj', 'stanje', 'ukupno', 'skupaj', 'стање'],
    ...['укупно', 'салдо', 'общо', 'обороти', 'залишок', 'усього', 'остаток', 'итого', 'обороты'],
    ...['итого обороты', 'обороты за период'],
    // Turkish, Greek, Hebrew, Arabic
    ...['bakiye', 'toplam', 'υπολοιπο', 'συνολο', 'יתרה', 'סה כ', 'סהכ', 'الرصيد', 'المجموع', 'الإجمالي'],
    // Vietnamese, Indonesian and Malay, Thai, Chinese, Korean, Japanese
    ...[
      'tong cong',
      'jumlah',
      'ยอดคงเหลือ',
      'รวม',
      'ยอดรวม',
      '余额',
      '餘額',
      '合计',
      '总计',
      '合計',
      '總計',
      '잔액',
    ],
    ...['합계', '총계', '残高', '総合計', '小計'],
    // Book, cleared and available balances
    ...['saldo contabile', 'saldo disponibile', 'saldo contable', 'saldo disponible', 'saldo disponivel'],
    ...['saldo contabilistico', 'saldo liquido'],
  ],
}

/** What stands between a summary word and its day: "Saldo per 31.12." */
export const summaryConnectives: readonly string[] = [
  ...['as of', 'as at', 'per', 'am', 'au', 'on', 'at', 'zum', 'vom', 'del', 'al', 'du', 'to', 'for', 'in'],
  ...['as on', 'a', 'em', 'op', 'den', 'pr', 'na', 'na dzien', 'k', 'ke dni', 'ku dnu', 'на', 'за'],
]

/** Words for the day on which a deposit ends, sought in headers as whole words. */
export const maturityWords: readonly string[] = [
  ...['満期', '到期', 'maturity', 'maturity date', 'matures', 'faelligkeit', 'falligkeit', 'echeance'],
  ...['vencimiento', 'scadenza', 'vervaldatum', 'forfallsdag', 'forfaldsdato', 'erapaev'],
  ...['termin zapadalnosci'],
]

/** Words for a rate of interest, sought in headers as whole words. */
export const rateWords: readonly string[] = [
  ...['利率', '金利', '年利', 'rate', 'interest rate', 'annual rate', 'zinssatz', 'zins', 'taux', 'tasa'],
  ...['tasso', 'rente', 'rentesats', 'oprocentowanie'],
]

/** Words for how many securities there are, sought in headers as whole words. */
export const quantityWords: readonly string[] = [
  ...['quantity', 'qty', 'shares', 'units', 'stuck', 'stuckzahl', 'anzahl', 'bestand', 'nominale'],
  ...['quantite', 'cantidad', 'titulos', 'quantita', 'quantidade', 'aantal', 'antal', 'antall', 'ilosc'],
  ...['数量', '數量', '株数'],
]

/** Words for what they are worth today, sought in the same way. */
export const marketValueWords: readonly string[] = [
  ...['market value', 'current value', 'marktwert', 'depotwert', 'valeur de marche', 'valor de mercado'],
  ...['valore di mercato', 'marktwaarde', 'marknadsvarde', 'markedsverdi', 'markedsvaerdi'],
  ...['wartosc rynkowa', 'trzni hodnota', '評価額', '時価', '市值'],
]

/** What a whole status cell, folded, says of a row that never happened. */
export const failedStatusWords: ReadonlySet<string> = new Set([
  ...['failed', 'cancelled', 'canceled', 'declined', 'returned', 'reversed', 'refused', 'rejected'],
  ...['geweigerd', 'geannuleerd', 'mislukt', 'refuse', 'rejete', 'annule', 'echoue', 'abgelehnt'],
  ...['storniert', 'fehlgeschlagen', 'not approved', 'non approvato', 'non autorizzato', 'reverted', 'void'],
  ...['voided', 'expired', 'rechazado', 'rechazada', 'cancelado', 'cancelada', 'fallido', 'fallida'],
  ...['recusado', 'recusada', 'annullato', 'annullata', 'rifiutato', 'rifiutata', 'annulee', 'refusee'],
  ...['rejetee', 'zuruckgewiesen', 'odrzucona', 'odrzucono', 'anulowana', 'anulowano', 'zamitnuto'],
  ...['zamitnuta', 'zruseno', 'zrusena', 'elutasitva', 'elutasitott', 'avvisad', 'avvist', 'afvist'],
  ...['annullerad', 'annulleret', 'hylatty', 'отклонен', 'отклонена', 'отклонено', 'отменен', 'отменена'],
  ...['отменено', 'відхилено', 'скасовано', 'reddedildi', 'iptal edildi', '交易关闭', '交易失败', '支付失败'],
  ...['denied', 'removed', '취소'],
])

/** Finds in the cells of a row, as written, that a deposit only rolled over. */
export const rolloverWords: RegExp = wordPattern([
  ...['自動継続', '継続', '書替', '自动转存', '转存', '续存', 'rollover', 'rolled over', 'roll over'],
  ...['autorollover', 'automaticrollover', 'auto renewal', 'auto-renewal', 'autorenewal'],
  ...['automatic renewal', 'automatic-renewal', 'automaticrenewal', 'wiederanlage', 'prolongation'],
  ...['reconduction', 'renouvellement automatique', 'renovacion automatica', 'renovación automática'],
  ...['rinnovo automatico', 'verlenging'],
])
