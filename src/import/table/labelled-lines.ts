import { scoreHeader } from './header-scores.ts'

/**
 * A text in which each transaction stands as lines such as "Date: 03/07/2026" and "Amount: -12.50", as a table with these
 * labels above its columns; any other text as it is.
 */
export function withLabelsAsColumns(text: string): string {
  if (!labelledDay.test(text.slice(0, longestHead))) return text
  const lines = text.split(/\r?\n/)
  const cells = lines.map((line) => labelled.exec(line.slice(0, longestLine))?.slice(1) ?? null)
  const isAmount = (cell: string[] | null) => cell !== null && scoreHeader(cell[0], 'amount') > 0
  const start = cells.findIndex(
    (cell, at) => cell && scoreHeader(cell[0], 'date') > 0 && cells.slice(at + 1, at + 10).some(isAmount),
  )
  const isOther = (line: string, at: number) => at >= start && cells[at] === null && /\S/.test(line)
  // Above a table such lines say when it was made, and what is in the account.
  if (start < 0 || lines.some(isOther)) return text

  const [first] = cells[start]!
  const records: Map<string, string>[] = []
  for (const [label, value] of cells.slice(start).filter((cell) => cell !== null)) {
    if (label === first) records.push(new Map())
    records.at(-1)!.set(label, value.replace(/[\t"]/g, ' ').trim())
  }
  const labels = [...new Set(records.flatMap((record) => [...record.keys()]))]
  const rows = records.map((record) => labels.map((label) => record.get(label) ?? ''))
  return [...lines.slice(0, start), ...[labels, ...rows].map((row) => row.join('\t'))].join('\n')
}

const longestHead = 2000
const longestLine = 1000
const labelled = /^\s*(\p{L}[\p{L} ]{0,30}):(.*)$/u
const labelledDay = /^[^\S\n]*\p{L}[\p{L} ]{0,30}:[^\S\n]*\d{1,4}[./-]\d{1,2}[./-]\d{1,4}\s*$/mu
