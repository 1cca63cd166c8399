import { equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { getTransaction } from '../../src/budget/ledger/row-operations.ts'
import {
  merchantNameFromDescription,
  merchantsFromDescriptions,
  shopBehindService,
} from '../../src/import/description-merchant.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { addRow } from '../budget/ledger/add-row.ts'

openFreshLedger()
beforeEach(emptyLedger)

test('a merchant named within the description is taken where the row has none of its own', () => {
  for (const [name, merchant, expected] of [
    ['Card 12; MERCHANT NAME:  Corner Shop ; Ref 9', null, 'Corner Shop'],
    ['merchant name: Corner Shop', 'merchant name: Corner Shop', 'Corner Shop'],
    ['Card; Merchant name: Corner Shop', 'The shop', 'The shop'],
    ['Card; Merchant name: ; Ref 9', '', ''],
    ['Card, merchant name: Corner Shop', null, null],
  ] as const) {
    const id = addRow({ name, merchant })
    merchantsFromDescriptions()
    equal(getTransaction(id)?.merchant, expected, name)
  }
  equal(merchantsFromDescriptions(), 0)
})

test('a payee has one name, whatever a bank in the US adds for each payment', () => {
  for (const [line, expected] of [
    ['Zelle payment to Rick Landry JPM994tk9te', 'Zelle payment to Rick Landry'],
    ['Zelle payment to RICK LANDRY for "July rent"; Conf# 4dosh4mfk', 'Zelle payment to RICK LANDRY'],
    ['Zelle payment to RICK LANDRY Conf# 4dosh4mfk', 'Zelle payment to RICK LANDRY'],
    ['ZELLE TO LANDRY RICK ON 07/01 REF #RP04DOSH4M RENT', 'ZELLE TO LANDRY RICK'],
    ['Zelle Transfer Conf# T0DOSH4MF; LANDRY, RICK', 'Zelle Transfer LANDRY, RICK'],
    [
      'ORIG CO NAME:LANDRY HOMES    ORIG ID:9102001001 DESC DATE:260701 CO ENTRY DESCR:WEB PMTS SEC:WEB',
      'LANDRY HOMES',
    ],
    ['PG&E             WEBRECURRI 96661946890     WEB ID: 4946009100', 'PG&E WEBRECURRI'],
    ['DEPT EDUCATION   STUDENT LN                 PPD ID: 9102001001', 'DEPT EDUCATION STUDENT LN'],
    ['COMCAST DES:CABLE SVCS ID:XXXXX4364163 INDN:A PERSON CO ID:XXXXX43641 PPD', 'COMCAST CABLE SVCS'],
    [
      'PURCHASE AUTHORIZED ON 07/17 SUNNYS DELI OAKLAND CA S306193346294439 CARD 4471',
      'SUNNYS DELI OAKLAND CA',
    ],
    ['SUNNYS DELI 07/17 PURCHASE OAKLAND CA', 'SUNNYS DELI'],
    ['SUNNYS DELI OAKLAND CA               07/17', 'SUNNYS DELI OAKLAND CA'],
    ['Zelle payment to Rick Landry', ''],
    ['SAFEWAY #1122', ''],
  ]) {
    equal(merchantNameFromDescription(line), expected, line)
  }
})

test('a French or Spanish line is named without the way, the day and the card of the payment', () => {
  for (const [line, expected] of [
    ['FACTURE CARTE DU 020726 LE FOURNIL PARIS CARTE 4974XXXXXXXX1234', 'LE FOURNIL PARIS'],
    ['CARTE 02/07/26 LE FOURNIL CB*1234', 'LE FOURNIL'],
    ['CARTE X1234 02/07 LE FOURNIL', 'LE FOURNIL'],
    ['PAIEMENT PSC 0207 PARIS LE FOURNIL CARTE 12345678', 'PARIS LE FOURNIL'],
    ['PAIEMENT PAR CARTE\nX1234 LE FOURNIL PARIS 02/07\n', 'LE FOURNIL PARIS'],
    ['ACHAT CB LE FOURNIL 02.07.26 CARTE NUMERO 123', 'LE FOURNIL'],
    ['CB LE FOURNIL FACT 020726', 'LE FOURNIL'],
    ['PRLV SEPA ENERGIE DU SUD ECH/060726 ID EMETTEUR/FR47 MDT/M1 REF/Z01', 'ENERGIE DU SUD'],
    ['PRELEVEMENT EUROPEEN 1234567890 DE: ENERGIE DU SUD ID: FR47 MOTIF: Z01', 'ENERGIE DU SUD'],
    ['VIREMENT SEPA PERMANENT /MOTIF LOYER /BEN AGENCE DES LILAS /REFDO', 'AGENCE DES LILAS'],
    ['VIR SEPA RECU /DE LEA DUBOIS /MOTIF RESTO /REF 12AB', 'LEA DUBOIS'],
    ['Compra Panaderia Sol, Madrid, Tarjeta 5489010200001234 , Comision 0,00', 'Panaderia Sol, Madrid'],
    ['Recibo Energia Sur Nº Recibo 0049 1234 Ref. Mandato 0012', 'Energia Sur'],
    ['CARTE BLANCHE', ''],
    ['VIRGIN MOBILE', ''],
  ]) {
    equal(merchantNameFromDescription(line), expected, line)
  }
})

test('a German line names the other side, or the shop that was paid through a service', () => {
  const line =
    'Empfänger: PayPal Europe S.a.r.l.Kto/IBAN: LU89 Buchungstext: 1 . Acme AB, Ihr Einkauf bei Acme AB Ref. 4K/1'
  equal(merchantNameFromDescription(line), 'PayPal Europe S.a.r.l.')
  equal(shopBehindService(line), 'Acme AB')
  equal(merchantNameFromDescription('Buchungstext: Kontoführung Ref. 4K/2'), 'Kontoführung')
  equal(shopBehindService('Danke für Ihren Einkauf bei Acme'), '')
})
