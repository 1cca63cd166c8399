/** The endings of the files that hold a table. */
const tableExtensions: readonly string[] = ['csv', 'txt', 'tsv', 'tab', 'dat', 'prn', 'xls', 'xlsx']

/** The endings of the files that banks write as statements. */
const statementExtensions: readonly string[] = [
  ...['ofx', 'qfx', 'qif', 'sta', '940', 'mt940', 'swi', 'xml', 'ods', 'pdf'],
  ...['n43', 'aeb', 'c43', 'q43', 'cod', 'coda', 'ofc'],
]

/** The endings of all files that are taken. */
export const bankFileExtensions: readonly string[] = [...tableExtensions, ...statementExtensions]
