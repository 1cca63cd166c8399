import { listAccounts } from '../budget/ledger/accounts.ts'
import type { BankTable } from './bank-table.ts'
import { isThankedPayment, listsSalesAndPayments } from './card-payments.ts'
import type { ImportOptions, ImportRow } from './import-records.ts'
import { listsOnlyPurchases } from './purchase-lists.ts'
import { wordsOf } from './row-words.ts'
import { wageWords } from './sign-words.ts'
import { isCardName } from './table/card-names.ts'
import { filledCells, sampleRows } from './table/column-cells.ts'
import { balanceColumn } from './table/spare-columns.ts'
import { namesQuantity } from './table/summary-lines.ts'

// Debit cards spend what the account behind them holds.
const accountNames = /debit|prepaid|che(?:ck|qu)ing|savings|current account|giro/i

/** Those of the accounts that the rows of a file name which are credit cards: by the ledger, or by what the file tells. */
export function findCardAccounts(
  { table, headers, analysis }: BankTable,
  rows: readonly ImportRow[],
  defaultAccount: string,
  options: ImportOptions,
): ReadonlySet<string> {
  const kinds = new Map(listAccounts().map(({ name, kind }) => [name, kind]))
  const stated = new Set(options.cardAccounts?.map((name) => name || defaultAccount))
  const accounts = Map.groupBy(rows, ({ account }) => account)
  // Some programs export all accounts of a person with the signs of a card.
  const isOfProgram = analysis.format === 'copilot' || (accounts.size > 1 && rows.some(isWages))
  const isCardFile = analysis.cardSigned && !isOfProgram
  const balances = filledCells(sampleRows(table.rows), balanceColumn(headers, analysis.mapping))
  const holdsBalances = balances.length > 0
  const ofSecurities = namesQuantity(headers)
  return new Set([...accounts].filter(([name, ofAccount]) => isCard(name, ofAccount)).map(([name]) => name))

  function isCard(name: string, ofAccount: readonly ImportRow[]): boolean {
    const kind = kinds.get(name) ?? 'unknown'
    if (stated.has(name)) return true
    // An earlier file may have made it a card by mistake.
    if (ofAccount.some(isWages)) return false
    if (kind === 'credit') return true
    if (isCardFile) return true
    if (kind !== 'unknown') return false
    if (ofAccount.some(isThankedPayment)) return true
    const isNamed = isCardName(name) || (analysis.cardNamed && accounts.size === 1)
    const isOfAccount = holdsBalances || accountNames.test(`${options.fileTitle ?? ''} ${name}`)
    if (isOfAccount) return false
    return isNamed || listsSalesAndPayments(ofAccount) || (!ofSecurities && listsOnlyPurchases(ofAccount))
  }
}

function isWages(row: ImportRow): boolean {
  return row.amount > 0 && (row.type === 'income' || wageWords.test(wordsOf(row)))
}
