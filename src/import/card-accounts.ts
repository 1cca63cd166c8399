import { listAccounts } from '../budget/ledger/accounts.ts'
import { saysOneOf } from '../budget/names/bank-words.ts'
import { merchantIdentity } from '../budget/names/merchant-identity.ts'
import type { RowMeaning } from '../budget/names/row-meaning.ts'
import { isRewardCredit } from '../categories/reward-credits.ts'
import type { BankTable } from './bank-table.ts'
import type { ImportOptions, ImportRow } from './import-records.ts'
import { isRefund, isThankedPayment, meaningOfRow } from './row-meanings.ts'
import { wordsOf } from './row-words.ts'
import { eachRowHasCard, isCardName, isNameOfOtherAccount, namesCreditCard } from './table/card-names.ts'
import { filledCells, sampleRows } from './table/column-cells.ts'
import { isCalledPurchase, namesOnlyBank } from './table/said-in-row.ts'
import { balanceColumn } from './table/spare-columns.ts'
import { namesQuantity } from './table/summary-lines.ts'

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
  const holdsBalances =
    filledCells(sampleRows(table.rows), balanceColumn(headers, analysis.mapping)).length > 0
  const ofSecurities = namesQuantity(headers)
  return new Set([...accounts].filter(([name, ofAccount]) => isCard(name, ofAccount)).map(([name]) => name))

  function isCard(name: string, ofAccount: readonly ImportRow[]): boolean {
    const kind = kinds.get(name) ?? 'unknown'
    if (stated.has(name)) return true
    // An earlier file may have made it a card by mistake.
    if (ofAccount.some(isWages)) return false
    if (kind === 'credit' || isCardFile) return true
    if (kind !== 'unknown') return false
    if (ofAccount.some((row) => isThankedPayment(row) || isCalledOfCard(row))) return true
    if (holdsBalances || isNameOfOtherAccount(`${options.fileTitle ?? ''} ${name}`)) return false
    if (isCardName(name) || (analysis.cardNamed && accounts.size === 1)) return true
    return !ofSecurities && listsPurchases(ofAccount, eachRowHasCard(headers, table.rows))
  }
}

function isWages(row: ImportRow): boolean {
  return row.amount > 0 && (row.type === 'income' || wages.has(meaningOfRow(row, false)))
}

const wages: ReadonlySet<RowMeaning | null> = new Set(['wages', 'pension', 'benefit'])

/** Whether the bank itself files a row as one of a credit card: an account only pays the bill of one. */
function isCalledOfCard(row: ImportRow): boolean {
  const labels = [row.rawType, row.rawCategory]
  const isPurchase = isCalledPurchase(labels) && !saysOneOf(labels, ['card-bill'])
  return labels.some(namesCreditCard) && (row.amount > 0 || isPurchase)
}

/** How only an account pays. */
const waysOfAccounts: ReadonlySet<RowMeaning | null> = new Set([
  ...(['transfer', 'debit-order', 'own-account', 'savings', 'investment', 'loan', 'rent'] as const),
  ...(['card-bill', 'cash'] as const),
])

/**
 * Whether an account did nothing but buy: what came in was given back by a shop, or pays for it all and names nobody. An
 * account is paid into by people.
 */
function listsPurchases(rows: readonly ImportRow[], haveCard: boolean): boolean {
  const [bought, credits] = [rows.filter(({ amount }) => amount < 0), rows.filter(({ amount }) => amount > 0)]
  const shops = Map.groupBy(bought, payeeOf)
  const isBack = (row: ImportRow) =>
    isRefund(row) ||
    isRewardCredit(wordsOf(row), row.amount) ||
    shops.get(payeeOf(row))?.some(({ date, amount }) => date <= row.date && -amount >= row.amount) === true
  const payments = credits.filter((row) => !isBack(row))
  const isOfAccount = (row: ImportRow) => waysOfAccounts.has(meaningOfRow(row, false))
  if (credits.length === 0 || !payments.every(isNamelessPayment) || bought.some(isOfAccount)) return false
  if (payments.length === 0) return haveCard || shops.size >= manyShops
  const areCalledSo = bought.some((row) => isCalledPurchase([row.rawType, row.rawCategory]))
  return areCalledSo || (shops.size >= fewestShops && credits.length < bought.length)
}

// With fewer, it can be an account that is hardly used. One that pays as often as the other also pays a bill.
const fewestShops = 3
const manyShops = 10

function isNamelessPayment(row: ImportRow): boolean {
  return meaningOfRow(row, true) === 'card-thanks' && namesOnlyBank(wordsOf(row))
}

function payeeOf({ name, merchant, entity }: ImportRow): string {
  return merchantIdentity(name, merchant, entity).key ?? merchant
}
