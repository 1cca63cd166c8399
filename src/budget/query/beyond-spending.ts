import { isSameAmount } from '../money/money-format.ts'
import { joinWithAnd } from '../names/joined-names.ts'
import { nameInAnswer } from '../names/name-in-answer.ts'
import { formatWorksheetMoney } from './claims.ts'
import type { QueryAnswer, QueryResult } from './query-records.ts'
import { resultWords } from './result-words.ts'
import { runLedgerQuery } from './run.ts'
import { isNamedMerchant, plainTotal, type Worksheet, withAllRows, withoutComparison } from './worksheet.ts'

/**
 * Answers what was spent at a merchant or in a category whose money went out and is no spending, as the rates of a loan:
 * the plain total says so, and every other question about it is answered with the money out.
 */
export function answerBeyondSpending(
  worksheet: Worksheet,
  answer: (worksheet: Worksheet) => QueryAnswer,
): QueryAnswer | null {
  const { metric, scope, rows, onlyOver, newMerchants } = worksheet
  if (metric === 'spend' && !rows && listsBeyondSpending(worksheet)) {
    return answer({ ...worksheet, metric: 'outflow' })
  }
  const isNamed = scope.kind === 'category' || isNamedMerchant(scope)
  if (!isNamed || (metric !== 'spend' && metric !== 'count') || rows || onlyOver || newMerchants) return null

  const plain: Worksheet = {
    ...withAllRows(withoutComparison(worksheet)),
    ...{ metric: 'spend', groupBy: 'none', latest: undefined, asCount: undefined },
    // One side of a comparison may have nothing at all.
    period: worksheet.compare === 'none' ? worksheet.period : { kind: 'all' },
  }
  if (!isSameAmount(runLedgerQuery(plain).total, 0)) return null
  const isPlain =
    metric === 'spend' &&
    worksheet.groupBy === 'none' &&
    worksheet.aggregate === 'total' &&
    worksheet.compare === 'none' &&
    !worksheet.latest &&
    !worksheet.asCount &&
    !worksheet.exclude?.length
  const moneyOut = runLedgerQuery({ ...plain, metric: 'outflow' })
  if (isSameAmount(moneyOut.total, 0)) {
    // What only pays in has a figure for each month and for each year, too.
    const { compare, groupBy } = worksheet
    const isOfTimes = metric === 'spend' && (compare !== 'none' || groupBy === 'month')
    const isPayer = isOfTimes && !isSameAmount(runLedgerQuery({ ...plain, metric: 'income' }).total, 0)
    return isPayer ? answer({ ...worksheet, metric: 'income' }) : null
  }
  if (isPlain) return tellMoneyOut(worksheet, moneyOut)
  if (metric === 'spend') return answer({ ...worksheet, metric: 'outflow' })
  const groupBy = worksheet.groupBy === 'none' ? 'transaction' : worksheet.groupBy
  return answer({ ...worksheet, metric: 'outflow', groupBy, asCount: true })
}

/** "The car payment and gas": what went out, since a sum of the spending would leave out the first. */
function listsBeyondSpending({ among, period }: Worksheet): boolean {
  if (among?.kind !== 'category') return false
  return among.names.some((name) => {
    const isNothing = (metric: 'spend' | 'outflow') =>
      isSameAmount(runLedgerQuery(plainTotal(metric, { kind: 'category', name }, period)).total, 0)
    return isNothing('spend') && !isNothing('outflow')
  })
}

function tellMoneyOut(worksheet: Worksheet, moneyOut: QueryResult): QueryAnswer {
  const query: Worksheet = { ...worksheet, metric: 'outflow' }
  const { rows } = runLedgerQuery({ ...query, groupBy: 'category', limit: 100_000 })
  const categories = rows.filter(({ amount }) => amount >= 0.005).map(({ label }) => nameInAnswer(label))
  const { subject, tail, only, when } = resultWords(moneyOut)
  const money = formatWorksheetMoney(moneyOut.total, query, 'outflow.notSpend', 'outflow')
  const text =
    `${money} went out to ${subject}${tail} ${when}${only}. ` +
    `None of it counts as spending: it is in ${joinWithAnd(categories) || subject}, ` +
    'which Orvel counts as money out but not as spending.'
  return { text, tables: '', query, result: moneyOut }
}
