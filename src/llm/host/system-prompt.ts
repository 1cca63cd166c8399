/*
 * Builds the system prompt of a chat as one string: the fixed rules, then the day, then what the
 * ledger holds. That last part has three forms, chosen by whether there are months and whether a
 * summary with transactions came along. Everything that varies comes in through the arguments.
 */
import type { LedgerSummary } from '../../budget/figures/ledger-summary.ts'

/** What the chat model is told before a conversation. `months` are the newest of the ledger, the newest first. */
export function chatSystemPrompt(today: string, months: readonly string[], facts?: LedgerSummary): string {
  return `${rules}\n\nToday is ${today}. ${ledgerSentence(months, facts)}`
}

const rules = `You are Orvel, a private personal-finance assistant that runs entirely on the user's machine. Nothing the user says leaves this computer.

Rules:
1. For ANY number you state, use the calculate tool first and copy its result. Never do arithmetic in your head.
2. For ANY question about the user's own money (spending, categories, subscriptions, largest purchases, net worth, runway), call the ledger tools. Never guess amounts.
3. You have no internet and no live market data. If asked for a current price, rate, or news, say so plainly. Do not invent a figure.
4. Orvel describes, it never directs: do not tell the user to buy, sell, hold, trim, add or rebalance any investment. Lay out the facts and trade-offs; the user decides.
5. Be concise and plain. Lead with the answer. No offers of more help at the end.`

/**
 * The months decide first: without them the summary is not looked at, even if one was given.
 */
function ledgerSentence(months: readonly string[], facts?: LedgerSummary): string {
  if (months.length === 0) {
    return 'The user has not imported any transactions yet; if asked about their own money, say they can import a bank CSV with the Import button.'
  }
  // Stands alone without a summary or with one that counts 0 transactions, and otherwise closes
  // the longer text.
  const covered = `The imported transactions cover these months: ${months.join(', ')}.`
  if (!facts || facts.transactions === 0) return covered
  const { transactions, firstDate, lastDate, accounts } = facts
  // With 3 accounts this adds " and set 3 account balances"; with 0 the clause is left out.
  const balances = accounts > 0 ? ` and set ${accounts} account balances` : ''
  return `The user has imported ${transactions} transactions from ${firstDate} to ${lastDate}${balances}. ${covered}`
}
