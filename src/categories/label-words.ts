import { foldWord } from './word-folding.ts'

/** Labels of bank files that only say how one paid, folded. What one bought has to be found elsewhere. */
export const wayOfPayingLabels: ReadonlySet<string> = foldedWords(`
  payment, payments, bill pay, bill payment, bill payments, online payment, mobile payment,
  electronic payment, internet payment, faster payment, faster payments, card, card payment, card payments,
  card purchase, card purchases, card transaction, card transactions, debit card, debit card payment,
  debit card purchase, debit card transaction, credit card purchase, credit card transaction, check card,
  check card purchase, purchase, purchases, pos, pos purchase, pos payment, pos debit, pos transaction,
  point of sale, contactless, contactless payment, visa, visa purchase, mastercard, eftpos, eftpos purchase,
  direct debit, direct debits, direct payment, direct credit, standing order, standing orders,
  automatic payment, int, bank giro credit, ach, ach debit, ach credit, ach payment, wire, debit, credit, dep, deb,
  dd, so, bp, bgc, fpi, fpo, cpt, ddr, directdep, directdebit, repeatpmt, eft payment, counter credit,
  zahlung, kartenzahlung, kartenumsatz, karte, lastschrift,
  sepa lastschrift, basislastschrift, folgelastschrift, dauerauftrag, girocard, ec karte, paiement,
  paiement carte, paiement par carte, carte, carte bancaire, achat carte, prelevement, prelevement sepa,
  virement emis, virements emis, virement recu, virements recus, pago,
  pago con tarjeta, compra con tarjeta, tarjeta, adeudo, adeudo sepa, domiciliacion, cargo, pagamento,
  pagamento pos, pagamento carta, pagamento con carta, pagobancomat, addebito diretto, addebito sdd, betaling,
  betaalautomaat, pinbetaling, kaartbetaling, incasso, automatische incasso, domiciliering,
  pagamento com cartao, compra com cartao, cartao, debito direto, platba, platby, platba kartou,
  kartova platba, trvaly prikaz, platnosc karta, platnosc, zlecenie stale, polecenie zaplaty, plata cu cardul,
  plata card, kortkop, kortbetalning, kortbetaling, korttiosto, betalning, dankort, kart odemesi, odeme,
  otomatik odeme, カード, カード払い, デビット, デビットカード, 카드, 체크카드, 카드결제, 刷卡, 消费, 支付
`)

/** Labels that call a payment a transfer. Beside the labels above, they too only say how one paid. */
export const transferLabels: ReadonlySet<string> = foldedWords(`
  transfer, transfers, funds transfer, bank transfer, wire transfer, money transfer, online transfer,
  credit transfer, outgoing transfer, incoming transfer, transfer out, transfer in, electronic funds transfer,
  instant transfer, international transfer, sepa transfer, sepa credit transfer, tfr, ft, eft, uberweisung,
  sepa uberweisung, online uberweisung, echtzeituberweisung, uberweisungsauftrag, virement, virement sepa,
  virement instantane, transferencia, transferencia bancaria, transferencia sepa, bonifico, bonifico sepa,
  bonifico istantaneo, overboeking, overschrijving, przelew, przelew zewnetrzny, przelew wychodzacy, prevod,
  bankovni prevod, atutalas, overforing, overforsel, tilisiirto, havale, pix, 振込, 振込み, 이체, 계좌이체, 转账, 轉帳
`)

/** What cards in Japan call all that is bought with them, beside the cash that they lend. */
export const cardUseLabels: ReadonlySet<string> = foldedWords('ショッピング, キャッシング')

/** Labels that tell something only as part of a longer one. Some banks call all merchandise that comes in a bag. */
export const vagueLabels: ReadonlySet<string> = foldedWords('general, merchandise, general merchandise')

/** Labels that say nothing. A check is one, as it tells neither who was paid nor for what. */
export const emptyLabels: ReadonlySet<string> = foldedWords(`
  category pending, pending, uncategorized, uncategorised, not categorized, not categorised, unclassified,
  no category, none, n/a, unassigned, unspecified, unknown, check, checks, cheque, cheques,
  ohne kategorie, nicht kategorisiert, unkategorisiert, keine kategorie, nicht zugeordnet, sans categorie, non categorise, non classe,
  a categoriser, sin categoria, sin categorizar, sin clasificar, senza categoria, non categorizzato,
  da categorizzare, geen categorie, niet gecategoriseerd, ongecategoriseerd, sem categoria, nao categorizado,
  bez kategorii, bez kategorie, nezarazeno, nezatrideno, nieskategoryzowane, okategoriserat, ukategorisert,
  ukategoriseret, luokittelematon, kategorisiz, 未分類, 未分类, 미분류
`)

function foldedWords(words: string): ReadonlySet<string> {
  return new Set(words.split(',').map(foldWord))
}
