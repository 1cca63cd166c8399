import { calendarDate } from '../../bridge/days.ts'
import { answersByText } from '../../budget/names/answers-by-text.ts'
import { paymentTexts } from './payment-texts.ts'
import { leftOutWarnings } from './reader-warnings.ts'
import { statementAccounts } from './statement-accounts.ts'
import { writtenAmount } from './statement-amounts.ts'
import { type StatementRow, writtenRowsCsv } from './statement-csv.ts'
import { type TaggedLayout, type TaggedStatement, type TagValues, taggedStatements } from './tagged-text.ts'
import { signByTypes, type TypeSides } from './type-signs.ts'

/** How a tagged format writes its transactions. Of several tags the first with a value counts. */
export type TaggedFormat = {
  name: 'OFX' | 'OFC'
  layout: TaggedLayout
  dateTags: readonly string[]
  /** What describes an entry without name and memo. */
  spareTextTags: readonly string[]
  /** What stands for the other party of an entry without a name. */
  spareMerchantTags: readonly string[]
  typeSides: TypeSides
}

type TaggedRow = StatementRow & { type: string }

/** A statement with the rows that its entries give, their signs as written. */
export type ReadStatement = TaggedStatement & {
  /** As the rows name it: empty where the file holds one account. */
  account: string
  rows: TaggedRow[]
}

/** The transactions of a text of tags, with what is said of the file as a whole. */
export function readTaggedRows(text: string, format: TaggedFormat) {
  const found = taggedStatements(text, format.layout)
  const { names, ...accounts } = statementAccounts(
    found.map((statement) => ({
      account: accountOf(statement),
      currency: currencyOf(statement),
      entries: statement.entries.length,
    })),
  )
  const statements: ReadStatement[] = found.map((statement, index) => {
    const account = names[index]
    const rows = statement.entries
      .map((entry) => readEntry(entry, account, format))
      .filter((row) => row !== null)
    return { ...statement, account, rows }
  })

  const rows = statements.flatMap((statement) => statement.rows)
  const entries = statements.reduce((count, statement) => count + statement.entries.length, 0)
  const signed = signByTypes(rows, format.typeSides, format.name)
  return {
    statements,
    csv: writtenRowsCsv(signed.rows),
    accounts,
    leftOutWarnings: leftOutWarnings(entries - rows.length, format.name, 'entry'),
    signWarnings: signed.warnings,
  }
}

/** The bank that the statements name. */
export function statedInstitution(statements: readonly TaggedStatement[]): string | undefined {
  return statements.map(({ values }) => values.ORG).find((name) => name)
}

/** An account of zeros alone names none. */
function accountOf({ values }: TaggedStatement): string {
  const account = values.ACCTID ?? ''
  return /[1-9\p{L}]/u.test(account) ? account : ''
}

/** What all entries say of themselves comes before what the statement says. */
function currencyOf({ values, entries }: TaggedStatement): string {
  const named = new Set(entries.map(entryCurrency))
  const [first] = named
  return (named.size === 1 && first) || values.CURDEF || [...named].find((currency) => currency) || ''
}

/** The currency that an entry names as that of its amount. What ORIGCURRENCY names is converted already. */
export function entryCurrency(entry: TagValues): string | undefined {
  return entry.CURRENCY === undefined ? undefined : entry.CURSYM
}

function readEntry(entry: TagValues, account: string, format: TaggedFormat): TaggedRow | null {
  const amount = writtenAmount(entry.TRNAMT ?? '')
  const date = format.dateTags.map((tag) => dayOf(entry[tag] ?? '')).find((day) => day !== null)
  if (amount === null || date === undefined) return null
  const { description, merchant } = paymentTexts(entry.NAME ?? '', entry.MEMO ?? '')
  return {
    date,
    description: description || firstOf(entry, format.spareTextTags),
    merchant: merchant || firstOf(entry, format.spareMerchantTags),
    amount,
    account,
    sourceRef: entry.FITID ?? '',
    type: (entry.TRNTYPE ?? '').toUpperCase(),
  }
}

function firstOf(entry: TagValues, tags: readonly string[]): string {
  for (const tag of tags) if (entry[tag]) return entry[tag]
  return ''
}

/** The day that a time begins with; some banks write it with hyphens. */
const dayOf = answersByText((time: string): string | null => {
  const day = /^(\d{4})(-?)(\d\d)\2(\d\d)/.exec(time)
  return day && calendarDate(Number(day[1]), Number(day[3]), Number(day[4]))
})
