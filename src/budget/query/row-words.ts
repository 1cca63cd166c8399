/*
 * Chooses the nouns and the measure word with which an answer speaks of a worksheet. Both exported
 * functions read the same chosen entry, so the name of the rows and the name of the measure agree.
 */
import { isKeyword, isMoneyIn, type Worksheet } from './worksheet.ts'

/** What the rows of a worksheet are called, one and several. */
export function rowNouns(worksheet: Worksheet): [singular: string, plural: string] {
  const { one, several } = wordsFor(worksheet)
  return [one, several]
}

/** What a worksheet measures. */
export function measureWord(worksheet: Worksheet): string {
  return wordsFor(worksheet).measure
}

type RowWords = { one: string; several: string; measure: string }

/**
 * Goes from the narrowest match to the widest: refunds, then the keyword, then the metric, then
 * plain transactions. The keyword "fee" under the metric "debit" gives "fees", not "debits".
 */
function wordsFor(worksheet: Worksheet): RowWords {
  const { rows, scope, metric } = worksheet
  if (rows === 'refunds') return { one: 'refund', several: 'refunds', measure: 'refunds' }
  const keyword = isKeyword(scope) ? scope.name : ''
  // Has to come before the table, whose entry for interest speaks of charges.
  if (keyword === 'interest' && isMoneyIn(worksheet)) return interestEarned
  return (
    keywordWords[keyword] ??
    metricWords[metric] ?? { one: 'transaction', several: 'transactions', measure: 'spending' }
  )
}

const keywordWords: Record<string, RowWords | undefined> = {
  fee: { one: 'fee', several: 'fees', measure: 'fees' },
  interest: { one: 'interest charge', several: 'interest charges', measure: 'interest' },
}

const interestEarned: RowWords = {
  one: 'interest deposit',
  several: 'interest deposits',
  measure: 'interest',
}

const metricWords: Partial<Record<Worksheet['metric'], RowWords>> = {
  income: { one: 'deposit', several: 'deposits', measure: 'money in' },
  outflow: { one: 'payment out', several: 'payments out', measure: 'money out' },
  debit: { one: 'debit', several: 'debits', measure: 'debits' },
  credit: { one: 'credit', several: 'credits', measure: 'credits' },
}
