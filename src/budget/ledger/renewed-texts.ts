import { merchantIdentity } from '../names/merchant-identity.ts'
import type { TransactionRow } from './transaction-row.ts'

/** What the bank says of a transaction now. */
type BankTexts = { name: string; merchant: string | null | undefined; entity: string | null }

/** The texts of a stored row once its bank writes others. A name that the person gave stays. */
export function renewedTexts(row: TransactionRow, { name, merchant, entity }: BankTexts) {
  // A row without a merchant goes by its text.
  const merchantBefore = row.merchant_raw === row.name ? name : row.merchant_raw
  const merchantRaw = merchant?.trim() || merchantBefore
  const { key, source } = merchantIdentity(name, merchantRaw, entity)
  const hasOwnName = row.merchant_raw !== null && row.merchant !== row.merchant_raw
  return {
    name,
    merchant: hasOwnName ? row.merchant : (merchantRaw ?? row.merchant),
    merchantRaw,
    entity,
    key,
    keySource: source,
  }
}
