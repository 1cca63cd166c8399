import { deepEqual } from 'node:assert/strict'
import { readFileSync } from 'node:fs'
import { afterEach, test } from 'node:test'
import { setCurrentRegion } from '../../../src/budget/money/regions.ts'
import { analyseTable } from '../../../src/import/table/analyse-table.ts'
import { readTable } from '../../../src/import/table/read-table.ts'
import { readTableRows } from '../../../src/import/table-rows.ts'

afterEach(() => setCurrentRegion('US'))

// Above each file: what it shows, the country of the ledger, and the rows, the sum, the first and the last day that it
// must yield, then its accounts where it names them, then after a colon the names.
const files = readFileSync(new URL('bank-files.txt', import.meta.url), 'utf8')
  .trimEnd()
  .split(/\n\n(?=.* \| [A-Z]{2} \| )/)

for (const file of files) {
  const end = file.indexOf('\n')
  const [what, region, expected] = file.slice(0, end).split(' | ')
  test(what, () => {
    setCurrentRegion(region)
    const table = readTable(file.slice(end + 1))
    const analysis = analyseTable(table.rows[0], table.rows, {}, table.headerless, table.heading)
    const rows = readTableRows(table, analysis, 'Account').usable.map(({ row }) => row)

    const [figures, names] = expected.split(' : ')
    const [count, sum, first, last, accounts = 'Account'] = figures.split(' ')
    const days = rows.map(({ date }) => date).sort()
    const total = rows.reduce((all, { amount }) => all + amount, 0)
    deepEqual(
      [rows.length, total.toFixed(2), days[0], days.at(-1)],
      [Number(count), Number(sum).toFixed(2), first, last],
    )
    deepEqual([...new Set(rows.map(({ account }) => account))].sort(), accounts.split(','))
    if (names) deepEqual([...new Set(rows.map(({ name }) => name))], names.split(';'))
  })
}
