import { ledgerRows } from '../figures/ledger-rows.ts'
import { nameInAnswer } from '../names/name-in-answer.ts'
import { otherLettersNote } from '../names/other-letters.ts'
import { isMerchant } from './merchant-rows.ts'
import { scopeFilter } from './row-choice.ts'
import { joinSentences } from './sentence-words.ts'
import { isKeyword, isNamedMerchant, type Worksheet } from './worksheet.ts'

/**
 * The merchants that a worksheet names and the ledger lacks, in a sentence. "No transactions from Walmart" would pass for
 * nothing spent there, though the bank may only write it otherwise.
 */
export function missingMerchants({ scope, among }: Worksheet): { note: string; isAll: boolean } | null {
  const listed = among?.kind === 'merchant' && !isKeyword(scope) ? among.names : []
  const asked = [
    // A scope with members was found in the ledger.
    ...(isNamedMerchant(scope) && !scope.members?.length
      ? [{ name: scope.name, isIts: scopeFilter(scope) }]
      : []),
    ...listed.map((name) => ({ name, isIts: isMerchant([name]) })),
  ]
  const missing = asked.filter(({ isIts }) => !ledgerRows().some(isIts)).map(({ name }) => name)
  if (missing.length === 0) return null
  const merchants = [
    ...new Set(
      ledgerRows()
        .map(({ display }) => display)
        .toReversed(),
    ),
  ]
  return {
    note: joinSentences([
      `There is no merchant called ${missing.map(nameInAnswer).join(' or ')} in your ledger.`,
      otherLettersNote(missing[0], merchants),
    ]),
    isAll: missing.length === asked.length,
  }
}
