/*
 * Turns what a ledger tool returned into a sentence and a Markdown table, so that the figures
 * people read come from the result itself. `tellToolResult` finds the teller by the name of the
 * tool in `lookUps`; each teller formats its own kind of result and copes with an empty one. Only
 * spending by category also reads the question, to put the category or the ranking that was asked
 * about first. The parameter types are taken from the tools, so a changed result shows up here
 * when types are checked.
 */
import type { ledgerSummary } from '../../budget/figures/ledger-summary.ts'
import type { spendingByCategory } from '../../budget/figures/spending.ts'
import { formatMonthLabel, listedDayLabel, plainDayLabel } from '../../budget/money/day-labels.ts'
import { formatAmount, roundMoney } from '../../budget/money/money-format.ts'
import { nameInAnswer } from '../../budget/names/name-in-answer.ts'
import { taxonomy } from '../../budget/names/taxonomy.ts'
import { accountKindMatches } from '../../budget/query/row-choice.ts'
import { counted } from '../../budget/query/sentence-words.ts'
import { markdownTable } from '../../budget/query/tables.ts'
import type * as ledgerTools from '../host/ledger-tools.ts'
import { findCategory } from '../reader/category-names.ts'
import { words } from '../reader/wording.ts'

/** What a look-up gave, in a sentence, and with its rows in a Markdown table. */
type Told = { text: string; table: string }

/** Says what a tool of the chat model gave, in place of the model's own words; null for one that is no look-up. */
export function tellToolResult(tool: string, result: object, question: string): Told | null {
  // `Object.hasOwn` keeps a name such as "toString" from finding an inherited function. The cast
  // to never switches off the check that name and result belong together, so the caller must pass
  // the result of that very tool.
  return Object.hasOwn(lookUps, tool)
    ? lookUps[tool as keyof typeof lookUps](result as never, question)
    : null
}

/** Whether a result lists more than one row. */
export function listsSeveralRows(result: object): boolean {
  const { transactions, recurring, matches, accounts } = result as Record<string, unknown>
  // The array test is needed because `transactions` is a list for the largest purchases but a
  // plain number in the ledger summary. Spending by category has none of these keys and gives
  // false, however many categories it holds.
  return [transactions, recurring, matches, accounts].some((each) => Array.isArray(each) && each.length > 1)
}

/**
 * `last` is for closing rows such as a total. They do not count as rows, so an empty result gives
 * no table instead of a lone total.
 */
function tableOf(headers: string[], rows: string[][], last: string[][] = []): string {
  return rows.length > 0 ? markdownTable(headers, [...rows, ...last]) : ''
}

/**
 * The keys are the names by which the tools are called; renaming one makes `tellToolResult` return
 * null for that tool.
 */
const lookUps = {
  getLargestTransactions({ month, transactions }: ReturnType<typeof ledgerTools.readLargestPurchases>): Told {
    const label = formatMonthLabel(month)
    const told = transactions.map(
      ({ amount, merchant, date }) =>
        `${formatAmount(amount)} at ${nameInAnswer(merchant)} on ${plainDayLabel(date)}`,
    )
    // Each item brings its own line break, so the numbered list starts on a new line after the
    // colon.
    const lines = told.map((each, place) => `\n${place + 1}. ${each}`).join('')
    const rows = transactions.map(({ date, merchant, amount, category }) => [
      ...[listedDayLabel(date), nameInAnswer(merchant), formatAmount(amount), nameInAnswer(category)],
    ])
    return {
      text:
        told.length === 0
          ? `No purchases are imported for ${label}.`
          : told.length === 1
            ? `Your largest purchase in ${label} was ${told[0]}.`
            : `Your ${told.length} largest purchases in ${label}:${lines}`,
      table: tableOf(['Date', 'Merchant', 'Amount', 'Category'], rows),
    }
  },

  listRecurringCharges({ recurring }: ReturnType<typeof ledgerTools.readRecurringCharges>): Told {
    if (recurring.length === 0) {
      const text = 'No recurring charges detected yet. Import at least three months of transactions.'
      return { text, table: '' }
    }
    // Adds `monthly`, because the sum is told as "a month", while the names beside it show
    // `amount`. Rounding after the addition removes the small errors of binary fractions.
    const total = roundMoney(recurring.reduce((sum, { monthly }) => sum + monthly, 0))
    const first = recurring
      .slice(0, 6)
      .map(({ merchant, amount }) => `${nameInAnswer(merchant)} ${formatAmount(amount)}`)
    // The sentence names six at most: with 8 charges it ends in "and 2 more", and the table still
    // lists all 8.
    const more = recurring.length > 6 ? `, and ${recurring.length - 6} more` : ''
    const rows = recurring.map(({ merchant, amount, months, lastCharged }) => [
      ...[nameInAnswer(merchant), formatAmount(amount), String(months), lastCharged],
    ])
    return {
      text: `${counted(recurring.length, 'recurring charge')}, about ${formatAmount(total)} a month: ${first.join(', ')}${more}.`,
      table: tableOf(['Merchant', 'Amount', 'Months seen', 'Last charged'], rows),
    }
  },

  // The answers are tried from the narrowest to the widest: a category named in the question, then
  // a ranking if one was asked for, then the plain total. The table is the same for all three.
  getSpendingByCategory(result: MonthSpending, question: string): Told {
    const { month, categories, total, transactionCount } = result
    const label = formatMonthLabel(month)
    const rows = byAmount(categories).map(([name, amount]) => [nameInAnswer(name), formatAmount(amount)])
    return {
      text:
        transactionCount === 0
          ? `No transactions are imported for ${label}.`
          : (namedCategory(result, question) ??
            topCategories(result, question) ??
            `${formatAmount(total)} across ${transactionCount} transactions in ${label}.`),
      table: tableOf(['Category', 'Spent'], rows, [['Total', formatAmount(total)]]),
    }
  },

  searchTransactions({ query, count, matches }: ReturnType<typeof ledgerTools.readMatches>): Told {
    const found = `${count === 0 ? 'No' : count} ${count === 1 ? 'transaction matches' : 'transactions match'}`
    // `count` is the number found and `matches` the rows handed over, which can be fewer: 40 found
    // and 10 listed gives "These are the newest 10." The wording relies on the tool handing over
    // the newest.
    const newest = count > matches.length ? ` These are the newest ${matches.length}.` : ''
    const rows = matches.map(({ date, merchant, amount, account }) => {
      // Money that came in is no purchase.
      const sign = amount > 0 ? '+' : ''
      return [
        listedDayLabel(date),
        nameInAnswer(merchant),
        sign + formatAmount(Math.abs(amount)),
        nameInAnswer(account),
      ]
    })
    return {
      text: `${found} "${nameInAnswer(query)}".${newest}`,
      table: tableOf(['Date', 'Merchant', 'Amount', 'Account'], rows),
    }
  },

  getLedgerSummary({ transactions, firstDate, lastDate }: ReturnType<typeof ledgerSummary>): Told {
    // The two dates are read only when there are transactions, which is what the "!" behind them
    // relies on.
    const text =
      transactions === 0
        ? 'No transactions are imported yet.'
        : `${counted(transactions, 'transaction')} in your ledger, from ${plainDayLabel(firstDate!)} to ${plainDayLabel(lastDate!)}.`
    return { text, table: '' }
  },

  getNetWorth(worth: ReturnType<typeof ledgerTools.readNetWorth>): Told {
    const { accounts } = worth
    // The names on the left and the values below must keep the same order, as nothing but position
    // joins them.
    const [sum, cash, investments, debts] = [
      ...[worth.netWorth, worth.cash, worth.investments, worth.debts],
    ].map(formatAmount)
    const rows = accounts.map(({ name, kind, balance }) => {
      // A debt is shown without its sign and with "owed", so a balance of -500 and one of 500 read
      // alike.
      const isOwed = accountKindMatches(kind, 'debt')
      return [nameInAnswer(name), isOwed ? `${formatAmount(Math.abs(balance))} owed` : formatAmount(balance)]
    })
    return {
      text:
        accounts.length === 0
          ? 'No account balances are set yet.'
          : `Net worth ${sum}: cash ${cash} plus investments ${investments} minus debts ${debts}.`,
      table: tableOf(['Account', 'Balance'], rows, [['Net worth', sum]]),
    }
  },
}

type MonthSpending = ReturnType<typeof spendingByCategory>

function byAmount(categories: MonthSpending['categories']): [string, number][] {
  // Largest first; categories with equal amounts keep the order they came in.
  return Object.entries(categories).sort(([, one], [, other]) => other - one)
}

/**
 * Every category the application knows, for questions about one that had no spending in the month.
 */
const allCategories = { categories: taxonomy.map(({ name }) => name) }

function namedCategory({ month, categories, total }: MonthSpending, question: string): string | null {
  const listed = Object.keys(categories)
  // The categories of the month are tried before the full list, so a name that exists only in this
  // ledger is found as well, and a category with spending is not reported as having none.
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
  const [top, ...others] = byAmount(categories)
  // A month without categories leaves `top` undefined, and null then lets the plain total answer.
  if (!top || !asksForTop.test(question)) return null
  // Two runners-up at most; with a single category the "then" part falls away.
  const next = others.slice(0, 2).map(([name, amount]) => `${name} ${formatAmount(amount)}`)
  const then = next.length > 0 ? `, then ${next.join(', ')}` : ''
  return `${top[0]} was the most in ${formatMonthLabel(month)} at ${formatAmount(top[1])}, out of ${formatAmount(total)} total${then}.`
}
