import { isAccountNumber } from '../../budget/names/account-numbers.ts'
import { phrasesOfLine } from '../../budget/names/bank-words.ts'
import { headerSays } from '../../budget/names/header-meanings.ts'
import { isCardName } from './card-names.ts'
import { isAmount } from './cell-amounts.ts'
import { isDateLike } from './cell-dates.ts'
import { mostly } from './column-cells.ts'
import { scoreHeader } from './header-scores.ts'
import { isPurchaseRow } from './said-in-row.ts'
import type { ImportField } from './table-records.ts'

/** A column with the cells that hold something. */
export type Column = { header: string; col: number; cells: readonly string[] }

/** What the clues know of the table around a column. */
export type TableValues = {
  columns: readonly Column[]
  /** The rows up to the first one without a date. */
  head: readonly string[][]
  /** How many rows have a date. */
  transactions: number
  /** The account numbers that stand above the table. */
  ownAccounts: readonly string[]
  hasDates: boolean
  hasAmounts: boolean
}

/** Something that the values of a column say against some fields. */
export type Clue = {
  against: readonly ImportField[]
  because: string
  holds(column: Column, table: TableValues): boolean
}

// Hardly anybody has more accounts in one file.
const mostOwnAccounts = 6
// All those of a household, in the export of another program.
const mostNamedAccounts = 20

/** What tells that a column does not name the person's own account of each row. Most often it is that of the other side. */
export const accountClues: readonly Clue[] = [
  clue('holds dates or money', ({ cells }) => mostly(cells, 0.5, isDateOrMoney)),
  clue('never has the number that stands above the table', ({ cells }, { ownAccounts }) => {
    const isNumbered = cells.some(isNumberOfAccount) || cells.every(isMark)
    return ownAccounts.length > 0 && isNumbered && !cells.some((cell) => isAmongAccounts(cell, ownAccounts))
  }),
  clue('has numbers in some rows, and in the others a mark for none', ({ cells }) => {
    const numbers = cells.filter(isNumberOfAccount)
    return new Set(numbers).size > 1 && numbers.length < cells.length && cells.every(isNumberOrMark)
  }),
  clue('has more numbers than a person has accounts', ({ cells }) => {
    const different = new Set(cells).size
    const isMany = different > mostOwnAccounts || (different > 2 && different > cells.length / 2)
    return isMany && mostly(cells, 0.5, isNumberOfAccount)
  }),
  clue('names whom each row paid', isAccountOfPayees),
  clue('has numbers behind the names of the other side', ({ col, cells }, { columns }) => {
    const before = columns[col - 1]?.header ?? ''
    // "Name / Description" stands beside any account.
    const isName =
      scoreHeader(before, 'merchant') > 2000 ||
      (headerSays(before, 'payee') && !headerSays(before, 'description'))
    return isName && mostly(cells, 0.5, isNumberOrMark)
  }),
  clue('tells rows apart', (column, { transactions }) => !groupsRows(column, transactions)),
]

function clue(because: string, holds: Clue['holds']): Clue {
  return { against: ['account'], because, holds }
}

/** Whether "Account" means the other side of each row: shops, or more people than one has accounts. */
export function isAccountOfPayees({ header, cells }: Pick<Column, 'header' | 'cells'>): boolean {
  const names = [...new Set(cells)]
  const areMany = names.length > Math.min(cells.length / 2, mostNamedAccounts) && names.length > 1
  if (!areMany || scoreHeader(header, 'account') <= 0 || mostly(names, 0.5, isCalledAccount)) return false
  return names.length > mostOwnAccounts || mostly(names, 0.5, (name) => isPurchaseRow([name]))
}

/** Whether a name is that of an account or a card, as "Savings", "Visa Gold" and "Joint account" are. */
function isCalledAccount(name: string): boolean {
  const lines = ['h-account', 'h-card', 'credit-card', 'savings']
  return (
    isNumberOfAccount(name) || isCardName(name) || lines.some((line) => phrasesOfLine(line, name).length > 0)
  )
}

function isDateOrMoney(cell: string): boolean {
  if (isDateLike(cell)) return true
  return /^[-−+(]|[-−)]$|[.,]\d+\D*$/.test(cell) && isAmount(cell) && !isAccountNumber(cell)
}

function isNumberOfAccount(cell: string): boolean {
  return isAccountNumber(cell) || /^\d[\d\s/.-]{4,}$/.test(cell)
}

/** Whether a cell is too short to name an account, as "0", "n/a" and "DE" are. */
function isMark(cell: string): boolean {
  return compact(cell).length < 4
}

function isNumberOrMark(cell: string): boolean {
  return isNumberOfAccount(cell) || isMark(cell)
}

/** Whether a cell has one of these numbers. An IBAN holds the number that the bank has for the account. */
function isAmongAccounts(cell: string, accounts: readonly string[]): boolean {
  const number = compact(cell)
  return number.length > 2 && accounts.some((own) => own.includes(number) || number.endsWith(own))
}

function compact(cell: string): string {
  return cell.replace(/[^\p{L}\d]+/gu, '')
}

/**
 * Whether a column can name the accounts of its rows. Under a header that says more than that, such as "Bank account
 * details", each row must have one, and no name of its own.
 */
function groupsRows({ header, cells }: Column, rowCount: number): boolean {
  if (scoreHeader(header, 'account') > 2000) return true
  const different = new Set(cells).size
  const isGrouped = different === 1 || different <= rowCount / 2
  return cells.length >= rowCount && (isGrouped || cells.every(isNumberOfAccount))
}
