/*
 * Tells the chat model which functions it may call and runs the chosen one against the ledger or
 * an arithmetic expression. The name, description and schema of each entry are written into the
 * prompt by buildChatPrompt, while the handler stays out of it. What the model writes back is
 * untyped, so handlers that take arguments turn them into strings or numbers before they hand them
 * on.
 */
import { errorMessage } from '../../bridge/error-message.ts'
import { ledgerSummary } from '../../budget/figures/ledger-summary.ts'
import { spendingByCategory } from '../../budget/figures/spending.ts'
import { evaluateExpression } from './evaluate-expression.ts'
import { readLargestPurchases, readMatches, readNetWorth, readRecurringCharges } from './ledger-tools.ts'

/** A tool that the chat model may call. Its texts stand in the prompt as they are. */
export type ToolSpec = {
  /**
   * The model repeats this in its call, and parseToolCall gives it back as `name`, so a changed
   * name changes the prompt as well.
   */
  name: string
  description: string
  /** The JSON schema of its arguments. */
  params: { type: 'object'; properties: Record<string, object>; required?: string[] }
  /** Takes what the model wrote: nothing of it is certain. */
  handler(args: ToolArguments): object
}

/**
 * The schema in `params` only informs the model. Nothing here checks arguments against it, so even
 * a required one can be undefined.
 */
export type ToolArguments = Record<string, unknown>

const monthParam = { type: 'string', description: 'Month as YYYY-MM, for example 2026-08' }
const withoutParams: ToolSpec['params'] = { type: 'object', properties: {} }

/** All tools, in the order in which the model is told of them. */
export const chatTools: readonly ToolSpec[] = [
  {
    name: 'calculate',
    description:
      'Evaluate an arithmetic expression exactly. Use it for every number you state. Supports + - * / ^ % and parentheses, e.g. 12400*0.041 or 5000*(1+0.07)^10',
    params: { type: 'object', properties: { expression: { type: 'string' } }, required: ['expression'] },
    handler: ({ expression }) => calculate(String(expression)),
  },
  {
    name: 'getLedgerSummary',
    description:
      'How many transactions are imported, the date range they cover and how many account balances are set.',
    params: withoutParams,
    handler: ledgerSummary,
  },
  {
    name: 'getSpendingByCategory',
    description:
      "Total spending per category for one month from the user's imported transactions (money out only; transfers and income excluded).",
    params: { type: 'object', properties: { month: monthParam }, required: ['month'] },
    // String() makes text of whatever came: the number 2026 becomes "2026", and a missing month
    // becomes "undefined".
    handler: ({ month }) => spendingByCategory(String(month)),
  },
  {
    name: 'getNetWorth',
    description:
      "The user's account balances, cash, investments, debts, net worth and average monthly spend (for runway questions).",
    params: withoutParams,
    handler: readNetWorth,
  },
  {
    name: 'listRecurringCharges',
    description: "Recurring charges (subscriptions and bills) detected in the user's transactions.",
    params: withoutParams,
    handler: readRecurringCharges,
  },
  {
    name: 'getLargestTransactions',
    description: 'The largest purchases in one month.',
    params: {
      type: 'object',
      properties: { month: monthParam, limit: { type: 'number', description: 'How many, default 5' } },
      required: ['month'],
    },
    // Without a usable limit this passes undefined, which leaves the count to
    // readLargestPurchases.
    handler: ({ month, limit }) => readLargestPurchases(String(month), numberIn(limit)),
  },
  {
    name: 'searchTransactions',
    description:
      'Find transactions whose merchant name contains a word, e.g. to explain a charge on a statement.',
    params: {
      type: 'object',
      properties: { query: { type: 'string' }, limit: { type: 'number' } },
      required: ['query'],
    },
    handler: ({ query, limit }) => readMatches(String(query), numberIn(limit)),
  },
]

function calculate(
  expression: string,
): { expression: string; result: number } | { expression: string; error: string } {
  try {
    // Rounds to four decimals, which drops floating-point noise: 2/3 becomes 6666.67, then 6667,
    // then 0.6667. A result nearer to zero than 0.00005 comes out as 0.
    return { expression, result: Math.round(evaluateExpression(expression) * 10_000) / 10_000 }
  } catch (error) {
    // A failure is returned as data beside the expression instead of being thrown, so the caller
    // gets an object either way.
    return { expression, error: errorMessage(error) }
  }
}

/** A model may write "5" for 5. */
function numberIn(value: unknown): number | undefined {
  // Number(null) is 0, which would read as a limit of zero. Putting NaN in place of null and
  // undefined makes both count as not given, as "five" does.
  const number = Number(value ?? Number.NaN)
  return Number.isNaN(number) ? undefined : number
}
