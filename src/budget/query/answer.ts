import { isSameAmount } from '../money/money-format.ts'
import { addSentences } from './added-sentences.ts'
import { answerBeyondSpending } from './beyond-spending.ts'
import { collectClaims, resultClaims } from './claims.ts'
import { clipToLedger } from './clip-months.ts'
import { addComparison } from './compared-answers.ts'
import { comparedTimes } from './compared-side.ts'
import { composeAnswer } from './compose-answer.ts'
import { exclusionWords } from './exclusion-sentences.ts'
import { moneyTokens } from './figures-in-text.ts'
import { answerLatest } from './latest-charge.ts'
import { missingMerchants } from './missing-merchants.ts'
import { answerNewMerchants } from './new-merchant-answers.ts'
import { nothingThere } from './order.ts'
import { otherCurrencyProblem } from './other-currency.ts'
import { answerOtherKinds } from './other-kinds.ts'
import type { QueryAnswer, QueryResult, RunQuery } from './query-records.ts'
import { queryProblem } from './refusals.ts'
import { countListed, runLedgerQuery } from './run.ts'
import { joinSentences } from './sentence-words.ts'
import { answerShare } from './share.ts'
import { resultTable } from './tables.ts'
import {
  countsRows,
  hasGroups,
  isNamedMerchant,
  isState,
  type Period,
  type Worksheet,
  withAllRows,
  withoutComparison,
} from './worksheet.ts'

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
  const { aggregate, rows, share } = worksheet
  if (hasGroups(worksheet) || share || isState(worksheet)) return worksheet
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
  compareRates,
  compareAnswers,
]

function refuse(worksheet: Worksheet): QueryAnswer | null {
  const error = queryProblem(worksheet) ?? otherCurrencyProblem(worksheet)
  if (error !== null) return { error }
  const missing = missingMerchants(worksheet)
  return missing?.isAll ? { error: missing.note } : null
}

const mostToName = 5

/** The rows at a few merchants that are new are told as the rows at these merchants. */
function listAtNewMerchants(worksheet: Worksheet): QueryAnswer | null {
  const { scope, newMerchants, among } = worksheet
  if (!newMerchants || among || isNamedMerchant(scope)) return null
  const { rows } = runLedgerQuery({
    ...withAllRows(worksheet),
    ...{ metric: 'spend', groupBy: 'merchant', compare: 'none' },
  })
  if (rows.length === 0 || rows.length > mostToName) return null
  const names = rows.map(({ label }) => label)
  const answer = answerQuery({ ...worksheet, newMerchants: undefined, among: { kind: 'merchant', names } })
  return answer.error === undefined ? { ...answer, query: worksheet } : answer
}

/** What no figure of a period tells is set against another time once it is told. */
function compareAnswers(asked: Worksheet): QueryAnswer | null {
  const { compare, rows, metric, aggregate, asCount, groupBy } = asked
  const isOfKind = rows === 'refunds' || metric === 'debit' || metric === 'credit'
  const isOfPart = aggregate !== 'total' && !isState(asked)
  const isCountedList = asCount === true && groupBy === 'transaction'
  if ((!isOfKind && !isOfPart && !isCountedList) || (compare !== 'previous' && compare !== 'average'))
    return null
  const { worksheet, note } = clipToLedger(asked)
  const answer = addComparison(worksheet, answerQuery(withoutComparison(worksheet)), answerQueryWithClaims)
  return note && answer.error === undefined ? { ...answer, text: `${answer.text} ${note}` } : answer
}

/** A savings rate beside that of another time: a difference of two rates says less than both. */
function compareRates(asked: Worksheet): QueryAnswer | null {
  if (!asked.asRate || asked.metric !== 'net' || asked.compare === 'none') return null
  const times = comparedTimes(asked)
  const rateIn = (period: Period) => answerQuery({ ...withoutComparison(asked), period })
  const given = rateIn(asked.period)
  if (times === null || given.error !== undefined) return given
  const others = typeof times === 'string' ? [times] : times.periods.map((period) => textOf(rateIn(period)))
  return { ...given, text: joinSentences([given.text, ...others]), query: asked }
}

function textOf(answer: QueryAnswer): string {
  return answer.error ?? answer.text
}

function answerFigure(worksheet: Worksheet): QueryAnswer {
  const result = runLedgerQuery(worksheet)
  return (
    answerPickPastEnd(worksheet, result) ??
    answerOtherKinds(worksheet, result) ??
    answerIdleExclusions(worksheet, result) ?? {
      text: addSentences(composeAnswer(result), worksheet, result),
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

/** Something left out of a comparison that lies on neither side. */
function answerIdleExclusions(worksheet: Worksheet, result: QueryResult): QueryAnswer | null {
  const { compare, exclude = [], groupBy } = worksheet
  if ((compare !== 'previous' && compare !== 'average') || groupBy !== 'none') return null
  const isIdle = exclude.map((exclusion) => {
    const without = runLedgerQuery({ ...worksheet, exclude: exclude.filter((other) => other !== exclusion) })
    return (
      isSameAmount(without.total, result.total) &&
      isSameAmount(without.against?.total ?? 0, result.against?.total ?? 0) &&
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
