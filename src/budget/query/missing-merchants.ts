import { ledgerRows } from '../figures/ledger-rows.ts'
import { keptForLedger } from '../ledger/kept-answers.ts'
import { nameInAnswer } from '../names/name-in-answer.ts'
import { otherLettersNote } from '../names/other-letters.ts'
import { scopeFilter } from './row-choice.ts'
import { joinSentences } from './sentence-words.ts'
import { isKeyword, isNamedMerchant, type MerchantScope, type Worksheet } from './worksheet.ts'

/**
 * The merchants that a worksheet names and the ledger lacks, in a sentence. "No transactions from Walmart" would pass for
 * nothing spent there, though the bank may only write it otherwise.
 */
export function missingMerchants({ scope, among }: Worksheet): { note: string; isAll: boolean } | null {
  const listed = among?.kind === 'merchant' && !isKeyword(scope) ? among.names : []
  const asked: MerchantScope[] = [
    // A scope with members was found in the ledger.
    ...(isNamedMerchant(scope) && !scope.members?.length ? [scope] : []),
    ...listed.map((name) => ({ kind: 'merchant' as const, name, exact: true as const })),
  ]
  const missing = asked.filter((merchant) => !isInLedger(JSON.stringify(merchant))).map(({ name }) => name)
  if (missing.length === 0) return null
  return {
    note: joinSentences([
      `There is no merchant called ${missing.map(nameInAnswer).join(' or ')} in your ledger.`,
      otherLettersNote(missing[0], newestMerchants()),
    ]),
    isAll: missing.length === asked.length,
  }
}

// Whatever else is offered below an answer asks for the same merchant again.
const isInLedger = keptForLedger((merchant: string) => ledgerRows().some(scopeFilter(JSON.parse(merchant))))

const newestMerchants = keptForLedger(() => [
  ...new Set(
    ledgerRows()
      .map(({ display }) => display)
      .toReversed(),
  ),
])
