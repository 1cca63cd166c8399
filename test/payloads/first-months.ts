import fs from 'node:fs'
import path from 'node:path'
import { ledgerMethods } from '../../src/main/ledger-methods.ts'
import { readDroppedFile } from '../../src/main/picked-files.ts'
import { noChoices, readingOptions } from '../../src/window/screens/import/file-facts.ts'

// A household's first months: its statements lie in `first-months/`, one folder for each country.

/** The paths of a country's statements, by name. */
export function statementsOf(country: string): string[] {
  const folder = path.join(import.meta.dirname, 'first-months', country)
  return fs
    .readdirSync(folder)
    .sort()
    .map((name) => path.join(folder, name))
}

/** Drops a file on the window and takes what it offers; `name` is what the file is called where it is no other. */
export async function dropStatement(file: string, name = path.basename(file)) {
  const opened = await readDroppedFile(name, fs.readFileSync(file, 'base64'))
  if (opened.refused !== undefined) throw new Error(`${name} is refused: ${opened.message ?? opened.refused}`)
  const options = readingOptions(opened, noChoices)
  const { account, cardSigned } = ledgerMethods.analyzeCsv(opened.text, name, options)
  return ledgerMethods.importCsv(name, opened.text, account, {
    ...options,
    cardSigned: options.cardSigned ?? cardSigned,
    offeredAccount: account,
    skipFeedOverlap: true,
  })
}

/**
 * Files what waits for review, one row after the other, as its person knows it: by the first of `answers` whose words
 * the bank's text holds. Gives the texts to which there is no answer.
 */
export function fileWaiting(answers: Readonly<Record<string, string>>): string[] {
  const categories = new Map(ledgerMethods.flatCategories().map(({ name, id }) => [name, id]))
  const { transactions } = ledgerMethods.transactions({ needsReview: true, limit: 10_000 })
  return transactions.flatMap(({ id, name }) => {
    const known = Object.keys(answers).find((words) => name.toLowerCase().includes(words.toLowerCase()))
    if (known === undefined) return name
    ledgerMethods.editTransaction(id, { categoryId: categories.get(answers[known])! })
    return []
  })
}

/** What the screens say of a month. Groups without spending are left out. */
export function shownMonth(month: string) {
  const { summary, totals, refunded, groups } = ledgerMethods.overview(month)
  const { savingsRate, internal } = ledgerMethods.analysis(month, 1)
  return {
    spent: summary.totals.spent,
    income: totals.income,
    moneyOut: totals.expenses,
    refunded,
    savingsRate: savingsRate.rate,
    groups: Object.fromEntries(groups.flatMap(({ name, spent }) => (spent > 0 ? [[name, spent]] : []))),
    transactions: ledgerMethods.transactions({ month }).total,
    /** Moves between one's own accounts. */
    internal,
  }
}

/** How many transactions each account holds. */
export function rowsOfAccounts(): Record<string, number> {
  return Object.fromEntries(
    ledgerMethods.accountNames().map((account) => [account, ledgerMethods.transactions({ account }).total]),
  )
}
