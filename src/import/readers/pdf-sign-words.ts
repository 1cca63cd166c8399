import { wordPattern } from './pdf-word-pattern.ts'

/** What a payment to the card, or money back on it, is called on a card statement. */
export const cardPaymentWords = wordPattern(
  String.raw`^payment, *payment received*, *payment\s*-?\s*thank*, *automatic payment*, *online payment*, *mobile payment*,
  *electronic payment*, *direct debit payment*, *autopay*, *thank you*, *zahlungseingang*, *ihre zahlung*,
  *gutschrift*, *refund*, *rückerstattung*, *erstattung*, *remboursement*, *terugbetaling*, *storno*, *reversal*,
  *cash\s*back*, *spłata karty*, *zwrot*, *inbetalning*, *ご返金*, *возврат*`,
)

/** Words of money that came in. They are tried before those of money out. */
export const pdfMoneyInWords = wordPattern(
  String.raw`*zahlungseingang*, *überweisungseingang*, *ueberweisungseingang*, eingang, *gutschrift*, lohn, *gehalt*, rente,
  *einzahlung*, *habenzins*, *zinsgutschrift*, *erstattung*, *rückzahlung*, *zahlung von*, *überweisung von*,
  *bezahlung von*, *übertrag (?:aus|von)*, *kontoübertrag von*, salary*, payroll*, deposit*, credit, *refund*,
  interest(?!\s+(?:charge|paid)), *payment from*, *payment received*, *transfer from*, *incoming*,
  *virement reçu*, *virement recu*, *versement*, *remboursement*, *salaire*, storting*, *bijschrijving*, *ontvangen*,
  *salaris*, *accredito*, *stipendio*, abono*, *ingreso*, *nómina*, *nomina*, *insättning*, *inbetalning*, lön,
  *wpływ*, *wynagrodzenie*, *przelew przychodzący*, *поступление*, *зачисление*, *зарплата*, *возврат*,
  *給与*, *給料*, *賞与*, *振込入金*, *お預入*, 利息*`,
)

/** Words of money that went out. */
export const pdfMoneyOutWords = wordPattern(
  `*überweisung*, *ueberweisung*, *dauerauftrag*, *lastschrift*, *kartenzahlung*, *kartenverfügung*, *kartenumsatz*,
  *abbuchung*, *auszahlung*, *geldautomat*, *bargeld*, *entgelt*, *gebühr*, *gebuehr*, *sollzins*, *zinsbelastung*,
  kauf, *kauf/*, *einkauf*, *zahlung an*, *withdrawal*, atm, *purchase*, *payment to*, *transfer to*, debit,
  *direct debit*, *standing order*, *card payment*, fee, fees, *interest charge*, *pr[ée]l[èe]vement*, *retrait*,
  *paiement*, achat*, frais, *betaling*, *opname*, *incasso*, *afschrijving*, *aankoop*, *kosten*, *addebito*,
  *prelievo*, *pagamento*, *commissione*, cargo, *retirada*, pago, compra*, *uttag*, *betalning*, köp, *avgift*,
  *preis für*, *depotgebühr*,
  *płatność*, *zakup*, *wypłata*, *opłata*, *przelew wychodzący*, *покупка*, *оплата*, *списание*, *комиссия*,
  *снятие*, *引落*, *お引出*, *手数料*`,
)
