/*
 * Checks how a payee's name is drawn from the text of a bank line, first on bare rows, then
 * through whole imports. The first test hands one row at a time to namePayees under the region set
 * just before it, and reads the result from that same row. The second imports a long June file,
 * then previews and imports a short July one, which must give the same names. The tests share one
 * ledger, emptied before each of them.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { ledgerDb } from '../../src/budget/ledger/ledger-file.ts'
import { setCurrentRegion } from '../../src/budget/money/regions.ts'
import { namePayees } from '../../src/import/payee.ts'
import { analyzeCsv } from '../../src/import/preview.ts'
import { importCsv } from '../../src/import/write.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'

openFreshLedger()
beforeEach(emptyLedger)

test('a payee has one name, whatever a bank adds for each payment', () => {
  for (const [region, line, payee] of [
    ['US', 'Zelle payment to Rick Landry JPM994tk9te', 'Rick Landry'],
    ['US', 'Zelle payment to RICK LANDRY Conf# 4dosh4mfk', 'RICK LANDRY'],
    ['US', 'Zelle payment to RICK LANDRY for "July rent"; Conf# 4dosh4mfk', 'RICK LANDRY'],
    ['US', 'ORIG CO NAME:LANDRY HOMES    ORIG ID:9102001001 DESC DATE:260701 SEC:WEB', 'LANDRY HOMES'],
    ['US', 'PG&E             WEBRECURRI 96661946890     WEB ID: 4946009100', 'PG&E'],
    ['US', 'COMCAST DES:CABLE SVCS ID:XXXXX4364163 INDN:A PERSON CO ID:XXXXX43641 PPD', 'COMCAST'],
    ['US', 'PURCHASE AUTHORIZED ON 07/17 SUNNYS DELI S306193346294439 CARD 4471', 'SUNNYS DELI'],
    ['US', 'SUNNYS DELI 07/17 PURCHASE OAKLAND CA', 'SUNNYS DELI'],
    ['FR', 'FACTURE CARTE DU 020726 LE FOURNIL PARIS CARTE 4974XXXXXXXX1234', 'LE FOURNIL PARIS'],
    ['FR', 'CARTE X1234 02/07 LE FOURNIL', 'LE FOURNIL'],
    ['FR', 'PRELEVEMENT EUROPEEN 1234567890 DE: ENERGIE DU SUD ID: FR47 MOTIF: Z01', 'ENERGIE DU SUD'],
    ['ES', 'Recibo Energia Sur Nº Recibo 0049 1234 Ref. Mandato 0012', 'Energia Sur'],
    // One of many, and no word for all of them.
    ['ES', 'COMPRA TARJETA LIBRERIA RIO', 'LIBRERIA RIO'],
  ]) {
    setCurrentRegion(region)
    // Name and merchant both start as the raw line, so the check passes only if namePayees
    // rewrites merchant in the row itself. The raw line is also the failure message, which tells
    // the cases apart.
    const row = { name: line, merchant: line, amount: -5, rawType: '', rawCategory: '', rawGroup: '' }
    namePayees([row])
    equal(row.merchant, payee, line)
  }
})

test('a short file names its payees as the long one before it did', () => {
  const shops = [
    'BELLA PIZZA',
    'CORNER BOOKS',
    'IRON GYM',
    'BLUE CAFE',
    'GREEN MARKET',
    'RED SHOES',
    'OLD TOWN BAR',
  ]
  // The index is the second digit of the day, so a list may hold ten names at most. Seven shops
  // give 2026-06-10 to 2026-06-16 and -5.50 to -11.50.
  const file = (month: string, names: string[]) =>
    [
      'Date,Description,Amount',
      ...names.map((name, day) => `2026-${month}-1${day},${name} DUBAI ARE,-${day + 5}.50`),
    ].join('\n')
  // Dates compare as text: '2026-07-10' sorts after its own prefix '2026-07' and '2026-06-16'
  // before it, so June's rows stay out.
  const payees = () =>
    ledgerDb().prepare("SELECT merchant FROM transactions WHERE date > '2026-07' ORDER BY id").pluck().all()
  importCsv('card.csv', file('06', shops), 'Card')
  const next = file('07', shops.slice(2, 4))
  // The preview has to come before the import of the same file, while the ledger holds June alone.
  deepEqual(
    analyzeCsv(next, 'card.csv').preview.map(({ merchant }) => merchant),
    ['IRON GYM', 'BLUE CAFE'],
  )
  importCsv('card.csv', next, 'Card')
  deepEqual(payees(), ['IRON GYM', 'BLUE CAFE'])
})
