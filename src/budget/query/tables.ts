import { listedDayLabel } from '../money/day-labels.ts'
import { formatAmount, roundMoney } from '../money/money-format.ts'
import { nameInAnswer } from '../names/name-in-answer.ts'
import { formatReceiptMoney, formatWorksheetMoney } from './claims.ts'
import type { QueryResult, ResultRow } from './query-records.ts'
import { countText, rowParts } from './sentence-words.ts'
import { countsRows } from './worksheet.ts'

/** A window that draws ten thousand rows stands still, and the Transactions screen shows them all. */
export const longestTable = 500

/** The rows of a result as a Markdown table after two line breaks; empty where a sentence says it all. */
export function resultTable(result: QueryResult): string {
  const { query, rows, empty, listed = 0 } = result
  if (empty || rows.length < 2) return ''
  const table = tableOf(result)
  if (!table) return ''
  const shown = rows.slice(0, longestTable)
  const lines = shown.map(table.cells)
  if (table.last) lines.push(table.last)
  const isFew = query.ranked || query.pick
  const left = Math.max(rows.length, isFew ? 0 : listed) - shown.length
  const more = left > 0 ? `\n\n${left} more are on the Transactions screen.` : ''
  return markdownTable(table.headers, lines) + more
}

/** A Markdown table after two line breaks. */
export function markdownTable(headers: readonly string[], lines: readonly (readonly string[])[]): string {
  const all = [headers, headers.map(() => '---'), ...lines]
  return `\n\n${all.map((cells) => `| ${cells.join(' | ')} |`).join('\n')}`
}

type Table = { headers: string[]; cells: (row: ResultRow) => string[]; last?: string[] }

function tableOf(result: QueryResult): Table | null {
  const { query, provisional } = result
  if (query.metric === 'balance') return balanceTable(result)
  if (query.metric === 'recurring') {
    return {
      // Charges are looked for in the last year alone.
      headers: [
        'Merchant',
        provisional ? 'Seen' : 'Seen in a year',
        provisional ? 'Each time' : 'A month',
        'Last',
      ],
      cells: ({ label, count, amount, date = '' }) => [
        nameInAnswer(label),
        provisional ? String(count) : `${count} times`,
        formatAmount(amount),
        date && listedDayLabel(date),
      ],
    }
  }
  const isListing = query.groupBy === 'transaction'
  const isCounted = countsRows(query)
  // Single rows are counted together, and an average has said over how many it goes.
  if (query.groupBy === 'none' || (isListing && (isCounted || query.aggregate === 'average'))) return null
  if (isListing) {
    return {
      headers: ['Date', 'Merchant', 'Amount'],
      cells: (row) => {
        const { date, merchant } = rowParts(row)
        return [date && listedDayLabel(date), merchant, formatAmount(row.amount)]
      },
    }
  }
  if (query.metric === 'remaining') return planTable(result)
  return {
    headers: ['Item', isCounted ? 'Transactions' : 'Amount'],
    cells: ({ label, amount }) => [nameInAnswer(label), isCounted ? countText(amount) : formatAmount(amount)],
  }
}

function balanceTable({ query, rows, total }: QueryResult): Table {
  const { pick, ranked, accountKind, among, exclude, scope } = query
  const isPart = pick || ranked || accountKind || among || exclude?.length || scope.kind !== 'all'
  return {
    headers: ['Account', 'Balance'],
    cells: (row) => [nameInAnswer(row.label), balanceText(row)],
    last: rows.every(({ owed }) => owed)
      ? ['Owed in all', formatReceiptMoney(Math.abs(total), 'balance', { label: 'owed in all' })]
      : [isPart ? 'Together' : 'Net worth', formatAmount(total)],
  }
}

/** "owed" tells the direction of a card; an overdrawn account keeps its minus. */
export function balanceText({ amount, owed }: ResultRow): string {
  const balance = formatReceiptMoney(owed ? Math.abs(amount) : amount, 'balance', { label: 'balance row' })
  return owed ? `${balance} owed` : balance
}

function planTable({ query }: QueryResult): Table {
  return {
    headers: ['Category', 'Planned', 'Spent', 'Left'],
    cells: ({ label, planned = 0, delta = 0 }) => [
      nameInAnswer(label),
      formatAmount(planned),
      formatWorksheetMoney(roundMoney(planned - delta), query, 'plan row spent', 'spend'),
      delta < 0
        ? `${formatWorksheetMoney(-delta, query, 'plan row over', 'remaining')} over`
        : formatAmount(delta),
    ],
  }
}
