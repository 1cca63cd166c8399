import { isBonus, isPay, isSalary, isSideIncome, isTaxRefund } from '../figures/kinds-of-income.ts'
import { type LedgerRow, ledgerRows } from '../figures/ledger-rows.ts'
import { mayBeSpending } from '../figures/spending.ts'
import { accountsOfKind } from '../ledger/accounts.ts'
import { keptForLedger } from '../ledger/kept-answers.ts'
import { merchantText } from '../names/display-name.ts'
import { rowMeaning } from '../names/row-meaning.ts'
import { isFee, isInterest } from './merchant-rows.ts'
import type { RowTest } from './row-choice.ts'
import { isMoneyIn, type RowsOfKind, type Worksheet } from './worksheet.ts'

/** The rows of the kind that a worksheet asks for, whichever way their money went. */
export function rowsOfKind(rows: RowsOfKind, worksheet: Worksheet): RowTest {
  // On the card itself a payment is what came in; else it is what left the account that paid.
  if (rows === 'card payments') return namesAccount(worksheet) ? isCardPayment : isPaidToCard()
  return rows === 'savings' ? isSavingsMove(isMoneyIn(worksheet)) : kinds[rows]
}

/** Whether rows of a kind can be moves between the person's own accounts, which no other figure reads. */
export function holdsOwnMoves({ rows }: Pick<Worksheet, 'rows'>): boolean {
  return rows === 'cash' || rows === 'card payments' || rows === 'savings'
}

const kinds: Readonly<Record<Exclude<RowsOfKind, 'card payments' | 'savings'>, RowTest>> = {
  refunds: isRefund,
  'tax refunds': isTaxRefund,
  fees: isFee,
  interest: isInterest,
  pay: isPay,
  salary: isSalary,
  bonus: isBonus,
  'side income': isSideIncome,
  cash: isCashTaken,
  'loan payments': ({ category }) => category?.kind === 'debt',
}

/** Cash from a machine waits under Other, until the person files it by what it bought. */
function isCashTaken(row: LedgerRow): boolean {
  if (row.category?.name === 'Withdrawal') return true
  return row.amount < 0 && rowMeaning([merchantText(row), row.name], row.amount) === 'cash'
}

/** Money back on a purchase. */
export function isRefund(row: LedgerRow): boolean {
  return row.amount > 0 && row.type === 'expense' && mayBeSpending(row)
}

function isCardPayment({ category }: LedgerRow): boolean {
  return category?.kind === 'cardPayment'
}

function namesAccount({ scope, account, among, accountKind }: Worksheet): boolean {
  return (
    scope.kind === 'account' ||
    account !== undefined ||
    among?.kind === 'account' ||
    accountKind !== undefined
  )
}

/** Each payment once: on the card only where the account that paid is not in the ledger. */
function isPaidToCard(): RowTest {
  const paidFromLedger = cardsPaidFromLedger()
  return (row) => isCardPayment(row) && (row.amount < 0 || !paidFromLedger.has(row.account))
}

const cardsPaidFromLedger = keptForLedger(
  () =>
    new Set(
      ledgerRows()
        .filter((row) => row.amount > 0 && row.transfer_group_id !== null && isCardPayment(row))
        .map(({ account }) => account),
    ),
)

/** What was put into the savings, or taken out of them again. */
function isSavingsMove(isIn: boolean): RowTest {
  const savings = accountsOfKind('savings')
  return ({ amount, account, is_internal, category }) =>
    amount > 0 === isIn && savings.has(account) && (is_internal === 1 || category?.kind === 'transfer')
}
