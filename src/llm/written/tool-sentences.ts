/*
 * Turns the result object of a chat tool into a plain sentence, or a short numbered list. The
 * exported function picks a teller from a map keyed by tool name, and each teller has a wording of
 * its own for an empty result. Only the spending teller reads the question: it tries a category
 * that the question names, then a wish for the largest, and falls back to the month's total.
 */
import { formatMonthLabel, plainDayLabel } from '../../budget/money/day-labels.ts'
import { formatAmount, roundMoney } from '../../budget/money/money-format.ts'
import { nameInAnswer } from '../../budget/names/name-in-answer.ts'
import { taxonomy } from '../../budget/names/taxonomy.ts'
import { counted } from '../../budget/query/sentence-words.ts'
import { findCategory } from '../reader/category-names.ts'
import { words } from '../reader/wording.ts'
import type { ToolName, ToolResults, ToolTellers } from './tool-results.ts'

/** Says what a tool of the chat model gave, in place of the model's own words; null for one that is no look-up. */
export function toolResultSentence(tool: string, result: object, question: string): string | null {
  // An own-key check, since a plain `in` or a bare look-up would also find inherited names such as
  // "toString" and call them as tellers.
  return Object.hasOwn(sentences, tool) ? sentences[tool as ToolName](result as never, question) : null
}

const sentences: ToolTellers<string> = {
  getLargestTransactions({ month, transactions }) {
    const label = formatMonthLabel(month)
    const told = transactions.map(
      ({ amount, merchant, date }) =>
        `${formatAmount(amount)} at ${nameInAnswer(merchant)} on ${plainDayLabel(date)}`,
    )
    if (told.length === 0) return `No purchases are imported for ${label}.`
    if (told.length === 1) return `Your largest purchase in ${label} was ${told[0]}.`
    const lines = told.map((each, place) => `\n${place + 1}. ${each}`).join('')
    return `Your ${told.length} largest purchases in ${label}:${lines}`
  },

  listRecurringCharges({ recurring }) {
    if (recurring.length === 0) {
      return 'No recurring charges detected yet. Import at least three months of transactions.'
    }
    // The total adds up `monthly`, while the list below shows each charge's own `amount`, so the
    // listed figures need not add up to it.
    const total = roundMoney(recurring.reduce((sum, { monthly }) => sum + monthly, 0))
    const first = recurring
      .slice(0, 6)
      .map((each) => `${nameInAnswer(each.merchant)} ${formatAmount(each.amount)}`)
    // Six are named and the rest only counted: with 8 charges the sentence ends in ", and 2 more".
    const more = recurring.length > 6 ? `, and ${recurring.length - 6} more` : ''
    const count = counted(recurring.length, 'recurring charge')
    return `${count}, about ${formatAmount(total)} a month: ${first.join(', ')}${more}.`
  },

  getSpendingByCategory(result, question) {
    const { month, total, transactionCount } = result
    const label = formatMonthLabel(month)
    // Stands before the category look-ups, so that an empty month is told as one without imports
    // and not as one without spending in some category.
    if (transactionCount === 0) return `No transactions are imported for ${label}.`
    return (
      namedCategory(result, question) ??
      topCategories(result, question) ??
      `${formatAmount(total)} across ${transactionCount} transactions in ${label}.`
    )
  },

  searchTransactions({ query, count, matches }) {
    const name = nameInAnswer(query)
    if (count === 0) return `No transactions match "${name}".`
    if (count === 1) return `1 transaction matches "${name}".`
    // `count` is of all that matched and `matches` may hold fewer: 40 found with 25 given adds
    // "These are the newest 25."
    const newest = count > matches.length ? ` These are the newest ${matches.length}.` : ''
    return `${count} transactions match "${name}".${newest}`
  },

  getLedgerSummary({ transactions, firstDate, lastDate }) {
    return transactions === 0
      ? 'No transactions are imported yet.'
      : `${transactions} transactions imported, from ${plainDayLabel(firstDate!)} to ${plainDayLabel(lastDate!)}.`
  },

  getNetWorth({ accounts, cash, investments, debts, netWorth }) {
    if (accounts.length === 0) return 'No account balances are set yet.'
    // The order of this array is the order of the sentence: the first goes to `sum`, the others to
    // `parts` 0, 1 and 2.
    const [sum, ...parts] = [netWorth, cash, investments, debts].map(formatAmount)
    return `Net worth ${sum}: cash ${parts[0]} plus investments ${parts[1]} minus debts ${parts[2]}.`
  },
}

type MonthSpending = ToolResults['getSpendingByCategory']

const allCategories = { categories: taxonomy.map(({ name }) => name) }

/**
 * Looks first among the categories of the month, then in the whole taxonomy, so that one without
 * spending gets an answer too. Null only where neither look-up finds a category, which lets the
 * caller go on to `topCategories`.
 */
function namedCategory({ month, categories, total }: MonthSpending, question: string): string | null {
  const listed = Object.keys(categories)
  const own = findCategory(question, { categories: listed })?.category
  const tell = (name: string) =>
    `${formatAmount(categories[name])} on ${name.toLowerCase()} in ${formatMonthLabel(month)}, out of ${formatAmount(total)} total spending.`
  if (own !== undefined) return tell(own)
  const asked = findCategory(question, allCategories)?.category
  if (asked === undefined) return null
  const none = `No ${asked.toLowerCase()} spending in ${formatMonthLabel(month)}.`
  if (listed.length === 0) return none
  // Names the first four in the order of the result, not by amount; a fifth turns the end into
  // "and others".
  const others = `${listed.slice(0, 4).join(', ')}${listed.length > 4 ? ' and others' : ''}`
  return `${none} The ${formatAmount(total)} that month went to ${others}.`
}

const asksForTop = words('most|biggest|largest|top|highest')

function topCategories({ month, categories, total }: MonthSpending, question: string): string | null {
  // `Object.entries` gives a new array, so sorting leaves the result as it was. With Rent 1,200,
  // Groceries 500, Dining 300 and Travel 100, Rent is `top`, the next two follow "then", and
  // Travel goes unsaid.
  const [top, ...others] = Object.entries(categories).sort(([, one], [, other]) => other - one)
  if (!top || !asksForTop.test(question)) return null
  const next = others.slice(0, 2).map(([name, amount]) => `${name} ${formatAmount(amount)}`)
  const then = next.length > 0 ? `, then ${next.join(', ')}` : ''
  return `${top[0]} was the most in ${formatMonthLabel(month)} at ${formatAmount(top[1])}, out of ${formatAmount(total)} total${then}.`
}
