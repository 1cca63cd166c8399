import { ledgerRows } from '../figures/ledger-rows.ts'
import { keptForLedger } from '../ledger/kept-answers.ts'

/**
 * What banks write beside the names of few merchants, with those names, the newest first: "lisboa" stands on the line of a
 * hotel, "inspektion" on that of a garage.
 */
export const statementWords: () => ReadonlyMap<string, readonly string[]> = keptForLedger(() => {
  const merchants = new Map<string, Set<string>>()
  // Money that only moves went nowhere: not to Lisbon, where a cash machine stood.
  const bought = ledgerRows().filter(({ category }) => category?.kind !== 'transfer')
  for (const { name, display } of bought.toReversed()) {
    for (const word of wordsOf(name)) {
      if (display.toLowerCase().includes(word)) continue
      merchants.set(word, (merchants.get(word) ?? new Set()).add(display))
    }
  }
  return new Map(
    [...merchants].flatMap(([word, names]) => (names.size <= mostMerchants ? [[word, [...names]]] : [])),
  )
})

/** "Payment" stands on the lines of many, and tells nothing. */
const mostMerchants = 3

/** Numbers are those of cards and receipts; short words are parts of addresses. */
function wordsOf(line: string): string[] {
  return line.toLowerCase().match(/(?<![\p{L}\d])(?:\p{L}{4,}|[^\p{ASCII}\P{L}]{2,})(?![\p{L}\d])/gu) ?? []
}
