/**
 * The window's note for a reader's warning: a key, or a key, "|" and its parameters as JSON. A warning that has no note
 * stays as it is.
 */
export function warningKey(text: string): string {
  // The first entry that matches decides, so a pattern that also covers a narrower one has to
  // stand after it. The list is a const declared further down, which works as long as nothing
  // calls this while the module is still loading.
  for (const [begins, key, fixed] of warningKeys) {
    // Patterns are tied to the start of the text only, so whatever follows the matched words is
    // dropped from the note. None has a g or y flag, which would make exec carry its position over
    // to the next call.
    const match = begins.exec(text)
    if (!match) continue
    // Fixed parameters go first: "One statement's balances do not add up" has no digit to capture,
    // so its entry supplies n as "1". Without named parts, groups is undefined.
    const parameters = fixed ?? match.groups
    // "2 rows do not agree with the running balance" gives pdfBalanceOff|{"n":"2"}, the number
    // staying a string. A sheet name may itself contain "|", so only the first one separates key
    // and parameters.
    return parameters ? `${key}|${JSON.stringify(parameters)}` : key
  }
  // Rewording the beginning of a warning in a reader ends here without an error, so its pattern
  // has to change along with it.
  return text
}

// How each warning begins. Its named parts are the parameters of the note.
const warningKeys: readonly (readonly [begins: RegExp, key: string, fixed?: Record<string, string>])[] = [
  [/^Orvel read this PDF as best it can/, 'pdfBestEffort'],
  [/^This statement prints no running balance, and no opening and closing balance/, 'pdfUnchecked'],
  [/^This PDF looks like an investment statement/, 'pdfInvestment'],
  [/^This PDF has no text to read/, 'pdfNoText'],
  [/^This PDF is locked/, 'pdfLocked'],
  [/^No transactions could be read from this PDF/, 'pdfNoRows'],
  [/^This PDF could not be opened/, 'pdfUnopened'],
  [/^(?<n>\d+) rows? (?:does|do) not agree with the running balance/, 'pdfBalanceOff'],
  [/^(?<n>\d+) lines? of the statement (?:is|are) left out because the PDF does not show/, 'pdfUnsigned'],
  [/^(?<n>\d+) pending (?:entry is|entries are) left out/, 'statementPending'],
  [/^One statement's balances do not add up/, 'statementUnbalanced', { n: '1' }],
  [/^(?<n>\d+) statements' balances do not add up/, 'statementUnbalanced'],
  [/^This file holds statements in (?<list>.+?)\. Nothing is converted/, 'statementCurrencies'],
  [
    /^This (?:CAMT|MT940|Norma 43|CODA|FNB) file holds no (?:transactions, only balances|statement)/,
    'statementNoRows',
  ],
  [
    /^(?<n>\d+) (?:CAMT|MT940|Norma 43|CODA|OFX|OFC|QIF|FNB|PDF) (?:entry was|entries were|line was|lines were) left out because/,
    'statementUnread',
  ],
  [
    /^The rows of this FNB file give a day and a month only; Orvel took each year from the statement's period/,
    'yearFromPeriod',
  ],
  [
    /^The amounts in this statement carry the opposite sign of their transaction types/,
    'statementSignsTurned',
  ],
  [
    /^Orvel read a minus as money out and every other amount as money in, as the (?:OFX|OFC|FNB) format writes them/,
    'signAsWritten',
  ],
  [/^(?<n>\d+) rows?'s? signs? disagrees? with (?:its|their) transaction type/, 'statementSignsMixed'],
  [
    /^(?:This file could not be read as an Excel workbook|This workbook could not be read)/,
    'workbookUnreadable',
  ],
  [/^This workbook has no rows to import/, 'workbookEmpty'],
  [
    /^This workbook has (?<n>\d+) sheets with transactions; Orvel read the sheet "(?<sheet>[\s\S]*)"/,
    'workbookSheets',
  ],
]
