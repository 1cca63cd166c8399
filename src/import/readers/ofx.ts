/*
 * Recognises an OFX text, has readTaggedRows read it by the table of names below, and adds what
 * the statements tell beyond their rows: which accounts are cards, the institution and the
 * currencies in use. Investments are looked for in the text itself, because they do not become
 * rows and the user is to be warned of them.
 */
import type { StatementReader } from './reader-output.ts'
import { currencyWarnings } from './reader-warnings.ts'
import {
  entryCurrency,
  type ReadStatement,
  readTaggedRows,
  statedInstitution,
  type TaggedFormat,
} from './tagged-rows.ts'
import { decodeOfxText, latin1Text } from './text-decoding.ts'

/** Reads Open Financial Exchange statements, with or without end tags, and the files that money programs take. */
export const readOfx: StatementReader = (bytes) => {
  if (!isOfxFile(bytes)) return null
  const text = decodeOfxText(bytes)
  const file = readTaggedRows(text, ofxFormat)
  const currencies = amountCurrencies(file.statements)
  return {
    format: 'ofx',
    csv: file.csv,
    ...file.accounts,
    cardAccounts: file.statements.filter(({ tag }) => tag === 'CCSTMTRS').map(({ account }) => account),
    institution: statedInstitution(file.statements),
    warnings: [
      ...(holdsInvestments(text) ? ['investments'] : []),
      ...file.leftOutWarnings,
      ...currencyWarnings(currencies),
      ...file.signWarnings,
    ],
  }
}

function isOfxFile(bytes: Uint8Array): boolean {
  // Only the OFXHEADER form is tied to the start of the text; the two tags may stand anywhere in
  // the part that is looked at.
  return /^(?:ï»¿)?\s*OFXHEADER[ \t]*:|<\?OFX\b|<OFX>/i.test(latin1Text(bytes, 4096))
}

/**
 * Types in neither list, such as XFER, can go both ways and so have no side here.
 */
const ofxFormat: TaggedFormat = {
  name: 'OFX',
  layout: {
    statementTags: new Set(['STMTRS', 'CCSTMTRS', 'INVSTMTRS']),
    entryEnds: new Set(['BANKTRANLIST', 'INVBANKTRAN']),
    fields: new Set([
      ...['ORG', 'CURDEF', 'ACCTID', 'CURRENCY', 'CURSYM'],
      ...['TRNTYPE', 'DTPOSTED', 'DTUSER', 'TRNAMT', 'FITID', 'NAME', 'MEMO', 'CHECKNUM'],
    ]),
  },
  dateTags: ['DTPOSTED', 'DTUSER'],
  spareTextTags: ['TRNTYPE', 'CHECKNUM'],
  spareMerchantTags: [],
  typeSides: new Map([
    ...['DEBIT', 'POS', 'ATM', 'CHECK', 'FEE', 'SRVCHG', 'DIRECTDEBIT', 'CASH', 'REPEATPMT'].map(
      (type) => [type, 'out'] as const,
    ),
    ...['CREDIT', 'DEP', 'DIRECTDEP', 'INT', 'DIV'].map((type) => [type, 'in'] as const),
  ]),
}

/** The currencies that the file's amounts are in. */
function amountCurrencies(statements: readonly ReadStatement[]): string[] {
  const currencies = new Set<string>()
  for (const { values, entries } of statements) {
    // An entry's own currency goes before that of its statement: with CURDEF EUR, an entry in USD
    // adds USD. A statement without entries adds nothing.
    for (const entry of entries) currencies.add(entryCurrency(entry) || values.CURDEF || '')
  }
  // Stands for entries whose currency is told nowhere, which must not count as one more currency.
  currencies.delete('')
  return [...currencies]
}

/** Trades, income and positions of an investment account, which are no rows. */
function holdsInvestments(text: string): boolean {
  // An investment account alone is not enough, as it may hold plain bank movements; a trade or a
  // position must be there too. BUYSTOCK matches by its beginning, while INVTRANLIST does not
  // match INVTRAN.
  return (
    /<INVSTMTRS\b/i.test(text) && /<INVTRAN>|<(?:BUY|SELL|INCOME|REINVEST|TRANSFER|POS)[A-Z]*>/i.test(text)
  )
}
