import { namesCashTaken } from '../budget/names/cash-words.ts'
import { taxonomyParentOf } from '../budget/names/taxonomy.ts'
import { classifyByKeywords } from '../categories/keywords.ts'
import { isRewardCredit } from '../categories/reward-credits.ts'
import type { ImportRow } from './import-records.ts'
import { isRefund } from './row-meanings.ts'
import { longestText, wordsOf } from './row-words.ts'
import { isNamelessPayment } from './table/bank-thanks.ts'
import { wordPattern } from './table/word-pattern.ts'

/**
 * Whether an account did nothing but buy in shops: what came in was given back by one of them, or pays for it all and
 * names nobody. An account that is paid into by people, or pays its bills, is no card.
 */
export function listsOnlyPurchases(rows: readonly ImportRow[]): boolean {
  const [bought, credits] = [rows.filter(({ amount }) => amount < 0), rows.filter(({ amount }) => amount > 0)]
  if (credits.length === 0 || credits.length >= bought.length || bought.some(isOfAccount)) return false
  const shops = Map.groupBy(bought, payeeOf)
  const isReturned = (row: ImportRow) =>
    shops.get(payeeOf(row))?.some(({ date, amount }) => date <= row.date && -amount >= row.amount)
  return shops.size >= fewestShops && credits.every((row) => isOfCard(row) || isReturned(row))
}

/** Whether money came in as only a card takes it. */
function isOfCard(row: ImportRow): boolean {
  const text = wordsOf(row)
  return isNamelessPayment(text) || isRefund(row) || isRewardCredit(text, row.amount)
}

// With fewer, it can be an account that is hardly used.
const fewestShops = 3

function payeeOf(row: ImportRow): string {
  return wordsOf(row).slice(0, longestText).replace(/\d+/g, '')
}

function isOfAccount(row: ImportRow): boolean {
  const text = wordsOf(row).slice(0, longestText)
  if (waysOfAccounts.test(`${row.rawType} ${text}`) || namesCashTaken(text, row.rawType)) return true
  const name = classifyByKeywords(text, row.amount)
  return name === 'Rent/Mortgage' || groupsOfAccounts.has(taxonomyParentOf(name) ?? name)
}

const groupsOfAccounts = new Set(['Transfers', 'Debt Payments', 'Investments'])

/** How only an account pays. */
const waysOfAccounts = wordPattern([
  ...['direct debit', 'dd', 'standing order', 'check', 'cheque', 'ach', 'eft', 'zelle', 'transfer', 'upi'],
  ...['dauerauftrag', 'lastschrift', 'überweisung', 'uberweisung', 'prelevement', 'prélèvement', 'virement'],
  ...['domiciliacion', 'domiciliación', 'transferencia', 'transferência', 'boleto', 'pix', 'bonifico'],
  ...['incasso', 'autogiro', 'przelew', '振込', '口座振替'],
])
