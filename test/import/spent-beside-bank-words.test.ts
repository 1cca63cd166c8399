/*
 * Checks whether imported rows become spending, income or a transfer when words of banks stand in
 * or beside their names. The helper sets the region, imports a small file and returns the type of
 * each row by its name, which the tests compare with what they expect. The region comes first
 * because the words are those of its language.
 */
import { deepEqual } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { ledgerDb } from '../../src/budget/ledger/ledger-file.ts'
import { setCurrentRegion } from '../../src/budget/money/regions.ts'
import { importCsv } from '../../src/import/write.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'

openFreshLedger()
beforeEach(emptyLedger)

/**
 * The result is keyed by name, so the names in one file must differ, and the ledger must have been
 * emptied, or rows of an earlier file would be among the answers.
 */
function typesOf(region: string, text: string): Record<string, string> {
  setCurrentRegion(region)
  importCsv('account.csv', text, 'Everyday')
  const rows = ledgerDb().prepare<[], { name: string; type: string }>('SELECT name, type FROM transactions')
  return Object.fromEntries(rows.all().map(({ name, type }) => [name, type]))
}

test('a purchase stays in the month, whatever words of banks stand beside its name or in it', () => {
  // The word stands either in the column for the kind, as "Uttag" does, or in the name itself, as
  // in "Savings Mart". Neither may turn the purchase into a transfer, which would take it out of
  // the spending of the month.
  for (const [region, type, names] of [
    ['DE', 'Kreditkarte 4417', ['Frische Theke Nord', 'Depot Möbel', 'Erika Sparer']],
    ['DE', 'Bargeld', ['Frische Theke Nord', 'Cafe Uhu']],
    ['GB', 'Credit Card', ['Thomas Savings', 'Transfer Bikes', 'The Vault Bar']],
    ['GB', 'Card Payment', ['ATM Grill', 'Round Up Ranch', 'Savings Mart']],
    ['US', 'Transfer', ['John Savings', 'Sam', 'H&X']],
    ['FR', 'Carte', ['Le Retrait', 'Cafe Epargne', 'Librairie Le Livret']],
    ['IT', 'Bancomat', ['Cartoleria Bianchi', 'Bar Prelievo']],
    ['SE', 'Uttag', ['Norra Deli', 'Anna Berg']],
    ['JP', 'お引出し', ['ニュー喫茶キタ', 'ヤマダハナコ']],
  ] as const) {
    emptyLedger()
    // The place in the list gives the day and the amount, so the first name is 10 June with -8.50
    // and the second 11 June with -9.50.
    const rows = names.map((name, day) => `2026-06-1${day},${name},${type},-${day + 8}.50`)
    deepEqual(
      typesOf(region, `Date,Description,Type,Amount\n${rows.join('\n')}`),
      Object.fromEntries(names.map((name) => [name, 'expense'])),
      `${region} ${type}`,
    )
  }
})

test('"card payment" before many names says how one paid, and before few it is the bill', () => {
  const shops = ['LIBRERIA RIO', 'BAR SOL', 'PANADERIA NORTE', 'FLORES ANA', 'CINE LUZ'].map(
    (name) => `PAGO TARJETA ${name}`,
  )
  const bills = ['PAGO TARJETA BBVA', 'PAGO TARJETA CREDITO 4417']
  // All seven lines go into one file with the same amount, so the sign and the size cannot help.
  // What follows the shared words has to decide: five shops, or a bank and a card number.
  const lines = [...shops, ...bills].map((name, day) => `2026-05-1${day},${name},-45.20`)
  const types = typesOf('ES', ['Fecha,Concepto,Importe', ...lines].join('\n'))
  deepEqual(
    types,
    Object.fromEntries([
      ...shops.map((name) => [name, 'expense']),
      ...bills.map((name) => [name, 'transfer']),
    ]),
  )
})

test('a transfer in a list of kinds can be wages, and money for a friend', () => {
  const kinds = typesOf(
    'ES',
    [
      'Fecha,Concepto,Type,Importe',
      '2026-05-03,LIBRERIA RIO,Compra,-45.20',
      '2026-05-05,TALLERES NORTE SL,Transferencia,1850.00',
      '2026-05-11,LUZ DEL SUR,Recibo,-62.20',
      '2026-05-12,ANA LOPEZ,Transferencia,-40.00',
      '2026-05-20,CINTIA RUIZ,Ingreso,30.00',
    ].join('\n'),
  )
  // The same kind gives two answers: 1850.00 coming in from a company is income, and 40.00 going
  // out to a person is an expense. Neither is a move between own accounts.
  deepEqual([kinds['TALLERES NORTE SL'], kinds['ANA LOPEZ']], ['income', 'expense'])
})
