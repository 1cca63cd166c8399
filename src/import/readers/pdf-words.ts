import { wordPattern } from './pdf-patterns.ts'

// What the lines of a statement say besides its transactions, in the words of the banks.

/** The start of a line that tells a balance or a total. */
export const balanceLabel = wordPattern(
  `(?:(?:alter|neuer|vorheriger|bisheriger|aktueller|letzter) )?(?:kontostand|saldo), startsaldo, endsaldo,
  anfangssaldo, schlusssaldo, zwischensaldo, abschlusssaldo,
  (?:übertrag|uebertrag|vortrag|(?:balance )?carried forward|(?:balance )?brought forward)(?! (?:auf|an|von|aus|zu|to|from)),
  total, zwischentotal, gesamt, summe,
  (?:(?:opening|closing|previous|new|starting|start|beginning|ending|end|available|current) )?balance(?! transfer),
  (?:(?:ancien|nouveau) )?solde, (?:vorig|nieuw|begin|eind)\\s*saldo, saldo (?:iniziale|finale|anterior|inicial|final),
  transaction volume, umsatzsumme, anzahl,
  (?:ingående|utgående|inngående|primo|ultimo) saldo, saldo (?:początkowe|końcowe|poprzednie),
  (?:входящий|исходящий|начальный|конечный) (?:остаток|баланс), остаток на*, итого*, suma, razem, totaal, totale, totaux,
  summa, 前月繰越*, 繰越*, 前回残高*, 次回繰越*, 期首残高*, 期末残高*, 差引残高*, 残高*, 合計*`,
  'start',
)

/** The end of a word that names a balance. */
export const balanceWord = wordPattern(
  `*kontostand, *saldo, *balance, *solde, *остаток, *баланс, *残高*, *繰越*`,
)

/** The start of a line that tells a total: no balance of the account. */
export const totalLabel = wordPattern(
  `total, zwischentotal, gesamt, summe, übertrag, uebertrag, vortrag, transaction volume, umsatzsumme, anzahl,
  totaal, totale, totaux, summa, suma, razem, итого*, 合計*`,
  'start',
)

/** The labels that are names as well. */
export const labelOrName = wordPattern(
  'total, totale, new balance, balance, gesamt, summe, summa, suma',
  'start',
)

/** What may follow such a label. Anything else makes it a name: a petrol station, a shoe shop. */
export const labelEnding = wordPattern(
  `per, vom, am, zum, bis, in, at, on, as, of, for, from, to, au, le, du, des, en, op, van, al, del, della, de, do, na, w, på, pr, за,
  brought, carried, forward, b\\/?f, c\\/?f, amount, soll, haben, debits?, credits?, paid, money, withdrawals?, deposits?,
  payments?, purchases?, fees?, interest, betrag, belastungen, gutschriften, umsätze, eingänge, ausgänge, lastschriften,
  débits?, crédits?, dare, avere, cargos, abonos, af, bij, uttag, insättningar, obciążeń, uznań, balance, saldo, eur, y sigue, anterior,
  *\\d*`,
  'start',
)

/** The words above the columns of a statement. */
export const columnHeadingWords = wordPattern(
  `datum, date, buchung*, bu\\.?tag, wert*, valuta*, value, text, beschreibung, description, details?, betrag, amount,
  belastung*, gutschrift*, soll, haben, debit, credit, saldo, balance, kontostand, umsatz, buchungstext, transaktion,
  transaction, montant, libellé, libelle, omschrijving, bedrag, importo, descrizione, zahlungseing*, zahlungsausg*,
  withdrawals?, deposits?, paid in, paid out, money in, money out, verwendungszweck,
  fecha, concepto, importe, cargos?, abonos?, débit, crédit, solde, dare, avere, causale, data, descrição, valor,
  belopp, beskrivning, uttag, insättning, bokföringsdag, dato, beløb, beløp, tekst, opis, kwota, tytuł,
  дата, сумма, описание, операци*, расход, приход, дебет, кредит, остаток,
  日付*, 取引日*, 年月日*, 摘要*, 金額*, *残高*, 出金*, 入金*, お引出*, お預*, お支払*, ご利用*`,
  'anywhere',
  'giu',
)

/** A heading that names the running balance. */
export const balanceColumnWord = wordPattern(`saldo, balance, kontostand, solde, остаток, баланс, *残高*`)

/** A heading that names the day from which interest runs. */
export const valueDateColumnWord = wordPattern(
  `valuta*, wert*, value date, date valeur, date de valeur, valutadatum, data valuta, fecha valor, data waluty`,
)

export const bookingDateWord = wordPattern('*buchung*, *booking*, *posting*, *posted*, *verbucht*')
export const purchaseDateWord = wordPattern(
  '*transaktion*, *transaction*, *einkauf*, *beleg*, *purchase*, *kaufdatum*',
)

/** Numbered pages. */
export const pageNumberLine =
  /(?<![\p{L}\p{N}])(?:p\.\s?\d+\s?\/\s?\d+\s*$|(?:seite|page|pagina|blatt|sida|side|página|strona|страница|стр\.?)\s*:?\s*\d+\s*(?:\/|von|of|de|van|di|av|sur|z|из)\s*\d+|(?:seite|page|pagina|blatt)\s+\d+\s*$)/iu

/** What stands at the foot of a page. */
export const footerWords = wordPattern(
  `continued on, fortsetzung auf, fortsetzung siehe, suite au verso, (?:telefon|telephone|phone|tel\\.|fax)\\s*:?\\s*[\\d+(]*,
  e-?mail, www\\.*, https?:\\/\\/*, webseite, website, postfach, postboks, handelsregister, registered office, ust-?id,
  vat no, vat reg, sitz der gesellschaft`,
)

/** What only a card statement says. */
export const cardStatementWords = wordPattern(
  `*mindestzahlung*, *minimum payment*, *minimum amount due*, *kreditrahmen*, *credit limit*, *ausgabenlimite*,
  *kartenabrechnung*, *card statement*, *kreditkartenumsätze*, *kreditkartenauszug*, *relevé de carte*`,
)

/** What a card statement says, and an advertisement on the statement of an account as well. */
export const cardWords = wordPattern(
  `*kreditkarte*, *credit\\s*card*, *carte de cr[ée]dit*, *creditcard*, *carta di credito*, *tarjeta de crédito*,
  *kreditkort*, *mastercard*, visa, *american express*, amex, *karta kredytowa*, *karty kredytowej*, *кредитная карта*,
  *クレジットカード*`,
)

/** What the statement of an account says. */
export const accountStatementWords = wordPattern(
  `*kontoauszug*, *girokonto*, *privatkonto*, *current account*, *checking*, *savings*, sort code, *relevé de compte*,
  *compte courant*, *conto corrente*, *cuenta corriente*, *rekeningafschrift*, *betaalrekening*, *kontoutdrag*,
  *visa debit*, *debit mastercard*, *debit card*`,
)

/** The heading of a section that holds payments to a card. */
export const paymentSectionWords = wordPattern(
  `(?:ihre )?(?:zahlungen|einzahlungen|gutschriften|rückzahlungen), (?:your )?(?:payments?|credits?)(?: (?:and|&) (?:other )?credits)?,
  (?:vos )?(?:paiements|remboursements), (?:uw )?betalingen, (?:i tuoi )?pagamenti`,
  'start',
)

/** The heading of a section that holds what was bought. */
export const purchaseSectionWords = wordPattern(
  `*transaktionen*, *transactions*, *purchases*, *umsätze*, *umsaetze*, *achats*, *aankopen*, *einkäufe*, *new charges*,
  *neue *, *charges, *bezüge*, *acquisti*, *compras*`,
)

/** The heading of a table of points. */
export const rewardsHeading = wordPattern(
  'rewards?, points, punkte, bonuspunkte, meilen, miles, pontos, puntos, punti, points earned',
)

/** What a statement of securities says. */
export const investmentWords = wordPattern(
  `isin, wkn, (?<!(?:fecha|data)\\s)valor, valoren, valornummer, valorennummer, secur\\. nr\\.?, stück, stückzahl, stk\\.*, shares, titres?,
  quantit[éeàa], quantity, cantidad, unità, anteile, fondsanteile, wertpapier*, fund buy, fund sell, ausf[üu]hrungskurs,
  kurswert, ordernummer, id ordine, order id, nominale, courtage, handelsplatz, sede di negoziazione, nota contrattuale,
  contract note`,
  'anywhere',
  'giu',
)
