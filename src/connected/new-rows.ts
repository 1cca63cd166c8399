import { roundMoney } from '../budget/money/money-format.ts'
import type { Counterparty, ServerTransaction } from './sync-records.ts'

const columns = [
  ...['Date', 'Description', 'Merchant', 'Amount', 'Account', 'Pending', 'Plaid Entity', 'Source Ref'],
  ...['Plaid Category', 'Plaid Detail'],
]
const entityColumn = columns.indexOf('Plaid Entity')

/**
 * The table in which new transactions go to the import. `names` are the ledger's accounts, by the bank's ids; `loans`
 * those of them that are loans.
 */
export function syncRowsToCsv(
  transactions: readonly ServerTransaction[],
  names: Readonly<Record<string, string>>,
  loans: ReadonlySet<string> = new Set(),
): string {
  const rows = transactions.map((transaction) => {
    const account = accountNameOf(transaction, names) ?? unknownAccount
    const [category, detail] = categoryCodes(transaction, loans.has(account))
    return [
      transaction.date,
      quoteCsvField(transaction.name),
      quoteCsvField(transaction.merchant_name),
      ledgerAmount(transaction).toFixed(2),
      quoteCsvField(account),
      transaction.pending ? 'Yes' : 'No',
      quoteCsvField(merchantEntityKey(transaction)),
      quoteCsvField(transaction.transaction_id),
      quoteCsvField(category),
      quoteCsvField(detail),
    ]
  })
  const hasEntities = transactions.some((transaction) => merchantEntityKey(transaction) !== null)
  return [columns, ...rows]
    .map((row) => row.filter((_, column) => hasEntities || column !== entityColumn).join(','))
    .join('\n')
}

/** What is no purchase on a line of credit, but what the loan itself costs. */
const loanCosts = ['BANK_FEES', 'LOAN_PAYMENTS']

/**
 * The category that the bank's service gives. What a loan costs is counted where it is paid from: as a refund, a payment
 * that the loan received would take that away again, and its interest would count twice. So both are moves.
 */
function categoryCodes(transaction: ServerTransaction, isOnLoan: boolean) {
  const { personal_finance_category: category, personal_finance_category_detailed: detail } = transaction
  const isPaidBack = ledgerAmount(transaction) > 0
  if (!isOnLoan || !(isPaidBack || loanCosts.includes(category ?? ''))) return [category, detail]
  const move = isPaidBack ? 'TRANSFER_IN' : 'TRANSFER_OUT'
  // Of all transfers, those with savings are surely with an account of one's own.
  return [move, `${move}_SAVINGS`]
}

/** Where the rows of an account land that the connection does not know. */
export const unknownAccount = 'Bank'

function quoteCsvField(text: string | null | undefined): string {
  return `"${(text ?? '').replaceAll('"', '""')}"`
}

/** The ledger's account of a transaction, or null when the connection does not know it. */
export function accountNameOf(
  { account_id }: Pick<ServerTransaction, 'account_id'>,
  names: Readonly<Record<string, string>>,
): string | null {
  return Object.hasOwn(names, account_id) ? names[account_id] : null
}

/** The amount as the ledger keeps it: below zero for money out. */
export function ledgerAmount({ amount }: Pick<ServerTransaction, 'amount'>): number {
  return roundMoney(-amount)
}

const trustedLevels = ['VERY_HIGH', 'HIGH']
const trustedTypes = ['merchant', 'income_source', 'financial_institution']

/** The merchant as the bank's service knows it: by its id, else by the name of the surest counterparty. */
export function merchantEntityKey({ merchant_entity_id, counterparties }: ServerTransaction): string | null {
  const entity = merchant_entity_id?.trim()
  if (entity) return `ent:${entity}`
  const rank = ({ confidence_level, type }: Counterparty) =>
    trustedLevels.indexOf(confidence_level ?? '') * trustedTypes.length + trustedTypes.indexOf(type ?? '')
  const [surest] = (counterparties ?? [])
    .filter(
      (each) =>
        trustedLevels.includes(each?.confidence_level ?? '') && trustedTypes.includes(each.type ?? ''),
    )
    .toSorted((one, other) => rank(one) - rank(other))
  const id = surest?.entity_id?.trim()
  if (id) return `ent:${id}`
  const name = surest?.name?.trim()
  return name ? `cp:${name}` : null
}
