import { nameInAnswer } from '../names/name-in-answer.ts'
import { constraintPhrase } from './constraint-words.ts'
import type { QueryResult } from './query-records.ts'
import { measureWord, rowNouns } from './row-nouns.ts'
import {
  amountBoundPhrase,
  periodPreposition,
  periodPrepositionDuring,
  scopePhrase,
} from './sentence-words.ts'
import { isKeyword, type Metric, type Worksheet } from './worksheet.ts'

/** The words that the sentences of one result share. Those that follow others begin with a blank, or are empty. */
export type ResultWords = {
  /** What the question is about: "Costco", "fees"; empty for the whole ledger. */
  subject: string
  /** Where its rows lie, " at Costco". Empty for a kind of rows, which `nouns` name. */
  at: string
  /** What the money went on, " on Groceries", " at Costco"; empty as `at` is. */
  on: string
  /** The constraints beside the scope: " in Groceries leaving out Costco". */
  tail: string
  /** What an amount is of, behind it: " of money in". Spending goes without saying, and what is left has been said. */
  ofWhat: string
  /** The bounds on amounts: " over $50". */
  bounds: string
  /** The same behind a figure: ", counting only amounts over $50". */
  only: string
  /** "in June 2026", "from March 2026 to May 2026". */
  when: string
  /** The same for what went on all the time: "during June 2026". */
  during: string
  /** What the rows are called, one and several. */
  nouns: [one: string, several: string]
  /** What kind of rows it is about, when it is one with a name: "fees", "interest", "refunds". */
  kind: string | null
}

export function resultWords({ query, periodLabel }: QueryResult): ResultWords {
  const kind = isNamedKind(query) ? measureWord(query) : null
  const { scope, period } = query
  const isWord = isKeyword(scope)
  const isKindScope = isWord && kind !== null && !query.rows
  const inName = isWord ? ` with "${nameInAnswer(scope.name)}" in the name` : ''
  const bounds = amountBoundPhrase(query)
  const subject = scope.kind === 'all' ? '' : nameInAnswer(scope.name)
  const at = isKindScope ? '' : isWord ? inName : scopePhrase(scope)
  return {
    subject: isKindScope ? kind : isWord ? `rows${inName}` : subject,
    at,
    on: scope.kind === 'category' ? ` on ${subject}` : at,
    tail: constraintPhrase(query),
    ofWhat: kind ? ` of ${kind}` : ofMeasure(query),
    bounds,
    only: bounds && `, counting only amounts${bounds}`,
    when: `${periodPreposition(period, query)} ${periodLabel}`,
    during: `${periodPrepositionDuring(period, query)} ${periodLabel}`,
    nouns: rowNouns(query),
    kind,
  }
}

/** Whether it is about refunds, fees or another kind of rows that a question names. */
export function isNamedKind({ rows, scope }: Worksheet): boolean {
  if (rows) return true
  return isKeyword(scope) && ['fee', 'interest'].includes(scope.name)
}

function ofMeasure({ metric }: Worksheet): string {
  if (metric === 'net' || metric === 'planned') return ` ${metric}`
  return metric === 'spend' || metric === 'remaining' ? '' : ` of ${metricNouns[metric]}`
}

/** What a metric is called. */
export const metricNouns: Readonly<Record<Metric, string>> = {
  spend: 'spending',
  credit: 'credits',
  debit: 'debits',
  any: 'transactions',
  income: 'money in',
  outflow: 'money out',
  net: 'the difference',
  count: 'transactions',
  planned: 'planned',
  remaining: 'left',
  balance: 'balance',
  recurring: 'recurring charges',
}
