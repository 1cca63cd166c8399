/** What kind of table was read, by the format the table reader found. */
export const formatNote = {
  orvel:
    'An Orvel export. Its category names match the built-in ones, so every transaction keeps the category it already had.',
  mercury:
    'A bank export with a status column. Rows marked failed or cancelled are left out, because they never happened.',
  copilot:
    "A Copilot Money export. Its amounts are written the card's way, spending positive, so Orvel reads them the other way round; income and transfers keep Copilot's own type, and rows you excluded in Copilot stay hidden.",
  generic: 'Columns matched by name. Check the preview before importing.',
}

/** What kind of file was read, by its format. */
export const statementNote = {
  ofx: "An OFX statement (Quicken, Money, or your bank's download). Orvel read its transactions as rows; each keeps the bank's own id, so importing the file again adds nothing twice.",
  qif: 'A QIF file (Quicken Interchange Format). Orvel read its transactions as rows. Check the dates in the preview.',
  mt940:
    "An MT940 statement, the format many European banks use. Orvel read its transactions as rows; each keeps the bank's own reference, so importing the file again adds nothing twice.",
  camt: "A CAMT.053 statement, the newer format European banks use. Orvel read its transactions as rows; each keeps the bank's own reference.",
  n43: "A Norma 43 file, the statement every Spanish bank exports. Orvel read its movements as rows and checked them against the file's own totals.",
  coda: "A CODA file, the statement Belgian banks export. Orvel read its movements as rows (a card batch as one row) and checked them against the file's own balances.",
  ofc: "An OFC statement, the format Microsoft Money used before OFX. Orvel read its transactions as rows; each keeps the bank's own id, so importing the file again adds nothing twice.",
  fnb: 'An FNB statement download (First National Bank, South Africa). Orvel read its transaction lines as rows and checked them against the running balance.',
  pdf: 'PDF import is in beta. A PDF statement: Orvel read the transactions from its text.',
  xlsx: 'An Excel workbook. Orvel read its first sheet of transactions; the columns below are matched as for a CSV.',
  xls: 'An older Excel workbook. Orvel read its first sheet of transactions; the columns below are matched as for a CSV.',
  ods: 'A spreadsheet (OpenDocument). Orvel read its first sheet of transactions; the columns below are matched as for a CSV.',
  other: 'A bank statement file. Orvel read its transactions as rows. Check the preview before importing.',
}

/** What the reading decided, assumed or left out. The main process names these keys in its note codes. */
export const readNotes = {
  investments:
    'This statement also lists investments (holdings or trades). Those are left out: Orvel imports the money that moved in and out of the account.',
  accountsCutShort:
    'A spreadsheet has cut the account numbers in this file short, to "{number}", so Orvel cannot tell its accounts apart. If it holds more than one, import it as your bank gave it.',
  headerless:
    'This file has no line of column names, so Orvel read the columns from their values: the date, the amount and the text that names each row. Check the preview, and pick a column below if one is wrong.',
  nameFromValues:
    'No column is named as the description, so Orvel took the text column that names each row. Check the preview.',
  noteLines:
    'Some lines of this file are notes or totals with no date and no amount. They are not transactions, so Orvel leaves them out.',
  summaryLines: {
    one: '{n} line of this file is its own balance or total (an opening or closing balance, a turnover, a sum), not a transaction, so Orvel leaves it out.',
    many: '{n} lines of this file are its own balances or totals (an opening or closing balance, a turnover, a sum), not transactions, so Orvel leaves them out.',
  },
  twoDates:
    'This file writes two dates per row. Orvel uses "{used}"; "{other}" differs on some rows. Pick it below if that is the date you want.',
  signUncertain:
    'No amount in this file carries a minus sign and no column says money in or money out, so every row is read as money in. If some are purchases, check the signs in the preview.',
  signAsWritten:
    'Orvel read a minus as money out and every other amount as money in, as a bank account writes them, but nothing in this file proves that way round. If this is a card statement, which writes purchases as positive amounts, check the signs in the preview.',
  balanceBroken: {
    one: "On {n} row the running balance the file prints moves the other way from the amount as read, so that row's sign may be misread. Check it in the preview.",
    many: 'On {n} rows the running balance the file prints moves the other way from the amounts as read, so their signs may be misread. Check them in the preview.',
  },
  balanceLine: {
    one: 'On line {line} ("{name}") the running balance that the file prints does not move by the amount beside it. That amount may be wrong, or a transaction before it is missing. Check it at your bank.',
    many: 'On {n} lines the running balance that the file prints does not move by the amount beside it, first on line {line} ("{name}"). These amounts may be wrong, or transactions before them are missing. Check them at your bank.',
  },
  signFromFlag:
    'The amounts in this file carry no minus sign. A column marks each row as money in or money out (debit or credit), and Orvel reads the sign from it.',
  signFromCategories:
    'The amounts in this file carry no minus sign. Orvel tells money out from money in by the category of each row. Check the signs in the preview.',
  pdfBestEffort:
    'Orvel read this PDF as best it can: a PDF keeps words on lines, not columns. Check every row in the preview before you import.',
  pdfUnchecked:
    'This statement prints no running balance, and no opening and closing balance, that Orvel could check its rows against. Check every row in the preview.',
  pdfInvestment: 'This PDF looks like an investment statement. Orvel Local imports bank and card statements.',
  pdfNoText:
    "This PDF has no text to read (it is a scanned image). Download the statement from your bank as CSV, or as a PDF made by the bank's website.",
  pdfLocked:
    'This PDF is locked with a password. Open it, save a copy without the password, and import that copy.',
  pdfNoRows:
    'No transactions could be read from this PDF. Download the statement from your bank as CSV if it offers one.',
  pdfUnopened: 'This PDF could not be opened. Download the statement again, or as CSV.',
  pdfBalanceOff: {
    one: '{n} row does not agree with the running balance printed beside it, so a figure may be misread. Check it in the preview against the PDF.',
    many: '{n} rows do not agree with the running balance printed beside them, so a figure may be misread. Check them in the preview against the PDF.',
  },
  pdfUnsigned: {
    one: '{n} line of the statement is left out because the PDF does not show whether it is money in or money out.',
    many: '{n} lines of the statement are left out because the PDF does not show whether they are money in or money out.',
  },
  statementPending: {
    one: '{n} pending entry is left out: it is not booked yet, and the next statement carries it once booked.',
    many: '{n} pending entries are left out: they are not booked yet, and the next statement carries them once booked.',
  },
  statementUnbalanced: {
    one: "{n} statement's balances do not add up, so a transaction may be missing from the file. The rows are imported as written.",
    many: "{n} statements' balances do not add up, so a transaction may be missing from the file. The rows are imported as written.",
  },
  statementCurrencies:
    'This file holds statements in {list}. Nothing is converted: the figures land as they are.',
  statementCurrency:
    'The amounts in this file are in {currency}, and this ledger is kept in {ledger}. Nothing is converted: change the country first if this account is in {currency}.',
  likelyCurrencyScript:
    'This file does not name its currency, but its writing is that of the country of {currency}: its amounts are likely in {currency}, and this ledger is kept in {ledger}. Nothing is converted: change the country first if this account is in {currency}.',
  likelyCurrencyCountry:
    'This file does not name its currency, but its amounts carry a bare dollar sign and its rows name one country whose money is {currency}: its amounts are likely in {currency}, and this ledger is kept in {ledger}. Nothing is converted: change the country first if this account is in {currency}.',
  likelyCurrencyDates:
    'This file does not name its currency, but it writes its dates month first, as US banks do: its amounts are likely in {currency}, and this ledger is kept in {ledger}. Nothing is converted: change the country first if this account is in {currency}.',
  noCurrency: 'This file does not name its currency; amounts land in {ledger} as written.',
  noCurrencyDecimals:
    'This file does not name its currency, and its amounts have decimals, which {ledger} does not have: they are likely in another currency. Nothing is converted: change the country first if this account is not in {ledger}.',
  statementNoRows: 'This file holds no transactions, only balances.',
  statementSignsTurned:
    'The amounts in this statement carry the opposite sign of their transaction types (a debit written positive, as a card writes a purchase), so Orvel turned every row round. Check the signs in the preview.',
  statementSignsMixed: {
    one: "{n} row's sign disagrees with its transaction type in this statement. The rows are imported as written: check it in the preview.",
    many: "{n} rows' signs disagree with their transaction types in this statement. The rows are imported as written: check them in the preview.",
  },
  headingLines: {
    one: "The first line is not transactions (the bank's heading), so the table starts at line {line}.",
    many: "The first {n} lines are not transactions (the bank's heading), so the table starts at line {line}.",
  },
  amountsRounded: {
    one: '{n} amount has more decimals than {currency} carries and will be rounded to its smallest unit.',
    many: '{n} amounts have more decimals than {currency} carries and will be rounded to its smallest unit.',
  },
  amountsWhole:
    'No amount in this file has cents. Orvel read the figures as whole units; if your bank writes amounts in cents, each one here is 100 times too large. Check the preview.',
  yearFromPeriod:
    "The rows of this file give a day and a month only; Orvel took each year from the statement's period. Check the dates in the preview.",
  understudyDates:
    'Orvel read the dates from the column "{used}", but the column "{other}" holds dates too, under a name Orvel does not know. Check the dates in the preview, and pick that column if it is the one you mean.',
  understudyAmounts:
    'Orvel read the amounts from "{used}", but "{other}" holds amounts too, under a name Orvel does not know (another currency, or the account\'s own). Check the amounts in the preview, and pick that column if it is the one you mean.',
  namesNoLetters: {
    one: '{n} row has a merchant with no letter in it (a sign or a number such as "-" or "12345"). Orvel keeps it as written; check the names and columns in the preview.',
    many: '{n} rows have a merchant with no letter in it (a sign or a number such as "-" or "12345"). Orvel keeps them as written; check the names and columns in the preview.',
  },
  statusUnknown: {
    one: '{n} row is marked "{status}", a status Orvel does not know. Orvel imports it as booked; your bank\'s own app may not show it yet.',
    many: '{n} rows are marked "{status}" or another status Orvel does not know. Orvel imports them as booked; your bank\'s own app may not show them yet.',
  },
  decimalUnproved:
    'No amount in this file shows which mark is its decimal one ("1.234" could be 1,234 or 1.234). Orvel read them the way this country writes them; check the amounts in the preview.',
  readingWidenedTable:
    "Orvel found this file's table below a heading, and nothing in the file shows whether it is the right one. Check the rows in the preview.",
  readingWidenedColumns:
    "Orvel told this file's columns by words or by their values, and nothing in the file shows whether it is right. Check the dates, names and amounts in the preview.",
  readingWidenedDates:
    "This file writes its dates with a month's name, or with year, month and day in words, and nothing in it shows whether Orvel read them right. Check the dates in the preview.",
  readingWidenedSigns:
    'Orvel read money in and money out from a column of words, and nothing in the file shows whether it is right. Check the signs in the preview.',
  pendingCounted: {
    one: "{n} row of this file is pending or reserved, not booked yet. Orvel counts it now; your bank's own app may leave it out until it posts.",
    many: "{n} rows of this file are pending or reserved, not booked yet. Orvel counts them now; your bank's own app may leave them out until they post.",
  },
  statementUnread: {
    one: '{n} entry is left out because it could not be read.',
    many: '{n} entries are left out because they could not be read.',
  },
  fileTooLarge: 'This file is larger than Orvel can read (64 MB). Export a shorter period from your bank.',
  workbookUnreadable: 'This workbook could not be read. Open it in Excel or Numbers and save it as CSV.',
  workbookEmpty: 'This workbook has no rows to import.',
  workbookSheets:
    'This workbook has {n} sheets with transactions; Orvel read the sheet "{sheet}". Save another sheet as CSV to import it.',
}
