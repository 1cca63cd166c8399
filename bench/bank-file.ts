import fs from 'node:fs'
import path from 'node:path'
import Database from 'better-sqlite3'
import { categoryIdsByName } from '../src/budget/ledger/category-list.ts'
import { wipeLedger } from '../src/budget/ledger/start-fresh.ts'
import { createRule } from '../src/categories/rule-saving.ts'
import { analyzeCsv } from '../src/import/preview.ts'
import { splitCsv } from '../src/import/table/split-csv.ts'
import { importCsv } from '../src/import/write.ts'
import { madeUpStatement, shopName } from './made-up-statement.ts'
import type { Measured } from './measuring.ts'

/** A bank's file of `count` rows on its way into an empty ledger that has a few rules. */
export function bankFileImport(count: number, folder: string): Measured {
  const text = madeUpStatement(count)
  return {
    name: 'preview and import of a bank file',
    // The bare work waits for the disk for a third of its time, which does not count here.
    limit: 16,
    before() {
      wipeLedger()
      const categoryId = categoryIdsByName().get('Gifts')
      for (let shop = 0; shop < 100; shop++) createRule({ merchantName: shopName(shop), categoryId })
      createRule({ descriptionContains: 'acme payroll', renameMerchantTo: 'Acme' })
    },
    run() {
      analyzeCsv(text, 'Checking')
      importCsv('statement.csv', text, 'Checking')
    },
    bare: () => splitAndInsert(text, path.join(folder, 'bare.sqlite')),
  }
}

/** The least that any import does: the rows, split, in a table without indexes. */
function splitAndInsert(text: string, file: string): void {
  const db = new Database(file)
  db.pragma('journal_mode = WAL')
  db.exec('CREATE TABLE rows (date, description, amount, balance, account, category)')
  const insert = db.prepare('INSERT INTO rows VALUES (?, ?, ?, ?, ?, ?)')
  const [, ...rows] = splitCsv(text)
  db.transaction(() => {
    for (const row of rows) insert.run(row)
  })()
  db.close()
  fs.rmSync(file)
}
