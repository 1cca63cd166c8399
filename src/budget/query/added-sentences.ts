import { rowMerchantLabel } from '../names/display-name.ts'
import { joinWithAnd } from '../names/joined-names.ts'
import { nameInAnswer } from '../names/name-in-answer.ts'
import { constraintPhrase } from './constraint-words.ts'
import { missingMerchants } from './missing-merchants.ts'
import { isAboutOne, isUnfiled, rowsOfEveryKind } from './other-kinds.ts'
import type { QueryResult } from './query-records.ts'
import { rowKindsSentence } from './row-kinds.ts'
import { countListed } from './run.ts'
import { hasGroups, isExtreme, isNamedMerchant, type Worksheet } from './worksheet.ts'

/** An answer with what is to be said beside its figure. */
export function addSentences(answer: string, worksheet: Worksheet, result: QueryResult): string {
  return additions.reduce((text, add) => add(text, worksheet, result), answer)
}

// One after another.
const additions: ((text: string, worksheet: Worksheet, result: QueryResult) => string)[] = [
  addReading,
  addNothingLeftOut,
  addUncounted,
  addUnfiled,
  addBankNames,
  addMissing,
]

function addReading(text: string, worksheet: Worksheet): string {
  const { reading } = worksheet
  // Groups are set against each other in their table.
  const isSaid = reading?.startsWith('Comparing ') && hasGroups(worksheet)
  return reading && !isSaid ? `${reading} ${text}` : text
}

/** The biggest row without something that was never among the rows. */
function addNothingLeftOut(text: string, worksheet: Worksheet): string {
  const { groupBy, exclude, compare } = worksheet
  if (!isExtreme(worksheet) || groupBy !== 'transaction' || !exclude?.length || compare !== 'none')
    return text
  const count = countListed(worksheet)
  if (count === 0 || count !== countListed({ ...worksheet, exclude: undefined })) return text
  const leftOut = constraintPhrase({
    ...worksheet,
    ...{ category: undefined, account: undefined, among: undefined, newMerchants: undefined },
  })
  return text.replace(leftOut, () => `${leftOut} (nothing there to leave out)`)
}

/** The rows that a person sees on the Transactions screen and misses in the list. */
function addUncounted(text: string, worksheet: Worksheet, { rows }: QueryResult): string {
  const { groupBy, pick, ranked, aggregate } = worksheet
  const isWholeList =
    groupBy === 'transaction' && !pick && !ranked && (aggregate === 'total' || aggregate === 'average')
  if (!isWholeList || !isAboutOne(worksheet) || rows.length === 0 || rows.length >= 50) return text
  const listed = new Set(rows.map(({ key }) => key))
  if (listed.has(undefined)) return text
  const others = rowsOfEveryKind(worksheet, (row) => !isUnfiled(row) && !listed.has(String(row.id)))
  if (others.length === 0) return text
  const more = others.length === 1 ? '1 more row here is' : `${others.length} more rows here are`
  return `${text} ${more} not counted: ${rowKindsSentence(others)}.`
}

/** What was paid at a merchant and is no spending yet. */
function addUnfiled(text: string, worksheet: Worksheet): string {
  const { scope, metric } = worksheet
  const isSpending = metric === 'spend' || metric === 'count' || metric === 'outflow'
  if (!isSpending || !isNamedMerchant(scope)) return text
  const rows = rowsOfEveryKind(worksheet, isUnfiled)
  if (rows.length === 0) return text
  const [have, them] = rows.length === 1 ? ['has', 'it'] : ['have', 'them']
  return `${text} ${rowKindsSentence(rows)} there ${have} no category yet, so no spending counts ${them}.`
}

/** A merchant that banks call by several names. */
function addBankNames(text: string, { scope }: Worksheet): string {
  if (scope.kind !== 'merchant' || !scope.members) return text
  const names = new Set(scope.members.map((name) => rowMerchantLabel({ merchant: name, name })))
  const list = joinWithAnd([...names].map(nameInAnswer))
  if (names.size < 2 || list === nameInAnswer(scope.name)) return text
  return `${text} ${nameInAnswer(scope.name)} covers ${names.size} bank names in your ledger: ${list}.`
}

/** "All of it at Costco", of Costco and a shop that the ledger lacks. */
function addMissing(text: string, worksheet: Worksheet): string {
  const missing = missingMerchants(worksheet)
  return missing ? `${text} ${missing.note}` : text
}
