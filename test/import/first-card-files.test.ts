/*
 * Imports the first file of an account the way the window does, and checks that purchases, money
 * back, earnings and card payments get the right type and sign, whichever sign the bank gives to a
 * purchase. Each case passes through analyzeCsv, whose reading is handed to importCsv, and is then
 * summed from the stored rows. The same text is brought in again under another name and must add
 * nothing. All cases share one ledger, so each begins by emptying it and setting its country.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { ledgerDb } from '../../src/budget/ledger/ledger-file.ts'
import { setCurrentRegion } from '../../src/budget/money/regions.ts'
import { analyzeCsv } from '../../src/import/preview.ts'
import { importCsv } from '../../src/import/write.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'

openFreshLedger()

/** The first file of an account, as the window imports it. */
function bring(name: string, text: string): number {
  // The preview decides both the account and whether the signs are those of a card, and the import
  // must get the same answers. If the preview says nothing about the signs, they are taken as
  // written.
  const { account, cardSigned = false } = analyzeCsv(text, name, { fileTitle: name })
  return importCsv(name, text, account, { fileTitle: name, cardSigned, offeredAccount: account }).inserted
}

/** What was spent, what came back, what was earned, and what only moved. */
function sums(): number[] {
  // In SQLite total() gives 0 where no row matches, while sum() would give NULL. Rounding removes
  // the small errors of adding fractions.
  const sum = ledgerDb()
    .prepare<[string, number]>(
      'SELECT round(total(amount), 2) FROM transactions WHERE type = ? AND sign(amount) = ?',
    )
    .pluck()
  // Money back is an expense with a positive amount, so it is summed apart from purchases.
  // Transfers out are not among the four sums, which is why the -812,00 paid to a card and the
  // -200,00 moved to savings appear nowhere in the expected numbers.
  return [sum.get('expense', -1), sum.get('expense', 1), sum.get('income', 1), sum.get('transfer', 1)].map(
    Number,
  )
}

// Each with the country of its ledger, its name, and what it must come to.
const files: [what: string, file: string, sums: number[], text: string][] = [
  [
    'the card itself gives something back, and its name is no payment of the bill',
    'US activity.csv',
    [-84.6, 10, 0, 50],
    `Date,Description,Card Member,Account #,Amount
    06/28/2026,MOBILE PAYMENT - THANK YOU,JANE DOE,-11001,-50.00
    06/22/2026,AMEX DINING CREDIT,JANE DOE,-11001,-10.00
    06/18/2026,MARIGOLD PORTLAND OR,JANE DOE,-11001,48.20
    06/05/2026,POWELLS 0021 PORTLAND OR,JANE DOE,-11001,36.40`,
  ],
  [
    'nothing but purchases in shops that nobody knows',
    'GB activity.csv',
    [-66.69, 0, 0, 0],
    `Date,Description,Amount
    25/06/2026,GOODRAMGATE CYCLES,39.95
    13/06/2026,"SPARK; THE YARD; YORK; UK",22.40
    01/06/2026,ROWNTREE'S,4.34`,
  ],
  [
    'one of them gave something back, and so did the bank',
    'US activity.csv',
    [-124.75, 26.3, 0, 0],
    `Date,Description,Amount
    06/28/2026,STATEMENT CREDIT,-5.00
    06/23/2026,POWELLS 0021 PORTLAND OR,-21.30
    06/18/2026,MARIGOLD PORTLAND OR,48.20
    06/05/2026,POWELLS 0021 PORTLAND OR,64.80
    06/03/2026,SQ *BLUE HERON BEND OR,11.75`,
  ],
  [
    'a payment that no word tells, larger than all purchases',
    'IT activity.csv',
    [-97.2, 0, 0, 540.1],
    `Data,Descrizione,Importo
    15/06/2026,ADDEBITO SU C/C SALVO BUON FINE,"-540,10"
    11/06/2026,TRENITALIA,"58,00"
    08/06/2026,COOP ALLEANZA 3.0,"32,40"
    02/06/2026,FARMACIA ROSSI BOLOGNA,"6,80"`,
  ],
  [
    'purchases with a minus, and no word for a card',
    'US June2026_4471.csv',
    [-95.13, 11.75, 0, 450],
    `Posted Date,Reference Number,Payee,Address,Amount
    06/26/2026,2469,SQ *BLUE HERON BEND OR,BEND OR,11.75
    06/21/2026,2470,SELLWOOD CYCLE,PORTLAND OR,-64.50
    06/10/2026,2471,BA ELECTRONIC PAYMENT,,450.00
    06/09/2026,2472,ZUPANS 12 PORTLAND OR,PORTLAND OR,-18.88
    06/03/2026,2473,SQ *BLUE HERON BEND OR,BEND OR,-11.75`,
  ],
  [
    'a balance that purchases raise, and no header',
    'CA accountactivity.csv',
    [-138.35, 0, 0, 620],
    `06/15/2026,PREAUTHORIZED PAYMENT,,620.00,318.35
    06/12/2026,KENSINGTON BREWING TORONTO ON,41.00,,938.35
    06/08/2026,LOBLAWS 1029 TORONTO ON,73.40,,897.35
    06/04/2026,JEAN COUTU 118 MONTREAL QC,23.95,,823.95`,
  ],
  [
    'a column that marks purchases and refunds, but no payment',
    'GB statement.csv',
    [-112.1, 12.99, 0, 301.4],
    `Date,Type,Description,Value,Balance
    22 Jun 2026,Refund,ROWNTREE HARDWARE YORK,-12.99,
    20 Jun 2026,Purchase,FOSSGATE,14.00,
    19 Jun 2026,Purchase,FOSSGATE,14.00,
    18 Jun 2026,Purchase,SPARK,10.00,
    17 Jun 2026,Purchase,SPARK,10.00,
    16 Jun 2026,Purchase,BETTYS,5.00,
    15 Jun 2026,Payment,PAYMENT RECEIVED - THANK YOU,-301.40,
    14 Jun 2026,Purchase,BETTYS,6.11,
    13 Jun 2026,Purchase,SPARK,10.00,
    12 Jun 2026,Purchase,ROWNTREE HARDWARE YORK,12.99,
    11 Jun 2026,Purchase,MINSTER CARE,30.00,`,
  ],
  [
    'a heading that says credit card',
    'DE umsaetze_1234567.csv',
    [-200, 0, 0, 512.3],
    `"Umsätze Visa-Karte (Kreditkarte)";"Zeitraum: 30 Tage";
    "Buchungstag";"Vorgang";"Buchungstext";"Umsatz in EUR";
    "19.06.2026";"Visa-Umsatz";"SONNE MUENSTERTAL";"-186,00";
    "15.06.2026";"Kontoübertrag";"SUMME MONATSABRECHNUNG VISA";"512,30";
    "04.06.2026";"Visa-Umsatz";"PFEIFLE FREIBURG";"-14,00";`,
  ],
  [
    'what a card pays back as a reward is no income either',
    'US Discover-Last12Months-20260701.csv',
    [-68.6, 20, 0, 95],
    `Trans. Date,Post Date,Description,Amount,Category
    06/20/2026,06/20/2026,CASHBACK BONUS REDEMPTION,-20.00,Awards and Rebate Credits
    06/18/2026,06/18/2026,SHELL OIL 57442 OAKLAND CA,38.90,Gasoline
    06/09/2026,06/09/2026,INTERNET PAYMENT - THANK YOU,-95.00,Payments and Credits
    06/04/2026,06/04/2026,MARIGOLD,29.70,Restaurants`,
  ],
  [
    'an account with wages and shops',
    'US export.csv',
    [-113.1, 0, 2500, 0],
    `Date,Description,Amount
    06/30/2026,ACME LABS PAYROLL,2500.00
    06/18/2026,MARIGOLD PORTLAND OR,-48.20
    06/05/2026,POWELLS 0021 PORTLAND OR,-64.90`,
  ],
  [
    'an account of somebody who is paid by many',
    'DE umsaetze.csv',
    [-64.35, 0, 1460, 0],
    `Datum;Text;Betrag;Saldo
    30.06.2026;Rechnung 114 Anna Huber;420,00;1915,65
    20.06.2026;REWE SAGT DANKE 4411;-52,00;1495,65
    18.06.2026;Rechnung 113 Kern GmbH;640,00;1547,65
    12.06.2026;PFEIFLE FREIBURG;-12,35;907,65
    10.06.2026;Rechnung 112 Ben Maier;400,00;920,00`,
  ],
  [
    'an account that paid the bill of a card, which its bank calls a payment too',
    'BE verrichtingen.csv',
    [-80, 0, 2300, 0],
    `Datum;Type verrichting;Naam tegenpartij;Details;Bedrag
    29/06/2026;Overschrijving in euro;VOLVO CAR GENT NV;06/2026;2300,00
    25/06/2026;Betaling kredietkaartafrekening;;UITGAVENSTAAT MASTERCARD 5255 XXXX XXXX 4417;-812,00
    23/06/2026;Kaartbetaling;;BETALING MET DEBETKAART ZARA GENT 22/06/2026;-80,00`,
  ],
  [
    'wages that a bank files as a transfer from others',
    'FR operations.csv',
    [-80, 0, 2150, 0],
    `Date;Label;Category;Amount
    29/06/2026;VIR SEPA DASSAULT SYSTEMES;Virements reçus;2150,00
    26/06/2026;VIR LIVRET A;Virements émis de comptes à comptes;-200,00
    23/06/2026;CARTE 22/06/26 ZARA LYON CB*4417;Vêtements et accessoires;-80,00`,
  ],
]

for (const [what, file, expected, text] of files) {
  test(`a first file: ${what}`, () => {
    emptyLedger()
    // "US activity.csv" splits into the country "US" and the name "activity.csv", with the space
    // dropped. The country must have exactly two letters.
    const [country, name] = [file.slice(0, 2), file.slice(3)]
    // Has to come before bring, so that the preview and the import both run under the country of
    // the case.
    setCurrentRegion(country)
    // Removes the indent that the text has only because of its place in this code. The m flag
    // makes ^ match at the start of each line.
    const lines = text.replace(/^ +/gm, '')
    bring(name, lines)
    deepEqual(sums(), expected)
    // The name is different this time, so the rows must be recognised by something other than the
    // file they came from.
    equal(bring(`again ${name}`, lines), 0)
    // Equal sums show that the second import did not change the type or sign of the stored rows
    // either.
    deepEqual(sums(), expected)
  })
}

test('purchases that an earlier version took for income are not brought in a second time', () => {
  emptyLedger()
  setCurrentRegion('GB')
  const text = `Date,Description,Amount
    25/06/2026,GOODRAMGATE CYCLES,39.95
    13/06/2026,"SPARK; THE YARD; YORK; UK",22.40
    01/06/2026,ROWNTREE'S,4.34`
  // With cardSigned set to false the amounts are taken as written, so the purchase of 39.95 is
  // stored as money in.
  equal(importCsv('activity.csv', text, 'activity', { cardSigned: false }).inserted, 3)
  // That version did not keep how it read a file.
  ledgerDb().exec("DELETE FROM settings WHERE key = 'import.accounts'")
  // In an empty ledger these three rows come to -66.69, as a case above shows, so bring now reads
  // them with the opposite sign. They must still be recognised as the stored ones, or each
  // purchase would stand in the ledger twice, once as income and once as spending.
  equal(bring('activity.csv', text), 0)
})
