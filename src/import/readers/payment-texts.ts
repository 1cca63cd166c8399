import { answersByText } from '../../budget/names/answers-by-text.ts'
import { foldForKey, keyTokens } from '../../budget/names/merchant-key.ts'
import { genericWords } from '../../budget/names/merchant-key-words.ts'

/**
 * The texts of a row from the name and the memo that its file gives it. Many banks write "Paiement par carte" where the
 * name of the other party belongs, and the party into the memo.
 */
export function paymentTexts(name: string, memo: string): { description: string; merchant: string } {
  const isKind = /\p{L}/u.test(name) && tellsNoParty(name)
  if (memo === '' || !isKind) return { description: name || memo, merchant: name }
  return {
    description: memo.includes(name) ? memo : `${name} ${memo}`,
    merchant: tellsNoParty(memo) ? name : memo,
  }
}

/** Whether a text holds nothing but the kind of a payment, days and numbers. */
export const tellsNoParty = answersByText((text) => {
  const words = keyTokens(foldForKey(text), 'filtered')
  // Cash has no other party: its kind tells more than the place of the machine.
  if (words.some((word) => cashWords.has(word))) return false
  return words.every((word) => /\d/.test(word) || genericWords.has(word) || paymentWords.has(word))
})

const cashWords = new Set(['atm', 'cash', 'withdrawal'])

// What banks call payments, beside the words that name no merchant in any text.
const paymentWords = new Set(
  [
    'point sale at by via in out paid standing order faster instant regular recurring automatic preauthorized',
    'preauthorised contactless received sent incoming outgoing internet banking web pin electronic funds eft eftpos',
    'interac e bacs chaps bgc ddr dda tfr trf xfer chq purchases',
    // German
    'sepa basislastschrift folgelastschrift kartenzahlung dauerauftrag ueberweisung überweisungsgutschrift umbuchung',
    'echtzeitüberweisung zahlung zahlungseingang zahlungsausgang abbuchung girocard debitkarte kreditkarte lohn gehalt',
    // French
    'paiement par carte cb en votre notre faveur émis émise reçu reçue au du de la le vente facture permanent',
    'instantané européen remise dépôt versement chèques',
    // Spanish, Portuguese
    'tarjeta con recibo pago transferencia recibida emitida enviada ingreso adeudo domiciliación cargo abono bizum su',
    'favor inmediata compras nómina pagamento cartão no pix enviado recebido recebida depósito boleto ted direto',
    // Italian, Dutch
    'carta pagobancomat bonifico addebito accredito diretto a vostro favore sdd istantaneo betaalautomaat pinbetaling',
    'overboeking overschrijving incasso automatische machtiging europese storting bancontact',
    // Swedish, Norwegian, Danish, Finnish
    'kort kortkjøp varekjøp varekøb kjøp køb korttransaktion överföring overføring overførsel betalning autogiro',
    'insättning dankort avtalegiro bankgiro korttimaksu tilisiirto',
    // Polish, Czech, Hungarian, Russian, Japanese
    'płatność kartą karty przelew przychodzący wychodzący blik transakcja platba kartou příchozí odchozí úhrada trvalý',
    'příkaz inkaso átutalás kártyás vásárlás оплата перевод покупка карта карте картой по зачисление списание',
    'カード 振込 振替 口座振替 引落 デビット',
  ].flatMap((line) => keyTokens(foldForKey(line), 'plain')),
)
