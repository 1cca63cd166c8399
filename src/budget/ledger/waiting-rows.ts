/**
 * The condition under which a row waits for the person. Once one half of a recognised transfer is settled, the other
 * has nothing left to ask; parts of one split row stand on the same side and settle nothing for each other. Where a bank
 * paid for a payment of a wallet, both stand on one side, and what is to be asked is asked of the payment, which is no move.
 */
export const isWaiting = `needs_review = 1 AND (
  transfer_group_id IS NULL OR (transfer_group_id, amount < 0, is_internal) NOT IN (
    SELECT transfer_group_id, (amount > 0) = is_internal, 1 FROM transactions
    WHERE (needs_review = 0 OR is_internal = 0) AND is_deleted = 0 AND transfer_group_id IS NOT NULL
  )
)`
