/*
 * Recognises an OFC text by its root tag and leaves the reading to readTaggedRows, which gets the
 * names of this format as a table. The statements that come back are then checked against their
 * balances, and the verdicts become warnings beside those of the tag reader.
 */
import { isBalanced } from './balance-check.ts'
import type { StatementReader } from './reader-output.ts'
import { unbalancedWarnings, uncheckedWarning } from './reader-warnings.ts'
import { writtenAmount } from './statement-amounts.ts'
import { type ReadStatement, readTaggedRows, type TaggedFormat } from './tagged-rows.ts'
import { decodeOfcText, latin1Text } from './text-decoding.ts'

/** Reads Open Financial Connectivity statements, the tagged format that came before OFX. */
export const readOfc: StatementReader = (bytes) => {
  if (!isOfcFile(bytes)) return null
  const file = readTaggedRows(decodeOfcText(bytes), ofcFormat)
  return {
    format: 'ofc',
    csv: file.csv,
    ...file.accounts,
    warnings: [...file.leftOutWarnings, ...balanceWarnings(file.statements), ...file.signWarnings],
  }
}

function isOfcFile(bytes: Uint8Array): boolean {
  // The root tag must come first, behind at most a byte order mark, here seen as three Latin-1
  // characters, blanks and an XML declaration.
  return /^(?:ï»¿)?\s*(?:<\?xml[^>]*>\s*)?<OFC>/i.test(latin1Text(bytes, 2048))
}

/**
 * LEDGER, BALANCE and OPENBAL are the values that balancesAgree looks up. Types other than 0 and 1
 * have no side here.
 */
const ofcFormat: TaggedFormat = {
  name: 'OFC',
  layout: {
    statementTags: new Set(['ACCTSTMT']),
    entryEnds: new Set(['STMTRS']),
    fields: new Set([
      ...['CURDEF', 'ACCTID', 'LEDGER', 'BALANCE', 'OPENBAL'],
      ...['TRNTYPE', 'DTPOSTED', 'TRNAMT', 'FITID', 'NAME', 'MEMO', 'CHKNUM'],
    ]),
  },
  dateTags: ['DTPOSTED'],
  spareTextTags: ['CHKNUM'],
  spareMerchantTags: ['MEMO'],
  typeSides: new Map([
    ['0', 'in'],
    ['1', 'out'],
  ]),
}

function balanceWarnings(statements: readonly ReadStatement[]): string[] {
  // A statement without rows has nothing to check and gives no warning.
  const verdicts = statements.filter(({ rows }) => rows.length > 0).map(balancesAgree)
  const unbalanced = verdicts.filter((agree) => agree === false).length
  return [
    ...(verdicts.includes(null) ? [uncheckedWarning] : []),
    ...unbalancedWarnings(unbalanced, 'misread'),
  ]
}

/** Whether the opening balance and the rows make up the closing one; null when a balance is missing. */
function balancesAgree({ values, rows }: ReadStatement): boolean | null {
  // OPENBAL counts only when BALANCE gives no amount.
  const opening = writtenAmount(values.BALANCE ?? '') ?? writtenAmount(values.OPENBAL ?? '')
  const closing = writtenAmount(values.LEDGER ?? '')
  if (opening === null || closing === null) return null
  return isBalanced(opening, rows, closing)
}
