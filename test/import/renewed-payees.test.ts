/*
 * Renews the payees of a ledger made by an older program and checks that the person's own work on
 * its rows survives. The ledger is built once from a SQL dump and then shared, so the tests depend
 * on their order: the first makes a renewal fail, the second lets the start-up do it, the third
 * imports the files of June again and then those of July, and the last changes the rules that came
 * out of it. The rows read before the first test are the measure for the later ones.
 */
import { deepEqual, equal, notEqual, throws } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { test } from 'node:test'
import Database from 'better-sqlite3'
import { ledgerDb, openLedger } from '../../src/budget/ledger/ledger-file.ts'
import { getTransaction } from '../../src/budget/ledger/row-operations.ts'
import type { TransactionRow } from '../../src/budget/ledger/transaction-row.ts'
import { recentFilings } from '../../src/categories/filings.ts'
import { categorizeMany } from '../../src/categories/refiling.ts'
import { createRule } from '../../src/categories/rule-saving.ts'
import { rules } from '../../src/categories/rules.ts'
import { renewPayees } from '../../src/import/renewed-payees.ts'
import { importCsv } from '../../src/import/write.ts'
import { runStartupMaintenance } from '../../src/main/start-up-repairs.ts'
import { setInterfaceLanguage } from '../../src/state/language.ts'
import { temporaryFolder } from '../temporary-folder.ts'

/** What the ledger in `ledger-before-payees.sql` was made from, in June, and the same a month later. */
const files = (month: string, name: string, cents: number) => ({
  corriente: `Fecha;Concepto;Importe
03/${month}/2026;COMPRA TARJETA CARREFOUR 4711;-54,2${cents}
05/${month}/2026;COMPRA TARJETA PANADERIA SOL 0312;-4,1${cents}
06/${month}/2026;RECIBO ENERGIA SUR REF 00${cents}23;-61,0${cents}
08/${month}/2026;BIZUM ENVIADO ANA LOPEZ;-20,0${cents}
10/${month}/2026;COMPRA TARJETA GIMNASIO NORTE 2201;-35,0${cents}
12/${month}/2026;COMPRA TARJETA CARREFOUR 4711;-23,7${cents}
15/${month}/2026;TRASPASO A CUENTA AHORRO;-200,00
20/${month}/2026;COMPRA TARJETA LIBRERIA RIO 8812;-18,9${cents}
22/${month}/2026;COMPRA TARJETA KIOSCO LUNA 5120;-2,5${cents}
28/${month}/2026;NOMINA ACME IBERIA SL;1850,0${cents}
`,
  ahorro: `Fecha;Concepto;Importe
15/${month}/2026;TRASPASO DE CUENTA CORRIENTE;200,00
30/${month}/2026;INTERESES;1,25
`,
  compras: `Fecha;Comercio;Concepto;Importe
04/${month}/2026;TELECOM NORTE SA;Factura ${name};-39,9${cents}
09/${month}/2026;MERCADO CENTRAL SL;Pedido ${name} A${cents}1;-41,1${cents}
17/${month}/2026;TALLER RUIZ SL;Reparacion ${name};-120,0${cents}
`,
})

/**
 * Sorted by id, so that two readings can be compared place by place and rows added later stand at
 * the end.
 */
const readRows = () => ledgerDb().prepare<[], TransactionRow>('SELECT * FROM transactions ORDER BY id').all()
/**
 * Gives the number of new rows for each file, in the order of the keys: corriente, ahorro,
 * compras. The name of the account is also passed as the offered one, as if the person had
 * accepted what the window proposed.
 */
const importFiles = (texts: Record<string, string>) =>
  Object.entries(texts).map(
    ([account, text]) => importCsv(`${account}.csv`, text, account, { offeredAccount: account }).inserted,
  )

setInterfaceLanguage('en')
const folder = temporaryFolder()
/**
 * The dump has to be in the file before openLedger runs, so that the program finds an existing
 * ledger in the folder and does not begin with an empty one. The connection is closed first, which
 * leaves the file to the program alone.
 */
const older = new Database(path.join(folder, 'orvel-local.sqlite'))
older.exec(fs.readFileSync(path.join(import.meta.dirname, 'ledger-before-payees.sql'), 'utf8'))
older.close()
openLedger(folder)
/**
 * Read before any renewal. The third test also uses its length to find the rows that July added.
 */
const before = readRows()

test('a renewal that fails leaves the ledger as it was, and the next start does it', () => {
  // The trigger stops the update of row 10, when rows before it may already have been written.
  // That the whole ledger is unchanged afterwards shows that the renewal is undone as one piece,
  // rules included.
  ledgerDb().exec(`CREATE TEMP TRIGGER fail BEFORE UPDATE OF merchant_raw ON main.transactions WHEN old.id = 10
    BEGIN SELECT raise(ABORT, 'stopped in the middle'); END`)
  const rulesBefore = rules()
  throws(renewPayees, /stopped in the middle/)
  deepEqual(readRows(), before)
  deepEqual(rules(), rulesBefore)
  // Without this the start-up in the next test would fail at row 10 as well.
  ledgerDb().exec('DROP TRIGGER temp.fail')
})

test('rows from files get the payees of today, and keep all that a person made of them', () => {
  runStartupMaintenance()
  const after = readRows()
  // Laid over both readings, these nulls take the four naming columns out of the comparison, so a
  // change in any other column, such as the category, fails the test.
  const naming = { merchant: null, merchant_raw: null, merchant_key: null, key_source: null }
  deepEqual(
    after.map((row) => ({ ...row, ...naming })),
    before.map((row) => ({ ...row, ...naming })),
  )
  deepEqual(Object.fromEntries(after.map(({ id, merchant }) => [id, merchant])), {
    1: 'CARREFOUR',
    2: 'El pan',
    3: 'ENERGIA SUR',
    4: 'Ana',
    5: 'GIMNASIO NORTE 2201',
    6: 'CARREFOUR',
    7: 'CUENTA AHORRO',
    8: 'LIBRERIA RIO 8812',
    9: 'KIOSCO LUNA 5120',
    10: 'ACME IBERIA',
    11: 'CUENTA CORRIENTE',
    12: 'INTERESES',
    13: 'TELECOM NORTE',
    14: 'La plaza',
    15: 'TALLER RUIZ',
    // The parts of a split, a row by hand and one from bank sync.
    16: 'LIBRERIA RIO 8812',
    17: 'LIBRERIA RIO 8812',
    18: 'COMPRA TARJETA MERCADILLO',
    19: 'Cine Luna',
  })
  // SQLite counts here all rows written by this connection, even when an update puts back the
  // value that was there. An equal count therefore means that a second renewal writes nothing, not
  // merely that it ends with the same result.
  const changes = () => ledgerDb().prepare('SELECT total_changes()').pluck().get()
  const count = changes()
  renewPayees()
  equal(changes(), count)
})

test('the files of before add nothing, and the next ones are filed as the person filed these', () => {
  deepEqual(importFiles(files('06', 'junio', 0)), [0, 0, 0])
  // Rules of the first versions hold patterns for the texts of banks.
  ledgerDb()
    .prepare(
      "INSERT INTO rules (rule_name, merchant_pattern, category_id, add_tags) VALUES ('', 'norte sa$', ?, 'old')",
    )
    .run(getTransaction(13)!.category_id)
  // The cents are 5 in place of 0 and the month is another, so these are new rows: -54,20 on 3
  // June becomes -54,25 on 3 July.
  deepEqual(importFiles(files('07', 'julio', 5)), [10, 2, 3])
  const next = readRows().slice(before.length)
  const told = ({ merchant, category_id, is_deleted }: TransactionRow) =>
    // A hidden row was never filed.
    [merchant, is_deleted || category_id, is_deleted]
  // These rows are the single ones on their day within a month, so the date is enough to find
  // their repetition: row 1 of 3 June is looked up as 3 July. The two halves of the move on the
  // 15th share a day and are left out.
  for (const id of [1, 2, 3, 5, 6, 9, 13, 14, 15]) {
    const row = getTransaction(id)!
    const repeated = next.find(({ date }) => date === row.date.replace('-06-', '-07-'))!
    deepEqual(told(repeated), told(row), row.name)
  }
  // The pattern ends with "sa", which the renewed payee TELECOM NORTE no longer has. The tag can
  // come only from a match with the text of the bank, and of the rows of July one ends that way.
  equal(next.filter(({ tags }) => tags === 'old').length, 1)
})

test('a rule that follows its merchant stays the one rule for it', () => {
  const carrefour = () => rules().filter(({ label }) => /carrefour/i.test(label))
  const [learned] = carrefour()
  deepEqual(recentFilings('carrefour'), [learned.category_id])
  const clothing = getTransaction(17)!.category_id!
  // Makes sure that the category really changes below; with equal ones the check of the rule would
  // pass without any work done.
  notEqual(learned.category_id, clothing)
  // Both rows of the merchant are filed anew, one call after the other. The rule must keep its id
  // and take the new category, where a second rule for the same merchant would make the list
  // longer.
  for (const id of [1, 6]) categorizeMany([{ id, categoryId: clothing }], true)
  deepEqual(
    carrefour().map(({ id, category_id }) => [id, category_id]),
    [[learned.id, clothing]],
  )
  // Row 2 was called "El pan" through a rule. A new name given from that row has to replace the
  // old rule, or two rules would name one merchant differently.
  createRule({ fromTransaction: 2, renameMerchantTo: 'La panaderia' })
  equal(rules().filter(({ rename_merchant_to: name }) => name === 'El pan').length, 0)
})
