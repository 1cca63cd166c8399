import { rowMerchantLabel } from '../names/display-name.ts'
import { joinWithAnd } from '../names/joined-names.ts'
import { nameInAnswer } from '../names/name-in-answer.ts'
import { answerBeyondSpending } from './beyond-spending.ts'
import { collectClaims, resultClaims } from './claims.ts'
import { addComparison } from './compared-answers.ts'
import { constraintPhrase } from './constraint-words.ts'
import { exclusionWords } from './exclusion-sentences.ts'
import { moneyTokens } from './figures-in-text.ts'
import { answerLatest } from './latest-charge.ts'
import { countsRows } from './measures.ts'
import { answerNewMerchants } from './new-merchant-answers.ts'
import { isState, nothingThere } from './order.ts'
import { otherCurrencyProblem } from './other-currency.ts'
import { answerOtherKinds, isAboutOne, isUnfiled, rowsOfEveryKind } from './other-kinds.ts'
import type { QueryAnswer, QueryResult, RunQuery } from './query-records.ts'
import { queryProblem } from './refusals.ts'
import { rowKindsSentence } from './row-kinds.ts'
import { runLedgerQuery } from './run.ts'
import { composeAnswer } from './sentences.ts'
import { answerShare } from './share.ts'
import { resultTable } from './tables.ts'
import type { Worksheet } from './worksheet.ts'

/** Answers a worksheet from the ledger, with a claim for each figure that the answer may state. */
export const answerQueryWithClaims: RunQuery = (worksheet) => {
  const { value: answer, claims } = collectClaims(() => answerQuery(worksheet))
  if (answer.error !== undefined) return answer
  const { result } = answer
  const noteFigures = moneyTokens(result.note ?? '').map(({ value }) => Math.abs(value))
  return {
    ...answer,
    result: {
      ...result,
      claims: [...resultClaims(result), ...claims],
      ...(noteFigures.length > 0 && { noteFigures }),
    },
  }
}

/** The same without claims: those of its figures go to the answer that is being made. */
function answerQuery(asked: Worksheet): QueryAnswer {
  const worksheet = ofSingleRows(asked)
  for (const answer of shapes) {
    const answered = answer(worksheet)
    if (answered) return answered
  }
  return answerFigure(worksheet)
}

/** "The biggest fee" is one of the rows, also where nobody said so, and refunds are few enough to be named. */
function ofSingleRows(worksheet: Worksheet): Worksheet {
  const { groupBy, aggregate, rows, share } = worksheet
  const isSingle = groupBy === 'none' || groupBy === 'transaction'
  if (!isSingle || share || isState(worksheet)) return worksheet
  // One row counts as one, so no number of them is the biggest.
  if (countsRows(worksheet)) return { ...worksheet, aggregate: 'total' }
  return aggregate !== 'total' || rows === 'refunds' ? { ...worksheet, groupBy: 'transaction' } : worksheet
}

// The questions that the sentences for a plain result cannot tell. An earlier one hides a later one.
const shapes: ((worksheet: Worksheet) => QueryAnswer | null)[] = [
  refuse,
  (worksheet) => (worksheet.share?.parts.length ? answerShare(worksheet, answerQueryWithClaims) : null),
  (worksheet) =>
    worksheet.newMerchants && worksheet.groupBy !== 'transaction' ? answerNewMerchants(worksheet) : null,
  listAtNewMerchants,
  (worksheet) => answerBeyondSpending(worksheet, answerQuery),
  answerLatest,
  compareAnswers,
]

function refuse(worksheet: Worksheet): QueryAnswer | null {
  const error = queryProblem(worksheet) ?? otherCurrencyProblem(worksheet)
  return error === null ? null : { error }
}

const mostToName = 5

/** The rows at a few merchants that are new are told as the rows at these merchants. */
function listAtNewMerchants(worksheet: Worksheet): QueryAnswer | null {
  const { scope, newMerchants, among } = worksheet
  if (!newMerchants || among || (scope.kind === 'merchant' && !scope.keyword)) return null
  const { rows } = runLedgerQuery({
    ...worksheet,
    ...{ metric: 'spend', groupBy: 'merchant', aggregate: 'total', compare: 'none', limit: 100_000 },
    ...{ pick: undefined, ranked: undefined, rank: undefined },
  })
  if (rows.length === 0 || rows.length > mostToName) return null
  const names = rows.map(({ label }) => label)
  const answer = answerQuery({ ...worksheet, newMerchants: undefined, among: { kind: 'merchant', names } })
  return answer.error === undefined ? { ...answer, query: worksheet } : answer
}

/** What no figure of a period tells is set against another time once it is told. */
function compareAnswers(worksheet: Worksheet): QueryAnswer | null {
  const { compare, rows, metric, aggregate, asCount, groupBy } = worksheet
  const isOfKind = rows === 'refunds' || metric === 'debit' || metric === 'credit'
  const isOfPart = aggregate !== 'total' && !isState(worksheet)
  const isCountedList = asCount === true && groupBy === 'transaction'
  if ((!isOfKind && !isOfPart && !isCountedList) || (compare !== 'previous' && compare !== 'average'))
    return null
  const alone = answerQuery({
    ...worksheet,
    compare: 'none',
    compareWith: undefined,
    compareMonths: undefined,
  })
  return alone.error === undefined ? addComparison(worksheet, alone, answerQueryWithClaims) : alone
}

function answerFigure(worksheet: Worksheet): QueryAnswer {
  const result = runLedgerQuery(worksheet)
  return (
    answerPickPastEnd(worksheet, result) ??
    answerOtherKinds(worksheet, result) ??
    answerIdleExclusions(worksheet, result) ?? {
      text: additions.reduce((text, add) => add(text, worksheet, result), composeAnswer(result)),
      tables: resultTable(result),
      query: worksheet,
      result,
    }
  )
}

function answerPickPastEnd(worksheet: Worksheet, result: QueryResult): QueryAnswer | null {
  const { pick } = worksheet
  if (!pick || result.rows.length > 0) return null
  const count = countListed(worksheet)
  return count > 0 ? { text: nothingThere(pick, count), tables: '', query: worksheet, result } : null
}

/** How many rows there are before any is picked. */
function countListed(worksheet: Worksheet): number {
  const list: Worksheet = {
    ...{ ...worksheet, aggregate: 'total', limit: 100_000 },
    ...{ pick: undefined, ranked: undefined, rank: undefined },
  }
  return worksheet.groupBy === 'transaction'
    ? runLedgerQuery({ ...list, groupBy: 'none', asCount: true }).total
    : runLedgerQuery(list).rows.length
}

/** Something left out of a comparison that lies on neither side. */
function answerIdleExclusions(worksheet: Worksheet, result: QueryResult): QueryAnswer | null {
  const { compare, exclude = [], groupBy } = worksheet
  if ((compare !== 'previous' && compare !== 'average') || groupBy !== 'none') return null
  const isIdle = exclude.map((exclusion) => {
    const without = runLedgerQuery({ ...worksheet, exclude: exclude.filter((other) => other !== exclusion) })
    return (
      Math.abs(without.total - result.total) < 0.005 &&
      Math.abs((without.against?.total ?? 0) - (result.against?.total ?? 0)) < 0.005 &&
      without.rows.length === result.rows.length
    )
  })
  if (!isIdle.includes(true)) return null
  const { labelsFirst, them } = exclusionWords(
    worksheet,
    exclude.filter((_, at) => isIdle[at]),
  )
  const others = exclude.filter((_, at) => !isIdle[at])
  const told = runLedgerQuery({ ...worksheet, exclude: others.length > 0 ? others : undefined })
  return {
    text: `${labelsFirst} had nothing in either figure, so leaving ${them} out changes nothing. ${composeAnswer(told)}`,
    tables: resultTable(told),
    query: worksheet,
    result: told,
  }
}

// What is said beside the figure, one after another.
const additions: ((text: string, worksheet: Worksheet, result: QueryResult) => string)[] = [
  addReading,
  addNothingLeftOut,
  addUncounted,
  addUnfiled,
  addBankNames,
]

function addReading(text: string, { reading, groupBy }: Worksheet): string {
  // Groups are set against each other in their table.
  const isSaid = reading?.startsWith('Comparing ') && groupBy !== 'none' && groupBy !== 'transaction'
  return reading && !isSaid ? `${reading} ${text}` : text
}

/** The biggest row without something that was never among the rows. */
function addNothingLeftOut(text: string, worksheet: Worksheet): string {
  const { aggregate, groupBy, exclude, compare } = worksheet
  const isExtreme = aggregate === 'max' || aggregate === 'min'
  if (!isExtreme || groupBy !== 'transaction' || !exclude?.length || compare !== 'none') return text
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
  if (!isSpending || scope.kind !== 'merchant' || scope.keyword) return text
  const rows = rowsOfEveryKind(worksheet, isUnfiled)
  if (rows.length === 0) return text
  const [have, them] = rows.length === 1 ? ['has', 'it'] : ['have', 'them']
  return `${text} ${rowKindsSentence(rows)} there ${have} no category yet, so no spending counts ${them}.`
}

/** A merchant that banks call by several names. */
function addBankNames(text: string, { scope }: Worksheet): string {
  if (scope.kind !== 'merchant' || !scope.members) return text
  const names = new Set(scope.members.map((name) => rowMerchantLabel({ merchant: name, name })))
  if (names.size < 2) return text
  const list = joinWithAnd([...names].map(nameInAnswer))
  return `${text} ${nameInAnswer(scope.name)} covers ${names.size} bank names in your ledger: ${list}.`
}
