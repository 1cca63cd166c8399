import { pdfWordPattern } from './pdf-word-pattern.ts'

/** What a payment to the card, or money back on it, is called on a card statement. */
export const cardPaymentWords = pdfWordPattern(
  String.raw`^payment, *payment received*, *payment\s*-?\s*thank*, *automatic payment*, *online payment*, *mobile payment*,
  *electronic payment*, *direct debit payment*, *autopay*, *thank you*, *zahlungseingang*, *ihre zahlung*,
  *gutschrift*, *refund*, *rückerstattung*, *erstattung*, *remboursement*, *terugbetaling*, *storno*, *reversal*,
  *cash\s*back*, pymt, pmt, *ausgleich*, *lastschrifteinzug*, *paiement reçu*, *pago recibido*, *pagamento ricevuto*,
  *betaling ontvangen*, *spłata karty*, *zwrot*, *inbetalning*, *ご返金*, *возврат*`,
)

/** How a bank thanks for a payment to the card. */
export const cardThanks = pdfWordPattern(
  String.raw`payment(?: received)?\W+thank*, *zahlung(?: erhalten)?\W+(?:besten|vielen) dank, paiement(?: reçu)?\W+merci`,
)

const wages = `*gehalt*, lohn, salary*, payroll*, *salaire*, *salaris*, *stipendio*, *nómina*, *nomina*, lön, *wynagrodzenie*,
  *зарплата*, *給与*, *給料*, *賞与*`

/** Words of what one earns. It comes to an account, and never to a card. */
export const pdfWageWords = pdfWordPattern(wages)

/** Words of money that came in. They are tried before those of money out. */
export const pdfMoneyInWords = pdfWordPattern(
  String.raw`${wages}, *zahlungseingang*, *überweisungseingang*, *ueberweisungseingang*, eingang, *gutschrift*, rente,
  *einzahlung*, *habenzins*, *zinsgutschrift*, *erstattung*, *rückzahlung*, *zahlung von*, *überweisung von*,
  *bezahlung von*, *übertrag (?:aus|von)*, *kontoübertrag von*, deposit*, credit, *refund*,
  interest(?!\s+(?:charge|paid)), *payment from*, *payment received*, *transfer from*, *incoming*,
  *virement reçu*, *virement recu*, *versement*, *remboursement*, storting*, *bijschrijving*, *ontvangen*,
  *accredito*, abono*, *ingreso*, *insättning*, *inbetalning*,
  *wpływ*, *przelew przychodzący*, *поступление*, *зачисление*, *возврат*,
  *振込入金*, *お預入*, 利息*`,
)

/** Words of money that went out. */
export const pdfMoneyOutWords = pdfWordPattern(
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
