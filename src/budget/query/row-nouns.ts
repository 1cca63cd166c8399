/*
 * Chooses the words for what a worksheet lists and measures, so that sentences can say "fees" or
 * "paychecks" instead of "transactions". Both exported functions draw on one lookup, which keeps
 * the noun for the rows and the word for the measure in agreement. The lookup goes from the
 * specific to the general: direction of the money, named kind, keyword, metric, then a plain
 * fallback.
 */
import { isKeyword, isMoneyIn, type RowsOfKind, type Worksheet } from './worksheet.ts'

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

function wordsFor(worksheet: Worksheet): RowWords {
  const { rows, scope, metric } = worksheet
  const keyword = isKeyword(scope) ? scope.name : ''
  // A named kind outranks the keyword. Interest that comes in is a deposit, so this must precede
  // the tables, which would call it an interest charge.
  if ((rows ?? keyword) === 'interest' && isMoneyIn(worksheet)) return interestEarned
  if (rows === 'savings' && !isMoneyIn(worksheet)) return takenFromSavings
  if (rows) return kindWords[rows]
  // Without a keyword the empty string finds no entry, and the metric decides. A keyword outside
  // the table falls through likewise: with `outflow` it gives "payments out".
  return (
    keywordWords[keyword] ??
    metricWords[metric] ?? { one: 'transaction', several: 'transactions', measure: 'spending' }
  )
}

/**
 * The record type demands an entry for each kind, so a new one fails to compile until it has
 * words.
 */
const kindWords: Readonly<Record<RowsOfKind, RowWords>> = {
  refunds: { one: 'refund', several: 'refunds', measure: 'refunds' },
  'tax refunds': { one: 'tax refund', several: 'tax refunds', measure: 'tax refunds' },
  fees: { one: 'fee', several: 'fees', measure: 'fees' },
  interest: { one: 'interest charge', several: 'interest charges', measure: 'interest' },
  pay: { one: 'paycheck', several: 'paychecks', measure: 'pay' },
  salary: { one: 'paycheck', several: 'paychecks', measure: 'salary' },
  bonus: { one: 'bonus', several: 'bonuses', measure: 'bonus pay' },
  'side income': { one: 'side income deposit', several: 'side income deposits', measure: 'side income' },
  cash: { one: 'cash withdrawal', several: 'cash withdrawals', measure: 'cash taken out' },
  'card payments': { one: 'card payment', several: 'card payments', measure: 'card payments' },
  'loan payments': { one: 'loan payment', several: 'loan payments', measure: 'loan payments' },
  savings: {
    one: 'transfer to savings',
    several: 'transfers to savings',
    measure: 'money moved into savings',
  },
}

const takenFromSavings: RowWords = {
  one: 'transfer from savings',
  several: 'transfers from savings',
  measure: 'money taken out of savings',
}

/**
 * Keywords are singular where the kinds are plural, hence a table of their own pointing to the
 * same words.
 */
const keywordWords: Record<string, RowWords | undefined> = {
  fee: kindWords.fees,
  interest: kindWords.interest,
}

const interestEarned: RowWords = {
  one: 'interest deposit',
  several: 'interest deposits',
  measure: 'interest',
}

/**
 * Metrics left out here, such as `spend` and `net`, get the fallback of "transactions" and
 * "spending".
 */
const metricWords: Partial<Record<Worksheet['metric'], RowWords>> = {
  income: { one: 'deposit', several: 'deposits', measure: 'money in' },
  outflow: { one: 'payment out', several: 'payments out', measure: 'money out' },
  debit: { one: 'debit', several: 'debits', measure: 'debits' },
  credit: { one: 'credit', several: 'credits', measure: 'credits' },
}
